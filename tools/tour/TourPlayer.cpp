#include "tools/tour/TourPlayer.h"

#include <fnmatch.h>

#include <charconv>
#include <cstdio>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/UIText.h"
#include "engine/world/SceneView.h"
#include "tools/tour/Screen.h"

namespace {

constexpr double Patience = 10;  // seconds that a step waits for what it needs
constexpr int DragFrames = 20;

// Words stand between blanks; "..." keeps blanks, and \n in it is a line break.
std::vector<std::string> WordsOf(const std::string& line) {
    std::vector<std::string> words;
    bool quoted = false, inWord = false;
    for (size_t i = 0; i < line.size(); i++) {
        const char sign = line[i];
        if (!quoted && sign == '#' && !inWord) break;
        if (!quoted && (sign == ' ' || sign == '\t' || sign == '\r')) {
            inWord = false;
            continue;
        }
        if (!std::exchange(inWord, true)) words.emplace_back();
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

// "2", "0.5" or "2s".
double NumberOf(std::string word) {
    if (word.size() > 1 && word.ends_with('s')) word.pop_back();
    double number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || *end) throw std::runtime_error("'" + word + "' is no number");
    return number;
}

bool IsNumber(const std::string& word) {
    return !word.empty() && (std::isdigit(uint8_t(word[0])) || word[0] == '.');
}

double SecondsOf(const std::vector<std::string>& words, size_t at) {
    return words.size() > at ? NumberOf(words[at]) : Patience;
}

}  // namespace

const std::map<std::string, TourPlayer::Kind>& TourPlayer::Kinds() {
    static const std::map<std::string, Kind> kinds = {
        {"wait", {"wait VIEW [SECONDS], or wait SECONDS", 1, &TourPlayer::WaitAsync}},
        {"gone", {"gone VIEW [SECONDS]", 1, &TourPlayer::GoneAsync}},
        {"press", {"press VIEW BUTTON [SECONDS to hold it]", 2, &TourPlayer::PressAsync}},
        {"drag", {"drag VIEW THING RIGHT UP, in units of the 720 x 1280 screen", 4, &TourPlayer::DragAsync}},
        {"type", {"type \"TEXT\", into the field that was pressed", 1, &TourPlayer::TypeAsync}},
        {"back", {"back", 0, &TourPlayer::BackAsync}},
        {"stick", {"stick RIGHT UP SECONDS, each -1 to 1", 3, &TourPlayer::StickAsync}},
        {"expect", {"expect VIEW THING [\"TEXT\"], * stands for anything", 2, &TourPlayer::ExpectAsync}},
        {"picture", {"picture NAME", 1, &TourPlayer::PictureAsync}},
        {"speed", {"speed TIMES, 0.1 to 6", 1, &TourPlayer::SpeedAsync}},
    };
    return kinds;
}

TourPlayer::TourPlayer(App& app, std::filesystem::path tour, std::filesystem::path pictures)
    : _app(app),
      _tour(std::move(tour)),
      _pictures(std::move(pictures)) {}

TourPlayer::~TourPlayer() = default;

void TourPlayer::Teach(std::string name, std::string usage, Step step) {
    _taught[std::move(name)] = {std::move(usage), std::move(step)};
}

void TourPlayer::Start() {
    std::filesystem::remove_all(_pictures);
    std::filesystem::create_directories(_pictures);
    // Begun after everything that draws, so that it sees the finished picture.
    EachFrame(
        Phase::Draw,
        [this] {
            for (const std::string& name : std::exchange(_wanted, {}))
                SceneView::Current().Picture().WritePng(_pictures / (name + ".png"));
        },
        _life);
    _life.Start(PlayAsync());
}

Task<> TourPlayer::PlayAsync() {
    Guard ends([this] { _ended = true; });
    const auto text = ReadFile(_tour);
    if (!text) {
        std::printf("there is no tour %s\n", _tour.c_str());
        co_return;
    }
    int number = 0;
    for (const std::string_view line : SplitText(*text, "\n")) {
        number++;
        const std::string place = _tour.string() + ":" + std::to_string(number) + ": ";
        const auto outcome = co_await Settle(PlayLineAsync(std::string(line)));
        if (outcome) {
            if (!line.empty() && line[0] != '#') std::printf("%s%s\n", place.c_str(), std::string(line).c_str());
            std::fflush(stdout);
            continue;
        }
        if (outcome.WasCancelled) throw Cancelled();
        TakePicture("failed");
        co_await Frames(2, _life);
        try {
            std::rethrow_exception(outcome.Error);
        } catch (const std::exception& error) {
            std::printf("%s%s\n  FAILED: %s\n  See %s\n", place.c_str(), std::string(line).c_str(), error.what(),
                        (_pictures / "failed.png").c_str());
        }
        co_return;
    }
    _succeeded = true;
}

Task<> TourPlayer::PlayLineAsync(std::string line) {
    Words words = WordsOf(line);
    if (words.empty()) co_return;
    const std::string name = words[0];
    words.erase(words.begin());
    if (const auto taught = _taught.find(name); taught != _taught.end()) {
        taught->second.second(words);
        co_return;
    }
    const auto kind = Kinds().find(name);
    if (kind == Kinds().end()) {
        std::string known;
        for (const auto& [it, about] : Kinds()) known += "\n    " + about.Usage;
        for (const auto& [it, about] : _taught) known += "\n    " + about.first;
        throw std::runtime_error("there is no step '" + name + "'; there are:" + known);
    }
    if (words.size() < kind->second.Least) throw std::runtime_error("write " + kind->second.Usage);
    co_await (this->*kind->second.Play)(std::move(words));
}

Task<> TourPlayer::HoldsAsync(std::function<std::string()> test, double seconds) {
    std::string against;
    const auto holds = [&] {
        try {
            against = test();
        } catch (const std::runtime_error& error) {
            against = error.what();
        }
        return against.empty();
    };
    if (!co_await Until(holds, seconds, _life)) throw std::runtime_error(against);
}

Task<> TourPlayer::WaitAsync(Words words) {
    if (IsNumber(words[0])) {
        co_await Delay(NumberOf(words[0]), Clock::Real, _life);
        co_return;
    }
    const auto isOpen = [&] { return FindView(words[0]), std::string(); };
    co_await HoldsAsync(isOpen, SecondsOf(words, 1));
}

Task<> TourPlayer::GoneAsync(Words words) {
    const auto isGone = [&] {
        try {
            FindView(words[0]);
        } catch (const std::runtime_error&) {
            return std::string();
        }
        return words[0] + " is still open";
    };
    co_await HoldsAsync(isGone, SecondsOf(words, 1));
}

// The place on the screen where a finger meets the thing, as soon as it would.
Task<Vec2> TourPlayer::TouchableAsync(std::string view, std::string name) {
    Vec2 place;
    const auto isTouchable = [&]() -> std::string {
        SceneObject& target = FindIn(FindView(view), name);
        UIRect& rect = *UIRect::Of(target);
        place = rect.ToPixels(rect.Area().Center());
        const Widget* touched = Canvases::Current().Touched(place);
        if (!touched) return name + " is out of reach: nothing takes a finger there";
        for (const SceneObject* at = &touched->Object(); at; at = at->Parent())
            if (at == &target) return "";
        return name + " is covered by " + touched->Object().Path();
    };
    co_await HoldsAsync(isTouchable, Patience);
    co_return place;
}

Task<> TourPlayer::PressAsync(Words words) {
    const Vec2 place = co_await TouchableAsync(words[0], words[1]);
    _app.Input.Feed(PointerEvent{ePointer::Down, 0, place});
    co_await Delay(words.size() > 2 ? NumberOf(words[2]) : 0.1, Clock::Real, _life);
    _app.Input.Feed(PointerEvent{ePointer::Up, 0, place});
    co_await Frames(2, _life);
}

Task<> TourPlayer::DragAsync(Words words) {
    const Vec2 from = co_await TouchableAsync(words[0], words[1]);
    const float unit = FindView(words[0]).GetAbove<Canvas>()->PixelsOfUnit();
    const Vec2 way = Vec2{float(NumberOf(words[2])), float(NumberOf(words[3]))} * unit;
    _app.Input.Feed(PointerEvent{ePointer::Down, 0, from});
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
    co_await HoldsAsync(editsText, Patience);
    _app.Input.Feed(TextEvent{eTextEdit::Typed, words[0]});
    _app.Input.Feed(TextEvent{eTextEdit::Confirmed, ""});
    co_await Frames(2, _life);
}

Task<> TourPlayer::BackAsync(Words) {
    _app.Input.PressBack();
    co_await Frames(2, _life);
}

Task<> TourPlayer::StickAsync(Words words) {
    _app.Input.Arrows = {float(NumberOf(words[0])), float(NumberOf(words[1]))};
    Guard release([this] { _app.Input.Arrows = {}; });
    co_await Delay(NumberOf(words[2]), Clock::Real, _life);
}

Task<> TourPlayer::ExpectAsync(Words words) {
    const auto isThere = [&]() -> std::string {
        SceneObject& thing = FindIn(FindView(words[0]), words[1]);
        if (words.size() < 3) return "";
        auto* text = thing.GetBelow<UIText>();
        if (!text) return words[1] + " has no text";
        if (fnmatch(words[2].c_str(), text->Shown().c_str(), 0) == 0) return "";
        return words[1] + " says \"" + text->Shown() + "\"";
    };
    co_await HoldsAsync(isThere, Patience);
}

Task<> TourPlayer::PictureAsync(Words words) {
    TakePicture(words[0]);
    co_await NextFrame(_life);
}

Task<> TourPlayer::SpeedAsync(Words words) {
    _speed = std::clamp(NumberOf(words[0]), 0.1, 6.0);
    co_return;
}

void TourPlayer::TakePicture(const std::string& name) { _wanted.push_back(name); }
