/*
 * Measures what a full battle costs when played with scene objects, components, tweens and tasks,
 * against BattleFloor, which does the same work in plain arrays. Both follow BattlePlan, so
 * places, hits and deaths come from the same formulas. StagedBattle hangs its work on three phases
 * of the frame loop: pushing enemies before physics, spawning in the update, and drawing. The
 * benchmark warms up both, times them in turns of six frames and fails if their touches differ too
 * much.
 */
#include "engine/animation/ObjectTweens.h"
#include "engine/base/BenchRatio.h"
#include "engine/physics/BenchBattleFloor.h"
#include "engine/physics/Layers.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/world/DrawPass.h"
#include "engine/world/SpriteRenderer.h"

namespace {

// Shows another page every 6 frames and starts over after 48. Having this component also marks an
// enemy for Striker.
struct FlipBook : Component {
    FIELDS()
    void Update() override { Get<SpriteRenderer>()->Sprite = Pages[FrameLoop::Current().Number() / 6 % 8]; }
    static inline std::vector<SpriteRef> Pages;
};

// Sits on missiles and counts the enemies they begin to touch. Effects have a FlipBook too, but no
// collider, so they don't count.
struct Striker : Component, IContactListener {
    FIELDS()
    void WhenContact(const Contact& contact) override {
        Touches += contact.Phase == eContact::Begin && contact.Other.Get<FlipBook>();
    }
    static inline int64_t Touches = 0;
};

// The plan as a game would play it: with copies, components, tweens and tasks.
class StagedBattle : BattlePlan {
public:
    StagedBattle() {
        // All eight pages are the same sprite: turning them costs what it would in a game, though
        // nothing looks different.
        FlipBook::Pages.assign(8, Sprite::Of(std::make_shared<Texture>(Image::Of(8, 8))));
        std::vector<std::string> faults;
        // Missiles meet only the Default layer and so not each other, which matches the floor,
        // where two kinematic bodies never touch.
        _world.SetMeetings(*LayerTable::Read(
            "layers", R"({"Layers": ["Missile"], "OnlyMeets": {"Missile": ["Default"]}})", faults));
        MakeOriginals();
        while (_spawned < Enemies) _enemies.push_back(Spawn());
        EachFrame(Phase::PhysicsStep, [this] { Pursue(); }, _life);
        EachFrame(Phase::Update, [this] { Play(); }, _life);
        EachFrame(Phase::Draw, [this] { Draw(); }, _life);
    }
    ~StagedBattle() { FlipBook::Pages.clear(); }

    void Frame() {
        // Comes first, as the callbacks that the loop runs compute places and hits from this
        // number.
        _frame++;
        _loop.Frame(FrameSeconds);
    }

private:
    static SceneObject& AddPicture(SceneObject& parent) {
        SceneObject& object = parent.AddChild("Picture");
        object.Add<SpriteRenderer>().Sprite = FlipBook::Pages[0];
        return object;
    }

    void MakeOriginals() {
        SceneObject& shelf = _stage.Lasting().AddChild("Originals");
        // The originals are only there to be copied and take no part in the battle themselves.
        shelf.SetActive(false);
        for (SceneObject** it : {&_enemy, &_missile, &_effect}) *it = &AddPicture(shelf);
        _enemy->Add<Rigidbody>().Drag = Drag;
        _enemy->Add<CircleCollider>().Radius = EnemyRadius;
        _enemy->Add<SortingGroup>();
        _enemy->Add<FlipBook>();
        _missile->Layer = LayerNumber("Missile");
        _missile->Add<Rigidbody>().Type = eBodyType::Kinematic;
        auto& trigger = _missile->Add<CircleCollider>();
        trigger.Radius = MissileRadius;
        trigger.IsTrigger = true;
        _missile->Add<Striker>();
        _effect->Add<FlipBook>();
        _number = &shelf.AddChild("Number");
        for (int i = 0; i < Digits; i++) AddPicture(*_number).SetLocalPosition({float(i), 0});
    }

    static SceneObject& Put(const SceneObject& original, Vec2 place) {
        SceneObject& copy = original.Copy(nullptr);
        copy.SetPosition(place);
        return copy;
    }

    Rigidbody* Spawn() { return Put(*_enemy, SpawnPlace(_spawned++)).Get<Rigidbody>(); }

    void Pursue() {
        for (Rigidbody* enemy : _enemies) enemy->Push(Chase(enemy->Object().Position().XY(), _frame));
    }

    void Play() {
        if (DeathIn(_frame)) {
            // Enemy number n sits in slot n % 200, so this is the oldest one: the 201st spawn,
            // with _spawned at 200, replaces slot 0. The reference lets the new enemy take over
            // the slot, as Pursue would otherwise push a destroyed one.
            Rigidbody*& enemy = _enemies[size_t(_spawned % Enemies)];
            enemy->Object().Destroy();
            enemy = Spawn();
        }
        for (int i = 0; i < MissilesAFrame; i++) {
            SceneObject& missile = Put(*_missile, HeroAt(_frame));
            // Waits for 10 seconds while the missile lives for one, so it is ended with the
            // missile's life. This adds the cost of cancelling a task to each shot.
            missile.Life().Start(WaitInVainAsync(missile.Life()));
            // Each shot has a number of its own and with it a direction: frame 2 fires 10 to 14.
            missile.Life().Start(FlyAsync(missile, Way(_frame * MissilesAFrame + i) * Range, Flight));
        }
        for (int i = 0; i < HitsIn(_frame); i++) {
            const Vec2 place = HeroAt(_frame) + Way(_frame + i);
            SceneObject &number = Put(*_number, place), &effect = Put(*_effect, place);
            number.Life().Start(FlyAsync(number, {0, 1}, Shown));
            // The number goes when its flight ends, the effect by this timer after the same half
            // second. The timer belongs to the effect's life, so it can't outlive what it refers
            // to.
            After(Shown * FrameSeconds, Clock::Game, [&effect] { effect.Destroy(); }, effect.Life());
        }
    }

    static Task<> WaitInVainAsync(Scope& life) { co_await Delay(10, Clock::Game, life); }
    static Task<> FlyAsync(SceneObject& object, Vec2 way, int frames) {
        auto flight = TweenTo(PositionOf(object), object.Position() + Vec3(way), float(frames * FrameSeconds));
        co_await flight.Ease(eEase::Linear).Play(Clock::Game, object.Life());
        object.Destroy();
    }

    void Draw() {
        _painter.Clear();
        DrawPass(_painter, nullptr, ~0u).Show(_stage.Scene());
        // Keeps the compiler from dropping the drawing, whose result nobody else reads.
        benchmark::DoNotOptimize(_painter.Finish().data());
    }

    FrameLoop _loop;
    PhysicsWorld _world;
    Stage _stage;
    Painter _painter;
    SceneObject *_enemy, *_missile, *_effect, *_number;
    std::vector<Rigidbody*> _enemies;
    int _frame = 0, _spawned = 0;
    // Declared last and so destroyed first: the callbacks in it use the members above.
    Scope _life;
};

// A turn is six frames, which have five steps.
void BattleLoad(benchmark::State& state) {
    StagedBattle ours;
    BattleFloor floor;
    const auto play = [](auto& battle, int frames) {
        for (int i = 0; i < frames; i++) battle.Frame();
    };
    // Five seconds of battle before the clock runs. Missiles fly for 60 frames, so by then their
    // number is steady at 5 x 60 = 300.
    play(ours, 300);
    play(floor, 300);
    // Touches of the warm-up must not count, since the rates below divide by the measured time
    // alone.
    Striker::Touches = floor.Touches = 0;
    CompareToFloor(state, [&] { play(ours, 6); }, [&] { play(floor, 6); }, 1.1);

    // Time within the game, not on the clock: 200 turns of 6 frames are 20 seconds.
    const double seconds = double(state.iterations()) * 6 * BattlePlan::FrameSeconds;
    state.counters["touches/s"] = double(Striker::Touches) / seconds;
    state.counters["floor's"] = double(floor.Touches) / seconds;
    // Crowds drift apart, so no two runs touch exactly alike.
    if (std::abs(Striker::Touches - floor.Touches) > floor.Touches / 10) state.SkipWithError("the touches differ");
}

}  // namespace

BENCHMARK(BattleLoad)->UseManualTime()->Iterations(200)->Unit(benchmark::kMicrosecond);
