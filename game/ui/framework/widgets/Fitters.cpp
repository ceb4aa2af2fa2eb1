/*
 * Turns the size of one rectangle into a scale, a size or an emitter area for another, anew in
 * each frame. Nothing is kept between frames, so a changed parent or canvas counts from the next
 * update on.
 */
#include "game/ui/framework/widgets/Fitters.h"

#include "engine/ui/Canvas.h"
#include "engine/world/ParticlePlayer.h"

void UIAnchorScaler::LateUpdate() {
    if (!RectTParent || !RectTMain) return;
    const Vec2 room = RectTParent->LaidOutSize();
    const float width = RectTMain->LaidOutSize().X;
    float factor = room.Y / SaveSize.Y;
    // The height decides first, the width may only lower it: a parent of 720 x 1600 gives 1600 /
    // 1280 = 1.25, but a main part 700 wide would then need 875, so the factor becomes 720 / 700.
    if (factor * width > room.X) factor = room.X / width;
    Object().SetLocalScale({factor, factor, 1});
}

void UIScaleFitter::LateUpdate() {
    if (!Root) return;
    const float factor = Root->LaidOutSize().Y / OriginSize.Y;
    Object().SetLocalScale({factor, factor, factor});
}

void UISizeFitter::LateUpdate() {
    if (!Target || !Fitter) return;
    const Vec2 size = Target->OwnSize() + (SafePadding ? SafePadding->OwnSize() : Vec2{});
    const Vec2 own = Fitter->OwnSize();
    Fitter->SetOwnSize({IsFitWidth ? size.X : own.X, IsFitHeight ? size.Y : own.Y});
}

void UICoverFitter::LateUpdate() {
    const auto* canvas = Object().GetAbove<Canvas>();
    if (!canvas) return;
    const Vec2 own = Get<UIRect>()->LaidOutSize();
    const Vec2 screen = canvas->Rectangle().LaidOutSize() + Vec2{Spare, Spare} * 2;
    // The larger ratio covers both directions, and the 1 keeps it from shrinking.
    const float factor = std::max({1.f, screen.X / own.X, screen.Y / own.Y});
    Object().SetLocalScale({factor, factor, 1});
}

void UIParticleSizeFitter::Update() {
    auto* particles = Get<ParticlePlayer>();
    auto* canvas = Object().GetAbove<Canvas>();
    if (particles && canvas) particles->Emitter.Area = canvas->Rectangle().LaidOutSize() / 2;
}
