#include <algorithm>

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/fire/RemoveEffects.h"
#include "game/battle/launcher/triggers/SkillLauncherCooltimeUnit.h"
#include "game/battle/launcher/triggers/Triggers.h"
#include "game/battle/monsters/MonsterKinds.h"

// The weather of a lesson, which punishes a hero for staying in the lead.
namespace {

// Its gauge fills while its hero leads, and drains while that follows.
class GimmickLauncher : public SkillLauncher {
public:
    SkillLauncherTriggerGaugeTimeUnit TriggerGaugeTimeUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS(TriggerGaugeTimeUnit, SelectTargetUnit, FireUnit)

    std::optional<float> Gauge() const final { return TriggerGaugeTimeUnit.Share(); }

protected:
    virtual void OnFullGauge() = 0;
    virtual void OnZeroGauge() {}
    virtual void OnChangeOffField() {}

    void Fire() {
        const Guard launch = BeginLaunch();
        FireUnit.ManualFire(Context, SelectTargetUnit.GetTargets(Context));
    }

private:
    // A hero who is given it in the middle of a wave does not wait for the next.
    void Setup(const SkillContext& it) final {
        if (std::ranges::any_of(it.Owner->Launchers(), &SkillLauncher::IsStartLauncher)) Start();
    }
    void StartLauncher(const SkillContext& it) final {
        FollowOnOffField(it, [this](bool isOnField) { TurnGauge(isOnField); }, Life());
    }

    void TurnGauge(bool isOnField) {
        if (isOnField) return TriggerGaugeTimeUnit.PlayForward(Context, [this] { OnFullGauge(); });
        TriggerGaugeTimeUnit.PlayBackward(Context, [this] { OnZeroGauge(); });
        OnChangeOffField();
    }
};

// Its effects come when the gauge is full, and go when it is empty.
class ColdWaveLauncher final : public GimmickLauncher {
    void OnFullGauge() override { Fire(); }
    void OnZeroGauge() override { RemoveUpkeepEffects(Context, SelectTargetUnit.GetTargets(Context)); }
};

// Fires again and again from when the gauge is full until its hero gives up the lead.
class HeatstrokeLauncher final : public GimmickLauncher {
public:
    SkillLauncherCooltimeUnit CoolTimeUnit;
    SkillLauncherTriggerTimeUnit TriggerTimeUnit;
    FIELDS_OF(GimmickLauncher, CoolTimeUnit, TriggerTimeUnit)

private:
    void OnFullGauge() override {
        CoolTimeUnit.SetTime(0);
        TriggerTimeUnit.Start(Context, CoolTimeUnit, [this] { OnTrigger(); }, _burning.Renew(Life()));
    }
    void OnChangeOffField() override { _burning.End(); }

    void OnTrigger() {
        CoolTimeUnit.Restart(Context);
        Fire();
    }

    ScopeSlot _burning;
};

}  // namespace

void AddGimmickLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<ColdWaveLauncher>("ColdWaveLauncher"),
        OnBody<HeatstrokeLauncher>("HeatstrokeLauncher"),
    };
    AddLauncherKinds(kinds);
}
