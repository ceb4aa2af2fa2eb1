#pragma once

#include <memory>
#include <vector>

#include "game/core/Language.h"
#include "game/core/LocalSettingsController.h"

class App;
class Assets;
class Device;
class Font;

// The language of the game and its frames a second, as the player chose them.
class OptionController {
public:
    OptionController(LocalSettingsController& settings, App& app, Assets& assets, Device& device);

    // Both, once more after the settings have been deleted. Then the fonts of the language are still to be set.
    void ReadSettings();
    void ChangeLanguage(eSystemLanguage language);  // and remembers it
    bool HasFonts(eSystemLanguage language) const;  // on the device
    // From now on texts are written with the downloaded fonts, helped by those that draw the language. False
    // leaves all as it was.
    Task<bool> SetLanguageFontAsync(eSystemLanguage language, Scope& scope);

    void SetFrameRate(int framesPerSecond);  // 60, or 30 to save the battery

    // The device's language when the game speaks it, or else English.
    static eSystemLanguage LanguageOf(std::string_view deviceLanguage);

private:
    LocalSettingsController& _settings;
    App& _app;
    Assets& _assets;
    Device& _device;
    std::vector<std::shared_ptr<const Font>> _fonts;  // loaded anew, they would have lost their fallbacks
};
