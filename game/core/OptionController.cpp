/*
 * Applies the saved language and frame rate at the start, and changes them later. The language and
 * its fonts are separate steps: ChangeLanguage loads no font, and SetLanguageFontAsync neither
 * saves nor sets the current language. HasFonts and the loading go through the same base fonts and
 * fallbacks, so both speak of the same set.
 */
#include "game/core/OptionController.h"

#include "engine/assets/Assets.h"
#include "engine/graphics/Font.h"
#include "engine/platform/App.h"
#include "engine/ui/UIStyle.h"

namespace {

// The three fonts that the game writes with. Texts that name none of them take the first.
constexpr const char* BaseFonts[] = {"HSWind2-subset2-SDF", "SpoqaHanSansNeo-Light-subset2-SDF",
                                     "SpoqaHanSansNeo-Regular-subset2-SDF"};

// Who helps each of them out, in this order.
std::vector<std::string> FallbacksOf(int baseFont, eSystemLanguage language) {
    // The Japanese font comes first and the general one after it, so characters that both contain
    // are drawn from the Japanese one.
    const bool japanese = language == eSystemLanguage::Japanese;
    if (baseFont == 0) {
        if (japanese) return {"NotoSansJP-SemiBold-SDF", "SourceHanSerifTC-SemiBold-SDF"};
        return {"SourceHanSerifTC-SemiBold-SDF"};
    }
    if (japanese) return {"NotoSansJP-Regular-SDF", "NotoSansMonoCJKtc-VF-SDF"};
    return {"NotoSansMonoCJKtc-VF-SDF"};
}

}  // namespace

OptionController::OptionController(LocalSettingsController& settings, App& app, Assets& assets, Device& device)
    : _settings(settings),
      _app(app),
      _assets(assets),
      _device(device) {
    ReadSettings();
}

void OptionController::ReadSettings() {
    CurrentLanguage = _settings.GetValue(eLocalSettingType::Language, LanguageOf(_device.Language));
    SetFrameRate(_settings.GetValue(eLocalSettingType::FrameRate, 60));
}

eSystemLanguage OptionController::LanguageOf(std::string_view device) {
    // Without a separator the whole text is the language.
    const std::string_view language = device.substr(0, device.find_first_of("_-"));  // "kok_IN" is no Korean
    if (language == "ja") return eSystemLanguage::Japanese;
    if (language == "ko") return eSystemLanguage::Korean;
    // The whole text is compared here, as the part before the separator is just "zh". "zh-Hant-TW"
    // starts with "zh-Hant" and is traditional; "zh_CN" matches none and ends as English.
    for (const auto traditional : {"zh_TW", "zh-TW", "zh_HK", "zh-HK", "zh_MO", "zh-MO", "zh_Hant", "zh-Hant"})
        if (device.starts_with(traditional)) return eSystemLanguage::ChineseTraditional;
    return eSystemLanguage::English;
}

void OptionController::ChangeLanguage(eSystemLanguage language) {
    CurrentLanguage = language;
    _settings.Save(eLocalSettingType::Language, language);
}

void OptionController::SetFrameRate(int framesPerSecond) {
    _app.FrameRate = framesPerSecond;
    // The physics step depends on the rate: 0.02 seconds at 60, 0.0333 at any other.
    FrameLoop::Current().PhysicsStep = framesPerSecond == 60 ? 0.02 : 0.0333;
}

bool OptionController::HasFonts(eSystemLanguage language) const {
    const auto has = [this](const std::string& address) { return _assets.Has(address); };
    for (int i = 0; i < int(std::size(BaseFonts)); i++)
        if (!has(BaseFonts[i]) || !std::ranges::all_of(FallbacksOf(i, language), has)) return false;
    return true;
}

Task<bool> OptionController::SetLanguageFontAsync(eSystemLanguage language, Scope& scope) {
    // All are loaded before the first is changed: a failure leaves every text readable.
    std::vector<std::pair<std::shared_ptr<Font>, std::vector<std::shared_ptr<const Font>>>> fonts;
    for (int i = 0; i < int(std::size(BaseFonts)); i++) {
        // The references point into the vector and hold until the next round adds to it, so they
        // survive the waiting within this one.
        auto& [font, fallbacks] = fonts.emplace_back(co_await _assets.LoadAsync<Font>(BaseFonts[i], scope),
                                                     std::vector<std::shared_ptr<const Font>>());
        if (!font) co_return false;
        for (const std::string& address : FallbacksOf(i, language)) {
            fallbacks.push_back(co_await _assets.LoadAsync<Font>(address, scope));
            if (!fallbacks.back()) co_return false;
        }
    }
    // From here on nothing waits or fails, so the fonts change together. Keeping them in the
    // member also keeps them alive after the local list is gone.
    _fonts.clear();
    for (auto& [font, fallbacks] : fonts) {
        font->SetFallbacks(std::move(fallbacks));
        _fonts.push_back(font);
    }
    UIStyle::Current().Font = _fonts.front();
    co_return true;
}
