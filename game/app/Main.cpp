#include <chrono>
#include <cstdio>
#include <optional>
#include <thread>

#include "game/app/Engine.h"
#include "game/app/ProjectInstaller.h"
#include "game/app/Scenes.h"
#include "game/app/gallery/Gallery.h"
#include "tools/tour/TourPlayer.h"

namespace {

constexpr const char* Usage = R"(Usage: galvorne [options]
  --server ADDRESS  instead of http://127.0.0.1:5000/
  --gallery         shows what the engine can draw
  --tour NAME       plays tours/NAME.txt without a window
)";

struct Options {
    std::string Server = "http://127.0.0.1:5000/", Tour;
    bool Gallery = false;
};

std::optional<Options> ReadOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; i++) {
        const std::string_view option = arguments[i];
        if (option == "--gallery")
            options.Gallery = true;
        else if (option == "--server" && i + 1 < count)
            options.Server = arguments[++i];
        else if (option == "--tour" && i + 1 < count)
            options.Tour = arguments[++i];
        else
            return std::nullopt;
    }
    return options;
}

// As fast as the tour wants, but no faster: the server answers in its own time.
bool PlayTour(Engine& engine, const std::string& name) {
    using Clock = std::chrono::steady_clock;
    const std::filesystem::path pictures = std::filesystem::path("build/tours") / name;
    TourPlayer player(engine.App, "tours/" + name + ".txt", pictures);
    player.Start();
    while (!player.Ended() && !engine.App.Quits()) {
        const auto next = Clock::now() + std::chrono::microseconds(16667);
        engine.Frames.Frame(player.FrameSeconds());
        std::this_thread::sleep_until(next);
    }
    return player.Succeeded();
}

}  // namespace

int main(int count, char** arguments) {
    const auto options = ReadOptions(count, arguments);
    if (!options) return std::fputs(Usage, stderr), 2;
    try {
        Engine::Options setup{.Content = options->Server + "Assets/ServerData/Android/"};
        if (!options->Tour.empty()) {
            setup.Show = Window::Show::Offscreen;
            setup.Device = std::filesystem::path("build/tours") / (options->Tour + ".device");
            std::filesystem::remove_all(setup.Device);
        }
        Engine engine(setup);
        InstallBindings(engine, {.Server = options->Server});
        std::unique_ptr<Gallery> gallery;
        if (options->Gallery || options->Tour == "gallery")
            gallery = std::make_unique<Gallery>();
        else
            engine.Services.Get<Scenes>().OpenSplash();
        if (!options->Tour.empty()) return PlayTour(engine, options->Tour) ? 0 : 1;
        engine.Window.Run(engine.Frames);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "galvorne: %s\n", error.what());
        return 1;
    }
}
