// What a player waits for, and what the lobby costs while he does nothing. Every measure is taken in a new
// process, with the content on the device, at 60 frames a second and without filling pixels, which is a graphics
// chip's work.

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/animation/Animator.h"
#include "engine/base/BenchRatio.h"
#include "engine/base/TestPaths.h"
#include "engine/base/Text.h"
#include "engine/graphics/Font.h"
#include "engine/platform/Files.h"
#include "engine/platform/Worker.h"
#include "engine/scene/Template.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/app/Engine.h"
#include "game/app/Game.h"
#include "game/app/Scenes.h"
#include "game/battle/flow/Battles.h"
#include "game/data/StageTables.h"
#include "game/data/TableExtension.h"
#include "game/data/base/BaseTable.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/login/UILoginModel.h"
#include "game/ui/screens/stages/squad/BattleEntry.h"
#include "tools/tour/ServerProcess.h"

namespace {

// All processes of a bench share this folder: measures.json goes back and forth in it and the game
// keeps its device files there. ServerProcess empties it, so the server has to start before the
// first measures are written.
const std::filesystem::path Folder = BuildDir() / "../tours/bench.world";
// Runs counts the runs that are kept; AllMeasures() makes one more. 2000 frames of 1/60 s are
// about 33 seconds of game time.
constexpr int Runs = 3, RestingFrames = 2000;
// Both are seconds, while Now() counts milliseconds, hence the factors of 1000 further down.
constexpr double FrameSeconds = 1.0 / 60, LongestStep = 120;

// Milliseconds, the same for all processes.
double Now() { return SecondsNow(CLOCK_MONOTONIC) * 1e3; }

// Fixed: a wait that is wanted, and no work. Driver: work of the graphics driver, which here is one in software.
ENUM(eStep, int32_t, Work = 0, Fixed, Driver)

struct Step {
    std::string Name;
    double Milliseconds = 0;
    // Tell() adds Fixed steps to the wait and all others to the work; Driver steps are also summed
    // apart, so that they can be taken off again.
    eStep Kind = eStep::Work;
    FIELDS(Name, Milliseconds, Kind)
};

// A part of the road, and the files that were loaded on it.
struct Way {
    std::vector<Step> Steps;
    // Found by the first game run alone; AllMeasures() hands them on to the later runs.
    std::vector<std::string> Addresses;
    // Milliseconds that TimeFloor() needs to read and decode the files at Addresses.
    double Floor = 0;
    FIELDS(Steps, Addresses, Floor)
};

// Goes from process to process as a file.
struct Measures {
    std::string Server;
    // Taken by the asking process just before it starts the game. The monotonic clock is common to
    // all processes, so the game can count its own launch as its first step.
    double Began = 0;
    Way ToLogin, ToLobby, ToLesson;
    int32_t Sprites = 0, Texts = 0, Figures = 0;
    // Milliseconds of processor time per frame, from TimeFrames().
    double LobbyFrame = 0, PageFrame = 0;
    FIELDS(Server, Began, ToLogin, ToLobby, ToLesson, Sprites, Texts, Figures, LobbyFrame, PageFrame)

    void Write() const { ReplaceFile(Folder / "measures.json", ToJson(*this).Write()); }
    // The file has to exist and be valid JSON; AllMeasures() writes it before it starts a process.
    static Measures Read() {
        Measures read;
        FieldReader reader;
        ReadJson(read, *Json::Parse(*ReadFile(Folder / "measures.json")), reader);
        return read;
    }
};

// --- The game's process ---

class Start {
public:
    // The first step starts at Began and not here, so it includes the spawning of the process and
    // the loading of its libraries.
    explicit Start(Measures& measures) : _measures(measures), _way(&measures.ToLogin), _last(measures.Began) {
        Ended("process and libraries");
        const ProjectSettings settings{.Server = measures.Server};
        // Comes before the first OpenGL call, which needs a current context.
        _engine.emplace(Engine::Options{Window::Show::Offscreen, Folder / "device", settings.Content()});
        glEnable(GL_RASTERIZER_DISCARD);  // without a graphics chip, filling pixels is most of a frame
        // Only for the run that lists: ListFiles() asks at the end of a way what is loaded then.
        if (_lists) _engine->Assets.KeepFor(_life);
        Ended("window and engine", eStep::Driver);
        _game.emplace(*_engine, settings);
        Service<TutorialController>().Scripts.clear();
        Ended("composition");
    }

    void ToLogin() {
        Scope watching;
        // Splits one frame between two steps. Once the splash exists, the step of its files ends
        // just before drawing, and the drawing itself falls into "first picture". Ending the scope
        // keeps this from happening again in a later frame.
        const auto endBeforeDrawing = [&] {
            if (Stage::Current().Lasting().Find("Splash")) {
                Ended("the splash's files");
                watching.End();
            }
        };
        _engine->View.BeforeDrawing.Subscribe(endBeforeDrawing, watching);
        RunUntil("first picture: shaders and textures", [&] { return watching.Ended(); }, eStep::Driver);
        RunUntilLoaded("overlays, fonts, login screens, behind the splash");
        // What was loading behind the splash has been counted in the step before, so the remainder
        // is a mere wait.
        RunUntil("the rest of the splash", [] { return Ui().IsOpen("UILoginBack"); }, eStep::Fixed);
        RunUntil("checks", [] { return Shows("UILogin"); });
        // Listing comes after the last step has ended, and ToLobby() resets _last, so its time
        // lands in no step.
        ListFiles();
    }

    void ToLobby() {
        // Relies on ToLogin(), which returns only when UILogin is shown.
        auto& login = *Ui().Find<UILoginModel>();
        // Each event is sent only while the login isn't at its last stage, so a device that is
        // signed in already gets none of them.
        for (const char* event : {"Term_1", "Term_GameStart", "SignInWithGuest"})
            if (login.LoginStep.Value() != UILoginModel::eLoginStep::Login) login.View->OnClickEvent(event);
        Rest(1);

        _way = &_measures.ToLobby;
        // The clock starts anew at the touch; signing in and the rest before it belong to no step.
        _last = Now();
        login.View->OnClickEvent("PlayGame");
        auto& transition = Service<UITransitionModel>();
        RunUntil("catalogue", [&] { return login.Progress.Step.Value() != "Download Resource"; });
        // The steps are told apart by the login's progress texts. If this text never came,
        // RunUntil() would throw after 120 seconds.
        RunUntil("tables, store", [&] { return login.Progress.Step.Value() == "Connect Server"; });
        RunUntil("before the request", [] { return Service<MainServerHandler>().IsReq().Value(); }, eStep::Fixed);
        // The last use of login, because the steps that follow wait for its screen to close.
        RunUntil("account", [&] { return login.Progress.IsLeaving.Value(); });
        RunUntilLoaded("the lobby's files, behind the farewell");
        RunUntil("the rest of the farewell, and the cover", [] { return !Ui().IsOpen("UILogin"); }, eStep::Fixed);
        // The cover must have begun to fade, and the lobby must be loaded with no picture
        // outstanding; otherwise the step would end on a lobby with gaps.
        RunUntil("lobby", [&] { return transition.Alpha < 1 && Shows("UILobby") && !LacksPictures(); });
        ListFiles();
    }

    void ToLesson() {
        // CompareRest() has closed the lobby, so it is opened again and left to settle before the
        // clock starts.
        _engine->Services.Get<Scenes>().OpenLobby({});
        Rest(3);

        _way = &_measures.ToLesson;
        _last = Now();
        const auto& battles = Service<Battles>();
        EnterBattle(*Service<StageTable>().Find(1), Service<PlayerDataManager>().Heroes->GetDeckInfo(0));
        // The next step follows the pointer from Current(), so this one has to come first.
        RunUntil("the cover closes", [&] { return battles.Current() != nullptr; }, eStep::Fixed);
        RunUntil("files, stage, heroes", [&] { return battles.Current()->IsBattleReady.Value(); });
        RunUntil("first frame", [] { return Service<UITransitionModel>().Alpha < 1; });
        ListFiles();
    }

    // The page has the same pictures, texts and figures, side by side on one canvas, and nothing that knows a
    // game.
    void CompareRest() {
        Rest(3);
        SceneObject& page = _engine->Stage.Lasting().AddChild("Page");
        // Inactive while the lobby is timed, so that the copy doesn't add to the lobby's own
        // frame.
        page.SetActive(false);
        page.Add<Canvas>();
        for (const auto& it : Ui().AllEvents()) CopyShown(it->View->Object(), page);
        _measures.LobbyFrame = TimeFrames();

        // The copies have been made by now, so the originals can go. Only one of the two is active
        // during each timing.
        _engine->Services.Get<Scenes>().Close();
        Ui().CloseAll();
        page.SetActive(true);
        _measures.PageFrame = TimeFrames();
        page.Destroy();
    }

private:
    static UIController& Ui() { return Service<UIController>(); }
    static bool Shows(ScreenId screen) {
        const CallUIEvent* it = Ui().Find(screen);
        return it && it->View && it->IsCompleteLoading;
    }
    static bool LacksPictures() {
        return std::ranges::any_of(Stage::Current().Lasting().GetAllBelow<UIImage>(), &UIImage::Waits);
    }

    // Later runs get their addresses with the measures and skip this, which also spares them the
    // search.
    void ListFiles() {
        if (!_lists) return;
        const Assets& all = _engine->Assets;
        for (const std::string& it : all.Beginning("")) {
            // Get() asks for one type at a time, so an address is tried as each type that a file
            // can become.
            const bool isLoaded = all.Get<const Atlas>(it) || all.Get<const Font>(it) ||
                                  all.Get<const Template>(it) || all.Get<const Animation>(it) ||
                                  all.Get<const SoundClip>(it) || all.Get<const AssetFile>(it);
            // An address goes to the first way that loaded it and to no later one. It enters
            // _listed only when it is loaded, so a file that is still missing here can be listed
            // by the next way.
            if (isLoaded && _listed.insert(it).second) _way->Addresses.push_back(it);
        }
    }

    // Steps adjoin without gaps: with _last at 1000 and now at 1250, this step gets 250 ms and the
    // next begins at 1250.
    void Ended(const char* step, eStep kind = eStep::Work) {
        const double now = Now();
        _way->Steps.push_back({step, now - std::exchange(_last, now), kind});
    }
    // Keeps to 60 frames a second. After a frame of 5 ms it sleeps for the other 11.7; after one
    // of 20 ms the rest is negative and the next frame starts at once. The game is told the time
    // that really passed.
    void Frame() {
        std::this_thread::sleep_for(
            std::chrono::duration<double, std::milli>(_frame + FrameSeconds * 1000 - Now()));
        const double now = Now();
        _engine->Frames.Frame((now - std::exchange(_frame, now)) / 1000);
    }
    // The condition is tested before the first frame, so a step that is done already costs none.
    // An exception here ends the process with a failure, which RunAs() notices.
    void RunUntil(const char* step, const std::function<bool()>& isDone, eStep kind = eStep::Work) {
        for (; !isDone(); Frame())
            if (Now() - _last > LongestStep * 1000) throw std::runtime_error(Format("no end of '{0}'", step));
        Ended(step, kind);
    }
    // Work that a fixed wait hides from the player counts as work all the same.
    void RunUntilLoaded(const char* step) {
        // Three tests in a row must find no work, because a finished load can set off another one
        // in the next frame. Any work sets the count back to 0.
        int idleFrames = 0;
        RunUntil(step, [&idleFrames] { return (idleFrames = WorksUnderWay() ? 0 : idleFrames + 1) > 2; });
    }
    void Rest(double seconds) {
        for (const double end = Now() + seconds * 1000; Now() < end;) Frame();
    }

    // Goes down the tree and leaves out an inactive object with everything below it.
    void CopyShown(SceneObject& object, SceneObject& page) {
        if (!object.ActiveSelf()) return;
        // A figure is copied whole and not entered, so images inside it don't count as sprites.
        if (object.Parent()->Name() == "SkeletonActorRoot") {
            object.Copy(&page);
            _measures.Figures++;
            return;
        }
        if (const auto* image = object.Get<UIImage>()) {
            page.AddChild("Sprite").Add<UIImage>().Sprite = image->Sprite;
            _measures.Sprites++;
        }
        if (auto* text = object.Get<UIText>()) {
            page.AddChild("Text").Add<UIText>().Set(text->Shown());
            _measures.Texts++;
        }
        for (SceneObject& child : object.Children()) CopyShown(child, page);
    }

    // The processor's time of a frame up to its drawing, layouts included: the mean, so that what comes once a
    // second counts.
    double TimeFrames() {
        // Processor time of this thread alone: sleeping and the work of other threads don't count.
        const auto used = [] { return SecondsNow(CLOCK_THREAD_CPUTIME_ID) * 1e3; };
        double began = 0, all = 0;
        Scope timing;
        // Adds what was used from the start of the frame to the moment before drawing. The scope
        // ends with the method, so the subscription doesn't outlive the locals that it refers to.
        _engine->View.BeforeDrawing.Subscribe([&] { all += used() - began; }, timing);
        for (int i = 0; i < RestingFrames; i++) {
            began = used();
            // Runs without pacing, yet tells the game 1/60 s each time. Something that comes once
            // a second thus comes about 33 times in the mean.
            _engine->Frames.Frame(FrameSeconds);
        }
        return all / RestingFrames;
    }

    Measures& _measures;
    Way* _way;
    // Reads _measures, so it has to be declared after it: members are initialised in the order of
    // their declaration.
    const bool _lists = _measures.ToLogin.Addresses.empty();  // the first run finds out what is loaded
    std::set<std::string> _listed;
    double _last, _frame = 0;
    // Members are destroyed from the last to the first: _life ends, then the game, and then the
    // engine that the game was built on.
    std::optional<Engine> _engine;
    std::optional<Game> _game;
    Scope _life;
};

// --- The floor's process ---

void Decode(const AssetCatalogue::Asset& asset, std::vector<uint8_t> bytes) {
    // Results are thrown away, since only the time counts. Tables are known by their address and
    // not by their kind; whatever is left is parsed as JSON.
    if (asset.Kind == "atlas") {
        ByteReader reader(bytes);
        Json::Parse(reader.Text());
        // After the JSON text come the sheets, one encoded image after another up to the end of
        // the bytes.
        while (reader.Left() > 0) {
            const std::string_view sheet = reader.TextView();
            Image::Decode({reinterpret_cast<const uint8_t*>(sheet.data()), sheet.size()});
        }
    } else if (asset.Kind == "font") {
        Font::Load(std::move(bytes));
    } else if (asset.Kind == "sound") {
        SoundClip::Decode(bytes);
    } else if (const auto table = std::ranges::find(AllTables(), asset.Address, &TableEntry::BinaryAssetKey);
               table != AllTables().end()) {
        table->Make()->LoadDataFromByteArray(bytes);
    } else {
        Json::Parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
}

// Each file once, one after the other.
void TimeFloor(Way& way) {
    const std::set<std::string> wanted(way.Addresses.begin(), way.Addresses.end());
    // Reading the two catalogues is part of the floor.
    const double began = Now();
    for (const char* shelf : {"package", "remote"}) {
        const std::filesystem::path folder = BuildDir() / "../content" / shelf;
        AssetCatalogue catalogue;
        FieldReader reader;
        ReadJson(catalogue, *Json::Parse(*ReadFile(folder / AssetCatalogue::FileName)), reader);
        for (const auto& bundle : catalogue.Bundles)
            for (const auto& asset : bundle.Assets)
                if (wanted.contains(asset.Address))
                    Decode(asset, ReadPart(folder / bundle.File, asset.Offset, asset.Size));
    }
    way.Floor = Now() - began;
}

// Reads all measures, fills in its own part and writes everything back, so the floor's process
// keeps what the game's process has found.
void PlayRole(std::string_view role) {
    Measures measures = Measures::Read();
    if (role == "--game") {
        Start start(measures);
        start.ToLogin();
        start.ToLobby();
        // Needs the lobby that ToLobby() leaves open, and closes it; ToLesson() opens it again.
        start.CompareRest();
        start.ToLesson();
    } else {
        Services none;  // tables tell the present ones that they are loaded
        TimeFloor(measures.ToLogin);
        TimeFloor(measures.ToLobby);
        TimeFloor(measures.ToLesson);
    }
    measures.Write();
}

// --- The process that asks ---

void RunAs(std::string role) {
    // The link names the running program itself, whatever the working folder or the first
    // argument.
    std::string program = std::filesystem::read_symlink("/proc/self/exe");
    char* arguments[] = {program.data(), role.data(), nullptr};
    pid_t process = 0;
    int status = 0;
    // posix_spawn returns an error number instead of setting errno. A status other than 0 covers
    // both an exit code and a death by signal.
    if (posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0 ||
        waitpid(process, &status, 0) != process || status != 0)
        throw std::runtime_error("the run with " + role + " failed");
}

const std::vector<Measures>& AllMeasures() {
    // Measured once, when the first benchmark asks; the others get the same results. The server
    // lives only as long as the measuring.
    static const std::vector<Measures> all = [] {
        const ServerProcess server(Folder);
        server.Switch("account", *Json::Parse(R"({"Tutorials": true})"));  // no first battle on the way
        std::vector<Measures> runs;
        // Only the server, the start time and the addresses go into a run. Its steps start out
        // empty, as Ended() appends to them.
        Measures next{.Server = server.Address()};
        for (int run = 0; run <= Runs; run++) {
            next.Began = Now();
            next.Write();
            RunAs("--game");
            RunAs("--floor");
            // Run 0 starts without addresses and therefore lists them; runs 1 to 3 find them here
            // and are timed without listing.
            const Measures taken = Measures::Read();
            for (const auto way : {&Measures::ToLogin, &Measures::ToLobby, &Measures::ToLesson})
                (next.*way).Addresses = (taken.*way).Addresses;
            if (run > 0) runs.push_back(taken);  // the first one downloads and signs in
        }
        return runs;
    }();
    return all;
}

// The time is that of the work; what the player waits in all stands beside it.
// The goal is the work's share of what reading and decoding its files takes alone.
void Tell(benchmark::State& state, Way Measures::* way, double goal) {
    // Names and kinds come from the first run, the times are replaced by means. This needs the
    // same steps in the same order in each run.
    std::vector<Step> steps = (AllMeasures().front().*way).Steps;
    double work = 0, fixed = 0, driver = 0, floor = 0;
    for (size_t i = 0; i < steps.size(); i++) {
        steps[i].Milliseconds = 0;
        for (const Measures& run : AllMeasures()) steps[i].Milliseconds += (run.*way).Steps[i].Milliseconds / Runs;
        (steps[i].Kind == eStep::Fixed ? fixed : work) += steps[i].Milliseconds;
        // Driver time stays in work too, and is subtracted for the ratio: 900 ms of work with 300
        // of driver over a floor of 400 gives 1.50.
        if (steps[i].Kind == eStep::Driver) driver += steps[i].Milliseconds;
    }
    for (const Measures& run : AllMeasures()) floor += (run.*way).Floor / Runs;
    // The library wants seconds.
    for (auto _ : state) state.SetIterationTime(work / 1000);

    std::string shares;
    for (const Step& step : steps)
        shares += Format("\n    {1}: {2:0} ms, {0:0}%{3}", 100 * step.Milliseconds / (work + fixed), step.Name,
                         step.Milliseconds, step.Kind == eStep::Fixed ? ", a fixed wait" : "");
    state.SetLabel(Format("ratio without the driver {0:0.00}, ", (work - driver) / floor) +
                   Verdict((work - driver) / floor, goal) + shares);
    state.counters = {{"floor ms", floor}, {"fixed ms", fixed}};
}

void StartToLogin(benchmark::State& state) { Tell(state, &Measures::ToLogin, 2); }
void TouchToLobby(benchmark::State& state) { Tell(state, &Measures::ToLobby, 2); }
void TouchToLesson(benchmark::State& state) { Tell(state, &Measures::ToLesson, 2); }

void RestingLobby(benchmark::State& state) {
    double lobby = 0, page = 0;
    for (const Measures& run : AllMeasures()) {
        lobby += run.LobbyFrame / Runs;
        page += run.PageFrame / Runs;
    }
    for (auto _ : state) state.SetIterationTime(lobby / 1000);
    // The counts are those of the first kept run, not means.
    const Measures& any = AllMeasures().front();
    state.SetLabel(Format("{0} sprites, {1} texts, {2} figures, ", any.Sprites, any.Texts, any.Figures) +
                   Verdict(lobby, 2, " ms"));
    // Milliseconds become microseconds here, to match the unit of this benchmark.
    state.counters = {{"floor us", page * 1000}, {"ratio", lobby / page}};
}

// The time is the one given to SetIterationTime(). One iteration is enough, because the runs have
// been made and averaged already.
BENCHMARK(StartToLogin)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(TouchToLobby)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(TouchToLesson)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(RestingLobby)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);

}  // namespace

int main(int count, char** arguments) {
    // A single argument may also be one of the benchmark library's own, so only the two roles are
    // taken out before Initialize() sees the rest.
    const std::string_view role = count == 2 ? arguments[1] : "";
    if (role == "--game" || role == "--floor") {
        PlayRole(role);
        return 0;
    }
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
