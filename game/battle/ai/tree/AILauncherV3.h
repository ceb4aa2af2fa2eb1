#pragma once

#include "engine/scene/Node.h"
#include "game/battle/core/bases/SkillLauncher.h"

// The start node has groups below it, and these have states.
struct AINode : Node<AINode> {
    static NameTable<AINode>& Kinds();

    virtual void Setup(const SkillContext& it);     // with its children
    virtual bool IsValid() const { return false; }  // as a group: whether it may play now
    // All that it begins in the scope ends with it. A state's false ends a sequence.
    virtual Task<bool> PlayAsync(SkillContext it, Scope& play) = 0;
};

// Lets its groups take turns, for ever. One that may not play costs a frame.
struct AIStartNode final : AINode {
    Task<bool> PlayAsync(SkillContext it, Scope& play) override;
};

struct AIGroupNode : AINode {
    float DueTime = 0;       // seconds before it first plays
    float PeriodTime = 150;  // after each play
    std::string EnterMent;   // the key of what the unit says as it begins
    FIELDS_OF(AINode, DueTime, PeriodTime, EnterMent)

    void Setup(const SkillContext& it) override;
    bool IsValid() const final { return !Childs.empty() && HasCome(_validTime, Clock::Game); }
    Task<bool> PlayAsync(SkillContext it, Scope& play) final;

protected:
    virtual Task<> PlayStatesAsync(SkillContext it, Scope& play) = 0;

private:
    double _validTime = 0;
};

struct AISequenceGroup final : AIGroupNode {
    Task<> PlayStatesAsync(SkillContext it, Scope& play) override;
};

struct AIRandomGroup final : AIGroupNode {
    std::optional<std::vector<int32_t>> CorrectRates;  // a weight for each state; left out: all alike
    FIELDS_OF(AIGroupNode, CorrectRates)

    void Setup(const SkillContext& it) override;
    Task<> PlayStatesAsync(SkillContext it, Scope& play) override;
};

// A mind made of nodes, which runs from its set-up on. During a pause it only rests and follows.
//
//     "AILauncherV3": {"Node": {"is": "AIStartNode", "Childs": [
//       {"is": "AISequenceGroup", "PeriodTime": 4, "Childs": [{"is": "AIStateFindTarget"}, ...]}]}}
class AILauncherV3 final : public SkillLauncher {
public:
    std::unique_ptr<AINode> Node;
    FIELDS_OF(SkillLauncher, Node)

private:
    void Setup(const SkillContext& it) override;
};
