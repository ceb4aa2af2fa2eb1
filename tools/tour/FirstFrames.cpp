#include "tools/tour/FirstFrames.h"

#include <limits>
#include <map>

#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/UIImage.h"
#include "engine/world/DrawPass.h"
#include "engine/world/SceneView.h"
#include "game/ui/framework/check/Sight.h"

namespace {

constexpr double Moment = 0.25;  // seconds of real time: as long a finger presses nothing there

std::string NameOf(const SpriteRef& sprite) { return sprite ? sprite->Name : "nothing"; }

}  // namespace

// Sits on a canvas and knows since when a player sees it.
class FirstFrames::Seen final : public Component {
public:
    std::map<const UIImage*, SpriteRef> Pictures;  // of the last frame

    bool IsDrawn() const { return _drawn == FrameLoop::Current().Number(); }
    // Asked once after each frame that was drawn.
    bool IsNew(bool isCovered) {
        const double now = FrameLoop::Current().Now(Clock::Real);
        if (!IsDrawn() || isCovered) {
            _since = Never;
            Pictures.clear();
            return false;
        }
        _since = std::min(_since, now);
        return now - _since < Moment;
    }

private:
    static constexpr double Never = std::numeric_limits<double>::infinity();
    bool Surround(DrawPass& pass) override {
        if (!pass.AsItIs) _drawn = FrameLoop::Current().Number();
        return true;
    }
    uint64_t _drawn = 0;
    double _since = Never;
};

FirstFrames::FirstFrames(std::function<bool()> isCovered, std::function<void(const std::string&)> tell)
    : _isCovered(std::move(isCovered)),
      _tell(std::move(tell)) {
    SceneView::Current().BeforeDrawing.Subscribe([this] { Mark(); }, _life);
    EachFrame(Phase::Drawn, [this] { Look(); }, _life);
}

void FirstFrames::Mark() {
    for (const Canvas* it : Canvases::Current().Seen())
        if (!it->Host() && it->Mode != eCanvasMode::World && !it->Get<Seen>()) it->Object().Add<Seen>();
}

void FirstFrames::Look() {
    std::map<const Canvas*, Seen*> all;
    for (const Canvas* it : Canvases::Current().Seen())
        if (Seen* seen = it->Get<Seen>()) all[it] = seen;
    const auto isDrawn = [](const auto& it) { return it.second->IsDrawn(); };
    if (Texture::LacksShown() || std::ranges::none_of(all, isDrawn)) return;  // the last picture still stands
    const bool isCovered = _isCovered();
    std::erase_if(all, [isCovered](const auto& it) { return !it.second->IsNew(isCovered); });
    if (all.empty()) return;

    const Sight sight(nullptr);
    const auto isNew = [&all](const Sight::Thing& it) { return all.contains(&it.Sheet->Root()); };
    for (const Sight::Thing& it : sight.Awaited)
        if (isNew(it)) _tell(it.Object->Path() + " is seen before its picture is there");
    for (const Sight::Picture& it : sight.Pictures) {
        if (!isNew(it)) continue;
        if (it.IsWhite() && it.Keeps(eLookRule::White)) _tell(it.Object->Path() + " is a white area");
        if (it.Object->Get<Button>()) continue;  // changes when it is let go
        SpriteRef& before =
            all[&it.Sheet->Root()]->Pictures.try_emplace(it.Widget, it.Widget->Sprite).first->second;
        if (before != it.Widget->Sprite)
            _tell(Format("{0} has shown {1} before {2}", it.Object->Path(), NameOf(before),
                         NameOf(it.Widget->Sprite)));
        before = it.Widget->Sprite;
    }
}
