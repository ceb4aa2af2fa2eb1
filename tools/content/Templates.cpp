#include "tools/content/Templates.h"

#include "engine/graphics/Sprite.h"
#include "engine/platform/Files.h"
#include "engine/scene/TemplateReader.h"

Templates::Templates(std::map<std::string, std::shared_ptr<const Atlas>> atlases, std::set<std::string> others)
    : _atlases(std::move(atlases)),
      _others(std::move(others)) {}

void Templates::Add(const std::filesystem::path& file) { _files[file.stem()].Path = file; }

void Templates::ReadAll(Faults& faults) {
    for (const auto& [address, file] : _files) Read(address);
    faults.insert(faults.end(), _faults.begin(), _faults.end());
}

std::shared_ptr<const Template> Templates::Read(const std::string& address) {
    const auto found = _files.find(address);
    if (found == _files.end()) return nullptr;
    File& file = found->second;
    File* const user = std::exchange(_reading, &file);
    if (user) user->Needs.insert(address);
    if (file.State == File::Reading) _faults.push_back(file.Path.string() + ": it needs itself, by way of others");
    if (file.State == File::New) {
        file.State = File::Reading;
        file.Read = ReadAsFarAsItGoes(file.Path);
        file.State = File::Done;
    }
    _reading = user;
    return file.Read;
}

// Those who use a template with a fault still find its parts, and report only what is wrong with themselves.
std::shared_ptr<const Template> Templates::ReadAsFarAsItGoes(const std::filesystem::path& file) {
    std::string fault;
    const auto json = Json::Parse(ReadFile(file).value_or(""), &fault);
    if (!json) return _faults.push_back(file.string() + ": " + fault), nullptr;
    const Template::Loader used = [this](const std::string& other) { return Read(other); };
    TemplateReader reader(file, used);
    auto root = reader.Read(*json);
    _faults.insert(_faults.end(), reader.Faults().begin(), reader.Faults().end());
    return std::make_shared<Template>(std::move(root));
}

std::shared_ptr<void> Templates::FindNamed(std::type_index type, const std::string& address, FieldReader& reader) {
    if (type == typeid(Template) && _files.contains(address))
        return std::const_pointer_cast<Template>(Read(address));
    const auto atlas = _atlases.find(address);
    const bool isAtlas = type == typeid(Atlas) && atlas != _atlases.end();
    if (!isAtlas && !_others.contains(address)) {
        reader.Fault("there is no asset '" + address + "'");
        return nullptr;
    }
    if (_reading) _reading->Needs.insert(address);
    if (!isAtlas) return nullptr;
    return std::const_pointer_cast<Atlas>(atlas->second);
}
