/*
 * Finds sprites by name and builds a sheet with all its sprites when one is first asked for. The
 * atlas remembers sheets and textures only weakly: they go with their last holder, and the next
 * Find makes them again.
 */
#include "engine/graphics/Sprite.h"

SpriteRef Sprite::Of(std::shared_ptr<const Texture> sheet) {
    auto sprite = std::make_shared<Sprite>();
    sprite->Size = sheet->Size();
    sprite->Sheet = std::move(sheet);
    return sprite;
}

std::shared_ptr<const Atlas> Atlas::Make(std::vector<SheetMaker> sheets, AtlasData data) {
    auto atlas = std::make_shared<Atlas>();
    for (const AtlasData::Entry& entry : data.Sprites) atlas->_sheetOf[entry.Name] = entry.Sheet;
    // Both counts are read before the makers are moved away.
    atlas->_sheets.resize(sheets.size());
    atlas->_textures.resize(sheets.size());
    atlas->_makers = std::move(sheets);
    atlas->_data = std::move(data);
    return atlas;
}

std::shared_ptr<const Atlas::Sheet> Atlas::Open(int32_t number) const {
    const auto sheet = std::make_shared<Sheet>(shared_from_this());
    auto texture = _textures.at(size_t(number)).lock();
    // A texture that somebody still holds is used again, though its sheet has gone.
    if (!texture) _textures[size_t(number)] = texture = _makers[size_t(number)]();
    const Vec2 pixels = texture->Size();
    for (const AtlasData::Entry& entry : _data.Sprites) {
        if (entry.Sheet != number) continue;
        const Vec2 end = entry.At + entry.Pixels;
        Sprite& sprite = sheet->All[entry.Name];
        sprite.Name = entry.Name;
        sprite.Sheet = texture;
        // Y is swapped, as From is the lower corner: 20 pixels at 10 in a height of 100 give
        // From.Y 0.3, To.Y 0.1.
        sprite.From = {entry.At.X / pixels.X, end.Y / pixels.Y};
        sprite.To = {end.X / pixels.X, entry.At.Y / pixels.Y};
        sprite.Size = entry.Size;
        sprite.Pivot = entry.Pivot;
        sprite.Slices = entry.Slices;
    }
    return sheet;
}

SpriteRef Atlas::Find(std::string_view name) const {
    const auto found = _sheetOf.find(name);
    if (found == _sheetOf.end()) return nullptr;
    auto sheet = _sheets[size_t(found->second)].lock();
    if (!sheet) _sheets[size_t(found->second)] = sheet = Open(found->second);
    // Points to the sprite but owns the whole sheet, and so the atlas too.
    return {sheet, &sheet->All.find(name)->second};
}

std::vector<std::string_view> Atlas::Names() const {
    std::vector<std::string_view> names;
    for (const auto& [name, sheet] : _sheetOf) names.push_back(name);
    return names;
}
