/*
 * Checks SoundController with a silent mixer whose loader is the test's own: volumes last in the
 * settings, empty addresses load nothing, and crowded effects are limited for each address. The
 * test moves the frame loop by hand to let the pause pass.
 */
#include "game/core/SoundController.h"

#include <gtest/gtest.h>

#include "engine/base/TestFolder.h"
#include "engine/platform/App.h"

namespace {

struct SoundControllerTest : testing::Test {
    const std::filesystem::path Folder = TestFolder();
    FrameLoop Loop;
    std::unique_ptr<Device> Phone = Device::Make(Folder);
    App Program{*Phone};
    SettingsStore Store{Folder / "settings.json", Program};
    LocalSettingsController Settings{Store};
};

}  // namespace

TEST_F(SoundControllerTest, VolumesLastAndNoAddressIsSilence) {
    int reads = 0;
    // Counts how often the mixer asks for a clip, which tells whether a sound was really started.
    const auto load = [&](std::string, Scope&) -> Task<std::shared_ptr<const SoundClip>> {
        reads++;
        co_return nullptr;
    };
    Mixer mixer(load, Mixer::Output::Silent);
    {
        SoundController sound(mixer, Settings);
        EXPECT_EQ(sound.BgmVolumn(), 0.5f);
        sound.SetupBgmVolumn(0.25f);
        sound.SetupSfxVolumn(0);
        sound.PlaySfx("");
        sound.PlayBgm("");
        EXPECT_EQ(reads, 0);
        sound.PlaySfx(SFX::Danger);
        EXPECT_EQ(reads, 1);
    }
    // The first controller is gone with its fields, so these volumes must come from the settings.
    SoundController sound(mixer, Settings);
    EXPECT_EQ(sound.BgmVolumn(), 0.25f);
    EXPECT_EQ(sound.SfxVolumn(), 0);
}

TEST_F(SoundControllerTest, ManyEqualSoundsAtOnceAreNoLouderThanAFew) {
    const auto load = [](std::string, Scope& scope) -> Task<std::shared_ptr<const SoundClip>> {
        co_await Delay(60, Clock::Real, scope);  // so long does each sound
        co_return nullptr;
    };
    Mixer mixer(load, Mixer::Output::Silent);
    SoundController sound(mixer, Settings);
    const auto tenShoot = [&] {
        for (int shot = 0; shot < 10; shot++) sound.PlaySfxInCrowd("SFX_Shot");
        return sound.GetPlayingSfxCount("SFX_Shot");
    };
    // The first shot sets the pause of 0.07 seconds; the other nine come in the same moment and
    // are dropped.
    EXPECT_EQ(tenShoot(), 1);
    sound.PlaySfxInCrowd("SFX_Hit");
    EXPECT_EQ(sound.GetPlayingSfxCount("SFX_Hit"), 1) << "another sound doesn't wait";
    Loop.Frame(0.02);
    EXPECT_EQ(tenShoot(), 1);
    // Each step of 0.1 is longer than the pause, so the count goes from 1 to 2 to 3 and then stays
    // at the limit.
    for (int moment = 0; moment < 5; moment++) {
        Loop.Frame(0.1);
        tenShoot();
    }
    EXPECT_EQ(sound.GetPlayingSfxCount("SFX_Shot"), 3);
}
