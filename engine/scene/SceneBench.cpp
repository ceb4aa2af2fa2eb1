/*
 * Times the making and destroying of 2000 copies of a 20-object template, frame included, against
 * a plain new and delete of as many blocks.
 */
#include "engine/base/BenchRatio.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"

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
    // The bytes of one object and its one component, in a single block.
    char Bytes[sizeof(SceneObject) + sizeof(Picture)];
};

std::shared_ptr<const Template> TwentyPictures() {
    static constexpr ComponentKind kinds[] = {KindOf<Picture>("Picture")};
    AddComponentKinds(kinds);
    std::string text = R"({"Picture": {}, "children": [)";
    // Starts at 1 because the root is the first object: 1 + 19 children = 20.
    for (int i = 1; i < Objects; i++) text += std::string(i > 1 ? "," : "") + R"({"Picture": {"Order": 1}})";
    std::vector<std::string> faults;
    return Template::Read("Pictures", text + "]}", {}, faults);
}

// Made, brought to life, destroyed and freed.
void CopiesOfATemplate(benchmark::State& state) {
    FrameLoop loop;
    Stage stage;
    const auto original = TwentyPictures();
    const auto copy = [&] {
        for (int i = 0; i < Copies; i++) original->Root().Copy(nullptr);
        while (SceneObject* it = stage.Scene().Child(0)) it->Destroy();
        loop.Frame(0);
    };
    std::vector<Plain*> all(Copies * Objects);
    const auto newAndDelete = [&] {
        // The parentheses zero the block, so the floor pays for writing the memory too, not just
        // for getting it.
        for (Plain*& it : all) it = new Plain();
        benchmark::DoNotOptimize(all.data());
        for (Plain* it : all) delete it;
    };
    CompareToFloor(state, copy, newAndDelete, 6);
}

}  // namespace

BENCHMARK(CopiesOfATemplate)->UseManualTime()->Unit(benchmark::kMicrosecond);
