#pragma once

#include "game/battle/flow/BattleController.h"
#include "game/core/LocalSettingsController.h"

// A contest for a score. The whole deck fights from the start, with auto play where the field's skills bring it.
class ContestBattleController : public BattleController {
public:
    explicit ContestBattleController(Services& services) : BattleController(services) {}

    bool OffersAutoMode() const override { return false; }
    eLocalSettingType AutoModeSetting() const override { return eLocalSettingType::BattleAutoFarming; }
    void CreateDefaultCharacters() override { Party.CreateWholeDeck(); }

protected:
    // For a result that came after the season's end. There is nothing to send again: this ends with the battle.
    Task<> LeaveForNewSeasonAsync(const char* explainKey);
};
