#include <benchmark/benchmark.h>

#include "engine/scene/Stage.h"

namespace {

constexpr int Copies = 2000, Objects = 20;

struct Picture : Component {
    std::string Sprite = "Kit/Panel";
    Color Tint;
    Vec2 Size{10, 20};
    int Order = 3;
    FIELDS(Sprite, Tint, Size, Order)
};

struct Plain {
    char Bytes[sizeof(SceneObject) + sizeof(Picture)];
};

void CopiesOfATemplate(benchmark::State& state) {
    FrameLoop loop;
    Stage stage;
    SceneObject& original = stage.Scene().AddChild("original");
    original.Add<Picture>();
    for (int i = 1; i < Objects; i++) original.AddChild("part" + std::to_string(i)).Add<Picture>();
    for (auto _ : state) {
        SceneObject& parent = stage.Scene().AddChild("copies");
        for (int i = 0; i < Copies; i++) original.Copy(&parent);
        parent.Destroy();
        loop.Frame(0);
    }
}

void PlainStructs(benchmark::State& state) {
    std::vector<Plain*> all(Copies * Objects);
    for (auto _ : state) {
        for (Plain*& it : all) it = new Plain();
        benchmark::DoNotOptimize(all.data());
        for (Plain* it : all) delete it;
    }
}

}  // namespace

BENCHMARK(PlainStructs)->Unit(benchmark::kMillisecond);
BENCHMARK(CopiesOfATemplate)->Unit(benchmark::kMillisecond);
