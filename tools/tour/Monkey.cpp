#include "tools/tour/Monkey.h"

#include <deque>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/ui/Canvases.h"
#include "game/net/MainServerHandler.h"
#include "game/player/AccountDigest.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/stack/UIController.h"
#include "tools/tour/Screen.h"
#include "tools/tour/TourPlayer.h"

namespace {

class Monkey {
public:
    Monkey(TourPlayer& player, App& app, uint64_t seed) : _player(player), _app(app), _random(seed) {}

    Task<> PlayAsync(int& done, int steps) {
        constexpr int stepsOfOneTrip = 400;
        for (const char* expected : {"The game server did not answer*", "LinkAnonymously failed*"})
            co_await _player.PlayLineAsync(Format("logs \"{0}\"", expected));
        while (done < steps && !_app.Quits()) {
            co_await ActAsync();
            if (++done % stepsOfOneTrip && done != steps) continue;
            co_await ComeHomeAsync();
            if (!_app.Quits()) co_await CompareAsync();
        }
        _trail.clear();
    }

    ~Monkey() {
        for (const std::string& touched : _trail) std::printf("  %s\n", touched.c_str());
    }

private:
    Task<> ActAsync() {
        enum eAct { Button, Anywhere, Drag, Back, Stick, Server };
        static constexpr int32_t weights[] = {70, 8, 8, 6, 6, 2};
        switch (eAct(_random.Range(weights))) {
        case Button: co_await TapAsync(_random.GetRandom(PlacesToTap())); break;
        case Anywhere: co_await TapAsync(Somewhere()); break;
        case Drag: co_await DragAsync(Somewhere(), Somewhere()); break;
        case Back: _app.Input.PressBack(); break;
        case Stick: _app.Input.Arrows = Direction(); break;
        case Server: co_await ChangeServerAsync(); break;
        }
        if (_app.Input.EditsText.Value()) _app.Input.Feed(TextEvent{eTextEdit::Typed, "Monkey"});
        co_await Frames(_random.Range(1, 30), _life);
    }

    Vec2 Somewhere() {
        const float right = _random.Range(0.f, _app.ScreenSize->X), up = _random.Range(0.f, _app.ScreenSize->Y);
        return {right, up};
    }
    Vec2 Direction() {
        const float right = _random.Range(-1.f, 1.f), up = _random.Range(-1.f, 1.f);
        return {right, up};
    }

    // What it has touched last, for whoever reads of a fault.
    void Note(const std::string& what, Vec2 place) {
        constexpr size_t most = 15;
        const Widget* touched = Canvases::Current().Touched(place);
        _trail.push_back(what + " " + (touched ? touched->Object().Path() : "nothing"));
        if (_trail.size() > most) _trail.pop_front();
    }

    Task<> TapAsync(Vec2 place) {
        Note("tap", place);
        _app.Input.Feed(PointerEvent{ePointer::Down, 0, place});
        co_await Frames(_random.Range(1, 8), _life);
        _app.Input.Feed(PointerEvent{ePointer::Up, 0, place});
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

    // It stays as it is until the next change.
    Task<> ChangeServerAsync() {
        static const std::vector<std::string> conditions = {"well", "well", "well", "down", "refusing", "cutting"};
        co_await _player.PlayLineAsync("server " + _random.GetRandom(conditions));
    }

    // As a patient player would: with the back key, and where that leads nowhere by whatever can be pressed.
    Task<> ComeHomeAsync() {
        constexpr int tries = 600;
        co_await _player.PlayLineAsync("server well");
        _app.Input.Arrows = {};
        for (int i = 0; i < tries && !_app.Quits(); i++) {
            if (IsInLobby()) co_return;
            if (i % 3 == 2)
                co_await TapAsync(_random.GetRandom(PlacesToTap()));
            else
                _app.Input.PressBack();
            co_await Delay(0.4, Clock::Real, _life);
        }
        if (!_app.Quits()) throw std::runtime_error("no way leads back to the lobby from" + OpenScreens());
    }

    static std::string OpenScreens() {
        std::string names;
        for (const auto& it : Service<UIController>().AllEvents()) names += " " + EnumName(it->Info().Id);
        return names;
    }

    // What the replies have made of the account, against the whole one.
    Task<> CompareAsync() {
        auto& player = Service<PlayerDataManager>();
        const std::string mine = DigestOf(player.Data);
        const auto reply = co_await Service<MainServerHandler>().Send_AccountGet();
        if (reply.Error) throw std::runtime_error("the account can't be fetched");
        const std::string theirs = DigestOf(player.Data);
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
    std::deque<std::string> _trail;
    Scope _life;
};

}  // namespace

void TeachMonkey(TourPlayer& player, App& app, int& done) {
    const auto play = [&player, &app, &done](TourPlayer::Words words) -> Task<> {
        const int steps = int(NumberOf(words[0]));
        Monkey monkey(player, app, uint64_t(NumberOf(words[1])) * 1'000'000 + uint64_t(done));
        co_await monkey.PlayAsync(done, steps);
        if (done < steps)
            player.RestartHere();
        else
            done = 0;
    };
    player.Teach({"monkey STEPS SEED", 2, play});
}
