#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/scene/TemplateAssets.h"

// How an element looks: the colour of which the toned atlas makes rim, shade and light, and what flies off.
class FxPalette final : public Component {
public:
    Color Tint;
    std::vector<SpriteRef> Bits;
    FIELDS(Tint, Bits)
};

// Gives an effect its palette and its sound, so that one template serves every element. Sprites and emitters below
// it that have no colour of their own get the palette's, emitters without sprites its bits.
class FxLook final : public Component {
public:
    std::shared_ptr<const Template> Palette;
    std::string Sound;  // as it appears
    // One that lasts on a unit fits those of this height, and grows or shrinks on others. 0: it never does.
    float WearerHeight = 0;
    FIELDS(Palette, Sound, WearerHeight)

    void Paint(std::shared_ptr<const Template> palette);  // in place of the present one

protected:
    void WhenCreated() override;
    void WhenStarted() override;
};
