#pragma once

#include "engine/base/Scope.h"
#include "engine/scene/Node.h"
#include "game/battle/core/BattleEvent.h"
#include "game/battle/core/SkillContext.h"

// One more condition that a template sets for an event.
struct TriggerBattleEventExtraUnit : Node<TriggerBattleEventExtraUnit> {
    static NameTable<TriggerBattleEventExtraUnit>& Kinds();

    virtual bool Process(const SkillContext& it, const ::BattleEvent& event) const = 0;
};

// Makes a launcher fire on one kind of event, unless it is firing or paused. What ExtraValues ask depends on the
// kind (EventFilters.h has the flags); 0 asks nothing:
//
//     AttackSkillFire, OnFieldSkillFire      the actor group of who fires
//     ChangeMainHero, ChangeMainHeroByQTE    1: the skill's hero has come in; else: it has gone out
//     Kill                                   grades and types of the dead; owner flags of killer and dead
//     Damaged                                types of who is hit; owner flags of attacker and hit; damage flags
//     AttackStart                            the same without damage flags
struct SkillLauncherTriggerBattleEventUnit {
    eBattleEvent BattleEvent = eBattleEvent::None;
    bool IsUseApplyChance = false;
    float ApplyChance = 1;
    std::vector<float> ExtraValues;
    std::vector<std::unique_ptr<TriggerBattleEventExtraUnit>> ExtraUnits;
    FIELDS(BattleEvent, IsUseApplyChance, ApplyChance, ExtraValues, ExtraUnits)

    void Start(const SkillContext& it, std::function<void(const ::BattleEvent&)> onTrigger, Scope& scope) const;

private:
    bool IsValid(const SkillContext& it, const ::BattleEvent& event) const;
    bool FitsExtraValues(const SkillContext& it, const ::BattleEvent& event) const;
    template <class T>
    T ExtraValue(size_t index) const {
        return T(index < ExtraValues.size() ? std::max(int32_t(ExtraValues[index]), 0) : 0);
    }
};
