#pragma once

#include <map>

#include "game/data/ContentsType.h"
#include "game/services/Providers.h"

class App;
class Device;
class IConfirmBox;
class LogCatcher;
class ServiceCommon;
class TimeController;

// By key, as text.
using ConfigValues = std::map<std::string, std::string>;

// The game server, as far as it has to do with versions.
class IConfigServer {
public:
    virtual ~IConfigServer() = default;
    virtual void SetupDevAccount(bool isDeveloper) = 0;  // whether requests go to the developers' one
    // Its own copy of the configuration, for when the service does not answer.
    virtual Task<std::optional<ConfigValues>> GetRemoteConfigAsync() = 0;
};

// Knows the published version and whether the game server is open, and keeps out whoever may not play.
class RemoteConfigController {
public:
    struct Settings {
        std::string StorePage;  // where a newer version is to be had
    };
    RemoteConfigController(const Settings& settings, ServiceCommon& common, IRemoteConfig& config,
                           IConfigServer& server, TimeController& time, IConfirmBox& box, LogCatcher& log,
                           App& app, Device& device);

    // This version is newer than the published one: it plays on the developers' server.
    bool IsDevAccount() const { return _isDevAccount; }

    // False when neither the service nor the game server tells.
    Task<bool> FetchDataAsync();

    // The two checks of every start. False when nothing is known. Who has to stay outside is told so, and the
    // check does not come back. They run again when the configuration changes during play.
    Task<bool> AppVersionCheckAsync();
    Task<bool> ServerLiveStateCheckAsync();

    std::optional<std::string> TryGetStringValue(const std::string& key) const;
    std::optional<bool> TryGetBooleanValue(const std::string& key) const;
    std::optional<int64_t> TryGetLongValue(const std::string& key) const;
    // What the operators have listed. The game's own locks don't look at it: they follow the account.
    std::optional<std::vector<eContentsType>> TryGetLockContents() const;

private:
    Task<> CheckAgainAsync();
    Task<> StayOutsideAsync(const char* title, const char* content, std::function<void()> confirm);

    const std::string _storePage;
    ServiceCommon& _common;
    IRemoteConfig& _config;
    IConfigServer& _server;
    TimeController& _time;
    IConfirmBox& _box;
    LogCatcher& _log;
    App& _app;
    Device& _device;
    ConfigValues _serverValues;
    double _serverValuesSince = 0;
    bool _isDevAccount = false, _staysOutside = false;
    Scope _life;
};
