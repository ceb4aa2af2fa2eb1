/*
 * Runs the dormitory screen: button events become changes of the room, of the two lists and of the
 * contents on show, and the server is told what is to be kept. On opening, the stored layout is
 * copied from the account into the room. It is edited there without touching the account, and goes
 * back to it only after a save has succeeded. The decoration list is worked out from the room and
 * the account together, so the methods that change the room refresh it afterwards.
 */
#include "game/ui/screens/dormitory/UIDormitoryModel.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/DiamondShortage.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/Request.h"

namespace {

// Entries without a row are skipped, and the first of several of one kind wins. Null means that
// none is stored, and the caller then leaves that cover as Reset left it.
const DormitoryItemData* FirstStored(const std::vector<DormitoryItemBatchInfo>& layout, eDormitoryItemType type) {
    for (const DormitoryItemBatchInfo& entry : layout)
        if (entry.Data && entry.Data->DormitoryItemType == type) return entry.Data;
    return nullptr;
}

}  // namespace

// Outside decoration a tap on a piece does nothing, so the room can't be changed where there are
// no buttons to confirm or save it.
void UIDormitoryModel::Showing::OnClickMainItemSlotCell(const DormitoryRoom::Item& item) {
    if (Contents == eContents::Decoration) Room.Edit(item);
}

Task<> UIDormitoryModel::WhenOpenView(Showing& it) {
    it.IsCompleteLoading = false;
    ListenToLists(it);
    // The layout can be read only when the account has it. If the request fails the screen closes,
    // and IsCompleteLoading stays false.
    if (!_player.Data.IsGetedDormitoryInfos && !co_await RequestAsync(it, _server, CS_DormitoryGet()))
        co_return it.Close();
    // This waits until the students' figures have loaded, so Normal is shown with the room already
    // filled.
    co_await SetupMainCellInfoAsync(it);
    it.Contents = eContents::Normal;
    it.IsCompleteLoading = true;
}

// An account that was fetched says nothing of the dormitory: it is asked for before the next press. The room
// itself is the player's work until it is saved, and what is being placed stays marked until it is.
void UIDormitoryModel::ShowAccount(Showing& it) {
    // Returning here leaves the charge and both lists as they were.
    if (!_player.Data.IsGetedDormitoryInfos) return it.Life.Start(RequestAsync(it, _server, CS_DormitoryGet()));
    // One hundredth of the longest charge, in milliseconds. If the longest were 1,000,000, a
    // percent would be 10,000: a charge of 257,000 then shows as 25, and the remainder of 7,000
    // leaves 3,000 to the next step.
    constexpr int64_t percent = LongestDormitoryCharge / 100;
    // A start time ahead of the server's clock gives a negative charge, which counts as zero.
    const int64_t charged = std::clamp<int64_t>(ChargedMilliseconds(), 0, LongestDormitoryCharge);
    it.RewardCharge = int32_t(charged / percent);
    // At 100 percent there is no next step to wait for, so no time is set.
    if (it.RewardCharge < 100) it.ShowsUntil = _player.GetCurrentServerUTCTime() + (percent - charged % percent);
    // Refreshing is put off while a piece is being edited. The subscription to WhenEditEnds makes
    // up for it.
    if (!it.Room.EditInfo.Value()) it.DecorationInfo.Refresh(it.Room, _player);
    it.ShopInfo.Refresh(_player);
}

// To be called once for a showing: the list callbacks would merely be replaced by a second call,
// but WhenEditEnds would be subscribed to twice.
void UIDormitoryModel::ListenToLists(Showing& it) {
    it.Room.WhenEditEnds.Subscribe([this, &it] { it.DecorationInfo.Refresh(it.Room, _player); }, it.Life);
    it.DecorationInfo.ItemCellInfos.WhenTapped = [this, &it](DecorationCellInfo::Entry& entry) {
        it.Life.Start(OnClickDecorationItemSlotCellAsync(it, entry));
    };
    it.ShopInfo.ItemCellInfos.WhenTapped = [this](const ShopCellInfo::Entry& entry) {
        _ui.Open<UITooltipModel>(entry.Data->ShopItemInfo);
    };
    it.ShopInfo.ItemCellInfos.WhenPressed = [this, &it](const ShopCellInfo::Entry& entry, std::string_view) {
        // The task gets the table's row and not the entry, so it doesn't lean on the list while it
        // waits for the reply.
        it.Life.Start(BuyAsync(it, *entry.Data));
    };
}

Task<> UIDormitoryModel::On(Showing& it, eEventType event) {
    using enum eEventType;
    using Kind = eDormitoryItemType;
    switch (event) {
    case None: break;
    case Button_Decoration: EnterDecoration(it); break;
    case Button_Shop: EnterShop(it); break;
    case Button_Reward: co_await CollectAsync(it); break;
    case Button_Decoration_Tab_Bottom: ProcessButtonDecorationTab(it, Kind::Bottom); break;
    case Button_Decoration_Tab_Wall: ProcessButtonDecorationTab(it, Kind::Wall); break;
    case Button_Decoration_Tab_Item: ProcessButtonDecorationTab(it, Kind::Item); break;
    case Button_Decoration_Tab_Actor: ProcessButtonDecorationTab(it, Kind::Actor); break;
    // Undo asks first and then clears the room; it isn't a step back to the last change.
    case Button_Decoration_Undo: co_await ResetAsync(it); break;
    case Button_Decoration_EditFinish: co_await SaveAsync(it); break;
    case Button_Decoration_Back: co_await LeaveDecorationAsync(it); break;
    case Button_EditInfo_Delete: it.Room.DeleteEdited(); break;
    case Button_EditInfo_Cancel: it.Room.CancelEdit(); break;
    case Button_EditInfo_Confirm: it.Room.ConfirmEdit(); break;
    case Button_Shop_Tab_Bottom: it.ShopInfo.ShowTab(Kind::Bottom, _player); break;
    case Button_Shop_Tab_Wall: it.ShopInfo.ShowTab(Kind::Wall, _player); break;
    case Button_Shop_Tab_Item: it.ShopInfo.ShowTab(Kind::Item, _player); break;
    case Button_Shop_Back: it.Contents = eContents::Normal; break;
    }
}

// Goes back one layer at a time: first the edit, then the panel or the shop, and with neither open
// it returns false. Leaving decoration may ask a question, so the press counts as used even if the
// player then stays.
bool UIDormitoryModel::OnEscape(Showing& it) {
    if (it.Room.ForceClearEditInfo()) return true;
    if (it.Contents == eContents::Shop)
        it.Contents = eContents::Normal;
    else if (it.Contents == eContents::Decoration)
        it.Life.Start(LeaveDecorationAsync(it));
    else
        return false;
    return true;
}

// An unchanged room gives true without a question. Otherwise the player's answer decides.
Task<bool> UIDormitoryModel::OnReqClose(Showing& it) {
    co_return !it.Room.IsChanged || co_await AskToDropChangesAsync(it);
}

// --- The room ---

// What can't be shown is left out, and stays in the stored layout.
Task<> UIDormitoryModel::SetupMainCellInfoAsync(Showing& it) {
    // A copy, because the loop below waits for figures to load and the account's own list may
    // change in the meantime.
    const std::vector<DormitoryItemBatchInfo> layout = _player.Data.DormitoryBatchInfos;
    it.Room.Reset();
    for (const auto type : {eDormitoryItemType::Bottom, eDormitoryItemType::Wall})
        if (const DormitoryItemData* row = FirstStored(layout, type)) it.Room.Cover(*row);

    bool isWhole = true;
    // Bottom and wall entries pass through without a branch, since they were covered above. A
    // student who can't be shown doesn't stop the loop: &= still evaluates its right side when
    // isWhole is already false, so the others move in.
    for (const DormitoryItemBatchInfo& entry : layout) {
        if (!entry.Data)
            isWhole = false;
        else if (entry.Data->DormitoryItemType == eDormitoryItemType::Item)
            it.Room.Place(*entry.Data, entry.AnchoredPosition);
        else if (entry.Data->DormitoryItemType == eDormitoryItemType::Actor)
            isWhole &= co_await CreateMainActorCellInfoAsync(it, *entry.Data);
    }
    // Marked after the loop, so that later changes are measured against the filled room. SaveAsync
    // asks the player first if it isn't whole.
    it.Room.MarkAsStored(isWhole);
    it.DecorationInfo.Refresh(it.Room, _player);
}

// Finds the player's hero by the group in the row, loads the figure and moves it in. False means
// that the hero isn't there or the figure didn't load, and then the room is unchanged.
Task<bool> UIDormitoryModel::CreateMainActorCellInfoAsync(Showing& it, const DormitoryItemData& row) {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(row.DormitoryItemTypeValue);
    if (!hero) co_return false;
    const Guard busy = it.Busy("AddActor");
    const std::string address = hero->GetAddressUI();
    const auto figure = co_await _assets.LoadAsync<const Template>(address, it.Life);
    if (figure) it.Room.MoveIn(std::make_shared<DormitoryRoom::ActorCellInfo>(&row, address, figure));
    co_return figure != nullptr;
}

// --- Furnishing ---

// The panel comes back with its tab, and with what has been bought since.
void UIDormitoryModel::EnterDecoration(Showing& it) {
    const auto& tab = it.DecorationInfo.Tab;
    it.Contents = eContents::Decoration;
    // On the first visit no tab has been chosen yet, so it opens on Bottom.
    ProcessButtonDecorationTab(it, tab.HasValue() ? tab.Value() : eDormitoryItemType::Bottom);
}

void UIDormitoryModel::ProcessButtonDecorationTab(Showing& it, eDormitoryItemType tab) {
    // An edit that wasn't confirmed is dropped before the list is shown, because ShowTab reads the
    // room.
    it.Room.ForceClearEditInfo();
    it.DecorationInfo.ShowTab(tab, it.Room, _player);
}

// Furniture goes its own way and returns without a refresh, which follows when its edit ends.
// Covers replace what was there, and a student moves in or out. Whether the student is already
// inside is checked before the limit, so one can still be sent out of a full room.
Task<> UIDormitoryModel::OnClickDecorationItemSlotCellAsync(Showing& it, DecorationCellInfo::Entry& entry) {
    it.Room.ForceClearEditInfo();
    const DormitoryItemData& row = *entry.Data;
    if (row.DormitoryItemType == eDormitoryItemType::Item) co_return ChooseFurniture(it, entry);

    if (row.DormitoryItemType != eDormitoryItemType::Actor)
        it.Room.Cover(row);
    else if (it.Room.CountOf(row) > 0)
        it.Room.RemoveMainActorCellInfo(row);
    else if (it.Room.ActorCellInfos->size() >= MostStudentsInDormitory)
        _boxes.Tell("UI_Dormitory_Student_Limit_Title", "UI_Dormitory_Student_Limit_Content");
    else
        co_await CreateMainActorCellInfoAsync(it, row);
    it.DecorationInfo.Refresh(it.Room, _player);
}

void UIDormitoryModel::ChooseFurniture(Showing& it, const DecorationCellInfo::Entry& entry) {
    // Selected before the count is checked, so the entry is marked even when none is left to
    // place.
    it.DecorationInfo.ItemCellInfos.Select(entry);
    if (entry.RemainCount < 1)
        _boxes.Tell("UI_Dormitory_Button_Custom_None_Title", "UI_Dormitory_Button_Custom_None");
    else
        it.Room.EditNew(*entry.Data);
}

Task<> UIDormitoryModel::ResetAsync(Showing& it) {
    if (co_await _boxes.AskAsync("UI_Dormitory_Button_Custom_Reset_Title",
                                 "UI_Dormitory_Button_Custom_Reset_Content", it.Life) != eAnswer::Ok)
        co_return;
    // Only the reset runs here, without the refill from the stored layout that
    // SetupMainCellInfoAsync does after it. The account keeps the old layout until the player
    // saves.
    it.Room.Reset();
    it.DecorationInfo.Refresh(it.Room, _player);
}

Task<> UIDormitoryModel::SaveAsync(Showing& it) {
    // What is being moved is saved where it has been put. Where there is no room for it, it goes back.
    it.Room.ConfirmEdit();
    it.Room.ForceClearEditInfo();
    if (!it.Room.IsChanged) co_return;
    // The new layout is built from the room alone, so entries that couldn't be shown would be
    // lost. The player has to agree to that.
    if (!it.Room.IsWhole() &&
        co_await _boxes.AskAsync("UI_Dormitory_Save", "UI_Dormitory_Save_Loses", it.Life) != eAnswer::Ok)
        co_return;
    // Taken once before the wait, so the account gets exactly what was sent, whatever happens in
    // the room meanwhile.
    const std::vector<int32_t> layout = it.Room.GetServerInfos();
    // The reply doesn't repeat the layout, so the account takes it from here, also when the screen has gone.
    if (!co_await RequestAsync(it, _server, CS_DormitoryBatch{.Infos = layout}, {.OutlivesScreen = true}))
        co_return;
    _player.Items->SetupDormitoryBatchInfos(layout);
    if (!it.Closed()) it.Room.MarkAsStored();
}

Task<bool> UIDormitoryModel::AskToDropChangesAsync(Showing& it) {
    co_return co_await _boxes.AskAsync("UI_Dormitory_Custom_End_Title", "UI_Dormitory_Custom_End_Content",
                                       it.Life) == eAnswer::Ok;
}

Task<> UIDormitoryModel::LeaveDecorationAsync(Showing& it) {
    // Read before the edit is cleared and before the question, and used again at the end: an
    // unchanged room already matches the stored layout and needn't be loaded anew.
    const bool isChanged = it.Room.IsChanged;
    if (isChanged && !co_await AskToDropChangesAsync(it)) co_return;
    it.Room.ForceClearEditInfo();
    it.Contents = eContents::Normal;
    if (isChanged) co_await SetupMainCellInfoAsync(it);
}

// --- The shop ---

void UIDormitoryModel::EnterShop(Showing& it) {
    it.Contents = eContents::Shop;
    it.ShopInfo.ShowTab(eDormitoryItemType::Bottom, _player);
}

// Whether it can be paid is for the server to say.
Task<> UIDormitoryModel::BuyAsync(Showing& it, const DormitoryShopData& row) {
    // The handler is added only when the account looks too poor. The request is sent either way,
    // and a refusal is then explained as a shortage: of diamonds with an offer, of anything else
    // with a message.
    Sending how;
    if (!_player.Items->IsEnough(row.ReqItemInfo))
        how.OnError[int32_t(eErrorCode::FailDormitoryShopBuy)] = [this, &it, &row] {
            if (row.ReqItemInfo.DataIndex == ItemTable::DIA_INDEX)
                it.Life.Start(OfferDiamondsAsync(it));
            else
                _boxes.Tell("UI_Dormitory_Shop_Title", "UI_Dormitory_Shop_TooDear");
        };
    const auto reply = co_await RequestAsync(it, _server, CS_DormitoryShopBuy{.Index = row.Index}, how);
    if (!reply) co_return;
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
}

// --- What the room earns ---

int64_t UIDormitoryModel::ChargedMilliseconds() const {
    // Can be negative or longer than the longest charge. ShowAccount clamps it, while CollectAsync
    // only compares it with the shortest period.
    return _player.GetCurrentServerUTCTimeMilliseconds() - int64_t(_player.Items->GetDormitoryRewardStartTime());
}

Task<> UIDormitoryModel::CollectAsync(Showing& it) {
    // Before the shortest period has passed, the button does nothing and asks nothing.
    if (ChargedMilliseconds() < GatheringPeriod) co_return;
    if (co_await _boxes.AskAsync("UI_Dormitory_Reward_Title", "UI_Dormitory_Reward_Content", it.Life) !=
        eAnswer::Ok)
        co_return;
    co_await ClaimAsync(it, _server, CS_DormitoryGetReward());
}
