#pragma once

#include "engine/base/Task.h"
#include "game/battle/flow/IBattleScreens.h"

class BattleHeroInfo;

// What follows when a hero falls: another chance, or the party's last scene.
class Defeat {
public:
    explicit Defeat(BattleController& battle) : _battle(battle) {}

    void Watch();  // a battle whose main hero is gone is lost, whatever took it
    void WhenHeroDies(BattleHeroInfo& hero);
    // Without another chance. Without a hero it is the main one who falls.
    void Lose(BattleHeroInfo* fallen = nullptr);

    int32_t DieCount = 0;

private:
    std::optional<eBattleRebirthType> NextOffer();
    Task<> OfferRebirthAsync(eBattleRebirthType type, BattleHeroInfo& fallen);
    void Revive();
    void StopTheFight();
    void LeaveField();
    Task<> PlayerDieAsync(BattleHeroInfo& fallen);

    BattleController& _battle;
    bool _wasOfferedFree = false, _wasOfferedPaid = false;
};
