#pragma once

#include "game/battle/launcher/triggers/SkillLauncherCooltimeUnit.h"

// What makes a launcher fire. Each calls back until the scope ends; those that a pause silences drop what happens
// meanwhile. The trigger for events of the battle has a file of its own.

// In every frame in which the cooldown is over: the callback begins a launch or sets the cooldown anew.
struct SkillLauncherTriggerTimeUnit {
    bool IsCheckWeaponStatus = false;       // waits while the main weapon is in use
    bool IsCheckExtraWeaponStatus = false;  // and while this one is, or is missing
    std::string ExtraWeaponAddress;
    FIELDS(IsCheckWeaponStatus, IsCheckExtraWeaponStatus, ExtraWeaponAddress)

    void Start(const SkillContext& it, const SkillLauncherCooltimeUnit& cooltime, std::function<void()> onTrigger,
               Scope& scope) const;

private:
    bool AreWeaponsFree(const BattleUnitInfo& owner) const;
};

// When its owner has killed anybody but a hero.
struct SkillLauncherTriggerKillEnemy {
    bool IsCheckFreeze = false;  // only one that was frozen
    FIELDS(IsCheckFreeze)

    void Start(const SkillContext& it, std::function<void()> onTrigger, Scope& scope) const;
};

// When the player asks for its hero's ultimate, which it pays for with the mana.
struct SkillLauncherTriggerSpecial {
    bool IsCheckWeaponStatus = false;
    bool IsAllowSecondShot = false;  // asked again while it fires, it calls back for free
    FIELDS(IsCheckWeaponStatus, IsAllowSecondShot)

    void Start(const SkillContext& it, std::function<void()> onTrigger, Scope& scope) const;
    bool IsUsableSpecialSkill(const SkillContext& it) const;  // whether a request would be taken now
};

// Whether its hero leads: first as it is, then each change, always a frame late, and during a pause too.
void FollowOnOffField(const SkillContext& it, std::function<void(bool isOnField)> tell, Scope& scope);

// A gauge that fills or drains evenly, and holds its value during a pause.
class SkillLauncherTriggerGaugeTimeUnit {
public:
    float MaxGauge = 100;
    float FullGaugeTime = 1;  // seconds from empty to full
    FIELDS(MaxGauge, FullGaugeTime)

    float CurrentGauge = 0;
    float Share() const { return MaxGauge > 0 ? CurrentGauge / MaxGauge : 0; }

    // Each takes the place of the one that runs.
    void PlayForward(const SkillContext& it, std::function<void()> onFull) {
        Play(it, MaxGauge, std::move(onFull));
    }
    void PlayBackward(const SkillContext& it, std::function<void()> onZero) { Play(it, 0, std::move(onZero)); }

private:
    void Play(const SkillContext& it, float goal, std::function<void()> arrived);

    ScopeSlot _plays;
};
