/*
 * Carries a palette's colours and sprites into the tree of an effect. At creation the parts with
 * default looks take the palette's, and a later repaint trades the present palette's look for the
 * next by the same walk over all children.
 */
#include "game/battle/view/fx/FxLook.h"

#include "engine/base/Services.h"
#include "engine/base/math/Random.h"
#include "engine/world/ParticlePlayer.h"
#include "engine/world/SpriteRenderer.h"
#include "game/core/SoundController.h"

namespace {

constexpr float PitchSpread = 0.08f;

void Repaint(Color& part, Color from, Color to) {
    // Alpha is neither compared nor changed, so a half transparent part stays half transparent in
    // its new colour.
    if (part.WithAlpha(1) == from.WithAlpha(1)) part = to.WithAlpha(part.A);
}

void RepaintBelow(const SceneObject& object, const FxPalette& from, const FxPalette& to) {
    if (auto* sprite = object.Get<SpriteRenderer>()) Repaint(sprite->Tint, from.Tint, to.Tint);
    if (auto* particles = object.Get<ParticlePlayer>()) {
        Repaint(particles->Emitter.Tint, from.Tint, to.Tint);
        if (particles->Emitter.Sprites == from.Bits) particles->Emitter.Sprites = to.Bits;
    }
    for (const SceneObject& child : object.Children()) RepaintBelow(child, from, to);
}

const FxPalette& PaletteOf(const Template* palette) {
    static const FxPalette none{};
    const FxPalette* found = palette ? palette->Root().Get<FxPalette>() : nullptr;
    return found ? *found : none;
}

}  // namespace

void FxLook::WhenCreated() { RepaintBelow(Object(), PaletteOf(nullptr), PaletteOf(Palette.get())); }

void FxLook::Paint(std::shared_ptr<const Template> palette) {
    // The present palette is the key by which its parts are found, so it is replaced only after
    // the walk.
    RepaintBelow(Object(), PaletteOf(Palette.get()), PaletteOf(palette.get()));
    Palette = std::move(palette);
}

void FxLook::WhenStarted() {
    if (Sound.empty()) return;
    Service<SoundController>().PlaySfxInCrowd(Sound, 1 + LooksRandom.Range(-PitchSpread, PitchSpread));
}
