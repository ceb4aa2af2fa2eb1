#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/physics/Collider.h"

class b2Body;
class b2World;
struct LayerTable;

struct RayHit {
    Collider* Hit;
    Vec2 Point;
    float Distance;
};

// Moves the bodies, once for each physics step, then tells the colliders whom they meet. One at a time; it is
// there before the stage and goes after it.
class PhysicsWorld {
public:
    PhysicsWorld();
    ~PhysicsWorld();
    static PhysicsWorld& Current();

    void SetMeetings(const LayerTable& table);
    // Forgets its past, on which the order of pushes depends, and the time since the last step: from here the same
    // bodies move in the same way. What is in the world stays.
    void BeginAnew();

    // The nearest collider on the way, triggers too. A start inside one is a hit.
    std::optional<RayHit> Ray(Vec2 from, Vec2 direction, float length, LayerMask layers);

private:
    friend class Rigidbody;
    friend class Collider;
    // Two colliders that touch or have just parted, the older one first. Cut when one of them leaves.
    struct Pair {
        uint64_t Key;
        PhysicsShape *A, *B;
        bool Trigger;
        eContact Phase = eContact::Begin;
        bool Told = false;
    };
    struct Parting {
        Ref<Collider> Mine, Other;
        bool Trigger;
    };
    class Meetings;
    struct Swept;
    struct Scratch;

    void Add(Rigidbody& body);
    void Remove(Rigidbody& body);
    void Add(Collider& collider);
    void Remove(Collider& collider);
    ColliderList Overlapping(const Collider& collider, LayerMask layers);
    float Distance(const Collider& a, const Collider& b) const;
    void Describe(const Collider& collider, Vec2 origin) const;  // into the scratch outline

    void MakeWorld();
    void Step();
    void Follow();                  // what code has placed, changed and switched since
    void Follow(LayerMask layers);  // for a question: only what it can find
    void Follow(PhysicsBody& body);
    void Follow(PhysicsShape& shape);
    void Move();  // the objects, to where their bodies are
    void MarkStarts();
    void StandBetweenSteps();
    void StandAtBodies();
    void FindPairs();
    void SortFound();
    void Sweep();
    void AddPair(PhysicsShape& a, PhysicsShape& b);
    void ComparePairs();
    bool StillPressed(const Pair& pair) const;
    void Deliver();
    void Leave(PhysicsShape& shape);

    std::unique_ptr<Meetings> _meetings;
    std::unique_ptr<b2World> _world;
    b2Body* _ground = nullptr;  // carries the colliders without a body
    std::vector<std::unique_ptr<PhysicsBody>> _bodies;
    std::vector<std::unique_ptr<PhysicsShape>> _shapes;  // in order of creation
    std::vector<Pair> _pairs, _found, _unsorted, _before;
    std::vector<size_t> _starts;
    std::vector<Parting> _partings;  // because one was switched off
    std::unique_ptr<Scratch> _scratch;
    Scope _life;
};

// Makes the components of this folder known to templates.
void AddPhysicsComponents();
