/*
 * Plays reactions as tasks. PlayAsync runs one node and, if it succeeds, its children, while
 * PlayTogetherAsync starts a whole list and ends with the last of it. An error goes no further
 * than the node that raised it, so its siblings play on. Begin hands the task to the life of the
 * tree.
 */
#include "game/battle/launcher/tree/LNReaction.h"

#include "engine/base/Log.h"
#include "game/battle/launcher/tree/LauncherExpress.h"

namespace {

Task<> WithoutAnswer(Task<bool> playing) { co_await std::move(playing); }

}  // namespace

NameTable<LNReaction>& LNReaction::Kinds() {
    static NameTable<LNReaction> kinds = [] {
        NameTable<LNReaction> all;
        for (const auto add :
             {AddGroupReactions, AddBasicReactions, AddFireReactions, AddTargetReactions, AddWeaponReactions})
            add(all);
        return all;
    }();
    return kinds;
}

Task<bool> LNReaction::PlayAsync(TreeRun run) {
    if (run.Tree.Life().Ended()) co_return false;
    // Settle catches what ProcessAsync throws, so an error is reported here and then counts as a
    // failure, because Value is empty.
    const Outcome<bool> outcome = co_await Settle(ProcessAsync(run));
    if (outcome.Error) ReportError(outcome.Error);
    if (!outcome.Value.value_or(false)) co_return false;
    if (!PlaysItsChilds() && !Childs.empty()) co_await PlayTogetherAsync(Childs, run);
    co_return true;
}

void LNReaction::Begin(TreeRun run) { run.Tree.Life().Start(WithoutAnswer(PlayAsync(run))); }

Task<> PlayTogetherAsync(const ReactionList& reactions, TreeRun run) {
    std::vector<Task<>> playing;
    for (const auto& reaction : reactions) playing.push_back(WithoutAnswer(reaction->PlayAsync(run)));
    co_await AllOf(std::move(playing));
}

void EachReaction(const ReactionList& reactions, const std::function<void(LNReaction&)>& visit) {
    for (const auto& reaction : reactions) {
        visit(*reaction);
        EachReaction(reaction->Childs, visit);
        // Nodes kept outside Childs need this too, or they would get no Setup and their faults
        // would go unseen.
        if (const ReactionList* more = reaction->MoreChilds()) EachReaction(*more, visit);
    }
}
