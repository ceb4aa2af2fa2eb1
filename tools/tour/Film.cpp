/*
 * Compares the names of the visible screens at each shown picture and writes PNG files around
 * every change. The latest picture without a change waits in memory, as it may turn out to be the
 * one before the next.
 */
#include "tools/tour/Film.h"

#include <algorithm>

#include "engine/ui/Canvases.h"
#include "engine/world/SceneView.h"

namespace {

std::string ScreensSeen() {
    std::string names;
    for (const Canvas* it : Canvases::Current().All())
        if (!it->Host() && it->Mode != eCanvasMode::World && it->IsSeen()) names += it->Object().Name() + " ";
    return names;
}

}  // namespace

Film::Film(std::filesystem::path folder) : _folder(std::move(folder)) {
    std::filesystem::create_directories(_folder);
    SceneView::Current().WhenShown.Subscribe([this] { Look(); }, _life);
}

void Film::Look() {
    const std::string screens = ScreensSeen();
    Image picture = SceneView::Current().Picture();
    _number++;
    if (screens == _screens) {
        _last = std::move(picture);
        return;
    }
    // Empty if the previous picture was itself a change and is already written: screens A, A, B, C
    // write 1, 2, 3 and 4, each once.
    if (_last) Write(_number - 1, *_last);
    _last.reset();
    Write(_number, picture);
    _screens = screens;
}

void Film::Write(int number, const Image& picture) const {
    std::string name = std::to_string(number);
    // Pads to five digits, 7 becoming 00007.png; min keeps the subtraction from wrapping for
    // longer numbers.
    picture.WritePng(_folder / (std::string(5 - std::min(name.size(), size_t(5)), '0') + name + ".png"));
}
