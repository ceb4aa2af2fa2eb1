#include "game/app/Scenes.h"

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "game/app/Engine.h"
#include "game/core/AssetPool.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/RemoteConfigController.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/Overlays.h"
#include "game/ui/framework/UIMessageBoxModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/login/GameContent.h"
#include "game/ui/screens/login/UILoginBackModel.h"
#include "game/ui/screens/login/UILoginModel.h"

namespace {

constexpr double ShortPause = 5;       // seconds; who was away longer gets the account anew
constexpr double LongestArrival = 15;  // seconds that the cover waits for the lobby

// Ends when the step has succeeded. After each failure the player decides: once more, or leave the game.
Task<> UntilDoneAsync(std::string step, std::function<Task<bool>()> run, Scope& scene) {
    while (true) {
        const auto outcome = co_await Settle(run());
        if (outcome.WasCancelled) throw Cancelled();
        if (outcome.Error) ReportError(outcome.Error);
        if (outcome.Value.value_or(false)) co_return;
        const eAnswer answer = co_await Service<UIMessageBoxModel>().AskAsync(
            {.Title = "ERROR",
             .Text = step + "\n" + TextTable::Get("UI_Start_Fail_Content"),
             .Button1 = "UI_Start_Retry",
             .Button2 = "UI_Start_Quit",
             .Above = eOrderFrom::Overlay},
            scene);
        if (answer != eAnswer::Ok) {
            Service<App>().Quit();
            throw Cancelled();
        }
    }
}

Task<bool> StartServicesAsync() { return Service<ServiceCommon>().InitializeGamingServicesAsync(); }
Task<bool> FetchConfigAsync() { return Service<RemoteConfigController>().FetchDataAsync(); }
Task<bool> CheckVersionAsync() { return Service<RemoteConfigController>().AppVersionCheckAsync(); }
Task<bool> CheckServerAsync() { return Service<RemoteConfigController>().ServerLiveStateCheckAsync(); }

Task<bool> OpenOverlaysAsync(Scope& scene) {
    co_await OpenOverlaysAsync({"UIMouseClickView", "UITransitionView", "UIIndecatorView", "UIBlackBoardView"},
                               Service<AssetPool>(), scene);
    co_return true;
}

// The fonts of the player's language. On the first start they are fetched, with everything else.
Task<bool> PrepareFontsAsync(Scope& scene) {
    auto& options = Service<OptionController>();
    if (options.HasFonts(CurrentLanguage)) co_return co_await options.SetLanguageFontAsync(CurrentLanguage, scene);
    auto& assets = Service<Assets>();
    auto& back = Service<UILoginBackModel>();
    back.AssetDownloadPercent = 0;
    const Guard hide([&back] { back.AssetDownloadPercent = -1; });
    Scope showing(scene);
    EachFrame(Phase::Update, [&] { back.AssetDownloadPercent = assets.DownloadShare(); }, showing);
    co_await DownloadContentAsync(assets, scene);
    co_return co_await options.SetLanguageFontAsync(CurrentLanguage, scene);
}

Task<> FetchAccountAsync() {
    auto& server = Service<MainServerHandler>();
    const auto reply = co_await server.Send_AccountGet();
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
}

// A new day of the server brings a new account. While that fails the player is asked no more than once a minute.
Task<> KeepDayAsync(Scope& scene) {
    auto& player = Service<PlayerDataManager>();
    const auto isToday = [&player] {
        return player.LastGetPlayerInfoKrTime.Date() == player.GetCurrentServerKrTime().Date();
    };
    while (true) {
        co_await Until([&isToday] { return !isToday(); }, scene);
        co_await FetchAccountAsync();
        if (!isToday()) co_await Delay(60, Clock::Real, scene);
    }
}

}  // namespace

Scope& Scenes::Begin(const char* name) {
    Scope& scene = _scene.Renew();
    Stage::Current().NewScene(name);
    return scene;
}

void Scenes::OpenSplash() {
    Scope& scene = Begin("Splash");
    scene.Start(SplashAsync(scene));
}
void Scenes::OpenLogin() {
    Scope& scene = Begin("Login");
    scene.Start(LoginAsync(scene));
}
void Scenes::OpenLobby(Guard cover) {
    Scope& scene = Begin("Lobby");
    scene.Start(LobbyAsync(std::move(cover), scene));
}

Task<> Scenes::SplashAsync(Scope& scene) {
    co_await Service<Engine>().PrepareAsync(scene);
    co_await UntilDoneAsync("InitializeGamingServices", &StartServicesAsync, scene);
    co_await UntilDoneAsync("Overlays", [&scene] { return OpenOverlaysAsync(scene); }, scene);
    SoundButtons(_life);
    OpenLogin();
}

Task<> Scenes::LoginAsync(Scope& scene) {
    auto& ui = Service<UIController>();
    auto& back = Service<UILoginBackModel>();
    ui.Open<UILoginBackModel>();
    back.IsVisibleLoaderImage = true;
    const Guard loaded([&back] { back.IsVisibleLoaderImage = false; });

    co_await UntilDoneAsync("InitializeRemoteConfig", &FetchConfigAsync, scene);
    co_await UntilDoneAsync("InitializeRemoteConfig 2", &CheckVersionAsync, scene);
    co_await UntilDoneAsync("Font", [&scene] { return PrepareFontsAsync(scene); }, scene);
    if (!Service<RemoteConfigController>().IsDevAccount())
        co_await UntilDoneAsync("InitializeRemoteConfig 3", &CheckServerAsync, scene);
    ui.Open<UILoginModel>();
}

Task<> Scenes::LobbyAsync(Guard cover, Scope& scene) {
    auto& app = Service<App>();
    Service<SoundController>().PlayBgm("BGM_Lobby");
    Service<UIController>().Open(ScreenId::UILobbyHUD);
    Service<LobbyNavigation>().Enter(scene);
    app.WhenResumed.Subscribe(
        [&scene](double seconds) {
            const bool wasExpected = std::exchange(Service<ServiceCommon>().IsIgnoreApplicationPauseWork, false);
            if (!wasExpected && seconds >= ShortPause) scene.Start(FetchAccountAsync());
        },
        scene);
    scene.Start(KeepDayAsync(scene));
    co_await Service<UIController>().WaitForOpenAsync(ScreenId::UILobby, LongestArrival, scene);
}
