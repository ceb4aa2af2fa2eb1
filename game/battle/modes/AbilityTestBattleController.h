#pragma once

#include "game/battle/modes/ContestBattleController.h"

// One boss of the ability test's season, as strong as the player's grade asks for.
class AbilityTestBattleController final : public ContestBattleController {
public:
    explicit AbilityTestBattleController(Services& services);

    std::string GetAddress() const override;
    std::vector<int32_t> GetBattleWaves() const override;
    Task<std::optional<BattleResult>> SendResultAsync() override;

private:
    void CountClear(bool forEvent);
    bool DoesPrizeWait() const;  // the stage's own

    // As they were when it began: an account that is fetched meanwhile may be in the next season.
    int32_t _season, _grade;
};
