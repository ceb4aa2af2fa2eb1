#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/monsters/MonsterKinds.h"

// The launchers with which a body hurts what it touches.
namespace {

// Applies its effects to a hostile unit when their bodies meet, and again every LauncherValue1 seconds while they
// stay together. It needs no start and knows no pause.
class CrashAttackLauncher : public SkillLauncher {
protected:
    virtual bool IsByTrigger() const { return false; }
    virtual void Hit(const SkillContext& it, BattleUnitInfo& unit) { it.Battle->ApplySkillEffects(it, unit); }

private:
    void Setup(const SkillContext& it) override {
        if (it.Owner->View)
            it.Owner->View->WhenTouches.Subscribe([this](const Contact& contact) { Touch(contact); }, Life());
    }

    void Touch(const Contact& contact) {
        if (contact.Phase == eContact::End || contact.Trigger != IsByTrigger()) return;
        BattleUnitInfo* unit = BattleUnitView::UnitOf(contact.Other);
        if (!unit || !IsHostile(Context.Owner->UnitType, unit->UnitType)) return;
        double& next = NextAttackOn(*unit);
        if (contact.Phase == eContact::Stay && !HasCome(next, Clock::Game)) return;
        next = FrameLoop::Current().Now(Clock::Game) + Context.Skill->LauncherValue1;
        Hit(Context, *unit);
    }

    double& NextAttackOn(const BattleUnitInfo& unit) {
        for (auto& [touched, time] : _attackTimes)
            if (touched == &unit) return time;
        _attackTimes.push_back({&unit, 0});
        return _attackTimes[_attackTimes.size() - 1].Time;
    }

    struct NextAttack {
        const BattleUnitInfo* Unit;
        double Time;
    };
    SmallList<NextAttack, 4> _attackTimes;
};

// For a trigger around the body, which reaches farther than its touch.
class CrashAttackTriggerLauncher final : public CrashAttackLauncher {
    bool IsByTrigger() const override { return true; }
};

// Its owner bursts on the object that is defended, and leaves nothing.
class CrashAttackDefenseOneShotLauncher final : public CrashAttackLauncher {
    void Hit(const SkillContext& it, BattleUnitInfo& unit) override {
        CrashAttackLauncher::Hit(it, unit);
        if (&unit == it.Battle->GetDefenseObject())
            it.Battle->Die(it.Owner, *it.Owner, {.IsDropItem = false, .IsGetMana = false});
    }
};

}  // namespace

void AddContactLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        Bare<CrashAttackLauncher>("CrashAttackLauncher"),
        Bare<CrashAttackDefenseOneShotLauncher>("CrashAttackDefenseOneShotLauncher"),
        Bare<CrashAttackTriggerLauncher>("CrashAttackTriggerLauncher"),
    };
    AddLauncherKinds(kinds);
}
