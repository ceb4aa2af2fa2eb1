#pragma once

#include <filesystem>

#include "engine/base/fields/Fields.h"

// A record on this device with secrets in it. Nobody but the player's own system account may read it.
class SecretFile {
public:
    explicit SecretFile(std::filesystem::path file) : _file(std::move(file)) {}

    // What can't be read is kept beside it, and the record stays as it is.
    template <class T>
    void Read(T& record) const {
        if (const auto json = ReadJsonText()) {
            FieldReader reader(_file.string());
            ReadJson(record, *json, reader);
        }
    }
    // Throws std::runtime_error.
    template <class T>
    void Write(const T& record) const {
        WriteText(ToJson(record).Write(true));
    }

private:
    std::optional<Json> ReadJsonText() const;
    void WriteText(const std::string& text) const;
    std::filesystem::path _file;
};
