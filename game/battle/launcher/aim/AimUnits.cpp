/*
 * Turns the aiming settings of a template into targets, start points, movement and angles.
 * GetUnits picks units by SelectType, GetTargets wraps them and adds a bare point when a random
 * place is wanted, and the calls for a first target build on that. The settings are only read, so
 * one unit can serve any number of shots.
 */
#include "game/battle/launcher/aim/AimUnits.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/core/CRandom.h"

namespace {

// Values that are left out count as 0. A distance of 3 with the single value 8 gives distances
// from 3 to 8 and angles from 0 to 0.
PointRing RingOf(float distance, std::span<const float> values) {
    const auto value = [&](size_t index) { return index < values.size() ? values[index] : 0; };
    return {distance, value(0), value(1), value(2)};
}

// Keeps null out of the list: no unit means an empty list.
UnitList OnlyOne(BattleUnitInfo* unit) { return unit ? UnitList{unit} : UnitList(); }

}  // namespace

TargetList SkillLauncherSelectTargetUnit::GetTargets(const SkillContext& it) const {
    TargetList targets = TargetList::Of(GetUnits(it));
    // GetUnits has no case for this type and gives nothing, so the point is the only target. If no
    // free point is found, the list stays empty.
    if (SelectType == eSelectType::OwnerRandomPosition)
        if (const auto point =
                RandomFreePoint(it.Owner->PositionCenter(), RingOf(Distance, ExtraValues), it.Battle))
            targets.push_back(BattleTarget::At(*point));
    return targets;
}

UnitList SkillLauncherSelectTargetUnit::GetUnits(const SkillContext& it) const {
    using enum eSelectType;
    const CommonBattleController& battle = *it.Battle;
    const bool isByOwner = SelectType == ActorByOwnerDistanceInner || SelectType == ActorByOwnerNearest ||
                           SelectType == ActorByOwnerStrongestEnemy;
    // Is null when the type asks for the main hero and there is none, so the cases below check it
    // before they search.
    BattleUnitInfo* searcher = isByOwner ? it.Owner : battle.HeroInfo.Value();
    switch (SelectType) {
    case Owner: return OnlyOne(it.Owner);
    case MainHero: return OnlyOne(searcher);
    case ActorByOwnerDistanceInner:
    case ActorByMainHeroDistanceInner:
        return searcher ? Thinned(battle.GetTargetsByDistance(*searcher, Distance), SelectCount) : UnitList();
    case ActorByOwnerNearest:
    case ActorByMainHeroNearest: return OnlyOne(searcher ? battle.GetNearestTarget(*searcher, Distance) : nullptr);
    case ActorByOwnerStrongestEnemy:
    case ActorByMainHeroStrongestEnemy:  // only enemies have grades
        // Grades are compared among the searcher's targets, so a searcher from the enemy side gets
        // an empty list.
        if (!searcher || !IsHeroSide(searcher->UnitType)) return {};
        return OnlyOne(StrongestOf(battle.GetTargetsByDistance(*searcher, Distance)));
    case Collider2D:
        // Without a collider nobody is chosen.
        return TargetCollider ? Thinned(battle.GetTargetsInside(*it.Owner, *TargetCollider), SelectCount)
                              : UnitList();
    // Takes the whole team; Distance and SelectCount have no say here.
    case MainHeroTeam: return UnitList::Of(battle.HeroInfos);
    default: return {};
    }
}

BattleTarget SkillLauncherSelectTargetUnit::GetFirstTarget(const SkillContext& it) const {
    const TargetList targets = GetTargets(it);
    // Where SelectCount thins the units, their order is random, so the first is a random one and
    // not the nearest.
    return targets.empty() ? BattleTarget() : targets[0];
}

Vec2 SkillLauncherSelectTargetUnit::GetFirstTargetDir(const SkillContext& it,
                                                      const BattleUnitInfo& mainUnit) const {
    const BattleTarget target = GetFirstTarget(it);
    return target ? (target.PositionCenter() - mainUnit.PositionCenter()).Normalized() : mainUnit.Direction;
}

Vec2 SkillLauncherFireStartPositionUnit::GetStartPosition(const SkillContext& it) const {
    switch (StartType) {
    case eStartType::Owner: return CenterOrPoint(*it.Owner, ExtraPosition);
    case eStartType::MainHero: return CenterOrPoint(MainHeroOf(it), ExtraPosition);
    case eStartType::ExtraWeapon: return it.Owner->GetWeaponExtraPosition(ExtraWeaponAddress, ExtraPosition);
    case eStartType::OwnerRandomPosition: {
        const Vec2 center = it.Owner->PositionCenter();
        // No battle is passed, so the point is not pulled back into the map. If each try is
        // blocked, the shot starts at the owner's centre.
        return RandomFreePoint(center, RingOf(Distance, ExtraValues)).value_or(center);
    }
    }
    // Reached when the data holds a number that is none of the named types.
    return it.Owner->PositionCenter();
}

void SkillLauncherFollowTargetUnit::StartFollow(const SkillContext& it, Scope& attack) const {
    if (!IsFollow) return;
    // Copies the context and the speed, because the step goes on running after this call has
    // returned.
    const auto step = [it, speed = FollowSpeed] {
        // The main hero is looked up at each step, so a change of hero turns the owner towards the
        // new one. With no main hero it makes no move in that step.
        if (const BattleUnitInfo* hero = it.Battle->HeroInfo.Value())
            it.Owner->WhenMovePosition((hero->Position() - it.Owner->Position()).Normalized(),
                                       speed * float(FrameLoop::Current().PhysicsStep));
    };
    EachFrame(Phase::PhysicsStep, step, attack);
    // The end of the attack ends the steps but does not itself halt the owner, so the stop is
    // asked for here.
    attack.WhenEnds([owner = it.Owner] { owner->WhenMoveStop(); });
}

float RepeatData::GetAngle() const {
    const float angle = AngleOffset + CRandom.Range(-AngleRandomCorrection, AngleRandomCorrection);
    // Brings a negative angle up by one turn: an offset of 0 with a correction of -10 gives 350.
    return angle < 0 ? angle + 360 : angle;
}
