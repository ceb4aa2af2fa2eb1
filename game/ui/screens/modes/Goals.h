#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/ClaimCells.h"

class CallUIEvent;
class PlayerDataManager;
struct AchievementData;

// An achievement as the lobby of a mode shows it.
struct GoalRow {
    const AchievementData* Data = nullptr;
    const ItemInfo* Reward = nullptr;
    eClaim Claim = eClaim::Open;
    std::string Explain, Progress;
};

// Those of one group, in the order of the table.
std::vector<GoalRow> GoalsOf(int32_t group, const PlayerDataManager& player);
// A tap on a reward that waits claims all that do, in every list.
void ClaimGoalsByTaps(CallUIEvent& it, std::vector<Rows<GoalRow>*> lists);

struct UIGoalSlotCell final : SlotCell<GoalRow> {
    Ref<UIRewardSlotCell> RewardSlotCell;
    Ref<UIText> TextExplain, TextProgress;
    FIELDS(RewardSlotCell, TextExplain, Optional(TextProgress))
    void Show(GoalRow& row) override;
};
