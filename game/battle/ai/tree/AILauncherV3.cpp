/*
 * Plays a tree of AI nodes. The launcher sets up the whole tree and then starts the start node,
 * which goes round its groups without end, and a group plays its states through PlayNodeAsync.
 * Set-up must come first, as it gives the groups their first valid time and the random groups
 * their weights.
 */
#include "game/battle/ai/tree/AILauncherV3.h"

#include "engine/base/Log.h"
#include "game/battle/ai/Behaviour.h"
#include "game/core/CRandom.h"

namespace {

Task<bool> PlayNodeAsync(AINode& state, SkillContext it, Scope& life) {
    return PlayStateAsync([&state, it](Scope& play) { return state.PlayAsync(it, play); }, life);
}

}  // namespace

void AINode::Setup(const SkillContext& it) {
    for (const auto& child : Childs) child->Setup(it);
}

Task<bool> AIStartNode::PlayAsync(SkillContext it, Scope& play) {
    if (Childs.empty()) co_return true;
    for (size_t turn = 0;; turn = (turn + 1) % Childs.size()) {
        // Yields before each turn; otherwise a round without a valid group would spin for ever
        // within one frame.
        co_await NextFrame(play);
        if (Childs[turn]->IsValid()) co_await Childs[turn]->PlayAsync(it, play);
    }
}

void AIGroupNode::Setup(const SkillContext& it) {
    AINode::Setup(it);
    _validTime = FrameLoop::Current().Now(Clock::Game) + DueTime;
}

Task<bool> AIGroupNode::PlayAsync(SkillContext it, Scope& play) {
    if (Childs.empty()) co_return false;
    SayEnterMent(it, EnterMent);
    co_await PlayStatesAsync(it, play);
    // Counted from the end of the play: with a period of 4, a play of 5 seconds can begin again 9
    // seconds after it began. A sequence cut short waits as long.
    _validTime = FrameLoop::Current().Now(Clock::Game) + PeriodTime;
    co_return true;
}

Task<> AISequenceGroup::PlayStatesAsync(SkillContext it, Scope& play) {
    for (const auto& state : Childs) {
        if (!co_await PlayNodeAsync(*state, it, play)) co_return;
        co_await NextFrame(play);
    }
}

void AIRandomGroup::Setup(const SkillContext& it) {
    AIGroupNode::Setup(it);
    if (!CorrectRates) CorrectRates.emplace(Childs.size(), 1);
    if (!CorrectRates->empty()) FitWeights(it, *CorrectRates, Childs.size());
}

Task<> AIRandomGroup::PlayStatesAsync(SkillContext it, Scope& play) {
    co_await PlayNodeAsync(*Childs[size_t(CRandom.Range(*CorrectRates))], it, play);
    co_await NextFrame(play);
}

void AILauncherV3::Setup(const SkillContext& it) {
    if (!dynamic_cast<AIStartNode*>(Node.get())) return LogError(Object().Name() + " has no start node");
    Node->Setup(it);
    Life().Start(Node->PlayAsync(it, Life()));
}
