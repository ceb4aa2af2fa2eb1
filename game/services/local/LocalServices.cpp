/*
 * Stands in for a phone's remote configuration, ads and reminders with what is at hand: the local
 * game server, a question window and a text file. The configuration is fetched on request and
 * again on a timer, and listeners are told only when its values differ from earlier ones.
 * Reminders live in memory, and each change leads to a delayed rewrite of the whole file.
 */
#include "game/services/local/LocalServices.h"

#include "engine/base/Log.h"
#include "engine/base/fields/Record.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Http.h"
#include "game/services/local/LocalText.h"

namespace {

constexpr double LookEvery = 60;  // seconds
constexpr int AdSeconds = 5;

// As the game server writes it: an envelope around the text of the reply.
struct Envelope {
    std::string param1;
    FIELDS(param1)
};
struct Config {
    std::string AOSVersion, IOSVersion;
    bool Live = false;
    FIELDS(AOSVersion, IOSVersion, Live)
};

}  // namespace

LocalRemoteConfig::LocalRemoteConfig(std::string server) : _url(std::move(server) + "api/Remote/GetRemoteConfig") {
    // Each look is started in the scope of this object, as is the timer itself.
    Every(LookEvery, Clock::Real, [this](int) { _life.Start(LookAsync()); }, _life);
}

// Replaces the values only after the reply has passed each test; on false the former ones still
// hold.
Task<bool> LocalRemoteConfig::FetchAsync() {
    const HttpReply reply = co_await SendAsync({.Url = _url, .Limit = 5}, _life);
    if (reply.Outcome != eHttp::Delivered) co_return false;
    Config config;
    try {
        constexpr auto ignore = FieldReader::Unknown::Ignore;
        // Parsed twice: the body gives the envelope, and its text gives the configuration. Fields
        // unknown here are skipped, so the server may send more.
        config = ParseRecord<Config>(ParseRecord<Envelope>(reply.Body, _url, ignore).param1, _url, ignore);
    } catch (const BadData&) {
        co_return false;
    }
    // An error, or the answer to something else. No version would count as a newer one, and close the game.
    if (config.AOSVersion.empty() || config.IOSVersion.empty()) co_return false;
    _values = {{"AOS_Version", config.AOSVersion},
               {"IOS_Version", config.IOSVersion},
               {"Live", config.Live ? "true" : "false"}};
    co_return true;
}

Task<> LocalRemoteConfig::LookAsync() {
    // Copied first, because fetching overwrites the values. An empty copy means that nothing was
    // known yet, so the first success is no update.
    const auto before = _values;
    if (co_await FetchAsync() && !before.empty() && _values != before) WhenUpdated.Execute();
}

std::optional<std::string> LocalRemoteConfig::Get(const std::string& key) const {
    const auto found = _values.find(key);
    return found == _values.end() ? std::nullopt : std::optional(found->second);
}

Task<bool> LocalAds::ShowAsync() {
    static constexpr LocalText title{"Advertisement", "広告", "광고", "廣告"};
    static constexpr LocalText text{"The academy bakery.\nNobody leaves a cookie behind!",
                                    "学園ベーカリー\nクッキーは誰も残しません！",
                                    "학원 빵집\n쿠키를 남기는 사람은 없어요!", "學園烘焙坊\n沒有人會剩下餅乾！"};
    static constexpr LocalText take{"Get reward", "報酬を受け取る", "보상 받기", "領取獎勵"};
    static constexpr LocalText skip{"Skip", "スキップ", "건너뛰기", "跳過"};
    // True when the reward is taken, which the window allows after the seconds given; false when
    // skipped.
    return _window.AskAsync({title.Get(), text.Get(), take.Get(), skip.Get(), AdSeconds});
}

LocalReminders::LocalReminders(Device& device) : _file(device.DataFolder / "reminders.txt") {}

void LocalReminders::Schedule(Reminder reminder) {
    // A reminder with an id already in use replaces the earlier one.
    _reminders[reminder.Id] = std::move(reminder);
    Changed();
}
void LocalReminders::Cancel(int32_t id) {
    if (_reminders.erase(id)) Changed();
}
void LocalReminders::CancelAll() {
    _reminders.clear();
    Changed();
}

// They change by the dozen: once a frame is enough.
void LocalReminders::Changed() {
    // A write is already waiting, and it lists the reminders only when it runs. Cancelling all and
    // scheduling twelve in one go thus writes once, with the final twelve.
    if (_writing.Active()) return;
    After(0, Clock::Real, [this] { Write(); }, _writing.Renew());
}

// Sorted by id, as the map is, and not by time.
std::string LocalReminders::List() const {
    std::string lines;
    for (const auto& [id, it] : _reminders)
        lines += it.Time.Text("yyyy-MM-dd HH:mm") + "  " + it.Title + ": " + it.Text + "\n";
    return lines;
}

void LocalReminders::Write() {
    // Ended first, so that the next change can plan a write again even if this one fails.
    _writing.End();
    try {
        ReplaceFile(_file, List());
    } catch (const std::runtime_error& error) {
        // A failed write costs only the file: the reminders stay in memory, and the next change
        // writes them all.
        LogWarning(error.what());
    }
}
