#include "game/testing/TestGame.h"

#include <unistd.h>

#include <thread>

#include "engine/base/TestPaths.h"
#include "engine/platform/Http.h"
#include "engine/platform/TestDevice.h"
#include "engine/platform/Worker.h"
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "game/app/Engine.h"
#include "game/app/ProjectInstaller.h"
#include "game/core/AssetPool.h"
#include "game/core/OptionController.h"
#include "game/data/TableExtension.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/ITokenSource.h"
#include "game/ui/framework/check/ScreenCheck.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Overlays.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// Being set is what counts: PICTURES=0 turns pictures on as well.
bool TakesPictures() { return std::getenv("PICTURES"); }

struct SignedIn final : ITokenSource {
    Task<std::optional<std::string>> GetUserToken() override { co_return "token"; }
};

// Its clock is the game's.
struct GameDevice final : TestDevice {
    using TestDevice::TestDevice;
    // Reply stamps its packets with this reading, so they are dated in the time of the frame loop
    // and not in that of the machine.
    double Seconds() const override { return FrameLoop::Current().Now(Clock::Real); }
};

// The folder of a device that has downloaded everything, for as long as this lives.
struct DeviceFolder {
    // The check comes before anything is created: a constructor that throws gets no destructor
    // call, so a folder made earlier would stay behind.
    DeviceFolder() {
        if (!exists(Built / "remote"))
            throw std::runtime_error("the content has not been built: run build/dev/content-builder");
        remove_all(Path);  // an earlier process of this number may have left it
        create_directories(Path / "cache/content");
        for (const auto& file : std::filesystem::directory_iterator(Built / "remote"))
            create_symlink(file.path(), Path / "cache/content" / file.path().filename());
    }
    // Removes the links but not what they point to, so the built content outlives the folder.
    ~DeviceFolder() { remove_all(Path); }

    std::unique_ptr<Device> MakeDevice() const {
        auto device = std::make_unique<GameDevice>(Path);
        device->PackageFolder = Built / "package";
        device->Language = "en_US";
        return device;
    }

    const std::filesystem::path Built = SourceDir() / "build/content";
    // The process number keeps test processes that run side by side apart. Games within one
    // process share this folder, so one has to be gone before the next begins.
    const std::filesystem::path Path =
        std::filesystem::temp_directory_path() / ("test-game-" + std::to_string(getpid()));
};

// Faults in the tables are reported as failures of the test, but loading goes on, so that one run
// shows them all.
Task<> LoadGameAsync(Engine& engine, bool withTables, Scope& scope) {
    co_await engine.PrepareAsync(scope);
    if (withTables) {
        for (const std::string& fault : co_await LoadTableAsync(engine.Assets, scope)) ADD_FAILURE() << fault;
        BuildTableDatas();
    }
    co_await OpenOverlaysAsync({"UITransitionView", "UIIndecatorView", "UIBlackBoardView"}, Service<AssetPool>(),
                               scope);
}

}  // namespace

// Members are built in the order of their declaration and destroyed in reverse. Folder has to
// stand before Engine, whose constructor takes a device made from it, and it is removed only after
// the engine has gone.
struct TestGame::Parts {
    Parts(Vec2 size, const std::string& server)
        : Engine({.Show = TakesPictures() ? Window::Show::Offscreen : Window::Show::Unwatched,
                  .Content = server + "content/",
                  .Size = size},
                 Folder.MakeDevice()) {}

    DeviceFolder Folder;
    SignedIn Tokens;
    ::Engine Engine;
};

TestGame::TestGame() : TestGame(Options()) {}

TestGame::TestGame(const Options& options) {
    // At the usual 720 x 1280 this gives a view of 90 x 160 without pictures.
    const float shrunk = TakesPictures() ? 1 : 8;  // filling pixels is most of a frame
    _parts = std::make_unique<Parts>(Vec2{float(options.Width), float(options.Height)} / shrunk, Server.Address());
    Engine& engine = _parts->Engine;
    if (options.Replace) options.Replace(engine.Services);
    engine.Services.StandIn<ITokenSource>(_parts->Tokens);
    InstallBindings(engine, {.Server = Server.Address(), .Seed = 1});
    Wait(LoadGameAsync(engine, options.HasTables, Life));
}

// The server is released first, so that no request hangs while the game shuts down. Run(0.1) then
// gives five frames to whatever reacts to the end of Life and of play. The language is global and
// would otherwise carry over into the next test.
TestGame::~TestGame() {
    Server.Holds = false;
    Life.End();
    EndPlay();
    Run(0.1);
    CurrentLanguage = eSystemLanguage::English;
}

UIController& TestGame::Ui() { return Service<UIController>(); }

PlayerDataManager& TestGame::Player() { return Service<PlayerDataManager>(); }

const Fingers& TestGame::Hand() { return _parts->Engine.Fingers; }

void TestGame::Reply(ePacketType type, std::string_view text) {
    std::string fault;
    EXPECT_TRUE(Player().Take(type, text, Service<Device>().Seconds(), fault)) << fault;
    Run();
}

void TestGame::Speak(eSystemLanguage language) {
    auto& options = Service<OptionController>();
    options.ChangeLanguage(language);
    const auto fonts = options.SetLanguageFontAsync(language, Life);
    ASSERT_TRUE(WaitUntil([&fonts] { return fonts.Done(); }));
}

// --- Time ---

void TestGame::Run(double seconds, double frameSeconds) {
    // Taking 0.02 from 0.1 five times may leave a tiny rest instead of zero; the margin keeps that
    // from costing a sixth frame.
    for (; seconds > 1e-9; seconds -= frameSeconds) {
        WaitForOtherThreads();
        _parts->Engine.Frames.Frame(frameSeconds);
    }
}

// Sleeps in real time without running a frame. While the server holds its answers, open requests
// are not waited for, since they could not finish and this loop would not end.
void TestGame::WaitForOtherThreads() const {
    while (WorksUnderWay() > 0 || (!Server.Holds && RequestsUnderWay() > 0))
        std::this_thread::sleep_for(std::chrono::microseconds(100));
}

// A condition that already holds costs no frame. It is asked once more for the result, so a test
// with side effects must bear a second call.
bool TestGame::WaitUntil(const std::function<bool()>& test, double seconds) {
    constexpr double frame = 0.02;
    for (; !test() && seconds > 0; seconds -= frame) Run(frame);
    return test();
}

void TestGame::Wait(Task<> task) {
    // On a timeout this leaves the function, so the result is taken only from a task that is done.
    ASSERT_TRUE(WaitUntil([&task] { return task.Done(); }));
    task.await_resume();  // throws what went wrong
}

// --- What is seen ---

UIView& TestGame::Seen(const CallUIEvent& it) {
    // Keeps the event alive while the frames run, even if its screen is closed meanwhile.
    const auto kept = it.shared_from_this();
    // A box may say why it stays hidden.
    WaitUntil([&] { return !it.IsComing() || (it.View && Ui().IsOpen("UIMessageBox")); });
    if (!it.View) throw std::runtime_error("no view came for " + it.Info().Id.Name());
    Run(0.5);
    return *it.View;
}

void TestGame::Confirm() {
    // Goes straight to the model, so the view of the box need not have come yet.
    if (auto* box = Ui().Find<UIMessageBoxModel>())
        Service<UIMessageBoxModel>().On(*box, UIMessageBoxModel::eEventType::Button1);
    else
        ADD_FAILURE() << "there is no message box";
}

void TestGame::Press(const UIView& view, std::string_view button) {
    EXPECT_TRUE(view.Press(button)) << view.Object().Name() << " has no button " << button;
    Run();
}

void TestGame::ExpectReadable(const UIView& view) {
    for (const std::string& fault : FaultsOfScreen(&view.Object())) ADD_FAILURE() << fault;
}

SceneObject& TestGame::Place(const std::string& address) {
    auto loads = Service<Assets>().LoadAsync<const Template>(address, Life);
    WaitUntil([&loads] { return loads.Done(); });
    const auto found = Service<Assets>().Get<const Template>(address);
    if (!found) throw std::runtime_error("there is no template " + address);
    return Place(*found);
}

SceneObject& TestGame::Place(const Template& original) {
    SceneObject& sheet = Stage::Current().Scene().AddChild("Sheet");
    sheet.Add<Canvas>();
    return original.Root().Copy(&sheet);
}

SceneObject& TestGame::PlaceText(std::string_view json) {
    std::vector<std::string> faults;
    // A template that can't be read ends the test with the first fault only.
    const auto read = Template::Read("Test", json, {}, faults);
    if (!read) throw std::runtime_error(faults.front());
    return Place(*read);
}

void TestGame::ShowBehind(std::string_view sprite) {
    SceneObject& sheet = Stage::Current().Scene().AddChild("Behind");
    sheet.Add<Canvas>().Order = -1;
    UIImage& image = sheet.Add<UIImage>();
    image.Fit = eFit::Cover;
    // "Title/Splash" gives "Title" and "Splash". Without a slash, cut + 1 wraps round to 0 and the
    // whole name serves as both.
    const size_t cut = sprite.find('/');
    image.ShowIcon(sprite.substr(0, cut), sprite.substr(cut + 1));
}

int TestGame::DrawCalls() {
    // Draws first, so that the count belongs to the present state and not to an earlier frame.
    _parts->Engine.View.PictureOn({});
    return _parts->Engine.View.DrawCalls();
}

void TestGame::Picture(const std::string& name) {
    // Without pictures no time passes here either, so a test must not count on the second that
    // follows.
    if (!TakesPictures()) return;
    Run(1);  // what still moves comes to rest
    const std::filesystem::path folder = BuildDir() / "pictures";
    create_directories(folder);
    _parts->Engine.View.Picture().WritePng(folder / (name + ".png"));
}
