#include "engine/base/BenchRatio.h"
#include "engine/graphics/TestScreen.h"
#include "engine/graphics/TextBlock.h"

namespace {

// 500 short numbers.
struct Numbers {
    TextStyle Style{
        .Font = Font::Load(TestScreen::Bytes("/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf")),
        .Size = 30,
        .Wrap = false};
    std::vector<TextBlock> Blocks = std::vector<TextBlock>(500);
    Painter Paper;

    void Show(int frame) {
        for (size_t i = 0; i < Blocks.size(); i++) {
            char text[8];
            int number = 10000 + (frame * 7 + int(i) * 13) % 90000, length = 0;
            for (; number > 0; number /= 10) text[length++] = char('0' + number % 10);
            Blocks[i].Set({text, size_t(length)}, Style, {100, 40});
            Paper.Place({.Offset = {float(i), 0, 0}});
            Blocks[i].Draw(Paper, {});
        }
        benchmark::DoNotOptimize(Paper.Quads().data());
        Paper.Clear();
    }
};

void ChangingNumbers(benchmark::State& state) {
    Numbers ours, floor;
    int frame = 0;
    CompareToFloor(state, [&] { ours.Show(frame++); }, [&] { floor.Show(0); }, 3);
}

}  // namespace

BENCHMARK(ChangingNumbers)->UseManualTime()->Unit(benchmark::kMicrosecond);
