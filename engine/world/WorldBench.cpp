/*
 * Measures what 20000 moving sprites cost as objects on a stage, against a plain loop that writes
 * their quads directly. Both sides start from equal copies of one crowd and step their own copy on
 * each run, so the movement itself is the same work for both. The stage side goes on through local
 * transforms, the draw pass and the painter; the loop goes straight from place and angle to four
 * corners.
 */
#include "engine/base/BenchRatio.h"
#include "engine/base/math/Random.h"
#include "engine/scene/Stage.h"
#include "engine/world/DrawPass.h"
#include "engine/world/SpriteRenderer.h"

namespace {

constexpr int Count = 20000;

// Moves and turns, at a depth of its own.
struct Moving {
    SpriteRef Picture;
    Vec3 Place, Speed;
    float Turn;

    void Step() {
        Place = Place + Speed;
        Turn += 0.01f;
    }
};

std::vector<Moving> Crowd() {
    const SpriteRef sprite = Sprite::Of(std::make_shared<Texture>(Image::Of(64, 64)));
    Random random;
    const auto draw = [&] { return random.Range(-1.f, 1.f); };
    std::vector<Moving> all;
    for (int i = 0; i < Count; i++) {
        const float x = draw(), y = draw(), depth = draw(), turn = draw();
        // The speed swaps the two numbers of the place: x 0.5 and y -0.3 give the place (5, -3)
        // and the speed (-0.003, 0.005).
        all.push_back({sprite, {x * 10, y * 10, depth}, {y / 100, x / 100}, turn});
    }
    return all;
}

// Writes through a bare pointer, so quads must already hold at least as many entries as all.
void WriteInAPlainLoop(std::vector<Moving>& all, std::vector<Quad>& quads) {
    Quad* quad = quads.data();
    for (Moving& it : all) {
        it.Step();
        const float cos = std::cos(it.Turn), sin = std::sin(it.Turn);
        const Matrix place{{cos, sin, 0}, {-sin, cos, 0}, {0, 0, 1}, it.Place};
        const Sprite& sprite = *it.Picture;
        const Rect area = sprite.WorldArea();
        const Vec2 low = area.Min(), high = area.Max();
        *quad++ = {Vertex{place.Point(low).XY(), sprite.From},
                   {place.Point({low.X, high.Y}).XY(), {sprite.From.X, sprite.To.Y}},
                   {place.Point(high).XY(), sprite.To},
                   {place.Point({high.X, low.Y}).XY(), {sprite.To.X, sprite.From.Y}}};
    }
    // Nobody reads the quads, so without these two lines the optimizer could drop the loop's
    // writes.
    benchmark::DoNotOptimize(quads.data());
    benchmark::ClobberMemory();
}

// As objects on the stage: placed, gathered from the tree, sorted and written.
void MovingSpritesOnTheStage(benchmark::State& state) {
    FrameLoop loop;
    Stage stage;
    std::vector<Moving> ours = Crowd(), floor = ours;
    std::vector<SceneObject*> objects;
    for (const Moving& it : ours) {
        objects.push_back(&stage.Scene().AddChild("sprite"));
        objects.back()->Add<SpriteRenderer>().Sprite = it.Picture;
    }
    std::vector<Quad> quads(Count);
    Painter painter;
    size_t calls = 0;
    const auto paint = [&] {
        for (size_t i = 0; i < ours.size(); i++) {
            ours[i].Step();
            objects[i]->SetLocalPosition(ours[i].Place);
            // A quaternion about Z takes half the angle: a turn of 1 gives z 0.479 and w 0.878.
            objects[i]->SetLocalRotation({0, 0, std::sin(ours[i].Turn / 2), std::cos(ours[i].Turn / 2)});
        }
        painter.Clear();
        DrawPass(painter, nullptr, ~0u).Show(stage.Scene());
        // Overwritten on each run, so the counter shows the draw calls of the last one.
        calls = painter.Finish().size();
        benchmark::DoNotOptimize(painter.Indices().data());
    };
    CompareToFloor(state, paint, [&] { WriteInAPlainLoop(floor, quads); }, 3);
    state.counters["draw calls"] = double(calls);
}

}  // namespace

BENCHMARK(MovingSpritesOnTheStage)->UseManualTime()->Unit(benchmark::kMicrosecond);
