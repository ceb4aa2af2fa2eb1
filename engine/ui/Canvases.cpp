/*
 * Keeps the open canvases in a list and runs three steps around a frame: LayOut places them and
 * sorts them from back to front, LookForGaps compares them with the parts that are missing and may
 * hold the last picture, and WhenShown marks what has now been seen. Touches walk the sorted list
 * backwards, going down each canvas from the last child to the first until a widget takes the
 * point. The sorted list is only as fresh as the last LayOut, so Touched, IsInReach, Covers and
 * Uncover lay out first, while TouchedAsLaidOut relies on its caller.
 */
#include "engine/ui/Canvases.h"

#include <algorithm>
#include <cassert>
#include <ranges>

#include "engine/ui/AwaitedPart.h"
#include "engine/world/SceneView.h"

namespace {
Canvases* current = nullptr;

// Seconds of real time, for what a canvas lacks. While one changes, the player looks at a still picture; until a
// new one comes, what was there before lives on.
constexpr double LongestChange = 1, LongestComing = 4;

}  // namespace

Canvases::Canvases(SceneView& view) {
    assert(!current && "one set of canvases at a time");
    current = this;
    view.BeforeDrawing.Subscribe([this] { LayOut(); }, _life);
    view.WhenLaidOut.Subscribe([this] { LookForGaps(); }, _life);
    view.WhenShown.Subscribe([this] { WhenShown(); }, _life);
}
// Canvases may outlive this list; unlinked, they don't point into it any more.
Canvases::~Canvases() {
    while (_open.Linked()) _open.Next->Unlink();
    current = nullptr;
}
Canvases& Canvases::Current() {
    assert(current && "no canvases");
    return *current;
}

void Canvases::LayOut() {
    _all.clear();
    for (Link* link = _open.Next; link != &_open; link = link->Next) {
        Canvas& canvas = LinkOf<Canvas>::In(link);
        // Those on another canvas are reached through its objects in List; taken here too, they
        // would be listed twice.
        if (!canvas.Active() || canvas.Host()) continue;
        // Its time on the screen doesn't start before the first picture with it.
        if (!canvas._isSeen) canvas.Settle();
        canvas.SizeRoot();
        canvas.Rectangle().PlaceBelow();
        List(canvas.Object());
    }
}

void Canvases::LookForGaps() {
    _isStill = true;
    std::vector<const Canvas*> lacking, patient;
    for (const AwaitedPart* it : AwaitedPart::Missing())
        (it->EndsByItself() ? patient : lacking).push_back(it->Sheet());
    const auto isIn = [](const auto& canvases, const Canvas& it) {
        return std::ranges::find(canvases, &it) != canvases.end();
    };

    const double now = FrameLoop::Current().Now(Clock::Real);
    bool changes = false, comes = false;
    for (Link* link = _open.Next; link != &_open; link = link->Next) {
        Canvas& canvas = LinkOf<Canvas>::In(link);
        if (!canvas.Active()) continue;
        const bool waits = isIn(patient, canvas), lacks = waits || isIn(lacking, canvas);
        // The clock of a patient wait starts anew each frame until the canvas has been seen, so it
        // doesn't run out.
        if (!lacks || (waits && !canvas._isSeen)) canvas._lastWhole = now;
        // Opened at second 10 and lacking a picture, a canvas counts as whole from 14 on; one
        // already seen and whole until 10, from 11 on.
        canvas._isWhole = !lacks || now - canvas._lastWhole >= (canvas._isSeen ? LongestChange : LongestComing);
        (canvas._isSeen ? changes : comes) |= !canvas._isWhole;
    }
    // A canvas that only comes needs no still picture, for what was there before goes on being
    // drawn; it needs one if a seen canvas has gone.
    if (!changes && !(_hasGap && comes))
        _lastPicture.Drop();
    else if (!_lastPicture)
        _lastPicture = SceneView::HoldPicture();
}

void Canvases::WhenShown() {
    _isStill = _hasGap = false;
    Unseen::Pictures++;
    const double now = FrameLoop::Current().Now(Clock::Real);
    for (Link* link = _open.Next; link != &_open; link = link->Next) {
        Canvas& canvas = LinkOf<Canvas>::In(link);
        canvas._isSeen |= canvas._isWhole && canvas.Active();
        if (std::exchange(canvas._settles, false)) canvas._shownAt = now;
    }
}

// A canvas and those on it, in the order in which they are drawn when their numbers are equal.
void Canvases::List(SceneObject& object) {
    UIRect* rect = object.Get<UIRect>();
    if (Canvas* canvas = rect ? rect->AllParts().Canvas : nullptr) {
        if (!canvas->Active()) return;
        const auto place = [](const Canvas* it) {
            const Canvas& root = it->Root();
            const bool seenWithWorld = root.Through && root.Through->Layers == eCameraLayers::World;
            // An overlay gets 3, one of the UI camera 2, one seen through the world's camera 1 and
            // a thing of the world 0; the order decides only within a rank.
            constexpr int ranks[] = {2, 3, 0};  // by mode: the world lies behind all
            return std::pair(seenWithWorld ? 1 : ranks[int(root.Mode)], it->Order);
        };
        // upper_bound puts a newcomer after its equals, so of equal places the later one is in
        // front.
        _all.insert(std::ranges::upper_bound(_all, place(canvas), {}, place), canvas);
    }
    for (SceneObject& child : object.Children())
        if (child.ActiveSelf()) List(child);
}

namespace {

// Whether everything above an object lets a finger through to this place of the world.
bool MayTouch(const SceneObject& object, Vec3 place) {
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        UIRect* rect = at->Get<UIRect>();
        if (!rect) continue;
        const UIRect::Parts& parts = rect->AllParts();
        if (parts.Canvas && !(parts.Canvas->Active() && parts.Canvas->TakesTaps)) return false;
        if (parts.Group && parts.Group->Enabled() && !parts.Group->TakesTaps) return false;
        // A mask cuts what lies below it, not the widget on its own object.
        if (parts.Mask && parts.Mask->Enabled() && at != &object &&
            !parts.Mask->Window().Contains(at->ToLocal(place).XY()))
            return false;
    }
    return true;
}

// What was drawn last comes first, until one is wanted. Canvases on this one have a turn of their own.
Widget* FindTouched(SceneObject& object, Vec3 place, const Canvases::Wanted& isWanted) {
    const Matrix& world = object.World();
    if (world.AxisX.X * world.AxisY.Y == world.AxisX.Y * world.AxisY.X) return nullptr;  // shrunk to nothing

    std::vector<SceneObject*> children;
    for (SceneObject& child : object.Children())
        if (child.ActiveSelf() && !child.Get<Canvas>()) children.push_back(&child);
    for (SceneObject* child : children | std::views::reverse)
        if (Widget* touched = FindTouched(*child, place, isWanted)) return touched;

    UIRect* rect = object.Get<UIRect>();
    if (!rect) return nullptr;
    const Vec2 point = object.ToLocal(place).XY();
    for (Widget* widget : rect->AllParts().Widgets)
        if (widget->Active() && widget->Touched(point, rect->Placed()) && MayTouch(object, place) &&
            (!isWanted || isWanted(*widget)))
            return widget;
    return nullptr;
}

}  // namespace

Widget* Canvases::Touched(Vec2 pixels, const SceneObject* below) {
    LayOut();
    return TouchedAsLaidOut(pixels, below);
}

Widget* Canvases::Touched(Vec2 pixels, const Wanted& isWanted) {
    LayOut();
    return TouchedAsLaidOut(pixels, nullptr, isWanted);
}

bool Canvases::IsInReach(const Canvas& canvas, Vec2 pixels) {
    // Comes first because it lays out anew, and the search in _all relies on that.
    const Widget* front = Touched(pixels);
    const auto place = std::ranges::find(_all, &canvas);
    if (place == _all.end()) return false;
    // With A, B, C from back to front, B is in reach if the front widget lies on A or B, but not
    // on C.
    return !front || std::find(place + 1, _all.end(), front->Rectangle().CanvasAbove()) == _all.end();
}

bool Canvases::Covers(const Canvas& canvas) {
    const Rect frame = SceneView::Current().Frame();
    const Vec2 inward{1, 1};
    // Asks at two opposite corners: in a frame of 1080 x 2400 at 0, 0 these are 1, 1 and 1079,
    // 2399. The second needs no new layout.
    return Touched(frame.Min() + inward, &canvas.Object()) &&
           TouchedAsLaidOut(frame.Max() - inward, &canvas.Object());
}

void Canvases::Uncover(const Canvas& leaving) {
    LayOut();
    const auto place = std::ranges::find(_all, &leaving);
    if (place == _all.end()) return;
    for (Canvas* behind : std::ranges::subrange(_all.begin(), place)) behind->Settle();
}

Widget* Canvases::TouchedAsLaidOut(Vec2 pixels, const SceneObject* below, const Wanted& isWanted) const {
    if (!SceneView::Current().Frame().Contains(pixels)) return nullptr;
    const auto inside = [below](const SceneObject* object) {
        while (object && object != below) object = object->Parent();
        return object == below;
    };
    for (Canvas* canvas : _all | std::views::reverse) {
        if (below && !inside(&canvas->Object())) continue;
        if (Widget* touched = FindTouched(canvas->Object(), canvas->ToWorld(pixels), isWanted)) return touched;
    }
    return nullptr;
}
