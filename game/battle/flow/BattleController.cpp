/*
 * Leads a battle from Readying to Closed and hands what skills ask for to the members that do it.
 * Play starts the task that opens the first wave, with level-ups and the monster limit checked at
 * the end of frames in play. CallFinishUI settles the outcome and Close ends the rest. Lifetimes
 * hang on scopes: Fight and _hud are over by the time the result is shown, while Life, their
 * parent, lasts until the close.
 */
#include "game/battle/flow/BattleController.h"

#include "engine/base/math/Numbers.h"
#include "engine/platform/App.h"
#include "engine/world/AfterImage.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/battle/view/stage/StageView.h"
#include "game/core/TimeController.h"
#include "game/ui/framework/stack/ITutorial.h"

BattleController::BattleController(Services& services)
    : VisibleBattleController(services),
      Screens(services.Get<IBattleScreens>()),
      Battles(services.Get<::Battles>()),
      Result(*this, services),
      _app(services.Get<App>()),
      _tutorial(services.Get<ITutorial>()) {}

BattleController::~BattleController() { Life.End(); }  // while its members are still there

// --- Its course ---

void BattleController::Play() {
    // A second call, or one after the close, does nothing.
    if (State != eBattleState::Readying) return;
    _readying.End();
    State = eBattleState::Playing;
    Run(PlayBattle(), Life);
    PauseWhileNobodyLooks();  // by now a guide may have the word, who wants no break below it
}

void BattleController::PauseWhileNobodyLooks() {
    _app.WhenPaused.Subscribe([this] { PauseBattle(); }, Fight);
    // Frames go on without the focus, so that a scripted battle, which has no break, has to be stopped as well.
    const auto follow = [this, frozen = std::make_shared<Guard>()](bool hasFocus) {
        if (!hasFocus) PauseBattle();
        *frozen = !hasFocus && HudProfile().ScriptStep ? Game.Time.AddScale(0) : Guard();
    };
    _app.HasFocus.Subscribe(follow, Fight);
}

Task<> BattleController::PlayBattle() {
    Camera.SetVCamBodyDamping({1, 1});
    BattleStartTime = FrameLoop::Current().Now(Clock::Game);
    Party.BuildFollowRing();
    Control.Begin();
    Defeat.Watch();
    co_await _tutorial.StartAsync(eTutorialType::BattleAutoMode, false, this);
    // The fight may have ended while the guide was open, and then no wave may start.
    if (Fight.Ended()) co_return;

    WatchTaskWork();
    co_await BeginWaveAsync();
}

void BattleController::WatchTaskWork() {
    // Frames in which a boss arrives or dies pass without a check.
    const auto check = [this] {
        if (IsInPlay()) CheckTaskWork();
    };
    EachFrame(Phase::Last, check, Fight);
}

Task<> BattleController::BeginWaveAsync() {
    // The wave is only started here, so the task is done at once. A mode that replaces this step
    // may wait in it.
    Waves.StartWave();
    co_return;
}

void BattleController::CheckTaskWork() {
    LevelUps.Check();
    // Asked after the level-up check, which may just have begun a pick; the limiter then waits for
    // a later frame.
    if (!LevelUps.IsRunning()) MonsterLimiter.Check();
}

Task<> BattleController::BetweenWavesAsync() {
    // The wave-end display is started but not awaited: the pause between waves is one second of
    // game time, however long the display takes.
    _hud.Start(Screens.ShowWaveEndAsync(Waves.CurrentWave() + 1, _hud));
    co_await Delay(1, Clock::Game, Fight);
}

bool BattleController::IsInPlay() const {
    return State == eBattleState::Playing && !Bosses.IsSpawningBoss() && !Bosses.IsBossDying();
}

void BattleController::PauseBattle() {
    if (HudProfile().ScriptStep) return;              // who could give up there would miss what comes after
    if (_tutorial.IsPlayingClientTutorial()) return;  // all waits already, and the guide would point at the popup
    if (State == eBattleState::Playing && !_isPauseBattle) Run(PauseAsync(), _hud);
}

Task<> BattleController::PauseAsync() {
    // Set before the first wait, so that losing the focus and going to the background together
    // open one popup, not two.
    _isPauseBattle = true;
    // The flag falls whichever way the task ends. Left standing, it would block later pauses and
    // keep WaitForPause waiting.
    const Guard goesOn([this] { _isPauseBattle = false; });
    const Guard frozen = Game.Time.AddScale(0);
    // Time still passes in this frame: a hero or the last boss may fall. Who left then would lose what is won.
    co_await EndOfFrame(_hud);
    if (State == eBattleState::Playing && !Bosses.IsLastDying()) co_await Screens.ShowPauseAsync(*this, _hud);
}

void BattleController::CallFinishUI(bool isSuccess) {
    // States are compared by their order, so Finished and Closed both turn the call away. After a
    // success, a later call with false changes nothing.
    if (State >= eBattleState::Finished) return;
    Result.IsBattleResult = isSuccess;
    State = eBattleState::Finished;
    Fight.End();
    _hud.End();
    // Held by Life, so that time stands still until the close. The result runs on Life as well,
    // since the other two scopes have just ended.
    Life.Hold(Game.Time.AddScale(0));
    Run(Result.FinishAsync(), Life);
}

void BattleController::Close() {
    // Life having ended is itself the mark of a closed battle, so a second call returns here.
    if (IsCloseBattle()) return;
    State = eBattleState::Closed;
    _tutorial.EndBattleTutorial();
    Life.End();
}

void BattleController::Run(Task<> task, Scope& scope) { scope.Start(GuardAsync(std::move(task))); }

Task<> BattleController::GuardAsync(Task<> task) {
    // Settle turns a thrown error into a value, so it can be reported here. A battle that has
    // closed meanwhile is not failed any more.
    const auto outcome = co_await Settle(std::move(task));
    if (!outcome.Error) co_return;
    ReportError(outcome.Error);
    if (!IsCloseBattle()) Battles.Fail();
}

void BattleController::AskForTutorial(eTutorialType type, std::any mode) {
    // Started on the scope directly and not through Run, whose guard would fail the battle over a
    // mere guide.
    if (!Fight.Ended() && !_tutorial.IsCleared(type)) Fight.Start(TeachAsync(type, std::move(mode)));
}

Task<> BattleController::TeachAsync(eTutorialType type, std::any mode) {
    co_await Until([this] { return IsInPlay() && !Game.Time.HoldsPlay(); }, Fight);
    co_await _tutorial.StartAsync(type, false, std::move(mode));
}

void BattleController::FreezeForShow(Scope& show) {
    show.Hold(Game.Time.AddScale(0));
    show.Hold(Party.PauseHeroesSkillLaunchers());
    // The stick is blocked before the party is stopped, so that it can't set the heroes going
    // again.
    show.Hold(Control.BlockMove());
    Party.StopMoving();
    // While this is held, ShowsUltimates answers no.
    show.Hold(_lastScenes.Hold("Show"));
    ClearTheAir();
}

// Missiles end in the next frames, and would leave their trails hanging there.
void BattleController::ClearTheAir() {
    for (IndicatorBase* mark : Root().GetAllBelow<IndicatorBase>()) mark->Object().Destroy();
    ReleaseAllDamageUI();
    // On the real clock, as game time stands during a show and a delay on it would not run out. On
    // Life, as the fight may be over by then.
    After(0.1, Clock::Real, [] { AfterImages::OfScene().Clear(); }, Life);
}

// --- Units ---

void BattleController::InsertUnitPool(BattleUnitInfo& unit) {
    // A unit that comes after the close joins no list and is disposed of instead.
    if (IsCloseBattle()) return unit.Dispose();
    if (!IsHeroSide(unit.UnitType)) return EnemyInfos.Add(&unit);

    (unit.UnitType == eUnitType::Hero ? HeroInfos : HeroSummonInfos).Add(&unit);
    if (BattleHeroInfo* hero = unit.AsHero(); hero && hero->IsMainHero) HeroInfo = hero;
}

void BattleController::AttachSkills(BattleUnitInfo& unit, std::span<const int32_t> indices) {
    for (const int32_t index : indices)
        if (const SkillData* skill = Game.Skills.Find(index)) AttachSkill(unit, *skill);
}

// --- What skills see ---

void BattleController::Attack(BattleUnitInfo* owner, BattleUnitInfo& target, DamageInfo damage) {
    Deaths.Attack(owner, target, damage);
}

void BattleController::Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how) {
    Deaths.Die(attacker, unit, how);
}

bool BattleController::IsValidQTE() const {
    return !Bosses.IsSpawningBoss() && VisibleBattleController::IsValidQTE();
}

std::optional<Rect> BattleController::MapBounds() const {
    // No bounds while there is no stage view, nor on an endless stage.
    if (!_stageView || _stageView->IsEndless()) return {};
    return _stageView->Bounds();
}

bool BattleController::ShowsUltimates() const { return State < eBattleState::Defeat && !_lastScenes.Any(); }

// A boss has to be seen beneath the skills that all aim at him. Distances are in his heights.
float BattleController::EffectAlphaAt(Vec2 place) const {
    constexpr float least = 0.5f, nearest = 1, farthest = 1.5f;
    float alpha = 1;
    for (const BattleUnitInfo* boss : Bosses.BossInfos) {
        // Up to one height away the effect has an alpha of 0.5, from 1.5 heights on it has 1. For
        // a boss 4 high and a place 5 away that is 1.25 heights, a share of 0.5 and an alpha of
        // 0.75. Among several bosses the lowest alpha counts.
        const float heights = Ratio((place - boss->PositionCenter()).Length(), boss->Data->Height);
        const float share = (heights - nearest) / (farthest - nearest);
        alpha = std::min(alpha, Lerp(least, 1.f, std::clamp(share, 0.f, 1.f)));
    }
    return alpha;
}

void BattleController::ChangeCameraOrthoSize(float size, float seconds, Clock clock) {
    Camera.ChangeOrthoSize(size, seconds, clock);
}

void BattleController::ShakeCamera(float seconds, float amplitude, float frequency) {
    Camera.Shake(seconds, amplitude, frequency);
}

Task<> BattleController::ShowCutInAsync(SkillContext it, Scope& scope) {
    // Owner and Skill must both be set: they are read at the call, not when the task is awaited.
    return Screens.ShowHeroCutSceneAsync(*it.Owner->Data, *it.Skill, scope);
}
