/*
 * Plays the groups of a mind in turn for as long as the launcher lives. Setup begins the groups'
 * first cool times and then one endless loop, which plays a ready group to its end before it looks
 * at the next, so a state that waits holds up all the groups.
 */
#include "game/battle/ai/groups/AILauncherV2.h"

#include "game/battle/ai/Behaviour.h"
#include "game/core/CRandom.h"

void AIGroup::Setup(const SkillContext& it) {
    if (groupType == eGroupType::Random) FitWeights(it, randomValueList, states.size());
    SetupCoolTime(isFirstCoolTimeOn ? groupFirstCoolTime : groupCoolTime);
}

void AIGroup::SetupCoolTime(float seconds) {
    if (groupCoolTimeOn) _readyTime = FrameLoop::Current().Now(Clock::Game) + seconds;
}

Task<> AIGroup::PlayAsync(SkillContext it, Scope& life) {
    if (states.empty()) co_return;
    Task<> playing = PlayStatesAsync(it, life);
    SayEnterMent(it, EnterMent);
    co_await std::move(playing);
    // Reached after a failed sequence too, which then cools down in full.
    SetupCoolTime(groupCoolTime);
}

Task<> AIGroup::PlayStatesAsync(SkillContext it, Scope& life) {
    std::span chosen = states;
    if (groupType == eGroupType::Random) chosen = chosen.subspan(size_t(CRandom.Range(randomValueList)), 1);
    for (const Ref<AICommonStateV2>& state : chosen) {
        if (!co_await PlayStateAsync([&](Scope& play) { return state->PlayAsync(it, play); }, life)) co_return;
        co_await NextFrame(life);
    }
}

void AILauncherV2::Setup(const SkillContext& it) {
    for (const Ref<AIGroup>& group : groups) group->Setup(it);
    if (!groups.empty()) Life().Start(PlayGroupsAsync(it));
}

Task<> AILauncherV2::PlayGroupsAsync(SkillContext it) {
    for (size_t turn = 0;; turn = (turn + 1) % groups.size()) {
        if (!groups[turn]->IsCoolDown()) co_await groups[turn]->PlayAsync(it, Life());
        // Without this frame the loop would spin forever while all groups cool down.
        co_await NextFrame(Life());
    }
}
