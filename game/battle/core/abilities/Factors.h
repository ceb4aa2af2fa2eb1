#pragma once

#include "engine/base/SmallList.h"
#include "engine/base/math/Decimal.h"

class BattleUnitInfo;
class UpkeepEffect;
struct SkillData;

// Who hits whom, and with what.
struct Hit {
    const BattleUnitInfo& Attacker;
    const BattleUnitInfo& Target;
    const SkillData* Skill = nullptr;
};

// The effects that change one term of the damage formula. They are asked at every hit, as their share may depend
// on the two units as they are at that moment.
class Factors {
public:
    // 0 where the effect does not apply; 0.1 is a tenth more.
    using Share = Decimal (*)(const UpkeepEffect& it, const Hit& hit);

    void Add(const UpkeepEffect& effect, Share share) { _sources.push_back({&effect, share}); }

    // The sum of the shares.
    Decimal GetFactor(const Hit& hit) const {
        Decimal sum;
        for (const Source& source : _sources) sum += source.Of(*source.Effect, hit);
        return sum;
    }
    // The product of 1 + each.
    Decimal GetMultiFactor(const Hit& hit) const {
        Decimal product = 1;
        for (const Source& source : _sources) product *= 1 + source.Of(*source.Effect, hit);
        return product;
    }

private:
    struct Source {
        const UpkeepEffect* Effect;
        Share Of;
    };
    SmallList<Source, 12> _sources;
};

// What the effects on one unit make of its hits, dealt and taken.
struct HitFactors {
    Decimal FixedAttack;            // more damage with every hit that it deals
    Factors IncreaseAttack;         // summed; asked of both units
    Factors IncreaseReceiveDamage;  // multiplied; asked of both units
    Factors MaximizeAttack;         // the chance of the highest roll; asked of both units
    Factors CriticalChanceRate;     // added to that ability; asked of the attacker
    Factors DecreaseAttack;         // added to the defence; asked of the target
};
