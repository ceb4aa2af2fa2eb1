#pragma once

#include "engine/graphics/Painter.h"
#include "engine/ui/UIRect.h"
#include "engine/world/Camera.h"

// Camera: on the screen, before the camera of the interface. Overlay: above all cameras, even when there is none.
// World: a thing of the world, in its units.
ENUM(eCanvasMode, int32_t, Camera = 0, Overlay, World)

// The path of a thing, which its neighbours in a list share.
std::string PathOfNeighbours(const SceneObject& thing);

// A sheet that rectangles lie on. On the screen it shows at least 720 x 1280 units, more on the longer side. The
// higher order is in front, of equal ones the one that was opened later. A canvas below another has an order of
// its own and shares the rest. Switched off, it is neither seen nor touched, while its objects live on.
//
// One on the screen comes and changes whole: see Canvases.
class Canvas final : public UIPart {
public:
    static constexpr Vec2 Fitting{720, 1280};

    eCanvasMode Mode = eCanvasMode::Camera;
    int Order = 0;
    eSortingLayer SortingLayer = eSortingLayer::Default;  // in the world
    bool TakesTaps = true;                                // false: they fall through to what lies behind
    Ref<Camera> Through;  // another camera than that of its mode: is blurred with it, for example
    FIELDS(Mode, Order, SortingLayer, TakesTaps, Through)

    Canvas* Host() const;  // that it lies on
    const Canvas& Root() const;
    double SecondsShown() const;        // of real time, since it was last switched on or uncovered
    void Settle() { _settles = true; }  // it counts as just shown
    // All that it shows is there, or has been waited for long enough. The player may still look at the last
    // picture.
    bool IsWhole() const { return _isWhole; }
    bool IsSeen() const { return _isSeen; }  // it has stood whole in a picture of the screen

    // What can be pressed on it may act on something else from now on: by a press, or by itself. While the last
    // picture stays nothing is pressed there, but the same again and its neighbours in a list.
    void Turn(const SceneObject* pressed = nullptr);
    bool HasTurnedFor(const SceneObject& thing) const;

    // Between the screen (pixels from the lower left) and the world that its objects stand in.
    Vec3 ToWorld(Vec2 pixels);
    Vec2 ToPixels(Vec3 world);
    float PixelsOfUnit();

    bool Surround(DrawPass& pass) override;
    void SizeRoot();  // fills the screen; what lies on it is placed by that

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    friend class Canvases;
    Camera* Eye() const;
    LinkOf<Canvas> _open{*this};
    int _opening = 0;       // counts up over all canvases
    bool _settles = false;  // until it is seen
    double _shownAt = 0;
    Unseen _turn;
    std::string _pressed;   // by its path, which neighbours share but for their numbers
    double _lastWhole = 0;  // when nothing was missing; before that, when it was switched on
    bool _isWhole = false, _isSeen = false;
};

// Fades everything below it, and may keep fingers off.
class Group final : public UIPart {
public:
    float Alpha = 1;
    bool TakesTaps = true;
    FIELDS(Alpha, TakesTaps)
    bool Surround(DrawPass& pass) override;
};

// Shows what lies below it only inside its own rectangle.
class Mask final : public UIPart {
public:
    Edges Margin;
    FIELDS(Margin)
    Rect Window() const { return Margin.Inside(Rectangle().Placed()); }
    Rect FullWindow() const { return _fading.Inside(Window()); }  // without what fades
    // A list that goes on fades at that edge: over as many units as lie beyond it, up to the most.
    void FadeTowards(const Borders& hidden, float most);
    bool Surround(DrawPass& pass) override;

private:
    Edges _fading;
};
