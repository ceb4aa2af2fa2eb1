#pragma once

#include "engine/base/Task.h"
#include "engine/base/math/Math.h"
#include "game/battle/core/SkillContext.h"

class BattleController;
class BattleHeroInfo;
struct ActorData;
struct EffectData;

// The units that effects call onto the field. An effect's first factor names the actor. Whose caller dies before
// it has arrived never does.
class Summons {
public:
    explicit Summons(BattleController& battle) : _battle(battle) {}

    // A hero calls a creature that fights with the hero's own numbers; anybody else calls an enemy.
    void SummonActor(const SkillContext& it, Vec2 place, const EffectData& effect);
    void SummonActorHero(const SkillContext& it, Vec2 place, const EffectData& effect);  // with numbers of its own

private:
    const ActorData* RowOf(const EffectData& effect) const;
    void CreateHeroSummon(const SkillContext& it, const ActorData& row, Vec2 place, const EffectData& effect);
    Task<> CreateHeroSummon2Async(BattleHeroInfo& summon);
    Task<> CreateEnemySummonAsync(const BattleUnitInfo* owner, const ActorData& row, Vec2 place);
    bool BringIn(BattleUnitInfo& summon, const BattleUnitInfo& master);

    BattleController& _battle;
};
