#include "engine/animation/Tween.h"
#include "engine/world/Volume.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"
#include "game/data/ActorTables.h"
#include "game/data/EffectTypes.h"
#include "game/data/SkillTables.h"

// Crocell's pillow, her entrances, her support and the night mist. Her other skills are trees.
namespace {

// Each hit of her clip is one missile straight ahead, and then a fan along the latest such line.
class CrocellActive2Launcher final : public TimedLauncher {
public:
    SkillLauncherWeaponAnmUnit WeaponAnmUnit;
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;
    SkillLauncherFireUnit_Angle FireUnit, FireUnit2;
    float Missile2Delay = 0;
    float FireDistance = 0;  // ahead of her feet
    int32_t Missile2FireCount = 0;
    FIELDS_OF(TimedLauncher, WeaponAnmUnit, MissileUnit, FireUnit, MissileUnit2, Missile2Delay, FireDistance,
              Missile2FireCount, FireUnit2)

private:
    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        return WeaponAnmUnit.PlayAsync(it, [this] { FireMissile(Context); }, firing);
    }

    void FireMissile(const SkillContext& it) {
        _direction = it.Owner->Direction.Normalized();
        _startPosition = it.Owner->Position() + _direction * FireDistance;
        FireUnit.ManualFire(it, MissileUnit, {.From = _startPosition, .Direction = _direction});
        if (Missile2Delay > 0)
            After(Missile2Delay, Clock::Game, [this] { FireMissile2(); }, Life());  // it may outlast the clip
        else
            FireMissile2();
    }

    void FireMissile2() const {
        if (Missile2FireCount == 0) return;
        FireUnit2.ManualFire(Context, MissileUnit2,
                             {.From = _startPosition, .Direction = _direction, .Count = Missile2FireCount});
    }

    Vec2 _direction, _startPosition;
};

// As she comes in, something begins where the first target stands.
template <std::derived_from<EventLauncher> Shape>
class CrocellEntranceLauncher final : public Shape {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(Shape, SelectTargetUnit, MissileUnit, FireUnit)

private:
    void Fire(const SkillContext& it, const BattleEvent&) override {
        const BattleTarget target = SelectTargetUnit.GetFirstTarget(it);
        FireUnit.ManualFire(it, MissileUnit, {.At = target, .From = target.Position()});
    }
};

// On the target of an event. From her second grade on, the first extra effect takes the place of the skill's own.
class CrocellUniqueSupportLauncher final : public EventLauncher {
public:
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(EventLauncher, FireUnit)

private:
    bool Accepts(const SkillContext&, const BattleEvent& event) override { return event.Target; }

    void Fire(const SkillContext& it, const BattleEvent& event) override {
        if (it.Owner->Data->Level < 2) return FireUnit.ManualFire(it, {event.Target});
        const auto applyExtra = [](const SkillContext& it, MissileBase*, std::span<const BattleTarget> hit) {
            ApplyFirstExtraEffect(it, hit);
        };
        FireUnit.ManualFire(it, {}, {event.Target}, applyExtra);
    }
};

// The night mist. Its clip only calls it up: it lies while the battle runs, and bursts when its effect has left
// her or the player asks again. While a boss is announced and enters it waits, as nobody is there to be hit.
// "StartFire" shows it, "PlayVolumn" sends a pulse through the picture.
class CrocellSpecialLauncher final : public UltimateLauncher {
public:
    Ref<::Volume> Volume;
    Ref<SceneObject> FireRoot;
    float DepthOfFieldDistance = 1, LensDistortionIntensity = -0.7f;  // as a pulse begins
    float VolumeDuration = 0.3f;
    FIELDS_OF(UltimateLauncher, Volume, FireRoot, DepthOfFieldDistance, LensDistortionIntensity, VolumeDuration)

private:
    static constexpr float ShortestMist = 1;  // seconds

    bool IsUsableSpecialSkill() const override {
        return UltimateLauncher::IsUsableSpecialSkill() && (!IsLaunching() || MayBurst());
    }
    bool MayBurst() const { return HasCome(_fireTime + ShortestMist, Clock::Game); }

    void Setup(const SkillContext&) override {
        RemoveUpkeepEffectsAtEnd();
        Volume->SetEnabled(false);
        FireRoot->SetActive(false);
    }

    void WhenAskedAgain() override { _isAskedAgain = MayBurst(); }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        _fireTime = FrameLoop::Current().Now(Clock::Game);
        _isAskedAgain = false;
        firing.WhenEnds([this] { RemoveUpkeepEffectsOfTargets(Context); });
        co_await UltimateLauncher::FireAsync(it, firing);

        const auto isOver = [this] {
            return _isAskedAgain ||
                   !Context.Owner->FindUpkeepEffect(eSkillEffectType::CrocellNightMistUpkeepEffect);
        };
        const auto mayHit = [&] { return !IsStopLauncher() && !it.Battle->EnemyInfos.empty(); };
        co_await Until([&] { return isOver() && mayHit(); }, firing);
        Strike(it);
        PlaySfx(it, "SFX_Hero_Crocell_NightMist_Explosion");
    }

    void ReleaseFire(const SkillContext&) override { FireRoot->SetActive(false); }

    Task<> PlayAsync(SkillContext it, Scope& firing) override {
        ApplyMistEffects(it);
        return UltimateLauncher::PlayAsync(it, firing);
    }

    // Higher grades get more of the extra effects, and none gets the last of the list.
    static void ApplyMistEffects(const SkillContext& it) {
        constexpr int32_t gradeOfEffect[] = {0, 0, 4, 4, 5};
        const std::vector<int32_t>& effects = it.Skill->ExtraEffects;
        for (size_t i = 0; i < std::size(gradeOfEffect) && i + 1 < effects.size(); i++)
            if (it.Owner->Data->Level >= gradeOfEffect[i]) it.Battle->ApplySkillEffect(it, it.Owner, effects[i]);
    }

    void Hear(const SkillContext& it, const std::string& event) override {
        if (event == "StartFire") return FireRoot->SetActive(true);
        if (event == "PlayVolumn") return PlayVolume();
        if (event != "ATTACK") UltimateLauncher::Hear(it, event);  // no clip bursts the mist
    }

    void PlayVolume() {
        const auto show = [this](float left) {
            if (auto& depth = Volume->DepthOfField)
                depth->FocusDistance = std::lerp(DepthOfFieldEffect::Sharp, DepthOfFieldDistance, left);
            if (auto& lens = Volume->LensDistortion) lens->Intensity = LensDistortionIntensity * left;
            Volume->SetEnabled(left > 0);
        };
        show(1);
        TweenValue(1.f, 0.f, VolumeDuration, show).Play(Clock::Real, _pulse.Renew(Life()));
    }

    double _fireTime = 0;
    bool _isAskedAgain = false;
    ScopeSlot _pulse;
};

}  // namespace

void AddCrocellLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<CrocellActive2Launcher>("CrocellActive2Launcher"),
        OnBody<CrocellEntranceLauncher<EventLauncher>>("CrocellOnFieldLauncher"),
        OnBody<CrocellEntranceLauncher<QteLauncher>>("CrocellOnField2Launcher"),
        OnBody<CrocellUniqueSupportLauncher>("CrocellUniqueSupportLauncher"),
        OnBody<CrocellSpecialLauncher>("CrocellSpecialLauncher"),
    };
    AddLauncherKinds(kinds);
}
