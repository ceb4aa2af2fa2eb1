#pragma once

#include <filesystem>
#include <string>

#include "engine/assets/Assets.h"
#include "engine/audio/Mixer.h"
#include "engine/base/Services.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/platform/App.h"
#include "engine/platform/Window.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Fingers.h"
#include "engine/world/SceneView.h"

// All parts of the engine, in the order in which they come alive. The game, the gallery and the tours stand on it.
class Engine {
public:
    struct Options {
        Window::Show Show = Window::Show::OnScreen;
        std::filesystem::path Device;  // folder of a device of its own; empty: this machine's
        std::string Content;           // address that downloads begin with
        Vec2 Size{720, 1280};          // of the window, in pixels
    };
    explicit Engine(const Options& options) : Engine(options, ::Device::Make(options.Device)) {}
    Engine(const Options& options, std::unique_ptr<::Device> device);

    // Reads the look and the layers that everything shares. Nothing can be shown before.
    Task<> PrepareAsync(Scope& scope);

    FrameLoop Frames;
    std::unique_ptr<::Device> Device;
    ::App App;
    ::Window Window;
    ::Services Services;
    ::Assets Assets;
    ::PhysicsWorld Physics;
    ::Stage Stage;
    SceneView View;
    ::Canvases Canvases;
    ::Fingers Fingers;
    ::Mixer Mixer;

private:
    Scope _life;
};

// Makes every class of components known that templates may name.
void AddAllComponents();
