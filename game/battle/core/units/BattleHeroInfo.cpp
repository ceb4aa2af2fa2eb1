/*
 * Runs a hero's numbers, mana and walking. A rebuild passes the collected effects through
 * TakeBuild, which joins them with the hero's row, its skins and titles and what the battlefield's
 * unit gives, and TellBuild then brings mana in line. Apart from that, Follow runs in each physics
 * step and steers the hero behind its leader.
 */
#include "game/battle/core/units/BattleHeroInfo.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/loadout/Loadout.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/player/records/CharacterInfo.h"

namespace {

constexpr float FollowDistance = 1.5f;
constexpr double GlideSeconds = 0.1;
constexpr int32_t MaxElementLevel = 50;

}  // namespace

void BattleHeroInfo::FirstBuild() {
    // Some effects count only while it leads, or only while it follows.
    IsMainHero.Subscribe([this](bool) { RebuildAbility(); }, Life);
    BattleUnitInfo::FirstBuild();
    EachFrame(Phase::PhysicsStep, [this] { Follow(); }, Life);
}

BattleUnitView* BattleHeroInfo::MakeView() {
    return Battle.Make<BattleUnitView>(Info ? Info->GetAddress() : Data->Address);
}

void BattleHeroInfo::OpenQTE() {
    QTEActiveTime = FrameLoop::Current().Now(Clock::Game) + CommonBattleController::QTEActiveTime;
}

bool BattleHeroInfo::IsQTEOpen() const { return !HasCome(QTEActiveTime.Value(), Clock::Game); }

int32_t BattleHeroInfo::CorrectMana(int32_t correct) {
    const int64_t before = Mana.Value();
    // The sum is made in 64 bits, so it can't overflow. The upper bound is held at 0 or more, as
    // clamp needs it not to lie below the lower. With 95 of 100, a gain of 10 gives 100 and
    // returns 5.
    const int64_t after = std::clamp<int64_t>(before + correct, 0, std::max(MaxMana(), 0));
    Mana = int32_t(after);
    return int32_t(after - before);
}

// A kill gives a few points. Cut at every one, a tenth more would be nothing, and a tenth less a whole point.
void BattleHeroInfo::GainMana(Decimal gain) {
    // Gains of 0.4 add up to 0.4, 0.8 and 1.2: the third gives a point and leaves 0.2. Whole
    // points beyond the maximum are lost, not saved.
    _partOfMana += gain;
    const int32_t whole = _partOfMana.To();
    _partOfMana -= whole;
    CorrectMana(whole);
}

// --- Numbers ---

Decimal BattleHeroInfo::GetBaseAbilityValue(eAbilityType type) const {
    const auto base = Data->GetAbility(type);
    const auto growth = Data->GetLvPerAbility(type, CharacterLevel);
    // An ability that lacks its base or its growth is 0, whatever skins and titles would add.
    return base && growth ? *base + ExtraAbilityValues[type] + *growth : 0;
}

int32_t BattleHeroInfo::GetBattlePoint() const {
    const int32_t own = BattleUnitInfo::GetBattlePoint() + Data->BattlePointFactor;
    return Info ? own + GetLoadoutBattlePoint(Battle.Game.Player, *Info) : own;
}

void BattleHeroInfo::TakeBuild(AbilityBuild& build) {
    // Kept apart from the hero's own build: the party's share goes into the abilities below, but
    // not into the states and factors copied at the end.
    AbilityBuild party(*this);
    if (const BattleFieldOwnerInfo* field = Battle.FieldOwner) {
        if (UnitType == eUnitType::Hero) GiveEffects(*field, party);
        build.CorrectAllSkillPeriodTimeRate += field->CorrectAllSkillPeriodTimeRate;
        build.CorrectBattleChangeCooltimeRate += field->CorrectBattleChangeCooltimeRate;
    }
    // The order matters: Limited caps each minimum attack by the maximum already stored, so the
    // maximum has to come first.
    for (const eAbilityType type : AbilityBuildOrder) {
        const Decimal flat = GetBaseAbilityValue(type) + build.Flat(type) + party.Flat(type);
        // Rates are summed, not multiplied with each other: 110 flat with 0.1 of its own and 0.2
        // of the party gives 110 * 1.3 = 143.
        _abilities[type] = Limited(type, flat * (1 + build.Rate(type) + party.Rate(type)));
    }
    // Needs the finished element level, as the next line needs the finished maximum mana, so both
    // stand after the loop.
    build.AdditionalDamage += _abilities[eAbilityType::ElementLevel] * build.AdditionalDamageByElementLv;
    build.MinMana = (_abilities[eAbilityType::MaxMana] * build.MinManaByMax).To();
    // Cleared before the copies are made, so sleep never reaches a hero's states.
    build.Sleep = nullptr;

    _states = build;
    _factors = build;
    HeroStatus::operator=(build);
}

Decimal BattleHeroInfo::Limited(eAbilityType type, Decimal value) const {
    using enum eAbilityType;
    const Decimal atLeastOne = std::max<Decimal>(value, 1);
    switch (type) {
    case MovePower: return std::max<Decimal>(value, 0);
    case AttackPhysicsMax:
    case AttackMagicalMax: return atLeastOne;
    case AttackPhysicsMin: return std::min(atLeastOne, _abilities[AttackPhysicsMax]);
    case AttackMagicalMin: return std::min(atLeastOne, _abilities[AttackMagicalMax]);
    // Cut to a whole level from 1 to 50.
    case ElementLevel: return std::min(atLeastOne.To(), MaxElementLevel);
    default: return value;
    }
}

void BattleHeroInfo::TellBuild() {
    BattleUnitInfo::TellBuild();
    Mana = std::max(Mana.Value(), MinMana);
}

void BattleHeroInfo::ForgetEffects() {
    HeroStatus::operator=({});
    BattleUnitInfo::ForgetEffects();
}

// --- Moving ---

void BattleHeroInfo::WhenMovePosition(Vec2 direction, float seconds) {
    // Follow comes through here too, so a confused follower walks away from its leader.
    BattleUnitInfo::WhenMovePosition(IsConfusion ? -direction : direction, seconds);
}

// One that has caught up glides on for a moment, or it would stop and start at every step behind a walking leader.
void BattleHeroInfo::Follow() {
    const FrameLoop& loop = FrameLoop::Current();
    // Without a leader it isn't told to stop either, since that would break off movement that
    // comes from elsewhere.
    if (!FollowHeroInfo) {
        _followWay.reset();
        return;
    }
    const Vec2 toLeader = FollowHeroInfo->Position() - Position();
    if (toLeader.Length() > FollowDistance) {
        _followWay = toLeader.Normalized();
        _glidesUntil.reset();
    } else if (!_glidesUntil) {
        // Set once on catching up, while the last direction is kept. When the moment is over it
        // stays set, so the hero rests until the leader is more than 1.5 away again.
        _glidesUntil = loop.Now(Clock::Game) + GlideSeconds;
    } else if (HasCome(*_glidesUntil, Clock::Game)) {
        _followWay.reset();
    }
    if (_followWay)
        WhenMovePosition(*_followWay, float(loop.PhysicsStep));
    else
        WhenMoveStop();
}

Task<eClipEnd> BattleHeroInfo::PlayWeaponAnimationAsync(Animator::Order order, Scope& scope) {
    order.Layer = "Weapon Layer";
    return PlayAnimationAsync(std::move(order), scope);
}
