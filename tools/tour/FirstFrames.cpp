/*
 * Checks each shown picture for faults of screens that come or go and hands every fault as a
 * sentence to a callback. Look first stamps each canvas with the time since which it is seen, and
 * the checks for leftovers and for new canvases build on these stamps, so it has to go first.
 * Input from the player moves _lastAct and empties _above, which takes the consequences of his own
 * acts out of the checks.
 */
#include "tools/tour/FirstFrames.h"

#include <cstring>
#include <optional>

#include "engine/base/Text.h"
#include "engine/platform/Input.h"
#include "engine/ui/AwaitedPart.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Fingers.h"
#include "engine/ui/UIImage.h"
#include "engine/world/SceneView.h"
#include "game/ui/framework/check/Sight.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

std::string NameOf(const SpriteRef& sprite) { return sprite ? sprite->Name : "nothing"; }

// Between header and footer there is nothing but one colour.
bool IsPlain(const Image& picture) {
    const size_t row = size_t(picture.Width) * 4;
    const uint8_t* const first = &picture.Pixels[size_t(picture.Height / 4) * row];
    const uint8_t* const end = first + size_t(picture.Height / 2) * row;
    // Compares the middle half of the picture with itself, shifted by one pixel of four bytes: if
    // each pixel equals the next, all are equal. Of 1760 rows these are 440 to 1319. The picture
    // needs at least two rows, or the length would wrap below zero.
    return std::memcmp(first, first + 4, size_t(end - first) - 4) == 0;
}

// Not the first screen of all, which nothing can stand in for.
const Canvas* Coming() {
    const std::vector<Canvas*>& all = Canvases::Current().All();
    const auto it = std::ranges::find_if_not(all, &Canvas::IsWhole);
    return it != all.end() && std::ranges::any_of(all, &Canvas::IsSeen) ? *it : nullptr;
}

}  // namespace

// Sits on a canvas.
class FirstFrames::Seen final : public Component {
public:
    std::optional<double> Since;                   // a player sees it
    std::map<const UIImage*, SpriteRef> Pictures;  // of the last frame
};

FirstFrames::FirstFrames(const Fingers& fingers, Input& input, std::function<bool()> isCovered,
                         std::function<void(const std::string&)> tell)
    : _fingers(fingers),
      _isCovered(std::move(isCovered)),
      _tell(std::move(tell)) {
    SceneView& view = SceneView::Current();
    // With |= a wish that somebody else has already set stays set.
    view.WhenLaidOut.Subscribe([&view] { view.FeedsDriver |= Coming() != nullptr; }, _life);
    // The callbacks hold this. _life is the last member and so is destroyed first, before what
    // they use.
    view.WhenShown.Subscribe([this] { Look(); }, _life);
    const auto act = [this] {
        _lastAct = FrameLoop::Current().Now(Clock::Real);
        // What was noted as lying above a new screen may now be closed by the player, so it is no
        // longer waited for.
        _above.clear();
    };
    input.WhenBack.Subscribe(act, _life);
    input.WhenPointer.Subscribe([act](const PointerEvent&) { act(); }, _life);
}

void FirstFrames::Look() {
    const double now = FrameLoop::Current().Now(Clock::Real);
    const bool isCovered = _isCovered();
    std::map<const Canvas*, Seen*> canvases;
    for (const Canvas* it : Canvases::Current().All()) {
        if (it->Host() || it->Mode == eCanvasMode::World) continue;
        Seen* seen = it->Get<Seen>();
        // The stamp is a component of the canvas and goes away with it, so nothing has to be
        // cleaned up here.
        if (!seen) seen = &it->Object().Add<Seen>();
        if (isCovered || !it->IsSeen()) {
            // A canvas that is hidden or covered starts over: when it is seen again, it counts as
            // new.
            seen->Since.reset();
            seen->Pictures.clear();
            continue;
        }
        if (!seen->Since) seen->Since = now;
        // With 0.25 settling seconds, a canvas seen since 10.0 is looked at until just before
        // 10.25. An act of the player at 10.1 ends that early, because Since is then older than
        // _lastAct.
        if (now - *seen->Since < _fingers.SettlingSeconds && *seen->Since >= _lastAct) canvases[it] = seen;
    }
    if (isCovered) return _above.clear();
    LookForGaps();
    LookForLeftovers();
    if (!canvases.empty()) LookAtNew(canvases);
}

void FirstFrames::LookForGaps() const {
    for (const AwaitedPart* it : AwaitedPart::Missing())
        if (it->Sheet()->IsSeen()) _tell(it->Place().Path() + " is seen before its picture is there");

    if (const Canvas* it = Coming(); it && IsPlain(SceneView::Current().Picture()))
        _tell(it->Object().Path() + " leaves a plain page until it is there");
}

// What lies over a new screen and is gone by the next picture should have gone before this one.
void FirstFrames::LookForLeftovers() {
    // Views only, and only those stamped as seen.
    std::vector<const Canvas*> screens;  // from back to front
    for (const Canvas* it : Canvases::Current().All())
        if (it->Get<Seen>() && it->Get<Seen>()->Since && it->Get<UIView>() && it->Active()) screens.push_back(it);

    // exchange empties the list, so each leftover is judged once, by the very next picture. Its
    // canvas may be destroyed by now: the pointer is compared but never followed, and the sentence
    // was made while the canvas was there.
    for (const Leftover& it : std::exchange(_above, {}))
        if (std::ranges::find(screens, it.Canvas) == screens.end()) _tell(it.Fault);

    const double now = FrameLoop::Current().Now(Clock::Real);
    // With a new lobby at the back and an old shop in front, the shop is noted. Two screens that
    // come together are not. The equality relies on Now giving the same value here as in Look,
    // within one frame.
    const Canvas* comes = nullptr;
    for (const Canvas* it : screens)
        if (it->Get<Seen>()->Since == now)
            comes = it;
        else if (comes)
            _above.push_back({it, it->Object().Path() + " is still seen above " + comes->Object().Path()});
}

void FirstFrames::LookAtNew(const std::map<const Canvas*, Seen*>& canvases) const {
    for (const Sight::Picture& it : Sight(nullptr).Pictures) {
        const auto canvas = canvases.find(&it.Sheet->Root());
        if (canvas == canvases.end()) continue;
        if (it.IsWhite() && it.Keeps(eLookRule::White)) _tell(it.Object->Path() + " is a white area");
        if (it.Object->Get<Button>()) continue;  // changes when it is let go
        // The first time a picture is met its own sprite is stored, so it equals itself and
        // nothing is told.
        SpriteRef& before = canvas->second->Pictures.try_emplace(it.Widget, it.Widget->Sprite).first->second;
        if (before != it.Widget->Sprite)
            _tell(Format("{0} has shown {1} before {2}", it.Object->Path(), NameOf(before),
                         NameOf(it.Widget->Sprite)));
        // before refers into the map, so the next frame compares with this sprite and a change is
        // told once.
        before = it.Widget->Sprite;
    }
}
