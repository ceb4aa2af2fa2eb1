#pragma once

#include "engine/assets/AssetField.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Sprite.h"

class Assets;

// Lets the asset system load atlases (const Atlas) and fonts (Font) by address.
void TeachGraphicAssets(Assets& assets);

// Templates and records write a sprite as "UI/ButtonClose", its atlas and its name, and a font as its address.
template <>
struct TypeOfField<SpriteRef> {
    static const FieldType& Get();
};
template <>
struct TypeOfField<std::shared_ptr<const Atlas>> {
    static const FieldType& Get() { return AssetField<const Atlas>::Get(); }
};
template <>
struct TypeOfField<std::shared_ptr<const Font>> {
    static const FieldType& Get() { return AssetField<const Font>::Get(); }
};
