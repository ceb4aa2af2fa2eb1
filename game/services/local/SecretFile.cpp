#include "game/services/local/SecretFile.h"

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

std::optional<Json> SecretFile::ReadJsonText() const {
    const auto text = ReadFile(_file);
    if (!text) return std::nullopt;
    auto json = Json::Parse(*text);
    if (json && json->IsObject()) return json;
    const std::string kept = _file.string() + ".damaged";
    std::error_code ignored;
    std::filesystem::rename(_file, kept, ignored);
    LogError(_file.string() + " can't be read; it is kept as " + kept);
    return std::nullopt;
}

void SecretFile::WriteText(const std::string& text) const {
    // The folder is closed first: the file is never open to others, not for a moment.
    std::filesystem::create_directories(_file.parent_path());
    std::filesystem::permissions(_file.parent_path(), std::filesystem::perms::owner_all);
    ReplaceFile(_file, text);
}
