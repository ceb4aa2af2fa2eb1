/*
 * Plays a hero's name plate: Setup fills in the element and the name and starts a run in a renewed
 * scope, in which the sign moves to its place before the mask widens.
 */
#include "game/ui/screens/gacha/UIGachaActorNameView.h"

#include "engine/animation/ObjectTweens.h"
#include "game/data/TextTable.h"

namespace {

constexpr float RolledUpWidth = 65;

}  // namespace

void UIGachaActorNameView::WhenEnabled() {
    if (!TextKey.empty()) Setup(ActorElement, TextTable::Get(TextKey));
}

void UIGachaActorNameView::Setup(eActorElement element, const std::string& name) {
    Scope& plays = _plays.Renew(Life());
    Element->Setup(element);
    TextName->Set(name);
    plays.Start(PlayAnimationAsync(plays));
}

Task<> UIGachaActorNameView::PlayAnimationAsync(Scope& scope) {
    UIRect& sign = *Element->Get<UIRect>();
    sign.At = {0, TweenPosition};
    RectTMask->Size.X = RolledUpWidth;
    co_await TweenTo(FieldOf(sign, &UIRect::At), {}, TweenMoveTime).Play(Clock::Real, scope);
    // Measured after Setup has set the name: a text 200 wide gives a mask of 265.
    const Vec2 unrolled{TextName->Preferred().X + RolledUpWidth, RectTMask->Size.Y};
    co_await TweenTo(FieldOf(*RectTMask, &UIRect::Size), unrolled, TweenDuration).Play(Clock::Real, scope);
}
