#pragma once

#include "game/battle/upkeep/KindRows.h"

// What the shares of a hit are made of: a test of the hit, and an amount for when it passes.

using HitTest = bool(const UpkeepEffect& it, const Hit& hit);

template <HitTest Test, Factors::Share Amount>
Decimal If(const UpkeepEffect& it, const Hit& hit) {
    return Test(it, hit) ? Amount(it, hit) : 0;
}

inline Decimal FirstFactor(const UpkeepEffect& it, const Hit&) { return it.Data().EffectFactor; }
inline Decimal SecondFactor(const UpkeepEffect& it, const Hit&) { return it.Data().EffectFactor2; }

inline bool BearerHits(const UpkeepEffect& it, const Hit& hit) { return it.SpeaksFor(hit.Attacker); }
inline bool BearerIsHit(const UpkeepEffect& it, const Hit& hit) { return &hit.Target == &it.Bearer(); }
inline bool CasterHits(const UpkeepEffect& it, const Hit& hit) { return &hit.Attacker == it.Context.Owner; }

// The first factor names the element. Some kinds cut its fraction off and some round it.
inline bool AttackerHasElement(const UpkeepEffect& it, const Hit& hit) {
    return int32_t(hit.Attacker.Data->Element) == it.Data().EffectFactor.To();
}
inline bool HasRoundedElement(const UpkeepEffect& it, const BattleUnitInfo& unit) {
    return int32_t(unit.Data->Element) == it.Data().EffectFactor.Round().To();
}

// From 0 to 1; full for a unit without HP of its own.
inline Decimal HpShareOf(const BattleUnitInfo& unit) {
    return unit.MaxHp.Value() > 0 ? Decimal(unit.Hp.Value()) / unit.MaxHp.Value() : 1;
}
