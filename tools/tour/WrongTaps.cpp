/*
 * Look runs when a picture is shown and notes what lies under a grid of points. Compare runs after
 * a layout, as long as that picture is held, asks again at the same points and passes what doesn't
 * match to the callback. Both describe a place through Meet, and things are the same only if these
 * strings are equal.
 */
#include "tools/tour/WrongTaps.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Fingers.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/world/SceneView.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

constexpr float Step = 60;  // units; what is smaller is hard to hit

// Starts at the touched object itself and climbs, so a label inside a button counts as the button.
// Null if nothing up to the root can be pressed.
const SceneObject* PressedAbove(const Widget& touched) {
    const SceneObject* at = &touched.Object();
    while (at && !at->Get<IPressed>()) at = at->Parent();
    return at;
}

// What keeps fingers off for a while is not to be seen.
bool IsSeen(const Widget& touched) {
    const auto* image = dynamic_cast<const UIImage*>(&touched);
    return !image || image->Tint.A > 0 || PressedAbove(touched);
}

// Adds to the name, so a button whose label turns from 'Buy' to 'Sold' becomes another thing, even
// at the same place.
void Read(const SceneObject& object, std::string& says) {
    object.EachComponent([&](Component& it) {
        if (!it.Enabled()) return;
        if (auto* text = dynamic_cast<UIText*>(&it)) says += " '" + text->Shown() + "'";
        const auto* image = dynamic_cast<UIImage*>(&it);
        const bool isButton = object.Get<Button>();  // its own picture changes under the finger
        if (image && image->Sprite && !isButton && image->Sprite->Name != "RedDot")
            says += " " + image->Sprite->Name;
    });
    for (const SceneObject& child : object.Children())
        if (child.ActiveSelf()) Read(child, says);
}

}  // namespace

WrongTaps::WrongTaps(const Fingers& fingers, std::function<void(const std::string&)> tell)
    : _fingers(fingers),
      _tell(std::move(tell)) {
    SceneView& view = SceneView::Current();
    view.WhenLaidOut.Subscribe([this] { Compare(); }, _life);
    view.WhenShown.Subscribe([this] { Look(); }, _life);
}

WrongTaps::Met WrongTaps::Meet(const Widget* touched, Vec2 place) const {
    const SceneObject* at = touched ? PressedAbove(*touched) : nullptr;
    if (!at) return {touched ? "nothing but " + touched->Object().Path() : "nothing"};
    const UIView* view = at->GetAbove<UIView>();
    // Things outside any UIView have no view that could refuse the tap.
    Met met{at->Path(), !_fingers.Settles(touched->Object(), place) && (!view || view->TakesTaps())};
    Read(*at, met.Thing);
    return met;
}

void WrongTaps::Look() {
    const Rect frame = SceneView::Current().Frame();
    // Turns units into pixels: in a frame half as wide as Canvas::Fitting.X, 60 units become 30
    // pixels.
    _step = frame.Width / Canvas::Fitting.X * Step;
    _seen.clear();
    std::vector<float> columns{frame.X + 1,
                               frame.Max().X - 1};  // a list's next row may just look in from the side
    for (float x = frame.X + _step / 2; x < frame.Max().X; x += _step) columns.push_back(x);
    for (float y = frame.Y + _step / 2; y < frame.Max().Y; y += _step)
        for (const float x : columns)
            _seen.push_back(
                {Vec2{x, y}, Meet(Canvases::Current().TouchedAsLaidOut({x, y}, nullptr, &IsSeen), {x, y})});
}

// Asks without IsSeen, unlike Look, because an invisible image stops a finger too; Meet then
// returns nothing pressed, and nothing is told.
void WrongTaps::Compare() const {
    if (!SceneView::Current().HoldsPicture()) return;
    for (const auto& [place, seen] : _seen)
        if (const Met now = Meet(Canvases::Current().TouchedAsLaidOut(place), place);
            now.IsPressed && !IsSeenNear(now.Thing, place))
            _tell(Format("a finger presses {0} where the picture shows {1}", now.Thing, seen.Thing));
}

// What moves or grows meanwhile may be as far away as a finger misses anyhow.
bool WrongTaps::IsSeenNear(const std::string& thing, Vec2 place) const {
    // With a step of 60 the limit is 90 pixels: diagonal neighbours, about 85 away, still count,
    // but places two steps away, at 120, don't.
    return std::ranges::any_of(_seen, [&](const auto& it) {
        return it.second.Thing == thing && (it.first - place).Length() < 1.5f * _step;
    });
}
