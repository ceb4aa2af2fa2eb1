#include "game/services/local/SecretFile.h"

#include "engine/platform/Files.h"

bool SecretFile::ReadText(const std::function<void(const std::string& text)>& take) const {
    return ReadOwnFile(_file, [&](const std::string& text) {
        try {
            take(text);
        } catch (const BadData&) {  // it may quote a secret
            throw BadData(_file.string() + " is damaged");
        }
    });
}

void SecretFile::WriteText(const std::string& text) const {
    // The folder is closed first: the file is never open to others, not for a moment.
    std::error_code fault;
    std::filesystem::create_directories(_file.parent_path(), fault);
    if (!fault) std::filesystem::permissions(_file.parent_path(), std::filesystem::perms::owner_all, fault);
    if (fault) throw WriteError("cannot write " + _file.string() + ": " + fault.message());
    ReplaceFile(_file, text);
}
