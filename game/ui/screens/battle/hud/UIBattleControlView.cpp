/*
 * Draws the battle HUD from a Showing and passes the stick's input back into it. Initialize runs
 * one Bind method for each part of the screen. Most of them subscribe to the Showing's properties,
 * so that a change there redraws its own part, while the level row and the visibility of the
 * missions are polled at the end of each frame. Subscriptions are bound to it.Life and end with
 * the Showing. The view itself remembers the last boss row, two tweens and the blur.
 */
#include "game/ui/screens/battle/hud/UIBattleControlView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Streams.h"
#include "engine/base/math/Numbers.h"
#include "engine/ui/Layout.h"
#include "engine/world/Camera.h"

// A boss keeps its own plate whether its wave is waiting, running or cleared, so only the red
// alarm tells that it runs. The other three plates share out the states of an ordinary wave.
void UIBattleControlWaveSlotCell::Show(UIBattleControlModel::WaveRow& row) {
    RectTBoss->SetActive(row.IsBoss);
    RectTNormal->SetActive(!row.IsBoss && !row.IsClear && !row.IsRun);
    RectTClear->SetActive(!row.IsBoss && row.IsClear);
    RectTCurrent->SetActive(!row.IsBoss && row.IsRun);
    RectTWaveAlarmYellow->SetActive(row.IsRun && !row.IsBoss);
    RectTWaveAlarmRed->SetActive(row.IsRun && row.IsBoss);
}

void UIBattleControlDefenseRow::Setup(const BattleUnitInfo& object, Scope& scope) {
    DefensePortrait->ShowIcon("ActorPortraitAtlas", object.Data->Portrait);
    // A last hit may take HP below zero, so it is cut to 0 before it reaches the bar and the
    // percentage.
    const auto show = [this](const auto& hp) { Show(std::max<int64_t>(hp.first, 0), hp.second); };
    CombineLatest(Stream(object.Hp), Stream(object.MaxHp)).Subscribe(show, scope);
}

void UIBattleControlDefenseRow::Show(int64_t hp, int64_t maxHp) {
    // The fill of the bar doubles as memory of what was shown last. Healed from 40 to 60 of 100,
    // before is 0.4 and now 0.6, so the effect runs from one to the other; a loss or no change
    // just puts it at the new value.
    const float now = Ratio(double(hp), double(maxHp)), before = std::exchange(SliderDefense->Fill, now);
    if (now > before)
        DefenseSliderRecoveryFx->Process(before, now);
    else
        DefenseSliderRecoveryFx->Refresh(now);
    TextSliderDefense->Set(Format("{0}%", Percent(hp, maxHp)));
}

void UIBattleControlView::Initialize(Hud& it) {
    BindStick(it);
    BindHeroes(it);
    BindWaves(it);
    BindGrowth(it);
    BindDefense(it);
    BindMissions(it);
    BindAutoMode(it);
    const auto showButtons = [this](bool isShown) {
        ButtonPause->SetActive(isShown);
        ButtonOption->SetActive(isShown);
    };
    it.IsShowButtons.Subscribe(showButtons, it.Life);
    ShowRows(it.ExtraBuffs, *ContainerExtraBuff, it.Life);
    // There is room for three rows: a fourth would lie on the missions.
    const auto makeRoom = [this, &it](eRows) {
        // Six buffs in two columns make three rows. A seventh would open a fourth, so from there
        // on three columns are used, which keep to three rows up to nine buffs.
        ContainerExtraBuff->Get<GridLayout>()->Columns = it.ExtraBuffs.size() > 6 ? 3 : 2;
    };
    it.ExtraBuffs.Subscribe(makeRoom, it.Life);
    it.Boss.Subscribe([this](const auto& boss) { ShowBoss(boss); }, it.Life);
    it.IsMainHeroHPAlert.Subscribe([this](bool isAlert) { ShowAlert(isAlert); }, it.Life);
    it.IsApplyBlur.Subscribe([this](bool isApplied) { Blur(isApplied); }, it.Life);
    it.Battle->Control.IsHideControls.Subscribe([this](bool isHide) { MainCanvas->SetEnabled(!isHide); }, it.Life);
}

void UIBattleControlView::BindStick(Hud& it) {
    const auto steer = [&it](Vec2 direction, bool isTouch) {
        // IsTouch changes before DragDir, so a listener to IsTouch still reads the former
        // direction. Letting go sends a zero direction.
        it.IsTouch = isTouch;
        it.DragDir = direction;
    };
    TouchPadObject->WhenPoints.Subscribe([steer](Vec2 direction) { steer(direction, true); }, it.Life);
    TouchPadObject->WhenReleased.Subscribe([steer] { steer({}, false); }, it.Life);
    const auto hideHint = [this](bool isTouch) {
        if (isTouch) TouchPadObject->HideHint();
    };
    it.IsTouch.Subscribe(hideHint, it.Life);
    it.IsShowStick.Subscribe([this](bool isShown) { TouchPadObject->Object().SetActive(isShown); }, it.Life);
}

void UIBattleControlView::BindHeroes(Hud& it) {
    ShowRows(it.Heroes, *RectTSlotCellContainer, it.Life);
    ShowRows(it.Heroes, *RectTQTEContainer, it.Life);
    it.IsShowHeroes.Subscribe([this](bool isShown) { RectTSlotCellContainer->SetActive(isShown); }, it.Life);
    const auto refuse = [this](BattleHeroInfo* hero) {
        // Every cell is asked, and each compares the hero with its own, so the view need not know
        // which cell shows whom.
        for (auto* cell : RectTSlotCellContainer->GetAllBelow<UIBattleTopSlotCell>()) cell->Refuse(*hero);
    };
    it.WhenShake.Subscribe(refuse, it.Life);
}

void UIBattleControlView::BindWaves(Hud& it) {
    ShowRows(it.Waves, *RectTWaveContainer, it.Life);
    const auto name = [this, &it](eRows) {
        TextWaveInfo->Object().SetActive(!it.Waves.empty());
        RectTWaveContainer->SetActive(!it.Waves.empty());
        // Has to follow the SetActive calls above, because it reads the container's active state.
        ShowWaveInfo();
        const auto running = std::ranges::find_if(it.Waves, &UIBattleControlModel::WaveRow::IsRun);
        // Between waves no row is running, and the name gives way to an empty text.
        TextWaveInfo->Reveal(running == it.Waves.end() ? "" : running->Name, 1 / 3.f);
    };
    it.Waves.Subscribe(name, it.Life);
    const auto count = [this](const std::string& text) {
        TimerRoot->SetActive(!text.empty());
        TextTimer->Set(text);
        ShowWaveInfo();
    };
    it.Timer.Subscribe(count, it.Life);
}

// The timer has its plate also where there is no track.
void UIBattleControlView::ShowWaveInfo() {
    // Both the wave list and the timer call this after switching their own part, so the result
    // does not depend on which of them changed last.
    RectTWaveInfoRoot->SetActive(RectTWaveContainer->ActiveSelf() || TimerRoot->ActiveSelf());
}

void UIBattleControlView::BindGrowth(Hud& it) {
    const auto showLevel = [this, &it] {
        LevelRow->Show(*it.Battle, it.Boss.Value().has_value() || it.Battle->GetDefenseObject());
    };
    // Called once by hand so that the row is right before the first end of frame comes round.
    showLevel();
    EachFrame(Phase::End, showLevel, it.Life);
    it.IsShowLevel.Subscribe([this](bool isShown) { LevelRow->Object().SetActive(isShown); }, it.Life);
    RectTTeacherContainer->SetActive(!it.IsTutorial());

    const auto showTeachers = [this, &it] {
        BindCells<UIBattleControlTeacherSlotCell>(
            it.Battle->CombineTeachers.CombineTeacherCurrent, *RectTTeacherContainer,
            [&it](auto& cell, auto& teacher) { cell.Setup(teacher, it.Life); });
    };
    showTeachers();
    it.Battle->CombineTeachers.WhenChangeCombineTeacherInfos.Subscribe(showTeachers, it.Life);
}

void UIBattleControlView::BindDefense(Hud& it) {
    // Null on a stage with nothing to defend. The row then stays hidden and Setup, which needs an
    // object, is skipped.
    const BattleUnitInfo* object = it.Battle->GetDefenseObject();
    TimerDefense->SetActive(object);
    RectTDefenseRoot->Object().SetActive(object);
    if (object) RectTDefenseRoot->Setup(*object, it.Life);
}

void UIBattleControlView::BindMissions(Hud& it) {
    // Collected once, as the view opens: a mission achieved later keeps its row. The pointers lead
    // into StageMissionInfos, so its elements must stay in place while the subscriptions below
    // last.
    std::vector<const StageMissionInfo*> open;
    for (const StageMissionInfo& mission : it.Battle->Missions.StageMissionInfos)
        if (!mission.IsGeted && !it.IsTutorial()) open.push_back(&mission);
    MissionHeader->SetActive(!open.empty());
    for (const StageMissionInfo* mission : open)
        mission->WhenRefresh.Subscribe([this] { ShowMissions(); }, it.Life);
    ShowMissions();
    // Checked each frame and applied to the whole container, apart from the fade, which works on
    // its alpha. Neither undoes the other.
    const auto makeWay = [this, &it] { ContainerMission->Object().SetActive(!IsShowRunning(*it.Battle)); };
    EachFrame(Phase::End, makeWay, it.Life);
    BindCells<UIBattleControlMissionSlotCell>(open, ContainerMission->Object(),
                                              [&it](auto& cell, auto* mission) { cell.Setup(*mission, it.Life); });
}

// They lie over the field: once they have been read, they fade until there is news.
void UIBattleControlView::ShowMissions() {
    constexpr float readIn = 6, fades = 0.5f;
    // News replaces the running tween, so the wait begins again. A refresh 4 seconds in moves the
    // fade from second 6 to second 10, and the rows are gone at 10.5.
    _missionsFade = TweenTo(AlphaOf(*ContainerMission), 0, fades).From(1).After(readIn).Play(Clock::Game, Life());
}

void UIBattleControlView::BindAutoMode(Hud& it) {
    ToggleAutoMode->Object().SetActive(it.Battle->Control.IsEnableAutoMode() && !it.IsTutorial());
    const auto show = [this](const std::pair<bool, bool>& state) {
        const auto [isActive, isHeldBack] = state;
        // Being held back counts only while auto mode is on: (false, true) still gives Normal,
        // (true, true) gives Disable.
        ToggleAutoMode->SetupIgnoreActive(!isActive    ? eUIStateType::Normal
                                          : isHeldBack ? eUIStateType::Disable
                                                       : eUIStateType::Active);
    };
    CombineLatest(Stream(it.Battle->IsActiveAuto), Stream(it.Battle->IsSemiStopAuto)).Subscribe(show, it.Life);
}

void UIBattleControlView::ShowBoss(const std::optional<UIBattleControlModel::BossRow>& boss) {
    // The former row is kept to work out the loss. Without a boss it becomes empty, so the next
    // one counts as new even with equal MaxHp.
    const auto before = std::exchange(_boss, boss);
    RectTBossInfoRoot->SetActive(boss.has_value());
    if (!boss) return;
    const bool isNew = !before || before->MaxHp != boss->MaxHp;
    if (isNew) BossHPSlider->Setup(boss->MaxHp, boss->HpStepAmount);
    // The bar takes losses, not values. A boss of 1000 that appears with 800 is set up full and
    // loses 200; when it falls to 650, the loss is 150.
    BossHPSlider->Decrease((isNew ? boss->MaxHp : before->CurrentHp) - boss->CurrentHp);
    TextBossName->Set(boss->Name);
}

void UIBattleControlView::ShowAlert(bool isAlert) {
    if (!Volume->Vignette) return;
    const auto show = [this](float intensity) {
        Volume->Vignette->Intensity = intensity;
        Volume->SetEnabled(intensity > 0);
    };
    // An alert rises from 0, but its end starts from the intensity reached. Called off halfway at
    // 0.15, it fades from there without a jump.
    const float from = isAlert ? 0 : Volume->Vignette->Intensity;
    _alert = TweenValue(from, isAlert ? 0.3f : 0, 0.3f, show).Play(Clock::Game, Life());
}

// Together with the field, as its camera draws it meanwhile.
void UIBattleControlView::Blur(bool isApplied) {
    Camera* world = isApplied ? Camera::Find(eCameraLayers::World) : nullptr;
    MainCanvas->Through = world;
    // The former hold is dropped first, so a second call with true does not pile one blur on
    // another, and a call with false needs no more than this.
    _blurred.End();
    if (world) _blurred.Renew(Life()).Hold(world->Blur());
}
