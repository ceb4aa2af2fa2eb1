#pragma once

#include <memory>

#include "game/data/ContentsType.h"

class DeckInfo;
class PlayerDataManager;
struct CommonStageData;

// From a stage of any mode into its battle.

// 0 where a stage recommends nothing.
int32_t RecommendedPowerOf(const CommonStageData& stage, const PlayerDataManager& player);
// Who begins there, in a word to who chooses the squad: the key of a text.
const char* SquadExplainOf(const CommonStageData& stage);
// Where the lobby leads after the battle.
eContentsType ContentOfStage(const CommonStageData& stage);

// Notes the way back, reports the entry and starts the mode that the row asks for.
void EnterBattle(const CommonStageData& stage, std::shared_ptr<const DeckInfo> deck);
