#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/monsters/MonsterKinds.h"
#include "game/battle/monsters/MonsterLauncher.h"
#include "game/core/CRandom.h"

// Bosses' attacks that throw missiles all around, at nobody.
namespace {

// A fan for each entry of its list, at that entry's angle from the x axis. Its owner may walk meanwhile.
class BossRotateMissileLauncher final : public MonsterLauncher {
public:
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    std::vector<RepeatData> RepeatCountList;
    SkillLauncherFollowTargetUnit FollowTargetUnit;
    FIELDS_OF(MonsterLauncher, FireCount, FireUnit, RepeatCountList, FollowTargetUnit)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        FollowTargetUnit.StartFollow(it, firing);
        co_await AnmPlayUnit.UntilHitAsync(it, firing);
        for (const RepeatData& fan : RepeatCountList) {
            FireUnit.ManualFire(
                it, MissileUnit,
                {.From = FireUnit.GetStartPosition(it), .Count = FireCount, .AngleOffset = fan.GetAngle()});
            co_await Delay(fan.Delay, Clock::Game, firing);
        }
    }
};

// Single missiles in random directions, at each hit of its clip. The AI does not wait for them.
class BossRockSpinLauncher final : public MonsterLauncher {
public:
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(MonsterLauncher, FireCount, FireUnit)

private:
    Task<> FireAsync(SkillContext it, Scope&) override {
        PlayStrikes(it, [this, it] { Scatter(it); });
        co_return;
    }

    void Scatter(const SkillContext& it) const {
        for (int32_t shot = 0; shot < FireCount; shot++) {
            const Vec2 direction = DirectionOf(CRandom.Range(0.f, 360.f));
            FireUnit.ManualFire(it, MissileUnit, {.From = FireUnit.GetStartPosition(it), .Direction = direction});
        }
    }
};

}  // namespace

void AddSpinLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<BossRotateMissileLauncher>("BossRotateMissileLauncher"),
        OnBody<BossRockSpinLauncher>("BossRockSpinLauncher"),
    };
    AddLauncherKinds(kinds);
}
