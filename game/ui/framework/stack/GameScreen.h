#pragma once

#include "game/ui/framework/stack/UIModel.h"

class MainServerHandler;
class PlayerDataManager;
class UIMessageBoxModel;

// What nearly every screen needs, as one service.
struct ScreenServices {
    ScreenServices(UIController& ui, PlayerDataManager& player, MainServerHandler& server,
                   UIMessageBoxModel& boxes)
        : UI(ui),
          Player(player),
          Server(server),
          Boxes(boxes) {}

    UIController& UI;
    PlayerDataManager& Player;
    MainServerHandler& Server;
    UIMessageBoxModel& Boxes;
};

// A screen that knows the account, the server and the message boxes. One that needs no more says
// `using GameScreen::GameScreen;`, any other takes the rest behind them:
//
//     UIShopModel(ScreenServices& services, Purchases& purchases) : GameScreen(services), _purchases(purchases) {}
template <class Me>
class GameScreen : public ScreenModel<Me> {
public:
    explicit GameScreen(ScreenServices& services)
        : ScreenModel<Me>(services.UI),
          _player(services.Player),
          _server(services.Server),
          _boxes(services.Boxes) {}

protected:
    PlayerDataManager& _player;
    MainServerHandler& _server;
    UIMessageBoxModel& _boxes;
};
