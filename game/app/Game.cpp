#include "game/app/Game.h"

#include "game/app/Engine.h"
#include "game/app/Scenes.h"
#include "game/app/gallery/Gallery.h"
#include "game/battle/flow/Battles.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIController.h"

Game::Game(Engine& engine, const ProjectSettings& settings, bool showsGallery) : _engine(engine) {
    InstallBindings(engine, settings);
    if (showsGallery)
        _gallery = std::make_unique<Gallery>();
    else
        Service<Scenes>().OpenSplash();
}

Game::~Game() {
    _gallery.reset();
    Service<TutorialController>().ResetCurrentTutorial();
    Service<Battles>().Quit();
    Service<Scenes>().Close();
    Service<UIMessageBoxModel>().Quit();
    Service<UIController>().CloseAll();
    _engine.Frames.RunTasks();
}
