/*
 * Bundles what the screens for picking a stage and its squad have to register. One local function
 * hands over the component types under their names, the other adds the models and two helpers to
 * the service container. Neither runs here: StagesScreens only passes them on together with
 * StagesSamples, and whoever holds the ScreenFamily decides when to call them. Eleven screens are
 * covered, each with a view in the first list and a model in the second.
 */
#include "game/ui/screens/stages/StagesScreens.h"

#include "engine/base/Services.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/player/ContentLocks.h"
#include "game/player/Marks.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/ShopHelper.h"
#include "game/ui/screens/shop/offers/UIBattleFailGuideModel.h"
#include "game/ui/screens/stages/StagesSamples.h"
#include "game/ui/screens/stages/hub/AfterBattle.h"
#include "game/ui/screens/stages/hub/AnnouncementViews.h"
#include "game/ui/screens/stages/hub/UILackStaminaView.h"
#include "game/ui/screens/stages/hub/UIStageMainView.h"
#include "game/ui/screens/stages/lessons/UIStoryStageLevelControlView.h"
#include "game/ui/screens/stages/lessons/UIStoryStageView.h"
#include "game/ui/screens/stages/lessons/UIStoryStageWeakPointModel.h"
#include "game/ui/screens/stages/pass/UIStoryStagePassView.h"
#include "game/ui/screens/stages/squad/SquadCells.h"
#include "game/ui/screens/stages/squad/UIDeckSelectView.h"
#include "game/ui/screens/stages/squad/UIFormationView.h"

namespace {

// Each entry pairs a C++ type with a string that repeats its name. The string is written by hand,
// so a renamed type needs its string looked at too.
void AddStagesComponents() {
    // Static storage keeps the table valid after this function has returned, so the callee may go
    // on referring to it.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIAnnouncedRewardSlotCell>("UIAnnouncedRewardSlotCell"),
        KindOf<UIStoryStageOpenView>("UIStoryStageOpenView"),
        KindOf<UIOlympiadOpenView>("UIOlympiadOpenView"),
        KindOf<UIAbilityTestOpenView>("UIAbilityTestOpenView"),
        KindOf<UILackStaminaSlotCell>("UILackStaminaSlotCell"),
        KindOf<UILackStaminaView>("UILackStaminaView"),
        KindOf<UIStageMainTabSlotCell>("UIStageMainTabSlotCell"),
        KindOf<UIStageMainView>("UIStageMainView"),
        KindOf<UIStoryStageLevelControlSubSlotCell>("UIStoryStageLevelControlSubSlotCell"),
        KindOf<UIStoryStageLevelControlSlotCell>("UIStoryStageLevelControlSlotCell"),
        KindOf<UIScoreChestSlotCell>("UIScoreChestSlotCell"),
        KindOf<UIStoryStageLevelControlView>("UIStoryStageLevelControlView"),
        KindOf<UIStoryStageSlotCell>("UIStoryStageSlotCell"),
        KindOf<UIStoryStageMonsterSlotCell>("UIStoryStageMonsterSlotCell"),
        KindOf<UIStoryStageSkillSlotCell>("UIStoryStageSkillSlotCell"),
        KindOf<UIStoryStageMissionSlotCell>("UIStoryStageMissionSlotCell"),
        KindOf<UIStoryStageScoreRewardSlotCell>("UIStoryStageScoreRewardSlotCell"),
        KindOf<UIStoryStageView>("UIStoryStageView"),
        KindOf<UIStoryStageWeakPointSlotCell>("UIStoryStageWeakPointSlotCell"),
        KindOf<UIStoryStageWeakPointView>("UIStoryStageWeakPointView"),
        KindOf<UIStoryStagePassBannerSlotCell>("UIStoryStagePassBannerSlotCell"),
        KindOf<UIStoryStagePassView>("UIStoryStagePassView"),
        KindOf<UIFormationActorSlotCell>("UIFormationActorSlotCell"),
        KindOf<UIFormationDeckSlotCell>("UIFormationDeckSlotCell"),
        KindOf<UIDeckSelectView>("UIDeckSelectView"),
        KindOf<UIFormationView>("UIFormationView"),
    };
    AddComponentKinds(kinds);
}

// No arguments are passed, so the container has to supply what the constructors ask for.
// AfterBattle, for one, takes references to Battles, ShopHelper, UIBattleFailGuideModel and
// UITransitionModel. None of them is added here, so they must be registered elsewhere by the time
// AfterBattle is built.
void AddStagesModels(Services& services) {
    services.Add<AfterBattle>();
    services.Add<Squads>();
    services.Add<UIStageMainModel>();
    services.Add<UIStoryStageOpenModel>();
    services.Add<UIOlympiadOpenModel>();
    services.Add<UIAbilityTestOpenModel>();
    services.Add<UILackStaminaModel>();
    services.Add<UIStoryStageModel>();
    services.Add<UIStoryStageWeakPointModel>();
    services.Add<UIStoryStageLevelControlModel>();
    services.Add<UIStoryStagePassModel>();
    services.Add<UIDeckSelectModel>();
    services.Add<UIFormationModel>();
}

}  // namespace

// Designated initializers must follow the order in which ScreenFamily declares its members, so a
// further member goes in at its declared place.
ScreenFamily StagesScreens() {
    return {.AddComponents = AddStagesComponents, .AddModels = AddStagesModels, .Samples = StagesSamples};
}
