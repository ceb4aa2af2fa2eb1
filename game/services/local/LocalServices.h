#pragma once

#include <filesystem>
#include <map>

#include "game/services/Providers.h"
#include "game/services/local/IServiceWindow.h"

class Device;

// There is nothing to start, and nobody listens to events.
class LocalSdks : public ISdks {
public:
    Task<bool> StartAsync(eSdk) override { co_return true; }
};
class LocalEvents : public IEvents {
public:
    void Send(eEventsTo, const std::string&, const Json&) override {}
    void SetUserId(eEventsTo, const std::string&) override {}
    void SetUserProperty(const std::string&, const std::string&) override {}
};

// The configuration of the local game server. It looks for changes now and then, as a service would tell them.
class LocalRemoteConfig : public IRemoteConfig {
public:
    explicit LocalRemoteConfig(std::string server);  // ends in "/"

    Task<bool> FetchAsync() override;
    std::optional<std::string> Get(const std::string& key) const override;

private:
    Task<> LookAsync();

    const std::string _url;
    std::map<std::string, std::string> _values;
    Scope _life;
};

// Plays a very short ad.
class LocalAds : public IAds {
public:
    explicit LocalAds(IServiceWindow& window) : _window(window) {}

    void Load() override {}
    bool IsReady() const override { return true; }
    Task<bool> ShowAsync() override;

private:
    IServiceWindow& _window;
};

// Lists what the device would ring for in a file for people: reminders.txt in the data folder.
class LocalReminders : public IReminders {
public:
    explicit LocalReminders(Device& device);

    void Schedule(Reminder reminder) override;
    void Cancel(int32_t id) override;
    void CancelAll() override;
    std::string List() const;  // a line each

private:
    void Changed();
    void Write();
    const std::filesystem::path _file;
    std::map<int32_t, Reminder> _reminders;
    ScopeSlot _writing;
};
