#include "game/battle/launcher/tree/LNTrigger.h"
#include "game/battle/launcher/tree/LauncherExpress.h"

namespace {

struct LNReactionGroup : LNReaction {
    bool IsLauncherFlag = false;  // the launcher counts as firing meanwhile, and tells the battle
    bool IsAsync = true;          // its children all at once, or else one by one until one fails
    FIELDS_OF(LNReaction, IsLauncherFlag, IsAsync)

    bool PlaysItsChilds() const final { return true; }
    Task<bool> ProcessAsync(TreeRun run) override {
        if (Childs.empty()) co_return true;
        const Guard launch = IsLauncherFlag ? run.Tree.BeginLaunch() : Guard();
        if (IsAsync) {
            co_await PlayTogetherAsync(Childs, run);
        } else {
            for (const auto& child : Childs)
                if (!co_await child->PlayAsync(run)) break;
        }
        co_return true;
    }
};

// A group with targets and a start of its own.
struct LNMissileReactionGroup final : LNReactionGroup {
    Task<bool> ProcessAsync(TreeRun run) override {
        _record.BeginRun();
        return LNReactionGroup::ProcessAsync({run.Tree, run.It, _record});
    }

private:
    FiringRecord _record;
};

// A group that runs as often as its triggers say, which are not asked meanwhile. At the top of a tree each run has
// fresh targets; further down it is an "if" that works on those of the group around it.
struct LauncherActionSet final : LNReactionGroup {
    ENUM_IN_CLASS(ePlayTiming, int32_t, Update = 0, Frame,
                  PlayAtOnce)  // the first two: from the next frame on, for good
    ePlayTiming PlayTiming = ePlayTiming::Frame;
    TriggerList Triggers;
    FIELDS_OF(LNReactionGroup, PlayTiming, Triggers)

    void Setup(LauncherExpress& tree) override { LNTrigger::SetupAll(Triggers, tree); }
    std::string Fault(const LauncherExpress& tree) const override {
        return IsOnTop(tree) || PlayTiming == ePlayTiming::PlayAtOnce ? ""
                                                                      : "below another node it must be PlayAtOnce";
    }

    Task<bool> ProcessAsync(TreeRun run) override {
        const bool isOnce = PlayTiming == ePlayTiming::PlayAtOnce;
        do {
            if (!isOnce) co_await NextFrame(run.Tree.Life());
            TriggerCount count;
            const auto isAnswered = [&] {
                count = _walk.Ask(Triggers, run.Tree, 1);
                return count && (isOnce || *count > 0);
            };
            co_await Until(std::ref(isAnswered), run.Tree.Life());
            if (*count == 0) co_return false;
            for (int32_t i = 0; i < *count; i++) {
                if (IsOnTop(run.Tree)) run.Record.BeginRun();
                co_await LNReactionGroup::ProcessAsync(run);
            }
        } while (!isOnce);
        co_return true;
    }

private:
    bool IsOnTop(const LauncherExpress& tree) const {
        return std::ranges::any_of(tree.Nodes, [this](const auto& node) { return node.get() == this; });
    }

    TriggerWalk _walk;
};

}  // namespace

void AddGroupReactions(NameTable<LNReaction>& kinds) {
    kinds.Add({
        Entry<LauncherActionSet, LNReaction>("LauncherActionSet"),
        Entry<LNReactionGroup, LNReaction>("LNReactionGroup"),
        Entry<LNMissileReactionGroup, LNReaction>("LNMissileReactionGroup"),
    });
}
