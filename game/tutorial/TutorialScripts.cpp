/*
 * Gathers the scripts of all families into the one list that TutorialController searches by type.
 * The search takes the first match, so a type listed twice would play only its earlier script.
 */
#include "game/tutorial/TutorialScripts.h"

#include "engine/base/Services.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/tutorial/TutorialBattleController1.h"
#include "game/tutorial/scripts/BattleGuides.h"
#include "game/tutorial/scripts/ExplainedScreens.h"
#include "game/tutorial/scripts/FirstDay.h"
#include "game/tutorial/scripts/Growth.h"
#include "game/tutorial/scripts/Unlocks.h"

namespace {

// It has a script of its own, which also clears it.
Task<> StartFirstBattle(TutorialRun&) {
    // Only starts the battle and returns, so this run completes at once, without a clear and while
    // the battle goes on.
    TutorialBattleController1::Start(Service<Battles>());
    co_return;
}

}  // namespace

std::vector<TutorialScript> TutorialScripts() {
    std::vector<TutorialScript> all{{eTutorialType::TutorialBattle, StartFirstBattle}};
    for (const auto& family : {
             BattleGuideScripts(),
             CardAndGemScripts(),
             DefeatGuideScripts(),
             ExplainedScreenScripts(),
             FirstDayScripts(),
             HeroGrowthScripts(),
             HubUnlockScripts(),
             LobbyUnlockScripts(),
             RecordScripts(),
         })
        all.insert(all.end(), family.begin(), family.end());
    return all;
}
