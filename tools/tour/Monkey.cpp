#include "tools/tour/Monkey.h"

#include <deque>
#include <set>
#include <typeinfo>

#include "engine/base/Text.h"
#include "engine/base/math/Random.h"
#include "engine/platform/App.h"
#include "engine/ui/Canvases.h"
#include "game/battle/flow/BattleController.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/tutorial/TutorialBattleController.h"
#include "game/core/AssetPool.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/AccountRequests.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/AccountDigest.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/guide/UIGuideModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "tools/tour/BattleSteps.h"
#include "tools/tour/Screen.h"
#include "tools/tour/TourPlayer.h"

namespace {

class Monkey {
public:
    // Each trip begins at things with these names, one after the other.
    Monkey(TourPlayer& player, App& app, uint64_t seed, TourPlayer::Words wayOut)
        : _player(player),
          _app(app),
          _random(seed),
          _wayOut(std::move(wayOut)) {
        const auto count = [this](const ISC_Common& reply) {
            // Purchases that the store still holds arrive one after the other, and one guide leads to the next.
            const bool comesByItself =
                dynamic_cast<const SC_IAPPurchase*>(&reply) || dynamic_cast<const SC_TutorialClear*>(&reply);
            if (comesByItself || !dynamic_cast<const WithPID*>(&reply)) return;
            const std::string name = typeid(reply).name();  // "8SC_Gacha"
            _changes[name.substr(name.find('S'))]++;
        };
        Service<MainServerHandler>().WhenReply.Subscribe(count, _life);
    }

    Task<> PlayAsync(int& done, int steps) {
        constexpr int stepsOfOneTrip = 100;
        for (const char* line : {"server well", "loading 0.35", "logs \"The game server did not answer*\"",
                                 "logs \"A reply of the game server could not be read*\"",
                                 "logs \"*did not come*\"", "logs \"LinkAnonymously failed*\""})
            co_await _player.PlayLineAsync(line);
        while (done < steps && !_app.Quits()) {
            if (done % stepsOfOneTrip == 0 && IsInLobby()) co_await SetOutAsync();
            co_await ActAsync();
            if (++done % stepsOfOneTrip && done != steps) continue;
            if (_app.Quits()) break;
            co_await ComeHomeAsync();
            if (!_app.Quits()) co_await CompareAsync();
            ForgetViews();
        }
        _trail.clear();
    }

    ~Monkey() {
        for (const std::string& touched : _trail) std::printf("  %s\n", touched.c_str());
        std::printf("  was on %zu screens:", _met.size());
        for (const ScreenId screen : _met) std::printf(" %s", screen.Name().c_str());
        std::printf("\n");
    }

private:
    Task<> SetOutAsync() {
        for (const std::string& name : _wayOut) {
            std::vector<Vec2> named;
            for (const auto& [path, at] : PlacesToTap())
                if (path.contains("/" + name)) named.insert(named.end(), at.begin(), at.end());
            if (named.empty()) co_return;
            co_await TapAsync(_random.GetRandom(named));
            co_await Delay(1.5, Clock::Real, _life);
        }
    }

    Task<> ActAsync() {
        enum eAct { Press, Twice, Anywhere, Drag, TwoFingers, Back, Stick, Server, Away, Midnight, Decide };
        static constexpr int32_t weights[] = {500, 200, 60, 80, 30, 40, 60, 20, 6, 2, 5};
        const auto act = AsksToEnd() && !_random.Chance(0.1f) ? Back : eAct(_random.Range(weights));
        if (--_trouble == 0) co_await DoAsync("server well");
        switch (act) {
        case Press: co_await TapAsync(PlaceToPress()); break;
        case Twice: co_await TapTwiceAsync(PlaceToPress()); break;
        case Anywhere: co_await TapAsync(Somewhere()); break;
        case Drag: co_await DragAsync(Somewhere(), Somewhere()); break;
        case TwoFingers: co_await TapTwoAsync(PlaceToPress(), PlaceToPress()); break;
        case Back: PressBack(); break;
        case Stick: _app.Input.Arrows = Direction(); break;
        case Server: co_await ChangeServerAsync(); break;
        case Away: co_await StayAwayAsync(); break;
        case Midnight: co_await DoAsync("clock 23:59:59"); break;
        case Decide: co_await DecideBattleAsync(); break;
        }
        if (_app.Input.EditsText.Value()) _app.Input.Feed(TextEvent{eTextEdit::Typed, "Monkey"});
        co_await Frames(_random.Range(1, 30), _life);
        for (const auto& it : Service<UIController>().AllEvents()) _met.insert(it->Info().Id);
        co_await _player.HoldsAsync(
            [] { return ""; });  // fails for what was logged, with the trail that led there
    }

    Vec2 Somewhere() {
        const float right = _random.Range(0.f, _app.ScreenSize->X), up = _random.Range(0.f, _app.ScreenSize->Y);
        return {right, up};
    }
    Vec2 Direction() {
        const float right = _random.Range(-1.f, 1.f), up = _random.Range(-1.f, 1.f);
        return {right, up};
    }

    // Of a few things the one that it has pressed least: a list of fifty rows is no reason to stay there.
    Vec2 PlaceToPress() {
        constexpr int few = 4;
        auto places = PlacesToTap();
        if (places.empty()) return Somewhere();
        // The menus are always there, and much lies deeper than chance would lead past them.
        if (!_random.Chance(0.1f)) {
            const auto isMenu = [](const auto& it) { return it.first.starts_with("Lasting/UILobbyHUDView/"); };
            const bool hasMore = !std::ranges::all_of(places, isMenu);
            if (hasMore) std::erase_if(places, isMenu);
        }
        const auto any = [&] { return std::next(places.begin(), _random.Range(0, int32_t(places.size()))); };
        auto chosen = any();
        for (int i = 1; i < few; i++)
            if (const auto other = any(); _pressed[other->first] < _pressed[chosen->first]) chosen = other;
        const auto& [kind, at] = *chosen;
        _pressed[kind]++;
        return _random.GetRandom(at);
    }

    // What it has done last, for whoever reads of a fault.
    void Note(const std::string& what) {
        constexpr size_t most = 20;
        _trail.push_back(what);
        if (_trail.size() > most) _trail.pop_front();
    }
    void Note(const std::string& what, Vec2 place) {
        const Widget* touched = Canvases::Current().Touched(place);
        Note(what + " " + (touched ? touched->Object().Path() : "nothing"));
    }
    Task<> DoAsync(std::string line) {
        Note(line);
        co_await _player.PlayLineAsync(line);
    }

    Task<> TapAsync(Vec2 place) {
        Note("tap", place);
        _app.Input.Feed(PointerEvent{ePointer::Down, 0, place});
        co_await Frames(_random.Range(1, 8), _life);
        _app.Input.Feed(PointerEvent{ePointer::Up, 0, place});
    }

    // The second tap comes wherever the first was, whatever is there by then. It changes nothing once more.
    Task<> TapTwiceAsync(Vec2 place) {
        _changes.clear();
        co_await TapAsync(place);
        co_await Frames(_random.Range(2, 13), _life);
        co_await TapAsync(place);
        co_await Frames(2, _life);
        for (const auto& [change, times] : _changes)
            if (times > 1)
                throw std::runtime_error(Format("a double tap had {0} answered {1} times", change, times));
    }

    Task<> TapTwoAsync(Vec2 one, Vec2 other) {
        Note("tap", one);
        Note("  and", other);
        _app.Input.Feed(PointerEvent{ePointer::Down, 0, one});
        _app.Input.Feed(PointerEvent{ePointer::Down, 1, other});
        co_await Frames(_random.Range(1, 8), _life);
        _app.Input.Feed(PointerEvent{ePointer::Up, 0, one});
        _app.Input.Feed(PointerEvent{ePointer::Up, 1, other});
    }

    Task<> DragAsync(Vec2 from, Vec2 to) {
        constexpr int frames = 10;
        Note("drag", from);
        _app.Input.Feed(PointerEvent{ePointer::Down, 0, from});
        for (int i = 1; i <= frames; i++) {
            co_await NextFrame(_life);
            _app.Input.Feed(PointerEvent{ePointer::Move, 0, from + (to - from) * (float(i) / frames)});
        }
        _app.Input.Feed(PointerEvent{ePointer::Up, 0, to});
    }

    void PressBack() {
        Note("back");
        _app.Input.PressBack();
    }

    // Starting again takes as long as a hundred steps, so it seldom agrees to that.
    static bool AsksToEnd() {
        const auto* box = Service<UIController>().Find<UIMessageBoxModel>();
        return box && (box->Box.Title == TextTable::Get("UI_GameExit_Title") ||
                       box->Box.Title == TextTable::Get("UI_Setting_Account_Delete"));
    }

    // Not for long, as little happens meanwhile.
    Task<> ChangeServerAsync() {
        static const std::vector<std::string> conditions = {"down", "refusing", "cutting", "damaging"};
        _trouble = _random.Range(2, 15);
        co_await DoAsync("server " + _random.GetRandom(conditions));
    }

    Task<> StayAwayAsync() {
        static const std::vector<std::string> times = {"1s", "40s", "10m", "2h"};
        co_await DoAsync("away " + _random.GetRandom(times));
    }

    // Alone it would see few ends of battles.
    Task<> DecideBattleAsync() {
        static const std::vector<std::string> ends = {"won", "won", "lost", "wave"};
        const std::string end = _random.GetRandom(ends);
        if (IsFighting()) co_await DoAsync("decide " + end);
    }
    static bool IsFighting() {
        const auto battle = Service<Battles>().Current();
        return battle && battle->State.Value() == eBattleState::Playing && !IsLedByScript();
    }
    // Such a battle ends with its script alone.
    static bool IsLedByScript() {
        return dynamic_cast<const TutorialBattleController*>(Service<Battles>().Current().get()) != nullptr;
    }

    // As a patient player would: does what a guide asks, then takes the back key, and where that leads nowhere
    // whatever can be pressed. Some battles have to be won.
    Task<> ComeHomeAsync() {
        constexpr int tries = 600;
        co_await DoAsync("server well");
        _app.Input.Arrows = {};
        for (int i = 0, turn = 0; i < tries && !_app.Quits(); i++) {
            if (IsInLobby()) co_return;
            if (IsLedByScript() || DoesGuideAsk())
                co_await FollowGuideAsync();
            else if (i % 30 == 29 && IsFighting())
                co_await DoAsync("decide won");
            else if (AsksToEnd() || ++turn % 3)  // the box of the back key takes no turn of the taps
                PressBack();
            else
                co_await TapAsync(turn % 2 ? WayHome() : PlaceToPress());
            co_await Delay(0.4, Clock::Real, _life);
        }
        if (!_app.Quits()) throw std::runtime_error("no way leads back to the lobby from" + OpenScreens());
    }

    // From the other menus the back key leads out of the game.
    Vec2 WayHome() {
        const auto places = PlacesToTap();
        const auto home = places.find("Lasting/UILobbyHUDView/CanvasGroupBottom/Menus/ButtonLobby");
        return home == places.end() ? PlaceToPress() : home->second.front();
    }

    static bool DoesGuideAsk() {
        const auto* guide = Service<UIController>().Find<UIGuideModel>();
        return guide && guide->Current.Value()->TakesTaps();
    }

    // Taps where it points, and walks where the arrow on the ground does. When it is silent, more may be to come.
    Task<> FollowGuideAsync() {
        constexpr double longest = 900, silence = 5;  // seconds
        const auto now = [] { return FrameLoop::Current().Now(Clock::Real); };
        const double begun = now();
        for (double heard = begun; IsLedByScript() || now() - heard < silence;) {
            if (DoesGuideAsk()) heard = now();
            _app.Input.Arrows = WayOfArrow();
            if (AsksToEnd())
                PressBack();
            else if (DoesGuideAsk() || IsLedByScript())
                co_await TapAsync(PlaceToPress());
            co_await Delay(0.4, Clock::Real, _life);
            if (now() - begun > longest) throw std::runtime_error("the guide has no end in" + OpenScreens());
        }
        _app.Input.Arrows = {};
    }

    static std::string OpenScreens() {
        std::string names;
        for (const auto& it : Service<UIController>().AllEvents()) names += " " + it->Info().Id.Name();
        return names;
    }

    // A view that has been open waits for the next time, and would never be slow again.
    static void ForgetViews() {
        const auto& ui = Service<UIController>();
        for (const ScreenId screen : ui.Screens())
            if (!ui.IsOpen(screen)) Service<AssetPool>().Release(screen.Name() + "View");
    }

    // What the replies have made of the account, against the whole one.
    Task<> CompareAsync() {
        auto& server = Service<MainServerHandler>();
        auto& player = Service<PlayerDataManager>();
        // Around midnight the server may have begun a day that the game doesn't know of yet.
        const auto isFarFromMidnight = [&player] {
            const DateTime clock = player.GetCurrentServerKrTime();
            return clock - clock.Date() > 3 * OneSecond && clock.Date() + OneDay - clock > 10 * OneSecond;
        };
        co_await Until(isFarFromMidnight, _life);
        // The lobby looks once a second whether it needs the account anew, and once a minute after a failure.
        co_await Delay(1.5, Clock::Real, _life);
        const auto isCertain = [&] {
            const bool isOld = server.IsAccountInDoubt() || !player.IsOfToday();
            return server.IsReq() || isOld ? "the account stays in doubt" : "";
        };
        co_await _player.HoldsAsync(isCertain, 70);
        const DateTime soon = player.GetCurrentServerUTCTime() + OneMinute;  // later than both looks
        const std::string mine = DigestOf(player.Data, soon);
        const auto reply = co_await server.Send(CS_AccountGet());
        if (reply.Error) throw std::runtime_error(Format("the account can't be fetched: {0}", reply.Error));
        const std::string theirs = DigestOf(player.Data, soon);
        if (mine == theirs) co_return;
        const auto here = SplitText(mine, "\n"), there = SplitText(theirs, "\n");
        const size_t at = size_t(std::ranges::mismatch(here, there).in1 - here.begin());
        const auto line = [at](const auto& lines) {
            return std::string(at < lines.size() ? lines[at] : "nothing");
        };
        throw std::runtime_error("the game has '" + line(here) + "' where the server has '" + line(there) + "'");
    }

    TourPlayer& _player;
    App& _app;
    Random _random;
    const TourPlayer::Words _wayOut;
    std::map<std::string, int> _pressed;  // by path
    std::set<ScreenId> _met;
    std::map<std::string, int> _changes;  // answers by their kind, since the last double tap
    std::deque<std::string> _trail;
    int _trouble = 0;  // steps until the server is well again
    Scope _life;
};

}  // namespace

void TeachMonkey(TourPlayer& player, App& app, int& done) {
    const auto play = [&player, &app, &done](TourPlayer::Words words) -> Task<> {
        const int steps = int(NumberOf(words[0]));
        Monkey monkey(player, app, uint64_t(NumberOf(words[1])) * 1'000'000 + uint64_t(done),
                      {words.begin() + 2, words.end()});
        co_await monkey.PlayAsync(done, steps);
        if (!app.Quits()) {
            done = 0;
            co_return;
        }
        done = std::min(done, steps - 1);  // it still has to find home
        player.RestartHere();
    };
    player.Teach({"monkey STEPS SEED [NAME...]", 2, play});
}
