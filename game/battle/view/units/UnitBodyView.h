#pragma once

#include "engine/animation/Animator.h"
#include "engine/world/SpriteRenderer.h"
#include "game/battle/core/bases/BattleUnitView.h"

// What all views that walk have in common: a body that is pushed, faces left or right and flashes when it is hit.
// A hit allocates nothing.
class UnitBodyView : public BattleUnitView {
public:
    Ref<Rigidbody> Rigid;              // left out: the one beside it
    Ref<CircleCollider> MainCollider;  // the same
    Ref<SceneObject> BodyRoot;         // what is drawn; it faces right
    Ref<SortingGroup> RendererSortingGroup;
    FIELDS_OF(BattleUnitView, Rigid, MainCollider, BodyRoot, RendererSortingGroup)

    Collider* GetMainCollider() const override { return MainCollider.Get(); }
    void MovePosition(Vec2 direction, float seconds) override { Walk(direction, seconds); }
    void MovePositionOther(Vec2 direction, float power) override;
    void LookAt(Vec2) override { ShowFacing(); }
    void Attacked() override;
    void Hide(bool isHide) override { Object().SetLocalScale(isHide ? Vec3{} : Vec3{1, 1, 1}); }
    Guard LiftToTop() override;

protected:
    // Something that lasts a moment, on one of the clocks.
    struct Moment {
        float Share = 1;  // 1: over
        Clock Follows = Clock::Game;
        bool Advance(float seconds);  // false when it was over already
    };

    void WhenCreated() override;
    void SetupInner() override;
    void WhenChangeCantMove(bool holding) override;
    void Update() override;

    bool Walk(Vec2 direction, float seconds);  // false when it stands
    virtual float MovePower() const;
    virtual bool Flashes(const SpriteRenderer& part) const;
    virtual void ShowFlash(float share);
    void SetSteered(bool isSteered);  // then no effect of the heroes and no number hides it

private:
    struct Part {
        Ref<SpriteRenderer> Renderer;
        Color Tint;
    };
    void ShowFacing();
    void Sort();

    std::vector<Part> _parts;
    Moment _flash;
    int32_t _restOrder = 0, _lifts = 0;
    bool _isSteered = false;
};

// A figure of parts that an animator moves: a boss or an elite.
class UnitSpriteAnmView : public UnitBodyView {
public:
    Ref<Animator> MainAnimator;  // left out: the first below it
    FIELDS_OF(UnitBodyView, MainAnimator)

    Animator* GetAnimator() const override { return MainAnimator.Get(); }
    void MovePosition(Vec2 direction, float seconds) override;
    void MoveStop() override;

protected:
    void WhenCreated() override;
    void SetupInner() override;
    void WhenChangeCantMove(bool holding) override;
    // A hero is solid only while it leads.
    virtual bool IsAlwaysSolid() const { return false; }

private:
    void SetRun(bool isRun);

    std::optional<bool> _isRun;
    double _runsUntil = 0;  // of game time
};
