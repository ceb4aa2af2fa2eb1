#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/triggers/SkillLauncherCooltimeUnit.h"
#include "game/battle/monsters/MonsterKinds.h"
#include "game/battle/monsters/MonsterLauncher.h"

// The shots of ordinary enemies and elites.
namespace {

// Winds up, and then throws fan after fan at where its target stood at the first.
class NormalEnemyMissileLauncher final : public MonsterLauncher {
public:
    int32_t FireCount = 1;  // in a fan
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Angle FireUnit;
    std::vector<RepeatData> RepeatCountList;
    FIELDS_OF(MonsterLauncher, FireCount, SelectTargetUnit, FireUnit, RepeatCountList)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await AnmPlayUnit.UntilHitAsync(it, firing);
        const BattleTarget target = SelectTargetUnit.GetFirstTarget(it);
        if (!target) co_return;

        Fan fan{.From = CenterOrPoint(*it.Owner, FireUnit.ExtraPosition),
                .Direction = target.PositionCenter() - it.Owner->PositionCenter(),
                .Count = FireCount};
        for (const RepeatData& volley : RepeatCountList) {
            fan.AngleOffset = volley.GetAngle();
            FireUnit.ManualFire(it, MissileUnit, fan);
            fan.IsPlaySfx = false;
            co_await Delay(volley.Delay, Clock::Game, firing);
        }
    }
};

// One shot without a wind-up, at the hero who led when its owner came. It has a range and a cooldown of its own.
class EnemyNormalMissileLauncher final : public SkillLauncher {
public:
    std::shared_ptr<const Template> MissileAddress;
    float Distance = 8;  // between their bodies
    float CoolTime = 1;
    FIELDS_OF(SkillLauncher, MissileAddress, Distance, CoolTime)

    bool IsManualUsable() const override {
        const BattleUnitInfo& owner = *Context.Owner;
        return _cooltime.IsValidTime() && owner.IsAlive() && _heroInfo && !_heroInfo->IsDisposed() &&
               owner.GetDistance(*_heroInfo) <= Distance;
    }

    Task<bool> ManualUseAsync(Scope&) override {
        _cooltime.SetTime(CoolTime);
        if (!_heroInfo || _heroInfo->IsDisposed() || !_source.HasMissiles()) co_return false;
        _source.Fire(Context, {.At = BattleTarget::At(_heroInfo->PositionCenter(), _heroInfo),
                               .From = Context.Owner->PositionCenter(),
                               .SetType = eMissileSetType::Direction});
        co_return true;
    }

private:
    void Setup(const SkillContext& it) override {
        _heroInfo = it.Battle->HeroInfo;
        _source.MissileTemplate = MissileAddress;  // it never runs out
    }

    BattleHeroInfo* _heroInfo = nullptr;
    SkillLauncherMissileUnit _source;
    SkillLauncherCooltimeUnit _cooltime;
};

}  // namespace

void AddShotLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<NormalEnemyMissileLauncher>("NormalEnemyMissileLauncher"),
        OnBody<EnemyNormalMissileLauncher>("EnemyNormalMissileLauncher"),
    };
    AddLauncherKinds(kinds);
}
