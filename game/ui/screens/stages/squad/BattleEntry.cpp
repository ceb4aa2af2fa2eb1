/*
 * Turns a stage row of any mode into a running battle, and answers what the squad screens need to
 * know beforehand. The mode is read from the row's concrete type by dynamic_cast, and
 * ContentOfStage counts a row that matches none of the tested types as an ability test.
 * EnterBattle ties the parts together: it sets the lobby's next place, logs the entry and then
 * starts the battle, with ContentOfStage deciding both the place and the log.
 */
#include "game/ui/screens/stages/squad/BattleEntry.h"

#include "engine/base/Services.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/BattleModes.h"
#include "game/battle/modes/OlympiadBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/stages/lessons/Lessons.h"

namespace {

// Costume stages come out of ContentOfStage as CoordiHouse, so they fall to the default and
// nothing is logged for them.
void LogEntry(const CommonStageData& stage) {
    auto& log = Service<ServiceCommon>();
    switch (ContentOfStage(stage)) {
    case eContentsType::Farming: return log.LogFarmingStageEnter(stage.Index);
    case eContentsType::Olympiad: return log.LogOlympiadStageEnter(stage.Index);
    case eContentsType::AbilityTest: return log.LogAbilityTestStageEnter(stage.Index);
    case eContentsType::StageStory:
        log.LogNormalStageEnter(stage.Index);
        // The static_cast holds because ContentOfStage gives StageStory only to a StageData row.
        // The second log is for percentages above 100: 100 itself logs one entry, 120 logs two.
        if (SavedScorePercent(static_cast<const StageData&>(stage), Service<PlayerDataManager>(),
                              Service<LocalSettingsController>()) > 100)
            log.LogNormalStageLevelControlEnter(stage.Index);
        return;
    default: return;
    }
}

}  // namespace

int32_t RecommendedPowerOf(const CommonStageData& stage, const PlayerDataManager& player) {
    if (const auto* row = dynamic_cast<const StageData*>(&stage)) return row->RecommendBattlePoint;
    if (const auto* row = dynamic_cast<const StageFarmingData*>(&stage)) return row->RecommendBattlePoint;
    // Here the advice depends on the player's phase as well as on the row, which is why the player
    // is passed in; the two modes above have one number for everybody.
    if (const auto* row = dynamic_cast<const OlympiadData*>(&stage))
        return row->RecommendBattlePointOf(OlympiadPhaseOf(player, *row));
    return 0;
}

const char* SquadExplainOf(const CommonStageData& stage) {
    if (const auto* lesson = dynamic_cast<const StageData*>(&stage)) {
        switch (lesson->StageType) {
        case eStageType::BossRush: return "UI_Deck_Explain_BossRush";
        case eStageType::Defense: return "UI_Deck_Explain_Defense";
        case eStageType::Destroy: return "UI_Deck_Explain_Destroy";
        case eStageType::Normal:
        case eStageType::Costume: return "UI_Deck_Explain";
        }
    }
    if (dynamic_cast<const StageFarmingData*>(&stage)) return "UI_Deck_Explain_Farming";
    if (dynamic_cast<const OlympiadData*>(&stage)) return "UI_Deck_Explain_Olympiad";
    return "UI_Deck_Explain_AbilityTest";
}

eContentsType ContentOfStage(const CommonStageData& stage) {
    if (const auto* row = dynamic_cast<const StageData*>(&stage))
        return row->StageType == eStageType::Costume ? eContentsType::CoordiHouse : eContentsType::StageStory;
    if (dynamic_cast<const StageFarmingData*>(&stage)) return eContentsType::Farming;
    if (dynamic_cast<const OlympiadData*>(&stage)) return eContentsType::Olympiad;
    return eContentsType::AbilityTest;
}

void EnterBattle(const CommonStageData& stage, std::shared_ptr<const DeckInfo> deck) {
    const auto* lesson = dynamic_cast<const StageData*>(&stage);
    const bool isGuided = lesson && lesson->IsTutorial;  // the guide waits for the player in the lobby
    // A tutorial lesson leaves the lobby's next place untouched and isn't logged; the battle
    // starts either way.
    if (!isGuided) {
        Service<LobbyNavigation>().Next(ContentOfStage(stage));
        LogEntry(stage);
    }
    StartBattle(Service<Battles>(), {.Stage = &stage, .Deck = std::move(deck)});
}
