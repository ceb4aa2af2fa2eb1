/*
 * Offers a beaten squad three ways to grow stronger, with package cards beside them. OpenAsync
 * decides whether the guide appears, WhenOpenView and ShowAccount fill its Showing, and On either
 * toggles the dismissal or passes the chosen way to Lead. Lead picks the weakest hero by GrowthOf,
 * compares him with the limit from WayOf, and either tells the player that nothing is left to
 * raise or closes the guide and asks for that hero's page. The dismissal is kept in the local
 * settings as a day, so it outlasts the Showing.
 */
#include "game/ui/screens/shop/offers/UIBattleFailGuideModel.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ShopTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/lobby/ContentsHelper.h"

namespace {

// Products of the shop: the second stands in when the first is sold out or over.
constexpr std::pair<int32_t, int32_t> OfferSlots[] = {{461, 451}, {462, 453}, {463, 455}};

// What Lead needs for one way: the growth at which a hero is finished, and where to send the
// player before that.
struct WayToGrow {
    int32_t Most;  // of GrowthOf
    eHeroPage Page;
    eTutorialType Tutorial;
    const char* NothingLeft;  // a key of the text table
};

// Card is the default branch, so the toggle event would be taken for it as well; On filters that
// event out before Lead is called.
WayToGrow WayOf(UIBattleFailGuideModel::eEventType way) {
    switch (way) {
        using enum UIBattleFailGuideModel::eEventType;
    case LevelUp:
        return {CharacterInfo::GetMaxLevel(), eHeroPage::Info, eTutorialType::BattleFailGuide_LevelUp,
                "스쿼드 내의 모든 학생들의 레벨이 100레벨입니다. 무기, 카드 쪽을 확인해 보세요!"};
    case Weapon:
        return {EquipInfo::GetMaxLevel(), eHeroPage::Weapon, eTutorialType::BattleFailGuide_Weapon,
                "스쿼드 내의 모든 학생들의 무기가 정비되어 있습니다. 학생 레벨, 카드 쪽을 확인해 보세요!"};
    default:
        // GrowthOf adds up the levels of the hero's cards, so the limit is a sum too: with a
        // highest card level of 10, three full cards give 30.
        return {CardInfo::GetMaxLevel() * 3, eHeroPage::Card, eTutorialType::BattleFailGuide_Card,
                "스쿼드 내의 모든 학생들의 카드가 정비되어 있습니다. 학생 레벨, 무기 쪽을 확인해 보세요!"};
    }
}

}  // namespace

Task<> UIBattleFailGuideModel::OpenAsync(std::vector<int32_t> squad, Scope& scope, bool isForce) {
    // An empty squad keeps the guide away even when it is forced; isForce only overrides the
    // dismissal.
    if (squad.empty() || (!isForce && IsDismissedToday())) co_return;
    co_await _ui.OpenAsync<UIBattleFailGuideModel>(scope, std::move(squad));
}

void UIBattleFailGuideModel::WhenOpenView(Showing& it) {
    // A forced guide can open on a dismissed day, so the toggle has to start from the stored
    // state.
    it.DoNotShowToday = IsDismissedToday();
    _packages.Sell(it, it.MainCellInfos, {});
}

void UIBattleFailGuideModel::ShowAccount(Showing& it) {
    it.MainCellInfos.Replace(Offers());
    // Read from the cells just replaced, so the order of these two lines matters.
    it.ShowsUntil = _packages.NextEndOf(it.MainCellInfos);
}

void UIBattleFailGuideModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Toggle_DoNotShowToday)
        ToggleDismissal(it);
    else
        Lead(it, event);
}

// --- Not today ---

bool UIBattleFailGuideModel::IsDismissedToday() const {
    const auto until = _settings.GetValue(eLocalSettingType::BattleFailGuideDoNotShowTime, std::string());
    // The stored day is the first on which the guide may come again: with the 11th stored, it
    // stays away through the 10th and returns as the 11th begins.
    return _player.GetCurrentServerKrTime() < GetDateFromyyyyMMdd(until);
}

void UIBattleFailGuideModel::ToggleDismissal(Showing& it) {
    it.DoNotShowToday = !it.DoNotShowToday;
    // Uses the same server clock as IsDismissedToday. The text drops the time of day, so the
    // dismissal ends with the day and not 24 hours after the tap.
    const std::string tomorrow = (_player.GetCurrentServerKrTime() + OneDay).Text("yyyyMMdd");
    _settings.Save(eLocalSettingType::BattleFailGuideDoNotShowTime, it.DoNotShowToday ? tomorrow : std::string());
}

// --- Packages ---

std::vector<PackageCellInfo> UIBattleFailGuideModel::Offers() const {
    std::vector<const ShopData*> rows;
    for (const auto [first, second] : OfferSlots) {
        const ShopData* row = _shop.FindByShopIndex(first);
        if (row && !IsOnSale(*row)) row = _shop.FindByShopIndex(second);
        if (row) rows.push_back(row);
    }
    return _packages.CardsOf(rows);
}

bool UIBattleFailGuideModel::IsOnSale(const ShopData& row) const {
    // The server sells no special package that it has not been told of, and the store would have the money by
    // then.
    if (row.PackageType == ePackageType::Special && !_player.Shop->IsShowedSpecialPackageShopData(row))
        return false;
    // A card without an end never runs out, because the missing end counts as the largest date.
    // The end itself is already too late.
    const PackageCellInfo card = _packages.CardOf(row);
    return !card.IsSoldOut && _player.GetCurrentServerUTCTime() < card.End.value_or(DateTime::Largest());
}

// --- Ways to grow ---

int32_t UIBattleFailGuideModel::GrowthOf(const CharacterInfo& hero, eEventType way) const {
    if (way == eEventType::LevelUp) return hero.GetLevel();
    if (way == eEventType::Weapon) {
        const auto weapon = _player.Items->GetEquipInfo(hero.GetEquipUniqueIndex(eEquipPart::Weapon));
        // A hero without a weapon counts as 0, below one whose weapon has any positive level, and
        // so is led to first.
        return weapon ? weapon->Level : 0;
    }
    int32_t levels = 0;
    for (const int32_t group : hero.Cards)
        if (const auto card = _player.Items->GetCardInfo(group)) levels += card->Level;
    return levels;
}

// Of equals the first in the squad, but by level the one with the lowest group.
std::shared_ptr<CharacterInfo> UIBattleFailGuideModel::WeakestIn(const std::vector<int32_t>& squad,
                                                                 eEventType way) const {
    std::vector<std::shared_ptr<CharacterInfo>> heroes;
    // Groups for which the player has no hero are skipped; if none remain, the result is null and
    // Lead does nothing.
    for (const int32_t group : squad)
        if (auto hero = _player.Heroes->GetCharacterInfoByGroup(group)) heroes.push_back(std::move(hero));
    if (heroes.empty()) return nullptr;
    return *std::ranges::min_element(heroes, {}, [this, way](const auto& hero) {
        // Growth decides first. The group breaks ties only for LevelUp; for the other ways the
        // second part is 0 throughout, so min_element keeps the earliest. With groups 12 and 7
        // both at level 50, LevelUp picks 7, while equal weapons pick 12.
        return std::pair(GrowthOf(*hero, way), way == eEventType::LevelUp ? hero->Data->Group : 0);
    });
}

void UIBattleFailGuideModel::Lead(Showing& it, eEventType event) {
    const auto hero = WeakestIn(it.Squad, event);
    if (!hero) return;
    const WayToGrow way = WayOf(event);
    // The hero at hand has the least growth, so if he has reached the limit, the rest of the squad
    // has too.
    if (GrowthOf(*hero, event) >= way.Most) return _boxes.Tell("가이드", way.NothingLeft);

    // Runs in the model's own scope, since the Showing is closed on the next line.
    _life.Start(_tutorial.StartTutorial(way.Tutorial));
    it.Close();
    _ui.Close("UICharacterStoryMain");
    _ui.Close("UICoordiHouse");
    _contents.WhenHeroWanted.Execute(hero->Data->Group, way.Page);
}
