#pragma once

#include <map>

#include "engine/base/Scope.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Touch.h"
#include "engine/ui/Unseen.h"

class App;
class Canvas;
class Canvases;
struct PointerEvent;
struct WheelEvent;

// Turns what the fingers do into presses, taps and drags. A finger belongs to what it came down on. Where that
// takes no press, as a cover, or has gone before the finger, it belongs to what is there by now, which it drags
// but doesn't press: a thumb is often on the stick before its time. The mouse wheel is a finger that only drags.
class Fingers {
public:
    Fingers(App& app, Canvases& canvases);

    static constexpr float DragStart = 10;  // units; less is still a tap
    // A finger that has come so far presses nothing any more: who steers in a battle doesn't choose the card that
    // has just come under his thumb.
    static constexpr float SwipeStart = 60;

    // The second tap of a double one must not count on what the first has brought into reach. So for this long
    // nothing is pressed on a canvas that has just appeared or been uncovered, nor anywhere once the canvas that
    // was touched last has gone. Where the first tap has put something else under the finger, on the same canvas,
    // a press near by counts only for what was tapped, or its neighbours in a list. Lists and sticks move as ever.
    double SettlingSeconds = 0;
    // Whether a press there doesn't count yet. Nor does one while the last picture stays and what is pressed has
    // come, changed or turned beneath it.
    bool Settles(const SceneObject& touched, Vec2 place) const;

private:
    struct Finger {
        Touch At;
        Ref<SceneObject> Met;
        Ref<IPressed> Pressed;
        Ref<IDragged> Dragged;
    };
    bool IsShown(const SceneObject& thing) const;
    bool IsAsSeen(const IPressed& thing) const;
    bool HasComeByTap(const IPressed& thing, Vec2 place) const;
    void Take(const PointerEvent& event);
    void Take(const WheelEvent& event);
    void Down(Finger& finger);
    void LookAgain(Finger& finger);  // in each frame: what is under it may change while it lies still
    void DragIfMoved(Finger& finger);
    static float UnitsMoved(const Finger& finger, const SceneObject& on);
    template <class T>
    T* TakerOf(const SceneObject* met, Vec2 place, Vec2 way);
    void LetGoIfCovered(Finger& finger);
    void LetGo(Finger& finger);
    void Up(Finger& finger, bool lost);

    Canvases& _canvases;
    std::map<int, Finger> _fingers;
    Ref<Canvas> _touchedLast;
    double _lastSeen = -1e9;  // when that was; real time
    Unseen _goes;             // it may have gone since, and still stand in the last picture
    struct {
        Vec2 Place;
        std::string Thing;  // as neighbours are called
        double Time = -1e9;
    } _lastTap;  // that counted
    Scope _life;
};
