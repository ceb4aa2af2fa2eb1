/*
 * Runs the screen of a hero's skins. Rows come from the skin table, marked with what the player
 * owns and the hero wears. A selected row reaches SelectInfo only after its illustration has
 * loaded, and the buttons act on that skin rather than on the selected row. ShowAccount renews
 * rows and points from the player's data around the same selection.
 */
#include "game/ui/screens/heroes/looks/UICharacterSkinModel.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/heroes/BonusRows.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/talk/UITalk2Model.h"

// Needs a row with a skin. For a skin sold for points the value is the price, so exactly 300
// points are enough for one of 300.
bool UICharacterSkinModel::SelectCellInfo::IsAffordable() const {
    return CurrentSkinPoint >= Row.SkinData->GetTypeValue;
}

Task<> UICharacterSkinModel::WhenOpenView(Showing& it) {
    // The worn skin is the first selection.
    it.CellInfos = ListSkins(it, it.Hero.Of(_player)->SkinData);
    it.CellInfos.WhenTapped = [this, &it](const CellInfo& row) {
        // The tap handler cannot wait for the load, so the task is handed to the showing's life.
        if (it.CellInfos.Select(row)) it.Life.Start(ShowSelectedAsync(it));
    };
    co_await ShowSelectedAsync(it);
}

Task<> UICharacterSkinModel::On(Showing& it, eEventType event) {
    // Copied, since SelectInfo may be replaced while a question or a request is awaited.
    const CellInfo skin = it.SelectInfo.Value().Row;
    if (!skin.SkinData) co_return;
    if (event == eEventType::Button_Change) co_await WearAsync(it, skin);
    if (event == eEventType::Button_BuyBySkinPoint) co_await BuyBySkinPointAsync(it, skin);
    if (event == eEventType::Button_Talk) co_await TalkAsync(it, skin);
    if (event == eEventType::Button_Buy) {
        // The skin is a local copy, so its index can still be read after the close.
        it.Close();
        _navigation.Goto(eContentsType::ShopSkin, skin.SkinData->Index);
    }
}

std::vector<UICharacterSkinModel::CellInfo> UICharacterSkinModel::ListSkins(const Showing& it,
                                                                            const ActorSkinData* selected) const {
    const auto hero = it.Hero.Of(_player);
    std::vector<CellInfo> rows;
    // The default skin counts as owned whatever IsHasSkinData says. Selected and worn are told by
    // comparing pointers into the table.
    for (const ActorSkinData* skin : Service<ActorSkinTable>().OfGroup(it.Hero.Group()))
        rows.push_back({.SkinData = skin,
                        .IsSelect = skin == selected,
                        .IsHave = skin == hero->Data->DefaultSkinData || _player.Heroes->IsHasSkinData(*skin),
                        .IsCurrent = skin == hero->SkinData});
    return rows;
}

Task<> UICharacterSkinModel::ShowSelectedAsync(Showing& it) {
    constexpr size_t mostEffects = 3;
    if (!it.CellInfos.Selected()) co_return;
    // Copied before the load, during which the rows may be replaced.
    const CellInfo row = *it.CellInfos.Selected();

    const Guard busy = it.Busy("Select"), coming = it.View->Await();
    IllustRef illust = co_await LoadIllustAsync(row.SkinData->IllustDataAddress, it.Life);
    auto effects = BonusRowsOf(*row.SkinData);
    // Five effects become three, but two stay two: a plain resize to three would add an empty row.
    effects.resize(std::min(effects.size(), mostEffects));
    // Set after the load, together with SelectInfo, so the effects do not run ahead of the
    // picture.
    it.Effects = std::move(effects);
    it.SelectInfo =
        SelectCellInfo{row, std::move(illust), _player.Items->GetItemCount(ItemTable::SKINPOINT_DEFINE_INDEX)};
}

void UICharacterSkinModel::ShowAccount(Showing& it) {
    const CellInfo* selected = it.CellInfos.Selected();
    // The rows are made anew, so the selection is carried over by its table pointer.
    it.CellInfos.Replace(ListSkins(it, selected ? selected->SkinData : nullptr));
    // Starts from a copy to carry the illustration over without loading it again.
    SelectCellInfo shown = it.SelectInfo;
    // Nothing has been shown yet; ShowSelectedAsync will read the points itself when its load is
    // done.
    if (!shown.Row.SkinData) return;
    shown.Row = *it.CellInfos.Selected();
    shown.CurrentSkinPoint = _player.Items->GetItemCount(ItemTable::SKINPOINT_DEFINE_INDEX);
    it.SelectInfo = std::move(shown);
}

Task<> UICharacterSkinModel::WearAsync(Showing& it, CellInfo skin) {
    if (!skin.IsHave || skin.IsCurrent) co_return;
    // The request names the default skin by 0 and not by its index.
    const bool isDefault = skin.SkinData == it.Hero.Of(_player)->Data->DefaultSkinData;
    co_await RequestAsync(
        it, _server, CS_CharacterSetSkin{.Group = it.Hero.Group(), .Skin = isDefault ? 0 : skin.SkinData->Index});
}

Task<> UICharacterSkinModel::BuyBySkinPointAsync(Showing& it, CellInfo skin) {
    // Owned skins, those got in another way and those beyond the player's points end here, before
    // any question is asked.
    if (skin.IsHave || skin.SkinData->SkinGetType != eSkinGetType::SkinPoint ||
        !it.SelectInfo.Value().IsAffordable())
        co_return;
    const MessageBox box{.Title = TextTable::Get("UI_SkinView_SkinPoint_Purchase_Title"),
                         .Text = Format(TextTable::Get("UI_SkinView_SkinPoint_Purchase_Cotent"),
                                        TextTable::Get(skin.SkinData->Name)),
                         .Button2 = "UI_Cancle"};
    if (co_await _boxes.AskAsync(box, it.Life) != eAnswer::Ok) co_return;

    co_await ClaimAsync(it, _server, CS_CharacterBuySkin{.Skin = skin.SkinData->Index});
}

Task<> UICharacterSkinModel::TalkAsync(Showing& it, CellInfo skin) {
    // A Talk of 0 means that the skin has none.
    if (!skin.IsHave || !skin.SkinData->Talk) co_return;
    const Guard busy = it.Busy("Talk");
    co_await UITalk2Model::OpenAsync(skin.SkinData->Talk, it.Life);
}
