#pragma once

#include "engine/graphics/Sprite.h"

class Assets;
namespace detail {
inline std::vector<std::shared_ptr<const Texture>>* SheetsNamed = nullptr;  // by what is being read
}

// Lets the asset system load atlases (const Atlas) and fonts (Font) by address.
void TeachGraphicAssets(Assets& assets, eUnpack pictures = eUnpack::BeforeDrawn);

// Nothing when there is no such sprite. It can be drawn at once, and so can all of its sheet while it is held.
Task<SpriteRef> LoadSpriteAsync(Assets& assets, std::string atlas, std::string sprite, Scope& scope);

// Whatever is read from a file may name sprites. Who gives it on waits for their pictures first:
//
//     const auto [it, sheets] = WithSheets([&] { return Template::Read(...); });
//     co_await Texture::ArriveAsync(sheets, scope);
using Sheets = std::vector<std::shared_ptr<const Texture>>;
template <class Read>
auto WithSheets(Read read) {
    Sheets sheets, *const outer = std::exchange(detail::SheetsNamed, &sheets);
    const Guard back([outer] { detail::SheetsNamed = outer; });
    auto result = read();
    return std::pair(std::move(result), std::move(sheets));
}
