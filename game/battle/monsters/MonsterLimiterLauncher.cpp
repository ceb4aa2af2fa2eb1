/*
 * Keeps an animated figure on the main hero and costs him a share of his maximum HP at intervals.
 * The timer loop only triggers the clip; the damage comes when the clip sends its event back to
 * Strike.
 */
#include "game/battle/monsters/MonsterLimiterLauncher.h"

#include "game/battle/core/CommonBattleController.h"

void MonsterLimiterLauncher::Setup(const SkillContext&) { MainAnimator->Object().SetActive(false); }

void MonsterLimiterLauncher::StartLauncher(const SkillContext& it) {
    if (!it.Battle->HeroInfos.empty()) MainAnimator->Set("ClassIndex", it.Battle->HeroInfos[0]->Data->ClassIndex);
    const auto hear = [this](const std::string& event) {
        if (event == "Attack") Strike();
    };
    MainAnimator->WhenEvent.Subscribe(hear, Life());
    FollowHero();
    EachFrame(Phase::Last, [this] { FollowHero(); }, Life());
    Life().Start(MonsterLimiterAttackAsync());
}

// Looked up afresh at each use, so a change of the main hero moves the figure and the blow to the
// new one.
BattleUnitInfo* MonsterLimiterLauncher::Victim() const {
    BattleUnitInfo* hero = Context.Battle->HeroInfo;
    return hero && !hero->IsDisposed() ? hero : nullptr;
}

// It shows itself only once there is somebody to stand behind.
void MonsterLimiterLauncher::FollowHero() {
    const BattleUnitInfo* hero = Victim();
    if (!hero) return;
    Object().SetPosition(hero->Position());
    MainAnimator->Object().SetActive(true);
}

Task<> MonsterLimiterLauncher::MonsterLimiterAttackAsync() {
    while (true) {
        co_await Delay(AttackDelayTime, Clock::Game, Life());
        if (Victim()) MainAnimator->Trigger("Attack");
    }
}

void MonsterLimiterLauncher::Strike() {
    BattleUnitInfo* hero = Victim();
    if (!hero) return;
    const int64_t hp = hero->Hp.Value();
    // The fraction is cut off: at 0.1, a maximum of 255 HP gives 25 damage, and one below 10 gives
    // 0.
    const auto damage = int64_t(AttackPercent * float(hero->MaxHp.Value()));
    Context.Battle->Attack(Context.Owner, *hero, {.Damage = damage, .IsCritical = true, .IsIgnoreShield = true});
    // The effect appears only if the attack really lowered the HP, which is why they were read
    // beforehand.
    if (hero->Hp.Value() < hp) Context.Battle->ShowHitFx(*Context.Owner, *hero, {});
}
