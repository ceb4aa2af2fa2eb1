#pragma once

#include "engine/base/Task.h"
#include "game/core/Language.h"

class LobbyNavigation;
class OptionController;
class PushMessageService;
class UIMessageBoxModel;
class UITransitionModel;

// Takes the running game into another language, behind the cover.
class LanguageChange {
public:
    LanguageChange(OptionController& options, UIMessageBoxModel& boxes, UITransitionModel& transition,
                   LobbyNavigation& navigation, PushMessageService& reminders)
        : _options(options),
          _boxes(boxes),
          _transition(transition),
          _navigation(navigation),
          _reminders(reminders) {}

    // Tells the player first. Without the fonts for it, the old language stays.
    void Begin(eSystemLanguage language) { _life.Start(ProcessChangeLanguageAsync(language)); }

private:
    Task<> ProcessChangeLanguageAsync(eSystemLanguage language);

    OptionController& _options;
    UIMessageBoxModel& _boxes;
    UITransitionModel& _transition;
    LobbyNavigation& _navigation;
    PushMessageService& _reminders;
    Scope _life;
};
