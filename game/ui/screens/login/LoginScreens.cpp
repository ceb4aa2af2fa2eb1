/*
 * Bundles what the login screens need into one ScreenFamily: their component kinds, their services
 * and samples of how they look. LoginScreens only hands over the three functions; nothing is
 * registered or opened until its caller runs them.
 */
#include "game/ui/screens/login/LoginScreens.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/ui/DropDown.h"
#include "game/core/AssetPool.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/InAppPurchasingController.h"
#include "game/services/PushMessageService.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/OnceFilled.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/IScenes.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/login/GameStart.h"
#include "game/ui/screens/login/UIConfirmAgeModel.h"
#include "game/ui/screens/login/UILoginBackModel.h"
#include "game/ui/screens/login/UILoginModel.h"
#include "game/ui/screens/login/UILoginView.h"

namespace {

// Lies in the unnamed namespace, so it belongs to this source alone and doesn't clash at link time
// with a function of the same name elsewhere.
void AddLoginComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIConfirmAgeView>("UIConfirmAgeView"),
        KindOf<UILoginBackView>("UILoginBackView"),
        KindOf<UILoginView>("UILoginView"),
    };
    AddComponentKinds(kinds);
}

void AddLoginModels(Services& services) {
    services.Add<GameStart>();
    services.Add<UILoginBackModel>();
    services.Add<UILoginModel>();
    services.Add<UIConfirmAgeModel>();
}

// Gives one sample for each of three login steps and one for the age popup, each with a function
// that opens it.
std::vector<ScreenSample> LoginSamples(UIController& ui) {
    using enum UILoginModel::eLoginStep;
    const auto step = [&ui](std::string_view name, UILoginModel::eLoginStep shown) {
        // Keeps the controller by reference and the step by value, so it can run long after
        // LoginSamples has returned, as long as the controller lives.
        const auto open = [&ui, shown] {
            // Opened first, so that the login screen lies above its background.
            ui.Open<UILoginBackModel>();
            // In place of the one that it begins with on this device.
            OnceFilled(ui.Open<UILoginModel>(), [shown](UILoginModel::Showing& it) { it.LoginStep = shown; });
        };
        return ScreenSample{"Login", name, open, true};
    };
    // The name is only the label: "SignIn" shows CreateAccount and "Touch" shows Login. The age
    // popup stands alone, without the background.
    return {step("Terms", Term),
            step("SignIn", CreateAccount),
            step("Touch", Login),
            {"Login", "Age", [&ui] { ui.Open<UIConfirmAgeModel>(); }}};
}

}  // namespace

ScreenFamily LoginScreens() {
    return {.AddComponents = AddLoginComponents, .AddModels = AddLoginModels, .Samples = LoginSamples};
}
