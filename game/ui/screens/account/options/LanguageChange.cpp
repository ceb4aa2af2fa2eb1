/*
 * Switches the language in a fixed order: ask, cover, fonts, language, reminders, lobby. Whatever
 * can be refused or fail comes before ChangeLanguage, so an early end leaves the language as it
 * was.
 */
#include "game/ui/screens/account/options/LanguageChange.h"

#include "game/core/OptionController.h"
#include "game/data/TextTable.h"
#include "game/services/PushMessageService.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

Task<> LanguageChange::ProcessChangeLanguageAsync(eSystemLanguage language) {
    const MessageBox box{TextTable::Get("UI_LanguageChange_Title"), TextTable::Get("UI_LanguageChange_Content")};
    if (co_await _boxes.AskAsync(box, _life) != eAnswer::Ok) co_return;

    constexpr float secondsToLift = 0.3f;
    // The guard lives to the end of the coroutine, so the cover is still held while the lobby is
    // brought up, and it is released on failure as well.
    const Guard cover = co_await _transition.CoverAsync(_life, secondsToLift);
    if (!co_await _options.SetLanguageFontAsync(language, _life))
        co_return _boxes.Tell("UI_LanguageChange_Title", "UI_LanguageChange_Fail");
    _options.ChangeLanguage(language);
    _reminders.BuildAllLocalNotifications();                  // they are already written
    co_await _navigation.ChangeMenuAsync(eLobbyMenu::Lobby);  // closes what was filled in the old one
}
