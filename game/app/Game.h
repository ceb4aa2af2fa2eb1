#pragma once

#include <memory>

#include "game/app/ProjectInstaller.h"

class Gallery;

// The running game on an engine. It begins with the splash, or with the gallery instead.
class Game {
public:
    Game(Engine& engine, const ProjectSettings& settings, bool showsGallery = false);
    Game(const Game&) = delete;
    ~Game();

private:
    Engine& _engine;
    std::unique_ptr<Gallery> _gallery;
};
