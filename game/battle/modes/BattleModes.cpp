/*
 * Picks the battle controller for a stage and starts it. The stage's table decides first, through
 * its class; rows of the ordinary stage table are then told apart by the tutorial flag and their
 * StageType.
 */
#include "game/battle/modes/BattleModes.h"

#include "engine/base/Services.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/AbilityTestBattleController.h"
#include "game/battle/modes/BossRushBattleController.h"
#include "game/battle/modes/CostumeBattleController.h"
#include "game/battle/modes/DefenseBattleController.h"
#include "game/battle/modes/FarmingBattleController.h"
#include "game/battle/modes/OlympiadBattleController.h"
#include "game/battle/modes/tutorial/TutorialBattleController2.h"
#include "game/data/SpecialStageTables.h"

std::shared_ptr<BattleController> MakeBattleFor(const CommonStageData* stage) {
    Services& services = Services::Current();
    if (dynamic_cast<const StageFarmingData*>(stage)) return services.Make<FarmingBattleController>();
    if (dynamic_cast<const AbilityTestStageData*>(stage)) return services.Make<AbilityTestBattleController>();
    if (dynamic_cast<const OlympiadData*>(stage)) return services.Make<OlympiadBattleController>();

    const auto* lesson = dynamic_cast<const StageData*>(stage);
    // The flag is asked before the type, so a tutorial stage gets the tutorial's controller
    // whatever its StageType says.
    if (lesson && lesson->IsTutorial) return services.Make<TutorialBattleController2>();
    // A stage that is no StageData, or a null one, counts as Normal. So lesson can't be null where
    // the exception below reads it.
    switch (lesson ? lesson->StageType : eStageType::Normal) {
    case eStageType::Normal: return services.Make<BattleController>();
    case eStageType::BossRush:
    case eStageType::Destroy: return services.Make<BossRushBattleController>();
    case eStageType::Defense: return services.Make<DefenseBattleController>();
    case eStageType::Costume: return services.Make<CostumeBattleController>();
    }
    // "This type of stage isn't supported."
    throw std::runtime_error(
        Format("지원하지 않는 StageType Index: {0} Type: {1}", lesson->Index, int32_t(lesson->StageType)));
}

void StartBattle(Battles& battles, BattleOrder order) {
    // The controller is made before order is moved from, since it needs order.Stage.
    std::shared_ptr<BattleController> battle = MakeBattleFor(order.Stage);
    battles.Start(std::move(battle), std::move(order));
}
