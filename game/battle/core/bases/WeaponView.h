#pragma once

#include "game/battle/core/bases/BattleUnitView.h"

// What a hero holds, or what a skill gives it. It ends with its unit.
class WeaponView : public Component {
public:
    std::string EquipExtraObjectName = "Weapon";  // the point of the figure that holds it
    std::vector<ExtraObjectInfo> ExtraObjectInfos;
    FIELDS(EquipExtraObjectName, ExtraObjectInfos)

    // A skill has taken it over: its idle motion rests, and triggers that need it wait.
    bool IsUse = false;

    // Hangs it on the figure and switches it on. False when that has no such point.
    virtual bool Setup(BattleUnitInfo& owner);

    SceneObject* GetExtraObject(std::string_view name) const { return FindExtraObject(ExtraObjectInfos, name); }
    // Degrees, counter-clockwise from +x.
    virtual void SetRotation(float angle);
    virtual float GetRotation() const;
};
