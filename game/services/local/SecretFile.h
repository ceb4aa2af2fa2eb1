#pragma once

#include <filesystem>
#include <functional>

#include "engine/base/fields/Record.h"

// A record on this device with secrets in it. Nobody but the player's own system account may read it.
class SecretFile {
public:
    explicit SecretFile(std::filesystem::path file) : _file(std::move(file)) {}

    // False when it can't be read, or doesn't fit: the record stays as it is, and the file until another is
    // written, and then beside that.
    template <class T>
    bool Read(T& record) const {
        return ReadText([&](const std::string& text) { record = ParseRecord<T>(text, _file.string()); });
    }
    // Throws std::runtime_error.
    template <class T>
    void Write(const T& record) const {
        WriteText(ToJson(record).Write(true));
    }

private:
    bool ReadText(const std::function<void(const std::string& text)>& take) const;
    void WriteText(const std::string& text) const;
    std::filesystem::path _file;
};
