#pragma once

#include "game/testing/TestBattle.h"

// The season's own stages from start to end, played by auto play with nothing painted.
struct AutoPlay : TestBattle {
    AutoPlay();

    // These heroes, with levels in place of all that a player would have given them, and from the last level on
    // with one promotion after the other. Their power is what the deck chooser would show if they were the
    // player's own.
    std::shared_ptr<DeckInfo> SquadOfPower(int32_t power, std::vector<int32_t> heroes = {10001, 10501, 12501});
    // The one that the lesson lends, or else one with so many times the power that it recommends.
    std::shared_ptr<DeckInfo> SquadFor(const StageData& lesson, double times = 1);

    void Begin(const BattleOrder& order, uint64_t seed);
    // Frame by frame to its result, or for ten minutes, or until the test no longer holds.
    void PlayWhile(const std::function<bool()>& goesOn);
    bool PlayOut(const std::function<void()>& eachFrame = [] {});  // true for a win
    // What a player does beside auto play: ultimates, and others lead when they offer to, or whenever they can.
    void LendAHand(bool isChangeWanted);
};

// By number, for tests that play each.
std::vector<int32_t> LessonsOfTheSeason();
