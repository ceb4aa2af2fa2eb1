#pragma once

#include "game/battle/flow/BattleController.h"

// A field trip: the whole deck fights from the start, and each wave that it clears pays its share.
class FarmingBattleController final : public BattleController {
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
