/*
 * Runs one start of the game within a tour: it builds the engine on a simulated phone, teaches the
 * script player its steps, and then plays frame by frame until the script ends or asks for a
 * restart. TourState belongs to the caller and carries clock, line, device, screen and locale to
 * the next start, so a step writes there what has to last. Time moves through Pass alone, which
 * lets other threads finish, moves the clock that the phone reads, and informs the server. Steps
 * change the server's behaviour with switches sent as JSON.
 */
#include "tools/tour/GameTour.h"

#include <set>
#include <thread>

#include "engine/base/Listed.h"
#include "engine/base/Text.h"
#include "engine/platform/Files.h"
#include "engine/platform/Http.h"
#include "engine/platform/Worker.h"
#include "game/core/OptionController.h"
#include "game/services/AuthService.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/guide/UIGuideModel.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/popups/UIChangeTitleModel.h"
#include "game/ui/screens/login/UILoginModel.h"
#include "game/ui/screens/talk/UITalk2Model.h"
#include "game/ui/screens/talk/UITalkModel.h"
#include "server/TestSwitches.h"
#include "tools/tour/BattleSteps.h"
#include "tools/tour/Evening.h"
#include "tools/tour/Monkey.h"
#include "tools/tour/ServerProcess.h"

// A desktop whose clock is the tour's. What the game hands to it goes no further.
class TourDevice final : public Device {
public:
    // Copies the desktop's device and overrides what a tour controls. _now refers to the state's
    // clock and so moves with it, while _started is a copy that stays at the time of this start.
    TourDevice(const std::filesystem::path& folder, const TourState& state)
        : Device(*Device::Make(folder)),
          _now(state.Now),
          _started(state.Now) {
        Language = state.Locale.data();
    }

    // Counts from the start of this device, so a restart begins at 0 again, whatever the date.
    double Seconds() const override { return double(_now - _started) / OneSecond; }
    DateTime UtcNow() const override { return _now; }
    void SetClipboard(const std::string& text) override { Handed["clipboard"] = text; }
    void OpenLink(const std::string& url) override { Handed["link"] = url; }
    void ShowToast(const std::string& text, eToast) override { Handed["toast"] = text; }

    // The keys are there from the beginning because the device step takes them as the list of
    // valid names.
    std::map<std::string, std::string> Handed{{"clipboard", ""}, {"link", ""}, {"toast", ""}};  // last of each

private:
    const DateTime& _now;
    const DateTime _started;
};

namespace {

// Also the size of the window: the screen step changes the size within it, never beyond.
constexpr Vec2 LargestScreen{1280, 1760};

[[noreturn]] void NoSuch(const std::string& word, const std::string& known) {
    throw std::runtime_error("there is no '" + word + "'; there are: " + known);
}

template <NamedEnum T>
T Named(const std::string& word) {
    if (const auto value = EnumFromName<T>(word)) return *value;
    // The error lists all valid names, so a typing mistake in a script can be mended from the
    // message.
    NoSuch(word, Listed(EnumOf<T>().Entries(), [](const auto& it) { return it.Name; }));
}

ScreenId ScreenOf(const std::string& word) {
    const std::vector<ScreenId> screens = Service<UIController>().Screens();
    const auto screen = std::ranges::find(screens, word, &ScreenId::Name);
    if (screen == screens.end()) NoSuch(word, Listed(screens, &ScreenId::Name));
    return *screen;
}

// "90", "90s", "5m", "2h" or "1d".
double SecondsOf(const std::string& word) {
    // "5m" becomes 5 times 60, which is 300. "90s" matches none of the three letters and goes to
    // NumberOf as it is.
    for (const auto [unit, length] : {std::pair('m', OneMinute), std::pair('h', OneHour), std::pair('d', OneDay)})
        if (word.ends_with(unit)) return NumberOf(word.substr(0, word.size() - 1)) * double(length / OneSecond);
    return NumberOf(word);
}

// Until the game's clock shows "23:59" or "23:59:50" the next time.
double SecondsUntil(const std::string& word, DateTime now) {
    int64_t time = 0, unit = OneHour;
    // unit goes from an hour to a minute to a second, so "23:59" adds up to 86340 seconds and a
    // third part is optional.
    for (const std::string_view part : SplitText(word, ":"))
        time += int64_t(NumberOf(std::string(part))) * std::exchange(unit, unit / 60);
    const DateTime clock = now.ToGameClock();
    // At 23:00, "23:59" gives 3540 s and "00:00" gives 3600 s. The added day keeps the difference
    // positive when the time has already passed today, and the remainder keeps it below a day. The
    // very same time gives 0.
    return double((clock.Date() + time + OneDay - clock) % OneDay) / OneSecond;
}

std::filesystem::path DeviceFolder(const std::filesystem::path& world, int device) {
    // The first device has no number: device, then device2, device3.
    return world / (device == 1 ? "device" : Format("device{0}", device));
}

// No link leads to these screens, only buttons of others.
void LetScreensBeOpened(LobbyNavigation& navigation, UIController& ui, Scope& life) {
    // This dialogue runs on its own in life and true is returned at once, before its view is
    // there. OpenAsync below therefore waits for the view by itself.
    navigation.OpenWith("UITalk2", [&life](ContentLink scene) -> Task<bool> {
        life.Start(UITalk2Model::OpenAsync(scene.Place.value_or(0), life));
        co_return true;
    });
    navigation.OpenWith("UITalk", [&ui](ContentLink talk) -> Task<bool> {
        co_return ui.Open<UITalkModel>(talk.Place.value_or(0)) != nullptr;
    });
    navigation.OpenWith("UITalkHalf", [&ui](ContentLink talk) -> Task<bool> {
        co_return ui.Open<UITalkHalfModel>(talk.Place.value_or(0)) != nullptr;
    });
    navigation.OpenWith("UIChangeTitle", [&ui](ContentLink hero) -> Task<bool> {
        co_return ui.Open<UIChangeTitleModel>(hero.Place.value_or(0)) != nullptr;
    });
    navigation.OpenWith("UIRanking", [&ui](ContentLink stage) -> Task<bool> {
        // Fetching comes first and its outcome isn't returned, so the next line asks whether the
        // screen is open.
        co_await Service<UIRankingModel>().FetchAndOpenAsync(*ui.AllEvents().back(), stage.Place.value_or(0));
        co_return ui.IsOpen("UIRanking");
    });
    navigation.OpenWith("UIRanking2", [&ui](ContentLink) -> Task<bool> {
        co_await Service<UIRanking2Model>().FetchAndOpenAsync(*ui.AllEvents().back());
        co_return ui.IsOpen("UIRanking2");
    });
}

// What the server tells about itself and the published version.
struct Published {
    // One value fills both: IOSVersion takes its default from AOSVersion, which must therefore be
    // declared first.
    std::string AOSVersion, IOSVersion = AOSVersion;
    bool Live = true;
    FIELDS(AOSVersion, IOSVersion, Live)
};

bool IsOfGallery(const std::string& tour) {
    // The script's own text decides, before the game is built. A script that can't be read counts
    // as empty and so as none of the gallery.
    return ReadFile("tours/" + tour + ".txt").value_or("").contains("wait GalleryKit");
}

}  // namespace

GameTour::GameTour(const std::string& name, const std::filesystem::path& folder, const ServerProcess& server,
                   TourState& state, Window::Show show)
    : _folder(folder),
      _server(server),
      _state(state),
      _settings{.Server = server.Address(), .StorePage = "https://example.com/store", .Seed = 1},
      _engine({.Show = show, .Content = _settings.Content(), .Size = LargestScreen},
              std::make_unique<TourDevice>(DeviceFolder(folder, state.Device), state)),
      _game(_engine, _settings, IsOfGallery(name)),
      _player(_engine.App, _engine.Fingers, "tours/" + name + ".txt",
              std::filesystem::path(folder).replace_extension()) {
    // The number is the least count of words a step needs. The steps read words[0] or words[1] on
    // the strength of it and check only for optional ones.
    const auto teach = [this](const char* usage, size_t least, Task<> (GameTour::*play)(Words)) {
        _player.Teach({usage, least, std::bind_front(play, this)});
    };
    teach("language English|Korean|Japanese|ChineseTraditional", 1, &GameTour::LanguageAsync);
    teach("locale ja_JP, of the device at its next start", 1, &GameTour::LocaleAsync);
    teach("screen WIDTH HEIGHT, in pixels", 2, &GameTour::ScreenAsync);
    teach("device link|clipboard|toast \"TEXT\"", 2, &GameTour::DeviceAsync);
    teach(
        "server well|down|breaking|slow|stalling SHARE|refusing [ERROR]|cutting|damaging|holding|maintenance|version VERSION",
        1, &GameTour::ServerAsync);
    teach(
        "account [stages N] [tutorials] [rank N] [ban N] [buys ROW] [born yyyyMMdd] [oriented N] [deeds N] [gives INDEX:COUNT[:VALUE]...]",
        1, &GameTour::AccountAsync);
    teach("mail \"TEXT\" 90s|5m|2h|1d [INDEX:COUNT[:VALUE]...]", 2, &GameTour::MailAsync);
    teach("newdevice", 0, &GameTour::NewDeviceAsync);
    teach("purge", 0, &GameTour::PurgeAsync);
    teach("lobby", 0, &GameTour::LobbyAsync);
    teach("greeted", 0, &GameTour::GreetedAsync);
    teach("guided", 0, &GameTour::GuidedAsync);
    teach("listen LINES", 1, &GameTour::ListenAsync);
    teach("open SCREEN [PLACE]", 1, &GameTour::OpenAsync);
    teach("links", 0, &GameTour::LinksAsync);
    teach("loading SECONDS", 1, &GameTour::LoadingAsync);
    teach("clock 90s|5m|2h|1d, or clock 23:59:50", 1, &GameTour::ClockAsync);
    teach("away 90s|5m|2h|1d", 1, &GameTour::AwayAsync);

    TeachBattleSteps(_player);
    TeachEvening(_player);
    TeachMonkey(_player, _engine.App, state.MonkeySteps);
    LetScreensBeOpened(Service<LobbyNavigation>(), Service<UIController>(), _life);
    // Views are named after their screens: UILobby gives UILobbyView.
    for (const ScreenId screen : Service<UIController>().Screens()) _player.Know(screen.Name() + "View");
    KeepGreetingAway();
    // A restart of the monkey's own is none of the tour.
    if (!state.MonkeySteps) state.IsGreeted = state.IsGuided = false;
    // Without its scripts no tutorial interrupts the tour. The guided step puts them back.
    if (!state.IsGuided) Service<TutorialController>().Scripts.clear();
    // Set again at each start, as the size chosen by the screen step lives in the state and not in
    // the engine.
    _engine.App.ScreenSize = state.Screen;
    // Reads the state at each call, so a later loading step takes effect at once. Only views and
    // addresses that begin with Illust_ are slowed; everything else takes 0 seconds.
    _engine.Assets.SlowedBy = [&state](const std::string& address) {
        return address.contains("View") || address.starts_with("Illust_") ? state.LoadingSeconds : 0;
    };
}

GameTour::~GameTour() = default;

// The cast holds because the constructor gives the engine a TourDevice and no other.
TourDevice& GameTour::Phone() const { return static_cast<TourDevice&>(*_engine.Device); }

void GameTour::LookAt(SlowDevice device) {
    Texture::SlowedBy = device.SecondsOfSheet;
    _state.LoadingSeconds = device.SecondsOfView;
    // Faults found by the checks become complaints of the script player.
    const auto complain = [this](const std::string& fault) { _player.Complain(fault); };
    // At an alpha of exactly 1 the transition hides everything; at 0.99 the screens behind it
    // already count as seen.
    const auto isCovered = [] { return Service<UITransitionModel>().Alpha == 1; };
    // What takes more than a second is shown as it is.
    if (device.IsUsual()) _firstFrames.emplace(_engine.Fingers, _engine.App.Input, isCovered, complain);
    // Taps are watched on slow devices too, unlike the first frames.
    _wrongTaps.emplace(_engine.Fingers, complain);
}

void GameTour::Play() {
    // No time passes, but a server whose clock is a second or more behind gets the right one
    // before the script starts.
    Pass(0);
    // Goes on at the line where the previous start stopped.
    _player.Start(_state.Line);
    while (_player.End() == TourPlayer::eEnd::NotYet) {
        // The clock moves before the frame, so that the frame already sees the new time.
        Pass(_player.FrameSeconds());
        _engine.Frames.Frame(_player.FrameSeconds());
    }
    // Kept before the game quits: the caller learns from End how it went, and the next start
    // learns from Line where to go on.
    _state.End = _player.End();
    _state.Line = _player.Line();
    _engine.App.Quit();
}

// The server's clock follows once a second. What is under way ends first: asked before a jump and answered behind
// it, the game would count the jump twice.
void GameTour::Pass(double seconds) {
    WaitForOtherThreads();
    // Rounded to whole ticks of the clock, not cut off, so that short frames don't lose time
    // steadily.
    _state.Now = _state.Now + std::llround(seconds * OneSecond);
    // At 60 frames a second the server is told about every sixtieth frame. A jump of two hours is
    // told at once.
    if (_state.Now - _serverNow < OneSecond) return;
    _serverNow = _state.Now;
    _server.Switch("clock", ToJson(ServerClock{_serverNow.Milliseconds}));
}

// An answer that is held back is waited for as a player does: with the game running, in real time.
void GameTour::WaitForOtherThreads() const {
    // One frame's length of real time per pass, so the server's delay runs at the pace of the game
    // and the player sees it wait.
    if (_state.ServerHoldsBack && RequestsUnderWay() > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(_player.FrameSeconds()));
    // Work of the game's own threads is waited for in any case; requests only when the server
    // answers promptly, or the game would stand still during the very delay that is being tested.
    while (WorksUnderWay() > 0 || (!_state.ServerHoldsBack && RequestsUnderWay() > 0))
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

Task<> GameTour::LanguageAsync(Words words) {
    const auto language = Named<eSystemLanguage>(words[0]);
    auto& options = Service<OptionController>();
    options.ChangeLanguage(language);
    // A language without fonts of its own is changed as well, just without loading any.
    if (options.HasFonts(language)) co_await options.SetLanguageFontAsync(language, _life);
}

Task<> GameTour::LocaleAsync(Words words) {
    // Cleared first, so that a shorter name leaves no rest of a longer one. Copying stops one
    // short of the end, which keeps the closing zero that the device's constructor relies on.
    _state.Locale = {};
    words[0].copy(_state.Locale.data(), _state.Locale.size() - 1);
    co_return;
}

Task<> GameTour::ScreenAsync(Words words) {
    const Vec2 size{float(NumberOf(words[0])), float(NumberOf(words[1]))};
    if (size.X < 1 || size.Y < 1 || size.X > LargestScreen.X || size.Y > LargestScreen.Y)
        throw std::runtime_error(
            Format("a screen has at most {0} x {1} pixels", LargestScreen.X, LargestScreen.Y));
    // Kept in the state as well, for the next start.
    _engine.App.ScreenSize = _state.Screen = size;
    // Gives the layout time to follow before the next step looks at it.
    co_await Frames(2, _life);
}

Task<> GameTour::DeviceAsync(Words words) {
    if (!Phone().Handed.contains(words[0])) NoSuch(words[0], "link, clipboard, toast");
    // Refers into the map, so the question below also sees a text that is handed over later. An
    // empty answer means that it holds.
    const std::string& last = Phone().Handed[words[0]];
    co_await _player.HoldsAsync(
        [&] { return Fits(last, words[1]) ? "" : "the last " + words[0] + " was \"" + last + "\""; });
}

Task<> GameTour::ServerAsync(Words words) {
    const std::string& is = words[0];
    const bool hasValue = words.size() > 1;
    // Everything starts from its default and all three switches are sent below, so each use
    // replaces the one before as a whole: "slow" after "maintenance" makes the server live again.
    // For "well" the defaults are all there is.
    ServerCondition condition;
    const char* fault = "{}";
    // Unless a version is given, the published one is the phone's own, so no update is asked for.
    Published published{is == "version" && hasValue ? words[1] : Phone().AppVersion};
    // A word whose value is missing, as "stalling" or "version" alone, falls through to the last
    // branch. That throws before anything is sent, so the server stays as it was.
    if (is == "down")
        condition.Is = eCondition::Down;
    else if (is == "breaking")
        condition.Is = eCondition::Breaking;
    else if (is == "slow")
        condition.Is = eCondition::Slow;
    else if (is == "stalling" && hasValue)
        condition = {.Is = eCondition::Stalling, .Share = NumberOf(words[1])};
    else if (is == "refusing")
        condition = {.Is = eCondition::Refusing,
                     .Error = hasValue ? Named<eErrorCode>(words[1]) : condition.Error};
    else if (is == "cutting")
        fault = R"({"Fault":"Cut","Times":1})";
    else if (is == "damaging")
        fault = R"({"Fault":"NotJson","Times":1})";
    else if (is == "holding")
        fault = R"({"Fault":"HoldUp","Times":1})";
    else if (is == "maintenance")
        published.Live = false;
    else if (is != "well" && !(is == "version" && hasValue))
        NoSuch(
            is,
            "well, down, breaking, slow, stalling SHARE, refusing [ERROR], cutting, damaging, holding, maintenance, "
            "version VERSION");

    _server.Switch("config", ToJson(published));
    _server.Switch("condition", ToJson(condition));
    _server.Switch("fault", *Json::Parse(fault));
    // WaitForOtherThreads needs this to let the game run while answers are late. It lies in the
    // state because the server stays slow over a restart.
    _state.ServerHoldsBack = condition.Is == eCondition::Slow || condition.Is == eCondition::Stalling;
    co_return;
}

Task<> GameTour::AccountAsync(Words words) {
    static const std::map<std::string, std::string> numbers = {
        {"stages", "Stages"}, {"rank", "Rank"},         {"ban", "Ban"},    {"buys", "Buys"},
        {"born", "Born"},     {"oriented", "Oriented"}, {"deeds", "Deeds"}};
    Json progress(Json::Kind::Object);
    // Everything behind "gives" is an item, so it has to come last. It is cut off before the loop,
    // which would refuse items as unknown words.
    if (const auto gives = std::ranges::find(words, "gives"); gives != words.end()) {
        progress.Add("Gives", ToJson(Words(gives + 1, words.end())));
        words.erase(gives, words.end());
    }
    // "stages 12 tutorials rank 5" becomes Stages 12, Tutorials true and Rank 5. A number's name
    // takes the next word along with ++i; as the last word, without a number, it is refused.
    for (size_t i = 0; i < words.size(); i++) {
        const auto number = numbers.find(words[i]);
        if (words[i] == "tutorials")
            progress.Add("Tutorials", ToJson(true));
        else if (number != numbers.end() && i + 1 < words.size())
            progress.Add(number->second, ToJson(int32_t(NumberOf(words[++i]))));
        else
            NoSuch(
                words[i],
                "stages N, tutorials, rank N, ban N, buys ROW, born yyyyMMdd, oriented N, deeds N, gives ITEM...");
    }
    _server.Switch("account", progress);
    co_return;
}

Task<> GameTour::MailAsync(Words words) {
    // Items start at the third word and may be absent; the two words required before them keep
    // begin() + 2 within range.
    _server.Switch("mail",
                   ToJson(MailToSend{words[0], SecondsOf(words[1]), Words(words.begin() + 2, words.end())}));
    co_return;
}

// The local services keep on the device what real ones keep for their customer, so that much is taken along.
Task<> GameTour::NewDeviceAsync(Words) {
    Service<AuthService>().SignOut();
    const std::filesystem::path& here = Phone().DataFolder;
    // Counted up in the state, so the next start finds the new folder. This one keeps its old
    // device until then.
    const std::filesystem::path there = Device::Make(DeviceFolder(_folder, ++_state.Device))->DataFolder;
    for (const char* kept : {"sign-in", "store"}) {
        create_directories(there / kept);
        // Without the recursive option, copy takes the files that lie directly in the folder, not
        // those of folders within.
        if (exists(here / kept)) copy(here / kept, there / kept);
    }
    co_await _player.PlayLineAsync("restart");
}

Task<> GameTour::PurgeAsync(Words) {
    // Empties the cache but leaves the folder itself in place.
    for (const auto& taken : std::filesystem::directory_iterator(Phone().CacheFolder)) remove_all(taken.path());
    co_return;
}

Task<> GameTour::LobbyAsync(Words) {
    using Step = UILoginModel::eLoginStep;
    // Looks the model up at every call, as it may not be there yet. A missing login screen and one
    // without a step both give None.
    const auto step = [] {
        const auto* login = Service<UIController>().Find<UILoginModel>();
        return login ? login->LoginStep.Value() : Step::None;
    };
    co_await _player.HoldsAsync([&step] { return step() == Step::None ? "the login screen isn't there" : ""; });
    // The terms come up only if they are still to be accepted, so this part is skipped for a
    // device that has done so.
    if (step() == Step::Term) {
        co_await _player.PlayLineAsync("press UILoginView RowTermAll");
        co_await _player.PlayLineAsync("press UILoginView ButtonTermGameStart");
    }
    // Asked again, because accepting the terms may have changed the step. Who is already signed in
    // finds no guest button to press.
    if (step() != Step::Login) co_await _player.PlayLineAsync("press UILoginView ButtonGuest");
    for (const char* line : {"press UILoginView ButtonTouch", "wait UILobbyView"})
        co_await _player.PlayLineAsync(line);
}

// The attendance board comes by itself at whichever entry of the lobby is the first quiet one. That is the only
// way to it without a content in its link.
void GameTour::KeepGreetingAway() {
    static constexpr ScreenId board = "UIAttendance28";
    Service<LobbyNavigation>().OpenWith(board, [this](ContentLink link) -> Task<bool> {
        // A link with a content is an explicit wish and always passes; the visit by itself passes
        // only after the greeted step. Returning false tells the navigation that nothing was
        // opened.
        const bool isWanted = _state.IsGreeted || link.Content != eContentsType::eNone;
        co_return (isWanted && Service<UIController>().Open(board) != nullptr);
    });
}

Task<> GameTour::GreetedAsync(Words) {
    // Lasts until the next start, where the constructor clears it, except for a restart by the
    // monkey.
    _state.IsGreeted = true;
    co_return;
}

Task<> GameTour::GuidedAsync(Words) {
    _state.IsGuided = true;
    // The constructor emptied this list, so a fresh set is made.
    Service<TutorialController>().Scripts = TutorialScripts();
    co_return;
}

Task<> GameTour::ListenAsync(Words words) {
    const auto speaks = [] {
        const auto* guide = Service<UIController>().Find<UIGuideModel>();
        const auto step = guide ? guide->Current.Value() : nullptr;
        // True while the current step is a spoken line that hasn't ended; steps that ask for
        // something else don't count.
        return step && std::holds_alternative<GuideMent>(step->Request) && !step->Ended.IsSet();
    };
    for (int line = 0; line < int(NumberOf(words[0])); line++) {
        // Waits for each line anew, as the next one may come some time after the button.
        co_await _player.HoldsAsync([&speaks] { return speaks() ? "" : "the guide has nothing to say"; });
        co_await _player.PlayLineAsync("wait 0.6");  // until it is written out
        co_await _player.PlayLineAsync("readable UIGuideView");
        co_await _player.PlayLineAsync("press UIGuideView ButtonMent");
    }
}

Task<> GameTour::OpenAsync(Words words) {
    // Checked before anything opens, so a wrong name is answered with the list of screens.
    const ScreenId screen = ScreenOf(words[0]);
    ContentLink link;
    // Without a second word Place stays empty, and the handlers above then use 0.
    if (words.size() > 1) link.Place = int32_t(NumberOf(words[1]));
    if (!co_await Service<LobbyNavigation>().OpenAsync(screen, link))
        throw std::runtime_error(words[0] + " did not open");
    // Opened doesn't mean visible yet; the following steps can rely on the view being there.
    co_await _player.PlayLineAsync("wait " + words[0] + "View");
}

// What a link leaves out or waits for in vain is a warning, which ends the tour.
Task<> GameTour::LinksAsync(Words) {
    auto& navigation = Service<LobbyNavigation>();
    std::set<eContentsType> reached{eContentsType::eNone, eContentsType::Dormitory};  // no link leads there
    // Ends with this step, before the set that its callback fills is gone.
    Scope listening(_life);
    navigation.WhenOpened.Subscribe(
        [&reached](ScreenId, const ContentLink& link) { reached.insert(link.Content); }, listening);
    for (const auto& entry : EnumOf<eContentsType>().Entries()) {
        const auto content = eContentsType(entry.Value);
        // Opening one screen may tell of a content that comes later in the list, which then needs
        // no link of its own.
        if (reached.contains(content)) continue;
        navigation.Goto(content);
        // The navigation keeps a link until it is done with it, so reached is final for this
        // content afterwards.
        co_await Until([&navigation] { return !navigation.HasLink(); }, _life);
        if (!reached.contains(content)) throw std::runtime_error("the link to " + entry.Name + " leads nowhere");
    }
}

Task<> GameTour::LoadingAsync(Words words) {
    // Holds for the next starts too, as long as LookAt doesn't set it again.
    _state.LoadingSeconds = NumberOf(words[0]);
    co_return;
}

Task<> GameTour::ClockAsync(Words words) {
    // A colon marks a time of day, anything else a length. Either way it is one jump, which the
    // game notices at its next frame.
    Pass(words[0].contains(':') ? SecondsUntil(words[0], _state.Now) : SecondsOf(words[0]));
    co_return;
}

Task<> GameTour::AwayAsync(Words words) {
    // Time passes between Pause and Resume, so the game finds it gone on its return instead of
    // living through it.
    _engine.App.Pause();
    Pass(SecondsOf(words[0]) + 0.001);  // not a hair less
    _engine.App.Resume();
    _engine.App.WhenGraphicsLost.Execute();  // as on phones that need the room for the other app
    // Lets the game rebuild and draw again before the next step looks.
    co_await Frames(2, _life);
}
