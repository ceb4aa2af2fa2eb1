/*
 * Defines the launcher tree's reactions that prepare and fire missiles. Most of them work together
 * through the run's record: one node stores a start position, another a direction, another clears
 * the targets, and LNRMissileFire turns targets and start into shots. The start must therefore be
 * stored before firing, except for target entries that bring their own. LNRFireMissile stands
 * apart, with missile units of its own and a line taken from the owner alone.
 */
#include "engine/base/Text.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/tree/LauncherExpress.h"

namespace {

// Works with one entry of the tree's missile set.
struct MissileReactionOfSet : LNReaction {
    int32_t MissileIndex = 0;
    FIELDS_OF(LNReaction, MissileIndex)

    std::string Fault(const LauncherExpress& tree) const final {
        // A negative index becomes huge through the cast and so counts as missing too.
        return size_t(MissileIndex) < tree.MissileSet.size()
                   ? ""
                   : Format("the MissileSet has no entry {0}", MissileIndex);
    }
    // Checks again at run time, because indexing past the end would be undefined. The reference
    // points into the tree's set, so it is valid only while that set is unchanged.
    const SkillLauncherMissileUnit& Source(const TreeRun& run) const {
        if (run.Tree.MissileSet.empty()) throw std::runtime_error("미사일세트 없음");  // no missile set
        // "The missile's start can't be set."
        if (!Fault(run.Tree).empty()) throw std::runtime_error("미사일 시작위치 설정 실패");
        return run.Tree.MissileSet[size_t(MissileIndex)];
    }
};

// At the owner or the first target, as the entry says.
struct LNRMissileSetStartPosition final : MissileReactionOfSet {
    bool IsUseOwnerDirOffet = false;
    Vec2 OwnerDirOffetLeft, OwnerDirOffetRight;
    bool IsUseWeaponExtraPosition = false;
    std::string Weapon, WeaponExtra;  // none: the main one, and its own place
    bool IsUseTransform = false;      // in place of all that
    Ref<SceneObject> StartTransform;
    FIELDS_OF(MissileReactionOfSet, IsUseOwnerDirOffet, OwnerDirOffetLeft, OwnerDirOffetRight,
              IsUseWeaponExtraPosition, Weapon, WeaponExtra, IsUseTransform, StartTransform)

    bool Process(const TreeRun& run) override {
        const bool isAtOwner = Source(run).MissileStartPositionType == eMissileStartPositionType::Owner;
        // Comes before the transform is looked at: an entry that starts at its target fails
        // without targets, even if a transform is given.
        if (!isAtOwner && run.Record.Targets.empty()) return false;
        // A transform that is switched on but gone falls through to the owner or the first target.
        run.Record.StartPosition = IsUseTransform && StartTransform ? StartTransform->Position().XY()
                                   : isAtOwner                      ? StartAt(*run.It.Owner)
                                               : run.Record.Targets.front().Target.PositionCenter();
        return true;
    }
    Vec2 StartAt(const BattleUnitInfo& owner) const {
        if (IsUseWeaponExtraPosition) {
            // Without the weapon the start is the owner's centre, and the direction offset is not
            // added.
            if (!(Weapon.empty() ? owner.GetWeapon() : owner.GetWeapon(Weapon))) return owner.PositionCenter();
            return Weapon.empty() ? owner.GetWeaponExtraPosition(WeaponExtra)
                                  : owner.GetWeaponExtraPosition(Weapon, WeaponExtra);
        }
        // Each side has its own offset, used as it stands and not mirrored.
        const Vec2 offset = owner.IsLeftDirection ? OwnerDirOffetLeft : OwnerDirOffetRight;
        return owner.PositionCenter() + (IsUseOwnerDirOffet ? offset : Vec2{});
    }
};

// Keeps a direction for later: the owner's, or from the start to the last target.
struct LNRSetDir final : LNReaction {
    bool IsOwnerDir = false, IsStartNTargetDir = false;
    FIELDS_OF(LNReaction, IsOwnerDir, IsStartNTargetDir)

    bool Process(const TreeRun& run) override {
        FiringRecord& record = run.Record;
        // The owner's direction wins if both switches are on. Otherwise a start at (0, 0) and a
        // last target at (3, 4) store (0.6, 0.8). On failure the earlier direction is kept.
        if (IsOwnerDir)
            record.Dir = run.It.Owner->Direction;
        else if (IsStartNTargetDir && record.StartPosition && !record.Targets.empty())
            record.Dir = (record.Targets.back().Target.PositionCenter() - *record.StartPosition).Normalized();
        else
            return false;
        return true;
    }
};

struct LNRMissileResetTarget final : LNReaction {
    bool Process(const TreeRun& run) override {
        // Only the targets go; a stored start position and direction remain for later nodes.
        run.Record.Targets.clear();
        return true;
    }
};

// One missile for each target, and none without. An entry without missiles hits at once.
struct LNRMissileFire final : MissileReactionOfSet {
    bool IsNotWaitForFinish = false;  // else it lasts until its missiles are over
    FIELDS_OF(MissileReactionOfSet, IsNotWaitForFinish)

    Task<bool> ProcessAsync(TreeRun run) override {
        const SkillLauncherMissileUnit& source = Source(run);
        // A copy, so the result at the end tells of the targets at launch, even if another node
        // changes the record during the wait.
        const std::vector<MissileTargetData> targets = run.Record.Targets;
        std::vector<Task<>> shots;
        for (const MissileTargetData& target : targets)
            shots.push_back(ShootAsync(run, source, target, run.Record.StartPosition));
        // Handed to the tree's life, the shots go on after this node has finished and end with the
        // tree at the latest.
        if (IsNotWaitForFinish)
            run.Tree.Life().Start(AllOf(std::move(shots)));
        else
            co_await AllOf(std::move(shots));
        // Tells whether there were targets, not whether a missile could be had for them.
        co_return !targets.empty();
    }

    Task<> ShootAsync(TreeRun run, const SkillLauncherMissileUnit& source, MissileTargetData entry,
                      std::optional<Vec2> start) const {
        // The shots wait side by side, so delays of 0, 0.2 and 0.4 fire at those times and are not
        // summed.
        if (entry.FireDelay > 0) co_await Delay(entry.FireDelay, Clock::Game, run.Tree.Life());
        // Read after the delay, so the shot begins where the target is by then. The start is this
        // shot's own copy, and the other entries keep the recorded one.
        if (entry.IsSetStartPositionFromTarget) start = entry.Target.PositionCenter();
        // With no start from either source this target is silently skipped.
        if (!start) co_return;
        // The side follows the owner's facing; left out, it would follow from the target's
        // position.
        const Ref<MissileBase> missile = source.FireOrApply(
            run.It, {.At = entry.Target, .From = *start, .IsLeft = run.It.Owner->IsLeftDirection});
        // An entry that hit without a missile gives an empty Ref, so this wait is over at once.
        if (!IsNotWaitForFinish) co_await UntilOverAsync({missile}, run.Tree.Life());
    }
};

// Needs no targets: one missile straight ahead of the owner's feet, and perhaps a second along the same line.
struct LNRFireMissile final : LNReaction {
    SkillLauncherMissileUnit Missile, Missile2;
    float Missile2Delay = 0, FireDistance = 0;
    std::string SFX1, SFX2;
    FIELDS_OF(LNReaction, Missile, Missile2, Missile2Delay, FireDistance, SFX1, SFX2)

    Task<bool> ProcessAsync(TreeRun run) override {
        // Worked out once, before the delay, so the second missile keeps to the line even if the
        // owner has moved or turned. An owner at (5, 3) facing (1, 0) with a distance of 2 fires
        // from (7, 3).
        const Vec2 way = run.It.Owner->Direction.Normalized(),
                   from = run.It.Owner->Position() + way * FireDistance;
        // Taken from the first unit's set type alone; the second shot passes false whatever its
        // own type is.
        const bool isUpright = Missile.MissileSetType == eMissileSetType::Side2Direction;
        // If the first missile fails, the second is not tried.
        if (!FireAlong(run.It, Missile, from, way, isUpright, SFX1)) co_return false;
        // Having no second missile is a success, but once one is configured its own result
        // decides.
        if (!Missile2.HasMissiles()) co_return true;
        co_await Delay(Missile2Delay, Clock::Game, run.Tree.Life());
        co_return FireAlong(run.It, Missile2, from, way, false, SFX2);
    }
};

}  // namespace

// MissileReactionOfSet is not entered, being only the base of the two reactions that use the
// missile set.
void AddFireReactions(NameTable<LNReaction>& kinds) {
    kinds.Add({
        Entry<LNRMissileSetStartPosition, LNReaction>("LNRMissileSetStartPosition"),
        Entry<LNRSetDir, LNReaction>("LNRSetDir"),
        Entry<LNRMissileResetTarget, LNReaction>("LNRMissileResetTarget"),
        Entry<LNRMissileFire, LNReaction>("LNRMissileFire"),
        Entry<LNRFireMissile, LNReaction>("LNRFireMissile"),
    });
}
