#include "game/app/Scenes.h"

#include "engine/animation/CameraRig.h"
#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/world/Camera.h"
#include "game/app/Engine.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/AssetPool.h"
#include "game/core/GameContent.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/RemoteConfigController.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/stack/Overlays.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/UILobbyModel.h"
#include "game/ui/screens/login/StartFailure.h"
#include "game/ui/screens/login/UILoginBackModel.h"
#include "game/ui/screens/login/UILoginModel.h"

namespace {

constexpr const char* LobbyMusic = "BGM_Lobby";
constexpr double ShortestSplash = 0.8;  // seconds
constexpr double LongestLoad = 10;      // seconds for a template of the package
constexpr double LongestArrival = 15;   // seconds that the cover waits for the lobby
constexpr double ShortPause = 5;        // seconds; who was away longer gets the account anew
constexpr double AfterNoAccount = 60;   // seconds until an account that didn't come is asked for again

// Closed screens wait to be opened again, with their pictures. A new scene keeps only those that are seen next,
// and the lobby none for longer than LongestIdle.
constexpr std::string_view SeenNext[] = {"UILobbyHUDView", "UILobbyView", "UIStageMainView", "UIStoryStageView",
                                         "UIDeckSelectView"};
constexpr std::span AfterBattles = std::span(SeenNext).subspan(2);
constexpr double LongestIdle = 60, IdleCheck = 5;  // seconds

// A template that is missing has been logged, and is asked for again by whoever needs it.
Task<> PreloadAsync(std::string address, Scope& scene) {
    co_await Service<AssetPool>().GetOrCreatePoolAsync(std::move(address), 1, scene);
}

// --- Splash ---

// It stays behind the next scene, whose picture fades in over it, until the guard goes.
Task<Guard> ShowSplashAsync(Scope& scene) {
    const Ref<SceneObject> splash = co_await Service<AssetPool>().RentObjectAsync("Splash", LongestLoad, scene);
    if (!splash) co_return Guard();
    splash->SetParent(&Stage::Current().Lasting());
    splash->SetActive(true);
    co_return Guard([] { Service<AssetPool>().Release("Splash"); });
}

Task<> PreloadFontsAsync(Scope& scene) {
    auto& options = Service<OptionController>();
    if (options.HasFonts(CurrentLanguage)) co_await options.SetLanguageFontAsync(CurrentLanguage, scene);
}

Task<bool> OpenOverlaysAsync(Scope& scene) {
    const std::vector<std::string> overlays{"UIMouseClickView", "UITransitionView", "UIIndecatorView",
                                            "UIBlackBoardView"};
    for (const std::string& address : overlays) scene.Start(PreloadAsync(address, scene));
    co_await OpenOverlaysAsync(overlays, Service<AssetPool>(), scene);
    co_return true;
}

// --- Login ---

// The fonts of the player's language. On the first start they are fetched, with everything else.
Task<bool> PrepareFontsAsync(Scope& scene) {
    auto& options = Service<OptionController>();
    auto& assets = Service<Assets>();
    if (options.HasFonts(CurrentLanguage)) {
        if (co_await options.SetLanguageFontAsync(CurrentLanguage, scene)) co_return true;
        assets.ClearCache("Font");  // damaged
    }
    co_await DownloadContentAsync(assets, Service<UILoginBackModel>().AssetDownloadPercent, scene);
    co_return co_await options.SetLanguageFontAsync(CurrentLanguage, scene);
}

// The configuration is fetched anew for each further try of a check: what it lacked may have come.
Task<bool> CheckAsync(Task<bool> (RemoteConfigController::*check)()) {
    auto& config = Service<RemoteConfigController>();
    if (co_await (config.*check)()) co_return true;
    co_return co_await config.FetchDataAsync() && co_await (config.*check)();
}

Task<> LoginAsync(Scope& scene) {
    using enum eStartFault;
    using Config = RemoteConfigController;
    auto& ui = Service<UIController>();
    auto& config = Service<Config>();
    auto& back = Service<UILoginBackModel>();
    ui.Open<UILoginBackModel>();
    back.IsVisibleLoaderIamge = true;

    const auto fetch = [&config] { return config.FetchDataAsync(); };
    const auto checkVersion = [] { return CheckAsync(&Config::AppVersionCheckAsync); };
    const auto checkServer = [] { return CheckAsync(&Config::ServerLiveStateCheckAsync); };
    co_await UntilDoneAsync("InitializeRemoteConfig", Connection, fetch, scene);
    co_await UntilDoneAsync("InitializeRemoteConfig 2", Other, checkVersion, scene);
    co_await UntilDoneAsync("Download Resource", Connection, [&scene] { return PrepareFontsAsync(scene); }, scene);
    if (!config.IsDevAccount()) co_await UntilDoneAsync("InitializeRemoteConfig 3", Other, checkServer, scene);
    ui.Open<UILoginModel>();
    back.IsVisibleLoaderIamge = false;
}

// --- Lobby ---

Task<bool> RestoreAsync(Scope& scope) {
    co_await RestoreContentAsync(Service<Assets>(), scope);
    co_return true;
}

// Who has deleted the account still reads so, above the lobby.
Task<> FetchAccountAsync() {
    if (Service<AuthService>().GetUserInfo()) co_await FetchAccountAsync(Service<MainServerHandler>());
}

void FetchAfterPauses(Scope& scene) {
    const auto fetch = [&scene](double seconds) {
        const bool wasExpected = Service<ServiceCommon>().IsIgnoreApplicationPauseWork.Any();
        if (!wasExpected && seconds >= ShortPause) scene.Start(FetchAccountAsync());
    };
    Service<App>().WhenResumed.Subscribe(fetch, scene);
}

bool HasLobbyArrived() {
    const eLobbyMenu menu = Service<LobbyNavigation>().CurrentMenu;
    if (menu != eLobbyMenu::None && menu != eLobbyMenu::Lobby) return true;  // a link has led on already
    const CallUIEvent* lobby = Service<UIController>().Find("UILobby");
    return lobby && !lobby->IsComing();
}

Task<bool> EnterLobbyAsync(Scope& scene) {
    auto& ui = Service<UIController>();
    ui.Close("UILobby");  // what is left of an earlier try
    if (!ui.IsOpen("UILobbyHUD")) ui.Open("UILobbyHUD");
    auto& navigation = Service<LobbyNavigation>();
    navigation.Enter(scene);
    if (!co_await Until(&HasLobbyArrived, LongestArrival, scene)) co_return false;
    // Where a link leads on at once, as back to the board of a story, the player doesn't see the lobby first.
    co_await Until([&navigation] { return !navigation.HasLink(); }, LongestArrival, scene);
    co_return true;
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

void Scenes::PrepareLobby() {
    Scope& ahead = _ahead.Renew();
    for (const char* view : {"UILobbyHUDView", "UILobbyView"}) ahead.Start(PreloadAsync(view, ahead));
    ahead.Start(HoldAsync(Service<UILobbyModel>().LoadActorAsync(ahead), ahead));
    ahead.Start(HoldAsync(Service<Assets>().LoadAsync<const SoundClip>(LobbyMusic, ahead), ahead));
}

void Scenes::OpenLobby(Guard cover) {
    Scope& scene = Begin("Lobby");
    Service<AssetPool>().ReleaseIdle(0, SeenNext);
    scene.Start(LobbyAsync(std::move(cover), scene));
}

Task<> Scenes::RestoreContentAsync(Scope& scope) {
    const auto restore = [&scope] { return RestoreAsync(scope); };
    return UntilDoneAsync("Download Resource", eStartFault::Connection, restore, scope);
}

void Scenes::OpenBattle() {
    Begin("Battle");
    Service<AssetPool>().ReleaseIdle(0, AfterBattles);
    Texture::LetGoShown();
    SceneObject& eye = Stage::Current().Scene().AddChild("WorldCamera");
    eye.SetPosition({0, 0, -10});
    eye.Add<Camera>().Size = 10;
    eye.Add<CameraRig>();
}

Task<> Scenes::SplashAsync(Scope& scene) {
    // Their sheets take longest, and need no style.
    for (const auto& [atlas, sprite] : {std::pair("Title", "Splash"), {"UI", "PanelPlain"}})
        scene.Start(HoldAsync(LoadSpriteAsync(Service<Assets>(), atlas, sprite, scene), scene));
    const auto prepared = co_await Settle(Service<Engine>().PrepareAsync(scene));
    if (prepared.Error) {  // without a font, only the device can still say it
        ReportError(prepared.Error);
        Service<Device>().ShowToast("The game is damaged. Please install it again.", eToast::Long);
        Service<App>().Quit();
    }
    if (!prepared) co_return;

    for (const char* next : {"UILoginBackView", "UILoginView"}) scene.Start(PreloadAsync(next, scene));
    scene.Start(PreloadFontsAsync(scene));
    Guard splash = co_await ShowSplashAsync(scene);
    Delay seen(ShortestSplash, Clock::Real, scene);
    const auto startServices = [] { return Service<ServiceCommon>().InitializeGamingServicesAsync(); };
    co_await UntilDoneAsync("InitializeGamingServices", eStartFault::Connection, startServices, scene);
    co_await UntilDoneAsync("Overlays", eStartFault::Other, [&scene] { return OpenOverlaysAsync(scene); }, scene);
    SoundButtons(_life);
    co_await seen;

    Scope& login = Begin("Login");
    login.Hold(std::move(splash));
    login.Start(LoginAsync(login));
}

// The cover lifts on every way out of here.
Task<> Scenes::LobbyAsync(Guard cover, Scope& scene) {
    co_await RestoreContentAsync(scene);
    Service<SoundController>().PlayBgm(LobbyMusic);
    FetchAfterPauses(scene);
    Every(IdleCheck, Clock::Real, [](int) { Service<AssetPool>().ReleaseIdle(LongestIdle); }, scene);
    // Who comes back from another menu finds the student and the backdrop unpacked.
    scene.Start(HoldAsync(Service<UILobbyModel>().LoadActorAsync(scene), scene));
    auto& heroes = Service<LobbyBattleController>();
    heroes.CreateAllHero();
    const auto enter = [&scene] { return EnterLobbyAsync(scene); };
    co_await UntilDoneAsync("Lobby", eStartFault::Other, enter, scene);
    scene.Start(heroes.CreateAllUIHeroViewAsync(scene));
    _ahead.End();

    // The first time still under the cover.
    auto& server = Service<MainServerHandler>();
    const auto& player = Service<PlayerDataManager>();
    while (true) {
        // The game's clock is a little ahead: the first account after midnight may still be yesterday's.
        const DateTime last = player.LastGetPlayerInfoKrTime;
        if (!player.IsOfToday()) co_await FetchAccountAsync();
        cover.Drop();
        const bool waits = server.IsSilent();
        co_await server.SettleDoubtAsync();
        const bool hasCome = player.IsOfToday() || player.LastGetPlayerInfoKrTime != last;
        const bool isWell = hasCome && (waits || !server.IsAccountInDoubt());
        co_await Delay(isWell ? 1 : AfterNoAccount, Clock::Game, scene);
    }
}
