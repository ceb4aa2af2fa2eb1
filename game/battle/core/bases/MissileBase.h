#pragma once

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"

// Anything that a skill throws or lays down. Whoever fires it takes a copy from the battle, sets it up, and places
// it, which starts it. It ends by being destroyed: listen to its Life.
class MissileBase : public Component, public IContactListener {
public:
    bool MissileSpriteNotRotate = false;
    bool IsCheckOwnerValidState = true;     // it ends when its owner is dead,
    bool IsCheckLauncherValidState = true;  // when its launcher is gone,
    bool IsCheckStopLauncher = true;        // and when that is paused
    FIELDS(MissileSpriteNotRotate, IsCheckOwnerValidState, IsCheckLauncherValidState, IsCheckStopLauncher)

    SkillContext Context;
    BattleTarget Target;

    // Is handed those who are hit, in place of the skill's effects. It may outlive its launcher, so it captures
    // that as a Ref. A shot without a missile calls it too.
    using Hook =
        std::function<void(const SkillContext& it, MissileBase* missile, std::span<const BattleTarget> hit)>;
    Hook OnApplyTargetsHookingEvent;

    void Setup(const SkillContext& it, const BattleTarget& target);

    void SetupStartInfo(Vec2 position);
    void SetupStartInfo2Side(Vec2 position, bool isLeftDirection);     // mirrored to the left
    void SetupStartInfoDirection(Vec2 position, Vec2 direction);       // turned
    void SetupStartInfo2SideDirection(Vec2 position, Vec2 direction);  // turned, and never upside down

    Vec2 Position() const { return Object().Position().XY(); }
    void Release() { Object().Destroy(); }

    // --- For its parts ---
    ReactiveCommand<std::string> WhenEvent;
    void ProcessEvent(const std::string& name) { WhenEvent.Execute(name); }
    Task<> NextEventAsync(std::string name, Scope& scope);
    void TellLauncher(const std::string& name, std::span<const BattleTarget> hit);
    ReactiveCommand<BattleUnitInfo*> WhenTouches;        // it begins to touch one whom it can hit
    bool HandToHook(std::span<const BattleTarget> hit);  // false when there is none

protected:
    virtual void WhenPlaced() {}

private:
    void WhenContact(const Contact& contact) final;
    bool Surround(DrawPass& pass) final;
    bool HasLostItsCause() const;

    bool _hadLauncher = false;
};
