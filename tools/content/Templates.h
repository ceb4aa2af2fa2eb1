#pragma once

#include <map>
#include <memory>
#include <set>

#include "engine/assets/AssetField.h"
#include "engine/scene/Template.h"
#include "tools/content/Source.h"

class Animation;
class Atlas;

// Reads every template as the game will, and notes what each one needs.
class Templates : public AssetFinder {
public:
    // The atlases as they were built, and the addresses of everything else that there is.
    Templates(std::map<std::string, std::shared_ptr<const Atlas>> atlases, std::set<std::string> others);

    // The keys of all texts. Without them, any key passes.
    void KnowTexts(std::set<std::string> keys) { _texts = std::move(keys); }
    void AddAnimation(const std::filesystem::path& file, std::string_view text);

    // Written in that file, or made of it.
    void Add(const std::string& address, const std::filesystem::path& file, std::string text);
    void ReadAll(Faults& faults);
    const std::set<std::string>& NeedsOf(const std::string& address) const { return _files.at(address).Needs; }

private:
    struct File {
        std::filesystem::path Path;
        std::string Text;
        std::set<std::string> Needs;
        std::shared_ptr<const Template> Read;
        enum { New, Reading, Done } State = New;
    };
    std::shared_ptr<const Template> Read(const std::string& address);
    std::shared_ptr<const Template> ReadAsFarAsItGoes(const File& file);
    void CheckParts(const SceneObject& object, const std::filesystem::path& file);
    void ReportOnce(const std::filesystem::path& file, const std::string& fault);
    std::shared_ptr<void> FindNamed(std::type_index type, const std::string& address,
                                    FieldReader& reader) override;

    std::map<std::string, std::shared_ptr<const Atlas>> _atlases;
    std::set<std::string> _others;
    std::map<std::string, std::shared_ptr<const Animation>> _animations;
    std::set<std::string> _texts, _reported;
    std::map<std::string, File> _files;
    File* _reading = nullptr;
    Faults _faults;
};
