/*
 * Installs the bindings and opens the first screen; at the end the gallery goes before play ends,
 * and remaining tasks run last.
 */
#include "game/app/Game.h"

#include "game/app/Engine.h"
#include "game/app/Scenes.h"
#include "game/app/gallery/Gallery.h"

Game::Game(Engine& engine, const ProjectSettings& settings, bool showsGallery) : _engine(engine) {
    InstallBindings(engine, settings);
    if (showsGallery)
        _gallery = std::make_unique<Gallery>();
    else
        Service<Scenes>().OpenSplash();
}

Game::~Game() {
    _gallery.reset();
    EndPlay();
    _engine.Frames.RunTasks();
}
