#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/base/Dates.h"
#include "engine/base/fields/Enum.h"

ENUM(ePlatform, int32_t, Android, IOS, Mac, Windows, Linux)

enum class eToast { Short, Long };

// What the game asks the device for, beside a picture and a touch. Every kind of device has a file of its own that
// makes one; tests change what it says, or derive from it.
class Device {
public:
    // With a folder of its own, a desktop looks like another device.
    static std::unique_ptr<Device> Make(const std::filesystem::path& folder = {});
    virtual ~Device() = default;

    std::string Id;  // the same at every start. Never write it to a log
    std::string AppVersion;
    ePlatform Platform = ePlatform::Linux;
    std::string Language;  // of the system, as "ko" or "zh_TW"
    bool DeveloperRun = false;
    std::filesystem::path PackageFolder;  // what came with the program
    std::filesystem::path DataFolder;     // what must last
    std::filesystem::path CacheFolder;    // what can be fetched again

    // Seconds since the device started, its sleep included: for server time, deadlines, the length of a pause.
    virtual double Seconds() const = 0;
    // Its calendar, which the player can set: only for what is shown, never for what is granted.
    virtual DateTime UtcNow() const { return DateTime::UtcNow(); }

    virtual void SetClipboard(const std::string& text) = 0;
    virtual void OpenLink(const std::string& url) = 0;
    virtual void ShowToast(const std::string& text, eToast length) = 0;
};
