#pragma once

#include <variant>

#include "engine/base/math/Math.h"
#include "game/ui/framework/stack/UIModel.h"

class SceneObject;

// What the guide points at: an object, or a part of an open screen by its name.
class GuideTarget {
public:
    GuideTarget(SceneObject* object = nullptr);  // NOLINT: an object is one
    GuideTarget(ScreenId screen, std::string part);

    ScreenId Screen() const { return _screen; }  // none for an object
    SceneObject* Find() const;                   // nothing once it has gone

private:
    Ref<SceneObject> _object;
    ScreenId _screen;
    std::string _part;
};

// A line of the teacher. An empty one shows nothing and is finished at once, but still keeps hands off the screens
// below.
struct GuideMent {
    std::string Ment;  // as the player reads it
    std::string MentPortrait = "Teacher_Darer";
};

// The screen goes dark but for a hole, which follows its target. A tap on the hole finishes it.
struct GuideBox {
    GuideTarget Target;
    float RaycastTime = -1;  // seconds after which a tap anywhere does as well; below 0: never
};
struct GuideCircle {
    std::variant<GuideTarget, Vec2> Target;  // or a point, in pixels from the lower left
    float Radius = 0;                        // the whole width of the hole; 0: the target's longer side
    float RaycastTime = -1;
    bool IsIgnoreRaycast = false;  // no tap finishes it
    bool IsNotUseRaycast = false;  // it only marks: all taps reach the screens below
};
using GuideRequest = std::variant<GuideMent, GuideBox, GuideCircle>;

// The overlay through which tutorials speak and point. It shows the latest request, also after its tap, and never
// closes by itself. While it only marks, taps and the back key reach the screens below; else they don't.
class UIGuideModel final : public ScreenModel<UIGuideModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGuide", .From = eOrderFrom::Guide, .Back = eBackKey::Pass};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonMaskBox, ButtonMaskCircle, ButtonMent)

    struct Step {
        GuideRequest Request;
        Signal<bool> Ended;  // false: replaced, or the guide has closed

        bool IsEmpty() const;
        bool TakesTaps() const;
        // Until the player has finished it. Cancelled when he no longer can.
        Task<> FinishedAsync(Scope& scope);
    };
    struct Showing : CallUIEvent {
        explicit Showing(std::shared_ptr<Step> first);
        bool Covers() const override { return Current.Value()->TakesTaps(); }
        ReactiveProperty<std::shared_ptr<Step>> Current;
    };

    explicit UIGuideModel(UIController& ui) : ScreenModel(ui) {}

    // Opens the guide if need be.
    std::shared_ptr<Step> Show(GuideRequest request);
    bool Shows(const Step* step) const;

    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it) { return it.Current.Value()->TakesTaps(); }
};
