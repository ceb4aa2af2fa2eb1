#include "game/ui/screens/battle/BattleScreens.h"

#include "engine/base/Services.h"
#include "game/ui/screens/battle/BattlePopups.h"
#include "game/ui/screens/battle/hud/UIBattleBossCutSceneModel.h"
#include "game/ui/screens/battle/hud/UIBattleControlView.h"
#include "game/ui/screens/battle/hud/UIBattleWaveEndModel.h"
#include "game/ui/screens/battle/result/UIBattleFinishView.h"
#include "game/ui/screens/battle/result/UIBattlePauseView.h"

namespace {

void AddBattleComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIBattleControlView>("UIBattleControlView"),
        KindOf<UIStick>("UIStick"),
        KindOf<UIBattleTopSlotCell>("UIBattleTopSlotCell"),
        KindOf<UIBattleControlSkillSlotCell>("UIBattleControlSkillSlotCell"),
        KindOf<UIBattleControlQTESlotCell>("UIBattleControlQTESlotCell"),
        KindOf<UIBattleControlWaveSlotCell>("UIBattleControlWaveSlotCell"),
        KindOf<UIBattleControlExtraBuffSlotCell>("UIBattleControlExtraBuffSlotCell"),
        KindOf<UIBattleWaveEndView>("UIBattleWaveEndView"),
        KindOf<UIBattleBossCutSceneView>("UIBattleBossCutSceneView"),
        KindOf<UIDamageShares>("UIDamageShares"),
        KindOf<UIBattlePauseDamageSlotCell>("UIBattlePauseDamageSlotCell"),
        KindOf<UIBattlePauseView>("UIBattlePauseView"),
        KindOf<UIBattlePauseSlotCell>("UIBattlePauseSlotCell"),
        KindOf<UIBattlePauseSkillSlotCell>("UIBattlePauseSkillSlotCell"),
        KindOf<UIBattleFinishView>("UIBattleFinishView"),
    };
    AddComponentKinds(kinds);
}

void AddBattleModels(Services& services) {
    services.Add<BattlePopups, IBattleScreens>();
    services.Add<UIBattleControlModel>();
    services.Add<UIBattleWaveEndModel>();
    services.Add<UIBattleBossCutSceneModel>();
    services.Add<UIBattlePauseModel>();
    services.Add<UIBattleFinishModel>();
}

}  // namespace

ScreenFamily BattleScreens() { return {.AddComponents = AddBattleComponents, .AddModels = AddBattleModels}; }
