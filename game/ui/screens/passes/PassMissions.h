#pragma once

#include "game/ui/framework/cells/ClaimCells.h"

class PlayerDataManager;
struct AchievementData;

// A mission that earns points for a pass; without `Data` the heading of those that follow.
struct PassMissionRow : MissionRow {
    const AchievementData* Data = nullptr;
    int32_t Points = 0;

    bool IsGetable() const { return Data && Claim() == eClaim::Getable; }
};
PassMissionRow PassMissionOf(const AchievementData& mission, int32_t points, const PlayerDataManager& player);

// The template "PassMissionSlotCell" is one. Its go-to button is heard as "Goto".
struct UIPassMissionSlotCell final : SlotCell<PassMissionRow> {
    Ref<UIText> TextHeader;
    Ref<UIState> State;  // Active: to be claimed; Disable: taken
    Ref<UIText> TextMain, TextPoint, TextProgress;
    Ref<SceneObject> ButtonGoto;
    FIELDS(TextHeader, State, TextMain, TextPoint, TextProgress, ButtonGoto)
    void Show(PassMissionRow& row) override;
};
