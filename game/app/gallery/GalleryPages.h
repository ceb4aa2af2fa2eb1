#pragma once

#include <functional>
#include <span>
#include <stdexcept>

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"

// A page is the template "Gallery<Name>", which fills the room below the gallery's bar, and what moves it.
struct GalleryPage {
    std::string_view Name, About;
    // May be left out. The scope ends when the page is turned, and all screens close.
    Task<> (*ShowAsync)(SceneObject& page, Scope& scope) = nullptr;
};
std::span<const GalleryPage> GalleryPages();

// --- For the code of pages ---

// The component of the object of this name, anywhere below.
template <class T>
T& PartOf(const SceneObject& page, std::string_view name) {
    const SceneObject* object = page.Find(name);
    T* part = object ? object->Get<T>() : nullptr;
    if (!part) throw std::runtime_error(page.Name() + " has no such '" + std::string(name) + "'");
    return *part;
}
void WhenPressed(const SceneObject& page, std::string_view button, std::function<void()> call, Scope& scope);
// Each press switches it on or off, beginning with on.
void WhenSwitched(const SceneObject& page, std::string_view button, std::function<void(bool on)> call,
                  Scope& scope);

// What a page's task holds lives until the page is turned.
Task<> UntilTurned(Scope& scope);

// A copy of a template, until the scope ends.
Task<SceneObject*> CopyAsync(std::string address, SceneObject& under, Scope& scope);
// A copy of the page's hidden tile of this name, behind those before it.
SceneObject& AddTile(const SceneObject& page, std::string_view pattern, std::string_view caption);
