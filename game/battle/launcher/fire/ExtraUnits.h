#pragma once

#include "engine/scene/TemplateAssets.h"
#include "game/battle/core/bases/SkillLauncher.h"

// Gives its owner one more weapon, such as the frost dragon, which stays for as long as the owner does. Launchers
// that name the same one share it.
struct SkillLauncherExtraWeaponUnit {
    std::shared_ptr<const Template> WeaponAddress;
    FIELDS(WeaponAddress)

    void StartUnit(const SkillContext& it) const;
};

// Launchers that a launcher sets out by itself, such as turrets. They end with it.
class SkillLauncherExtraLauncherUnit {
public:
    std::shared_ptr<const Template> Address;
    int32_t PoolCount = 1;  // so many at a time
    FIELDS(Address, PoolCount)

    // A fresh one, switched off and not yet attached. Nothing while all are out.
    SkillLauncher* TryGetNestedLauncher(const SkillContext& it);

private:
    std::vector<Ref<SkillLauncher>> _out;
    bool _endsThem = false;
};

// Puts the first of the skill's extra effects on each, if it has one.
void ApplyFirstExtraEffect(const SkillContext& it, std::span<const BattleTarget> targets);
