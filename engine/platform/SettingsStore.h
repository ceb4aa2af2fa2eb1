#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <variant>

#include "engine/base/Scope.h"

class App;

// What the device keeps between starts, by key. It is written a second after a change, when the app pauses and
// when it quits, always as a whole, so that no crash leaves half a file.
class SettingsStore {
public:
    SettingsStore(std::filesystem::path file, App& app);
    SettingsStore() = default;  // is kept nowhere and needs no frames
    ~SettingsStore() { Write(); }

    bool Has(const std::string& key) const { return _values.contains(key); }

    // The given value when there is none of this kind.
    int32_t Get(const std::string& key, int32_t otherwise) const { return Find(key, otherwise); }
    float Get(const std::string& key, float otherwise) const { return Find(key, otherwise); }
    std::string Get(const std::string& key, const std::string& otherwise) const { return Find(key, otherwise); }

    void Set(const std::string& key, int32_t value) { Change(key, value); }
    void Set(const std::string& key, float value);
    void Set(const std::string& key, const std::string& value) { Change(key, value); }

    void Delete(const std::string& key);
    void DeleteAll();

    // Now, when something has changed.
    void Write();

private:
    using Value = std::variant<int32_t, float, std::string>;

    template <class T>
    T Find(const std::string& key, const T& otherwise) const {
        const auto found = _values.find(key);
        const T* value = found == _values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }
    void Change(const std::string& key, Value value);
    void WriteSoon();
    void Read(const std::string& text);

    std::filesystem::path _file;
    App* _app = nullptr;
    std::map<std::string, Value> _values;
    bool _changed = false, _waits = false;
    Scope _life;
};
