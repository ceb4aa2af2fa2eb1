/*
 * Runs the page of one hero: which tabs it has, what the first tab shows, and how it turns to the
 * next hero. Tabs are built from a list of types, and each type but the first opens a child screen
 * that reads the hero from the page at that moment. ShowAccount refills the page from the player's
 * record. TurnPage swaps the hero, calls ShowAccount and reopens the tab, in that order.
 */
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"

#include "engine/base/Services.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/data/ActorTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipModel.h"
#include "game/ui/screens/heroes/grades/UICharacterInfoGradeUpModel.h"
#include "game/ui/screens/heroes/info/UICharacterDetailInfoModel.h"
#include "game/ui/screens/heroes/levels/UICharacterLevelUpModel.h"
#include "game/ui/screens/heroes/looks/UICharacterSkinModel.h"
#include "game/ui/screens/heroes/skills/UICharacterInfoSkillModel.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/popups/UIChangeTitleModel.h"

namespace {

using HeroPage = UICharacterInfoModel::Showing;

// A tab's screen, for whichever hero the page shows by then.
template <class Model>
TabChild TabOfHero() {
    // The cast is unchecked, so these tabs may only be hosted by a Showing of this page.
    return {Model::Screen.Id, [](CallUIEvent& host) {
                return host.Model().UI().OpenChild<Model>(host, static_cast<HeroPage&>(host).Hero);
            }};
}

// The sub tab is fixed when the child is made, but the group is read when it opens. The group
// alone is enough, as previews have no Equip tab.
TabChild EquipTabOfHero(eEquipTab subTab) {
    return {"UICharacterInfoEquip", [subTab](CallUIEvent& host) {
                const int32_t group = static_cast<HeroPage&>(host).Hero.Group();
                return host.Model().UI().OpenChild<UICharacterInfoEquipModel>(host, group, subTab);
            }};
}

// The three gear pages lead to Equip with their own sub tab; other values take the defaults of
// HeroPageStart.
HeroPageStart StartOf(eHeroPage page) {
    switch (page) {
    case eHeroPage::Weapon: return {eHeroTab::Equip, eEquipTab::Weapon};
    case eHeroPage::Card: return {eHeroTab::Equip, eEquipTab::Card};
    case eHeroPage::Gem: return {eHeroTab::Equip, eEquipTab::Gem};
    default: return {};
    }
}

TabHost::Tab HeroTabOf(eHeroTab type) {
    switch (type) {
    case eHeroTab::Equip: return {"UI_CharacterView_Tab_Equip", EquipTabOfHero(eEquipTab::Weapon)};
    case eHeroTab::GradeUp: return {"UI_CharacterView_Tab_GradeUp", TabOfHero<UICharacterInfoGradeUpModel>()};
    case eHeroTab::Skill: return {"UI_CharacterView_Tab_Skill", TabOfHero<UICharacterInfoSkillModel>()};
    // The first tab has no child, because the page shows its content itself.
    default: return {"UI_CharacterView_Tab_Normal"};
    }
}

std::string TitleNameOf(const CharacterInfo& hero) {
    // A title of 0 on the record means none was set, and the hero's own from the table is used. An
    // index without a row gives an empty string.
    const TitleData* title = Service<TitleTable>().Find(hero.Title ? hero.Title : hero.Data->Title);
    return title ? TextTable::Get(title->Name) : "";
}

std::string IllustratorOf(const CharacterInfo& hero) {
    // SkinData may be null, so it is tested before its illustrator is read.
    const bool isKnown = hero.SkinData && !hero.SkinData->Illustrator.empty();
    return Format(TextTable::Get("UI_CharacterView_Illustrator"), isKnown ? hero.SkinData->Illustrator : "ERROR");
}

}  // namespace

int32_t NeighbourIn(std::span<const int32_t> groups, int32_t group, int step) {
    if (groups.empty()) return 0;
    const auto at = std::ranges::find(groups, group);
    if (at == groups.end()) return step > 0 ? groups.front() : groups.back();
    // The size is added so that a step back from index 0 does not go negative. In {10, 20, 30}, 30
    // with step 1 gives (2 + 3 + 1) % 3 = 0, so 10; 10 with step -1 gives (0 + 3 - 1) % 3 = 2, so
    // 30.
    return groups[size_t(at - groups.begin() + std::ssize(groups) + step) % groups.size()];
}

// The index depends on the hero: GradeUp is 2 for an owned one, but 1 for a preview, which lacks
// Equip.
int UICharacterInfoModel::Showing::IndexOf(eHeroTab tab) const {
    const auto at = std::ranges::find(TabTypes, tab);
    return at == TabTypes.end() ? TabHost::None : int(at - TabTypes.begin());
}

UICharacterInfoModel::UICharacterInfoModel(ScreenServices& services, LobbyBattleController& heroes,
                                           LobbyNavigation& navigation, ContentsHelper& contents)
    : GameScreen(services),
      _heroes(heroes),
      _navigation(navigation) {
    // Lets other parts of the game ask for a hero through ContentsHelper. The subscription is held
    // by the model's _life, not by an open page.
    contents.WhenHeroWanted.Subscribe(
        [this](int32_t group, eHeroPage page) { _ui.Open<UICharacterInfoModel>(group, StartOf(page)); }, _life);
}

std::vector<eHeroTab> UICharacterInfoModel::TabTypesOf(const ShownHero& hero) {
    std::vector types{eHeroTab::Normal, eHeroTab::Equip, eHeroTab::GradeUp, eHeroTab::Skill};
    if (hero.IsDummy()) std::erase(types, eHeroTab::Equip);
    return types;
}

std::vector<TabHost::Tab> UICharacterInfoModel::TabsOf(const std::vector<eHeroTab>& types) {
    std::vector<TabHost::Tab> tabs;
    // Keeps the order of the types, which is what lets IndexOf serve as an index into the tabs and
    // their buttons.
    std::ranges::transform(types, std::back_inserter(tabs), HeroTabOf);
    return tabs;
}

void UICharacterInfoModel::ChangeTab(eHeroTab tab, eEquipTab subTab) {
    Showing* it = _ui.Find<UICharacterInfoModel>();
    // Does nothing when no page is open or when its hero lacks the tab.
    if (it && it->IndexOf(tab) != TabHost::None) ShowTab(*it, tab, subTab);
}

void UICharacterInfoModel::ShowTab(Showing& it, eHeroTab tab, eEquipTab subTab) {
    // Equip gets a new child for the wanted sub tab, since the one from HeroTabOf is bound to
    // Weapon.
    it.Tabs.Change(it.IndexOf(tab), tab == eHeroTab::Equip ? EquipTabOfHero(subTab) : TabChild());
}

void UICharacterInfoModel::WhenOpenView(Showing& it) {
    it.Life.Hold(_ui.HideBeneath(it));

    // Who has the hero's power.
    _heroes.WhenChangeCharacterInfo.Subscribe([this, &it](const auto&) { ShowAccount(it); }, it.Life);
    // The tab comes before the level-up screen, so that the latter opens over it.
    ShowTab(it, it.Start.StartTab, it.Start.SubTab);
    if (it.Start.ShowLevelUp) _ui.Open<UICharacterLevelUpModel>(it.Hero.Group());
}

void UICharacterInfoModel::On(Showing& it, eEventType event) {
    const int32_t group = it.Hero.Group();
    switch (event) {
    case eEventType::Button_TotalTest: _navigation.Open("UICharacterTotalTest", {.Place = group}); break;
    case eEventType::ToggleTitle: _ui.Open<UIChangeTitleModel>(group, it.Hero.IsDummy()); break;
    case eEventType::Button_LevelUp: _ui.Open<UICharacterLevelUpModel>(group); break;
    case eEventType::Button_Skin: _ui.Open<UICharacterSkinModel>(group); break;
    case eEventType::Button_DetailInfo: _ui.Open<UICharacterDetailInfoModel>(it.Hero); break;
    // A swipe to the left brings the following hero, one to the right the preceding one.
    case eEventType::ScrollCharacterLeft: TurnPage(it, 1); break;
    case eEventType::ScrollCharacterRight: TurnPage(it, -1); break;
    case eEventType::None: break;
    }
}

void UICharacterInfoModel::ShowAccount(Showing& it) {
    const auto hero = it.Hero.Of(_player);
    const bool isOwned = !it.Hero.IsDummy();
    const bool canLevelUp = isOwned && hero->GetLevel() < CharacterInfo::GetMaxLevel();
    // One item of any kind in ActorExpItems is enough for the level-up dot, provided the hero is
    // below the maximum level.
    const auto isHeld = [this](int32_t item) { return _player.Items->GetItemCount(item) > 0; };

    it.IllustAddress = hero->GetIllustDataAddress();
    it.Page = CellInfo{.Data = hero->Data,
                       .Name = Format("Lv.{0} {1}", hero->GetLevel(), TextTable::Get(hero->Data->Name)),
                       .Title = TitleNameOf(*hero),
                       .IllustratorName = IllustratorOf(*hero),
                       .BattlePoint = isOwned ? _heroes.GetBattlePoint(*hero) : 0,
                       .CanLevelUp = canLevelUp,
                       .IsRedDotLevelUp = canLevelUp && std::ranges::any_of(ActorExpItems, isHeld),
                       .IsTotalTestRedDot = isOwned && _player.Missions->IsCharacterTotalTestGetable(*hero)};
    // TabTypesOf keeps GradeUp for previews too, so the index is never None here. The dot means
    // that a spare copy is there, also at the top grade, where it can be converted.
    it.Tabs.Buttons[size_t(it.IndexOf(eHeroTab::GradeUp))].IsRedDot = isOwned && hero->Count > 0;
    // The button was changed in place, so the rows have to be told.
    it.Tabs.Buttons.Refresh();
}

void UICharacterInfoModel::TurnPage(Showing& it, int step) {
    // Turning stays among the player's own heroes. TabTypes is worked out once, from the first
    // hero, and would not fit a change between a preview and an owned one.
    if (it.Hero.IsDummy()) return;
    const int32_t next = NeighbourIn(_player.Heroes->GetCharacterCircularList(), it.Hero.Group(), step);
    // A list with a single hero leads back to the same one, and an empty list gives 0; neither
    // turns the page.
    if (next == it.Hero.Group() || !_player.Heroes->GetCharacterInfoByGroup(next)) return;
    it.Hero = ShownHero(next);
    ShowAccount(it);
    // The open child was made for the former hero and has to be opened again, after Hero is
    // replaced.
    it.Tabs.Reopen();
}
