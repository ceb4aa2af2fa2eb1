#pragma once

#include "engine/base/Task.h"
#include "engine/scene/Node.h"
#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"

class LauncherExpress;
struct LNReaction;
using ReactionList = std::vector<std::unique_ptr<LNReaction>>;

struct MissileTargetData {
    BattleTarget Target;
    float FireDelay = 0;
    bool IsSetStartPositionFromTarget = false;  // else from the record's start
};

// What the reactions of one group put together for the next shot.
struct FiringRecord {
    std::vector<MissileTargetData> Targets;
    std::optional<Vec2> StartPosition;
    std::optional<Vec2> Dir;  // alone outlasts a run of the group

    void BeginRun() {
        Targets.clear();
        StartPosition.reset();
    }
};

// What a reaction works with. All of it lasts as long as the launcher.
struct TreeRun {
    LauncherExpress& Tree;
    const SkillContext& It;
    FiringRecord& Record;
};

// Something that a tree does. When it has succeeded its children play, all at once. One that fails, also by an
// error, ends its branch and a group that goes one by one; the skill goes on.
struct LNReaction : Node<LNReaction> {
    static NameTable<LNReaction>& Kinds();

    virtual void Setup(LauncherExpress&) {}
    virtual std::string Fault(const LauncherExpress&) const { return {}; }  // for the content builder
    virtual const ReactionList* MoreChilds() const { return nullptr; }

    Task<bool> PlayAsync(TreeRun run);
    virtual void Begin(TreeRun run);  // and nobody waits

protected:
    // One of these two: for what is done at once, and for what takes time.
    virtual bool Process(const TreeRun&) { return true; }
    virtual Task<bool> ProcessAsync(TreeRun run) { co_return Process(run); }
    virtual bool PlaysItsChilds() const { return false; }  // by itself, in its own way
};

Task<> PlayTogetherAsync(const ReactionList& reactions, TreeRun run);
void EachReaction(const ReactionList& reactions, const std::function<void(LNReaction&)>& visit);  // and all below

// The tables of this folder and of ../reactions.
void AddGroupReactions(NameTable<LNReaction>& kinds);
void AddBasicReactions(NameTable<LNReaction>& kinds);
void AddFireReactions(NameTable<LNReaction>& kinds);
void AddTargetReactions(NameTable<LNReaction>& kinds);
void AddWeaponReactions(NameTable<LNReaction>& kinds);
