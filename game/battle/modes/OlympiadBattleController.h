#pragma once

#include "game/battle/modes/ContestBattleController.h"

class PlayerDataManager;
struct OlympiadData;

// The phase that the player has reached this week, 1 to 4.
int32_t OlympiadPhaseOf(const PlayerDataManager& player, const OlympiadData& olympiad);

// The olympiad's boss. Each win of a week leads to a harder phase, whose score counts more.
class OlympiadBattleController final : public ContestBattleController {
public:
    explicit OlympiadBattleController(Services& services) : ContestBattleController(services) {}

    std::string GetAddress() const override;
    std::vector<int32_t> GetBattleWaves() const override;
    int32_t CalcBattleScore() const override;
    Task<std::optional<BattleResult>> SendResultAsync() override;

private:
    void BeginReadying() override;
    void NoteClearedPhase();

    int32_t _phase = 1;  // stays, also when the week turns meanwhile
};
