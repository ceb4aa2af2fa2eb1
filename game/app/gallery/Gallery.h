#pragma once

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"

// Shows what engine and framework can do, one page at a time. It runs on the installed game in place of its
// scenes, with the content downloaded and the tables loaded, but without an account.
class Gallery {
public:
    Gallery();

private:
    Task<> OpenAsync();
    void ListPages();
    void Turn(size_t page);
    Task<> ShowAsync(size_t page, Scope& scope);

    Ref<SceneObject> _frame;
    size_t _page = 0;
    Scope _life;
    ScopeSlot _shown;
};

// Does what the game has done by the time it asks for the account: content, tables, fonts, overlays.
Task<> PrepareGameAsync(Scope& scope);
