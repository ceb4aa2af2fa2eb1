/*
 * Ties the names that effect rows use to functions that act on a running battle. Each goes into
 * the table wrapped in InPlay, which turns the context's general battle into a BattleController
 * and passes over battles that aren't real. From there a function looks at its target where it
 * needs one and hands the row's numbers on, mostly to a part of the battle such as Drops, LevelUps
 * or Summons.
 */
#include "game/battle/flow/FlowKinds.h"

#include "game/battle/core/bases/InstantKind.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/flow/BattleController.h"

namespace {

using OnBattle = void(BattleController& battle, const SkillContext& it, const BattleTarget& target,
                      const EffectData& row);

// The lobby's battle has no course.
template <OnBattle Process>
void InPlay(const SkillContext& it, const BattleTarget& target, const EffectData& row) {
    // IsReal has to be asked first, since static_cast checks nothing: with a battle of another
    // class, Process would work on members that aren't there.
    if (it.Battle->IsReal()) Process(static_cast<BattleController&>(*it.Battle), it, target, row);
}

// Null both without a unit and for a unit that is no hero, so callers need just one check.
BattleHeroInfo* HeroOf(const BattleTarget& target) { return target.Unit() ? target.Unit()->AsHero() : nullptr; }

// --- Drops ---

void Magnet(BattleController& battle, const SkillContext& it, const BattleTarget& target, const EffectData&) {
    BattleDropItemInfo* item = target.Unit() ? target.Unit()->AsDropItem() : nullptr;
    if (item && it.Owner) battle.Drops.PickUp(*it.Owner, *item);
}

void BattleMagnet(BattleController& battle, const SkillContext&, const BattleTarget& target,
                  const EffectData& row) {
    if (target.Unit()) battle.Drops.Attract(*target.Unit(), row.EffectFactor.ToFloat());
}

void BattleRandomBoxOpen(BattleController& battle, const SkillContext&, const BattleTarget& target,
                         const EffectData& row) {
    // A target without a unit will do here, since the box needs only a position to drop its items
    // at.
    if (target) battle.Drops.DropFromBox(row.EffectFactor.To(), target.Position(), row.UpkeepTime);
}

// --- Picks ---

void GetBattleExp(BattleController& battle, const SkillContext&, const BattleTarget& target,
                  const EffectData& row) {
    // The hero is just a condition: the experience goes to the battle and not to him, and a target
    // that is no hero gives none.
    if (HeroOf(target)) battle.LevelUps.GainExp(row.EffectFactor.To());
}

void BattleSkillListReroll(BattleController& battle, const SkillContext&, const BattleTarget&,
                           const EffectData& row) {
    ReactiveProperty<int32_t>& rerolls = battle.LevelUps.SkillAttachRerollCount;
    // A reference, so that the assignment below changes the battle's own property and not a copy.
    rerolls = rerolls + row.EffectFactor.To();
}

void BattleSkillListExtra(BattleController& battle, const SkillContext&, const BattleTarget&,
                          const EffectData& row) {
    battle.LevelUps.SkillAttachExtra += row.EffectFactor.To();
}

void BattleBonusAttachSkill(BattleController& battle, const SkillContext&, const BattleTarget&,
                            const EffectData& row) {
    // Each call adds an entry and nothing is merged: factors 3 and 3 stay two entries.
    battle.LevelUps.SkillBonusAttach.push_back(row.EffectFactor.To());
}

// --- Units ---

void SummonActor(BattleController& battle, const SkillContext& it, const BattleTarget& target,
                 const EffectData& row) {
    battle.Summons.SummonActor(it, target.Position(), row);
}

void SummonActorHero(BattleController& battle, const SkillContext& it, const BattleTarget& target,
                     const EffectData& row) {
    battle.Summons.SummonActorHero(it, target.Position(), row);
}

// By a share of the whole wait for the lead, and only while one runs.
void CorrectBattleChangeCooltimeRate(BattleController&, const SkillContext&, const BattleTarget& target,
                                     const EffectData& row) {
    BattleHeroInfo* hero = HeroOf(target);
    if (!hero || HasCome(hero->ChangeOnOffCoolTime, Clock::Game)) return;
    // What is stored is the time when the wait ends, so adding moves that end. With a full wait of
    // 10 seconds, a factor of -0.2 takes off 2, whether 9 are left or 3.
    hero->ChangeOnOffCoolTime =
        hero->ChangeOnOffCoolTime + hero->ChangeOnOffCoolTimeMax * row.EffectFactor.ToFloat();
}

}  // namespace

void AddFlowKinds() {
    static constexpr InstantKind kinds[] = {
        {"Magnet", InPlay<Magnet>},
        {"BattleMagnet", InPlay<BattleMagnet>},
        {"BattleRandomBoxOpen", InPlay<BattleRandomBoxOpen>},
        {"GetBattleExp", InPlay<GetBattleExp>},
        {"BattleSkillListReroll", InPlay<BattleSkillListReroll>},
        {"BattleSkillListExtra", InPlay<BattleSkillListExtra>},
        {"BattleBonusAttachSkill", InPlay<BattleBonusAttachSkill>},
        {"SummonActor", InPlay<SummonActor>},
        {"SummonActorHero", InPlay<SummonActorHero>},
        {"CorrectBattleChangeCooltimeRate", InPlay<CorrectBattleChangeCooltimeRate>}};
    AddInstantKinds(kinds);
}
