// What pictures cost a phone: the memory that they take, the wait for a screen that shows them for the first time,
// and the frames that are late because of them. The tours in tours/bench play the real game for it, each on a new
// device, with all pictures unpacked and a driver that keeps them. Their time stands still while something loads,
// so what a player waits for here is work, and fades take no time.

#include <benchmark/benchmark.h>
#include <sys/mman.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstring>
#include <limits>
#include <map>
#include <set>

#include "engine/base/BenchRatio.h"
#include "engine/base/TestPaths.h"
#include "engine/base/Text.h"
#include "engine/platform/Files.h"
#include "engine/ui/UIImage.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/SpriteRenderer.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "tools/pictures/StillDriver.h"
#include "tools/tour/GameProcess.h"
#include "tools/tour/GameTour.h"
#include "tools/tour/Screen.h"
#include "tools/tour/ServerProcess.h"

namespace {

const std::filesystem::path Folder = BuildDir() / "../tours/pictures.world";
constexpr int Runs = 4;
constexpr size_t LargestPicture = size_t(Image::LargestSide) * Image::LargestSide * 4;

ENUM(eMeasure, int32_t, Lobby = 0, AllLinks, Lesson, ThirdLesson, Ultimate, BonusBoard, RestOfLesson, Hub, Squad,
     Vavi, Blackboard)

// The least of all runs: whatever disturbs one only adds to it.
struct Least {
    double Value = std::numeric_limits<double>::infinity();
    void Take(double value) { Value = std::min(Value, value); }
};

// Written by the processes of the game: seconds, and millions of bytes.
struct Figures {
    struct Of {
        Least Seconds, Floor, HandedOver, Unpacked, Shown, Resident, Peak;
    };
    std::array<Of, EnumCount<eMeasure>> All;
    Least Window;  // what a window takes, with the libraries of the machine's own driver
    Of& operator[](eMeasure measure) { return All[size_t(measure)]; }
};

// --- In the game's process ---

// VmRSS, or VmHWM, which is its peak.
double MemoryOf(std::string_view field) {
    const std::string status = ReadFile("/proc/self/status").value_or("");
    return std::atof(status.c_str() + status.find(field) + field.size() + 1) * 1024 / 1e6;
}

std::set<SpriteRef> SpritesShown() {
    std::set<SpriteRef> shown;
    const auto add = [&shown](const auto& all) {
        for (const auto* it : all)
            if (it->Sprite && it->Enabled() && it->Object().ActiveInTree()) shown.insert(it->Sprite);
    };
    const SceneObject& screens = Stage::Current().Lasting();
    add(screens.GetAllBelow<UIImage>());
    add(screens.GetAllBelow<SpriteRenderer>());
    add(screens.GetAllBelow<MeshRenderer>());
    return shown;
}

std::string PixelsOf(const Sprite& sprite) {
    const Image sheet = PictureOnChip(sprite.Sheet->Name());
    const int left = int(sprite.From.X * float(sheet.Width)), right = int(sprite.To.X * float(sheet.Width));
    const int top = int(sprite.To.Y * float(sheet.Height)), bottom = int(sprite.From.Y * float(sheet.Height));
    std::string pixels;
    for (int y = top; y < bottom; y++) pixels.append(sheet.At(left, y), sheet.At(right, y));
    return pixels;
}

std::string Packed(const std::string& pixels) {
    uLongf size = compressBound(pixels.size());
    std::string packed(size, '\0');
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(pixels.data()),
             pixels.size());
    packed.resize(size);
    return packed;
}

// The steps with which a tour measures.
class Measuring {
public:
    Measuring(TourPlayer& player, Figures& figures) : _player(player), _figures(figures) {
        player.Teach({"weigh MEASURE", 1, std::bind_front(&Measuring::WeighAsync, this)});
        player.Teach({"reach MEASURE VIEW BUTTON NEWVIEW", 4, std::bind_front(&Measuring::ReachAsync, this)});
        player.Teach({"frames MEASURE, which the longest from here on counts for", 1,
                      std::bind_front(&Measuring::FramesAsync, this)});
        EachFrame(Phase::Drawn, [this] { EndFrame(); }, _life);
    }

    // The floor of a frame is to copy a picture as large as the screen into new memory.
    void Finish() {
        constexpr int copies = 20;
        const Image screen = Image::Of(720, 1280);
        const auto copy = [&pixels = screen.Pixels] {
            for (int i = 0; i < copies; i++) {
                void* fresh =
                    mmap(nullptr, pixels.size(), PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
                std::memcpy(fresh, pixels.data(), pixels.size());
                munmap(fresh, pixels.size());
            }
        };
        const double floor = SecondsOf(copy) / copies;
        for (const auto& [measure, longest] : _longest) {
            Figures::Of& of = _figures[measure];
            of.Seconds.Take(longest.Seconds);
            of.HandedOver.Take(longest.HandedOver);
            of.Floor.Take(floor);
        }
    }

private:
    static eMeasure MeasureOf(const std::string& word) {
        if (const auto measure = EnumFromName<eMeasure>(word)) return *measure;
        throw std::runtime_error("there is no measure '" + word + "'");
    }

    Task<> WeighAsync(TourPlayer::Words words) {
        constexpr int second = 60;  // in pictures
        const Texture::Weight weight = Texture::Weigh(second);
        Figures::Of& of = _figures[MeasureOf(words[0])];
        of.Unpacked.Take(double(weight.Unpacked) / 1e6);
        of.Shown.Take(double(weight.Shown) / 1e6);
        of.Resident.Take(MemoryOf("VmRSS") - _figures.Window.Value);
        of.Peak.Take(MemoryOf("VmHWM") - _figures.Window.Value);
        co_return;
    }

    // From the tap to the first frame that draws every sheet which the new view shows when it has settled, without
    // the driver's time. The floor is to unpack the pixels that are shown since then, and no others.
    Task<> ReachAsync(TourPlayer::Words words) {
        constexpr int settling = 20;  // frames
        const auto before = SpritesShown();
        const auto now = [] { return SecondsNow(CLOCK_MONOTONIC) - AllHandedOver().Seconds; };
        const double began = now();
        std::vector<std::pair<double, std::set<uint32_t>>> frames;
        Scope watching(_life);
        const auto look = [&] {
            const auto drawn = TakeDrawn();
            if (IsOpen(words[3])) frames.emplace_back(now(), drawn);
        };
        EachFrame(Phase::Drawn, look, watching);
        co_await _player.PlayLineAsync("press " + words[1] + " " + words[2] + " 0");
        co_await _player.HoldsAsync([&] { return frames.size() >= settling ? "" : words[3] + " didn't open"; });
        watching.End();
        const auto isWhole = [&frames](const auto& it) {
            return std::ranges::includes(it.second, frames.back().second);
        };
        const double reached = std::ranges::find_if(frames, isWhole)->first;
        Figures::Of& of = _figures[MeasureOf(words[0])];
        of.Seconds.Take(reached - began);

        std::vector<std::string> packed;
        for (const SpriteRef& it : SpritesShown())
            if (!before.contains(it)) packed.push_back(Packed(PixelsOf(*it)));
        std::vector<Bytef> room(LargestPicture);
        const auto unpack = [&packed, &room] {
            for (const std::string& it : packed) {
                uLongf size = room.size();
                uncompress(room.data(), &size, reinterpret_cast<const Bytef*>(it.data()), it.size());
            }
        };
        for (int i = 0; i < Runs; i++) of.Floor.Take(SecondsOf(unpack, CLOCK_MONOTONIC));
    }
    static bool IsOpen(const std::string& view) {
        try {
            FindView(view);
        } catch (const std::runtime_error&) {
            return false;
        }
        return Service<UITransitionModel>().Alpha < 1;
    }

    Task<> FramesAsync(TourPlayer::Words words) {
        _frames = &_longest[MeasureOf(words[0])];
        co_return;
    }
    // In the processor's own time, as a busy machine may stop any frame.
    void EndFrame() {
        const double now = SecondsNow(CLOCK_THREAD_CPUTIME_ID) - SecondsFreeing();
        const double handed = double(AllHandedOver().Bytes) / 1e6;
        const double seconds = now - std::exchange(_now, now), bytes = handed - std::exchange(_handed, handed);
        if (!_frames) return;
        _frames->Seconds = std::max(_frames->Seconds, seconds);
        _frames->HandedOver = std::max(_frames->HandedOver, bytes);
    }

    TourPlayer& _player;
    Figures& _figures;
    double _now = 0, _handed = 0;
    struct Longest {
        double Seconds = 0, HandedOver = 0;
    };
    std::map<eMeasure, Longest> _longest;
    Longest* _frames = nullptr;  // of the part that runs
    Scope _life;
};

void PlayTour(const std::string& name, Figures& figures) {
    const ServerProcess server(Folder);
    TourState& state = InSharedMemory<TourState>();
    const auto play = [&] {
        std::freopen((Folder / "tour.log").c_str(), "w", stdout);
        GameTour tour("bench/" + name, Folder, server, state, Window::Show::Offscreen);
        tour.Player().DrawsAll = true;
        Measuring measuring(tour.Player(), figures);
        tour.Play();
        measuring.Finish();
    };
    if (!RunApart(play) || state.End != TourPlayer::eEnd::Succeeded)
        throw std::runtime_error(name + " failed:\n" + ReadFile(Folder / "tour.log").value_or(""));
}

// --- The process that asks ---

Figures& AllFigures() {
    static Figures& all = [] -> Figures& {
        std::filesystem::current_path(SourceDir());
        Figures& figures = InSharedMemory<Figures>();
        const auto openWindow = [&figures] {
            Engine engine({.Show = Window::Show::Unwatched, .Device = Folder / "window"});
            const double before = MemoryOf("VmRSS");
            engine.Window.Open();
            figures.Window.Take(MemoryOf("VmRSS") - before);
        };
        if (!RunApart(openWindow)) throw std::runtime_error("there is no window to weigh");
        PlayTour("held", figures);
        for (int run = 0; run < Runs; run++)
            for (const char* tour : {"lesson", "hub", "vavi", "blackboard"}) PlayTour(tour, figures);
        return figures;
    }();
    return all;
}

void Held(benchmark::State& state, eMeasure measure, double goal) {
    const auto& of = AllFigures()[measure];
    for (auto _ : state) state.SetIterationTime(0);
    state.SetLabel(
        Format("{0:0} MB unpacked, {1:0} MB shown in the last second, ", of.Unpacked.Value, of.Shown.Value) +
        Verdict(of.Unpacked.Value, goal, " MB"));
}

void Resident(benchmark::State& state, eMeasure measure, Least Figures::Of::* value, double goal) {
    const double megabytes = (AllFigures()[measure].*value).Value;
    for (auto _ : state) state.SetIterationTime(0);
    state.SetLabel(Format("{0:0} MB, ", megabytes) + Verdict(megabytes, goal, " MB"));
}

void Report(benchmark::State& state, const Figures::Of& of, const std::string& more, double goal) {
    const double ratio = of.Seconds.Value / of.Floor.Value;
    for (auto _ : state) state.SetIterationTime(of.Seconds.Value);
    state.SetLabel(Format("floor {0:0.0} ms, ratio {1:0.0}, ", of.Floor.Value * 1e3, ratio) + more +
                   Verdict(ratio, goal));
}
void Reach(benchmark::State& state, eMeasure screen, double goal) {
    Report(state, AllFigures()[screen], "", goal);
}
void LongestFrame(benchmark::State& state, eMeasure part, double goal) {
    const auto& of = AllFigures()[part];
    Report(state, of, Format("{0:0.0} MB handed to the driver at once, ", of.HandedOver.Value), goal);
}

#define MEASURE(...) BENCHMARK_CAPTURE(__VA_ARGS__)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond)

MEASURE(Held, Lobby, eMeasure::Lobby, 180);
MEASURE(Held, AllLinks, eMeasure::AllLinks, 320);
MEASURE(Held, Lesson, eMeasure::Lesson, 300);
MEASURE(Resident, Lesson, eMeasure::Lesson, &Figures::Of::Resident, 450);
MEASURE(Resident, ThirdLesson, eMeasure::ThirdLesson, &Figures::Of::Resident, 450);
MEASURE(Resident, Peak, eMeasure::ThirdLesson, &Figures::Of::Peak, 530);
// Where the floors were 25, 40, 17 and 13 ms: 160, 60, 80 and 80 ms.
MEASURE(Reach, Hub, eMeasure::Hub, 6.5);
MEASURE(Reach, Squad, eMeasure::Squad, 1.5);
MEASURE(Reach, Vavi, eMeasure::Vavi, 4.8);
MEASURE(Reach, Blackboard, eMeasure::Blackboard, 6.1);
// Where the floor was 7.5 ms: 15 ms, so that at most one picture is late.
MEASURE(LongestFrame, Ultimate, eMeasure::Ultimate, 2);
MEASURE(LongestFrame, BonusBoard, eMeasure::BonusBoard, 2);
MEASURE(LongestFrame, RestOfLesson, eMeasure::RestOfLesson, 2);

}  // namespace
