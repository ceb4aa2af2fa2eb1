#pragma once

#include <vector>

#include "engine/scene/Component.h"

class Canvas;

// A part of a canvas that may still have to be loaded: a picture, a figure, what a screen fetches for itself. As
// long as it waits, the canvas isn't whole: see Canvases.
class AwaitedPart {
public:
    virtual ~AwaitedPart() = default;

    Guard Await();  // it waits until the last guard is gone
    bool Waits() const { return _waiting.Linked(); }
    // Whoever waits for it also gives it up, as for a first page that has to be downloaded: until then its canvas
    // doesn't come, however long that takes.
    virtual bool EndsByItself() const { return false; }

    // Those that the canvases of the screen lack at this moment. Once a canvas has been seen, what lies out of
    // sight may come later, and a list that moves doesn't stop for what comes into sight.
    static std::vector<const AwaitedPart*> Missing();
    const SceneObject& Place() const { return dynamic_cast<const Component&>(*this).Object(); }
    const Canvas* Sheet() const;  // the outermost that it lies on

private:
    bool IsMissing() const;
    int _guards = 0;
    LinkOf<AwaitedPart> _waiting{*this};
};
