/*
 * Fills the engine's container with the services of the game, makes them, and later brings play to
 * an end. InstallBindings goes from the device and the outside services over tables and account to
 * screens, battles and scenes. Services that need values from the project settings get a factory;
 * the others are built from what is registered. EndPlay then works on these same services, so it
 * can only run after InstallBindings and while the container lives.
 */
#include "game/app/ProjectInstaller.h"

#include <chrono>

#include "engine/world/Camera.h"
#include "game/app/Engine.h"
#include "game/app/Families.h"
#include "game/app/OutsideServices.h"
#include "game/app/Scenes.h"
#include "game/app/ScreenLinks.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/AssetPool.h"
#include "game/core/CRandom.h"
#include "game/core/LogCatcher.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/core/TimeController.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/TableExtension.h"
#include "game/net/MainServerHandler.h"
#include "game/player/ContentLocks.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AdMediationController.h"
#include "game/services/AuthService.h"
#include "game/services/ServiceCommon.h"
#include "game/services/local/ServiceWindow.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UIReqItemMessageModel.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/AccountFollower.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UITexts.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/account/options/Community.h"
#include "game/ui/screens/login/GameStart.h"
#include "game/ui/screens/login/UILoginModel.h"

void InstallBindings(Engine& engine, const ProjectSettings& settings) {
    Services& services = engine.Services;
    // A given seed makes the draws repeatable; otherwise the tick count of the clock serves as
    // one.
    CRandom.Seed(settings.Seed.value_or(std::chrono::system_clock::now().time_since_epoch().count()));

    // The device and the world outside.
    services.AddExisting(engine);
    // The factory keeps a reference to the engine, unlike those below that copy the settings, so
    // the engine has to be there for as long as the factory may run.
    services.Add<SettingsStore>([&engine] {
        return std::make_unique<SettingsStore>(engine.Device->DataFolder / "settings.json", engine.App);
    });
    services.Add<LocalSettingsController>();
    services.Add<OptionController>();
    services.Add<TimeController>();
    services.Add<AssetPool>();
    services.Add<SoundController>();
    AddOutsideServices(services, settings.Server, {.StorePage = settings.StorePage});
    services.Add<ServerSettings>(
        [settings] { return std::make_unique<ServerSettings>(eMainServerType::Localtunnel, settings.Server); });
    services.Add<MainServerHandler>();

    // What the game knows, and what the player has.
    for (const TableEntry& table : AllTables()) table.AddTo(services);
    // Has to follow the loop, which registers the shop table. It is used here ahead of MakeAll.
    Service<ShopTable>().SetStore(settings.Store);
    services.Add<ExplainGetter>();
    services.Add<PlayerDataManager, IAccount>();
    services.Add<ContentLocks>();
    services.Add<Marks>();
    services.Add<EventOnBoardingObserver>();

    // What the player sees. The camera of the canvases stays; every scene brings one for its world.
    engine.Stage.Lasting().AddChild("UICamera").Add<Camera>().Layers = eCameraLayers::UI;
    services.Add<UITexts, ITextTable>();
    services.Add<UIController>();
    services.Add<AccountFollower>();
    services.Add<UITransitionModel>();
    services.Add<UIMessageBoxModel, IConfirmBox>();
    services.Add<ScreenServices>();
    services.Add<UITooltipModel>();
    services.Add<UISortOptionModel>();
    services.Add<UICommonRewardModel>();
    services.Add<UIReqItemMessageModel>();
    services.Add<UIIAPPurchaseConfirmModel>();
    services.Add<Purchases>();
    services.Add<ScreenLinks>();
    services.Add<UILoginModel::Settings>([settings] {
        return std::make_unique<UILoginModel::Settings>(settings.KoreanTerms, settings.EnglishTerms);
    });
    services.Add<Community>(
        [settings] { return std::make_unique<Community>(settings.CommunityChat, settings.KoreanLounge); });
    // A family without a function for its models has none to register and is passed over.
    for (const ScreenFamily& family : AllFamilies())
        if (family.AddModels) family.AddModels(services);

    services.Add<Battles>();
    services.Add<LobbyBattleController>();
    services.Add<Scenes, IScenes>();
    // Comes last because constructors name services registered further down: ServiceLinks, added
    // with the outside services, takes the PlayerDataManager that is added after them. Whatever is
    // added to the list belongs above this line.
    services.MakeAll();
}

// What drives the screens ends before the screens do. Closing the scenes ends their scopes, and
// with them work such as the lobby's endless account loop, so that it doesn't go on over a closed
// interface.
void EndPlay() {
    Service<TutorialController>().ResetCurrentTutorial();
    Service<Battles>().Quit();
    Service<Scenes>().Close();
    Service<UIMessageBoxModel>().Quit();
    Service<UIController>().CloseAll();
}
