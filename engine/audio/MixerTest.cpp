/*
 * Tests the mixer without a sound device, in frames of 0.05 seconds that Run() steps by hand. The
 * mixer tests ask for effects or music by address, let time pass and read the state back through
 * CountOf(), CurrentMusic() and MusicVolume(). The clips are made in memory. The fixture's loader
 * counts its calls and can wait some frames, which makes a load slow.
 */
#include "engine/audio/Mixer.h"

#include <gtest/gtest.h>

#include <map>

namespace {

// One channel of silence, 1000 samples a second.
std::vector<uint8_t> Wave(double seconds) {
    const auto size = uint32_t(seconds * 1000) * 2;
    std::vector<uint8_t> file;
    const auto text = [&](const char* tag) { file.insert(file.end(), tag, tag + 4); };
    // Lowest byte first, as RIFF wants it: 1000 in four bytes is E8 03 00 00.
    const auto number = [&](uint32_t value, int bytes) {
        for (int i = 0; i < bytes; i++) file.push_back(uint8_t(value >> 8 * i));
    };
    text("RIFF");
    number(36 + size, 4);
    text("WAVE");
    text("fmt ");
    // Size of this part, PCM, channels, samples a second, bytes a second, bytes a frame, bits a
    // sample. The rates must agree: 1000 * 2 = 2000.
    for (const auto [value, bytes] : {std::pair(16, 4), std::pair(1, 2), std::pair(1, 2), std::pair(1000, 4),
                                      std::pair(2000, 4), std::pair(2, 2), std::pair(16, 2)})
        number(uint32_t(value), bytes);
    text("data");
    number(size, 4);
    file.resize(file.size() + size);
    return file;
}

struct Sounds : testing::Test {
    FrameLoop Loop;
    std::map<std::string, std::shared_ptr<const SoundClip>> Clips;
    std::map<std::string, int> Loads;
    int LoadFrames = 0;
    // Declared after the loop, the clips and the counters that its loader uses, so it is destroyed
    // before them.
    Mixer It{[this](std::string address, Scope& scope) { return LoadAsync(address, scope); },
             Mixer::Output::Silent};
    Scope Life;

    Sounds() {
        Loop.TimeScale = 0;
        Clips["short"] = SoundClip::Decode(Wave(0.2));
        Clips["A"] = Clips["B"] = Clips["C"] = SoundClip::Decode(Wave(0.1));
    }
    Task<std::shared_ptr<const SoundClip>> LoadAsync(std::string address, Scope& scope) {
        Loads[address]++;
        if (LoadFrames) co_await Frames(LoadFrames, scope);
        co_return Clips[address];
    }
    void Run(double seconds) {
        // The small margin keeps a rounding rest from adding a frame: 0.3 seconds are six frames.
        for (double left = seconds; left > 1e-6; left -= 0.05) Loop.Frame(0.05);
    }
};

}  // namespace

TEST_F(Sounds, LevelsBecomeDecibels) {
    // From 0.25 to 1 these follow 20 * (level - 1), so 0.25 gives -15; above 1 it stays at 0.
    // Exactly 0 is a case of its own.
    const std::pair<float, float> cases[] = {{0, -80}, {0.25f, -15}, {0.5f, -10}, {1, 0}, {1.5f, 0}, {-0.3f, -20}};
    for (const auto& [level, decibels] : cases) EXPECT_FLOAT_EQ(Mixer::Decibels(level), decibels) << level;
}

TEST_F(Sounds, ClipsComeFromFilesAndNothingElse) {
    EXPECT_DOUBLE_EQ(Clips["short"]->Seconds(), 0.2);
    auto cut = Wave(0.2);
    cut.resize(30);
    EXPECT_FALSE(SoundClip::Decode(cut));
    EXPECT_FALSE(SoundClip::Decode({}));
}

TEST_F(Sounds, EffectsCountFromTheirRequestAndEndOnTime) {
    LoadFrames = 2;
    It.PlayEffect("");
    It.PlayEffect("missing");
    // Of 50 voices "missing" holds one while it loads and the empty address none, which leaves 49
    // for 60 requests. The first plays at pitch 2.
    for (int i = 0; i < 60; i++) It.PlayEffect("short", i ? 1 : 2);
    EXPECT_EQ(It.CountOf("short"), 49);  // no voice left for the others
    const std::weak_ptr<const SoundClip> clip = Clips["short"];
    Run(0.1);
    Clips.clear();
    EXPECT_EQ(It.CountOf("missing"), 0);
    EXPECT_FALSE(clip.expired());
    Run(0.1);
    EXPECT_EQ(It.CountOf("short"), 48);  // twice as fast, half as long
    Run(0.1);
    EXPECT_EQ(It.CountOf("short"), 0);
}

TEST_F(Sounds, AnEffectIsLoadedOnceAndOneThatIsMissingAskedForAgain) {
    // The first round leaves "short" loaded, while "late" finds nothing and is asked for in both
    // rounds; the third request below finds it.
    for (int i = 0; i < 2; i++)
        for (const char* address : {"short", "late"}) {
            It.PlayEffect(address);
            Run(0.3);
        }
    Clips["late"] = Clips["A"];
    It.PlayEffect("late");
    EXPECT_EQ(It.CountOf("late"), 1);
    EXPECT_EQ(Loads, (std::map<std::string, int>{{"short", 1}, {"late", 3}}));
}

TEST_F(Sounds, AnEffectThatWouldComeMuchTooLateStaysSilentAndKeepsNoVoice) {
    LoadFrames = 40;  // 2 seconds
    for (int i = 0; i < 50; i++) It.PlayEffect("short");
    Run(1.1);
    EXPECT_EQ(It.CountOf("short"), 0);
    Run(1);
    EXPECT_EQ(It.CountOf("short"), 0);
    It.PlayEffect("short");
    Run(0.1);
    EXPECT_EQ(It.CountOf("short"), 1) << "it is there by now";
    // A second load would take 2 seconds and still count after this, so 0 means that the kept clip
    // was used.
    Run(0.2);
    EXPECT_EQ(It.CountOf("short"), 0);
}

TEST_F(Sounds, MusicChangesInThreeWays) {
    struct Case {
        MusicTransition How;
        const char* After[3];  // what plays at once, after 0.1 and 0.3 seconds
    };
    const Case cases[] = {{MusicTransition::Swift, {"A", "A", "A"}},  // beside it, the older one counts
                          {MusicTransition::LinearFade, {"", "", "B"}},
                          {MusicTransition::CrossFade, {"B", "B", "B"}}};
    for (const Case& it : cases) {
        It.StopMusic();
        EXPECT_EQ(It.CurrentMusic(), "");
        It.PlayMusic("A", MusicTransition::Swift);
        It.PlayMusic("B", it.How, 0.2f);
        std::string now[3];
        now[0] = It.CurrentMusic();
        Run(0.1);
        now[1] = It.CurrentMusic();
        Run(0.2);
        now[2] = It.CurrentMusic();
        for (int i = 0; i < 3; i++) EXPECT_EQ(now[i], it.After[i]) << EnumName(it.How) << " " << i;
        EXPECT_EQ(It.CountOf("A"), it.How == MusicTransition::Swift ? 1 : 0);
    }
}

TEST_F(Sounds, TheNewestMusicRequestWins) {
    It.PlayMusic("A", MusicTransition::Swift);
    It.PlayMusic("B", MusicTransition::LinearFade, 0.2f);
    It.PlayMusic("C", MusicTransition::LinearFade, 0.2f);
    Run(0.3);
    EXPECT_EQ(It.CurrentMusic(), "C");
    EXPECT_EQ(It.CountOf("B"), 0);

    It.PlayMusic("B", MusicTransition::LinearFade, 0.2f);
    It.StopMusic(0.1f);
    // Longer than the 0.2 seconds that B would have waited, so B would show if the stop had left
    // its request alive.
    Run(0.4);
    EXPECT_EQ(It.CurrentMusic(), "");
}

TEST_F(Sounds, DuckingHoldsForTheMusicOfThatMoment) {
    It.PlayMusic("A", MusicTransition::CrossFade, 0.2f);
    Run(0.1);
    // With nothing to fade out, A rises from 0 over 0.2 seconds and is halfway after 0.1.
    EXPECT_NEAR(It.MusicVolume(), 0.5f, 1e-3);
    Run(0.1);
    Guard soft = It.Duck(0.5f);
    {
        Guard softer = It.Duck(0.2f);
        EXPECT_FLOAT_EQ(It.MusicVolume(), 0.2f);
    }
    EXPECT_FLOAT_EQ(It.MusicVolume(), 0.5f);
    It.StopMusic();
    It.PlayMusic("B", MusicTransition::Swift);
    EXPECT_FLOAT_EQ(It.MusicVolume(), 1);
    // The guard belongs to A, which is gone; dropping it must leave B alone.
    soft.Drop();
    EXPECT_FLOAT_EQ(It.MusicVolume(), 1);
}
