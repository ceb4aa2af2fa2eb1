/*
 * Gathers the account's screens into one ScreenFamily: the component kinds of their views and
 * cells, the models with their helpers, and the samples. AccountScreens itself registers nothing;
 * it hands over the functions, and the work is done when they are called. Views and models are
 * registered apart, so a new screen has to be entered in both functions.
 */
#include "game/ui/screens/account/AccountScreens.h"

#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "game/core/LogCatcher.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/InAppPurchasingController.h"
#include "game/services/PushMessageService.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/account/AccountSamples.h"
#include "game/ui/screens/account/news/Notices.h"
#include "game/ui/screens/account/news/UIMailView.h"
#include "game/ui/screens/account/news/UINoticeView.h"
#include "game/ui/screens/account/options/AccountActions.h"
#include "game/ui/screens/account/options/Community.h"
#include "game/ui/screens/account/options/LanguageChange.h"
#include "game/ui/screens/account/options/UIOptionView.h"
#include "game/ui/screens/account/profile/UIChangeLobbyView.h"
#include "game/ui/screens/account/profile/UIChangeNickNameView.h"
#include "game/ui/screens/account/profile/UIChangeProfileView.h"
#include "game/ui/screens/account/profile/UIProfileView.h"
#include "game/ui/screens/account/rankings/UIRankingView.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/UILobbyModel.h"

namespace {

void AddAccountComponents() {
    // Being static, the array outlives this call, so a registry may keep pointing into it. The
    // names are plain strings which the compiler does not compare with the types, so a slip in one
    // would still build.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIProfileView>("UIProfileView"),
        KindOf<UIProfileSlotCell>("UIProfileSlotCell"),
        KindOf<UIChangeNickNameView>("UIChangeNickNameView"),
        KindOf<UIChangeProfileView>("UIChangeProfileView"),
        KindOf<UIChangeProfileSlotCell>("UIChangeProfileSlotCell"),
        KindOf<UIChangeLobbyView>("UIChangeLobbyView"),
        KindOf<UIChangeLobbyTabSlotCell>("UIChangeLobbyTabSlotCell"),
        KindOf<UIChangeLobbySlotCell>("UIChangeLobbySlotCell"),
        KindOf<UIOptionView>("UIOptionView"),
        KindOf<UINoticeView>("UINoticeView"),
        KindOf<UINoticeSlotCell>("UINoticeSlotCell"),
        KindOf<UINoticeBanner>("UINoticeBanner"),
        KindOf<UIMailView>("UIMailView"),
        KindOf<UIMailSlotCell>("UIMailSlotCell"),
        KindOf<UIMailInnerView>("UIMailInnerView"),
        KindOf<UIMailInnerSlotCell>("UIMailInnerSlotCell"),
        KindOf<UIRankingView>("UIRankingView"),
        KindOf<UIRanking2View>("UIRanking2View"),
        KindOf<UIRankingSlotCell>("UIRankingSlotCell"),
    };
    AddComponentKinds(kinds);
}

// The first three are no screens but helpers, such as Notices, which knows whether a red dot is
// due. The models are reached through Service as single objects. What belongs to one opened screen
// is kept in its Showing, which the models' methods are given.
void AddAccountModels(Services& services) {
    services.Add<Notices>();
    services.Add<AccountActions>();
    services.Add<LanguageChange>();
    services.Add<UIProfileModel>();
    services.Add<UIChangeNickNameModel>();
    services.Add<UIChangeProfileModel>();
    services.Add<UIChangeLobbyModel>();
    services.Add<UIOptionModel>();
    services.Add<UISpecialThanksModel>();
    services.Add<UINoticeModel>();
    services.Add<UIMailModel>();
    services.Add<UIMailInnerModel>();
    services.Add<UIRankingModel>();
    services.Add<UIRanking2Model>();
}

}  // namespace

ScreenFamily AccountScreens() {
    // A family is complete only with its samples, which are what shows these screens in their
    // extreme states.
    return {.AddComponents = AddAccountComponents, .AddModels = AddAccountModels, .Samples = AccountSamples};
}
