#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/base/TestPaths.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/graphics/TestScreen.h"
#include "engine/platform/Worker.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Fingers.h"
#include "engine/ui/UIComponents.h"
#include "engine/world/SceneView.h"
#include "engine/world/WorldComponents.h"
#include "game/core/AssetPool.h"
#include "game/core/SoundController.h"
#include "game/data/EffectTable.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/TableExtension.h"
#include "game/net/MainServerHandler.h"
#include "game/net/ReplyHandlers.h"
#include "game/player/ContentLocks.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/ITokenSource.h"
#include "game/ui/framework/FrameworkComponents.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIReqItemMessageModel.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/Overlays.h"
#include "game/ui/framework/stack/UITexts.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/framework/stack/UIView.h"

// The whole game below its screens, on a hidden screen of any shape, with the season's content as `check` builds
// it and an account that changes by replies:
//
//     TestGame game;
//     const UIView& view = game.Seen(*game.Ui().Open<UIMailModel>());
//     game.ExpectReadable(view);
//
// With PICTURES=1 in the environment it draws at full size and leaves pictures in build/dev/pictures.
struct TestGame {
    explicit TestGame(int width = 720, int height = 1280, std::string server = "http://127.0.0.1:1/")
        : Screen(width / Smaller(), height / Smaller()),
          Phone(Device::Make(Folder / "device")),
          Content(Built / "package", Linked(), "http://127.0.0.1:1/"),
          Store(Folder / "settings.json", Screen.Program) {
        AddWorldComponents();
        AddAnimationComponents();
        AddUIComponents();
        AddFrameworkComponents();
        TeachGraphicAssets(Content);
        TeachTemplates(Content);
        TeachAnimations(Content);
        TeachSounds(Content);

        Game.AddExisting(*Phone);
        Game.AddExisting(Screen.Program);
        Game.AddExisting(Content);
        Game.AddExisting(Store);
        Game.AddExisting(Sounds);
        Game.AddExisting<Tokens, ITokenSource>(Token);
        Game.Add<ServerSettings>(
            [server] { return std::make_unique<ServerSettings>(eMainServerType::Localtunnel, server); });
        for (const TableEntry& entry : AllTables()) entry.AddTo(Game);
        Game.Add<LocalSettingsController>();
        Game.Add<SoundController>();
        Game.Add<AssetPool>();
        Game.Add<ExplainGetter>();
        Game.Add<PlayerDataManager, IAccount>();
        Game.Add<ContentLocks>();
        Game.Add<Marks>();
        Game.Add<UITexts, ITextTable>();
        Game.Add<UIController>();
        Game.Add<UITransitionModel>();
        Game.Add<UIMessageBoxModel, IConfirmBox>();
        Game.Add<MainServerHandler>();
        Game.Add<UIReqItemMessageModel>();
        Game.Add<UITooltipModel>();
        Game.Add<UISortOptionModel>();
        Game.Add<UICommonRewardModel>();
        Game.MakeAll();

        SceneObject& eye = Stage.Lasting().AddChild("UICamera");
        eye.Add<Camera>().Layers = eCameraLayers::UI;
        Wait(LoadAsync());
    }
    ~TestGame() {
        Ui().CloseAll();
        Run(0.1);
        std::filesystem::remove_all(Folder);
    }

    UIController& Ui() { return Game.Get<UIController>(); }
    PlayerDataManager& Player() { return Game.Get<PlayerDataManager>(); }

    void Run(double seconds = 0.02) {
        for (; seconds > 1e-9; seconds -= 0.02) Screen.Frames.Frame(0.02);
    }
    // Other threads load and decode in their own time, which the game's limits must not count.
    template <class Test>
    requires std::is_invocable_r_v<bool, Test>
    bool WaitUntil(Test test, double seconds = 180) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!test() && std::chrono::steady_clock::now() < end) {
            if (WorksUnderWay() == 0) Run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return test();
    }
    void Wait(Task<> task) {
        ASSERT_TRUE(WaitUntil([&task] { return task.Done(); }));
    }
    // Its view is there, and so are its pictures.
    UIView& Seen(const CallUIEvent& it) {
        WaitUntil([&it] { return bool(it.View); });
        if (!it.View) throw std::runtime_error("no view came for " + EnumName(it.Info().Id));
        const auto icons = it.View->Object().GetAllBelow<UIImage>();
        WaitUntil([&icons] { return std::ranges::none_of(icons, &UIImage::Waits); });
        Run(0.5);
        return *it.View;
    }
    // A picture in place of the screens that lie below.
    void ShowBehind(std::string_view sprite) {
        SceneObject& sheet = Stage.Scene().AddChild("Behind");
        sheet.Add<Canvas>().Order = -1;
        UIImage& image = sheet.Add<UIImage>();
        image.Fit = eFit::Cover;
        const size_t cut = sprite.find('/');
        image.ShowIcon(sprite.substr(0, cut), sprite.substr(cut + 1));
    }
    // A copy of a template in the middle of an empty sheet.
    SceneObject& Place(const std::string& address) {
        auto loads = Content.LoadAsync<const Template>(address, Life);
        WaitUntil([&loads] { return loads.Done(); });
        const auto found = Content.Get<const Template>(address);
        if (!found) throw std::runtime_error("there is no template " + address);
        return Place(*found);
    }
    // The same for one that the test writes. It may use the sprites of the kit.
    SceneObject& PlaceText(std::string_view json) {
        std::vector<std::string> faults;
        const auto read = Template::Read("Test", json, {}, faults);
        if (!read) throw std::runtime_error(faults.front());
        return Place(*read);
    }
    SceneObject& Place(const Template& original) {
        SceneObject& sheet = Stage.Scene().AddChild("Sheet");
        sheet.Add<Canvas>();
        return original.Root().Copy(&sheet);
    }
    void Press(const UIView& view, std::string_view button) {
        view.Part(button)->Get<Button>()->Press();
        Run();
    }
    // Every text is there in this language, and has room where it stands.
    void ExpectReadable(const UIView& view) {
        for (UIText* text : view.Object().GetAllBelow<UIText>()) {
            if (!text->Active() || text->Shown().empty()) continue;
            const std::string& shown = text->Shown();
            const std::string where = text->Object().Path() + ": " + shown;
            EXPECT_FALSE(shown.starts_with("[") || shown.contains("{0")) << where;
            const Vec2 room = text->Rectangle().LaidOutSize(), size = text->Preferred(room.X / text->Shrink);
            EXPECT_LE(size.X * text->Shrink, room.X + 1) << where;
            EXPECT_LE(size.Y * text->Shrink, room.Y + 1) << where;
        }
    }
    void Picture(const std::string& name) {
        if (Smaller() > 1) return;
        Run(1);  // what still moves comes to rest
        const std::filesystem::path folder = BuildDir() / "pictures";
        std::filesystem::create_directories(folder);
        View.Picture().WritePng(folder / (name + ".png"));
    }

    // As if the server had answered.
    void Reply(ePacketType type, std::string_view text) {
        std::string fault;
        EXPECT_TRUE(HandleReply(type, text, Phone->Seconds(), Player(), fault)) << fault;
        Run();
    }

    static inline const std::filesystem::path Built = SourceDir() / "build/content";
    static bool IsContentBuilt() { return std::filesystem::exists(Built / "remote"); }

private:
    static int Smaller() { return std::getenv("PICTURES") ? 1 : 8; }

    struct Tokens final : ITokenSource {
        Task<std::optional<std::string>> GetUserToken() override { co_return "token"; }
    };

    static Task<std::shared_ptr<const SoundClip>> LoadClipAsync(std::string address, Scope& scope) {
        return Service<Assets>().LoadAsync<const SoundClip>(std::move(address), scope);
    }
    // As if all had been downloaded.
    std::filesystem::path Linked() const {
        const std::filesystem::path cache = Folder / "cache";
        std::filesystem::remove_all(cache);  // an earlier process of this number may have left its links
        std::filesystem::create_directories(cache);
        for (const auto& file : std::filesystem::directory_iterator(Built / "remote"))
            std::filesystem::create_symlink(file.path(), cache / file.path().filename());
        return cache;
    }
    Task<> LoadAsync() {
        std::vector<std::string> faults = co_await LoadTableAsync(Content, Life);
        BuildTableDatas();
        UIStyle::Current().Font = co_await Content.LoadAsync<Font>("BuiltIn", Life);
        const auto style = co_await Content.LoadAsync<const AssetFile>("style", Life);
        UIStyle::Current().Read("style", {reinterpret_cast<const char*>(style->Bytes.data()), style->Bytes.size()},
                                faults);
        for (const std::string& fault : faults) ADD_FAILURE() << fault;
        co_await OpenOverlaysAsync({"UITransitionView", "UIIndecatorView", "UIBlackBoardView"},
                                   Game.Get<AssetPool>(), Life);
    }

    const std::filesystem::path Folder =
        std::filesystem::temp_directory_path() / ("test-game-" + std::to_string(getpid()));

public:
    TestScreen Screen;
    std::unique_ptr<Device> Phone;
    ::Stage Stage;
    SceneView View{Screen.Program};
    Canvases Sheets{View};
    Fingers Hand{Screen.Program, Sheets};
    Assets Content;
    SettingsStore Store;
    Mixer Sounds{&LoadClipAsync, Mixer::Output::Silent};
    Tokens Token;
    Services Game;
    Scope Life;
};

// For tests that need nothing but such a game.
struct GameTest : testing::Test {
    void SetUp() override {
        if (!TestGame::IsContentBuilt()) GTEST_SKIP() << "the content has not been built";
        Game = std::make_unique<TestGame>();
    }
    std::unique_ptr<TestGame> Game;
};
