/*
 * Checks which language OptionController settles on, and that the fonts of a language are taken up
 * together or not at all. The fixture builds a device, its program, a settings store and the
 * settings over it, each made from the one before. A test calls Install, then Start, which makes a
 * fresh controller from these.
 */
#include "game/core/OptionController.h"

#include "engine/graphics/Font.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/platform/App.h"
#include "engine/ui/UIStyle.h"
#include "game/core/TestCore.h"

namespace {

struct Options : TestCore {
    // The language and the style's font outlive the fixture, so they are put back, or the next
    // test would begin with this one's.
    ~Options() override {
        CurrentLanguage = eSystemLanguage::English;
        UIStyle::Current().Font = nullptr;
    }
    // Dereferences Content, which holds nothing before Install; that is why even the test without
    // assets installs an empty package.
    OptionController Start() { return {Settings, Program, *Content, *Phone}; }

    std::unique_ptr<Device> Phone = Device::Make(Folder / "device");
    App Program{*Phone};
    SettingsStore Store{Folder / "settings.json", Program};
    LocalSettingsController Settings{Store};
};

}  // namespace

TEST_F(Options, TheLanguageFollowsTheDeviceUntilThePlayerChooses) {
    using enum eSystemLanguage;
    Install({});
    // The last two only begin like the Korean and Japanese codes, so comparing two letters would
    // not be enough.
    const std::pair<const char*, eSystemLanguage> cases[] = {{"fr_FR", English},
                                                             {"ja", Japanese},
                                                             {"ko_KR", Korean},
                                                             {"zh_TW", ChineseTraditional},
                                                             {"zh_MO", ChineseTraditional},
                                                             {"zh_CN", English},
                                                             {"", English},
                                                             {"kok_IN", English},
                                                             {"jam", English}};
    for (const auto& [device, language] : cases) {
        Phone->Language = device;
        Start();
        EXPECT_EQ(CurrentLanguage.Value(), language) << device;
    }
    // Following the device stores nothing; only a choice of the player does.
    EXPECT_FALSE(Settings.HasKey(eLocalSettingType::Language));

    Start().ChangeLanguage(Korean);
    Phone->Language = "ja";
    Start();
    EXPECT_EQ(CurrentLanguage.Value(), Korean);
}

TEST_F(Options, TextsGetTheFontsOfTheLanguageAllAtOnceOrNotAtAll) {
    const std::string bytes = ReadFile("/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf").value();
    std::vector<TestAsset> fonts;
    for (const char* address :
         {"HSWind2-subset2-SDF", "SpoqaHanSansNeo-Light-subset2-SDF", "SpoqaHanSansNeo-Regular-subset2-SDF",
          "NotoSansMonoCJKtc-VF-SDF", "SourceHanSerifTC-SemiBold-SDF", "NotoSansJP-SemiBold-SDF"})
        fonts.push_back({address, "font", bytes});
    TeachGraphicAssets(Install(fonts));
    OptionController options = Start();
    // A reference, so it shows whatever font the style holds at each check.
    const auto& shown = UIStyle::Current().Font;

    ASSERT_EQ(Await(options.SetLanguageFontAsync(eSystemLanguage::Korean, Life)).Value, true);
    Loop.Frame(0);  // what nobody holds is gone now
    ASSERT_EQ(shown, Content->Get<Font>("HSWind2-subset2-SDF"));
    const std::vector<std::shared_ptr<const Font>> korean{Content->Get<Font>("SourceHanSerifTC-SemiBold-SDF")};
    EXPECT_EQ(shown->Fallbacks(), korean);
    // This font is neither the shown one nor a fallback, yet it outlived the frame, so somebody
    // still holds it.
    EXPECT_TRUE(Content->Get<Font>("SpoqaHanSansNeo-Light-subset2-SDF"));

    // One of the Japanese fonts is missing.
    EXPECT_EQ(Await(options.SetLanguageFontAsync(eSystemLanguage::Japanese, Life)).Value, false);
    EXPECT_EQ(shown->Fallbacks(), korean);
}
