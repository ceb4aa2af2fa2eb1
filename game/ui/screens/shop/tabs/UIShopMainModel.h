#pragma once

#include "game/ui/framework/stack/TabHost.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

class ITutorial;

// The shop: a row of tabs, each of which is a screen of its own. A link chooses the tab, and with its place the
// outfit that comes first. The lobby's menus lead out of it.
class UIShopMainModel final : public ScreenModel<UIShopMainModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIShopMain", .From = eOrderFrom::Fixed, .Back = eBackKey::Pass, .Repeat = eRepeat::Forward};
    // The tabs in their order, for tutorials.
    ENUM_IN_CLASS(eEventType, int32_t, Tab_Normal, Tab_Ad, Tab_Package, Tab_SpecialPackage, Tab_Skin, Tab_Treasure)
    struct Showing : CallUIEvent {
        explicit Showing(ContentLink link = {});
        ContentLink Link;
        TabHost Tabs;
    };

    UIShopMainModel(UIController& ui, LobbyNavigation& navigation, ITutorial& tutorial);
    Task<> WhenOpenView(Showing& it);
    void WhenForwarded(Showing& it, Showing& request);
    void On(Showing& it, eEventType tab) { it.Tabs.Change(int(tab)); }

private:
    Task<> FollowLinkAsync(Showing& it);

    ITutorial& _tutorial;
};
