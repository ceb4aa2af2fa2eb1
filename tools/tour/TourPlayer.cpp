/*
 * Plays a text file of steps on the running game, one line after the other, and stops at the first
 * that fails. Start() sets off PlayAsync(), and PlayLineAsync() looks up the first word of a line
 * among the steps that the constructor has taught. Steps wait through HoldsAsync() until a test
 * has nothing against it, feed touches, keys or text to the app's input, and report failure by
 * throwing. A logged warning or error becomes _complaint, which ends waits and fails the line.
 * Pictures are asked for in _wanted, and an empty _wanted tells the waiting step that they are
 * written.
 */
#include "tools/tour/TourPlayer.h"

#include <fnmatch.h>

#include <cstdio>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Http.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Fingers.h"
#include "engine/ui/UIText.h"
#include "engine/world/SceneView.h"
#include "game/ui/framework/check/ScreenCheck.h"
#include "tools/tour/Screen.h"

namespace {

// One move of the finger per frame.
constexpr int DragFrames = 20;
constexpr double TapSeconds = 0.1, QuickTapSeconds = 0.08;
const std::string FailurePicture = "failed";

// What the player will see next: a key that he presses is meant for what he sees.
std::string WhatComes() {
    // An empty answer means that nothing is on its way.
    if (Canvases::Current().IsStill()) return "the last picture still stays";
    const std::vector<Canvas*>& all = Canvases::Current().All();
    const auto coming = std::ranges::find_if_not(all, &Canvas::IsSeen);
    return coming == all.end() ? "" : (*coming)->Object().Name() + " is still coming";
}

// False too when it looks for something that is not on the screen.
bool Passes(const std::function<bool()>& test) {
    // Only a std::runtime_error means no; other exceptions pass through.
    try {
        return test();
    } catch (const std::runtime_error&) {
        return false;
    }
}

// Words stand between blanks; "..." keeps blanks, and \n in it is a line break.
std::vector<std::string> WordsOf(const std::string& line) {
    std::vector<std::string> words;
    bool quoted = false, inWord = false;
    for (size_t i = 0; i < line.size(); i++) {
        const char sign = line[i];
        // A # opens a comment only between words: a#b stays one word.
        if (!quoted && sign == '#' && !inWord) break;
        if (!quoted && (sign == ' ' || sign == '\t' || sign == '\r')) {
            inWord = false;
            continue;
        }
        // A word begins with its first sign, even a quotation mark, so "" gives an empty word and
        // not none.
        if (!std::exchange(inWord, true)) words.emplace_back();
        // The marks themselves are dropped. A backslash counts only between them: \n becomes a
        // line break, and before any other sign it yields that sign, so \" is a mark within the
        // text.
        if (sign == '"')
            quoted = !quoted;
        else if (sign == '\\' && quoted && i + 1 < line.size())
            words.back() += line[++i] == 'n' ? '\n' : line[i];
        else
            words.back() += sign;
    }
    if (quoted) throw std::runtime_error("a quotation mark is missing");
    return words;
}

bool IsNumber(const std::string& word) {
    // Judges by the first sign alone, so a view whose name starts with a digit would be taken for
    // a number. The cast is needed because isdigit doesn't accept negative values.
    return !word.empty() && (std::isdigit(uint8_t(word[0])) || word[0] == '.');
}

}  // namespace

double NumberOf(std::string word) {
    // Takes 1.5s as 1.5. A lone s is left as it is and then fails as no number.
    if (word.size() > 1 && word.ends_with('s')) word.pop_back();
    const auto number = ParseNumber<double>(word);
    if (!number) throw std::runtime_error("'" + word + "' is no number");
    return *number;
}

bool Fits(const std::string& text, const std::string& pattern) {
    return fnmatch(pattern.c_str(), text.c_str(), 0) == 0;
}

TourPlayer::TourPlayer(App& app, const Fingers& fingers, std::filesystem::path tour,
                       std::filesystem::path pictures)
    : _app(app),
      _fingers(fingers),
      _tour(std::move(tour)),
      _pictures(std::move(pictures)) {
    // The number is the least count of words after the step's name; PlayLineAsync() checks it, so
    // a step can read that many without a test.
    const auto teach = [this](const char* usage, size_t least, Task<> (TourPlayer::*play)(Words)) {
        Teach({usage, least, std::bind_front(play, this)});
    };
    teach("wait VIEW [SECONDS], or wait SECONDS", 1, &TourPlayer::WaitAsync);
    teach("gone VIEW [SECONDS]", 1, &TourPlayer::GoneAsync);
    teach("press VIEW BUTTON [SECONDS to hold it]", 2, &TourPlayer::PressAsync);
    teach("keep VIEW BUTTON [VIEW BUTTON ...] until VIEW THING", 5, &TourPlayer::KeepAsync);
    teach("twice VIEW BUTTON [SECONDS between the taps]", 2, &TourPlayer::TwiceAsync);
    teach("quick SECONDS VIEW BUTTON [BUTTON ...], so many seconds apart", 3, &TourPlayer::QuickAsync);
    teach("drag VIEW THING RIGHT UP, in units of the 720 x 1280 screen", 4, &TourPlayer::DragAsync);
    teach("type \"TEXT\", into the field that was pressed", 1, &TourPlayer::TypeAsync);
    teach("back [VIEW], again and again until that is open, or back now", 0, &TourPlayer::BackAsync);
    teach("stick RIGHT UP SECONDS, each -1 to 1", 3, &TourPlayer::StickAsync);
    teach("expect VIEW THING [\"TEXT\"], * stands for anything", 2, &TourPlayer::ExpectAsync);
    teach("readable VIEW", 1, &TourPlayer::ReadableAsync);
    teach("picture NAME", 1, &TourPlayer::PictureAsync);
    teach("film NAME, a folder for the pictures", 1, &TourPlayer::FilmAsync);
    teach("speed TIMES, 0.1 to 6", 1, &TourPlayer::SpeedAsync);
    teach("logs \"TEXT\", an error or a warning that is expected", 1, &TourPlayer::LogsAsync);
    teach("quits", 0, &TourPlayer::QuitsAsync);
    teach("restart", 0, &TourPlayer::RestartAsync);

    // Plain messages are ignored; warnings and errors go to Hear().
    _life.Hold(AddLogSink([this](const std::string& message, const std::string&, LogKind kind) {
        if (kind != LogKind::Log) Hear(message);
    }));
}

TourPlayer::~TourPlayer() = default;

void TourPlayer::Teach(Kind kind) {
    // The name is the usage up to its first blank, or all of it when there is none, as with quits.
    // It is copied before kind is moved away. Teaching a name again replaces the step.
    const std::string name = kind.Usage.substr(0, kind.Usage.find(' '));
    _kinds[name] = std::move(kind);
}

void TourPlayer::Start(int behindLine) {
    _line = behindLine;
    // Only a tour from the top clears old pictures; one that goes on behind a line keeps those of
    // its first part.
    if (behindLine == 0) std::filesystem::remove_all(_pictures);
    std::filesystem::create_directories(_pictures);
    // Drawing and writing are set up before the first step runs, since a picture step waits until
    // WritePictures() has emptied _wanted.
    EachFrame(Phase::End, [this] { DrawWhatIsWanted(); }, _life);
    SceneView::Current().WhenShown.Subscribe([this] { WritePictures(); }, _life);
    _life.Start(PlayAsync());
}

// Drawing would be most of a frame.
void TourPlayer::DrawWhatIsWanted() {
    SceneView& view = SceneView::Current();
    view.FeedsDriver = DrawsAll || !_wanted.empty();
    if (view.FeedsDriver) view.BeforePicture.Execute();
}

void TourPlayer::WritePictures() {
    // All names that wait get the same picture. The list is emptied first, which is what
    // TakePictureAsync() and a failed line wait for.
    for (const std::string& name : std::exchange(_wanted, {}))
        SceneView::Current().Picture().WritePng(_pictures / (name + ".png"));
}

void TourPlayer::Hear(const std::string& message) {
    const auto excuses = [&message](const std::string& pattern) { return Fits(message, pattern); };
    // Patterns come from logs steps, so they excuse only messages that arrive after such a step.
    if (std::ranges::none_of(_excused, excuses)) Complain("the game logged: " + message);
}

void TourPlayer::Complain(const std::string& fault) {
    // The first fault stays and later ones are dropped, so that the report and its picture belong
    // to what went wrong first.
    if (!_complaint.empty()) return;
    _complaint = fault;
    _wanted.push_back(FailurePicture);
}

Task<> TourPlayer::PlayAsync() {
    const auto text = ReadFile(_tour);
    if (!text) {
        std::printf("there is no tour %s\n", _tour.c_str());
        _end = eEnd::Failed;
        co_return;
    }
    const auto lines = SplitText(*text, "\n");
    while (_end == eEnd::NotYet && _line < int(lines.size())) {
        // _line is raised before the step plays, so it is the line's number counted from 1 while
        // it runs. The report and RestartHere() build on that.
        const std::string line(lines[size_t(_line++)]);
        if (line.empty() || line[0] == '#') continue;
        // Settle keeps the exception as an outcome, so that a failure can still get its picture
        // before it is reported.
        const auto outcome = co_await Settle(PlayLineAsync(line));
        // Being cancelled is no failure of the tour and is passed on.
        if (outcome.WasCancelled) throw Cancelled();
        std::printf("%s:%d: %s\n", _tour.c_str(), _line, line.c_str());
        std::fflush(stdout);
        if (outcome) continue;
        // A complaint has asked for its picture already, when it arose.
        if (_complaint.empty()) _wanted.push_back(FailurePicture);
        // Waits for the file, because the report points to it.
        co_await Until([this] { return _wanted.empty(); }, _life);
        try {
            std::rethrow_exception(outcome.Error);
        } catch (const std::exception& error) {
            std::printf("  FAILED: %s\n  See %s\n", error.what(), (_pictures / (FailurePicture + ".png")).c_str());
        }
        _end = eEnd::Failed;
    }
    // A restart has set _end by now and must not be turned into a success.
    if (_end == eEnd::NotYet) _end = eEnd::Succeeded;
}

Task<> TourPlayer::PlayLineAsync(std::string line) {
    Words words = WordsOf(line);
    // Blanks alone, or blanks before a #, leave no words.
    if (words.empty()) co_return;
    const std::string name = words[0];
    words.erase(words.begin());
    const auto kind = _kinds.find(name);
    if (kind == _kinds.end()) {
        std::string known;
        for (const auto& [it, about] : _kinds) known += "\n    " + about.Usage;
        throw std::runtime_error("there is no step '" + name + "'; there are:" + known);
    }
    if (words.size() < kind->second.Least) throw std::runtime_error("write " + kind->second.Usage);
    if (_app.Quits() && name != "quits" && name != "restart") throw std::runtime_error("the game has quit");
    co_await kind->second.Play(words);
    // Only a step that went through makes its first word known. GoneAsync() relies on this to tell
    // a closed screen from a misspelled one. Words is therefore still needed after Play.
    if (!words.empty()) _known.insert(words[0]);
    // Catches a complaint in steps that don't look for one, such as a wait of some seconds.
    if (!_complaint.empty()) throw std::runtime_error(_complaint);
}

Task<> TourPlayer::HoldsAsync(std::function<std::string()> test, double seconds) {
    // The test returns what speaks against it, and nothing when it holds. It runs once a frame,
    // and an exception from it counts as a reason like any other, so a view that can't be found
    // yet is simply waited for.
    while (_complaint.empty()) {
        std::string against;
        try {
            against = test();
        } catch (const std::runtime_error& error) {
            against = error.what();
        }
        if (against.empty()) co_return;
        // Looked at after the test, so even a limit of 0 gives it one try. The error is the latest
        // reason.
        if (seconds <= 0) throw std::runtime_error(against);
        // The time that a busy machine needs for an answer doesn't count. Each request has a limit of its own.
        if (RequestsUnderWay() == 0) seconds -= FrameSeconds();
        co_await NextFrame(_life);
    }
    throw std::runtime_error(_complaint);
}

// Why a player doesn't see it; nothing when he does.
std::string TourPlayer::AbsenceOf(const std::string& view) {
    const auto* canvas = FindView(view).Get<Canvas>();
    // A view without a canvas of its own counts as seen once it is found.
    return canvas && !canvas->IsSeen() ? view + " is still coming" : "";
}

Task<> TourPlayer::WaitAsync(Words words) {
    if (IsNumber(words[0])) {
        co_await Delay(NumberOf(words[0]), Clock::Real, _life);
        co_return;
    }
    // The test refers to words, which lives in this coroutine until the wait is over.
    co_await HoldsAsync([&] { return AbsenceOf(words[0]); }, words.size() > 1 ? NumberOf(words[1]) : Patience);
}

Task<> TourPlayer::GoneAsync(Words words) {
    // Without this a misspelled name would pass at once, since what can't be found counts as gone.
    if (!_known.contains(words[0])) throw std::runtime_error(words[0] + " is no screen, and no step has met it");
    const auto isGone = [&] {
        const bool isOpen = Passes([&] { return FindView(words[0]).ActiveInTree(); });
        return isOpen ? words[0] + " is still open" : "";
    };
    co_await HoldsAsync(isGone, words.size() > 1 ? NumberOf(words[1]) : Patience);
}

// What keeps a finger from the thing; nothing when it would meet it at that place of the screen.
std::string TourPlayer::ObstacleOf(const std::string& view, const std::string& name, Vec2& place) const {
    SceneObject& target = FindIn(FindView(view), name);
    UIRect* rect = UIRect::Of(target);
    if (!rect) return name + " has no place on the screen";
    // Set before the remaining tests, so place is filled even when something covers the thing.
    place = rect->ToPixels(rect->Area().Center());
    const Widget* touched = Canvases::Current().Touched(place);
    if (!touched) return name + " is out of reach: nothing takes a finger there";
    // Goes up from the widget that was hit, so a hit on a part of the thing, such as a label in a
    // button, is a hit on the thing.
    for (const SceneObject* at = &touched->Object(); at; at = at->Parent())
        if (at == &target) return _fingers.Settles(touched->Object(), place) ? name + " has only just come" : "";
    return name + " is covered by " + touched->Object().Path();
}

// The place on the screen where a finger meets the thing, as soon as it would. A player has seen it by then, so it
// is there in two frames.
Task<Vec2> TourPlayer::TouchableAsync(std::string view, std::string name) {
    Vec2 place;
    const auto obstacle = [&] { return ObstacleOf(view, name, place); };
    // Tests again a frame later and starts over if the thing has been covered or lost meanwhile.
    // The second test also refreshes place, in case the thing moves.
    do {
        co_await HoldsAsync(obstacle);
        co_await NextFrame(_life);
    } while (!Passes([&] { return obstacle().empty(); }));
    co_return place;
}

Task<> TourPlayer::TapAsync(Vec2 place, double seconds) {
    _app.Input.Feed(PointerEvent{ePointer::Down, 0, place});
    co_await Delay(seconds, Clock::Real, _life);
    _app.Input.Feed(PointerEvent{ePointer::Up, 0, place});
    // Gives the game two frames to answer before the next step looks.
    co_await Frames(2, _life);
}

Task<> TourPlayer::PressAsync(Words words) {
    const Vec2 place = co_await TouchableAsync(words[0], words[1]);
    co_await TapAsync(place, words.size() > 2 ? NumberOf(words[2]) : TapSeconds);
}

Task<> TourPlayer::KeepAsync(Words words) {
    constexpr int mostTaps = 500;
    // In A b C d until V T there are 7 words and until is 4, an even number as pairs need. At
    // least 5 words are certain, so the subtraction can't fall below 0.
    const size_t until = words.size() - 3;
    if (words[until] != "until" || until % 2) throw std::runtime_error("write pairs, then until VIEW THING");
    Vec2 place;
    const auto isReached = [&] {
        return Passes([&] { return FindIn(FindView(words[until + 1]), words.back()).ActiveInTree(); });
    };
    // Waits for either the goal or something to press. Pairs are tried in their order, and place
    // stays with the first that a finger meets.
    const auto goesOn = [&] {
        if (isReached()) return std::string();
        for (size_t i = 0; i < until; i += 2)
            if (Passes([&] { return ObstacleOf(words[i], words[i + 1], place).empty(); })) return std::string();
        return std::string("a finger meets none of them");
    };
    for (int taps = 0; taps < mostTaps; taps++) {
        co_await HoldsAsync(goesOn);
        // The wait may have ended because the goal is there; then no further tap may follow.
        if (isReached()) co_return;
        co_await TapAsync(place, TapSeconds);
    }
    throw std::runtime_error(words.back() + " never came");
}

// The second tap comes wherever the first was, whatever is there by then.
Task<> TourPlayer::TwiceAsync(Words words) {
    const Vec2 place = co_await TouchableAsync(words[0], words[1]);
    co_await TapAsync(place, QuickTapSeconds);
    co_await Delay(words.size() > 2 ? NumberOf(words[2]) : QuickTapSeconds, Clock::Real, _life);
    co_await TapAsync(place, QuickTapSeconds);
}

// Without waiting for what the last tap has opened.
Task<> TourPlayer::QuickAsync(Words words) {
    const double apart = NumberOf(words[0]);
    std::string lost;
    int count = 0;
    // The buttons start at the third word, after the seconds and the view. One that can't be met
    // is noted and skipped, and the error after the last one names them all.
    for (size_t i = 2; i < words.size(); i++) {
        const double begun = FrameLoop::Current().Now(Clock::Real);
        Vec2 place;
        const std::string obstacle = ObstacleOf(words[1], words[i], place);
        if (!obstacle.empty()) {
            lost += "\n    " + obstacle;
            count++;
        }
        co_await TapAsync(place, QuickTapSeconds);
        // Counts from the start of the tap: when 0.5 s are asked for and the tap took 0.12, 0.38
        // remain.
        co_await Delay(begun + apart - FrameLoop::Current().Now(Clock::Real), Clock::Real, _life);
    }
    if (count > 0)
        throw std::runtime_error(Format("{0} of {1} taps were lost:{2}", count, words.size() - 2, lost));
}

Task<> TourPlayer::DragAsync(Words words) {
    const Vec2 from = co_await TouchableAsync(words[0], words[1]);
    // Turns the units of the step into pixels: at 1.5 pixels a unit, 100 to the right are 150
    // pixels.
    const float unit = FindView(words[0]).GetAbove<Canvas>()->PixelsOfUnit();
    const Vec2 way = Vec2{float(NumberOf(words[2])), float(NumberOf(words[3]))} * unit;
    _app.Input.Feed(PointerEvent{ePointer::Down, 0, from});
    // Each move is counted from the start and not from the last one, so no error adds up: the 10th
    // of 20 is half the way and the last is all of it.
    for (int i = 1; i <= DragFrames; i++) {
        co_await NextFrame(_life);
        _app.Input.Feed(PointerEvent{ePointer::Move, 0, from + way * (float(i) / DragFrames)});
    }
    _app.Input.Feed(PointerEvent{ePointer::Up, 0, from + way});
    co_await Frames(2, _life);
}

Task<> TourPlayer::TypeAsync(Words words) {
    const auto editsText = [&] {
        return _app.Input.EditsText.Value() ? "" : "no text field is being edited; press one first";
    };
    // Text that comes before a field is being edited would have no place to go.
    co_await HoldsAsync(editsText);
    _app.Input.Feed(TextEvent{eTextEdit::Typed, words[0]});
    _app.Input.Feed(TextEvent{eTextEdit::Confirmed, ""});
    co_await Frames(2, _life);
}

Task<> TourPlayer::BackAsync(Words words) {
    const bool isNow = !words.empty() && words[0] == "now";
    if (words.empty() || isNow) {
        // Plain back waits until nothing is coming; back now doesn't.
        if (!isNow) co_await HoldsAsync(&WhatComes);
        _app.Input.PressBack();
        co_return co_await Frames(2, _life);
    }
    // Ends when this coroutine does, also by an exception, so no more presses come once the view
    // is open or the wait has failed.
    Scope pressing(_life);
    const auto press = [&](int) {
        const bool isThere = Passes([&] { return AbsenceOf(words[0]).empty(); });
        // Doesn't press while something is still coming, or the key would hit a screen that the
        // player hasn't seen.
        if (!isThere && WhatComes().empty()) _app.Input.PressBack();
    };
    Every(0.5, Clock::Real, press, pressing);
    co_await WaitAsync({words[0], "60"});
}

Task<> TourPlayer::StickAsync(Words words) {
    _app.Input.Arrows = {float(NumberOf(words[0])), float(NumberOf(words[1]))};
    // Lets go of the stick however the step ends.
    Guard release([this] { _app.Input.Arrows = {}; });
    co_await Delay(NumberOf(words[2]), Clock::Real, _life);
}

Task<> TourPlayer::ExpectAsync(Words words) {
    // With two words it is enough that the thing exists; a third is compared with the text found
    // on it or below it.
    const auto isThere = [&]() -> std::string {
        SceneObject& thing = FindIn(FindView(words[0]), words[1]);
        if (words.size() < 3) return "";
        auto* text = thing.GetBelow<UIText>();
        if (!text) return words[1] + " has no text";
        if (Fits(text->Shown(), words[2])) return "";
        return words[1] + " says \"" + text->Shown() + "\"";
    };
    co_await HoldsAsync(isThere);
}

Task<> TourPlayer::ReadableAsync(Words words) {
    co_await WaitAsync({words[0]});
    co_await CheckAsync(words[0]);
}

Task<> TourPlayer::PictureAsync(Words words) {
    // The picture comes before the check, so it exists even when the screen breaks a rule.
    co_await TakePictureAsync(words[0]);
    co_await CheckAsync("");
}

Task<> TourPlayer::TakePictureAsync(std::string name) {
    _wanted.push_back(std::move(name));
    co_await Until([this] { return _wanted.empty(); }, _life);
}

// What is still on its way in or out gets the time to arrive.
Task<> TourPlayer::CheckAsync(std::string view) {
    std::string faults;
    // Looks at once, after 0.3 s and after 1 s in all. Only faults that the last look still finds
    // are reported.
    for (const double wait : {0.0, 0.3, 0.7}) {
        if (wait > 0) co_await Delay(wait, Clock::Real, _life);
        faults.clear();
        for (const std::string& fault : FaultsOfScreen(view.empty() ? nullptr : &FindView(view)))
            faults += "\n    " + fault;
        if (faults.empty()) co_return;
    }
    throw std::runtime_error("the screen breaks the rules of content/style/README.md:" + faults);
}

Task<> TourPlayer::FilmAsync(Words words) {
    // A film needs drawing in every frame, not just when a picture is wanted.
    DrawsAll = true;
    _film.emplace(_pictures / words[0]);
    co_return;
}

Task<> TourPlayer::SpeedAsync(Words words) {
    // Values beyond the range are cut without an error: speed 10 plays at 6.
    _speed = std::clamp(NumberOf(words[0]), 0.1, 6.0);
    co_return;
}

Task<> TourPlayer::LogsAsync(Words words) {
    _excused.push_back(words[0]);
    co_return;
}

Task<> TourPlayer::QuitsAsync(Words) {
    // Hands on the task without being a coroutine itself, so the test may capture this but nothing
    // local.
    return HoldsAsync([this] { return _app.Quits() ? "" : "the game goes on"; });
}

void TourPlayer::RestartHere() {
    _line--;
    _end = eEnd::Restarts;
}

Task<> TourPlayer::RestartAsync(Words) {
    // Leaves _line as it is, so a Start() with it goes on behind this step. With a complaint there
    // is no restart, and PlayLineAsync() throws the complaint.
    if (_complaint.empty()) _end = eEnd::Restarts;
    co_return;
}
