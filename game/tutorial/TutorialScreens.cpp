/*
 * Hands the application the tutorials' components, services and sample screens as one ScreenFamily
 * of functions, to be called when each is wanted.
 */
#include "game/tutorial/TutorialScreens.h"

#include "engine/base/Services.h"
#include "game/battle/flow/Battles.h"
#include "game/data/TextTable.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/UITutorialTrigger.h"
#include "game/ui/framework/guide/UIGuideView.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

void AddTutorialComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIGuideView>("UIGuideView"),
        KindOf<UIGuideHighlight>("UIGuideHighlight"),
        KindOf<UITutorialTrigger>("UITutorialTrigger"),
    };
    AddComponentKinds(kinds);
}

void AddTutorialModels(Services& services) {
    services.Add<UIGuideModel>();
    // One controller under two types: screens ask for ITutorial, while the tests reach its scripts
    // through the class.
    services.Add<TutorialController, ITutorial>();
}

std::vector<ScreenSample> GuideSamples(UIController& ui) {
    // The request is copied into the inner function, which runs after this one has returned. The
    // lobby opens first, as the circle and the box point at its parts.
    const auto overLobby = [&ui](GuideRequest request) {
        return [&ui, request] {
            ui.Open("UILobby");
            Service<UIGuideModel>().Show(request);
        };
    };
    return {
        {"Guide", "Line", overLobby(GuideMent{TextTable::Get("Talk_5001_1")}), true},
        {"Guide", "Circle", overLobby(GuideCircle{GuideTarget{"UILobby", "ButtonMail"}, 150}), true},
        {"Guide", "Box", overLobby(GuideBox{{"UILobby", "ButtonAcademy"}}), true},
    };
}

}  // namespace

ScreenFamily TutorialScreens() {
    return {.AddComponents = AddTutorialComponents, .AddModels = AddTutorialModels, .Samples = GuideSamples};
}
