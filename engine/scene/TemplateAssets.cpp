#include "engine/scene/TemplateAssets.h"

#include "engine/assets/Assets.h"

namespace {

Task<std::shared_ptr<const Template>> ReadTemplateAsync(AssetFile file, Scope&) {
    std::vector<std::string> faults;
    const auto used = [&](const std::string& address) {
        FieldReader reader;
        return AssetFinder::Find<const Template>(address, reader);
    };
    const std::string_view text(reinterpret_cast<const char*>(file.Bytes.data()), file.Bytes.size());
    auto read = Template::Read(file.Address, text, used, faults);
    if (!read) throw BadData(faults.front());
    co_return read;
}

}  // namespace

void TeachTemplates(Assets& assets) { assets.Teach<const Template>("template", &ReadTemplateAsync); }
