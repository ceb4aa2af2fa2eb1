#pragma once

#include <set>

#include "game/ui/framework/cells/Thing.h"

class PlayerDataManager;

// One prize of a draw.
struct DrawnReward {
    std::shared_ptr<IRewardInfo> Info;
    Thing What;
    bool IsNew = false;  // the account had none of its group

    const ActorData* Hero() const { return What.As<ActorData>(); }
    const ActorData* SpecialActor() const;  // the hero whose own weapon it is
    bool IsSpecial() const;                 // either of these
};
using DrawnRewards = std::vector<DrawnReward>;

// What an account owns before a draw, by groups.
class Ownership {
public:
    explicit Ownership(const PlayerDataManager& player);
    DrawnRewards Mark(const RewardInfos& rewards) const;

private:
    bool Lacks(const Thing& thing) const;

    std::set<int32_t> _heroes, _equips, _cards;
};

// The groups of the new heroes or weapons, each once.
template <class Row>
std::vector<int32_t> NewGroupsOf(const DrawnRewards& rewards) {
    std::vector<int32_t> groups;
    for (const DrawnReward& reward : rewards)
        if (const Row* row = reward.What.As<Row>(); row && reward.IsNew && !std::ranges::count(groups, row->Group))
            groups.push_back(row->Group);
    return groups;
}
