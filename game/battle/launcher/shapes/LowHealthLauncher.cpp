#include "game/battle/launcher/shapes/LowHealthLauncher.h"

#include "game/battle/core/CommonBattleController.h"

void LowHealthLauncher::Setup(const SkillContext&) {
    RemoveUpkeepEffectsAtEnd();
    CoolTimeUnit.StartUnit();  // it watches before it is started
}

void LowHealthLauncher::Watch(BattleUnitInfo& unit, Scope& watch) {
    const auto check = [this, &unit](int64_t hp) {
        const int64_t maxHp = unit.MaxHp.Value();
        const bool isLow = maxHp > 0 && float(hp) / float(maxHp) <= HpRate;
        if (!isLow || !IsIdle() || !CoolTimeUnit.IsValidTime()) return;
        CoolTimeUnit.Restart(Context);
        Renew();
    };
    unit.Hp.Subscribe(check, watch);
}
