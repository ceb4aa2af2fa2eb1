#pragma once

#include "engine/base/Scope.h"

class LogCatcher;
class MainServerHandler;
class PlayerDataManager;
class ServiceCommon;
class ServiceWindow;
class UIController;

// What replies and the windows of services do beyond their own folders, which may know nothing of screens.
class ScreenLinks {
public:
    ScreenLinks(MainServerHandler& server, PlayerDataManager& player, ServiceCommon& common, ServiceWindow& window,
                LogCatcher& log, UIController& ui);

private:
    Guard _blockOfWindow, _blockOfLog;  // of the back key
    Scope _life;
};
