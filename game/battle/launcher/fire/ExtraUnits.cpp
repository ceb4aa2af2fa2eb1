/*
 * Lets a launcher bring along more than missiles: another weapon, launchers of its own, or an
 * extra effect on its targets.
 */
#include "game/battle/launcher/fire/ExtraUnits.h"

#include "game/battle/core/CommonBattleController.h"

void SkillLauncherExtraWeaponUnit::StartUnit(const SkillContext& it) const {
    if (WeaponAddress) it.Owner->AttachWeapon(WeaponAddress->Root().Name(), *WeaponAddress);
}

SkillLauncher* SkillLauncherExtraLauncherUnit::TryGetNestedLauncher(const SkillContext& it) {
    // Those that have ended are dropped before the count, or else they would fill the pool for
    // good.
    std::erase_if(_out, [](const auto& nested) { return !nested; });
    if (!Address || std::ssize(_out) >= PoolCount) return nullptr;
    // Registered once, at the first request. It captures this unit, which therefore has to last as
    // long as the launcher's life.
    if (!std::exchange(_endsThem, true))
        it.Launcher->Life().WhenEnds([this] {
            for (const auto& nested : _out)
                if (nested) nested->Object().Destroy();
        });
    auto* nested = it.Battle->Make<SkillLauncher>(*Address);
    if (nested) _out.push_back(nested);
    return nested;
}

void ApplyFirstExtraEffect(const SkillContext& it, std::span<const BattleTarget> targets) {
    if (it.Skill->ExtraEffects.empty()) return;
    for (const BattleTarget& target : targets)
        it.Battle->ApplySkillEffect(it, target, it.Skill->ExtraEffects.front());
}
