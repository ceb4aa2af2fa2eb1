/*
 * Keeps typed values by key in memory and mirrors them as a whole to one JSON file. The
 * constructor loads that file. Later a change marks the store as changed and sets one delayed
 * write going, and the app's pause and quit signals write without that delay. The file tells whole
 * numbers and floats apart only by their spelling, so ToJson and Read have to agree on it.
 */
#include "engine/platform/SettingsStore.h"

#include <charconv>
#include <cmath>

#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/fields/Bytes.h"
#include "engine/base/fields/Json.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"

// Numbers with a point are floats, those without are whole.
namespace {

constexpr double WriteDelay = 1;

Json ToJson(int32_t value) { return {Json::Kind::Number, std::to_string(value)}; }
Json ToJson(const std::string& value) { return {Json::Kind::Text, value}; }
Json ToJson(float value) {
    char digits[32];
    // Without a precision to_chars gives the shortest digits that read back as the same float, and
    // 32 characters hold them.
    std::string text(digits, std::to_chars(digits, std::end(digits), value).ptr);
    // 2.0f comes out as "2", which Read would take for an int32_t, and the float Get would then
    // give its fallback. So it is written as "2.0".
    if (text.find_first_of(".e") == std::string::npos) text += ".0";
    return {Json::Kind::Number, text};
}

}  // namespace

SettingsStore::SettingsStore(std::filesystem::path file, App& app) : _file(std::move(file)), _app(&app) {
    ReadOwnFile(_file, [this](const std::string& text) { Read(text); });
    app.WhenPaused.Subscribe([this] { Write(); }, _life);
    app.WhenQuits.Subscribe([this] { Write(); }, _life);
}

void SettingsStore::Read(const std::string& text) {
    std::string fault = "there are no named values in it";
    const auto json = Json::Parse(text, &fault);
    if (!json || !json->IsObject()) throw BadData("the saved settings are damaged: " + fault);
    // Filled aside and moved in at the end, so that a throw at a bad member leaves _values as it
    // was.
    std::map<std::string, Value> values;
    for (const Json& member : json->Items()) {
        if (member.Type() == Json::Kind::Text)
            values[member.Name()] = member.Text();
        else if (const auto whole = ParseNumber<int32_t>(member.Text()))
            values[member.Name()] = *whole;
        else if (const auto number = ParseNumber<float>(member.Text()))
            values[member.Name()] = *number;
        else
            throw BadData("the saved setting " + member.Name() + " has no value");
    }
    _values = std::move(values);
}

void SettingsStore::Set(const std::string& key, float value) {
    // JSON has no spelling for infinity or NaN. A NaN would also never equal the value already
    // kept, so Change would see a change each time.
    if (std::isfinite(value))
        Change(key, value);
    else
        LogError("the setting " + key + " is not a number and was not changed");
}

void SettingsStore::Change(const std::string& key, Value value) {
    const auto found = _values.find(key);
    // The comparison includes the kind: a float 1.0 in place of an int32_t 1 is a change.
    if (found != _values.end() && found->second == value) return;
    _values[key] = std::move(value);
    WriteSoon();
}

void SettingsStore::Delete(const std::string& key) {
    if (_values.erase(key)) WriteSoon();
}

void SettingsStore::DeleteAll() {
    _values.clear();
    WriteSoon();
}

void SettingsStore::WriteSoon() {
    // A store without an app never sets _changed, so Write, also the one in the destructor, does
    // nothing for it.
    if (!_app) return;
    _changed = true;
    // While _waits is true a timer is already running, so ten changes within a second share one
    // write, and later ones don't put it off.
    if (_app->Paused() || _app->Quits())
        Write();  // there may be no later
    else if (!std::exchange(_waits, true))
        After(
            WriteDelay, Clock::Real,
            [this] {
                _waits = false;
                Write();
            },
            _life);
}

void SettingsStore::Write() {
    if (!_changed) return;
    Json all(Json::Kind::Object);
    for (const auto& [key, value] : _values)
        all.Add(key, std::visit([](const auto& plain) { return ToJson(plain); }, value));
    // The destructor calls this too, and an exception that left it there would end the program.
    try {
        ReplaceFile(_file, all.Write(true));
        _changed = false;  // else the next change, the pause and the end try again
    } catch (const std::exception& error) {
        LogError(error.what());
    }
}
