#pragma once

#include "engine/ui/Canvas.h"

class SceneView;
class Widget;

// All canvases that are open: lays them out before each frame is drawn, and finds what lies under a finger.
//
// They also decide what the player sees while pictures are still on their way. A canvas that comes isn't drawn
// until it is whole, and takes no tap before it has been seen. Where something that was seen would give way to
// what is still to come (another picture on the same canvas, a page that has closed for the next one), the last
// picture of the whole screen stays meanwhile. So a name and its picture change together, and nobody looks at a
// gap.
class Canvases {
public:
    explicit Canvases(SceneView& view);
    ~Canvases();
    static Canvases& Current();

    void LayOut();
    // The last frame brought no new picture: the player still looks at an earlier one.
    bool IsStill() const { return _isStill; }

    // What is in front at this point of the screen, of all or of what lies below one object.
    Widget* Touched(Vec2 pixels, const SceneObject* below = nullptr);
    // The first that is wanted, from front to back.
    using Wanted = std::function<bool(const Widget& touched)>;
    Widget* Touched(Vec2 pixels, const Wanted& isWanted);

    // Whether it is seen, and nothing on those in front of it takes a finger at this point of the screen.
    bool IsInReach(const Canvas& canvas, Vec2 pixels);

    // Whether it keeps fingers off the whole screen.
    bool Covers(const Canvas& canvas);
    // For one that is about to go: those behind it count as just shown.
    void Uncover(const Canvas& leaving);

    // As of the last layout: for many questions in a row.
    Widget* TouchedAsLaidOut(Vec2 pixels, const SceneObject* below = nullptr, const Wanted& isWanted = {}) const;
    const std::vector<Canvas*>& All() const { return _all; }  // from back to front

private:
    friend class Canvas;
    void List(SceneObject& object);
    void LookForGaps();
    void WhenShown();

    Link _open;  // in the order in which they were opened
    std::vector<Canvas*> _all;
    bool _isStill = false;
    bool _hasGap = false;  // one that stands in the last picture has gone
    Guard _lastPicture;    // stays
    Scope _life;
};
