#pragma once

#include "engine/animation/Curve.h"
#include "game/battle/missile/steps/MissileExpress.h"

// The step that moves a missile, in one of thirteen ways.
class MEMove final : public MissileExpression {
public:
    // clang-format off
    //                                  FloatParams; an ease is its number in eEase
    ENUM_IN_CLASS(eMEMoveType, int32_t,
        Target_Guided_Missile = 0,      // seconds
        Target_Dir_Missile,             // ease
        Target_Attacked_Guided_Missile,
        OwnerBody,
        Jump,                           // height, seconds, ease
        Target_AngularSpeed_Missile,    // degrees a second, change of speed, change of the turn
        Target_Guided_Hero_Missile,     // seconds in all, seconds guided, seconds before that
        Target_Direct,                  // it stays where it is, for good
        OwnerCenter_Rotate,             // radius, degrees a second
        Target_Dir_Missile_Return,      // speed back, how near is back
        FromToDest,                     // ease
        TargetBody,
        Target_Dir_Worm_Missile)        // ease, segments, above 0 it turns along
    // clang-format on
    eMEMoveType MoveType = eMEMoveType::Target_Guided_Missile;
    Curve JumpGraph;
    float MoveDuration = 0;  // of a curve or an orbit
    float MovePower = 0, MaxDistance = 0;
    bool IsRotation2Target = false;
    bool IsStopByTriggerEnter = false;  // but not a jump or an orbit
    std::string ExtraPosition;          // where it rides
    std::vector<float> FloatParams;
    FIELDS_OF(MissileExpression, MoveType, JumpGraph, MoveDuration, MovePower, MaxDistance, IsRotation2Target,
              IsStopByTriggerEnter, ExtraPosition, FloatParams)

    Task<> RunAsync(MissileBase& missile, Scope& step) override;

private:
    Task<> MoveAsync(MissileBase& missile, Scope& step) const;
    Task<> UntilStoppedAsync(MissileBase& missile, Scope& step) const;
    std::optional<BattleTarget> WhomItNeeds(const MissileBase& missile) const;
    float Param(size_t index) const { return index < FloatParams.size() ? FloatParams[index] : 0; }
    eEase EaseParam(size_t index) const { return eEase(int32_t(Param(index))); }
};
