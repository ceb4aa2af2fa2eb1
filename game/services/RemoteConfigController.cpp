/*
 * Gets the published configuration and decides with it whether this player may go on.
 * FetchDataAsync asks the service first and the game server second; the TryGet methods read from
 * whichever counts at the moment, and the two checks build on them. A check that fails ends in
 * StayOutsideAsync, which stops the game's time and does not return, so code after it runs only
 * for players who are let in.
 */
#include "game/services/RemoteConfigController.h"

#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "game/core/IConfirmBox.h"
#include "game/core/LogCatcher.h"
#include "game/core/TimeController.h"
#include "game/data/TextTable.h"
#include "game/services/InTime.h"
#include "game/services/ServiceCommon.h"

namespace {

constexpr double LongestStart = 10;     // seconds for the services to start
constexpr double LongestFetch = 10;     // seconds; then the game server is asked
constexpr double ServerValuesLast = 5;  // seconds; then only the service counts again

constexpr const char* AOS_VERSION_KEY = "AOS_Version";
constexpr const char* IOS_VERSION_KEY = "IOS_Version";
constexpr const char* LOCK_CONTENTS_KEY = "LockContents";
constexpr const char* SERVER_STATE_KEY = "Live";

}  // namespace

RemoteConfigController::RemoteConfigController(const Settings& settings, ServiceCommon& common,
                                               IRemoteConfig& config, IConfigServer& server, TimeController& time,
                                               IConfirmBox& box, LogCatcher& log, App& app, Device& device)
    : _storePage(settings.StorePage),
      _common(common),
      _config(config),
      _server(server),
      _time(time),
      _box(box),
      _log(log),
      _app(app),
      _device(device) {
    // Runs in the scope of the controller, so a check that is still waiting does not outlive it.
    config.WhenUpdated.Subscribe([this] { _life.Start(CheckAgainAsync()); }, _life);
}

Task<bool> RemoteConfigController::FetchDataAsync() {
    co_await Until([this] { return _common.IsInitialized().Value(); }, LongestStart, _life);
    // Asked again because the wait above also ends when its time is up. A fetch that fails or
    // takes too long leads on to the game server.
    if (_common.IsInitialized() && co_await InTime(_config.FetchAsync(), false, _life, LongestFetch))
        co_return true;

    auto values = co_await _server.GetRemoteConfigAsync();
    // Looking up a missing key creates an empty entry, so a missing version and an empty one are
    // refused alike. Both platforms' versions are needed, whichever this device is.
    if (!values || (*values)[AOS_VERSION_KEY].empty() || (*values)[IOS_VERSION_KEY].empty()) co_return false;
    _serverValues = std::move(*values);
    // Starts the short period in which TryGetStringValue prefers these values to those of the
    // service.
    _serverValuesSince = _device.Seconds();
    co_return true;
}

std::optional<std::string> RemoteConfigController::TryGetStringValue(const std::string& key) const {
    // Before the game server has ever answered the map is empty, and the search falls through to
    // the service. The same happens for a key that the server did not send.
    if (_device.Seconds() <= _serverValuesSince + ServerValuesLast)
        if (const auto found = _serverValues.find(key); found != _serverValues.end()) return found->second;
    return _common.IsInitialized() ? _config.Get(key) : std::nullopt;
}

std::optional<bool> RemoteConfigController::TryGetBooleanValue(const std::string& key) const {
    const auto text = TryGetStringValue(key);
    // Text that is missing equals neither word, so it gives nothing, just as any other spelling
    // does.
    if (text == "true") return true;
    if (text == "false") return false;
    return std::nullopt;
}

std::optional<int64_t> RemoteConfigController::TryGetLongValue(const std::string& key) const {
    return ParseNumber<int64_t>(TryGetStringValue(key).value_or(""));
}

std::optional<std::vector<eContentsType>> RemoteConfigController::TryGetLockContents() const {
    const auto text = TryGetStringValue(LOCK_CONTENTS_KEY);
    if (!text) return std::nullopt;
    std::vector<eContentsType> contents;
    // Pieces that are no numbers are skipped: " 3, 5,x" gives 3 and 5.
    for (const auto piece : SplitText(*text, ","))
        if (const auto number = ParseNumber<int32_t>(piece)) contents.push_back(eContentsType(*number));
    return contents;
}

Task<bool> RemoteConfigController::AppVersionCheckAsync() {
    const bool isApple = _device.Platform == ePlatform::IOS || _device.Platform == ePlatform::Mac;
    const auto text = TryGetStringValue(isApple ? IOS_VERSION_KEY : AOS_VERSION_KEY);
    if (!text) co_return false;

    const Version published = Version::Of(*text);
    const Version own = Version::Of(_device.AppVersion);
    // A version that can't be read compares equal to a default one. If either of the two is such,
    // the player stays outside.
    const bool isReadable = published != Version() && own != Version();
    // A patch is an offer, a new minor or major version is not.
    const bool isOutdated = std::pair(own.Major, own.Minor) < std::pair(published.Major, published.Minor);
    // With 1.0.100 against 1.1.0 the pairs are (1, 0) and (1, 1), so the player is outdated. With
    // 1.2.3 against 1.2.4 they are equal, and the player gets in.
    if (!isReadable || isOutdated)
        co_await StayOutsideAsync("UI_Login_Fail_Version_Title", "UI_Login_Fail_Version_Content",
                                  [this] { _storePage.empty() ? _app.Quit() : _device.OpenLink(_storePage); });

    // Here the patch counts too: 1.2.4 is a developer's version while 1.2.3 is published.
    _isDevAccount = own > published;
    // Told in both cases, so that a later check can also take the setting back.
    _server.SetupDevAccount(_isDevAccount);
    if (_isDevAccount) _log.Initialize();
    co_return true;
}

Task<bool> RemoteConfigController::ServerLiveStateCheckAsync() {
    const auto isLive = TryGetBooleanValue(SERVER_STATE_KEY);
    if (!isLive) co_return false;
    if (!*isLive)
        co_await StayOutsideAsync("UI_Login_Fail_Downstime_Title", "UI_Login_Fail_Downstime_Content",
                                  [this] { _app.Quit(); });
    co_return true;
}

Task<> RemoteConfigController::CheckAgainAsync() {
    co_await AppVersionCheckAsync();
    // The version has to be checked first, because it decides who is a developer. Developers may
    // play while the public server is closed.
    if (!_isDevAccount) co_await ServerLiveStateCheckAsync();
}

// Until the game ends. However many checks find a reason, there is one box.
Task<> RemoteConfigController::StayOutsideAsync(const char* title, const char* content,
                                                std::function<void()> confirm) {
    Signal<> never;
    // The flag is read and set in one step. Whoever comes second waits here for good and opens no
    // further box.
    if (std::exchange(_staysOutside, true)) co_await never.Wait(_life);
    _life.Hold(_time.AddScale(0));
    // Confirming may just open the store page, and the player can come back from there, so the box
    // opens again.
    while (true) {
        co_await _box.OpenConfirm(TextTable::Get(title), TextTable::Get(content));
        confirm();
        // Lets a frame pass between two boxes, so that the loop can't spin within a single one.
        co_await NextFrame(_life);
    }
}
