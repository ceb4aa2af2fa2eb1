#pragma once

#include <span>

#include "engine/base/Task.h"
#include "game/data/TutorialType.h"

class GachaHelper;
class ITutorial;
class LobbyNavigation;
class Marks;
class PlayerDataManager;
class RollingOfferHelper;
class ShopHelper;
class UIController;

// What meets the player on coming to the lobby: the tutorial that is due, a purchase that waits for a choice, new
// offers, the day's attendance. It goes on when the lobby's screen closes meanwhile, as tutorials lead to other
// menus.
class LobbyEntry {
public:
    LobbyEntry(ITutorial& tutorial, ShopHelper& shop, RollingOfferHelper& offers, GachaHelper& gacha, Marks& marks,
               PlayerDataManager& player, LobbyNavigation& navigation, UIController& ui)
        : _tutorial(tutorial),
          _shop(shop),
          _offers(offers),
          _gacha(gacha),
          _marks(marks),
          _player(player),
          _navigation(navigation),
          _ui(ui) {}

    void Enter() { _life.Start(EnterAsync()); }
    // From a screen in which a tutorial may have become due.
    void ComeBack() { _life.Start(ProcessTutorialAsync()); }
    void ComeBackFromLessons() { _life.Start(ProcessStoryCloseAsync()); }

private:
    Task<> EnterAsync();
    Task<> ProcessTutorialAsync();
    Task<> ProcessStoryCloseAsync();
    bool IsFirstDay() const;  // of the account
    Task<bool> LeadsToChoiceAsync();
    Task<bool> PlayFirstDueAsync(std::span<const eTutorialType> tutorials);

    ITutorial& _tutorial;
    ShopHelper& _shop;
    RollingOfferHelper& _offers;
    GachaHelper& _gacha;
    Marks& _marks;
    PlayerDataManager& _player;
    LobbyNavigation& _navigation;
    UIController& _ui;
    // Each comes by itself once for each start of the game.
    bool _isVisitAttendance28 = false, _hasAskedForChoice = false;
    Scope _life;
};
