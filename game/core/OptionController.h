#pragma once

#include "game/core/Language.h"
#include "game/core/LocalSettingsController.h"

class App;
class Assets;
class Device;

// The language of the game and its frames a second, as the player chose them.
class OptionController {
public:
    OptionController(LocalSettingsController& settings, App& app, Assets& assets, Device& device);

    void ChangeLanguage(eSystemLanguage language);  // and remembers it
    bool HasFonts(eSystemLanguage language) const;  // on the device
    // Gives the fonts those fallbacks that draw the language. False leaves them as they were.
    Task<bool> SetLanguageFontAsync(eSystemLanguage language, Scope& scope);

    void SetFrameRate(int framesPerSecond);  // 60, or 30 to save the battery

    // The player's choice, or else the device's language when the game speaks it.
    static eSystemLanguage LanguageOf(std::string_view deviceLanguage);

private:
    LocalSettingsController& _settings;
    App& _app;
    Assets& _assets;
};
