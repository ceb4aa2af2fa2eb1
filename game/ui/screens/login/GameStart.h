#pragma once

#include <string>

#include "engine/base/Reactive.h"

class App;
class Assets;
class AssetPool;
class AuthService;
class Device;
class IScenes;
class ITutorial;
class InAppPurchasingController;
class LocalSettingsController;
class MainServerHandler;
class PlayerDataManager;
class PushMessageService;
class ServiceCommon;
class UIController;
class UIMessageBoxModel;
class UITransitionModel;

// How far a start has come, as the player sees it.
struct StartProgress {
    ReactiveProperty<std::string> Step;
    ReactiveProperty<float> Share{-1};  // of the download; below 0 there is none
    ReactiveProperty<bool> IsLeaving{false};
};

enum class eStart {
    Entered,  // the lobby takes over, or a new account's first battle
    Failed,   // the player knows why, and can try again
    Rejected  // the server doesn't know the signed-in player any more
};

// Leads from the touch on the login screen into the game: content, tables, store, account. Every run goes through
// all steps again; what is there already takes no time.
class GameStart {
public:
    // Seconds: before the server is asked, and for the sparks that see the player off.
    static constexpr double BeforeLogin = 1, Farewell = 2;

    GameStart(Assets& assets, AssetPool& pool, ServiceCommon& common, AuthService& auth,
              InAppPurchasingController& store, MainServerHandler& server, PlayerDataManager& player,
              PushMessageService& reminders, LocalSettingsController& local, UIController& ui,
              UIMessageBoxModel& boxes, UITransitionModel& transition, IScenes& scenes, ITutorial& tutorial,
              App& app, Device& device)
        : _assets(assets),
          _pool(pool),
          _common(common),
          _auth(auth),
          _store(store),
          _server(server),
          _player(player),
          _reminders(reminders),
          _local(local),
          _ui(ui),
          _boxes(boxes),
          _transition(transition),
          _scenes(scenes),
          _tutorial(tutorial),
          _app(app),
          _device(device) {}

    Task<eStart> RunAsync(StartProgress& progress, Scope& scope);

private:
    Task<eStart> StartAsync(StartProgress& progress, Scope& scope);
    Task<> PrepareAsync(StartProgress& progress, Scope& scope);
    Task<bool> StartStoreAsync();
    Task<> TellAsync(std::exception_ptr error);
    Task<eStart> LoginAsync(StartProgress& progress, Scope& scope);
    Task<> ShowBanAsync(Scope& scope);
    Task<> EnterAsync(StartProgress& progress, Scope& scope);

    Assets& _assets;
    AssetPool& _pool;
    ServiceCommon& _common;
    AuthService& _auth;
    InAppPurchasingController& _store;
    MainServerHandler& _server;
    PlayerDataManager& _player;
    PushMessageService& _reminders;
    LocalSettingsController& _local;
    UIController& _ui;
    UIMessageBoxModel& _boxes;
    UITransitionModel& _transition;
    IScenes& _scenes;
    ITutorial& _tutorial;
    App& _app;
    Device& _device;
};
