/*
 * Brings bosses into the battle and sees them out, as tasks that take turns so that one show runs
 * at a time. SpawnBoss creates the unit at once, but SpawnBossAsync adds it to the unit pool and
 * BossInfos only after its cut scene and arrival. TakeLastBossDie hands a fallen boss to DieAsync,
 * which freezes the battle, plays the death and then credits and removes the boss. The turns rest
 * on _entries, _dying and _isShowing, which guards inside the tasks clear again, also when the
 * fight ends in the middle of a show. Steps called through _battle are those a mode can replace.
 */
#include "game/battle/flow/waves/Bosses.h"

#include "engine/base/Text.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/battle/view/fx/FxPlayers.h"
#include "game/core/CRandom.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"

namespace {

// The signal is shared because this task, and the listener inside the effect, run on after
// PlaySpawnBossFxAsync has stopped waiting for it.
Task<> PlayAppearanceAsync(BattleController& battle, Vec2 place, std::shared_ptr<Signal<>> appears, Scope& scope) {
    const auto hear = [&battle, appears](const std::string& event) {
        if (event == "CLEAR") battle.Spawners.KillAllNormalEnemys();
        if (event == "SHAKE") battle.ShakeCamera(0.1f, 7, 5);
        if (event == "SFX") battle.Game.Sound.PlaySfx("SFX_Boss_Appear");
        if (event == "APPEAR") appears->Set();
    };
    co_await battle.Bosses.PlayShowFxAsync("FX_Boss_Appearance", place, hear, scope);
    // Set once more for an effect that is absent or ends without an APPEAR event; otherwise the
    // entry would wait forever with the heroes paused and moving blocked.
    appears->Set();
}

}  // namespace

bool Bosses::MayShow() const {
    return !_isShowing && _battle.State == eBattleState::Playing && !_battle.LevelUps.IsRunning();
}

// Call this directly after waiting for MayShow, with no await in between, or a second show could
// pass the same check. The show lasts as long as the returned guard is kept.
Guard Bosses::BeginShow() {
    _isShowing = true;
    return Guard([this] { _isShowing = false; });
}

Task<> Bosses::PlayShowFxAsync(std::string_view address, Vec2 place, Hear hear, Scope& scope) {
    const Template* original = _battle.FindTemplate(address);
    auto* fx = original ? _battle.Make<FxAnmEventPlayerAsync>(*original) : nullptr;
    // Without the effect, hear is not called at all, so a caller must not wait for an event alone.
    if (!fx) co_return;
    fx->Object().SetPosition(place);
    co_await fx->PlayAsync(Clock::Real, std::move(hear), scope);
}

// --- The entry ---

void Bosses::SpawnBoss(SpawnRunner& runner) {
    const ActorData* row = _battle.Game.Actors.Find(runner.Data.ActorIndex);
    // Entries are told apart by their runner, not by the actor: two rows with the same boss can
    // both bring it in, while one row cannot queue a second during its entry.
    if (!row || std::ranges::count(_entries, &runner, &Entry::Runner) > 0) return;
    BattleSubUnitInfo& boss = CreateBoss(*row, _battle.GetSpawnBossPosition(runner.Data));
    _battle.Run(SpawnBossAsync(runner, boss, _battle.Fight), _battle.Fight);
}

// The tries spiral outward around the main hero, by one unit with every turn.
Vec2 Bosses::GetSpawnBossPosition() const {
    const Vec2 hero = _battle.HeroInfo.Value()->Position();
    int32_t angle = CRandom.Range(0, 360);
    for (int tries = 0; tries < 30; tries++) {
        // The whole-number division adds a unit of distance per full turn. From 350 the first try
        // is 4 units away; a step of 40 gives 390, which is 5 units away at 30 degrees. If all 30
        // tries miss the map, the hero's own place is used.
        const Vec2 place = hero + ClockwiseFromUp(float(angle)) * float(4 + angle / 360);
        angle += CRandom.Range(25, 55);
        if (_battle.IsMapInsidePos(place)) return place;
    }
    return hero;
}

BattleSubUnitInfo& Bosses::CreateBoss(const ActorData& row, Vec2 place) {
    using enum eStageLevelControlType;
    auto& boss = _battle.NewUnit<BattleSubUnitInfo>(eUnitType::EnemyBoss, &row);
    // The rates are those of the wave running when the row fires; a boss that then waits for its
    // turn keeps them. They are set before FirstBuild, so that the unit is built with them.
    const BattleWaveData& wave = _battle.Waves.CurrentRates();
    const LevelControl& harder = _battle.LevelControl;
    boss.MaxHPRateCorrectFactor = harder.RaisedRate(wave.BossMaxHPRateCorrectFactor, IncreaseBossHpRate);
    boss.AttackRateCorrectFactor = harder.RaisedRate(wave.BossAttackRateCorrectFactor, IncreaseBossAttackRate);
    boss.MovePowerRateCorrectFactor = wave.BossMovePowerRateCorrectFactor;
    boss.SetupPosition = place;
    boss.FirstBuild();
    return boss;
}

Task<> Bosses::SpawnBossAsync(SpawnRunner& runner, BattleSubUnitInfo& boss, Scope& fight) {
    _entries.push_back({&runner, &boss});
    // The entry must go however this task ends. One left behind would keep IsSpawningBoss true and
    // turn away every later firing of this runner.
    const Guard over(
        [this, &boss] { std::erase_if(_entries, [&](const Entry& it) { return it.Boss == &boss; }); });
    // A boss that has fallen but still waits for its own show goes first. DieAsync does not look
    // at waiting entries, so the two cannot block each other.
    co_await Until([this] { return MayShow() && !_dying; }, fight);
    const Guard showing = BeginShow();
    co_await _battle.ShowBossCutSceneUIAsync(boss, fight);
    co_await BringInAsync(boss, fight);

    // Counted before the check below, so that a boss disposed of during its entry still counts as
    // having come.
    runner.AddRegenCount(runner.Data.RegenCount);
    if (boss.IsDisposed()) co_return;
    _battle.InsertUnitPool(boss);
    BossInfos.Add(&boss);
    // BossInfos holds plain pointers, so the boss has to leave the list when its life ends.
    boss.Life.WhenEnds([this, &boss] { BossInfos.Remove(&boss); });
}

Task<> Bosses::BringInAsync(BattleSubUnitInfo& boss, Scope& fight) {
    // These guards last for the whole method, so heroes and field owner stay quiet until
    // WaitForBossSpawnAsync is done, not just until the boss is visible.
    const Guard heroes = _battle.Party.PauseHeroesSkillLaunchers(), field = _battle.FieldOwner->PauseLaunchers();
    const Guard blocked = _battle.Control.BlockMove();
    co_await _battle.PlaySpawnBossFxAsync(boss, fight);
    if (!boss.CreateView()) throw std::runtime_error("'" + boss.Data->Address + "' is no boss's figure");
    _battle.ShakeCamera(0.3f, 7, 5);
    _battle.AttachSkills(boss, boss.Data->Skills);
    co_await _battle.WaitForBossSpawnAsync(fight);
}

// The effect plays on after the boss has appeared.
Task<> Bosses::PlaySpawnBossFxAsync(const BattleUnitInfo& boss, Scope& scope) {
    const Guard lent = _battle.Camera.Lend();
    _battle.Camera.ChangeOrthoSize(8, 1, Clock::Real);
    // The zoom started above runs alongside this move, both for one second, and the effect begins
    // once the camera has arrived.
    co_await _battle.Camera.MoveVCam(boss.SetupPosition, 1, Clock::Real);

    const auto appears = std::make_shared<Signal<>>();
    scope.Start(PlayAppearanceAsync(_battle, boss.SetupPosition, appears, scope));
    co_await appears->Wait(scope);
}

// --- The fall ---

// With another boss on its way in, or the battle decided, it dies like any enemy.
bool Bosses::TakeLastBossDie(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill) {
    // Another blow against the boss already dying is answered with true, so its death is not
    // handled twice. Any other unit gets false and dies in the ordinary way.
    if (_dying) return _dying == &boss;
    const auto isOther = [&boss](const Entry& it) { return it.Boss != &boss; };
    // The boss's own entry does not count, since it may fall before that is over.
    if (_battle.Fight.Ended() || std::ranges::any_of(_entries, isOther)) return false;
    _battle.Run(DieAsync(attacker, boss, isOverKill, _battle.Fight), _battle.Fight);
    return true;
}

// BossInfos is empty when the boss falls before its entry has listed it, and otherwise holds just
// this one.
bool Bosses::IsLastDying() const { return _dying && _battle.Waves.IsLastWave() && BossInfos.size() <= 1; }

Task<> Bosses::DieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill, Scope& fight) {
    // Set before the wait, so that new entries hold back and further blows are recognised while an
    // open pick or another show delays this one.
    _dying = &boss;
    const Guard over([this] { _dying = nullptr; });
    co_await Until([this] { return MayShow(); }, fight);  // it may have fallen in its own entry
    const Guard showing = BeginShow();
    IsLastBossDie = IsLastDying();
    co_await _battle.LastBossDieAsync(attacker, boss, isOverKill, fight);
    // A plain line and not a guard: when the victory ends the fight, the task does not come this
    // far and the flag stays true.
    IsLastBossDie = false;  // the battle goes on: its wave asks for more
}

Task<> Bosses::LastBossDieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill, Scope& scope) {
    // The freeze lives in this slot and ends with the method, after the boss has been credited and
    // removed.
    ScopeSlot show;
    StopForDeath(boss, show.Renew(scope));
    co_await ShowDeathAsync(boss, scope);
    _battle.Deaths.CreditKill(attacker, boss, isOverKill);
    _battle.Deaths.Remove(attacker, boss);
    if (IsLastBossDie) co_await NextFrame(scope);  // time stands until the wave has seen it
}

void Bosses::StopForDeath(BattleUnitInfo& boss, Scope& show) {
    for (const SkillLauncher* launcher : boss.Launchers()) _battle.DetachSkill(boss, *launcher->Context.Skill);
    boss.WhenMoveStop();
    show.Start(boss.PlayAnimationAsync({.Clip = "Idle"}, show));
    _battle.FreezeForShow(show);
    if (IsLastBossDie) show.Hold(_battle.FieldOwner->PauseLaunchers());
    _battle.Spawners.KillAllNormalEnemys();
}

Task<> Bosses::PlayDeathFxAsync(BattleUnitInfo& boss, Scope& scope) {
    const auto hear = [this, &boss](const std::string& event) {
        if (event == "Shake") {
            _battle.ShakeCamera(0.1f, 7, 5);
            boss.WhenShake(Clock::Real);
        } else if (event == "Final") {
            _battle.ShakeCamera(0.3f, 15, 10);
            _battle.Game.Sound.PlaySfx("SFX_BossDie");
            boss.WhenHide(true);
        }
    };
    co_await Delay(0.1, Clock::Real, scope);
    if (!boss.Data->DieMent.empty()) _battle.ShowMentUI(boss, TextTable::Get(boss.Data->DieMent), Clock::Real);
    // The effect sits at 35 percent of the figure's height above its position: a height of 2 puts
    // it 0.7 up.
    co_await PlayShowFxAsync("FX_BossDie", boss.Position() + Vec2{0, 0.35f * boss.Data->Height}, hear, scope);
}

Task<> Bosses::ShowDeathAsync(BattleUnitInfo& boss, Scope& scope) {
    const Guard closeUp = _battle.Camera.CloseUp(boss.Position());
    co_await PlayDeathFxAsync(boss, scope);
    _battle.Camera.ComeBack(0.3f);
    // As long as the camera's way back, so that the close-up is not let go before the camera has
    // returned.
    co_await Delay(0.3, Clock::Real, scope);
}
