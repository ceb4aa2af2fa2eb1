#include "game/core/SoundController.h"

#include <gtest/gtest.h>

#include "engine/base/TestPaths.h"
#include "engine/platform/App.h"

TEST(SoundController, VolumesLastAndNoAddressIsSilence) {
    const std::filesystem::path folder = BuildDir() / "sound-test";
    std::filesystem::remove_all(folder);
    FrameLoop loop;
    const auto device = Device::Make(folder);
    App app(*device);
    SettingsStore store(folder / "settings.json", app);
    LocalSettingsController settings(store);

    int reads = 0;
    const auto load = [&](std::string, Scope&) -> Task<std::shared_ptr<const SoundClip>> {
        reads++;
        co_return nullptr;
    };
    Mixer mixer(load, Mixer::Output::Silent);
    {
        SoundController sound(mixer, settings);
        EXPECT_EQ(sound.BgmVolumn(), 0.5f);
        sound.SetupBgmVolumn(0.25f);
        sound.SetupSfxVolumn(0);
        sound.PlaySfx("");
        sound.PlayBgm("");
        EXPECT_EQ(reads, 0);
        sound.PlaySfx(SFX::Danger);
        EXPECT_EQ(reads, 1);
    }
    SoundController sound(mixer, settings);
    EXPECT_EQ(sound.BgmVolumn(), 0.25f);
    EXPECT_EQ(sound.SfxVolumn(), 0);
}
