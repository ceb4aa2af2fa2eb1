#pragma once

#include <filesystem>
#include <functional>

#include "engine/base/fields/Record.h"

// A record on this device with secrets in it. Nobody but the player's own system account may read it.
class SecretFile {
public:
    explicit SecretFile(std::filesystem::path file) : _file(std::move(file)) {}

    // What can't be read, or doesn't fit, is kept beside it, and the record stays as it is.
    template <class T>
    void Read(T& record) const {
        ReadText([&](const std::string& text) { record = ParseRecord<T>(text, _file.string()); });
    }
    // Throws std::runtime_error.
    template <class T>
    void Write(const T& record) const {
        WriteText(ToJson(record).Write(true));
    }

private:
    void ReadText(const std::function<void(const std::string& text)>& take) const;
    void WriteText(const std::string& text) const;
    std::filesystem::path _file;
};
