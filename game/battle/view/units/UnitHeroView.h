#pragma once

#include "engine/animation/Motions.h"
#include "game/battle/view/units/UnitBodyView.h"

// A hero or a teacher: it also shakes and wears costumes, and keeps up with the hero who leads.
class UnitHeroView : public UnitSpriteAnmView {
public:
    Ref<SceneObject> Head, OverHead, Back, Tail, Ground;  // where costumes hang
    int32_t ShakeVibrato = 30;
    float ShakeStrength = 0.1f;
    float ShakeTime = 0.3f;
    FIELDS_OF(UnitSpriteAnmView, Head, OverHead, Back, Tail, Ground, ShakeVibrato, ShakeStrength, ShakeTime)

    void Attacked() override;
    void Shake(Clock clock) override;
    void Wear(const CostumeData& costume) override;

protected:
    void SetupInner() override;
    void Update() override;
    float MovePower() const override;
    // Its clips go on: skills wait for them.
    void WhenChangeCantMove(bool holding) override { UnitBodyView::WhenChangeCantMove(holding); }

private:
    void ShiftBody(Vec2 offset) { BodyRoot->SetLocalPosition(_bodyRest + offset); }

    Vec3 _bodyRest;
    std::optional<Swings> _swings;
    Moment _shake;
};

// One with a second form, which its animator knows as "IsSpecial".
class UnitHeroSpecialView final : public UnitHeroView {
protected:
    void SetupInner() override;
};

// One that a skill has called: solid, and at its own pace.
class UnitHeroSummonView final : public UnitHeroView {
public:
    void MovePosition(Vec2 direction, float seconds) override;

protected:
    bool IsAlwaysSolid() const override { return true; }
    float MovePower() const override { return UnitBodyView::MovePower(); }
};

// What a defense stage is about.
class UnitDefenseObjectView final : public UnitHeroView {
public:
    void MovePosition(Vec2, float) override {}

protected:
    bool IsAlwaysSolid() const override { return true; }
    void SetupInner() override;
};
