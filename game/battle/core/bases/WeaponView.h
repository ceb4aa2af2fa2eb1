#pragma once

#include "engine/animation/Animator.h"
#include "engine/world/SpriteRenderer.h"
#include "game/battle/core/bases/BattleUnitView.h"

// What a hero holds, or what a skill gives it. It ends with its unit.
class WeaponView : public Component {
public:
    std::string EquipExtraObjectName = "Weapon";  // the point of the figure that holds it
    std::vector<ExtraObjectInfo> ExtraObjectInfos;
    Ref<SortingGroup> RendererSortingGroup;  // left out: the one beside it, if any
    Ref<Animator> MainAnimator;              // left out: the first below it, if any
    FIELDS(EquipExtraObjectName, ExtraObjectInfos, RendererSortingGroup, MainAnimator)

    // A skill has taken it over: its idle motion rests, and triggers that need it wait.
    bool IsUse = false;
    Guard Use();            // until the last of these goes: one clip may cut another short
    bool IsHidden = false;  // with its unit, also when it hangs on nothing

    // Hangs it on the figure and switches it on. False when that has no such point.
    virtual bool Setup(BattleUnitInfo& owner);

    SceneObject* GetExtraObject(std::string_view name) const {
        return FindExtraObject(ExtraObjectInfos, Object(), name);
    }
    // Degrees, counter-clockwise from +x.
    virtual void SetRotation(float angle);
    virtual float GetRotation() const;
    // A motion of its own, 1 or 2. One that it lacks is over at once.
    virtual Task<> PlayAction(int /*index*/, Scope&) { co_return; }

protected:
    void WhenCreated() override;

private:
    bool Surround(DrawPass&) final { return !IsHidden; }

    int _users = 0;
};
