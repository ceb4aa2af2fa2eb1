#pragma once

#include "engine/animation/Tween.h"
#include "game/battle/core/bases/WeaponView.h"

// Something long that is aimed: to the left it is mirrored, not turned upside down.
class SidedWeaponView : public WeaponView {
public:
    Ref<SceneObject> SideAnchor;
    FIELDS_OF(WeaponView, SideAnchor)

    bool Setup(BattleUnitInfo& owner) override;
    void SetRotation(float angle) override;

protected:
    virtual void Carry(const BattleUnitInfo& owner) = 0;  // in every frame
};

// It looks where its hero looks, unless a skill aims it.
class HeavyLauncherView final : public SidedWeaponView {
public:
    float GetRotation() const override;  // where it points, also mirrored

protected:
    void Carry(const BattleUnitInfo& owner) override;
};

// It takes the pose of another point of the figure, unless a skill aims it.
class HalphasWeaponView final : public SidedWeaponView {
public:
    std::string FollowExtraObjectName;
    FIELDS_OF(SidedWeaponView, FollowExtraObjectName)

    bool Setup(BattleUnitInfo& owner) override;

protected:
    void Carry(const BattleUnitInfo& owner) override;

private:
    Ref<SceneObject> _followed;
};

// Its first action throws the blade into the sky, its second hides it.
class SpearView final : public WeaponView {
public:
    Ref<SceneObject> Anchor;
    FIELDS_OF(WeaponView, Anchor)

    Task<> PlayAction(int index, Scope& scope) override;

protected:
    void WhenCreated() override;

private:
    Vec3 _restPosition;
    Quat _restRotation;
    TweenSlot _thrust;
};

// Its first action is the clip "Action1".
class BalisadaReplicaView final : public WeaponView {
public:
    Task<> PlayAction(int index, Scope& scope) override;
};
