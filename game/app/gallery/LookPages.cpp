/*
 * Builds two pages from what the assets hold: a tile for each colour and spacing of the style
 * file, and one for each icon of the "UI" atlas with a known beginning. Both make their tiles with
 * AddTile, so a new colour or icon appears without a change here.
 */
#include "game/app/gallery/LookPages.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UIImage.h"

// From the file itself: the page shows what there is.
Task<> ShowLookAsync(SceneObject& page, Scope& scope) {
    const auto file = co_await Service<Assets>().LoadAsync<const AssetFile>("style", scope);
    const Json style = Json::Parse(file->Text()).value();
    // Only the names are read from here; the tint comes from FindColor, which has to know each of
    // them.
    for (const Json& color : style.Find("Colors")->Items())
        PartOf<UIImage>(AddTile(page, "Color", color.Name()), "ImageColor").Tint = *FindColor(color.Name());
    for (const Json& spacing : style.Find("Spacing")->Items()) {
        const SceneObject& tile = AddTile(page, "Spacing", Format("{0} {1}", spacing.Name(), spacing.Write()));
        // The written number serves as caption and is read back as the distance; text that is no
        // number makes stof throw.
        PartOf<RowLayout>(tile, "Stage").Spacing = std::stof(spacing.Write());
    }
}

Task<> ShowIconsAsync(SceneObject& page, Scope& scope) {
    const auto atlas = co_await Service<Assets>().LoadAsync<const Atlas>("UI", scope);
    // Going through the atlas once per family keeps the families together. "IconGift" is found
    // under "Icon" and captioned "Gift"; names with none of these beginnings are left out.
    for (const std::string_view family : {"Icon", "Menu", "Element", "Attack", "Glyph"})
        for (const std::string_view name : atlas->Names()) {
            if (!name.starts_with(family)) continue;
            const SceneObject& tile =
                AddTile(page, family == "Glyph" ? "Glyph" : "Icon", name.substr(family.size()));
            PartOf<UIImage>(tile, "ImageIcon").Sprite = atlas->Find(name);
        }
}
