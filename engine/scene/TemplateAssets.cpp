/*
 * Teaches the asset system to load templates by address; one is handed out after the sheets
 * gathered while reading it have arrived.
 */
#include "engine/scene/TemplateAssets.h"

#include "engine/assets/Assets.h"
#include "engine/graphics/GraphicAssets.h"

namespace {

Task<std::shared_ptr<const Template>> ReadTemplateAsync(AssetFile file, Scope& scope) {
    std::vector<std::string> faults;
    const auto used = [&](const std::string& address) {
        FieldReader reader;
        return AssetFinder::Find<const Template>(address, reader);
    };
    const auto [read, sheets] =
        WithSheets([&] { return Template::Read(file.Address, file.Text(), used, faults); });
    // Without a template there is at least one fault, so front() is valid.
    if (!read) throw BadData(faults.front());
    co_await Texture::ArriveAsync(sheets, scope);
    co_return read;
}

}  // namespace

void TeachTemplates(Assets& assets) { assets.Teach<const Template>("template", &ReadTemplateAsync); }
