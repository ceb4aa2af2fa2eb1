#include "game/tutorial/TutorialScripts.h"

#include "game/tutorial/scripts/ExplainedScreens.h"
#include "game/tutorial/scripts/Growth.h"
#include "game/tutorial/scripts/Unlocks.h"

std::vector<TutorialScript> TutorialScripts() {
    std::vector<TutorialScript> all;
    for (const auto& family : {
             CardAndGemScripts(),
             ExplainedScreenScripts(),
             HeroGrowthScripts(),
             HubUnlockScripts(),
             LobbyUnlockScripts(),
             RecordScripts(),
         })
        all.insert(all.end(), family.begin(), family.end());
    return all;
}
