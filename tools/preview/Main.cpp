/*
 * Renders one template offscreen and writes it as a PNG. A local server and an engine are started,
 * then a task prepares both engine and game, loads the template and copies it into the scene. Draw
 * drives that task by running frames, lets the result settle, and saves the view.
 */
#include <cstdio>
#include <thread>

#include "engine/scene/Template.h"
#include "engine/ui/UIImage.h"
#include "game/app/Engine.h"
#include "game/app/ProjectInstaller.h"
#include "game/app/gallery/Gallery.h"
#include "tools/tour/ServerProcess.h"

namespace {

constexpr const char* Usage = R"(Usage: template-preview TEMPLATE PICTURE.png [WIDTH HEIGHT]
Shows a template as it looks on a screen, without a window.
)";
constexpr int Frames = 60;  // for what moves when it appears

Task<> ShowAsync(Engine& engine, std::string name, Scope& scope) {
    co_await engine.PrepareAsync(scope);
    co_await PrepareGameAsync(scope);
    const auto found = co_await engine.Assets.LoadAsync<const Template>(name, scope);
    if (!found) throw AssetError("there is no template " + name);
    SceneObject& scene = engine.Stage.Scene();
    SceneObject* under = &scene;
    // A template with a canvas of its own goes straight under the scene.
    if (!found->Root().Get<Canvas>()) {
        // A piece by itself lies in the middle of a sheet of paper.
        under = &scene.AddChild("Sheet");
        under->Add<Canvas>();
        under->Add<UIImage>().Tint = *FindColor("Paper");
    }
    found->Root().Copy(under);
}

void Draw(Engine& engine, const std::string& name, const std::string& picture) {
    // Declared before the task, so it outlives it, and what was loaded for it lasts until the
    // picture is written.
    Scope life;
    auto task = ShowAsync(engine, name, life);
    // The task gets on only as frames run. The short sleep leaves the processor to others between
    // them.
    while (!task.Done()) {
        engine.Frames.Frame(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    task.await_resume();  // throws what went wrong
    // 60 frames of a sixtieth make one second of animation.
    for (int i = 0; i < Frames; i++) engine.Frames.Frame(1.0 / 60);
    engine.View.Picture().WritePng(picture);
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        std::fputs(Usage, stderr);
        return 2;
    }
    try {
        // Made before the engine and so destroyed after it: the server is there as long as the
        // engine is.
        const ServerProcess server("build/preview/server");
        const ProjectSettings settings{.Server = server.Address()};
        Engine::Options options{Window::Show::Offscreen, "build/preview/device", settings.Content()};
        // Needs both numbers; a width alone is ignored. Text that is no number throws and ends in
        // exit code 1.
        if (count > 4) options.Size = {std::stof(arguments[3]), std::stof(arguments[4])};
        Engine engine(options);
        InstallBindings(engine, settings);
        Draw(engine, arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "template-preview: %s\n", error.what());
        return 1;
    }
}
