/*
 * Turns asset files into atlases and fonts, and names in JSON into sprites. TeachGraphicAssets
 * registers the decoders; an atlas decoder checks the description and the header of each sheet,
 * and leaves unpacking to the textures. A sprite field finds its atlas through AssetFinder and
 * notes the sheet in the list that WithSheets has set up, so that the reader can wait for the
 * pictures afterwards.
 */
#include "engine/graphics/GraphicAssets.h"

#include "engine/assets/Assets.h"
#include "engine/base/Text.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Image.h"

namespace {

// The description as JSON, then the sheets as PNG.
template <eUnpack When>
Task<std::shared_ptr<const Atlas>> DecodeAtlasAsync(AssetFile file, Scope&) {
    // Shared, because the PNG spans below only point into these bytes and are used long after this
    // task has ended.
    const auto bytes = std::make_shared<const std::vector<uint8_t>>(std::move(file.Bytes));
    ByteReader reader(*bytes);
    const auto json = Json::Parse(reader.Text());
    AtlasData data;
    FieldReader fields(file.Address);
    if (json) ReadJson(data, *json, fields);
    if (!json || !fields.Ok()) co_return nullptr;

    std::vector<Atlas::SheetMaker> sheets;
    const std::string& address = file.Address;
    while (reader.Left() > 0) {
        const std::string_view text = reader.TextView();
        const std::span png(reinterpret_cast<const uint8_t*>(text.data()), text.size());
        // The header alone gives the size, so a texture knows it before it is unpacked. One bad
        // sheet refuses the whole atlas.
        const auto size = Image::SizeOfPng(png);
        if (!size) co_return nullptr;
        // The origin is made before the maker is added, so the first sheet is called sheet 0.
        sheets.push_back([size = Vec2{float(size->first), float(size->second)}, png, bytes,
                          origin = Format("{0}, sheet {1}", address, sheets.size()),
                          toned = address.starts_with("Fx")] {
            const auto unpack = [png, bytes] { return Image::Decode(png).value(); };
            auto sheet = std::make_shared<Texture>(size, unpack, When);
            sheet->Toned = toned;
            sheet->Origin = origin;
            return sheet;
        });
    }
    co_return Atlas::Make(std::move(sheets), std::move(data));
}

Task<std::shared_ptr<Font>> DecodeFontAsync(AssetFile file, Scope&) {
    auto font = Font::Load(std::move(file.Bytes));
    std::vector<std::shared_ptr<const Font>> fallbacks;
    FieldReader reader;
    for (const std::string& need : file.Needs) fallbacks.push_back(AssetFinder::Find<const Font>(need, reader));
    if (font) font->SetFallbacks(std::move(fallbacks));
    co_return font;
}

// The last slash parts atlas and sprite, so an address may hold slashes itself: "Fx/Fire/Spark" is
// the sprite Spark in the atlas Fx/Fire.
class SpriteField final : public PlainField<SpriteRef> {
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        const std::string& name = from.Text();
        SpriteRef& sprite = *static_cast<SpriteRef*>(field);
        // Emptied first, so that each early return leaves no sprite from before.
        sprite = nullptr;
        if (name.empty()) return;
        const size_t slash = name.rfind('/');
        if (slash == name.npos)
            return reader.Fault("'" + name + "' is no sprite; write its atlas first: UI/White");
        const auto atlas = AssetFinder::Find<const Atlas>(name.substr(0, slash), reader);
        if (!atlas) return;
        sprite = atlas->Find(std::string_view(name).substr(slash + 1));
        if (!sprite) return reader.Fault("the atlas has no sprite '" + name + "'");
        // Only set while WithSheets runs. A sheet is listed once for each sprite that names it.
        if (detail::SheetsNamed) detail::SheetsNamed->push_back(sprite->Sheet);
    }
    void Write(const void* field, Json& to) const override {
        const SpriteRef& sprite = *static_cast<const SpriteRef*>(field);
        to = Json(Json::Kind::Text, sprite ? sprite->Name : "");
    }
};

}  // namespace

void TeachGraphicAssets(Assets& assets, eUnpack pictures) {
    assets.Teach<const Atlas>("atlas", pictures == eUnpack::WhenDrawn ? &DecodeAtlasAsync<eUnpack::WhenDrawn>
                                                                      : &DecodeAtlasAsync<eUnpack::BeforeDrawn>);
    assets.Teach<Font>("font", &DecodeFontAsync);
}

// The names are taken by value, since the caller's strings may be gone while this waits.
Task<SpriteRef> LoadSpriteAsync(Assets& assets, std::string atlas, std::string sprite, Scope& scope) {
    const auto loaded = co_await assets.LoadAsync<const Atlas>(std::move(atlas), scope);
    const SpriteRef found = loaded ? loaded->Find(sprite) : nullptr;
    if (found) co_await Texture::ArriveAsync({found->Sheet}, scope);
    co_return found;
}

const FieldType& TypeOfField<SpriteRef>::Get() {
    static const SpriteField type;
    return type;
}
