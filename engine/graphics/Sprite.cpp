#include "engine/graphics/Sprite.h"

SpriteRef Sprite::Of(std::shared_ptr<const Texture> sheet) {
    auto sprite = std::make_shared<Sprite>();
    sprite->Size = sheet->Size();
    sprite->Sheet = std::move(sheet);
    return sprite;
}

std::shared_ptr<const Atlas> Atlas::Make(std::shared_ptr<const Texture> sheet, const AtlasData& data) {
    auto atlas = std::make_shared<Atlas>();
    const Vec2 pixels = sheet->Size();
    for (const AtlasData::Entry& entry : data.Sprites) {
        const Vec2 end = entry.At + entry.Pixels;
        Sprite& sprite = atlas->_sprites[entry.Name];
        sprite.Name = entry.Name;
        sprite.Sheet = sheet;
        sprite.From = {entry.At.X / pixels.X, end.Y / pixels.Y};
        sprite.To = {end.X / pixels.X, entry.At.Y / pixels.Y};
        sprite.Size = entry.Size;
        sprite.Pivot = entry.Pivot;
        sprite.Slices = entry.Slices;
    }
    return atlas;
}

SpriteRef Atlas::Find(std::string_view name) const {
    const auto it = _sprites.find(name);
    return it == _sprites.end() ? nullptr : SpriteRef(shared_from_this(), &it->second);
}

std::vector<SpriteRef> Atlas::FindAll(std::string_view name) const {
    std::vector<SpriteRef> found;
    while (SpriteRef next = Find(std::string(name) + std::to_string(found.size()))) found.push_back(next);
    return found;
}

std::vector<std::string_view> Atlas::Names() const {
    std::vector<std::string_view> names;
    for (const auto& [name, sprite] : _sprites) names.push_back(name);
    return names;
}

std::vector<SpriteRef> CutSheet(const SpriteRef& sheet, int columns, int rows) {
    std::vector<SpriteRef> frames;
    const Vec2 share{1.f / float(columns), 1.f / float(rows)}, step = (sheet->To - sheet->From) * share;
    for (int row = rows - 1; row >= 0; row--) {
        for (int column = 0; column < columns; column++) {
            auto frame = std::make_shared<Sprite>(*sheet);
            frame->From = sheet->From + step * Vec2{float(column), float(row)};
            frame->To = frame->From + step;
            frame->Size = sheet->Size * share;
            frames.push_back(std::move(frame));
        }
    }
    return frames;
}
