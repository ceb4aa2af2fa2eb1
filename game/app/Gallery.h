#pragma once

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"

class Engine;

// Shows what the engine can draw: every template whose name begins with "Gallery" is a page.
class Gallery {
public:
    explicit Gallery(Engine& engine);

private:
    Task<> OpenAsync();
    Task<> TurnAsync(int pages);

    Engine& _engine;
    std::vector<std::string> _pages;
    size_t _page = 0;
    Ref<SceneObject> _shown, _frame;
    Scope _life;
};
