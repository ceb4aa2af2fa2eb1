/*
 * Reads templates as the reader builds them, follows those they use, and collects the faults and
 * the addresses each one needs. Animations and files have to be added before ReadAll, which reads
 * each file once, however many others use it. Nested uses come back into Read, and _reading tells
 * which file is being read at that moment, so that needs go to the right one. Faults gather in the
 * object and reach the caller at the end.
 */
#include "tools/content/Templates.h"

#include "engine/animation/Animator.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/IChecked.h"
#include "engine/scene/TemplateReader.h"

Templates::Templates(std::map<std::string, std::shared_ptr<const Atlas>> atlases, std::set<std::string> others)
    : _atlases(std::move(atlases)),
      _others(std::move(others)) {}

// Kept under the bare file name, the address by which FindNamed looks it up.
void Templates::AddAnimation(const std::filesystem::path& file, std::string_view text) {
    const auto json = Json::Parse(text);
    if (!json) return;  // reported with the records
    FieldReader reader(file, FieldReader::Unknown::Fault);
    _animations[file.stem()] = Animation::Read(*json, reader);
    _faults.insert(_faults.end(), reader.Faults().begin(), reader.Faults().end());
}

void Templates::Add(const std::string& address, const std::filesystem::path& file, std::string text) {
    _files[address] = {.Path = file, .Text = std::move(text)};
}

void Templates::ReadAll(Faults& faults) {
    for (const auto& [address, file] : _files) Read(address);
    faults.insert(faults.end(), _faults.begin(), _faults.end());
}

std::shared_ptr<const Template> Templates::Read(const std::string& address) {
    const auto found = _files.find(address);
    if (found == _files.end()) return nullptr;
    File& file = found->second;
    // Together with the line that puts the user back, this works as a stack: while A reads B,
    // needs go to B, and afterwards to A again.
    File* const user = std::exchange(_reading, &file);
    if (user) user->Needs.insert(address);
    // If A uses B and B uses A, the inner call finds A still being read, reports it and returns
    // what is there so far, which ends the recursion.
    if (file.State == File::Reading) _faults.push_back(file.Path.string() + ": it needs itself, by way of others");
    if (file.State == File::New) {
        file.State = File::Reading;
        file.Read = ReadAsFarAsItGoes(file);
        file.State = File::Done;
    }
    _reading = user;
    return file.Read;
}

// Those who use a template with a fault still find its parts, and report only what is wrong with themselves.
std::shared_ptr<const Template> Templates::ReadAsFarAsItGoes(const File& file) {
    std::string fault;
    const auto json = Json::Parse(file.Text, &fault);
    if (!json) {
        _faults.push_back(file.Path.string() + ": " + fault);
        return nullptr;
    }
    const Template::Loader used = [this](const std::string& other) { return Read(other); };
    TemplateReader reader(file.Path, used);
    auto root = reader.Read(*json);
    _faults.insert(_faults.end(), reader.Faults().begin(), reader.Faults().end());
    // Has to run before the root is moved into the template.
    CheckParts(*root, file.Path);
    return std::make_shared<Template>(std::move(root));
}

// What would show only in the running game: a clip that moves nothing, a key in place of its text.
void Templates::CheckParts(const SceneObject& object, const std::filesystem::path& file) {
    object.EachComponent([&](const Component& component) {
        if (const auto* animator = dynamic_cast<const Animator*>(&component))
            for (const std::string& fault : animator->Faults()) ReportOnce(file, fault);
        if (const auto* checked = dynamic_cast<const IChecked*>(&component))
            for (const std::string& fault : checked->Faults()) ReportOnce(file, fault);
        // Any component with a string field called Key is checked, whatever its class. Comparing
        // the type first makes the cast below valid. Without any known texts this check is off.
        const FieldInfo* field = component.Kind().Class().Find("Key");
        if (_texts.empty() || !field || field->Type != &TypeOfField<std::string>::Get()) return;
        const auto& key = *static_cast<const std::string*>(field->In(dynamic_cast<const void*>(&component)));
        if (!key.empty() && !_texts.contains(key)) ReportOnce(file, "there is no text with the key '" + key + "'");
    });
    for (const SceneObject& child : object.Children()) CheckParts(child, file);
}

// A piece is read before its users, who have its faults too.
void Templates::ReportOnce(const std::filesystem::path& file, const std::string& fault) {
    // Only the fault's wording is remembered, not the file, so the same words from a second file
    // are dropped.
    if (_reported.insert(fault).second) _faults.push_back(file.string() + ": " + fault);
}

// Templates go through Read, which notes the need itself. Other known addresses are noted here,
// even when there is nothing to hand back and the result is null without a fault.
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
    if (type == typeid(Animation) && _animations.contains(address))
        return std::const_pointer_cast<Animation>(_animations[address]);
    if (!isAtlas) return nullptr;
    return std::const_pointer_cast<Atlas>(atlas->second);
}
