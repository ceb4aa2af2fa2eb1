#include <algorithm>
#include <cctype>
#include <cstdio>
#include <ctime>

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <SDL2/SDL.h>

#include "engine/base/Log.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"

namespace {

constexpr size_t IdLength = 32;

// A desktop has no number of its own that we may use: the first start draws one. So does the next one after the
// file was damaged, as no server would understand the rest of it.
std::string ReadOrMakeId(const std::filesystem::path& file) {
    std::string id;
    ReadOwnFile(file, [&id](const std::string& text) { id = text; });
    const auto isDigit = [](char it) { return std::isxdigit(static_cast<unsigned char>(it)) != 0; };
    if (id.size() == IdLength && std::ranges::all_of(id, isDigit)) return id;
    id = Sha256::Of(SecureRandomBytes(32)).substr(0, IdLength);
    try {
        ReplaceFile(file, id);
    } catch (const std::exception& error) {
        LogError(std::string("this device will look new at the next start: ") + error.what());
    }
    return id;
}

std::string SystemLanguage() {
    SDL_Locale* locales = SDL_GetPreferredLocales();
    std::string language = locales && locales->language ? locales->language : "en";
    if (locales && locales->country) language += std::string("_") + locales->country;
    SDL_free(locales);
    return language;
}

ePlatform SystemPlatform() {
    const std::string name = SDL_GetPlatform();
    return name == "Windows" ? ePlatform::Windows : name == "Mac OS X" ? ePlatform::Mac : ePlatform::Linux;
}

// The build puts the content beside the folder of the program.
std::filesystem::path FindPackage() {
    char* path = SDL_GetBasePath();
    const std::filesystem::path folder = path ? path : ".";
    SDL_free(path);
    return folder / "../content/package";
}

std::filesystem::path UsualFolder() {
    char* path = SDL_GetPrefPath("", "galvorne");
    std::filesystem::path folder = path ? path : ".galvorne";
    SDL_free(path);
    return folder;
}

class Desktop final : public Device {
public:
    explicit Desktop(const std::filesystem::path& folder) {
        PackageFolder = FindPackage();
        DataFolder = folder;
        CacheFolder = folder / "cache";
        Id = ReadOrMakeId(folder / "device");
        AppVersion = APP_VERSION;
        Platform = SystemPlatform();
        Language = SystemLanguage();
#ifndef NDEBUG
        DeveloperRun = true;
#endif
    }

    double Seconds() const override {
        timespec time{};
#ifdef CLOCK_BOOTTIME
        clock_gettime(CLOCK_BOOTTIME, &time);
#else
        clock_gettime(CLOCK_MONOTONIC, &time);  // there it counts sleep as well
#endif
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    }
    void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
    void OpenLink(const std::string& url) override {
        if (SDL_OpenURL(url.c_str()) != 0) LogWarning("cannot open " + url + ": " + SDL_GetError());
    }
    // Desktops have no toasts.
    void ShowToast(const std::string& text, eToast) override { Log("toast: " + text); }
};

}  // namespace

std::unique_ptr<Device> Device::Make(const std::filesystem::path& folder) {
#ifdef __GLIBC__
    // Or the C library would keep the memory of pictures that were let go.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
#endif
    return std::make_unique<Desktop>(folder.empty() ? UsualFolder() : folder);
}
