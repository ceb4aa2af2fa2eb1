#pragma once

#include "engine/base/Scope.h"

class LogCatcher;
class MainServerHandler;
class PlayerDataManager;
class ServiceCommon;
class ServiceWindow;
class UIController;
class UIMessageBoxModel;
class UITransitionModel;

// What replies, the windows of services and screens that fail do beyond their own folders, which may know nothing
// of other screens.
class ScreenLinks {
public:
    ScreenLinks(MainServerHandler& server, PlayerDataManager& player, ServiceCommon& common, ServiceWindow& window,
                LogCatcher& log, UIController& ui, UIMessageBoxModel& boxes, UITransitionModel& transition);

private:
    Guard _blockOfWindow, _blockOfLog;  // of the back key
    Scope _life;
};
