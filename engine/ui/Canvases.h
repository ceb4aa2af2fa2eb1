#pragma once

#include "engine/ui/Canvas.h"

class SceneView;
class Widget;

// All canvases that are open: lays them out before each frame is drawn, and finds what lies under a finger.
class Canvases {
public:
    explicit Canvases(SceneView& view);
    ~Canvases();
    static Canvases& Current();

    void LayOut();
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
    const std::vector<Canvas*>& Seen() const { return _seen; }

private:
    friend class Canvas;
    void List(SceneObject& object);

    Link _open;                  // in the order in which they were opened
    std::vector<Canvas*> _seen;  // from back to front
    Scope _life;
};
