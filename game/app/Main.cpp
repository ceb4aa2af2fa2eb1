/*
 * Turns the command line into settings, then makes device, folder lock, engine and game in that
 * order and runs the window's loop. They are destroyed in reverse, so the game goes before the
 * engine it was given. Wrong options end with code 2, an exception with code 1.
 */
#include <cstdio>

#include "engine/platform/FolderLock.h"
#include "game/app/Engine.h"
#include "game/app/Game.h"

namespace {

constexpr const char* Usage = R"(Usage: galvorne [options]
  --server ADDRESS  instead of http://127.0.0.1:5000/
  --gallery         shows what the engine can draw
)";

}  // namespace

int main(int count, char** arguments) {
    ProjectSettings settings;
    bool showsGallery = false;
    for (int i = 1; i < count; i++) {
        const std::string_view option = arguments[i];
        if (option == "--gallery")
            showsGallery = true;
        else if (option == "--server" && i + 1 < count)
            settings.Server = arguments[++i];
        else {
            // Also reached by --server as the last argument, where no address follows.
            std::fputs(Usage, stderr);
            return 2;
        }
    }
    // Content() appends its path directly, so the address has to end in a slash.
    if (!settings.Server.ends_with('/')) settings.Server += '/';
    try {
        auto device = Device::Make();
        const FolderLock alone(device->DataFolder);  // a second copy would sign in over the first one's guest
        Engine engine({.Content = settings.Content()}, std::move(device));
        const Game game(engine, settings, showsGallery);
        engine.Window.Run(engine.Frames);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "galvorne: %s\n", error.what());
        return 1;
    }
}
