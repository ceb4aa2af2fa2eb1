/*
 * Reads the files of textures, atlases, fonts and materials for the asset system, which
 * TeachGraphics tells which reader belongs to which kind. Pictures are decoded on a worker; what
 * is stored as a record goes through DecodeRecordAsync. Bytes that are no picture or no font end
 * in BadData.
 */
#include "engine/graphics/GraphicsAssets.h"

#include "engine/assets/Assets.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Painter.h"
#include "engine/platform/Worker.h"

namespace {

Task<std::shared_ptr<const Texture>> ReadTextureAsync(AssetFile file, Scope& scope) {
    const auto bytes = std::make_shared<const std::vector<uint8_t>>(std::move(file.Bytes));
    // Whatever cannot be decoded must stop here: the unpacker below reads the same bytes again and
    // takes the result without asking.
    auto image = co_await OnWorker([bytes] { return Image::Decode(*bytes); }, scope);
    if (!image) throw BadData("this is no picture");
    // Kept as it is stored: small, and there when the graphics chip has lost its own.
    co_return std::make_shared<const Texture>(std::move(*image), [bytes] { return *Image::Decode(*bytes); });
}

Task<std::shared_ptr<const Atlas>> ReadAtlasAsync(AssetFile file, Scope& scope) {
    co_return Atlas::Make(*co_await DecodeRecordAsync<AtlasData>(std::move(file), scope));
}

// The bytes are not looked at here. ReadFontAsync finds out whether they hold the face it wants.
Task<Font::File> ReadFontFileAsync(AssetFile file, Scope&) {
    co_return std::make_shared<const std::vector<uint8_t>>(std::move(file.Bytes));
}

Task<std::shared_ptr<const Font>> ReadFontAsync(AssetFile file, Scope& scope) {
    const auto data = co_await DecodeRecordAsync<FontData>(std::move(file), scope);
    const auto font = Font::Load(data->File, data->Face);
    if (!font) throw BadData("this is no font");
    // Set before the font is handed on, because from then on it is const.
    font->SetFallbacks(data->Fallbacks);
    co_return font;
}

Task<std::shared_ptr<Material>> ReadMaterialAsync(AssetFile file, Scope& scope) {
    co_return std::make_shared<Material>(*co_await DecodeRecordAsync<Material>(std::move(file), scope));
}

}  // namespace

void TeachGraphics(Assets& assets) {
    assets.Teach<const Texture>("texture", ReadTextureAsync);
    assets.Teach<const Atlas>("atlas", ReadAtlasAsync);
    assets.Teach<const std::vector<uint8_t>>("fontfile", ReadFontFileAsync);
    assets.Teach<const Font>("font", ReadFontAsync);
    assets.Teach<Material>("material", ReadMaterialAsync);
}
