/*
 * Declares the battle HUD's view together with the small cells that it fills for waves, extra
 * buffs and a defended object. The cells draw the row they are given, while the view listens to
 * the Showing and decides which parts are visible. The Refs are the scene objects it drives, and
 * the private members hold what must last from one change to the next.
 */
#pragma once

#include "engine/world/Volume.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Gauges.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/battle/hud/GrowthRows.h"
#include "game/ui/screens/battle/hud/UIBattleTopSlotCell.h"
#include "game/ui/screens/battle/hud/UIStick.h"

// One mark on the wave track. Show sets all six objects each time, so a cell can be given another
// row without leftovers of the last.
struct UIBattleControlWaveSlotCell final : SlotCell<UIBattleControlModel::WaveRow> {
    Ref<SceneObject> RectTNormal, RectTClear, RectTCurrent, RectTBoss;
    Ref<SceneObject> RectTWaveAlarmYellow, RectTWaveAlarmRed;  // the mark of the running wave
    FIELDS(RectTNormal, RectTClear, RectTCurrent, RectTBoss, RectTWaveAlarmYellow, RectTWaveAlarmRed)
    void Show(UIBattleControlModel::WaveRow& row) override;
};

struct UIBattleControlExtraBuffSlotCell final : SlotCell<Icon> {
    Ref<UIImage> ImageIcon;
    FIELDS(ImageIcon)
    void Show(Icon& icon) override { ImageIcon->ShowIcon(icon.Atlas, icon.Sprite); }
};

// What is left of the object that is defended.
class UIBattleControlDefenseRow final : public Component {
public:
    // SliderDefense is read as well as written: its Fill is the share shown last, against which
    // Show tells healing from damage. Nothing else should move it.
    Ref<UIImage> DefensePortrait, SliderDefense;
    Ref<UIText> TextSliderDefense;
    Ref<UISliderRecoveryFx> DefenseSliderRecoveryFx;
    FIELDS(DefensePortrait, SliderDefense, TextSliderDefense, DefenseSliderRecoveryFx)
    void Setup(const BattleUnitInfo& object, Scope& scope);

private:
    // Expects hp already cut at 0, which Setup sees to.
    void Show(int64_t hp, int64_t maxHp);
};

class UIBattleControlView final : public UIViewOf<UIBattleControlModel::Showing> {
public:
    Ref<UIStick> TouchPadObject;
    Ref<SceneObject> RectTSlotCellContainer, RectTQTEContainer, ContainerExtraBuff;
    // The active states of RectTWaveContainer and TimerRoot decide whether RectTWaveInfoRoot is
    // shown, so whoever switches one of them must call ShowWaveInfo afterwards.
    Ref<SceneObject> RectTWaveInfoRoot, RectTWaveContainer, TimerRoot, RectTBossInfoRoot;
    Ref<UIText> TextWaveInfo, TextTimer, TextBossName;
    Ref<UIMultiSlider> BossHPSlider;
    Ref<UIState> ToggleAutoMode;
    Ref<UIBattleControlLevelRow> LevelRow;
    Ref<SceneObject> RectTTeacherContainer, MissionHeader;
    Ref<Group> ContainerMission;
    Ref<UIBattleControlDefenseRow> RectTDefenseRoot;
    Ref<SceneObject> TimerDefense, ButtonPause, ButtonOption;
    // Inside the class the member hides the type of the same name, hence the leading colons.
    Ref<::Volume> Volume;
    FIELDS_OF(UIView, TouchPadObject, RectTSlotCellContainer, RectTQTEContainer, ContainerExtraBuff,
              RectTWaveInfoRoot, RectTWaveContainer, TimerRoot, RectTBossInfoRoot, TextWaveInfo, TextTimer,
              TextBossName, BossHPSlider, ToggleAutoMode, LevelRow, RectTTeacherContainer, MissionHeader,
              ContainerMission, RectTDefenseRoot, TimerDefense, ButtonPause, ButtonOption, Volume)

private:
    using Hud = UIBattleControlModel::Showing;
    void Initialize(Hud& it) override;
    void BindStick(Hud& it);
    void BindHeroes(Hud& it);
    void BindWaves(Hud& it);
    void BindGrowth(Hud& it);
    void BindDefense(Hud& it);
    void BindMissions(Hud& it);
    void ShowMissions();
    void BindAutoMode(Hud& it);
    void ShowWaveInfo();
    void ShowBoss(const std::optional<UIBattleControlModel::BossRow>& boss);
    void ShowAlert(bool isAlert);
    void Blur(bool isApplied);

    // Empty while no boss is there. ShowBoss subtracts the next HP from this one, so it must
    // change together with the bar.
    std::optional<UIBattleControlModel::BossRow> _boss;  // as the bar shows it
    // One slot for each effect: a new alert or new mission news takes the place of the tween still
    // running there.
    TweenSlot _alert, _missionsFade;
    // Holds the blur of the world camera from Blur(true) until Blur(false), or until the view's
    // life ends.
    ScopeSlot _blurred;
};
