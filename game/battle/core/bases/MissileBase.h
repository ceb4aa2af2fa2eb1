#pragma once

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"

// Anything that a skill throws or lays down. Whoever fires it takes a copy from the battle, sets it up, and places
// it, which starts it. It ends by being destroyed: listen to its Life.
class MissileBase : public Component {
public:
    bool MissileSpriteNotRotate = false;
    FIELDS(MissileSpriteNotRotate)

    SkillContext Context;
    BattleTarget Target;
    // When set, it is handed those who are hit, and the missile applies nothing to them.
    std::function<void(MissileBase& missile, std::span<BattleUnitInfo* const> targets)> OnApplyTargetsHookingEvent;

    void Setup(const SkillContext& it, const BattleTarget& target);

    void SetupStartInfo(Vec2 position);
    void SetupStartInfo2Side(Vec2 position, bool isLeftDirection);     // mirrored to the left
    void SetupStartInfoDirection(Vec2 position, Vec2 direction);       // turned
    void SetupStartInfo2SideDirection(Vec2 position, Vec2 direction);  // turned, and never upside down

    Vec2 Position() const { return Object().Position().XY(); }
    void Release() { Object().Destroy(); }

protected:
    virtual void WhenPlaced() {}
};
