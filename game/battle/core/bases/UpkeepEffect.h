#pragma once

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"
#include "game/data/EffectTable.h"

struct UpkeepKind;

// An effect that lasts on a unit. Most are just a row of a table of kinds (UpkeepKind.h); only one that acts by
// itself is a class below this. It ends after the UpkeepTime of its row, at once when that is 0, and with its
// bearer when it is below 0. Who keeps one keeps a Ref, which reads empty from then on.
class UpkeepEffect : public Referable {
public:
    // A new one on the target, or the one that its kind refreshes. Nothing when the type has no kind, or when it
    // was not admitted or is over already.
    static UpkeepEffect* Apply(const SkillContext& it, const BattleTarget& target, const EffectData& row);
    ~UpkeepEffect() override = default;

    // Of its last application.
    SkillContext Context;  // Owner is the caster
    BattleTarget Target;
    const EffectData& Data() const { return *_data; }

    const UpkeepKind& Kind() const { return *_kind; }
    BattleUnitInfo& Bearer() const { return *_bearer; }
    Decimal Value;  // what its kind's Prepare has worked out: a stack, a count

    eAbilityType Ability() const { return AbilityOf(Data()); }
    static eAbilityType AbilityOf(const EffectData& row) { return eAbilityType(row.EffectFactor.Round().To()); }
    // Its bearer; of the field owner's effects, every hero.
    bool SpeaksFor(const BattleUnitInfo& unit) const {
        return _bearer->IsFieldOwner() ? unit.UnitType == eUnitType::Hero : &unit == _bearer;
    }

    void Dispose();
    bool IsDisposed() const { return _isDisposed; }
    Scope& Life() { return _life; }

    // --- What a battle asks; an effect answers what it has ---
    virtual void Give(AbilityBuild& to);                       // its share of a rebuild: what its kind gives
    virtual int64_t Absorb(int64_t damage) { return damage; }  // what it leaves of a hit
    virtual int64_t Shield() const { return 0; }               // how much it can still absorb
    virtual bool SetupDelayDie() { return false; }             // true: its bearer does not die yet
    virtual bool Relife(BattleUnitInfo&) { return false; }     // true: that unit lives on

protected:
    virtual BattleUnitInfo* ChooseBearer() const { return Target.IsPoint() ? nullptr : Target.Unit(); }
    // After its bearer has been rebuilt with it. The scope ends when it is applied again.
    virtual void WhenApplied(const SkillContext&, Scope& /*application*/) {}
    // Seconds of game time, by the rule above.
    virtual float UpkeepTime() const { return Data().UpkeepTime; }

private:
    static UpkeepEffect* FindOnlyOne(const UpkeepKind& kind, const BattleTarget& target, const EffectData& row);
    void Take(const SkillContext& it, const BattleTarget& target, const EffectData& row);
    UpkeepEffect* Begin();  // itself, unless it is over already

    const UpkeepKind* _kind = nullptr;
    const EffectData* _data = nullptr;
    std::unique_ptr<const EffectData> _ownData;  // a row that was made while playing
    BattleUnitInfo* _bearer = nullptr;
    bool _isDisposed = false;
    ScopeSlot _application;
    Scope _life;
};
