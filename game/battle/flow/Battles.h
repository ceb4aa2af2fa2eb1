#pragma once

#include <optional>

#include "engine/base/Services.h"
#include "game/battle/flow/BattleController.h"

class UIController;
class UIMessageBoxModel;
class UITransitionModel;

// What the stage screens do when they open again after a battle.
enum class eStageAfterAction { None, Giveup };

// The way into a battle and out of it again. There is one at a time, and each is a new object:
//
//     StartBattle(battles, {.Stage = &row, .Deck = deck});  // in the row's mode: see modes/BattleModes.h
//     battles.Start<DefenseBattleController>({.Stage = &row, .Deck = deck});
//
// Whatever goes wrong on the way is told to the player, who comes back to the lobby.
class Battles {
public:
    Battles(Services& services, UIController& ui, UITransitionModel& transition, UIMessageBoxModel& boxes);

    // Covers the screen, closes all screens and the battle before, readies the new one, shows and plays it.
    // Nothing while another start or a leave is under way.
    template <class Mode = BattleController>
    void Start(BattleOrder order) {
        Start(_services.Make<Mode>(), std::move(order));
    }
    void Start(std::shared_ptr<BattleController> battle, BattleOrder order);
    // Covers the screen, closes the battle and opens the lobby.
    void Leave();
    // The same after saying that the battle can't go on.
    void Fail();
    // At once, and without another scene.
    void Close();
    void Quit();  // the same for good, also of a start or a leave that is under way

    // From the beginning of its readying to its close.
    const std::shared_ptr<BattleController>& Current() const { return _current; }
    bool IsChanging() const { return _isChanging; }

    // For tests and tours. Without it every battle takes a new one.
    std::optional<uint64_t> Seed;
    // Of the last battle. Whoever acts on it sets it back.
    eStageAfterAction StageAfterAction = eStageAfterAction::None;
    std::vector<int32_t> LastSquad;  // the player's own heroes in it, by group: none where all were lent

private:
    Task<> StartAsync(std::shared_ptr<BattleController> battle, BattleOrder order);
    Task<> LeaveAsync(bool hasFailed);
    Task<> ReturnAsync(Guard cover, bool hasFailed);
    Guard Change();

    Services& _services;
    UIController& _ui;
    UITransitionModel& _transition;
    UIMessageBoxModel& _boxes;
    std::shared_ptr<BattleController> _current;
    bool _isChanging = false;
    Scope _life;
};
