/*
 * Holds the script of a battle and the cheapest way to play it. BattlePlan computes places,
 * pushes, hits and deaths from frame and spawn numbers alone, without random numbers, so whoever
 * follows it gets the same course. BattleFloor plays it on a bare Box2D world: a frame first makes
 * the physics steps that are due, then replaces enemies, moves on missiles and hits, and finally
 * writes the quads.
 */
#pragma once

#include <box2d/box2d.h>

#include <cmath>
#include <deque>
#include <vector>

#include "engine/graphics/Painter.h"

// What goes on in a full battle, without its rules, frame by frame.
struct BattlePlan {
    static constexpr double FrameSeconds = 1 / 60.0;
    static constexpr int Enemies = 200, MissilesAFrame = 5;
    static constexpr int Flight = 60, Shown = 30;  // frames of a missile; of a number and its effect
    static constexpr int Digits = 3;
    static constexpr float EnemyRadius = 0.4f, MissileRadius = 0.25f, Drag = 5, Range = 10;

    // A vector of length 1, turned by 2.4 radians for each number, so that neighbouring numbers
    // point far apart.
    static Vec2 Way(int number) { return {std::cos(float(number) * 2.4f), std::sin(float(number) * 2.4f)}; }
    // A circle of radius 3 around the origin, one radian in 200 frames.
    static Vec2 HeroAt(int frame) { return Vec2{std::cos(float(frame) / 200), std::sin(float(frame) / 200)} * 3; }
    // Between 8 and 12 away from the origin, and so outside the hero's circle.
    static Vec2 SpawnPlace(int number) { return Way(number) * (8 + float(number % 5)); }
    static Vec2 Chase(Vec2 from, int frame) { return (HeroAt(frame) - from).Normalized() * 0.2f; }  // each step
    // Three frames have 1 + 2 + 2 hits, and 20 times three frames make a second.
    static int HitsIn(int frame) { return frame % 3 == 0 ? 1 : 2; }                                 // 100 a second
    static bool DeathIn(int frame) { return frame % 3 == 0; }                                       // 20 a second
};

// The least that such a battle could cost: its movement, contacts and quads in plain arrays, on Box2D alone.
class BattleFloor final : BattlePlan, b2ContactListener {
public:
    int64_t Touches = 0;  // of a missile and an enemy, as they begin

    // With a load of 2 there is twice as much of everything.
    explicit BattleFloor(int load = 1) : _load(load) {
        // A sleeping body would cost nothing, and the load would then depend on how many have come
        // to rest.
        _world.SetAllowSleeping(false);
        _world.SetContactListener(this);
        while (_spawned < Enemies * load) _enemies.push_back(Add(SpawnPlace(_spawned++), false));
    }

    void Frame() {
        _frame++;
        // Frames last 1/60 s and steps 0.02 s, so what is left over carries on to the next frame:
        // six frames make five steps. The small tolerance keeps a rounding error from delaying a
        // step that is due.
        for (_unspent += FrameSeconds; _unspent >= Step - 1e-9; _unspent -= Step) StepWorld();
        for (int i = 0; i < DeathIn(_frame) * _load; i++) {
            b2Body*& enemy = _enemies[size_t(_spawned) % _enemies.size()];
            // Happens between steps, as Box2D allows no body to be destroyed while it is stepping.
            _world.DestroyBody(enemy);
            enemy = Add(SpawnPlace(_spawned++), false);
        }
        Fly();
        // There is at least one hit in a frame, so the queue has a front for the loop below, and
        // the newest, of age 0, stops it.
        for (int i = 0; i < HitsIn(_frame) * _load; i++)
            _hits.push_back({HeroAt(_frame) + Way(_frame + i), _frame});
        while (_frame - _hits.front().Born >= Shown) _hits.pop_front();
        Draw();
    }

private:
    static constexpr double Step = 0.02;
    struct Missile {
        b2Body* Body;
        Vec2 From, Way;
        int Born;
    };
    struct Hit {
        Vec2 Place;
        int Born;
    };

    static Vec2 PlaceOf(const b2Body* body) { return {body->GetPosition().x, body->GetPosition().y}; }

    b2Body* Add(Vec2 place, bool missile) {
        b2BodyDef def;
        def.type = missile ? b2_kinematicBody : b2_dynamicBody;
        def.fixedRotation = true;
        def.linearDamping = Drag;
        def.position = {place.X, place.Y};
        b2CircleShape circle;
        circle.m_radius = missile ? MissileRadius : EnemyRadius;
        b2FixtureDef fixture;
        fixture.shape = &circle;
        // A sensor reports its contacts but pushes nobody away.
        fixture.isSensor = missile;
        fixture.friction = 0;
        // One over the area of the circle, so that an enemy has a mass of 1 whatever its radius.
        fixture.density = 1 / (Pi * circle.m_radius * circle.m_radius);
        b2Body* body = _world.CreateBody(&def);
        body->CreateFixture(&fixture);
        return body;
    }

    void BeginContact(b2Contact* contact) override {
        // Two kinematic bodies never make a contact in Box2D, so one with a sensor is between a
        // missile and an enemy.
        Touches += contact->GetFixtureA()->IsSensor() || contact->GetFixtureB()->IsSensor();
    }

    void StepWorld() {
        for (b2Body* enemy : _enemies) {
            const Vec2 push = Chase(PlaceOf(enemy), _frame);
            // With a mass of 1, adding to the velocity is the same as an impulse of that size.
            enemy->SetLinearVelocity(enemy->GetLinearVelocity() + b2Vec2(push.X, push.Y));
        }
        for (const Missile& it : _missiles) {
            const Vec2 place = PlaceOf(it);
            // Missiles have no velocity; they are put where the frame number says, so no error
            // adds up over steps.
            it.Body->SetTransform({place.X, place.Y}, 0);
        }
        _world.Step(float(Step), 8, 3);
    }

    // Way has length 1, so after 30 of its 60 frames a missile is 5 of its 10 units away.
    Vec2 PlaceOf(const Missile& it) const { return it.From + it.Way * (Range * float(_frame - it.Born) / Flight); }

    void Fly() {
        const Vec2 from = HeroAt(_frame);
        const int count = MissilesAFrame * _load;
        for (int i = 0; i < count; i++)
            _missiles.push_back({Add(from, true), from, Way(_frame * count + i), _frame});
        // The oldest are in front, as new ones are added behind. Those just added have age 0 and
        // end the loop before the queue runs empty.
        for (; _frame - _missiles.front().Born >= Flight; _missiles.pop_front())
            _world.DestroyBody(_missiles.front().Body);
    }

    void Draw() {
        // Clearing a vector keeps its memory, so later frames hardly allocate.
        _quads.clear();
        // The sheet has eight columns, and a page lasts 6 frames: frame 13 shows column 2, from
        // 0.25 to 0.375.
        const float left = float(_frame / 6 % 8) / 8, right = left + 0.125f;
        const auto add = [&](Vec2 at) {
            _quads.push_back({Vertex{at, {left, 0}},
                              {at + Vec2{0, 1}, {left, 1}},
                              {at + Vec2{1, 1}, {right, 1}},
                              {at + Vec2{1, 0}, {right, 0}}});
        };
        for (const b2Body* enemy : _enemies) add(PlaceOf(enemy));
        for (const Missile& missile : _missiles) add(PlaceOf(missile));
        for (const Hit& hit : _hits) {
            add(hit.Place);
            // The digits stand side by side and rise by one unit in 30 frames: at age 15 they are
            // half a unit up.
            for (int i = 0; i < Digits; i++) add(hit.Place + Vec2{float(i), float(_frame - hit.Born) / Shown});
        }
    }

    const int _load;
    b2World _world{{0, 0}};
    std::vector<b2Body*> _enemies;
    std::deque<Missile> _missiles;
    std::deque<Hit> _hits;
    std::vector<Quad> _quads;
    double _unspent = 0;
    int _frame = 0, _spawned = 0;
};
