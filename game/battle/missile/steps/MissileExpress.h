#pragma once

#include "engine/scene/IChecked.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/missile/motion/MissileCheck.h"

ENUM(eMissileStartExpress, int32_t, None = 0, Setup, DelayTime, MissileEvent)
ENUM(eMissileEndExpress, int32_t, None = 0, NextExpression, ReleaseMissile)

// One step of a missile. It may run several times, also side by side.
class MissileExpression : public Component {
public:
    eMissileStartExpress StartState = eMissileStartExpress::None;  // None: only as another's next
    eMissileEndExpress EndState = eMissileEndExpress::None;
    float StartDelayTime = 0;
    std::string StartEventName;
    std::vector<Ref<MissileExpression>> NextExpressions;
    FIELDS(StartState, EndState, StartDelayTime, StartEventName, NextExpressions)

    virtual void Check(MissileCheck&) const {}
    virtual Task<> RunAsync(MissileBase& missile, Scope& step) = 0;
};

// Answers the events or contacts of a missile, and hears them before any step.
class MissileEventReactor : public Component {
public:
    FIELDS()

    virtual void Check(MissileCheck&) const {}
    virtual void Listen(MissileBase& missile) = 0;
};

// A missile of components: its steps and reactors stand beside it or, where one must be named, on a child. Unlike
// a MissileExpressV2 it goes on when its steps are through, so one of them has to end it.
//
//     "MissileExpress": {},
//     "MEMove": {"StartState": "Setup", "EndState": "NextExpression", "NextExpressions": ["Rest"], ...},
//     "MERApplySkillEffectByTriggerEnter": {},
//     "children": [{"name": "Rest", "MEDelay": {"DelayTime": 1, "EndState": "ReleaseMissile"}}]
class MissileExpress : public MissileBase, public IChecked {
public:
    bool IsAllowZeroExecute = false;  // else one with no step that starts ends at once
    FIELDS_OF(MissileBase, IsAllowZeroExecute)

    std::vector<std::string> Faults() const final;

protected:
    virtual void Check(MissileCheck&) const {}  // for a class that tells events itself
    void WhenPlaced() override;

private:
    Task<> WaitAndPlayAsync(MissileExpression& step);
    Task<> PlayAsync(MissileExpression& step);
};

void AddMissileStepKinds();
void AddMissileReactorKinds();
