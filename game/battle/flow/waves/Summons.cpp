/*
 * Creates the units that skill effects call and brings them in along three paths. A hero's
 * creature enters within the call, a hero-like summon after a short delay, and an enemy after the
 * entrance effect it shares with Spawners. The delayed two check again, after the wait, whether
 * their caller still lives, and dispose the unit if not.
 */
#include "game/battle/flow/waves/Summons.h"

#include "game/battle/core/units/BattleHeroSummonInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/flow/BattleController.h"

const ActorData* Summons::RowOf(const EffectData& effect) const {
    // Null once the fight has ended or when the actor is unknown; both callers then do nothing.
    return _battle.Fight.Ended() ? nullptr : _battle.Game.Actors.Find(effect.EffectFactor.To());
}

void Summons::SummonActor(const SkillContext& it, Vec2 place, const EffectData& effect) {
    const ActorData* row = RowOf(effect);
    if (!row) return;
    // A skill without an owner also ends up calling an enemy.
    if (it.Owner && it.Owner->AsHero())
        CreateHeroSummon(it, *row, place, effect);
    else
        _battle.Fight.Start(CreateEnemySummonAsync(it.Owner, *row, place));
}

void Summons::CreateHeroSummon(const SkillContext& it, const ActorData& row, Vec2 place,
                               const EffectData& effect) {
    auto& summon = _battle.NewUnit<BattleHeroSummonInfo>(eUnitType::HeroSummon, &row);
    summon.Master = it.Owner->AsHero();
    summon.MasterSkillData = it.Skill;
    summon.UpkeepTime = effect.UpkeepTime;
    // The factor is at least 1, while the attack factor is a bonus on top of 1: an EffectFactor3
    // of 0.5 gives 1.5.
    summon.MaxHPFactor = std::max<int64_t>(1, effect.EffectFactor2.To<int64_t>());
    summon.AttackFactor = 1 + effect.EffectFactor3;
    summon.SetupPosition = place;
    summon.FirstBuild();
    BringIn(summon, *summon.Master);
}

void Summons::SummonActorHero(const SkillContext& it, Vec2 place, const EffectData& effect) {
    const ActorData* row = RowOf(effect);
    if (!row || !it.Owner || !it.Owner->AsHero()) return;
    auto& summon = _battle.NewUnit<BattleHeroInfo>(eUnitType::HeroSummon, row);
    summon.Master = it.Owner->AsHero();
    summon.MasterSkillData = it.Skill;
    summon.SetupPosition = place;
    summon.FirstBuild();
    _battle.Fight.Start(CreateHeroSummon2Async(summon));
}

Task<> Summons::CreateHeroSummon2Async(BattleHeroInfo& summon) {
    _battle.PlayFx("FX_Minion_Summon", summon.PositionCenter());
    co_await Delay(0.35, Clock::Real, _battle.Fight);
    // If the master died during the delay, the summon is gone here and gets neither HP view nor
    // farewell effect.
    if (!BringIn(summon, *summon.Master)) co_return;
    _battle.AttachHPView(summon);

    const auto vanish = [this, &summon](BattleUnitInfo*, BattleUnitInfo* dead) {
        if (dead == &summon) _battle.PlayFx("FX_Minion_Disappear", summon.PositionCenter());
    };
    // WhenDie reports other units too, hence the comparison; tying it to the summon's Life keeps
    // the captured reference from outliving it.
    _battle.WhenDie.Subscribe(vanish, summon.Life);
}

bool Summons::BringIn(BattleUnitInfo& summon, const BattleUnitInfo& master) {
    if (master.IsDisposed() || !summon.CreateView()) {
        summon.Dispose();
        return false;
    }
    _battle.InsertUnitPool(summon);
    _battle.AttachSkills(summon, summon.Data->Skills);
    // Last, when the skills are attached.
    summon.StartLaunchers();
    return true;
}

Task<> Summons::CreateEnemySummonAsync(const BattleUnitInfo* owner, const ActorData& row, Vec2 place) {
    // A missing owner is no orphan, so such an enemy arrives in any case.
    const auto isOrphan = [owner] { return owner && owner->IsDisposed(); };
    if (isOrphan()) co_return;
    // Behind a wall nobody could beat it.
    BattleSubUnitInfo& enemy = _battle.Spawners.CreateEnemy(row, _battle.NearestMapPos(place));
    co_await _battle.Spawners.CreateEnemyRegenFxAsync(enemy);
    if (isOrphan())
        enemy.Dispose();
    else
        _battle.Spawners.BringIn(enemy);
}
