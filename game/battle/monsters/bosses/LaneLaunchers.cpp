#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/monsters/MonsterKinds.h"
#include "game/battle/monsters/MonsterLauncher.h"
#include "game/battle/monsters/bosses/TurningWarning.h"
#include "game/battle/view/stage/StageView.h"
#include "game/core/CRandom.h"

// Bosses' attacks along warned lanes: waves, lasers and the dash.
namespace {

struct BossFieldWavePattern {
    struct WaveData {
        Vec2 StartPositionRate, EndPositionRate;  // from (0, 0), the map's lower left corner, to (1, 1)
        bool IsDelay = false;                     // before the next line
        float DelayTime = 0;
        FIELDS(StartPositionRate, EndPositionRate, IsDelay, DelayTime)
    };
    std::vector<WaveData> wavePattern;
    FIELDS(wavePattern)
};

// Sends waves along lines of the map, wherever the heroes are. Without a map it does nothing.
class BossFieldWaveLauncher final : public MonsterLauncher {
public:
    SkillLauncherFireUnit_FieldWave FireUnit;
    SkillLauncherIndicatorUnit_Rect IndicatorUnit;
    std::vector<BossFieldWavePattern> patternGroup;
    FIELDS_OF(MonsterLauncher, FireUnit, IndicatorUnit, patternGroup)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        const std::optional<Rect> map = it.Battle->MapBounds();
        if (!map) co_return;
        for (const BossFieldWavePattern& pattern : patternGroup) {
            firing.Start(AnmPlayUnit.PlayAsync(it, {}, firing));
            for (const auto& wave : pattern.wavePattern) {
                Warn(it, GetMapPos(*map, wave.StartPositionRate), GetMapPos(*map, wave.EndPositionRate));
                if (wave.IsDelay) co_await Delay(wave.DelayTime, Clock::Game, firing);
            }
            co_await Delay(IndicatorUnit.IndicatorDuration, Clock::Game, firing);
        }
    }

    // A wave that was warned of comes even after its firing.
    void Warn(const SkillContext& it, Vec2 start, Vec2 end) {
        const auto fire = [=, this] {
            FireUnit.ManualFire(it, MissileUnit, {.At = BattleTarget::At(end), .From = start});
        };
        IndicatorUnit.IndicatingTarget(it, start, end, fire, Life());
    }
};

// Lasers from one point, each in a direction that is drawn between two angles.
class MachinaLaserLauncher final : public MonsterLauncher {
public:
    float FireAngleMin = 180, FireAngleMax = 360;
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    SkillLauncherIndicatorUnit_Rect IndicatorUnit;
    float shotRepeatDelay = 0;
    FIELDS_OF(MonsterLauncher, FireAngleMin, FireAngleMax, FireCount, FireUnit, IndicatorUnit, shotRepeatDelay)

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await AnmPlayUnit.UntilHitAsync(it, firing);
        const Vec2 start = FireUnit.GetStartPosition(it);
        for (int32_t shot = 0; shot < FireCount; shot++) {
            const Vec2 direction = DirectionOf(CRandom.Range(FireAngleMin, FireAngleMax));
            WarnAndFire(it, {.From = start, .Direction = direction, .IsPlaySfx = shot == 0}, firing);
            if (shotRepeatDelay >= 0.01f) co_await Delay(shotRepeatDelay, Clock::Game, firing);
        }
        co_await Delay(IndicatorUnit.IndicatorDuration + 1, Clock::Game, firing);
    }

    void WarnAndFire(const SkillContext& it, const Fan& laser, Scope& firing) {
        const auto fire = [this, it, laser] { FireUnit.ManualFire(it, MissileUnit, laser); };
        if (!IndicatorUnit.Warns) return fire();
        const Vec2 end = laser.From + laser.Direction * IndicatorUnit.IndicatorLength.X;
        IndicatorUnit.IndicatingTarget(it, laser.From, end, fire, firing);
    }
};

// Turns after its target while it warns, and then runs straight ahead. What hurts is its owner's touch.
class VartaDashLauncher final : public ManualLauncher {
public:
    SkillLauncherIndicatorUnit_Rect IndicatorUnit;
    float LaneHeight = 0;  // above its feet: by how much its body is higher than that of a student who touches it
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    float DashSpeed = 0;  // times its own
    float DashDuration = 0, TargetingDuration = 0;
    std::string Sfx;
    FIELDS_OF(ManualLauncher, IndicatorUnit, LaneHeight, SelectTargetUnit, DashSpeed, DashDuration,
              TargetingDuration, Sfx)

    bool IsManualUsable() const override { return true; }

private:
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        const auto target = [this, it] { return SelectTargetUnit.GetFirstTarget(it); };
        const Vec2 start = it.Owner->Position() + Vec2{0, LaneHeight};
        co_await WarnWhileTurningAsync(it, IndicatorUnit, start, target, TargetingDuration, firing);
        PlaySfx(it, Sfx);
        const auto dash = [this, it, direction = it.Owner->Direction] {
            it.Owner->WhenMovePosition(direction, DashSpeed * float(FrameLoop::Current().Delta(Clock::Game)));
        };
        EachFrame(Phase::Update, dash, firing);
        co_await Delay(DashDuration, Clock::Game, firing);
        it.Owner->WhenMoveStop();
    }
};

}  // namespace

void AddLaneLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<BossFieldWaveLauncher>("BossFieldWaveLauncher"),
        OnBody<MachinaLaserLauncher>("MachinaLaserLauncher"),
        OnBody<VartaDashLauncher>("VartaDashLauncher"),
    };
    AddLauncherKinds(kinds);
}
