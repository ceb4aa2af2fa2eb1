#include <malloc.h>

#include <algorithm>
#include <ctime>

#include "game/app/Families.h"
#include "game/app/gallery/SampleAccount.h"
#include "game/testing/AutoPlay.h"
#include "game/ui/framework/popups/SamplePopups.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"

// An evening of play on one start of the program.
namespace {

constexpr int BattlesPlayed = 50, ScreensAfterEach = 10;
constexpr double MostGrowth = 1.05;

struct LongPlay : testing::Test, AutoPlay {
    using AutoPlay::Run;

    LongPlay() { LogInSampleAccount(); }

    std::vector<ScreenSample> AllSamples() {
        std::vector<ScreenSample> all = SamplePopups(Game.Ui());
        for (const NamedFamily& family : AllFamilies())
            if (family.Samples) std::ranges::copy(family.Samples(Game.Ui()), std::back_inserter(all));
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

    struct Level {
        double Bytes, FrameSeconds;
    };
    // With nothing open. The quickest of many frames is the one that nothing else on the machine held up.
    Level Measure() {
        const auto secondsOfFrames = [this] {
            timespec from, to;
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &from);
            Run(0.4);
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &to);
            return double(to.tv_sec - from.tv_sec) + double(to.tv_nsec - from.tv_nsec) * 1e-9;
        };
        double quickest = 1e9;
        for (int i = 0; i < 500; i++) quickest = std::min(quickest, secondsOfFrames() / 20);
        const struct mallinfo2 heap = mallinfo2();
        return {double(heap.uordblks + heap.hblkhd), quickest};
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
        for (int i = 0; i < 50 && now.FrameSeconds > early.FrameSeconds * MostGrowth; i++) now = Measure();
        std::printf("after %d battles: %.2f MB, %.1f us a frame\n", battle + 1, now.Bytes / 1e6,
                    now.FrameSeconds * 1e6);
        EXPECT_LE(now.Bytes, early.Bytes * MostGrowth) << "after " << battle + 1 << " battles";
        EXPECT_LE(now.FrameSeconds, early.FrameSeconds * MostGrowth) << "after " << battle + 1 << " battles";
    }
}
