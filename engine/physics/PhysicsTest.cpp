/*
 * Plays small scenes through the frame loop and checks what listeners hear, what questions answer
 * and where objects stand. The fixture holds a loop, a world and a stage; Add puts an object on
 * the stage, and Steps runs the loop and hands back what the Ears wrote into told, with a '|'
 * after each step. Expected strings can so be read step by step: xbyb| says that x and y both
 * heard a solid contact begin in that step.
 */
#include <gtest/gtest.h>

#include "engine/base/TestAllocations.h"
#include "engine/base/TestPaths.h"
#include "engine/base/math/Random.h"
#include "engine/physics/Layers.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/platform/Files.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"

namespace {

// Shared by all Ears, so the order of the letters is the order of the calls across objects.
std::string told;

// Writes down what it hears: b, s, e for solid contacts, B, S, E for triggers.
struct Ear : Component, IContactListener {
    std::string Name;
    std::function<void(const Contact&)> Do;
    FIELDS(Name)

    void WhenContact(const Contact& contact) override {
        // The phase picks the letter, so the strings must keep the order of eContact: End is 2 and
        // gives 'e' or 'E'.
        told += Name + std::string(contact.Trigger ? "BSE" : "bse").substr(size_t(contact.Phase), 1);
        // Runs after the writing, so that a handler which destroys its own object has still been
        // noted.
        if (Do) Do(contact);
    }
};

struct Physics : testing::Test {
    // Members go in reverse order: the stage with its colliders must be gone before the world,
    // whose destructor asserts that no shape is left.
    FrameLoop Loop;
    PhysicsWorld World;
    Stage Place;

    Physics() { told.clear(); }

    // Without a type the object gets no Rigidbody and stands by itself. The body is added before
    // the collider, because a collider looks for its body only when it is switched on.
    template <class T = CircleCollider>
    T& Add(Vec2 at, std::optional<eBodyType> type = {}, const char* ear = nullptr) {
        SceneObject& object = Place.Scene().AddChild(ear ? ear : "");
        object.SetPosition(at);
        if (type) object.Add<Rigidbody>().Type = *type;
        if (ear) object.Add<Ear>().Name = ear;
        return object.Add<T>();
    }
    std::string Steps(int count) {
        told.clear();
        // A frame as long as one step, so that each '|' closes one physics step.
        for (int i = 0; i < count; i++) Loop.Frame(Loop.PhysicsStep), told += '|';
        return told;
    }
};

}  // namespace

TEST_F(Physics, AllKindsOfBodiesMeet) {
    const std::optional<eBodyType> types[] = {{}, eBodyType::Static, eBodyType::Kinematic, eBodyType::Dynamic};
    for (const auto a : types)
        for (const auto b : types)
            for (const bool trigger : {false, true}) {
                // Two walls that never move have nothing to tell.
                if (!trigger && (!a || a == eBodyType::Static) && (!b || b == eBodyType::Static)) continue;
                // Circles of radius 0.5 touch when their centres are less than 1 apart: 5 is out
                // of reach, 0.6 is not.
                CircleCollider &one = Add({0, 0}, a, "x"), &other = Add({5, 0}, b, "y");
                one.IsTrigger = trigger;
                const auto name = testing::Message() << (a ? EnumName(*a) : "none") << " "
                                                     << (b ? EnumName(*b) : "none") << " " << trigger;
                EXPECT_EQ(Steps(1), "|") << name;
                other.Object().SetPosition({0.6f, 0});
                EXPECT_EQ(Steps(1), trigger ? "xByB|" : "xbyb|") << name;
                EXPECT_EQ(Steps(1), trigger ? "xSyS|" : "xsys|") << name;
                other.Object().SetPosition({-5, 0});  // at once, without touching what lies between
                // Two steps, to see that the end is told once and not again.
                EXPECT_EQ(Steps(2), trigger ? "xEyE||" : "xeye||") << name;
                // Both must go before the next round, or its bodies would meet these as well.
                one.Object().Destroy();
                other.Object().Destroy();
            }
}

TEST_F(Physics, HandlersMaySwitchOffAndDestroy) {
    Add({0, 0}, eBodyType::Kinematic, "a");
    CircleCollider &b = Add({0.1f, 0}, eBodyType::Kinematic, "b"), &c = Add({0.2f, 0}, eBodyType::Kinematic, "c");
    // The answer falls apart into abbb for the pair a-b, abcb for a-c and bb for b-c. In the last
    // one b destroys both, so c doesn't hear of b, and in the second step a hears no end.
    b.Get<Ear>()->Do = [&](const Contact& contact) {
        if (&contact.Other == &c) {
            c.Object().Destroy();
            b.Object().Destroy();
        }
    };
    // The oldest pairs first; what b destroyed is told of nothing more, nor is anyone told of it.
    EXPECT_EQ(Steps(2), "abbbabcbbb||");
}

TEST_F(Physics, SwitchingInsideBeginsAndEnds) {
    Add({0, 0}, eBodyType::Dynamic, "a");
    CircleCollider& zone = Add({0.2f, 0}, {}, "z");
    zone.IsTrigger = true;
    zone.Object().SetActive(false);
    EXPECT_EQ(Steps(1), "|");
    zone.Object().SetActive(true);
    EXPECT_EQ(Steps(2), "aBzB|aSzS|");
    zone.SetEnabled(false);
    // Only a hears the end: the zone is out of the world, but still exists as the other side.
    EXPECT_EQ(Steps(2), "aE||");
    zone.SetEnabled(true);
    // Switched on but flat before the next step, so no contact begins.
    zone.Object().SetLocalScale({0, 0, 0});
    EXPECT_EQ(Steps(1), "|");
    zone.Object().SetLocalScale({1, 1, 1});
    // With its size back the zone begins anew; the earlier contact is not taken up again.
    EXPECT_EQ(Steps(1), "aBzB|");
}

TEST_F(Physics, TheGamesTableSaysWhoMeetsWhom) {
    std::vector<std::string> faults;
    const auto table =
        LayerTable::Read("layers", ReadFile(SourceDir() / "content/physics/layers.json").value(), faults);
    ASSERT_TRUE(table) << faults.front();
    World.SetMeetings(*table);
    // The layer is set after the collider has joined; the world reads it afresh at each step and
    // question.
    Add({0, 0}, eBodyType::Kinematic, "a").Object().Layer = LayerNumber("Hero");
    CircleCollider& other = Add({0.2f, 0}, eBodyType::Kinematic);
    // The cases build on each other: a contact must have begun with one layer for the next to end
    // it. Only a has an Ear, so one letter pair is heard a step.
    const std::pair<const char*, const char*> cases[] = {
        {"Enemy", "ab|"}, {"UI", "ae|"}, {"HeroSummon2", "ab|"}, {"BossBlockLine", "ae|"}, {"EnemyBoss", "ab|"}};
    for (const auto& [layer, heard] : cases) {
        other.Object().Layer = LayerNumber(layer);
        // The ray finds the collider by its new layer before any step has run, whether or not the
        // two layers meet.
        EXPECT_TRUE(World.Ray({3, 0}, {-1, 0}, 5, LayerMask{layer})) << layer;
        EXPECT_FALSE(World.Ray({3, 0}, {-1, 0}, 5, LayerMask{"Default"})) << layer;
        EXPECT_EQ(Steps(1), heard) << layer;
    }

    other.Object().Layer = LayerNumber("Missile");
    other.IsTrigger = true;
    CircleCollider& third = Add({0, 0.2f}, eBodyType::Kinematic, "t");
    for (const char* layer : {"Missile", "Drop"}) {
        third.Object().Layer = LayerNumber(layer);
        // A capital B can only come from the trigger, so the solid contact of t with a doesn't
        // disturb this.
        EXPECT_EQ(Steps(1).find("tB"), std::string::npos) << layer;
    }

    // Two faults in one text: UI is taken from the start, and B is in no list. Both are reported,
    // as reading goes on after the first.
    EXPECT_FALSE(LayerTable::Read("bad", R"({"Layers": ["A", "UI"], "OnlyMeets": {"A": ["B"]}})", faults));
    EXPECT_EQ(faults, (std::vector<std::string>{"bad: Layers: 'UI' is there already",
                                                "bad: OnlyMeets: there is no layer 'B'"}));
}

TEST_F(Physics, AMissileIsPlacedAtAnySpeedAndHeardOnItsBody) {
    // The second one is held and so stands as a static body; the missile has to notice both kinds.
    for (const float x : {10.f, 20.f}) Add({x, 0}, eBodyType::Dynamic).Body()->Held = x > 15;
    SceneObject& missile = Place.Scene().AddChild("missile");
    missile.Add<Rigidbody>().Type = eBodyType::Kinematic;
    missile.Add<Ear>().Name = "m";
    // The collider sits on a child while the Ear sits beside the Rigidbody, which is where the
    // contact has to arrive.
    missile.AddChild("Hitbox").Add<CircleCollider>().IsTrigger = true;
    // Five units a step put the missile at 5, 10, 15, 20 and 25, so it is inside a body in the
    // second and fourth step only.
    EachFrame(Phase::PhysicsStep, [&] { missile.SetPosition(missile.Position() + Vec3{5, 0}); }, missile.Life());
    EXPECT_EQ(Steps(5), "|mB|mE|mB|mE|");
}

TEST_F(Physics, PressedBodiesBeginOnce) {
    auto &left = Add({-0.45f, 0}, eBodyType::Dynamic, "l"), &right = Add({0.45f, 0}, eBodyType::Dynamic, "r");
    std::string all;
    for (int i = 0; i < 60; i++) {
        // From 31 to 39 both are held and neither is dynamic for Box2D; the world's own sweep then
        // has to carry the contact on.
        left.Body()->Held = i > 20 && i < 40;  // both at once: still one contact
        right.Body()->Held = i > 30 && i < 50;
        left.Body()->Push({3, 0});
        right.Body()->Push({-3, 0});
        all += Steps(1);
    }
    // One b from each side, so the contact began once in all 60 steps.
    EXPECT_EQ(std::ranges::count(all, 'b'), 2);
    EXPECT_EQ(std::ranges::count(all, 'e'), 0);
    EXPECT_GT(right.Object().Position().X - left.Object().Position().X, 0.9f);
}

TEST_F(Physics, PushAndDragReachTheSameSpeedAtBothStepLengths) {
    for (const double step : {0.02, 1 / 30.0}) {
        Loop.PhysicsStep = step;
        Rigidbody& body = *Add({0, 0}, eBodyType::Dynamic).Body();
        body.Mass = 4;
        body.Drag = 10;
        Scope pushing;
        // Each step adds 30 * step to the speed, and drag divides it by 1 + 10 * step. It settles
        // where (v + 30h) / (1 + 10h) = v, which is v = 3 for any step h.
        EachFrame(Phase::PhysicsStep, [&] { body.Push({body.Mass * 30 * float(step), 0}); }, pushing);
        for (double time = 0; time < 2; time += step) Loop.Frame(step);
        EXPECT_NEAR(body.Speed.X, 3, 0.01);  // push / drag

        // Holding makes the body static and letting go makes it dynamic again; both reset its mass
        // in Box2D, so the world must set it anew.
        body.Held = true;
        const Vec3 place = body.Object().Position();
        Steps(5);
        EXPECT_EQ(body.Object().Position(), place);
        body.Held = false;
        Steps(50);
        EXPECT_NEAR(body.Speed.X, 3, 0.01);  // its mass is the same as before
        body.Object().Destroy();
    }
}

TEST_F(Physics, ShapesFollowTheirObject) {
    struct Case {
        const char* Name;
        std::function<void(SceneObject&)> Do;
        // Inside {99, 99} marks a case in which no point is inside.
        Vec2 Inside, Outside;
    };
    const Case cases[] = {
        {"as made", [](SceneObject&) {}, {1.9f, 0}, {-1, 0}},
        {"moved", [](SceneObject& o) { o.SetPosition({0, 9}); }, {1.9f, 9}, {1.9f, 0}},
        {"mirrored", [](SceneObject& o) { o.SetLocalScale({-1, 1, 1}); }, {-1.9f, 0}, {1, 0}},
        {"half a turn about the vertical",
         [](SceneObject& o) { o.SetLocalEuler({0, 180, 0}); },
         {-1.9f, 0},
         {1, 0}},
        {"turned", [](SceneObject& o) { o.SetLocalEuler({0, 0, 90}); }, {0, 1.9f}, {1, 0}},
        {"grown", [](SceneObject& o) { o.SetLocalScale({3, 3, 1}); }, {5.9f, 0}, {-1, 0}},
        {"flat", [](SceneObject& o) { o.SetLocalScale({0, 1, 1}); }, {99, 99}, {0, 0}},
        {"thin as a hair", [](SceneObject& o) { o.SetLocalScale({0.001f, 1, 1}); }, {99, 99}, {0, 0}},
    };
    // A ray that starts inside a shape hits it, so a very short one serves as a test of a point.
    // It also sees changes made since the last step.
    const auto hits = [&](Vec2 at) { return World.Ray(at, {1, 0}, 0.01f, LayerMask::All()).has_value(); };
    for (const Case& it : cases) {
        auto& box = Add<BoxCollider>({0, 0}, eBodyType::Kinematic);
        // The box reaches from 0 to 2 in x, to one side of its object, so that turning and
        // mirroring show.
        box.Offset = {1, 0};
        box.Size = {2, 0.5f};
        it.Do(box.Object());
        if (it.Inside != Vec2{99, 99}) EXPECT_TRUE(hits(it.Inside)) << it.Name;
        // For the hair, a ray of 0.01 from {0, 0} would cross the whole width of 0.002 if anything
        // were left of it.
        EXPECT_FALSE(hits(it.Outside)) << it.Name;
        box.Object().Destroy();
    }
    // A star has more corners than Box2D takes, and they point inwards too.
    auto& star = Add<PolygonCollider>({0, 0});
    for (int i = 0; i < 10; i++) {
        // Tips at radius 3 and notches at radius 1 take turns. At angle 0 there is a tip and
        // opposite, at i = 5, a notch, so {2.8, 0} is inside and {-2.8, 0} is not.
        const float angle = float(i) * Pi / 5, radius = i % 2 ? 1 : 3;
        star.Points.push_back(Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    EXPECT_TRUE(hits({2.8f, 0}));
    EXPECT_TRUE(hits({0, 0}));
    EXPECT_FALSE(hits({-2.8f, 0}));
}

TEST_F(Physics, AnswersQuestions) {
    auto &me = Add({0, 0}, eBodyType::Kinematic), &enemy = Add({0.5f, 0}, eBodyType::Dynamic),
         &far = Add({3, 0}, eBodyType::Dynamic), &trigger = Add({0, 0.5f});
    auto& wall = Add<EdgeCollider>({0, 0});
    wall.Points = {{6, -1}, {6, 1}};
    trigger.IsTrigger = true;
    enemy.Object().Layer = far.Object().Layer = 3;
    using List = std::vector<Collider*>;
    const auto overlapping = [&](LayerMask layers) {
        const ColliderList found = me.Overlapping(layers);
        return List(found.begin(), found.end());
    };
    // Off, and still able to ask: the answers come from its outline, not from its place in the
    // world.
    me.SetEnabled(false);
    EXPECT_EQ(overlapping(LayerMask(1 << 3)), List{&enemy});
    EXPECT_EQ(overlapping(LayerMask(1 << 4)), List{});
    me.Radius = 3;  // written a moment ago
    // With radius 3 it reaches far, whose edge is at 2.5, but not the wall at 6. The trigger
    // overlaps too and is left out.
    EXPECT_EQ(overlapping(LayerMask::All()), (List{&enemy, &far}));
    me.Radius = 0.5f;
    // 3 between the centres less 0.5 for each radius.
    EXPECT_NEAR(me.DistanceTo(far), 2, 1e-4);
    EXPECT_EQ(me.DistanceTo(enemy), 0);

    // The length of the direction doesn't count: the ray is 10 long and meets the edge of far at
    // 2.5, which is 1 away.
    const auto hit = World.Ray({1.5f, 0}, {9, 0}, 10, LayerMask::All());
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->Hit, &far);
    EXPECT_NEAR(hit->Distance, 1, 1e-4);
    // Ends at 2.4, just short of far.
    EXPECT_FALSE(World.Ray({1.5f, 0}, {1, 0}, 0.9f, LayerMask::All()));
    EXPECT_EQ(World.Ray({3, 0}, {1, 0}, 1, LayerMask::All())->Hit, &far);  // from inside
    // From 7 to the left and from 5 to the right: an edge stops rays from both sides.
    for (const float side : {-1.f, 1.f})
        EXPECT_EQ(World.Ray({6 - side, 0}, {side, 0}, 3, LayerMask::All())->Hit, &wall);
}

TEST_F(Physics, QuestionsAndGrowingTriggersAllocateNothing) {
    auto& area = Add<BoxCollider>({0, 0}, eBodyType::Kinematic);
    area.IsTrigger = true;
    area.Size = {30, 3};
    Collider* last = nullptr;
    for (int i = 0; i < 10; i++) last = &Add({float(i) * 1.5f, 0}, eBodyType::Dynamic);
    const auto ask = [&] {
        // A new size makes the world build the trigger's shape again at each call.
        area.Size.Y += 0.1f;
        Loop.Frame(Loop.PhysicsStep);
        // The last circle lies inside the area, so the distance adds 0 and the sum is the number
        // of circles.
        return area.Overlapping(LayerMask::All()).size() + size_t(area.DistanceTo(*last));
    };
    // The first calls may still grow the memory that is kept; from then on nothing may be
    // allocated.
    for (int i = 0; i < 3; i++) ask();
    const int before = allocations;
    const size_t found = ask();
    EXPECT_EQ(allocations, before);
    EXPECT_EQ(found, 10u);
    // The area's upper edge is at 1.7 and the circle's at 0.5; rays stop at triggers too.
    EXPECT_EQ(World.Ray({0, 5}, {0, -1}, 9, LayerMask::All())->Hit, &area);
}

TEST_F(Physics, ACrowdMovesAlikeInEveryNewWorld) {
    Add({40, 0}, eBodyType::Dynamic);  // stays through all of them
    const auto play = [&] {
        // Without a new world the contacts and the order left by the last crowd could change how
        // this one is solved.
        World.BeginAnew();
        // The same seed gives each round the same places.
        Random random(7);
        std::vector<Rigidbody*> crowd;
        for (int i = 0; i < 80; i++) {
            const float x = random.Range(-4.f, 4.f), y = random.Range(-4.f, 4.f);
            crowd.push_back(Add({x, y}, eBodyType::Dynamic).Body());
        }
        for (int frame = 0; frame < 61; frame++) {
            for (Rigidbody* body : crowd) body->Speed = -body->Object().Position().XY();
            Loop.Frame(1 / 60.0);
        }
        std::vector<Vec2> places;
        for (Rigidbody* body : crowd) {
            places.push_back(body->Object().Position().XY());
            body->Object().Destroy();
        }
        return places;
    };
    const auto first = play();
    // Compared exactly, not nearly: equal input has to give equal floats.
    for (int again = 0; again < 2; again++) EXPECT_TRUE(play() == first);
    // The body from before the first round must have its shape in the newest world as well.
    EXPECT_TRUE(World.Ray({40, 0}, {1, 0}, 1, LayerMask::All()));
}

TEST_F(Physics, BodiesAreDrawnBetweenTheirStepsAndPlayedAtThem) {
    for (const bool placed : {false, true}) {
        Rigidbody& body = *Add({0, 0}, eBodyType::Kinematic).Body();
        SceneObject& object = body.Object();
        // Both ways go 0.12 in a step, by code or by a speed of 6 over 0.02, and have to look the
        // same.
        const auto move = [&] {
            if (placed)
                object.SetPosition(object.Position() + Vec3{0.12f, 0});
            else
                body.Speed = {6, 0};
        };
        float drawn = 0, played = 0;
        EachFrame(Phase::PhysicsStep, move, object.Life());
        EachFrame(Phase::Update, [&] { played = object.Position().X; }, object.Life());
        EachFrame(Phase::Draw, [&] { drawn = object.Position().X; }, object.Life());
        for (int frame = 0; frame < 30; frame++) {
            const float before = drawn;
            Loop.Frame(1 / 60.0);
            // At speed 6 a frame of 1/60 has to show 0.1, though some frames hold one step and
            // others none or more.
            if (frame > 1) EXPECT_NEAR(drawn - before, 0.1f, 1e-4) << placed << " " << frame;
            // Update has to see places at whole steps only, which are multiples of 0.12.
            EXPECT_NEAR(std::remainder(played, 0.12f), 0, 1e-4);
            EXPECT_EQ(object.Position().X, played);
        }

        // Placed while it stands between two steps, it stays there.
        Scope once;
        // The object no longer has the local position it was shown at, so the world doesn't put
        // the true one back.
        EachFrame(Phase::Last, [&] { object.SetPosition({50, 0}); }, once);
        Loop.Frame(1 / 60.0);
        EXPECT_EQ(drawn, 50);
        EXPECT_EQ(object.Position().X, 50);
        object.Destroy();
    }
}
