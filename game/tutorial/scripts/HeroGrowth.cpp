#include "engine/base/Services.h"
#include "game/player/PlayerDataManager.h"
#include "game/tutorial/scripts/Growth.h"
#include "game/tutorial/scripts/Walks.h"
#include "game/ui/screens/heroes/levels/UICharacterLevelUpModel.h"

namespace {

using enum eTutorialType;

// --- Levels ---

Task<> TutorialCharacterLevelUp(TutorialRun& run) { return run.ClearAndGoOnAs(CharacterLevelUpNext); }

int32_t LevelOfFirstHero() { return Service<PlayerDataManager>().GetCharacterInfoByGroup(FirstHero)->GetLevel(); }

Task<> TutorialCharacterLevelUpNext(TutorialRun& run) {
    using enum ScreenId;
    const std::string lines = "Tutorial_Contents_LevelUp_Ment", nothingToRaise = lines + "_09";
    co_await run.OpenMent(lines, {1});
    co_await LeaveOrientation(run);
    if (!co_await WalkToHero(run)) co_return co_await FinishWith(run, NoFirstHero);
    co_await run.OpenMent(lines, {5});
    const int32_t level = LevelOfFirstHero();
    if (level >= CharacterInfo::GetMaxLevel()) co_return co_await FinishWith(run, nothingToRaise);

    co_await run.OpenMent(lines, {6});
    co_await run.OpenCircle({UICharacterInfo, "ButtonLevelUp"}, 180);
    co_await run.WaitForOpenUI(UICharacterLevelUp);
    co_await Delay(0.5, Clock::Real, run.Life);
    co_await run.OpenMent(lines, {7});
    co_await run.OpenBox({UICharacterLevelUp, "RectTTutorialFocusArea"});
    auto& studies = Service<UICharacterLevelUpModel>();
    if (!co_await studies.ProcessTutorial(0.3f)) co_return co_await FinishWith(run, nothingToRaise);
    co_await run.OpenMent(lines, {8});
    co_await run.OpenCircle({UICharacterLevelUp, "ButtonLevelUp"}, 180, TutorialRun::NoClick);
    run.CloseMent();
    if (!co_await studies.ProcessTutorial2()) throw TutorialRun::Stopped{eTutorialEnd::Failed};
    if (LevelOfFirstHero() != level) {
        co_await run.WaitForOpenUI(UICharacterResult);
        co_await run.WaitForCloseUI(UICharacterResult);
    }
    co_await run.Finish();
}

}  // namespace

std::vector<TutorialScript> HeroGrowthScripts() {
    return {
        {CharacterLevelUp, TutorialCharacterLevelUp},
        {CharacterLevelUpNext, TutorialCharacterLevelUpNext, IsAfter<CharacterLevelUp>},
    };
}
