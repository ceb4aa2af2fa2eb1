/*
 * Fits each outermost canvas to the screen, converts between its pixels and the world, and decides
 * in Surround whether and how deep it is drawn. Canvases on another one ask Root for the camera
 * and the turn and keep an order of their own. Switching on links a canvas into the list of
 * Canvases, which later marks it whole and seen; until one of the two is set, Surround holds it
 * back on the screen. Groups and masks use the same hook to fade or clip what lies below them.
 */
#include "engine/ui/Canvas.h"

#include "engine/ui/Canvases.h"
#include "engine/world/DrawPass.h"
#include "engine/world/SceneView.h"

namespace {
constexpr float PlaneDistance = 5;  // from the camera
}  // namespace

Canvas* Canvas::Host() const {
    const SceneObject* parent = Object().Parent();
    return parent ? parent->GetAbove<Canvas>() : nullptr;
}

const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    while (const Canvas* host = root->Host()) root = host;
    return *root;
}

Camera* Canvas::Eye() const {
    if (Through) return Through.Get();
    if (Mode == eCanvasMode::Overlay) return nullptr;
    return Camera::Find(Mode == eCanvasMode::World ? eCameraLayers::World : eCameraLayers::UI);
}

// --- Places ---

void Canvas::SizeRoot() {
    UIRect& rect = Rectangle();
    if (Mode == eCanvasMode::World) return rect.SetRoot(rect.WantedSize(Fitting.X));

    const Rect frame = SceneView::Current().Frame();
    const Vec2 screen = frame.Size();
    // On 1080 x 2400 pixels the scale is min(1.5, 1.875) = 1.5, so the canvas measures 720 x 1600
    // units. The lower bound keeps an empty frame from dividing by zero.
    const float scale = std::max(1e-3f, std::min(screen.X / Fitting.X, screen.Y / Fitting.Y));
    rect.SetRoot(screen / scale);
    SceneObject& object = Object();
    if (const Camera* eye = Eye()) {
        const View view = eye->Seen();
        // World units per canvas unit: a view 10 high over 1600 units gives 0.00625.
        const float unit = 2 * view.HalfSize.Y / (screen.Y / scale);
        object.SetPosition({view.Center, eye->Object().Position().Z + PlaneDistance});
        object.SetLocalScale({unit, unit, unit});
    } else {
        object.SetPosition(frame.Center());
        object.SetLocalScale({scale, scale, scale});
    }
}

Vec3 Canvas::ToWorld(Vec2 pixels) {
    const Camera* eye = Root().Eye();
    return eye ? eye->ToWorld(pixels) : Vec3(pixels);
}
Vec2 Canvas::ToPixels(Vec3 world) {
    const Camera* eye = Root().Eye();
    return eye ? eye->ToScreen(world) : world.XY();
}
float Canvas::PixelsOfUnit() {
    const Matrix& place = Root().Object().World();
    return (ToPixels(place.Point({1, 0})) - ToPixels(place.Offset)).Length();
}

// --- Life ---

double Canvas::SecondsShown() const { return _settles ? 0 : FrameLoop::Current().Now(Clock::Real) - _shownAt; }

std::string PathOfNeighbours(const SceneObject& thing) {
    std::string path = thing.Path();
    // Without digits, Row3/Buy and Row12/Buy become the same path.
    std::erase_if(path, [](char sign) { return sign >= '0' && sign <= '9'; });
    return path;
}

void Canvas::Turn(const SceneObject* pressed) {
    if (Canvas* host = Host()) return host->Turn(pressed);
    _turn.Happens();
    _pressed = pressed ? PathOfNeighbours(*pressed) : "";
}
bool Canvas::HasTurnedFor(const SceneObject& thing) const {
    return Root()._turn && PathOfNeighbours(thing) != Root()._pressed;
}

// Switched off and on again, it keeps its place among those of the same order.
void Canvas::WhenEnabled() {
    static int openings = 0;
    Settle();
    _lastWhole = FrameLoop::Current().Now(Clock::Real);
    // Still linked means that only the component was off while its object stayed active; it then
    // keeps its number and what it knows of being seen.
    if (_open.Linked()) return;
    _isWhole = _isSeen = false;
    Canvases::Current()._open.Append(_open);
    _opening = ++openings;
}
void Canvas::WhenDisabled() {
    if (Object().ActiveInTree() || !_open.Linked()) return;
    _open.Unlink();
    if (_isSeen && !Host()) Canvases::Current()._hasGap = true;
}

// --- What holds for all that lies on it ---

bool Canvas::Surround(DrawPass& pass) {
    if (!Enabled()) return false;
    const Canvas& root = Root();
    const bool inWorld = root.Mode == eCanvasMode::World;
    if (&root == this && !inWorld) {
        // Each is drawn in the pass of its own camera alone. Without any camera both sides are
        // null, and then only an overlay goes on.
        if (pass.Through != Eye() || (!pass.Through && Mode != eCanvasMode::Overlay)) return false;
        if (!_isWhole && !_isSeen && !pass.AsItIs) return false;
        pass.Layers = ~0u;
    }
    const DrawOrder order{inWorld ? SortingLayer : eSortingLayer::Screen, Order};
    const float depth = inWorld ? Object().Position().Z : -float(root._opening);  // the later one is nearer
    pass.Hold(pass.Draws.Canvas(depth, order));
    return true;
}

bool Group::Surround(DrawPass& pass) {
    if (!Enabled()) return true;
    if (Alpha < 1) pass.Hold(pass.Draws.Fade(Alpha));
    return Alpha > 0;
}

void Mask::FadeTowards(const Borders& hidden, float most) {
    // With a most of 50, 30 hidden units fade over 30 and 80 over 50; a negative most counts as 0,
    // since clamp needs its bounds in order.
    for (const auto side : {&Borders::Left, &Borders::Top, &Borders::Right, &Borders::Bottom})
        _fading.*side = std::clamp(hidden.*side, 0.f, std::max(most, 0.f));
}

bool Mask::Surround(DrawPass& pass) {
    if (!Enabled()) return true;
    pass.Draws.Place(Object().World());
    pass.Hold(pass.Draws.Clip(Window(), FullWindow()));
    return true;
}
