/*
 * Appends entries to the target list of the run's record, and registers the reactions that do so
 * by name. A reaction's Process reads the owner, the battle or what the tree has noted of earlier
 * events, pushes its entries and answers whether it succeeded. The first group pushes entries
 * directly, while the others go through Targeting::Add, which also stores a delay and whether the
 * shot starts on its target. The two spread reactions instead take the list out and build a new
 * one from it, so they must run after the reactions that supply their targets.
 */
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/launcher/tree/LauncherExpress.h"
#include "game/core/CRandom.h"

// These add to the targets of their group. They fail without an enemy, an event or a missile, but not without a
// free place.

namespace {

// --- Shots that begin at the group's start ---

struct LNRMissileSetTarget_Owner final : LNReaction {
    bool Process(const TreeRun& run) override {
        run.Record.Targets.push_back({run.It.Owner});
        return true;
    }
};

struct LNRMissileSetTarget_MainHero final : LNReaction {
    bool Process(const TreeRun& run) override {
        run.Record.Targets.push_back({MainHeroOf(run.It)});
        return true;
    }
};

struct PointAhead : LNReaction {
    float Distance = 0;
    FIELDS_OF(LNReaction, Distance)
};

struct LNRMissileSetTarget_OwnerDir final : PointAhead {
    bool Process(const TreeRun& run) override {
        const BattleUnitInfo& owner = *run.It.Owner;
        // The direction is normalized first, so Distance is the true length of the way: a
        // Direction of (3, 4) with a Distance of 10 gives an offset of (6, 8). It is measured from
        // Position(), not from the centre as in LNRMissileSetTarget_SaveDir.
        run.Record.Targets.push_back(
            {BattleTarget::At(owner.Position() + owner.Direction.Normalized() * Distance)});
        return true;
    }
};

struct LNRMissileSetTarget_SaveDir final : PointAhead {
    bool Process(const TreeRun& run) override {
        // A missing direction is thrown as an error, not answered with false, so some step before
        // this one must have noted it in the record. It is used below at the length it has: one of
        // length 2 with a Distance of 5 lands 10 away.
        if (!run.Record.Dir) throw std::runtime_error("기록된 방향이 없음");  // no direction was noted
        run.Record.Targets.push_back(
            {BattleTarget::At(run.It.Owner->PositionCenter() + *run.Record.Dir * Distance)});
        return true;
    }
};

// --- Shots that begin on their target, unless the template says otherwise ---

struct Targeting : LNReaction {
    // Copied into each entry that Add makes. The spread reactions read it back from there to
    // decide where their fan has its origin.
    bool IsSetStartPositionFromTarget = true;
    FIELDS_OF(LNReaction, IsSetStartPositionFromTarget)

    void Add(const TreeRun& run, const BattleTarget& target, float delay = 0) const {
        run.Record.Targets.push_back({target, delay, IsSetStartPositionFromTarget});
    }
};

struct LNRMissileSetTarget_OwnerTeam final : Targeting {
    bool Process(const TreeRun& run) override {
        // The heroes themselves are the targets, not their places. A battle without heroes adds
        // nothing and still succeeds.
        for (BattleUnitInfo* hero : run.It.Battle->HeroInfos) Add(run, hero);
        return true;
    }
};

// Those whom a trigger has last found in such events.
template <eBattleEvent Event>
struct TargetsOfEvents final : Targeting {
    bool Process(const TreeRun& run) override {
        // The list is only read here and stays on the tree, so several nodes can aim at the units
        // of the same event.
        const std::vector<BattleUnitInfo*>& units = run.Tree.EventTargets[Event];
        for (BattleUnitInfo* unit : units) {
            // A null entry ends the reaction as failed, but the units before it stay in the
            // record: {A, null, B} adds A, never reaches B and returns false.
            if (!unit) return false;
            Add(run, unit);
        }
        return !units.empty();
    }
};

struct PlacesOfMissiles final : Targeting {
    std::string Key;  // the event that they told
    bool IsRemoveParameterOnAfter = true;
    FIELDS_OF(Targeting, Key, IsRemoveParameterOnAfter)

    bool Process(const TreeRun& run) override {
        // A reference to the tree's own list, not a copy, so that the clearing below is seen by
        // every later reader of the same Key.
        std::vector<LauncherExpress::ToldMissile>& missiles = run.Tree.EventMissiles[Key];
        if (missiles.empty()) return false;
        for (const auto& missile : missiles) Add(run, BattleTarget::At(missile.Position()));
        // Once used, the places are forgotten, so the next firing doesn't shoot at them again.
        // With the flag off they stay for further nodes, and later missiles may add to them.
        if (IsRemoveParameterOnAfter) missiles.clear();
        return true;
    }
};

// A pattern of points, on one line or several.
struct LNRMissileSetTarget_MultiPosition final : Targeting {
    ENUM_IN_CLASS(eDirType, int32_t, None = 0, OwnerDir, MainHeroDir, OwnerNearestDir)
    struct PositionInfo {
        Vec2 Position;  // x runs along the line
        float Delay = 0;
        FIELDS(Position, Delay)
    };
    eDirType DirType = eDirType::None;
    float Distance = 0;  // within which it turns to the nearest enemy
    int32_t LineCount = 1;
    float LineAngle = 30;
    std::vector<PositionInfo> PositionInfos;
    FIELDS_OF(Targeting, DirType, Distance, LineCount, LineAngle, PositionInfos)

    bool Process(const TreeRun& run) override {
        // MainHeroDir moves the whole pattern to the main hero, as well as turning it his way. The
        // other kinds are centred on the owner.
        const BattleUnitInfo& center = DirType == eDirType::MainHeroDir ? MainHeroOf(run.It) : *run.It.Owner;
        // With None, FacingOf gives the zero vector, so the pattern has a fixed base angle
        // whichever way the unit looks.
        const float facing = AngleOf(FacingOf(center));
        // Each line repeats the whole pattern, so 3 lines of 4 points make 12 targets, added line
        // by line. A LineCount of 0 or an empty pattern adds none and still succeeds.
        for (int32_t line = 0; line < LineCount; line++)
            for (const PositionInfo& info : PositionInfos) {
                // The points are offsets from the centre and are turned about it, so they keep
                // their distance: (2, 0) ends up 2 away, in the direction of its line.
                const Vec2 offset = Rotated(info.Position, LineAngleOf(line, LineCount, facing, LineAngle));
                // The delay belongs to the point and not to the line, so the same point of every
                // line has the same delay.
                Add(run, BattleTarget::At(center.PositionCenter() + offset), info.Delay);
            }
        return true;
    }
    Vec2 FacingOf(const BattleUnitInfo& center) const {
        if (DirType == eDirType::None) return {};
        // Distance matters in this one case only. The owner's or main hero's own Direction is
        // taken otherwise.
        return DirType == eDirType::OwnerNearestDir ? WayToNearestOrAhead(center, Distance) : center.Direction;
    }
};

struct LNRMissileSetTarget_OwnerRandomPosition final : Targeting {
    float DistanceMin = 0, DistanceMax = 0, AngleMin = 0, AngleMax = 360;
    int32_t TargetCount = 1;
    float CountDelay = 0;
    FIELDS_OF(Targeting, DistanceMin, DistanceMax, AngleMin, AngleMax, TargetCount, CountDelay)

    bool Process(const TreeRun& run) override {
        // A try without a free point is skipped but keeps its turn in the timing: with a
        // CountDelay of 0.5 and 3 tries of which the second fails, the delays are 0 and 1.
        for (int32_t i = 0; i < TargetCount; i++)
            if (const auto point = RandomFreePoint(run.It.Owner->PositionCenter(),
                                                   {DistanceMin, DistanceMax, AngleMin, AngleMax}, run.It.Battle))
                Add(run, BattleTarget::At(*point), CountDelay * float(i));
        return true;
    }
};

// --- Enemies ---

struct EnemyTargeting : Targeting {
    float Distance = 0;
    bool IsChange2Position = false;  // where it is now, in place of itself
    FIELDS_OF(Targeting, Distance, IsChange2Position)

    bool AddEnemy(const TreeRun& run, BattleUnitInfo* enemy, float delay = 0) const {
        // A target given as a place is fixed at this moment, while one given as a unit keeps the
        // reference to that unit.
        if (enemy) Add(run, IsChange2Position ? BattleTarget::At(enemy->PositionCenter()) : enemy, delay);
        // The pointer turns into a bool, so a caller that returns this fails exactly when there
        // was no enemy.
        return enemy;
    }
};

struct NearestEnemy : EnemyTargeting {
    bool Process(const TreeRun& run) override {
        return AddEnemy(run, run.It.Battle->GetNearestTarget(*run.It.Owner, Distance));
    }
};

struct NearestEnemysPlace final : NearestEnemy {
    // Sets the inherited flag, so that NearestEnemy's Process serves both kinds without an
    // override.
    NearestEnemysPlace() { IsChange2Position = true; }
};

struct StrongestEnemy final : EnemyTargeting {
    bool Process(const TreeRun& run) override {
        return AddEnemy(run, StrongestOf(run.It.Battle->GetTargetsByDistance(*run.It.Owner, Distance)));
    }
};

struct EnemiesWithin final : EnemyTargeting {
    int32_t SelectCount = -1;  // by chance; below 0 all
    bool IsUsePerDelay = false;
    float PerDelay = 0;
    FIELDS_OF(EnemyTargeting, SelectCount, IsUsePerDelay, PerDelay)

    bool Process(const TreeRun& run) override {
        const UnitList enemies = run.It.Battle->GetTargetsByDistance(*run.It.Owner, Distance);
        int32_t index = 0;
        // The index counts only the enemies chosen, so their delays have no gaps: a PerDelay of
        // 0.2 gives 0, 0.2, 0.4.
        for (BattleUnitInfo* enemy : Thinned(enemies, SelectCount))
            AddEnemy(run, enemy, IsUsePerDelay ? PerDelay * float(index++) : 0);
        // Judged by who was in range, before the choice by SelectCount.
        return !enemies.empty();
    }
};

// --- Fans: each target so far becomes several points about the way to it ---

struct LNRMissileSettarget_SpreadAngle : Targeting {
    int32_t Count = 0;
    float Angle = 0, AngleOffset = 0, MaxAngle = 360;
    FIELDS_OF(Targeting, Count, Angle, AngleOffset, MaxAngle)

    bool Process(const TreeRun& run) final {
        // The list is emptied before the loop, because Add pushes into that same list: iterating
        // over it directly would break the loop and feed new points back into it. The targets that
        // were there are gone afterwards, also when the reaction fails.
        const std::vector<MissileTargetData> entries = std::exchange(run.Record.Targets, {});
        for (const MissileTargetData& entry : entries) {
            const Vec2 aim = entry.Target.PositionCenter();
            // An entry that starts on its target has that target as its origin. The way to it is
            // then the zero vector, and the fan spreads about the target itself. Other entries
            // need the record's start position, and the reaction fails if none was set.
            const std::optional<Vec2> origin = entry.IsSetStartPositionFromTarget ? aim : run.Record.StartPosition;
            if (!origin) return false;
            // DrawTurn is asked once for each former target, so its fan turns as a whole and keeps
            // the angles between its points.
            const FanAngles fan(AngleOf(aim - *origin) + AngleOffset + DrawTurn(), Count, Angle, MaxAngle);
            // Each former target gives Count points, so 2 targets with a Count of 3 become 6.
            // DrawDistance is asked anew for each of them.
            for (int32_t i = 0; i < Count; i++)
                Add(run, BattleTarget::At(*origin + DirectionOf(fan[i]) * DrawDistance()));
        }
        return !entries.empty();
    }
    virtual float DrawTurn() const { return 0; }
    // At a distance of 1 the points tell the direction from the origin, not how far away the
    // former target was.
    virtual float DrawDistance() const { return 1; }
};

// Turned by chance, and each point at a distance of its own.
struct LNRMissileSettarget_SpreadAngle2 final : LNRMissileSettarget_SpreadAngle {
    // The turn is drawn between the two start angles once per fan, and the distance between the
    // other two once per point.
    float StartAngle1 = 0, StartAngle2 = 0, Distance1 = 0, Distance2 = 0;
    FIELDS_OF(LNRMissileSettarget_SpreadAngle, StartAngle1, StartAngle2, Distance1, Distance2)

    float DrawTurn() const override { return CRandom.Range(StartAngle1, StartAngle2); }
    float DrawDistance() const override { return CRandom.Range(Distance1, Distance2); }
};

}  // namespace

void AddTargetReactions(NameTable<LNReaction>& kinds) {
    // The strings are the names the kinds are registered under, and several differ from their
    // struct, such as NearestEnemy. Renaming a struct leaves them as they are, and the small "t"
    // in "Settarget" is part of two of them.
    kinds.Add({
        Entry<LNRMissileSetTarget_Owner, LNReaction>("LNRMissileSetTarget_Owner"),
        Entry<LNRMissileSetTarget_MainHero, LNReaction>("LNRMissileSetTarget_MainHero"),
        Entry<LNRMissileSetTarget_OwnerDir, LNReaction>("LNRMissileSetTarget_OwnerDir"),
        Entry<LNRMissileSetTarget_SaveDir, LNReaction>("LNRMissileSetTarget_SaveDir"),
        Entry<LNRMissileSetTarget_OwnerTeam, LNReaction>("LNRMissileSetTarget_OwnerTeam"),
        Entry<TargetsOfEvents<eBattleEvent::LockOnUpkeepEffect>, LNReaction>(
            "LNRMissileSetTarget_FromLockOnParameter"),
        Entry<TargetsOfEvents<eBattleEvent::BelethParrying>, LNReaction>(
            "LNRMissileSetTarget_FromParryingParameter"),
        Entry<TargetsOfEvents<eBattleEvent::Damaged>, LNReaction>("LNRMissileSetTarget_FromDamageCheckParameter"),
        Entry<PlacesOfMissiles, LNReaction>("LNRMissileSetTarget_FromLauncherMissileEventCheckParameter"),
        Entry<LNRMissileSetTarget_MultiPosition, LNReaction>("LNRMissileSetTarget_MultiPosition"),
        Entry<LNRMissileSetTarget_OwnerRandomPosition, LNReaction>("LNRMissileSetTarget_OwnerRandomPosition"),
        Entry<NearestEnemy, LNReaction>("LNRMissileSetTarget_OwnerNearestActor"),
        Entry<NearestEnemysPlace, LNReaction>("LNRMissileSetTarget_OwnerNearestActorPosition"),
        Entry<StrongestEnemy, LNReaction>("LNRMissileSetTarget_OwnerStrongestActor"),
        Entry<EnemiesWithin, LNReaction>("LNRMissileSetTarget_OwnerDistanceInner"),
        Entry<LNRMissileSettarget_SpreadAngle, LNReaction>("LNRMissileSettarget_SpreadAngle"),
        Entry<LNRMissileSettarget_SpreadAngle2, LNReaction>("LNRMissileSettarget_SpreadAngle2"),
    });
}
