#include <cmath>

#include "engine/base/BenchRatio.h"
#include "engine/base/Random.h"
#include "engine/graphics/TestScreen.h"
#include "engine/graphics/TextBlock.h"

namespace {

// --- 20,000 sprites that move and turn, from one atlas, at different depths ---

constexpr int Count = 20000;

struct Moving {
    const Sprite* Picture;
    Vec2 Place, Speed;
    float Turn, Depth;

    Matrix Step() {
        Place += Speed, Turn += 0.01f;
        const float cos = std::cos(Turn), sin = std::sin(Turn);
        return {{cos, sin, 0}, {-sin, cos, 0}, {0, 0, 1}, {Place.X, Place.Y, Depth}};
    }
};

struct Crowd {
    std::vector<SpriteRef> Sprites = CutSheet(Sprite::Of(std::make_shared<Texture>(Image::Of(64, 64))), 8, 8);
    std::vector<Moving> All;

    Crowd() {
        Random random;
        const auto draw = [&] { return random.Range(-1.f, 1.f); };
        for (int i = 0; i < Count; i++) {
            const float x = draw(), y = draw(), depth = draw(), turn = draw();
            All.push_back({Sprites[size_t(i) % 64].get(), {x * 10, y * 10}, {y / 100, x / 100}, turn, depth});
        }
    }
};

void WriteInAPlainLoop(std::vector<Moving>& all, std::vector<Quad>& quads) {
    Quad* quad = quads.data();
    for (Moving& it : all) {
        const Matrix place = it.Step();
        const Sprite& sprite = *it.Picture;
        const Rect area = sprite.WorldArea();
        const Vec2 low = area.Min(), high = area.Max();
        *quad++ = {Vertex{place.Point(low).XY(), sprite.From},
                   {place.Point({low.X, high.Y}).XY(), {sprite.From.X, sprite.To.Y}},
                   {place.Point(high).XY(), sprite.To},
                   {place.Point({high.X, low.Y}).XY(), {sprite.To.X, sprite.From.Y}}};
    }
    benchmark::DoNotOptimize(quads.data());
    benchmark::ClobberMemory();
}

void MovingSprites(benchmark::State& state) {
    Crowd ours, floor;
    std::vector<Quad> quads(Count);
    Painter painter;
    size_t calls = 0;
    const auto paint = [&] {
        painter.Clear();
        for (Moving& it : ours.All) {
            painter.Place(it.Step());
            painter.Draw(*it.Picture, it.Picture->WorldArea());
        }
        calls = painter.Finish().size();
        benchmark::DoNotOptimize(painter.Indices().data());
    };
    CompareToFloor(state, paint, [&] { WriteInAPlainLoop(floor.All, quads); }, 3);
    state.counters["draw calls"] = double(calls);
}

// --- 500 short numbers ---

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

BENCHMARK(MovingSprites)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(ChangingNumbers)->UseManualTime()->Unit(benchmark::kMicrosecond);
