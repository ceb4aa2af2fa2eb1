#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Frame.h"
#include "engine/base/math/Math.h"
#include "tools/tour/Film.h"

class App;
class Fingers;

// Plays the game from a text file, as a player would: with fingers on the screen. Each step waits a while for what
// it needs; the first one that doesn't hold ends the tour, with a picture of that moment. tours/README.md has the
// steps.
class TourPlayer {
public:
    using Words = std::vector<std::string>;  // of a step, behind its name

    TourPlayer(App& app, const Fingers& fingers, std::filesystem::path tour, std::filesystem::path pictures);
    ~TourPlayer();

    // A step of the game's own. What it throws fails the tour.
    struct Kind {
        std::string Usage;  // begins with its name
        size_t Least;       // words
        std::function<Task<>(Words words)> Play;
    };
    void Teach(Kind kind);
    // So that `gone` takes it, without a step that has met it.
    void Know(std::string view) { _known.insert(std::move(view)); }
    Task<> PlayLineAsync(std::string line);  // for steps that are made of others
    // Until the test gives no reason against it any more. Fails with the last one.
    Task<> HoldsAsync(std::function<std::string()> test, double seconds = Patience);

    // Plays the lines behind this one; steps that need no frame are over before the first.
    void Start(int behindLine = 0);
    void RestartHere();  // and play the same line again
    enum class eEnd { NotYet, Succeeded, Failed, Restarts };
    eEnd End() const { return _end; }
    int Line() const { return _line; }

    // How much time is to pass in a frame.
    double FrameSeconds() const { return _speed / 60; }

    // Ends the tour, with a picture of the next frame.
    void Complain(const std::string& fault);

    bool DrawsAll = false;  // not only the frames that pictures are taken of

private:
    static constexpr double Patience = 10;  // seconds that a step waits for what it needs

    Task<> PlayAsync();
    Task<> WaitAsync(Words words);
    Task<> GoneAsync(Words words);
    static std::string AbsenceOf(const std::string& view);
    std::string ObstacleOf(const std::string& view, const std::string& name, Vec2& place) const;
    Task<> TapAsync(Vec2 place, double seconds);
    Task<> PressAsync(Words words);
    Task<> KeepAsync(Words words);
    Task<> TwiceAsync(Words words);
    Task<> QuickAsync(Words words);
    Task<> DragAsync(Words words);
    Task<> TypeAsync(Words words);
    Task<> BackAsync(Words words);
    Task<> StickAsync(Words words);
    Task<> ExpectAsync(Words words);
    Task<> ReadableAsync(Words words);
    Task<> PictureAsync(Words words);
    Task<> FilmAsync(Words words);
    Task<> SpeedAsync(Words words);
    Task<> LogsAsync(Words words);
    Task<> QuitsAsync(Words words);
    Task<> RestartAsync(Words words);

    Task<Vec2> TouchableAsync(std::string view, std::string name);
    Task<> TakePictureAsync(std::string name);
    Task<> CheckAsync(std::string view);  // empty: the whole screen
    void Hear(const std::string& message);
    void DrawWhatIsWanted();
    void WritePictures();

    App& _app;
    const Fingers& _fingers;
    std::filesystem::path _tour, _pictures;
    std::map<std::string, Kind> _kinds;
    std::vector<std::string> _wanted;  // pictures of this frame
    std::set<std::string> _known;      // views, and first words of the steps that have held
    double _speed = 1;
    std::vector<std::string> _excused;  // patterns of what may be logged
    std::string _complaint;             // the first, which ends the tour
    std::optional<Film> _film;
    int _line = 0;
    eEnd _end = eEnd::NotYet;
    Scope _life;
};

// "2", "0.5" or "2s". Throws std::runtime_error for anything else.
double NumberOf(std::string word);
// * in the pattern stands for anything.
bool Fits(const std::string& text, const std::string& pattern);
