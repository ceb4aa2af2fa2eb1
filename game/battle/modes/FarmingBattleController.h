#pragma once

#include "game/battle/flow/BattleController.h"

// A field trip: the whole deck fights from the start, and each wave that it clears pays its share.
class FarmingBattleController : public BattleController {
public:
    explicit FarmingBattleController(Services& services) : BattleController(services) {}

    std::string GetAddress() const override;
    std::vector<int32_t> GetBattleWaves() const override;
    bool OffersAutoMode() const override;
    eLocalSettingType AutoModeSetting() const override;
    std::vector<int32_t> StageSkills() const override { return {}; }
    void CreateDefaultCharacters() override { Party.CreateWholeDeck(); }
    Task<std::optional<BattleResult>> SendResultAsync() override;
};

// A contest for a score. Its stage brings all the field's skills, also auto play if it allows that.
class ContestBattleController : public FarmingBattleController {
public:
    explicit ContestBattleController(Services& services) : FarmingBattleController(services) {}

    bool OffersAutoMode() const override { return false; }
    std::vector<int32_t> StageSkills() const override { return BattleController::StageSkills(); }

protected:
    // For a result that came after the season's end. There is nothing to send again: this ends with the battle.
    Task<> LeaveForNewSeasonAsync(const char* explainKey);
};
