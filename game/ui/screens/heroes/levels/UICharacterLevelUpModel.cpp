/*
 * Lets the player pick amounts of experience materials, previews the level they would bring and
 * the price in gold, and sends the choice to the server. A tap on a row and a move of the slider
 * both end in the count, whose subscription writes it into the selected row and works out the
 * preview anew. The preview's verdict then decides whether a request may go out. The button and
 * the tutorial share that request path.
 */
#include "game/ui/screens/heroes/levels/UICharacterLevelUpModel.h"

#include "engine/animation/Tween.h"
#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/CommonTable.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/heroes/levels/UICharacterResultModel.h"

namespace {

std::span<const StudyMaterial> MaterialsOf(UICharacterLevelUpModel::Showing& it) {
    return {it.MaterialCellInfos.begin(), it.MaterialCellInfos.end()};
}

}  // namespace

void UICharacterLevelUpModel::WhenOpenView(Showing& it) {
    it.Portrayed = it.Hero.Of(_player);
    std::vector<StudyMaterial> materials;
    for (const int32_t item : ActorExpItems)
        materials.push_back(
            {.Data = Service<ItemTable>().Find(item), .HaveCurrent = _player.Items->GetItemCount(item)});
    it.MaterialCellInfos = std::move(materials);
    it.MaterialCellInfos.WhenTapped = [this, &it](StudyMaterial& row) {
        Choose(it, row, row.SelectCount + 1);
        it.WhenPlaySelectFx.Execute(it.MaterialCellInfos.IndexOf(row));
    };

    // A row has to be selected before the subscription below, whose handler writes through
    // Selected().
    Choose(it, it.MaterialCellInfos[0], 0);
    it.Count.Current.Subscribe(
        [this, &it](int32_t count) {
            it.MaterialCellInfos.Selected()->SelectCount = count;
            it.MaterialCellInfos.Refresh();
            ShowPreview(it);
        },
        it.Life);
}

// Takes in the new item counts first, then cuts each choice to what is still usable, and last
// brings the slider and the preview in step.
void UICharacterLevelUpModel::ShowAccount(Showing& it) {
    for (StudyMaterial& row : it.MaterialCellInfos) {
        row.HaveCurrent = _player.Items->GetItemCount(row.Data->Index);
        if (it.Count.BeginsAnew()) row.SelectCount = 0;
    }
    // The hero may need less by now.
    for (StudyMaterial& row : it.MaterialCellInfos)
        row.SelectCount = std::min(row.SelectCount, UsableCount(it, row));
    StudyMaterial& chosen = *it.MaterialCellInfos.Selected();
    Choose(it, chosen, chosen.SelectCount);
    // Gold or experience may have changed while the count stayed the same, so the preview is
    // worked out here in any case.
    ShowPreview(it);
}

Task<> UICharacterLevelUpModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_LevelUp) co_await LevelUpAsync(it, true);
    if (event == eEventType::Button_Goto) LeaveFor(eContentsType::Farming, it);
}

Task<bool> UICharacterLevelUpModel::ProcessTutorial(float duration) {
    constexpr int32_t taught = 10;
    Showing* it = _ui.Find<UICharacterLevelUpModel>();
    if (!it) co_return false;
    // Keeps the showing alive over the wait, which the raw pointer in the lambda does not.
    const auto kept = it->shared_from_this();
    // Each step goes through the count, so the row and the preview follow it as they do for a tap.
    co_await TweenValue(it->Count.Current.Value(), taught, duration, [it](const int32_t& count) {
        it->Count.Set(count);
    }).Play(Clock::Real, it->Life);
    co_return it->Preview.Value().CanLevelUp;
}

Task<bool> UICharacterLevelUpModel::ProcessTutorial2() {
    Showing* it = _ui.Find<UICharacterLevelUpModel>();
    co_return it&& co_await LevelUpAsync(*it, false);
}

int32_t UICharacterLevelUpModel::UsableCount(Showing& it, const StudyMaterial& material) const {
    // The experience of the highest level is the ceiling. Without its row in the table nothing
    // counts as missing, and the usable count is 0.
    const ActorExpData* cap = Service<ActorExpTable>().Find(CharacterInfo::GetMaxLevel());
    const int64_t missing = cap ? int64_t(cap->Exp) - it.Hero.Of(_player)->Exp : 0;
    return UsableMaxCount(MaterialsOf(it), material, missing);
}

void UICharacterLevelUpModel::Choose(Showing& it, StudyMaterial& material, int32_t count) {
    // Selecting comes first, since the count is written into the selected row; the other way round
    // it would land in the row selected before.
    it.MaterialCellInfos.Select(material);
    it.Count.SetRange(0, material.HaveCurrent, UsableCount(it, material));
    it.Count.Set(count);
}

void UICharacterLevelUpModel::ShowPreview(Showing& it) {
    const auto& levels = Service<ActorExpTable>();
    const auto progressAt = [&levels](int64_t exp) {
        return Progress{levels.GetLevel(exp), levels.GetExpRate(exp)};
    };
    const int64_t exp = it.Hero.Of(_player)->Exp;
    const int64_t gained = ExpOf(MaterialsOf(it));
    // Held in 64 bits for the comparison with the gold. Just the amount to display is cut to the
    // largest int32, so a price beyond that still fails the check.
    const int64_t price = gained * CommonTable::Data().CharacterExpGoldFactor;
    const int32_t gold = _player.Items->GetItemCount(ItemTable::GOLD_INDEX);
    it.Preview = CellInfo{.Current = progressAt(exp),
                          .Result = progressAt(exp + gained),
                          .RequireGoldCount = int32_t(std::min<int64_t>(price, INT32_MAX)),
                          .CurrentGoldCount = gold,
                          .CanLevelUp = gained > 0 && gold >= price};
}

Task<bool> UICharacterLevelUpModel::LevelUpAsync(Showing& it, bool isConfirm) {
    // Holds for the tutorial too, which skips the question but not this check.
    if (!it.Preview.Value().CanLevelUp) co_return false;
    if (isConfirm &&
        co_await _boxes.AskAsync("UI_CharacterLevel_Title", "UI_CharacterLevel_Content", it.Life) != eAnswer::Ok)
        co_return false;

    // The result screen compares against these numbers, so they are taken before the request can
    // change the hero.
    const HeroSnapshot before = TakeSnapshot(_heroes, it.Hero.Of(_player));
    auto& chosen = it.MaterialCellInfos;
    it.Count.Take();
    // The request has one field for each of three materials, in the order of ActorExpItems, so the
    // list must have at least three rows.
    if (!co_await RequestAsync(it, _server,
                               CS_CharacterExpUp{.Group = it.Hero.Group(),
                                                 .ItemCount1 = chosen[0].SelectCount,
                                                 .ItemCount2 = chosen[1].SelectCount,
                                                 .ItemCount3 = chosen[2].SelectCount}))
        co_return false;

    const auto hero = it.Hero.Of(_player);
    it.Close();
    // Experience that stays within the same level closes the screen without a celebration.
    if (hero->GetLevel() != before.Level) _ui.Open<UICharacterResultModel>(hero, before, eGrowth::Level);
    co_return true;
}
