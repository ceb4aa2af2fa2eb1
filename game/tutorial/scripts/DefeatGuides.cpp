/*
 * Shows a beaten player where a hero can be made stronger: by level, weapon or card. Each script
 * first follows the player to the hero's screen, then circles one spot and speaks two lines about
 * it. The circles only point and press nothing, and no script reports a clear, so the same guide
 * can come after the next defeat.
 */
#include "game/tutorial/TutorialRun.h"
#include "game/tutorial/scripts/BattleGuides.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// Stays with the hero's screen, which opens in a moment, and leaves the player a second to look at it.
Task<Ref<UIView>> FollowToHero(TutorialRun& run, ScreenId screen) {
    // Comes before the wait, so the player cannot wander off while the screen is still opening.
    run.KeepHandsOff();
    const Ref<UIView> view = co_await run.LookAt(screen, 1);
    // If the player closes the screen the guide ends with it, instead of pointing at something
    // that is gone.
    run.Life.EndWith(view->Life());
    co_return view;
}

Task<> TutorialBattleFailGuide_LevelUp(TutorialRun& run) {
    co_await FollowToHero(run, "UICharacterInfo");
    co_await run.OpenCircle({"UICharacterInfo", "ButtonLevelUp"}, 180, TutorialRun::NoClick);
    co_await run.OpenMent("UI_DefeatGuide_Character_Guide01");
    co_await run.OpenMent("UI_DefeatGuide_Character_Guide02");
}

Task<> TutorialBattleFailGuide_Weapon(TutorialRun& run) {
    const Ref<UIView> gear = co_await FollowToHero(run, "UICharacterInfoEquip");
    // Cell 0 is the first slot; it is circled whether or not it holds a weapon.
    co_await run.OpenCircle(gear->Cell("EquipSlotCells", 0), 180, TutorialRun::NoClick);
    co_await run.OpenMent("UI_DefeatGuide_Weapon_Guide01");
    co_await run.OpenMent("UI_DefeatGuide_Weapon_Guide02");
}

Task<> TutorialBattleFailGuide_Card(TutorialRun& run) {
    const Ref<UIView> gear = co_await FollowToHero(run, "UICharacterInfoEquip");
    co_await run.OpenCircle(gear->Cell("EquipCardSlotCells", 0), 180, TutorialRun::NoClick);
    co_await run.OpenMent("UI_DefeatGuide_Card_Guide01");
    co_await run.OpenMent("UI_DefeatGuide_Card_Guide02");
}

}  // namespace

// No entry has a condition, so the choice between the three is left to whoever starts them.
std::vector<TutorialScript> DefeatGuideScripts() {
    using enum eTutorialType;
    return {
        {BattleFailGuide_LevelUp, TutorialBattleFailGuide_LevelUp},
        {BattleFailGuide_Weapon, TutorialBattleFailGuide_Weapon},
        {BattleFailGuide_Card, TutorialBattleFailGuide_Card},
    };
}
