/*
 * Declares the battle's way to its screens, so that the battle itself knows only IBattleScreens.
 * Each request takes a scope that bounds how long its screen may stay. Most return a task that is
 * done when the screen has ended, and two of them carry a yes or no.
 */
#pragma once

#include "game/battle/flow/IBattleScreens.h"

class UIController;

// Opens the screens that a battle asks for.
class BattlePopups final : public IBattleScreens {
public:
    // The controller is kept by reference and has to outlive this object.
    explicit BattlePopups(UIController& ui) : _ui(ui) {}

    // The scope holds the HUD and everything loaded ahead, so it should span the battle. False
    // means that the HUD was closed before it had come.
    Task<bool> OpenHudAsync(BattleController& battle, Scope& shown) override;
    Task<> ShowWaveEndAsync(int32_t comingWave, Scope& scope) override;
    Task<> ShowBossCutSceneAsync(BattleUnitInfo& boss, Scope& scope) override;
    Task<> ShowDefenseStartAsync(const StageData& stage, Scope& scope) override;
    Task<> ShowNewTalkAsync(int32_t talkGroup, Scope& scope) override;
    Task<> ShowTalkHalfAsync(int32_t talkGroup, Scope& scope) override;
    Task<> ShowSceneAsync(int32_t talkGroup, Scope& scope) override;
    Task<> ShowPauseAsync(BattleController& battle, Scope& scope) override;
    // Not a task: the battle goes on while the notice is up.
    void ShowMonsterLimiter(std::string textKey, int32_t layout, Scope& scope) override;
    Task<bool> OfferRebirthAsync(eBattleRebirthType type, Scope& scope) override;
    Task<> ShowSkillPickAsync(BattleController& battle, Scope& scope) override;
    Task<> ShowBonusSkillAsync(BattleController& battle, int32_t heroCount, Scope& scope) override;
    Task<> ShowCombineTeacherAsync(BattleController& battle, const CombineTeacherSkillInfo& teacher,
                                   Scope& scope) override;
    Task<> ShowHeroCutSceneAsync(const ActorData& hero, const SkillData& skill, Scope& scope) override;
    Task<> ShowResultAsync(BattleController& battle, BattleResult result, Scope& scope) override;

private:
    // It closes, at the latest, with the scope.
    template <class Model, class... Args>
    std::shared_ptr<typename Model::Showing> Open(Scope& scope, Args&&... args);
    // Opens a popup and waits for its end. Unlike Open it takes its arguments by value, since they
    // have to survive a suspension.
    template <class Model, class... Args>
    Task<> ShowAsync(Scope& scope, Args... args);

    UIController& _ui;
};
