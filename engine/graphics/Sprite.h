#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/fields/Fields.h"
#include "engine/base/math/Math.h"
#include "engine/graphics/Texture.h"

// Distances from the edges of something.
struct Borders {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;

    constexpr bool operator==(const Borders&) const = default;
    FIELDS(Left, Top, Right, Bottom)
};

// A part of a texture, as the game sees it: with a size of its own, whatever the number of its pixels.
struct Sprite {
    std::string Name;
    std::shared_ptr<const Texture> Sheet;
    Vec2 From{0, 1}, To{1, 0};  // lower left and upper right corner in the texture, whose upper left is (0, 0)
    Vec2 Size;                  // in units of the 720 x 1280 screen
    Vec2 Pivot{0.5f, 0.5f};     // the point that stands on the object's place, as a share of the size
    Borders Slices;             // what keeps its size when the sprite is stretched

    // In the world, a hundred units of the screen are one.
    static constexpr float WorldScale = 0.01f;
    Rect WorldArea() const {
        const Vec2 size = Size * WorldScale;
        return {-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y};
    }

    // A whole texture as one sprite.
    static std::shared_ptr<const Sprite> Of(std::shared_ptr<const Texture> sheet);
};

// Whoever shows a sprite holds it, and with it the sheet that it is part of.
using SpriteRef = std::shared_ptr<const Sprite>;

// What the content builder writes beside the pictures of an atlas. Small ones share a sheet, each large one has
// its own. Places are pixels of the sheet, from its upper left corner; sizes and slices are units of the screen.
struct AtlasData {
    struct Entry {
        std::string Name;
        int32_t Sheet = 0;
        Vec2 At, Pixels;
        Vec2 Size;
        Vec2 Pivot{0.5f, 0.5f};
        Borders Slices;
        FIELDS(Name, Sheet, At, Pixels, Size, Pivot, Slices)
    };
    std::vector<Entry> Sprites;
    FIELDS(Sprites)
};

// Sprites that belong together, found by name. A sheet of them has a texture only as long as somebody holds one of
// its sprites.
class Atlas : public std::enable_shared_from_this<Atlas> {
public:
    // Makes the texture of a sheet, whose picture may come later.
    using SheetMaker = std::function<std::shared_ptr<const Texture>()>;
    static std::shared_ptr<const Atlas> Make(std::vector<SheetMaker> sheets, AtlasData data);

    SpriteRef Find(std::string_view name) const;  // none when there is no such sprite
    std::vector<std::string_view> Names() const;

private:
    using Sprites = std::map<std::string, Sprite, std::less<>>;
    struct Sheet {
        std::shared_ptr<const Atlas> Of;  // as long as it is used, the atlas isn't loaded anew
        Sprites All;
    };
    std::shared_ptr<const Sheet> Open(int32_t sheet) const;

    std::map<std::string, int32_t, std::less<>> _sheetOf;  // by name
    std::vector<SheetMaker> _makers;
    AtlasData _data;
    mutable std::vector<std::weak_ptr<const Sheet>> _sheets;
    mutable std::vector<std::weak_ptr<const Texture>> _textures;  // these may last longer
};

// By atlas and name: "UI/PanelPopup".
template <>
struct TypeOfField<SpriteRef> {
    static const FieldType& Get();
};
