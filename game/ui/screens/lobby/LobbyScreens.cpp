/*
 * Describes the lobby's screen family in three functions: one registers the kinds of its view
 * components, one adds its models and helpers to the services, and one lists samples that open
 * single screens. LobbyScreens runs none of them; it returns their addresses in a ScreenFamily,
 * and whoever receives that decides when to call them.
 */
#include "game/ui/screens/lobby/LobbyScreens.h"

#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/ShopTables.h"
#include "game/net/MainServerHandler.h"
#include "game/player/ContentLocks.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/InAppPurchasingController.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/account/news/Notices.h"
#include "game/ui/screens/gacha/GachaHelper.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/lobby/LobbyActions.h"
#include "game/ui/screens/lobby/LobbyEntry.h"
#include "game/ui/screens/lobby/UILobbyHUDView.h"
#include "game/ui/screens/lobby/UILobbyView.h"
#include "game/ui/screens/lobby/popups/UIChangeTitleView.h"
#include "game/ui/screens/lobby/popups/UICurrencyListView.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

void AddLobbyComponents() {
    // Static storage keeps the list valid after the return, whatever AddComponentKinds holds on
    // to.
    static constexpr ComponentKind kinds[] = {
        KindOf<UILobbyHUDView>("UILobbyHUDView"),
        KindOf<UILobbyHUDMenuSlotCell>("UILobbyHUDMenuSlotCell"),
        KindOf<UILobbyHUDItemSlotCell>("UILobbyHUDItemSlotCell"),
        KindOf<UILobbyView>("UILobbyView"),
        KindOf<UICurrencyListView>("UICurrencyListView"),
        KindOf<UICurrencyListSlotCell>("UICurrencyListSlotCell"),
        KindOf<UIChangeTitleView>("UIChangeTitleView"),
        KindOf<UIChangeTitleSlotCell>("UIChangeTitleSlotCell"),
    };
    AddComponentKinds(kinds);
}

void AddLobbyModels(Services& services) {
    // Named with its interface as well as its class; LobbySpeech and UILobbyHUDModel take the
    // class itself.
    services.Add<LobbyNavigation, ILobbyNavigation>();
    services.Add<ContentsHelper>();
    services.Add<LobbyIndicators>();
    services.Add<LobbySpeech>();
    services.Add<LobbyEntry>();
    services.Add<LobbyActions>();
    services.Add<UILobbyHUDModel>();
    services.Add<UILobbyModel>();
    services.Add<UICurrencyListModel>();
    services.Add<UIChangeTitleModel>();
}

std::vector<ScreenSample> LobbySamples(UIController& ui) {
    // Reads the first row without a check, so the actor table must be loaded and not empty before
    // samples are requested. The group is copied into the lambdas because they run after this
    // function has returned, while ui is held by reference and must outlive them.
    const int32_t hero = Service<ActorTable>().begin()->Group;
    return {
        {"Lobby", "Home", [&ui] { ui.Open<UILobbyModel>(); }, true},
        {"Lobby", "Bars", [&ui] { ui.Open<UILobbyHUDModel>(); }, true},
        {"Lobby", "Bag", [&ui] { ui.Open<UICurrencyListModel>(); }},
        {"Lobby", "Titles", [&ui, hero] { ui.Open<UIChangeTitleModel>(hero); }},
        {"Lobby", "Preview", [&ui, hero] { ui.Open<UIChangeTitleModel>(hero, true); }},
    };
}

}  // namespace

ScreenFamily LobbyScreens() {
    return {.AddComponents = AddLobbyComponents, .AddModels = AddLobbyModels, .Samples = LobbySamples};
}
