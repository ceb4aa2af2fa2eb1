#include <numeric>
#include "engine/base/BenchRatio.h"
#include "engine/base/TestAllocations.h"
#include "engine/physics/BenchBattleFloor.h"
#include "engine/world/SceneView.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"
#include "game/battle/view/stage/StageView.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"
#include "game/testing/TestSeasonHeroes.h"

namespace {

constexpr int32_t Slimp = 20001;
constexpr int VolleyFrames = 12;  // between two firings of one launcher

// A frost wave that pierces all on its way.
constexpr const char* MissileText = R"({
    "use": "Missile_FrostWave", "CircleCollider": {"Radius": 0.25},
    "MissileExpressV2": {"Triggers": [{"is": "MTMoveTargetDir", "MovePower": 10, "MaxDistance": 10}]}})";
constexpr const char* LauncherText = R"({"FanLauncher": {
    "CoolTimeUnit": {"PeriodTime": 0.2}, "FireUnit": {"Angle": 72},
    "MissileUnit": {"MissileAddress": "PlanMissile", "MissileAddressCount": 1000, "MissileSetType": "Direction"}}})";
// The same fan as a tree, for every other launcher.
constexpr const char* TreeText = R"({"LauncherExpress": {
    "MainCooltime": {"PeriodTime": 0.2},
    "MissileSet": [{"MissileAddress": "PlanMissile", "MissileAddressCount": 1000, "MissileSetType": "Direction",
                    "MissileStartPositionType": "Owner"}],
    "Nodes": [{"is": "LauncherActionSet", "IsAsync": false, "IsLauncherFlag": true,
               "Triggers": [{"is": "LNTMainCooltime"}], "Childs": [
        {"is": "LNRMissileSetTarget_Owner"},
        {"is": "LNRMissileSetStartPosition"},
        {"is": "LNRMissileSettarget_SpreadAngle2", "Count": 5, "Angle": 72, "StartAngle2": 360, "Distance1": 1,
         "Distance2": 1, "IsSetStartPositionFromTarget": false},
        {"is": "LNRSetMainCooltime"},
        {"is": "LNRMissileFire", "IsNotWaitForFinish": true}]}]}})";
static_assert(BattlePlan::MissilesAFrame == 5, "the tree's Count");

// Fires one frame's missiles, each time in other directions.
class FanLauncher final : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        const Vec2 way = BattlePlan::Way(it.Skill->Index % 100 + int(FrameLoop::Current().Number()));
        FireUnit.ManualFire(it, MissileUnit, {it.Owner->PositionCenter(), way, BattlePlan::MissilesAFrame});
        co_return;
    }
};

// The plan's crowd in the whole game: the season's ground, figures, minds, effects and numbers.
class CrowdedBattle : protected BattlePlan {
public:
    void Frame() {
        _frame++;
        _test.Screens.Stick = HeroAt(_frame + 10) - _test->HeroInfo.Value()->Position();
        while (_test->EnemyInfos.size() < size_t(Enemies * _load))
            _test->Spawners.BringIn(_test->Spawners.CreateEnemy(_enemyRow, SpawnPlace(_spawned++)));
        _test.Run(FrameSeconds, FrameSeconds);
    }

    size_t Missiles() const { return _test->Root().GetAllBelow<MissileBase>().size(); }
    int64_t Touches = 0, Deaths = 0;

protected:
    CrowdedBattle(int load, float enemyHp) : _load(load) {
        _test.IsNoting = false;
        SceneView::Current().FeedsDriver = false;
        _test->Make<StageView>(_test.Hold("Stage_SunnyCourt"))->Setup(_test->Camera.Object());

        _enemyRow = *Service<ActorTable>().Find(Slimp);
        _enemyRow.MaxHp = enemyHp;
        _enemyRow.MovePower = 10;
        _enemyRow.Drag = Drag;
        _enemyRow.MonsterExtraData2.ColRadius = EnemyRadius;
        _test.Enemy(_enemyRow, SpawnPlace(_spawned++));  // loads all that they need
        _test->WhenDie.Subscribe([this](auto*, auto*) { Deaths++; }, _test->Life);
    }

    static ActorData Steadfast(ActorData hero) {
        hero.MaxHp = 1e9f;
        hero.Mass = 1000;  // the crowd doesn't carry it away
        return hero;
    }

    const int _load;
    TestBattle _test;
    int _frame = 0;

private:
    ActorData _enemyRow;
    int _spawned = 0;
};

// With the plan's missiles. Every touch of one is priced by the damage formula; as many of these hits take HP as
// the plan has, and five of them kill.
class PlayedBattle : public CrowdedBattle {
public:
    explicit PlayedBattle(int load) : CrowdedBattle(load, 1000) {
        static constexpr LauncherKind kinds[] = {OnBody<FanLauncher>("FanLauncher")};
        AddLauncherKinds(kinds);
        CreateHero();
        _test->AssignProcAttackDamage([this](auto*, auto& target, DamageInfo hit) { return Allow(target, hit); },
                                      _test->Life);
    }

    void Frame() {
        _hitsLeft += HitsIn(_frame + 1) * _load;
        CrowdedBattle::Frame();
    }

private:
    void CreateHero() {
        ActorData row = TestBattle::HeroRow();
        row.Address = "Hero_Zozovu";
        _hero = &_test.Hero(Steadfast(row), HeroAt(0));
        GiveEffects();

        _test.Hold("PlanMissile", MissileText);
        const int32_t hit =
            _test.Add(EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = 1}).Index;
        std::vector<const SkillData*> skills;
        for (int i = 0; i < VolleyFrames * _load; i++) skills.push_back(&_test.Skill({hit}));
        for (int i = 0; const SkillData* skill : skills) {
            _test.Attach(*_hero, i % 2 == 0 ? LauncherText : TreeText, *skill);
            if (++i % _load == 0) _test.Run(FrameSeconds, FrameSeconds);
        }
    }

    // Four are asked at every hit. They are slight, so that as many die as the plan has.
    void GiveEffects() {
        using enum eSkillEffectType;
        for (const EffectData& row :
             {Effect(IncreaseHpLowerAttackFactorUpkeepEffect, 0.5, 0.01),
              Effect(IncreaseAttackFactorElementLevelUpkeepEffect, 0.001),
              Effect(CritialChanceLowHpRateUpkeepEffect, 0.5, 0.01), Effect(MaximizeAttackUpkeepEffect, 0.01),
              Effect(CorrectAbilityRateUpkeepEffect, 1, 0.1)})
            _test.Apply(*_hero, *_hero, row);
    }

    int64_t Allow(const BattleUnitInfo& target, DamageInfo hit) {
        if (&target == _hero) return hit.Damage;
        Touches++;
        if (_hitsLeft == 0) return 0;
        _hitsLeft--;
        return hit.Damage;
    }

    BattleHeroInfo* _hero = nullptr;
    int _hitsLeft = 0;
};

// With heroes of the season, each of the highest grade and with all its skills at their highest battle level.
// Every hit takes HP and shows its number; enemies are tougher, and still more die than the plan has.
class SquadBattle : public CrowdedBattle {
public:
    explicit SquadBattle(std::initializer_list<int64_t> squad) : CrowdedBattle(1, 3000) {
        for (const int64_t group : squad) {
            const ActorData& row = HighestGradeOf(int32_t(group));
            BattleHeroInfo& hero = UntaughtHero(_test, Steadfast(row), HeroAt(0));
            for (const SkillData& skill : WholeSetOf(row))
                Teach(_test, hero, skill, CommonBattleController::MaxBattleSkillLevel);
        }
        _test->Party.BuildFollowRing();
        const auto count = [this](const BattleEvent& hit) { Touches += !hit.Target->AsHero(); };
        _test->When(eBattleEvent::Damaged).Subscribe(count, _test->Life);
    }
};

// The seconds that each frame has taken.
class FrameTimes {
public:
    explicit FrameTimes(size_t frames) { _seconds.reserve(frames); }
    void Play(auto& battle) {
        _seconds.push_back(SecondsOf([&battle] { battle.Frame(); }));
    }
    double Last() const { return _seconds.back(); }
    double Mean() const { return std::reduce(_seconds.begin(), _seconds.end()) / double(_seconds.size()); }
    double Percentile99() {
        std::ranges::sort(_seconds);
        return _seconds[_seconds.size() * 99 / 100];
    }

private:
    std::vector<double> _seconds;
};

constexpr int WarmingFrames = 600, TimedFrames = 1800, FramesATurn = 6;

// The two take turns, so that a busy machine slows both.
void TimeBesideFloor(benchmark::State& state, auto& ours, BattleFloor& floor, int load) {
    for (int i = 0; i < WarmingFrames; i++) {
        ours.Frame();
        floor.Frame();
    }
    ours.Touches = ours.Deaths = floor.Touches = 0;

    FrameTimes mine(TimedFrames), least(TimedFrames);
    int frame = 0, allocated = 0, drawCalls = 0;
    for (auto _ : state) {
        const int before = allocations;
        mine.Play(ours);
        allocated += allocations - before;
        drawCalls = std::max(drawCalls, SceneView::Current().DrawCalls());
        state.SetIterationTime(mine.Last());
        if (++frame % FramesATurn > 0) continue;
        for (int i = 0; i < FramesATurn; i++) least.Play(floor);
    }

    const double seconds = TimedFrames * BattlePlan::FrameSeconds;
    state.counters = {{"missiles", double(ours.Missiles())},
                      {"deaths/s", double(ours.Deaths) / seconds},
                      {"touches/s", double(ours.Touches) / seconds},
                      {"floor's", double(floor.Touches) / seconds}};
    std::string label = Format("floor {0:0} us", least.Mean() * 1e6);
    const auto tell = [&label](const char* what, double measured, double goal) {
        label += Format("\n    {0} {1:0.00}, {2}", what, measured, Verdict(measured, goal));
    };
    tell("ratio of the means", mine.Mean() / least.Mean(), load == 1 ? 1.6 : 1.8);
    if (load == 1) {
        tell("ratio of the 99th percentiles", mine.Percentile99() / least.Percentile99(), 2);
        tell("allocations a frame", double(allocated) / TimedFrames, 600);
        tell("most draw calls", drawCalls, 10);
    }
    state.SetLabel(label);
}

// The argument is the load.
void RealBattle(benchmark::State& state) {
    const int load = int(state.range());
    PlayedBattle ours(load);
    BattleFloor floor(load);
    TimeBesideFloor(state, ours, floor, load);
    // Crowds drift apart, so no two runs touch exactly alike.
    if (std::abs(ours.Touches - floor.Touches) > floor.Touches / 6) state.SkipWithError("the touches differ");
}

// The arguments are the heroes. The floor and the goals are those of the plan.
void RealBattleOfSquad(benchmark::State& state) {
    SquadBattle ours({state.range(0), state.range(1), state.range(2)});
    BattleFloor floor;
    TimeBesideFloor(state, ours, floor, 1);
}

}  // namespace

BENCHMARK(RealBattle)->Arg(1)->Arg(2)->UseManualTime()->Iterations(TimedFrames)->Unit(benchmark::kMicrosecond);
// The three that cost most, and then all others.
BENCHMARK(RealBattleOfSquad)
    ->Args({10001, 13501, 12001})
    ->Args({11001, 15001, 14501})
    ->Args({14001, 10501, 11501})
    ->Args({12501, 13001, 10001})
    ->UseManualTime()
    ->Iterations(TimedFrames)
    ->Unit(benchmark::kMicrosecond);
