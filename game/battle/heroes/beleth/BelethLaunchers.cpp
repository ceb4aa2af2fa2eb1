#include "game/battle/heroes/beleth/BelethLaunchers.h"

#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"

namespace {

// Played in the middle of the view.
class BelethSpecialLauncher final : public UltimateLauncher {
    void Setup(const SkillContext&) override {
        Life().WhenEnds([this] { RemoveUpkeepEffectsOfTargets(Context); });
    }
    Task<> PlayAsync(SkillContext it, Scope& firing) override {
        MoveToCamera(it);
        return UltimateLauncher::PlayAsync(it, firing);
    }
};

class BelethOnField2Launcher final : public EventQteLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(EventQteLauncher, MissileUnit, SelectTargetUnit, FireUnit)

private:
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    void Fire(const SkillContext& it, const BattleEvent&) override {
        FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it));
    }
};

}  // namespace

void AddBelethLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<BelethSpecialLauncher>("BelethSpecialLauncher"),
        OnBody<BelethOnField2Launcher>("BelethOnField2Launcher"),
    };
    AddLauncherKinds(kinds);
}
