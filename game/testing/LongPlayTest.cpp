#include <malloc.h>

#include <algorithm>
#include <ctime>

#include "game/app/Families.h"
#include "game/app/gallery/SampleAccount.h"
#include "game/core/SoundController.h"
#include "game/testing/AutoPlay.h"
#include "game/ui/framework/popups/SamplePopups.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"

// An evening of play on one start of the program.
namespace {

constexpr int BattlesPlayed = 50, ScreensAfterEach = 10;
constexpr double MostMemory = 1.05, MostPace = 1.25;  // of what it was after the first battles

struct LongPlay : testing::Test, AutoPlay {
    using AutoPlay::Run;

    LongPlay() { LogInSampleAccount(); }

    std::vector<ScreenSample> AllSamples() {
        std::vector<ScreenSample> all = SamplePopups(Game.Ui());
        std::ranges::move(SamplesOfFamilies(Game.Ui()), std::back_inserter(all));
        return all;
    }

    void OpenAndClose(const ScreenSample& sample) {
        SCOPED_TRACE(Format("{0}: {1}", sample.Group, sample.Name));
        sample.Open();
        const auto opened = Game.Ui().AllEvents();
        ASSERT_FALSE(opened.empty());
        for (const auto& it : opened) Game.Seen(*it);
        Game.Ui().CloseAll();
        Run(0.5);
    }

    void PlayBattle(uint64_t seed) {
        const StageData& lesson = *Service<StageTable>().Find(1);
        Begin({&lesson, SquadFor(lesson)}, seed);
        PlayOut();
        Close();
        Run(1);
    }

    static double SecondsOf(const std::function<void()>& work) {
        timespec from, to;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &from);
        work();
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &to);
        return double(to.tv_sec - from.tv_sec) + double(to.tv_nsec - from.tv_nsec) * 1e-9;
    }

    struct Level {
        double Bytes, Pace;
    };
    // With nothing open, nothing on its way, and no music, as one piece is longer than another. The pace is what
    // frames take beside a piece of work that is always the same, as the processor is slower when it has more to
    // do.
    Level Measure() {
        Run(0.4);  // what has been read is still to be decoded
        Service<SoundController>().StopBgm();

        std::vector<double> paces;
        for (int i = 0; i < 501; i++) {
            const double frames = SecondsOf([this] { Run(0.4); });
            paces.push_back(frames / SecondsOf(&SortNumbers));
        }
        const auto middle = paces.begin() + 250;
        std::ranges::nth_element(paces, middle);
        const struct mallinfo2 heap = mallinfo2();
        return {double(heap.uordblks + heap.hblkhd), *middle};
    }
    static void SortNumbers() {
        std::vector<uint32_t> numbers(300, 1);
        for (size_t i = 1; i < numbers.size(); i++) numbers[i] = numbers[i - 1] * 1664525 + 1013904223;
        std::ranges::sort(numbers);
        EXPECT_LT(numbers.front(), numbers.back());
    }
};

}  // namespace

TEST_F(LongPlay, KeepsItsMemoryAndItsPace) {
    Close();  // the empty battle, which would take along what the screens keep
    const std::vector<ScreenSample> samples = AllSamples();
    for (const ScreenSample& sample : samples) OpenAndClose(sample);  // each keeps a copy of its view: no growth
    Level early{};
    for (int battle = 0, screen = 0; battle < BattlesPlayed; battle++) {
        PlayBattle(uint64_t(battle % 5));
        for (int i = 0; i < ScreensAfterEach; i++) OpenAndClose(samples[size_t(screen++) % samples.size()]);
        if (battle % 5 != 4) continue;
        Level now = Measure();
        if (early.Bytes == 0) early = now;
        // What has grown stays so; what another program held up doesn't.
        for (int i = 0; i < 50 && now.Pace > early.Pace * MostPace; i++) now = Measure();
        std::printf("after %d battles: %.2f MB, pace %.3f\n", battle + 1, now.Bytes / 1e6, now.Pace);
        EXPECT_LE(now.Bytes, early.Bytes * MostMemory) << "after " << battle + 1 << " battles";
        EXPECT_LE(now.Pace, early.Pace * MostPace) << "after " << battle + 1 << " battles";
    }
}
