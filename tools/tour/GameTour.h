#pragma once

#include <array>

#include "engine/base/Dates.h"
#include "game/app/Engine.h"
#include "game/app/Game.h"
#include "tools/tour/FirstFrames.h"
#include "tools/tour/TourPlayer.h"
#include "tools/tour/WrongTaps.h"

class ServerProcess;
class TourDevice;

// What lasts from one start of the game to the next. Processes share it, so it points nowhere.
struct TourState {
    TourPlayer::eEnd End = TourPlayer::eEnd::NotYet;
    int Line = 0;
    int MonkeySteps = 0;  // of the line that it plays
    bool IsGreeted = false, IsGuided = false;
    int Device = 1;
    Vec2 Screen{720, 1280};
    std::array<char, 16> Locale{"en_US"};
    DateTime Now = DateTime::Of(2026, 6, 10, 3);  // a Wednesday's noon on the game's clock
    bool ServerHoldsBack = false;
    double LoadingSeconds = 0;
};

// How long it takes to unpack a sheet and to load a view.
struct SlowDevice {
    double SecondsOfSheet = 0.2;  // a cheap phone takes half of that for a large one
    double SecondsOfView = 0;
    bool IsUsual() const { return SecondsOfSheet <= 0.2 && SecondsOfView == 0; }
};

// One start of the game under a tour, with the steps that reach around it: to its device, its server and the time.
//
// Time is the tour's own, for game, device and server alike. It passes as fast as frames can be made and stands
// still while something is loaded or answered, so a slow machine plays the same tour as a quick one. Pictures go
// beside the folder of its devices.
class GameTour {
public:
    GameTour(const std::string& name, const std::filesystem::path& folder, const ServerProcess& server,
             TourState& state, Window::Show show);
    ~GameTour();

    TourPlayer& Player() { return _player; }

    // With all pictures. A screen that is seen without one of them fails the tour, and so does a finger that would
    // press what isn't seen.
    void LookAt(SlowDevice device);

    void Play();  // up to the tour's end, or to a restart

private:
    using Words = TourPlayer::Words;
    Task<> LanguageAsync(Words words);
    Task<> LocaleAsync(Words words);
    Task<> ScreenAsync(Words words);
    Task<> DeviceAsync(Words words);
    Task<> ServerAsync(Words words);
    Task<> AccountAsync(Words words);
    Task<> MailAsync(Words words);
    Task<> NewDeviceAsync(Words words);
    Task<> PurgeAsync(Words);
    Task<> LobbyAsync(Words words);
    Task<> GreetedAsync(Words);
    void KeepGreetingAway();
    Task<> GuidedAsync(Words);
    Task<> ListenAsync(Words words);
    Task<> OpenAsync(Words words);
    Task<> LinksAsync(Words words);
    Task<> LoadingAsync(Words words);
    Task<> ClockAsync(Words words);
    Task<> AwayAsync(Words words);

    TourDevice& Phone() const;
    void Pass(double seconds);
    void WaitForOtherThreads() const;

    const std::filesystem::path _folder;
    const ServerProcess& _server;
    TourState& _state;
    DateTime _serverNow;
    const ProjectSettings _settings;
    Engine _engine;
    Game _game;
    TourPlayer _player;
    std::optional<FirstFrames> _firstFrames;
    std::optional<WrongTaps> _wrongTaps;
    Scope _life;
};
