/*
 * Gathers what the battle's screens give to the UI framework: component kinds, services and
 * samples. BattleScreens hands over three functions and runs none of them itself. The first names
 * the view and cell types, the second adds the models and the popups that a battle calls through
 * IBattleScreens, and the third lists ways to open screens without playing up to them. A new
 * battle screen needs its view among the kinds and its model among the services.
 */
#include "game/ui/screens/battle/BattleScreens.h"

#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/screens/battle/BattlePopups.h"
#include "game/ui/screens/battle/SampleBattle.h"
#include "game/ui/screens/battle/hud/UIBattleBossCutSceneModel.h"
#include "game/ui/screens/battle/hud/UIBattleControlView.h"
#include "game/ui/screens/battle/hud/UIBattleDefenseStartModel.h"
#include "game/ui/screens/battle/hud/UIBattleHeroCutSceneModel.h"
#include "game/ui/screens/battle/hud/UIBattleMonsterLimiterModel.h"
#include "game/ui/screens/battle/hud/UIBattleWaveEndModel.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillView.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillResultModel.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillView.h"
#include "game/ui/screens/battle/picks/UIBattleCombineTeacherSkillResultModel.h"
#include "game/ui/screens/battle/result/UIBattleFinishView.h"
#include "game/ui/screens/battle/result/UIBattleOptionModel.h"
#include "game/ui/screens/battle/result/UIBattlePauseView.h"
#include "game/ui/screens/battle/result/UIBattleRebirthModel.h"

namespace {

// Pairs each component type with a name. The string repeats the type's name exactly, so renaming a
// type means changing both.
void AddBattleComponents() {
    // Static, so the table stays in place after the function returns, whatever the registry keeps
    // of it.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIBattleControlView>("UIBattleControlView"),
        KindOf<UIStick>("UIStick"),
        KindOf<UIBattleTopSlotCell>("UIBattleTopSlotCell"),
        KindOf<UIBattleControlSkillSlotCell>("UIBattleControlSkillSlotCell"),
        KindOf<UIBattleControlQTESlotCell>("UIBattleControlQTESlotCell"),
        KindOf<UIBattleControlWaveSlotCell>("UIBattleControlWaveSlotCell"),
        KindOf<UIBattleControlExtraBuffSlotCell>("UIBattleControlExtraBuffSlotCell"),
        KindOf<UIBattleControlLevelRow>("UIBattleControlLevelRow"),
        KindOf<UIBattleControlDefenseRow>("UIBattleControlDefenseRow"),
        KindOf<UIBattleControlTeacherSlotCell>("UIBattleControlTeacherSlotCell"),
        KindOf<UIBattleControlMissionSlotCell>("UIBattleControlMissionSlotCell"),
        KindOf<UIBattleHeroCutSceneView>("UIBattleHeroCutSceneView"),
        KindOf<UIBattleWaveEndView>("UIBattleWaveEndView"),
        KindOf<UIBattleBossCutSceneView>("UIBattleBossCutSceneView"),
        KindOf<UIBattleDefenseStartView>("UIBattleDefenseStartView"),
        KindOf<UIBattleMonsterLimiterView>("UIBattleMonsterLimiterView"),
        KindOf<UIBattleOptionView>("UIBattleOptionView"),
        KindOf<UIBattleRebirthView>("UIBattleRebirthView"),
        KindOf<UIDamageShares>("UIDamageShares"),
        KindOf<UIBattlePauseDamageSlotCell>("UIBattlePauseDamageSlotCell"),
        KindOf<UIBattlePauseView>("UIBattlePauseView"),
        KindOf<UIBattlePauseCombineTeacherSlotCell>("UIBattlePauseCombineTeacherSlotCell"),
        KindOf<UIBattlePartySlotCell>("UIBattlePartySlotCell"),
        KindOf<UIBattlePartySkillSlotCell>("UIBattlePartySkillSlotCell"),
        KindOf<UIBattleAttachSkillView>("UIBattleAttachSkillView"),
        KindOf<UIBattleAttachSkillSlotCell>("UIBattleAttachSkillSlotCell"),
        KindOf<UIBattleBonusSkillView>("UIBattleBonusSkillView"),
        KindOf<UIBattleBonusSkillSlotCell>("UIBattleBonusSkillSlotCell"),
        KindOf<UIBattleBonusSkillHeroSlotCell>("UIBattleBonusSkillHeroSlotCell"),
        KindOf<UIBattleBonusSkillResultView>("UIBattleBonusSkillResultView"),
        KindOf<UIBattleCombineTeacherSkillResultView>("UIBattleCombineTeacherSkillResultView"),
        KindOf<UIBattleFinishView>("UIBattleFinishView"),
    };
    AddComponentKinds(kinds);
}

void AddBattleModels(Services& services) {
    // Added under its interface too, so the battle can ask for IBattleScreens without knowing
    // BattlePopups.
    services.Add<BattlePopups, IBattleScreens>();
    services.Add<UIBattleControlModel>();
    services.Add<UIBattleHeroCutSceneModel>();
    services.Add<UIBattleWaveEndModel>();
    services.Add<UIBattleBossCutSceneModel>();
    services.Add<UIBattleDefenseStartModel>();
    services.Add<UIBattleMonsterLimiterModel>();
    services.Add<UIBattlePauseModel>();
    services.Add<UIBattleOptionModel>();
    services.Add<UIBattleRebirthModel>();
    services.Add<UIBattleAttachSkillModel>();
    services.Add<UIBattleBonusSkillModel>();
    services.Add<UIBattleBonusSkillResultModel>();
    services.Add<UIBattleCombineTeacherSkillResultModel>();
    services.Add<UIBattleFinishModel>();
}

// Gives the first stage in the table's order whose StageType is Defense. The table must hold at
// least one, as the found place is dereferenced directly. The result refers into the table and is
// no copy, so its address may be given to a popup.
const StageData& FirstDefenseStage() {
    return *std::ranges::find(Service<StageTable>(), eStageType::Defense, &StageData::StageType);
}

std::vector<ScreenSample> BattleSamples(UIController& ui) {
    // Makes an action for one type of rebirth and opens nothing yet. The type is captured by
    // value, because the parameter is gone when the sample is run; the controller is captured by
    // reference and must outlive the samples.
    const auto rebirth = [&ui](eBattleRebirthType type) {
        return [&ui, type] { ui.Open<UIBattleRebirthModel>(type); };
    };
    // The same for a notice, with its layout and the key of its text. The text is looked up when
    // the sample is run, so it follows the table as it is then. Only the pointer to the key is
    // kept, which is enough for the literals below.
    const auto notice = [&ui](int32_t layout, const char* key) {
        return [&ui, layout, key] { ui.Open<UIBattleMonsterLimiterModel>(layout, TextTable::Get(key)); };
    };
    // A group, a label and what to do. Samples with the same group differ in one argument: the
    // three of "Rebirth" in the type, the two of "Crowd" in layout and text.
    std::vector<ScreenSample> samples{
        {"Rebirth", "Card", rebirth(eBattleRebirthType::StudentID)},
        {"Rebirth", "Item", rebirth(eBattleRebirthType::BattleRebirthItem)},
        {"Rebirth", "Ad", rebirth(eBattleRebirthType::Ad)},
        {"Crowd", "Begins", notice(1, "UI_Battle_Penalty_Start_02")},
        {"Crowd", "Ends", notice(2, "UI_Battle_Penalty_End")},
        {"Battle", "Defense", [&ui] { ui.Open<UIBattleDefenseStartModel>(&FirstDefenseStage()); }},
    };
    // These follow the ones above, in their own order; they are moved, as the returned list is a
    // temporary.
    std::ranges::move(SamplesOverBattle(ui), std::back_inserter(samples));
    return samples;
}

}  // namespace

ScreenFamily BattleScreens() {
    // The fields are functions, so the framework decides when components, models and samples are
    // made.
    return {.AddComponents = AddBattleComponents, .AddModels = AddBattleModels, .Samples = BattleSamples};
}
