/*
 * Walks the player through raising a level, equipping and improving a weapon, and looking at a
 * skill, all on the first hero. Levels and weapons have a short opener that is cleared at once and
 * goes on as the actual walk; skills have a single script. The walks share a pattern: leave the
 * orientation, walk to the hero, explain, let the player act, finish. Where the account lacks what
 * a step needs, FinishWith says a closing line and still completes the walk, whereas a step that
 * failed throws Stopped and leaves it open.
 */
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/tutorial/scripts/Growth.h"
#include "game/tutorial/scripts/Walks.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipView.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/heroes/levels/UICharacterLevelUpModel.h"
#include "game/ui/screens/heroes/skills/UICharacterInfoSkillView.h"
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpModel.h"

namespace {

// --- Levels ---

Task<> TutorialCharacterLevelUp(TutorialRun& run) {
    // The opener has no steps of its own. Clearing it first lets its reward arrive before the walk
    // that needs it.
    return run.ClearAndGoOnAs(eTutorialType::CharacterLevelUpNext);
}

// Needs the first hero to be in the account, as the lookup isn't checked. It is called only after
// WalkToHero has succeeded.
int32_t LevelOfFirstHero() {
    return Service<PlayerDataManager>().Heroes->GetCharacterInfoByGroup(FirstHero)->GetLevel();
}

Task<> TutorialCharacterLevelUpNext(TutorialRun& run) {
    const std::string lines = "Tutorial_Contents_LevelUp_Ment", nothingToRaise = lines + "_09";
    co_await run.OpenMent(lines, {1});
    co_await LeaveOrientation(run);
    if (!co_await WalkToHero(run)) co_return co_await FinishWith(run, NoFirstHero);
    co_await run.OpenMent(lines, {5});
    // Kept to tell afterwards whether the level really rose.
    const int32_t level = LevelOfFirstHero();
    if (level >= CharacterInfo::GetMaxLevel()) co_return co_await FinishWith(run, nothingToRaise);

    co_await run.OpenMent(lines, {6});
    co_await run.OpenCircle({"UICharacterInfo", "ButtonLevelUp"}, 180);
    co_await run.LookAt("UICharacterLevelUp", 0.5, Clock::Real);
    co_await run.OpenMent(lines, {7});
    co_await run.OpenBox({"UICharacterLevelUp", "RectTTutorialFocusArea"});
    auto& studies = Service<UICharacterLevelUpModel>();
    // False means there is nothing to raise her with, for instance no books, and counts as done.
    // Otherwise the lobby would offer a walk that can't be finished.
    if (!co_await studies.ProcessTutorial(0.3f)) co_return co_await FinishWith(run, nothingToRaise);
    co_await run.OpenMent(lines, {8});
    co_await run.OpenCircle({"UICharacterLevelUp", "ButtonLevelUp"}, 180, TutorialRun::NoClick);
    run.CloseMent();
    // Here the request itself didn't succeed, so the walk stays uncleared and can be taken up
    // again.
    if (!co_await studies.ProcessTutorial2()) throw TutorialRun::Stopped{eTutorialEnd::Failed};
    // Added experience need not fill a level. The result is awaited only if the level changed;
    // otherwise the wait would be for a screen that has no reason to open.
    if (LevelOfFirstHero() != level) {
        co_await run.WaitForOpenUI("UICharacterResult");
        co_await run.WaitForCloseUI("UICharacterResult");
    }
    co_await run.Finish();
}

// --- Weapons ---

constexpr int32_t FirstWeapon = 28026;  // comes with the opener, and what its first level takes

Task<> TutorialCharacterWeapon(TutorialRun& run) { return run.ClearAndGoOnAs(eTutorialType::CharacterWeaponNext); }

// Like LevelOfFirstHero, this needs the hero to exist. The weapon may be empty, which the caller
// tests before it looks inside.
Weapon WornByFirstHero() {
    const auto& player = Service<PlayerDataManager>();
    const auto hero = player.Heroes->GetCharacterInfoByGroup(FirstHero);
    return player.Items->GetEquipInfo(hero->GetEquipUniqueIndex(eEquipPart::Weapon));
}

Task<> TutorialCharacterWeaponNext(TutorialRun& run) {
    const std::string lines = "Tutorial_Contents_Weapon_Ment";
    co_await run.OpenMent(lines, {1});
    co_await LeaveOrientation(run);
    if (!co_await WalkToHero(run)) co_return co_await FinishWith(run, NoFirstHero);
    co_await OpenHeroTab(run, eHeroTab::Equip, 120);
    co_await run.OpenMent(lines, {5});
    co_await run.WaitForOpenUI("UICharacterInfoEquip");
    // Searched by the weapon's index in the list on screen. Null means that the opener's weapon
    // isn't there any more, and the walk closes with a line about it.
    const auto* weapon =
        Shown<UICharacterInfoEquipView>("UICharacterInfoEquip").GetFirstWeaponScrollViewSlotCell(FirstWeapon);
    if (!weapon) co_return co_await FinishWith(run, "Tutorial_Exception_Weapon");
    co_await run.OpenBox(&weapon->Object(), TutorialRun::Click);
    co_await run.OpenBox({"UIEquipItem", "RectTTutorialFocusArea"});
    co_await run.OpenMent(lines, {6});
    co_await run.OpenCircle({"UIEquipItem", "ButtonEquip"}, 140);
    co_await run.WaitForCloseUI("UIEquipItem");

    // UIEquipItem closing doesn't prove that the weapon was put on, so the account is asked.
    // Nothing worn, or another weapon, ends the walk as failed.
    const Weapon worn = WornByFirstHero();
    if (!worn || worn->DataIndex != FirstWeapon) throw TutorialRun::Stopped{eTutorialEnd::Failed};
    co_await run.OpenMent(lines, {7});
    co_await run.OpenBox(Shown<UIView>("UICharacterInfoEquip").Cell("EquipSlotCells", 0), TutorialRun::Click);
    co_await run.WaitForOpenUI("UIEquipItem");
    // Asked before the level-up is pointed out, because the guide would otherwise insist on a
    // button that the player can't pay for. Zero affordable levels end the walk as done.
    if (!AffordableLevels(*worn, HeldFor(Service<PlayerDataManager>(), ItemTable::EQUIP_EXPUP_INDEX)))
        co_return co_await FinishWith(run, "Tutorial_Exception_LevelUp");
    co_await run.OpenMent(lines, {8});
    co_await run.OpenCircle({"UIEquipItem", "ButtonLevelUp"}, 140);
    co_await run.LookAt("UIEquipItemLevelUp", 0.5);
    co_await run.OpenBox({"UIEquipItemLevelUp", "RectTTutorialFocusArea"});
    co_await run.OpenMent(lines, {9, 11});
    co_await RaiseLevel(run, {"UIEquipItemLevelUp", "ButtonLevelUpActive"}, 190, "UIEquipItemLevelUpResult");
    co_await run.Finish();
}

// --- Skills ---

Task<> TutorialCharacterSkill(TutorialRun& run) {
    const std::string lines = "Tutorial_Contents_Skill_Ment";
    co_await run.WaitForOpenUI("UILobby");
    co_await run.OpenMent(lines, {1});
    co_await LeaveOrientation(run);
    if (!co_await WalkToHero(run)) co_return co_await FinishWith(run, NoFirstHero);
    co_await OpenHeroTab(run, eHeroTab::Skill, 80);
    co_await run.OpenMent(lines, {5, 6, 7, 8, 9});
    co_await run.WaitForOpenUI("UICharacterInfoSkill");
    const GuideTarget first = Shown<UIView>("UICharacterInfoSkill").Cell("Group1SlotCells", 0);
    // The circle goes around the icon inside the cell, which takes the cell itself. If it isn't
    // found the circle is skipped, while the press below is made in either case.
    if (const SceneObject* cell = first.Find())
        co_await run.OpenCircle(&cell->Get<UICharacterInfoSkillSmallSlotCell>()->ImageIcon->Object(), 130,
                                TutorialRun::NoClick);
    run.Press(first);
    co_await run.OpenBox({"UICharacterSkillLevelUp", "RectTTutorialFocusArea"});
    co_await run.OpenMent(lines, {10, 11, 12, 13, 15});
    co_await run.OpenBox({"UICharacterSkillLevelUp", "RectTTutorialFocusArea2"});
    co_await run.OpenMent(lines, {16, 17, 18, 19, 20});
    const auto* skill = Service<UIController>().Find<UICharacterSkillLevelUpModel>();
    if (skill && skill->MainCellInfo.Value().CanLevelUp) {
        co_await run.OpenMent(lines, {14});
        co_await run.OpenCircle({"UICharacterSkillLevelUp", "ButtonLevelUp"}, 200);
        co_await run.WaitForCloseUI("UICharacterSkillLevelUp");
    }
    co_await run.Finish();
}

}  // namespace

std::vector<TutorialScript> HeroGrowthScripts() {
    using enum eTutorialType;
    // The two walks with a condition follow their openers. The others can be offered without one.
    return {
        {CharacterLevelUp, TutorialCharacterLevelUp},
        {CharacterLevelUpNext, TutorialCharacterLevelUpNext, IsAfter<CharacterLevelUp>},
        {CharacterWeapon, TutorialCharacterWeapon},
        {CharacterWeaponNext, TutorialCharacterWeaponNext, IsOnceAfter<CharacterWeapon, CharacterWeaponNext>},
        {CharacterSkill, TutorialCharacterSkill},
    };
}
