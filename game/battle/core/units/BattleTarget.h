#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"

// What is aimed at: nothing, a unit, a point, or a point that stands for a unit.
class BattleTarget {
public:
    BattleTarget() = default;
    BattleTarget(BattleUnitInfo* unit) : _unit(unit) {}   // NOLINT: a unit is a target
    BattleTarget(BattleUnitInfo& unit) : _unit(&unit) {}  // NOLINT
    static BattleTarget At(Vec2 point, BattleUnitInfo* standsFor = nullptr) {
        BattleTarget target(standsFor);
        target._point = point;
        return target;
    }

    explicit operator bool() const { return _unit || _point; }
    bool operator==(const BattleTarget&) const = default;
    bool IsPoint() const { return _point.has_value(); }
    // Also the one that a point stands for; nothing for a bare point.
    BattleUnitInfo* Unit() const { return _unit; }

    Vec2 Position() const { return _point || !_unit ? Point() : _unit->Position(); }
    Vec2 PositionCenter() const { return _point || !_unit ? Point() : _unit->PositionCenter(); }
    // A point lends these from its unit.
    Vec2 GetExtraPosition(std::string_view name) const { return _unit ? _unit->GetExtraPosition(name) : Point(); }
    Collider* GetMainCollider() const { return _unit ? _unit->GetMainCollider() : nullptr; }

private:
    Vec2 Point() const { return _point.value_or(Vec2{}); }

    BattleUnitInfo* _unit = nullptr;
    std::optional<Vec2> _point;
};

using TargetList = SmallList<BattleTarget, 32>;
