/*
 * Builds sounds from their recipes, writes the bytes to a file, decodes that file with libsndfile
 * and judges the floats that come back by simple measures such as root mean square, peak and share
 * of a frequency. The first group of tests mostly writes small recipes of its own and plays them
 * through Play. The season tests take the sounds of the content folder through Hear instead. Both
 * end in the same measuring helpers, which take one channel at a time as a span and do not keep
 * it.
 */
#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <regex>
#include <span>

#include "engine/base/TestFolder.h"
#include "engine/base/TestPaths.h"
#include "engine/platform/Files.h"
#include "tools/content/Source.h"

// Listens by measure to sounds as they come out of their files.
namespace {

const std::filesystem::path Content = SourceDir() / "content";

using Samples = std::span<const float>;

// The channels are equally long. No channels at all means that the file could not be opened, which
// callers have to look for.
struct Heard {
    int Rate = 0;
    std::vector<std::vector<float>> Channels;
};

Heard Hear(const Source& source, const std::filesystem::path& file) {
    Faults faults;
    ReplaceFile(file, source.Build(faults));
    EXPECT_EQ(faults, Faults());
    SF_INFO info{};
    SNDFILE* sound = sf_open(file.c_str(), SFM_READ, &info);
    if (!sound) return {};
    // A frame holds one sample for each channel, so one second of stereo at 44100 needs 88200
    // floats.
    std::vector<float> mixed(size_t(info.frames * info.channels));
    sf_readf_float(sound, mixed.data(), info.frames);
    sf_close(sound);
    Heard heard{info.samplerate, std::vector<std::vector<float>>(size_t(info.channels))};
    // The samples come interleaved: of two channels, the even places go to the first and the odd
    // ones to the second.
    for (size_t i = 0; i < mixed.size(); i++) heard.Channels[i % heard.Channels.size()].push_back(mixed[i]);
    return heard;
}

// The projection only decides which sample wins, and the winner keeps its sign: of 0.2 and -0.7,
// max gives -0.7, hence the outer abs. The samples must not be empty.
float Peak(Samples samples) {
    return std::abs(std::ranges::max(samples, {}, [](float sample) { return std::abs(sample); }));
}

// The root mean square, so a steady 0.5 gives 0.5 and a full sine about 0.71. No samples would
// give NaN.
float Loudness(Samples samples) {
    double sum = 0;
    for (const float sample : samples) sum += sample * sample;
    return float(std::sqrt(sum / double(samples.size())));
}

// As played by a phone, which leaves the bass out.
std::vector<float> WithoutBass(Samples samples) {
    std::vector<float> heard(samples.begin(), samples.end());
    for (int time = 0; time < 2; time++) {
        float bass = 0;
        for (float& sample : heard) {
            // A running average follows the slow part of the sound, and what remains is the fast
            // part. The factor counts per sample: 0.055 * 44100 / 2π is about 386 Hz, and another
            // rate would move that limit. The second pass makes the slope below it steeper.
            bass += (sample - bass) * 0.055f;  // below 400 Hz
            sample -= bass;
        }
    }
    return heard;
}

// Of 0.4 s.
float LoudestMoment(Samples samples, size_t second) {
    // Multiplying first keeps this in whole numbers: 44100 * 2 / 5 is 17640, while 2 / 5 alone
    // would be 0.
    const size_t moment = second * 2 / 5;
    float loudest = 0;
    // Windows overlap by half, so a burst of up to 0.2 s lies whole in at least one of them.
    for (size_t at = 0; at < samples.size(); at += moment / 2) {
        const Samples part = samples.subspan(at, std::min(moment, samples.size() - at));
        // The last windows are shorter and count as if silence filled them up. A rest of 0.1 s
        // with a loudness of 0.4 gives 0.4 * sqrt(0.25), which is 0.2.
        loudest = std::max(loudest, Loudness(part) * std::sqrt(float(part.size()) / float(moment)));
    }
    return loudest;
}

float SteepestStep(Samples samples) {
    float steepest = 0;
    for (size_t i = 1; i < samples.size(); i++)
        steepest = std::max(steepest, std::abs(samples[i] - samples[i - 1]));
    return steepest;
}

// The step from the end to the beginning is like those around it, and no second is empty.
void ExpectMusic(Samples samples, size_t second) {
    // This has to come first, since taking the first and last moment below needs that many
    // samples.
    ASSERT_GT(samples.size(), 10 * second);
    const size_t moment = second / 1000;
    const float around = std::max(SteepestStep(samples.first(moment)), SteepestStep(samples.last(moment)));
    EXPECT_LT(std::abs(samples.front() - samples.back()), 1.5f * around) << "the loop clicks";
    // Only whole seconds are measured: of 10.5 s, the last half is left out.
    for (size_t at = 0; at + second <= samples.size(); at += second)
        EXPECT_GT(Loudness(samples.subspan(at, second)), 0.02f) << "second " << at / second << " is silent";
    EXPECT_LT(Loudness(samples), 0.2f) << "it leaves no room for effects";
}

// The last thousandth of a second must have faded nearly to nothing. The sound must be at least
// that long for last() to be valid.
void ExpectEffect(Samples samples, size_t second) {
    EXPECT_LT(samples.size(), 5 * second);
    EXPECT_LT(Peak(samples.last(second / 1000)), 0.02f) << "it is cut off";
}

// The left side of a recipe's sound, at 44100 samples a second.
std::vector<float> Play(const std::string& recipe) {
    const auto content = TestFolder() / "content";
    std::filesystem::create_directories(content / "sounds");
    ReplaceFile(content / "sounds" / "Sound.json", recipe);
    // Both at() calls throw when no source is found or nothing was decoded, which fails the test
    // instead of reading past an end.
    return Hear(FindSounds(content).at(0), content / "sound.ogg").Channels.at(0);
}

// How much of a sound is this one frequency.
double ShareOf(double frequency, Samples samples) {
    std::complex<double> sum;
    double energy = 0;
    for (size_t i = 0; i < samples.size(); i++) {
        sum += std::polar(double(samples[i]), 2 * M_PI * frequency * double(i) / 44100);
        energy += samples[i] * samples[i];
    }
    // Scaled so that a pure sine of this frequency gives about 1 at any volume: with amplitude A
    // over N samples, the norm is A²N²/4 and the energy A²N/2.
    return 2 * std::norm(sum) / energy / double(samples.size());
}

// Of noise; the steeper its steps, the sharper it sounds.
float Sharpness(Samples samples) {
    float steps = 0;
    for (size_t i = 1; i < samples.size(); i++) steps += std::abs(samples[i] - samples[i - 1]);
    // Dividing by the loudness takes the volume out: half the volume halves both.
    return steps / float(samples.size()) / Loudness(samples);
}

}  // namespace

TEST(Sounds, ABellSoundsTheWrittenNoteAndItsOctaves) {
    for (const auto& [note, frequency] : {std::pair("A3", 220), {"A4", 440}, {"A5", 880}}) {
        const auto bell =
            Play(std::string(R"({"Voices": [{"Wave": "Bell", "Sustain": 1, "Notes": ")") + note + R"(:1"}]})");
        // In 0.1 s each tone asked for makes whole cycles, 22, 44 and 88 for A3, so the three
        // shares do not overlap and may be added.
        const Samples beginning = Samples(bell).first(4410);
        EXPECT_GT(
            ShareOf(frequency, beginning) + ShareOf(2 * frequency, beginning) + ShareOf(4 * frequency, beginning),
            0.9)
            << note;
    }
}

TEST(Sounds, AStringSoundsTheWrittenNote) {
    for (const auto& [note, frequency] :
         {std::pair("A3", 220.0), {"E5", 659.26}, {"B5", 987.77}, {"E6", 1318.5}}) {
        const auto string =
            Play(std::string(R"({"Voices": [{"Wave": "Pluck", "Sustain": 1, "Notes": ")") + note + R"(:1"}]})");
        const auto share = [&](double tone) {
            double sum = 0;
            for (int overtone = 1; overtone <= 4; overtone++)
                sum += ShareOf(overtone * tone, Samples(string).first(8820));
            return sum;
        };
        // A fifth of a tone is 2 to the power of 1/30. At A3 that is about 5 Hz, which 0.2 s of
        // sound is just long enough to tell apart.
        constexpr double FifthOfATone = 1.0234;
        EXPECT_GT(share(frequency), 2 * share(frequency * FifthOfATone)) << note << " is sharp";
        EXPECT_GT(share(frequency), 2 * share(frequency / FifthOfATone)) << note << " is flat";
    }
}

TEST(Sounds, NoiseGetsSharperOrDullerAsItSlides) {
    const auto slide = [](const char* tones) {
        const auto noise = Play(
            std::string(R"({"Voices": [{"Wave": "Noise", "Soft": 0.8, "Sustain": 1, "Notes": "C4:1", "Slide": )") +
            tones + "}]}");
        const Samples all = noise;
        // Compares the tenth of a second that starts at 0.4 s with the first one; above 1 means
        // sharper.
        return Sharpness(all.subspan(17640, 4410)) / Sharpness(all.first(4410));
    };
    EXPECT_GT(slide("24"), 1.3f);
    EXPECT_NEAR(slide("0"), 1, 0.1f);
    EXPECT_LT(slide("-24"), 0.7f);
}

TEST(Sounds, AreAsLoudAsTheirRecipeSaysHoweverTheyAreMade) {
    const auto loudness = [](const std::string& recipe) {
        return 20 * std::log10(LoudestMoment(WithoutBass(Play("{" + recipe + "}")), 44100));
    };
    const std::string voice = R"("Voices": [{"Wave": "Sine", "Sustain": 1, "Notes": "A5:2", "Volume": )";
    // The other recipes are measured against this one, so no absolute level is written here.
    // Volumes of 0.5 and 0.01 would lie 34 dB apart if they came through unchanged.
    const float expected = loudness(voice + "0.5}]");
    EXPECT_NEAR(loudness(voice + "0.01}]"), expected, 0.5f);
    EXPECT_NEAR(loudness(R"("Echo": 0.4, )" + voice + "0.9}]"), expected, 0.5f);
    EXPECT_NEAR(loudness(R"("Voices": [{"Wave": "Bell", "Decay": 0.1, "Sustain": 0, "Notes": "A5:0.2 E5 A5"}])"),
                expected, 1);
    EXPECT_NEAR(loudness(R"("Loudness": -12, )" + voice + "0.5}]"), expected - 12, 0.5f);
}

TEST(Sounds, ASignRepeatsTheBarBeforeWithItsLengths) {
    const auto play = [](const std::string& notes) {
        return Play(R"({"Tempo": 240, "Voices": [{"Wave": "Sine", )" + notes + "}]}");
    };
    // E5 has no length in the short forms and takes 0.5 from the note before. Repeated after C5:1
    // it must still last 0.5, not 1.
    const auto written = play(R"("Notes": "A5:0.5 E5:0.5 C5:1 E5:0.5 C5:1 E5:0.5 C5:1")");
    EXPECT_EQ(play(R"("Notes": "A5:0.5 | E5 C5:1 | % | %")"), written);
    EXPECT_EQ(play(R"("Parts": ["A5:0.5 | E5 C5:1", "% | %"])"), written);
}

TEST(Sounds, TheSameRecipeGivesTheSameFile) {
    const auto sounds = FindSounds(Content);
    const auto click = std::ranges::find(sounds, "SFX_UI_Button_Click", &Source::Address);
    ASSERT_NE(click, sounds.end());
    Faults faults;
    EXPECT_EQ(click->Build(faults), click->Build(faults)) << "players would download it anew";
}

TEST(SeasonSounds, AreHeardNeverClipAndEndOrLoopCleanly) {
    const auto file = TestFolder() / "sound.ogg";
    const auto sounds = FindSounds(Content);
    ASSERT_FALSE(sounds.empty());
    for (const Source& sound : sounds) {
        SCOPED_TRACE(sound.Address);
        const Heard heard = Hear(sound, file);
        ASSERT_FALSE(heard.Channels.empty());
        // An ASSERT inside ExpectMusic leaves only that function, so the other channels and sounds
        // are still heard.
        for (const Samples samples : heard.Channels) {
            const size_t second = size_t(heard.Rate);
            const float loudest = LoudestMoment(samples, second);
            EXPECT_GT(loudest, 0.01f) << "it is too faint";
            EXPECT_GT(LoudestMoment(WithoutBass(samples), second), 0.3f * loudest) << "a phone hardly plays it";
            EXPECT_LT(Peak(samples), 0.95f) << "it clips";
            (sound.Address.starts_with("BGM_") ? ExpectMusic : ExpectEffect)(samples, second);
        }
    }
}

TEST(SeasonSounds, AllThatTheGameAsksForHaveARecipe) {
    const std::regex address("\\b(BGM|SFX)_\\w+");
    const auto game = Content.parent_path() / "game";
    for (const auto& files : {FilesIn(game, ".h"), FilesIn(game, ".cpp"), FilesIn(Content / "tables", ".tsv"),
                              FilesIn(Content / "templates", ".json")})
        for (const auto& file : files) {
            const std::string text = ReadFile(file).value_or("");
            if (file.stem().string().ends_with("Test") || !(text.contains("BGM_") || text.contains("SFX_")))
                continue;
            // The iterator points into the text, which must outlive it. A bare "BGM_" in quotes is
            // no match, as at least one more character has to follow.
            for (std::sregex_iterator it(text.begin(), text.end(), address), end; it != end; ++it)
                EXPECT_TRUE(std::filesystem::exists(Content / "sounds" / (it->str() + ".json")))
                    << file.string() << " asks for " << it->str();
        }
}
