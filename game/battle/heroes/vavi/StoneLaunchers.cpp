#include "game/battle/heroes/vavi/StoneLaunchers.h"

#include "engine/base/Numbers.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

namespace {

class StoneLauncher : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    int32_t FireCount = 1;
    float FireDelay = 0.1f;  // after each shot, the last one too
    FIELDS_OF(TimedLauncher, MissileUnit, FireUnit, FireCount, FireDelay)
};

// One stone onto each of those who were selected when the volley began.
class VaviStonespikeLauncher : public StoneLauncher {
public:
    SkillLauncherSelectTargetUnit TargetUnit;
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    FIELDS_OF(StoneLauncher, TargetUnit, WeaponAnmUnit)

private:
    eAim Aim(const SkillContext& it) override {
        _targets = TargetUnit.GetTargets(it);
        return _targets.empty() ? eAim::Wait : eAim::Fire;
    }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
        _targets.KeepFirst(size_t(std::max(FireCount, 0)));
        for (const BattleTarget& target : _targets) {
            FireUnit.ManualFire(it, MissileUnit, {.At = target, .From = target.PositionCenter()});
            co_await Delay(FireDelay, Clock::Game, firing);
        }
    }

    TargetList _targets;
};

struct VaviStoneblowLauncher final : VaviStonespikeLauncher {
    VaviStoneblowLauncher() { FireDelay = 0.3f; }
};

// Crystals gather while it cools down, and fly one by one to where the first target stood.
class VaviStoneCristalLauncher final : public StoneLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    Ref<SceneObject> Container;  // of the crystals, and where shots start
    std::vector<Ref<SceneObject>> Sprites;
    bool IsSyncOwnerContaierDir = false;  // mirrored while she looks left
    FIELDS_OF(StoneLauncher, SelectTargetUnit, Container, Sprites, IsSyncOwnerContaierDir)

private:
    void Setup(const SkillContext&) override {
        if (!Container) Container = Object();
        ShowCrystals(0);
        EachFrame(Phase::Update, [this] { Show(Context); }, Life());
    }

    eAim Aim(const SkillContext& it) override {
        const BattleTarget first = SelectTargetUnit.GetFirstTarget(it);
        _point = first.PositionCenter();
        return first ? eAim::Fire : eAim::Wait;
    }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        for (_fireStartCount = 0; _fireStartCount < FireCount;) {
            FireUnit.ManualFire(it, MissileUnit,
                                {.At = BattleTarget::At(_point), .From = Container->Position().XY()});
            _fireStartCount++;
            co_await Delay(FireDelay, Clock::Game, firing);
        }
    }

    void Show(const SkillContext& it) {
        if (IsStartLauncher() && !IsStopLauncher()) ShowCrystals(CrystalsNow(it));
        if (!IsSyncOwnerContaierDir) return;
        Vec3 scale = Container->LocalScale();
        scale.X = std::copysign(scale.X, it.Owner->Direction.X < 0 ? -1.f : 1.f);
        Container->SetLocalScale(scale);
    }
    int32_t CrystalsNow(const SkillContext& it) const {
        const auto all = int32_t(Sprites.size());
        if (IsLaunching()) return all - _fireStartCount;
        const float toGo = std::clamp(Ratio(CoolTimeUnit.TimeLeft(), CoolTimeUnit.GetPeriodTime(it)), 0.f, 1.f);
        return int32_t(float(all + 1) * (1 - toGo));
    }
    void ShowCrystals(int32_t count) {
        for (const auto& sprite : Sprites) sprite->SetActive(count-- > 0);
    }

    Vec2 _point;
    int32_t _fireStartCount = 0;
};

}  // namespace

void AddStoneLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<VaviStoneblowLauncher>("VaviStoneblowLauncher"),
        OnBody<VaviStonespikeLauncher>("VaviStonespikeLauncher"),
        OnBody<VaviStoneCristalLauncher>("VaviStoneCristalLauncher"),
    };
    AddLauncherKinds(kinds);
}
