#pragma once

#include "engine/scene/IChecked.h"
#include "engine/scene/Node.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/missile/motion/MissileCheck.h"

// One thing that a missile does. When it is through, its children begin, all at once.
struct MissileTrigger : Node<MissileTrigger> {
    static NameTable<MissileTrigger>& Kinds();

    std::string StartEvent;            // it waits for this event of the missile,
    float StartDelay = 0;              // and then so many seconds
    bool IsEndMissileRelease = false;  // ends the missile in place of starting its children
    FIELDS_OF(Node, StartEvent, StartDelay, IsEndMissileRelease)

    virtual void Check(MissileCheck&) const {}
    virtual void Prepare() {}  // as the missile is placed
    virtual Task<> RunAsync(MissileBase& missile, Scope& step) = 0;
};

// Answers the events and contacts of a missile, for as long as that lives.
struct MissileReaction : Node<MissileReaction> {
    static NameTable<MissileReaction>& Kinds();

    virtual void Check(MissileCheck&) const {}
    virtual void Listen(MissileBase& missile) = 0;
};

// A missile that its template describes. The triggers begin together when it is placed, and it ends with the last:
//
//     "MissileExpressV2": {
//       "Triggers": [{"is": "MTMoveTargetDir", "MovePower": 12, "MaxDistance": 8}],
//       "Reactions": [{"is": "MEEventApplyByTriggerEnter", "IsOneShot": true}]
//     }
class MissileExpressV2 final : public MissileBase, public IChecked {
public:
    std::vector<std::unique_ptr<MissileTrigger>> Triggers;
    std::vector<std::unique_ptr<MissileReaction>> Reactions;
    FIELDS_OF(MissileBase, Triggers, Reactions)

    std::vector<std::string> Faults() const override;

private:
    void WhenPlaced() override;
    void StartAll(std::span<const std::unique_ptr<MissileTrigger>> triggers);
    Task<> PlayAsync(MissileTrigger& trigger);

    size_t _running = 0;
};
