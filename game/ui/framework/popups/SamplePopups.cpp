/*
 * Builds a list of named samples, grouped as boxes, tooltips and others, each with a function that
 * opens one popup. Small helpers look up texts, pick rows and assemble rewards, and two local
 * lambdas shorten the opening of message boxes and tooltips. Nothing is looked up while the list
 * is built: a function reads the tables when it runs, so the services and their tables have to be
 * ready by then.
 */
#include "game/ui/framework/popups/SamplePopups.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"
#include "game/ui/framework/popups/UIReqItemMessageModel.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"

namespace {

// An index into the item table and a shop index. The row of Dust is read directly, so the tables
// have to contain it.
constexpr int32_t Dust = 102, Package = 402;

std::string Text(std::string_view key) { return TextTable::Get(key); }
const ItemData* Item(int32_t index) { return Service<ItemTable>().Find(index); }
const ShopData* Product() { return Service<ShopTable>().FindByShopIndex(Package); }
template <class Table>
auto First() {
    // Points at the table's own first row, so the table needs at least one and must outlive the
    // pointer.
    return &*Service<Table>().begin();
}
const ItemData* ItemOfType(eItemType type) {
    // The table has to hold a row of this type, since the result of the search is used at once.
    return &*std::ranges::find(Service<ItemTable>(), type, &ItemData::ItemType);
}

// The second is a gem that the player has already.
RewardInfos Rewards(size_t count) {
    std::vector<ItemServerFullInfo> granted;
    // Takes visible items in table order until count is reached. The amount grows with the place
    // in the list: 3, 703, 1403 and, for the thirtieth, 20303.
    for (const ItemData& row : Service<ItemTable>())
        if (row.VisibleInventory && granted.size() < count)
            granted.push_back({.DataIndex = row.Index, .Count = 3 + 700 * int32_t(granted.size())});
    // Overwrites the second entry instead of adding one, so the total stays the same. Two entries
    // must be there already, as at() throws otherwise.
    granted.at(1) = {.DataIndex = ItemTable::GEMDUPLICATION_INDEX,
                     .Value1 = First<GemTable>()->Index,
                     .Value2 = 1,
                     .Count = 20};
    return Service<PlayerDataManager>().Items->ToRewardInfos(granted);
}

std::string Repeated(const char* key, int times) {
    // The first copy is made before the loop, which adds times - 1 more: 18 gives 18 copies, while
    // 0 or 1 gives a single one.
    std::string all = Text(key);
    while (--times > 0) all += "\n" + Text(key);
    return all;
}

// Both steps use the same words and differ just in Option. As the second button is set, OnAnswer
// cancels here and doesn't confirm.
MessageBox Deletion(eMessageBoxOption step) {
    return {.Title = Text("UI_Setting_Account_Delete"),
            .Text = Text("UI_Setting_Account_Delete_Content"),
            .Button1 = "UI_Setting_Account_Delete",
            .Button2 = "UI_Cancle",
            .Destroys = true,
            .Option = step};
}

}  // namespace

// The functions are run after this call has returned: those with [=] carry copies of box or tip,
// and all of them reach ui by reference, so ui must outlive the list.
std::vector<ScreenSample> SamplePopups(UIController& ui) {
    // Above is an enum, which a move leaves as it was, so it doesn't matter which argument is
    // evaluated first.
    const auto box = [&ui](MessageBox it) { ui.OpenAt<UIMessageBoxModel>(ui.OrderFrom(it.Above), std::move(it)); };
    const auto tip = [&ui](Thing thing) { ui.Open<UITooltipModel>(thing); };
    using eReason = UICommonRewardModel::eReason;
    // clang-format off
    return {
        {"Boxes", "Notice", [=] { box({.Title = Text("UI_Mail_End_Title"), .Text = Text("UI_Mail_End_Guide")}); }},
        {"Boxes", "Untitled", [=] { box({.Text = Text("UI_Option_UID_Copy_Content")}); }},
        {"Boxes", "Question", [=] { box({.Title = Text("UI_GameExit_Title"), .Text = Text("UI_GameExit_Guide"),
                                         .Button2 = "UI_Cancle"}); }},
        {"Boxes", "Overlay", [=] { box({.Title = Text("UI_NetworkError_Title"), .Text = Text("UI_NetworkError_Content"),
                                        .Above = eOrderFrom::Overlay}); }},
        {"Boxes", "Ban", [=] { box({.Title = Text("UI_MessegeBox_Title"), .Text = Text("UI_Ban_Reason_Common"),
                                    .Button2 = "UI_Option_UID_Copy_Title", .Button2Does = [] {}}); }},
        {"Boxes", "Endless", [=] { box({.Title = Text("UI_MessegeBox_Title"), .Text = Repeated("UI_Error_Content", 18)}); }},
        {"Boxes", "Delete1", [=] { box(Deletion(eMessageBoxOption::AccountDelete)); }},
        {"Boxes", "Delete2", [=] { box(Deletion(eMessageBoxOption::AccountDelete2)); }},
        {"Boxes", "Cost", [&ui] { ui.Open<UIReqItemMessageModel>(CostBox{.Title = Text("UI_Tooltip_Use"),
                                      .Text = Text(Item(Dust)->Explain), .Data = Item(Dust), .ReqCount = 12}); }},
        {"Boxes", "BuyWon", [&ui] { ui.Open<UIIAPPurchaseConfirmModel>(Product(), false); }},
        {"Boxes", "BuyYen", [&ui] { ui.Open<UIIAPPurchaseConfirmModel>(Product(), true); }},

        {"Tooltips", "Item", [&ui] { ui.Open<UITooltipModel>(Thing(Item(Dust)), false, true); }},
        {"Tooltips", "Chest", [&ui] { ui.Open<UITooltipModel>(Thing(ItemOfType(eItemType::RandomBox)), true); }},
        {"Tooltips", "Goods", [&ui] { ui.Open<UITooltipModel>(*First<ShopTable>(), First<ShopTable>()->ItemInfos.at(0)); }},
        {"Tooltips", "Skill", [=] { tip(SkillOfKind{First<SkillTable>(), eSkillType::ActiveSkill}); }},
        {"Tooltips", "Weapon", [=] { tip(First<EquipTable>()); }},
        {"Tooltips", "Card", [=] { tip(First<CardTable>()); }},
        {"Tooltips", "Gem", [=] { tip(First<GemTable>()); }},
        {"Tooltips", "Teacher", [=] { tip(First<TeacherTable>()); }},
        {"Tooltips", "Hero", [=] { tip(First<ActorTable>()); }},
        {"Tooltips", "Skin", [=] { tip(First<ActorSkinTable>()); }},
        {"Tooltips", "Portrait", [=] { tip({First<ActorPortraitTable>(), ItemOfType(eItemType::ActorPortrait)}); }},
        {"Tooltips", "Furniture", [=] { tip({First<DormitoryItemTable>(), ItemOfType(eItemType::DormitoryItemReward)}); }},
        {"Tooltips", "Costume", [=] { tip(First<CostumeTable>()); }},

        {"Others", "Rewards", [&ui] { ui.Open<UICommonRewardModel>(Rewards(6)); }},
        {"Others", "Quest", [&ui] { ui.Open<UICommonRewardModel>(Rewards(30), eReason::Quest); }},
        {"Others", "Order", [&ui] { ui.Open<UISortOptionModel>(std::vector<SortOption>{
            {1, Text("UI_Text_Equip"), true, true}, {2, Text("UI_Text_Card")}, {3, Text("UI_Text_Gem")}}); }},
        {"Others", "Refunds", [&ui] { ui.Open("UIIAPPurchaseCancelInfo"); }},
        {"Others", "Terms1", [&ui] { ui.Open("UIIAPTermJP1"); }},
        {"Others", "Terms2", [&ui] { ui.Open("UIIAPTermJP2"); }},
    };
    // clang-format on
}
