#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/guide/UIGuideModel.h"
#include "game/ui/framework/stack/UIView.h"

// A dark layer with a hole, two frames that chase each other towards it, and a hand that taps on what waits for
// the player.
struct UIGuideHighlight final : UIPart {
    Ref<UIRect> Cutout;  // also what is tapped
    Ref<SceneObject> ButtonFullScreen;
    Ref<UIImage> ImageFocus, ImageFocus2, Hand;
    FIELDS(Cutout, ButtonFullScreen, ImageFocus, ImageFocus2, Hand)
    bool NeedsItsParts() const override { return true; }

    // Both until the step's scope ends.
    void Show(const GuideBox& box, Scope& step);
    void Show(const GuideCircle& circle, Scope& step);
    void Rest() { _pulsesSince.reset(); }  // it has been tapped, and what follows may take a while

private:
    struct Hole {
        Vec2 Center, Size;
        Vec2 PulseFrom, PulseTo;  // by how much the frames are larger
    };
    // A hole that is no longer found stays where it was; one that never was shows nothing.
    void Follow(std::function<std::optional<Hole>()> find, float raycastTime, Scope& step);
    void Place(const Hole& hole, double seconds, float raycastTime);
    void Pulse(UIImage& frame, const Hole& hole, double after) const;
    void TapWithHand(const Hole& hole) const;
    std::optional<Rect> AreaOf(const GuideTarget& target) const;
    std::optional<Rect> AreaOf(Vec2 pixels) const;

    std::optional<double> _pulsesSince;
};

struct UIGuideView final : UIViewOf<UIGuideModel::Showing> {
    Ref<UIGuideHighlight> RectTMaskBox, RectTMaskCircle;
    Ref<SceneObject> RectTMent, ButtonMent, Blocker;
    Ref<UIRect> MentDecoRootObject;
    Ref<UIText> TextWriter;
    Ref<UIImage> ImageTeacherPortrait;
    FIELDS_OF(UIView, RectTMaskBox, RectTMaskCircle, RectTMent, ButtonMent, Blocker, MentDecoRootObject,
              TextWriter, ImageTeacherPortrait)

private:
    void Initialize(UIGuideModel::Showing& it) override;
    void ShowStep(UIGuideModel::Step& step, Scope& scope);
    Task<> RestAfterTapAsync(UIGuideModel::Step& step, Scope& scope);
    Task<> SpeakAsync(GuideMent line, Scope& step);

    ScopeSlot _step;
};
