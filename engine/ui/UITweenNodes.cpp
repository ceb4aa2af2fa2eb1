/*
 * Makes the tween nodes for rectangles, groups and graphics known by name. Most entries pair a
 * general value node with a function that says which value of the target to read and write; fading
 * a graphic is the alpha part of its colour. The shake is a node of its own, because it has more
 * settings and must bring its target back.
 */
#include "engine/ui/UITweenNodes.h"

#include "engine/animation/TweenNodes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/ui/UITweens.h"

namespace {

Tweened<Vec2> PlaceOf(UIRect& rect) { return FieldOf(rect, &UIRect::At); }

// Of its image, else of its text.
Tweened<Color> GraphicColorOf(SceneObject& object) {
    if (auto* image = object.Get<UIImage>()) return ColorOf(*image);
    if (auto* text = object.Get<UIText>()) return ColorOf(*text);
    // With neither, the value counts as not alive from the start.
    return {.Alive = [] { return false; }};
}
Tweened<float> GraphicAlphaOf(SceneObject& object) { return Part(GraphicColorOf(object), &Color::A); }

struct TweenRectShakeAnchorPos final : TweenTimedNode {
    Ref<UIRect> Target;
    float Strength = 100;
    int Vibrato = 10;
    float Randomness = 90;
    // Data spells it Snapping, by the alias in the field list.
    bool Spapping = false;  // to whole units
    bool FadeOut = true;
    FIELDS_OF(TweenTimedNode, Target, Strength, Vibrato, Randomness, Alias(Spapping, "Snapping"), FadeOut)

    Tween Create() const override {
        if (!Target) return {};
        const auto place = PlaceOf(*Target);
        auto tween = Shake(place, Strength, Duration, {Vibrato, Randomness, FadeOut});
        if (Spapping) tween.WholeUnits();
        // The resting place is taken when the tween is created, not when it plays. The end sets
        // exactly that place, whatever offset or rounding the last step left.
        return tween.Ease(TweenEase).WhenFinished([place, rest = Target->At] { place.Set(rest); });
    }
};

}  // namespace

void AddUITweenNodes() {
    TweenNode::Kinds().Add({
        ValueNodeEntry<Group, float, AlphaOf>("TweenCanvasGroupFade"),
        ValueNodeEntry<UIRect, Vec2, PlaceOf>("TweenRectAnchorPos"),
        ValueNodeEntry<UIRect, Vec2, SizeOf>("TweenRectSizeDelta"),
        ValueNodeEntry<SceneObject, float, GraphicAlphaOf>("TweenGraphicFade"),
        ValueNodeEntry<SceneObject, Color, GraphicColorOf>("TweenGraphicColor"),
        Entry<TweenRectShakeAnchorPos, TweenNode>("TweenRectShakeAnchorPos"),
    });
}
