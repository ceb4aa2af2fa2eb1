#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Frame.h"
#include "engine/base/Math.h"

class App;
class Button;
class SceneObject;
class UIRect;

// Plays the game from a text file, as a player would: with fingers on the screen. Each step waits a while for what
// it needs; the first one that doesn't hold ends the tour, with a picture of that moment. tours/README.md has the
// steps.
class TourPlayer {
public:
    TourPlayer(App& app, std::filesystem::path tour, std::filesystem::path pictures);
    ~TourPlayer();

    // A step of the game's own: gets the words behind its name. What it throws fails the tour.
    using Step = std::function<void(const std::vector<std::string>& words)>;
    void Teach(std::string name, std::string usage, Step step);

    void Start();
    bool Ended() const { return _ended; }
    bool Succeeded() const { return _succeeded; }
    // How much time passes in a frame of a sixtieth of a second.
    double FrameSeconds() const { return _speed / 60; }

private:
    using Words = std::vector<std::string>;
    struct Kind {
        std::string Usage;
        size_t Least;  // words
        Task<> (TourPlayer::*Play)(Words words);
    };
    static const std::map<std::string, Kind>& Kinds();

    Task<> PlayAsync();
    Task<> PlayLineAsync(std::string line);
    Task<> WaitAsync(Words words);
    Task<> GoneAsync(Words words);
    Task<> PressAsync(Words words);
    Task<> DragAsync(Words words);
    Task<> TypeAsync(Words words);
    Task<> BackAsync(Words words);
    Task<> StickAsync(Words words);
    Task<> ExpectAsync(Words words);
    Task<> PictureAsync(Words words);
    Task<> SpeedAsync(Words words);

    // Until the test gives no reason against it any more. Fails with the last one.
    Task<> HoldsAsync(std::function<std::string()> test, double seconds);
    Task<Vec2> TouchableAsync(std::string view, std::string name);
    void TakePicture(const std::string& name);

    App& _app;
    std::filesystem::path _tour, _pictures;
    std::map<std::string, std::pair<std::string, Step>> _taught;
    std::vector<std::string> _wanted;  // pictures of this frame
    double _speed = 1;
    bool _ended = false, _succeeded = false;
    Scope _life;
};
