#pragma once

#include "game/battle/core/bases/SkillLauncher.h"

// One thing that a unit does. All that it begins in its scope ends with it.
class AICommonStateV2 : public Component {
public:
    FIELDS()

    virtual Task<bool> PlayAsync(SkillContext it, Scope& play) = 0;  // false ends its group at once
};

// States that play one after the other, or of which one is drawn.
class AIGroup final : public Component {
public:
    ENUM_IN_CLASS(eGroupType, int32_t, Random = 0, Sequence)
    bool groupCoolTimeOn = false;  // then it also begins the battle cooling down
    float groupCoolTime = 150;
    bool isFirstCoolTimeOn = false;
    float groupFirstCoolTime = 150;
    eGroupType groupType = eGroupType::Random;
    std::vector<Ref<AICommonStateV2>> states;
    std::vector<int32_t> randomValueList;  // a weight for each state
    std::string EnterMent;                 // the key of what the unit says as it begins
    FIELDS(groupCoolTimeOn, groupCoolTime, isFirstCoolTimeOn, groupFirstCoolTime, groupType, states,
           randomValueList, EnterMent)

    void Setup(const SkillContext& it);
    bool IsCoolDown() const { return !HasCome(_readyTime, Clock::Game); }
    Task<> PlayAsync(SkillContext it, Scope& life);

private:
    Task<> PlayStatesAsync(SkillContext it, Scope& life);
    void SetupCoolTime(float seconds);

    double _readyTime = 0;
};

// A mind made of components: its groups take turns from its set-up on, and one that cools down is passed over. A
// pause only keeps it from attacking.
class AILauncherV2 final : public SkillLauncher {
public:
    std::vector<Ref<AIGroup>> groups;
    FIELDS_OF(SkillLauncher, groups)

private:
    void Setup(const SkillContext& it) override;
    Task<> PlayGroupsAsync(SkillContext it);
};

void AddAIGroupKinds();  // groups and their states
