/*
 * Turns rows of effect data into calls on the battle's drops, changes to its level-up counters and
 * a shorter wait for the lead. The handlers keep nothing themselves: each reads its amount from
 * EffectFactor and passes it to Drops, LevelUps or the target hero. Those that need a certain kind
 * of target do nothing when it is missing.
 */
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/flow/BattleController.h"

// The instant effects that act on a BattleController's drops and counters.

namespace {

// Null for a target without a unit as well as for a unit that is no hero.
BattleHeroInfo* HeroOf(const BattleTarget& target) { return target.Unit() ? target.Unit()->AsHero() : nullptr; }

}  // namespace

void BattleController::ProcessGetBattleItem(const SkillContext& it, const BattleTarget& target,
                                            const EffectData&) {
    BattleDropItemInfo* item = target.Unit() ? target.Unit()->AsDropItem() : nullptr;
    // The owner of the effect is the picker, the target is the item. A refused pickup is ignored
    // here.
    if (item && it.Owner) Drops.PickUp(*it.Owner, *item);
}

void BattleController::ProcessBattleMagnet(const SkillContext&, const BattleTarget& target,
                                           const EffectData& row) {
    // The factor is the radius, measured from the target.
    if (target.Unit()) Drops.Attract(*target.Unit(), row.EffectFactor.ToFloat());
}

void BattleController::ProcessBattleRandomBoxOpen(const SkillContext&, const BattleTarget& target,
                                                  const EffectData& row) {
    // UpkeepTime becomes the life of the prize, so 0 or less leaves it lying until somebody takes
    // it.
    if (target) Drops.DropFromBox(row.EffectFactor.To(), target.Position(), row.UpkeepTime);
}

void BattleController::ProcessGetBattleExp(const SkillContext&, const BattleTarget& target,
                                           const EffectData& row) {
    // Counted once for each hero that is a target, so a team effect pays several times.
    if (HeroOf(target)) LevelUps.GainExp(row.EffectFactor.To());
}

void BattleController::ProcessBattleSkillListReroll(const SkillContext&, const BattleTarget&,
                                                    const EffectData& row) {
    LevelUps.SkillAttachRerollCount = LevelUps.SkillAttachRerollCount + row.EffectFactor.To();
}

void BattleController::ProcessBattleSkillListExtra(const SkillContext&, const BattleTarget&,
                                                   const EffectData& row) {
    LevelUps.SkillAttachExtra += row.EffectFactor.To();
}

void BattleController::ProcessBattleBonusAttachSkill(const SkillContext&, const BattleTarget&,
                                                     const EffectData& row) {
    // Only queued here, one entry for each bonus; it is shown later, in the run of picks.
    LevelUps.SkillBonusAttach.push_back(row.EffectFactor.To());
}

// By a share of the whole wait, and only while one runs.
void BattleController::ProcessCorrectBattleChangeCooltimeRate(const SkillContext&, const BattleTarget& target,
                                                              const EffectData& row) {
    BattleHeroInfo* hero = HeroOf(target);
    if (!hero || HasCome(hero->ChangeOnOffCoolTime, Clock::Game)) return;
    // The end of the wait moves, so a negative factor shortens it: -0.25 of a maximum of 20 brings
    // it 5 nearer.
    hero->ChangeOnOffCoolTime =
        hero->ChangeOnOffCoolTime + hero->ChangeOnOffCoolTimeMax * row.EffectFactor.ToFloat();
}
