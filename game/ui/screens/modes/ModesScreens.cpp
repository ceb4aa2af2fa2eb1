/*
 * Registers the lobbies of the modes: the component kinds of their views and cells, their models,
 * and samples that open the screens with fitting data. ModesScreens hands these three functions
 * over as one ScreenFamily and calls none of them itself. A sample that needs a season or a hero's
 * progress writes it into the player's data first and opens its screen after that.
 */
#include "game/ui/screens/modes/ModesScreens.h"

#include "engine/base/Services.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/UILobbyModel.h"
#include "game/ui/screens/modes/abilitytest/AbilityTestViews.h"
#include "game/ui/screens/modes/farming/FarmingViews.h"
#include "game/ui/screens/modes/olympiad/UIOlympiadView.h"
#include "game/ui/screens/modes/story/HeroStoryViews.h"
#include "game/ui/screens/modes/wardrobe/UICoordiHouseView.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/stages/hub/AfterBattle.h"

namespace {

void AddModesComponents() {
    // Each name equals that of its type, and a new view or cell gets its row here. The table is
    // static, so it still stands after the call has returned.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIGoalSlotCell>("UIGoalSlotCell"),
        KindOf<UIFarmingStageRewardSlotCell>("UIFarmingStageRewardSlotCell"),
        KindOf<UIFarmingStageSlotCell>("UIFarmingStageSlotCell"),
        KindOf<UIFarmingStageView>("UIFarmingStageView"),
        KindOf<UIFarmingStageSkipView>("UIFarmingStageSkipView"),
        KindOf<UIOlympiadView>("UIOlympiadView"),
        KindOf<UIAbilityTestSlotCell>("UIAbilityTestSlotCell"),
        KindOf<UIAbilityTestView>("UIAbilityTestView"),
        KindOf<UIAbilityTestRewardInfoSlotCell>("UIAbilityTestRewardInfoSlotCell"),
        KindOf<UIAbilityTestRewardInfoView>("UIAbilityTestRewardInfoView"),
        KindOf<UIAbilityTestFieldSkillSlotCell>("UIAbilityTestFieldSkillSlotCell"),
        KindOf<UIAbilityTestFieldSkillView>("UIAbilityTestFieldSkillView"),
        KindOf<UICoordiHouseSlotCell>("UICoordiHouseSlotCell"),
        KindOf<UICoordiHouseView>("UICoordiHouseView"),
        KindOf<UICharacterStoryMainNodeSlotCell>("UICharacterStoryMainNodeSlotCell"),
        KindOf<UICharacterStoryMainRewardSlotCell>("UICharacterStoryMainRewardSlotCell"),
        KindOf<UICharacterStoryMainView>("UICharacterStoryMainView"),
        KindOf<UIChangeCharacterStorySlotCell>("UIChangeCharacterStorySlotCell"),
        KindOf<UIChangeCharacterStoryView>("UIChangeCharacterStoryView"),
    };
    AddComponentKinds(kinds);
}

// Once added, a model can also be had by Service<T>(), which is how a test calls its On without
// going through the view.
void AddModesModels(Services& services) {
    services.Add<UIFarmingStageModel>();
    services.Add<UIFarmingStageSkipModel>();
    services.Add<UIOlympiadModel>();
    services.Add<UIAbilityTestModel>();
    services.Add<UIAbilityTestHelpModel>();
    services.Add<UIAbilityTestRewardInfoModel>();
    services.Add<UIAbilityTestFieldSkillModel>();
    services.Add<UICoordiHouseModel>();
    services.Add<UICharacterStoryMainModel>();
    services.Add<UIChangeCharacterStoryModel>();
}

// The address of the first row, which the table goes on owning. The table must hold at least one
// season.
const AbilityTestData* SampleTestSeason() { return &*Service<AbilityTestTable>().begin(); }

// Gives the player a season and a grade, which the sample account may lack. The record is a
// reference, so the change stays in the player's data for the samples opened later.
void SetupSampleTest() {
    AbilityTestInfo& record = Service<PlayerDataManager>().Data.AbilityTestInfo;
    record.Data = SampleTestSeason();
    record.CurrentGrade = eAbilityTestGrade::Beginner;
}

void OpenSampleRooms(UIController& ui) {
    // Before the opening, so that the model finds the season when it looks for it.
    SetupSampleTest();
    ui.Open<UIAbilityTestModel>();
}

// The story screen takes no arguments: it goes by the hero chosen last and by that hero's
// progress, so both are set before it opens. Progress counts the nodes that are done: 0 leads to
// the first node, 1 to the second. The hero must be among the player's, since the progress is
// written straight into the record.
void OpenSampleStory(UIController& ui, int32_t heroGroup, int32_t progress) {
    auto& player = Service<PlayerDataManager>();
    player.Heroes->SetCurrentCharacterStoryGroup(heroGroup);
    player.Heroes->GetCharacterInfoByGroup(heroGroup)->Story = progress;
    ui.Open<UICharacterStoryMainModel>();
}

// The lambdas hold the controller by reference and run when a sample is chosen, so it must outlive
// the list.
std::vector<ScreenSample> ModesSamples(UIController& ui) {
    return {
        {"Modes", "Trips", [&ui] { ui.Open<UIFarmingStageModel>(); }, true},
        {"Modes", "Sweep", [&ui] { ui.Open<UIFarmingStageSkipModel>(&*Service<StageFarmingTable>().begin()); }},
        {"Modes", "Olympiad", [&ui] { ui.Open<UIOlympiadModel>(); }, true},
        {"Modes", "Wardrobe", [&ui] { ui.Open<UICoordiHouseModel>(); }},
        {"Test", "Rooms", [&ui] { OpenSampleRooms(ui); }, true},
        {"Test", "Help", [&ui] { ui.Open<UIAbilityTestHelpModel>(); }},
        {"Test", "Grades",
         [&ui] { ui.Open<UIAbilityTestRewardInfoModel>(SampleTestSeason(), eAbilityTestGrade::Veteran); }},
        {"Test", "Skills",
         [&ui] {
             // This screen is opened without arguments and needs the season in the player's data,
             // while the grades get season and grade handed over.
             SetupSampleTest();
             ui.Open<UIAbilityTestFieldSkillModel>();
         }},
        {"Stories", "Talk", [&ui] { OpenSampleStory(ui, 12501, 0); }},
        {"Stories", "Battle", [&ui] { OpenSampleStory(ui, 10001, 1); }},
        {"Stories", "Extra", [&ui] { OpenSampleStory(ui, 10501, 4); }},
        {"Stories", "Heroes", [&ui] { ui.Open<UIChangeCharacterStoryModel>(); }},
    };
}

}  // namespace

// Only the functions are stored, so nothing is registered until the caller runs them.
ScreenFamily ModesScreens() {
    return {.AddComponents = AddModesComponents, .AddModels = AddModesModels, .Samples = ModesSamples};
}
