#include "engine/animation/ObjectTweens.h"
#include "engine/base/math/Random.h"
#include "engine/world/ParticlePlayer.h"
#include "engine/world/SpriteRenderer.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/shapes/CutInLauncher.h"
#include "game/battle/launcher/shapes/DirectLauncher.h"
#include "game/battle/launcher/shapes/QteLauncher.h"

// His ultimate, his entrances and the skills of his grades.
namespace {

// --- The skills of his grades ---

// While he follows.
class RezuzedorGrade3Launcher final : public DirectLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    void StartLauncher(const SkillContext& it) override {
        FollowOnOffField(it, [this](bool isOnField) { isOnField ? ReleaseFire() : Fire(); }, Life());
    }
};

// When an ultimate is used while he leads. His own takes the effects back as it ends.
class RezuzedorGrade4Launcher final : public DirectLauncher {
    void Setup(const SkillContext& it) override {
        RemoveUpkeepEffectsAtEnd();
        const auto check = [this](BattleUnitInfo*) {
            if (Context.Battle->HeroInfo.Value() == Context.Owner) Fire();
        };
        it.Battle->WhenUseSpecialSkill.Subscribe(check, Life());
    }
};

// After each of his kills.
class RezuzedorGrade5Launcher final : public DirectLauncher {
public:
    SkillLauncherTriggerKillEnemy TriggerKillFreezeEnemy;
    FIELDS_OF(DirectLauncher, TriggerKillFreezeEnemy)

private:
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    void StartLauncher(const SkillContext& it) override {
        if (it.Owner->AsHero()) TriggerKillFreezeEnemy.Start(it, [this] { Fire(); }, Life());
    }
};

// --- The ultimate ---

// A platform of guns on the edges of the view. The battle stands still only until it has unfolded: it fires while
// he is steered again.
class RezuzedorSpecialLauncher final : public CutInLauncher {
public:
    Ref<SceneObject> AnchorTop, Left, Right;  // kept on those edges; the clips show and hide what hangs there
    Ref<SpriteRenderer> CenterShoot;          // the beam, which hangs down from the object above it
    std::vector<Ref<SpriteRenderer>> SideGuns;
    std::vector<Ref<ParticlePlayer>> BulletParticles;
    float ShowDelay = 1, HideDelay = 1;  // seconds before and after the volleys
    float FireDuration = 1;
    // Of the side guns, and with a 2 of the centre gun.
    int32_t FireCount = 1, FireCount2 = 1;
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;
    SkillLauncherFireUnit_Position FireUnit, FireUnit2;
    FIELDS_OF(CutInLauncher, AnchorTop, Left, Right, CenterShoot, SideGuns, BulletParticles, ShowDelay, HideDelay,
              FireDuration, FireCount, FireCount2, MissileUnit, MissileUnit2, FireUnit, FireUnit2)

private:
    static constexpr float Scatter = 3;  // of the side guns' shots, about a point so far above him
    static constexpr float BeamGap = 2;  // between his feet and the beam
    static constexpr float CoolingTime = 2;
    static constexpr Color Cold{1, 1, 1, 1}, Hot{1, 0, 0, 1};

    void StartLauncher(const SkillContext& it) override {
        CutInLauncher::StartLauncher(it);
        MainAnimator->WhenEvent.Subscribe([this](const std::string& event) { Hear(Context, event); }, Life());
        FitView();
        EachFrame(Phase::LateUpdate, [this] { FitView(); }, Life());
    }

    void FitView() {
        MoveToCamera(Context);
        const Rect seen = Context.Battle->Seen();
        Left->SetPosition(seen.Center() - Vec2{seen.Width / 2, 0});
        Right->SetPosition(seen.Center() + Vec2{seen.Width / 2, 0});
        AnchorTop->SetPosition(seen.Center() + Vec2{0, seen.Height / 2});
    }

    Vec2 Muzzle() const { return CenterShoot->Object().Parent()->Position().XY(); }
    void FitBeam(const SkillContext& it) {
        const float height = std::max(Muzzle().Y - (it.Owner->Position().Y + BeamGap), 0.f);
        CenterShoot->Size.Y = height;
        CenterShoot->Object().SetLocalPosition({0, -height / 2, 0});
    }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        firing.WhenEnds([this] { ReturnCamera(); });
        FitBeam(it);
        co_await UnfoldAsync(it, firing);
        co_await Delay(ShowDelay, Clock::Game, firing);

        OpenFire();
        co_await AllOf(HoldAsync(firing), FireMissileAsync(it, firing), FireCenterMissileAsync(it, firing));
        CeaseFire();

        co_await Delay(HideDelay, Clock::Game, firing);
        co_await MainAnimator->PlayAsync("Hide", firing);
    }
    void ReleaseFire(const SkillContext& it) override {
        for (SkillLauncher* launcher : it.Owner->Launchers())
            if (auto* grade4 = dynamic_cast<RezuzedorGrade4Launcher*>(launcher)) grade4->ReleaseFire();
    }

    Task<> UnfoldAsync(SkillContext it, Scope& firing) {
        Scope stop(firing);
        co_await CutInAsync(it, stop);
        co_await MainAnimator->PlayAsync("PreShow", stop);
    }

    void OpenFire() {
        TintSideGuns(Hot, FireDuration);
        MainAnimator->Play("SideFire");
        for (const auto& bullets : BulletParticles) bullets->Play();
    }
    void CeaseFire() {
        for (const auto& bullets : BulletParticles) bullets->StopEmitting();
        MainAnimator->Play("SideDefault");
        MainAnimator->Play("CenterDefault");
        TintSideGuns(Cold, CoolingTime);
    }
    void TintSideGuns(Color tint, float seconds) {
        Scope& scope = _tints.Renew(Life());
        for (const auto& gun : SideGuns)
            TweenTo(FieldOf(*gun, &SpriteRenderer::Tint), tint, seconds).Play(Clock::Game, scope);
    }

    // The guns run for their whole time, however few shots they have.
    Task<> HoldAsync(Scope& firing) {
        const double end = FrameLoop::Current().Now(Clock::Real) + FireDuration;
        co_await Until([this, end] { return IsStopLauncher() || HasCome(end, Clock::Real); }, firing);
    }

    Task<> FireMissileAsync(SkillContext it, Scope& firing) {
        for (int32_t shot = 0; shot < FireCount && !IsStopLauncher(); shot++) {
            const Vec2 point = it.Owner->PositionCenter() + (RandomOffset(Scatter) + Vec2{0, Scatter});
            FireUnit.ManualFire(it, MissileUnit, Shot::On(point));
            co_await Delay(FireDuration / float(FireCount), Clock::Game, firing);
        }
    }

    // A shot leaves as its clip ends.
    Task<> FireCenterMissileAsync(SkillContext it, Scope& firing) {
        if (IsStopLauncher()) co_return;
        const FrameLoop& frames = FrameLoop::Current();
        const float shotDelay = FireDuration / float(FireCount2 + 1);
        co_await Delay(shotDelay, Clock::Game, firing);
        for (int32_t shot = 0; shot < FireCount2 && !IsStopLauncher(); shot++) {
            const double next = frames.Now(Clock::Game) + shotDelay;
            co_await MainAnimator->PlayAsync("CenterFire", firing);
            const Vec2 point = Muzzle() - Vec2{0, CenterShoot->Size.Y};
            FireUnit2.ManualFire(it, MissileUnit2, Shot::On(point));
            if (const double rest = next - frames.Now(Clock::Game); rest > 0)
                co_await Delay(rest, Clock::Game, firing);
        }
    }

    ScopeSlot _tints;
};

// --- As he comes in ---

// One missile with the skill's effects, and for each of those selected a second with its first extra effect.
template <std::derived_from<EventLauncher> Shape>
class RezuzedorEntranceLauncher : public Shape {
public:
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;
    SkillLauncherFireUnit_Position FireUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit2;
    FIELDS_OF(Shape, MissileUnit, FireUnit, MissileUnit2, SelectTargetUnit, FireUnit2)

private:
    void Fire(const SkillContext& it, const BattleEvent&) final {
        FireUnit.Fire(it, MissileUnit);
        FireUnit2.ManualFire(it, MissileUnit2, SelectTargetUnit.GetTargets(it), OnApplyTargetHookingEvent);
    }
    static void OnApplyTargetHookingEvent(const SkillContext& it, MissileBase*,
                                          std::span<const BattleTarget> hit) {
        ApplyFirstExtraEffect(it, hit);
    }
};

// He offers himself when the main hero is hurt.
class RezuzedorOnField2Launcher final : public RezuzedorEntranceLauncher<QteLauncher> {
public:
    float QTETriggerValue = 1;  // at this share of the main hero's health, or less
    FIELDS_OF(RezuzedorEntranceLauncher, QTETriggerValue)

private:
    bool IsValidQTE(const SkillContext& it) override {
        const BattleHeroInfo* leader = it.Battle->HeroInfo.Value();
        if (!leader || leader->IsDisposed() || leader->MaxHp.Value() <= 0) return false;
        return (Decimal(leader->Hp.Value()) / Decimal(leader->MaxHp.Value())).ToFloat() <= QTETriggerValue;
    }
};

}  // namespace

void AddRezuzedorLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        InWorld<RezuzedorSpecialLauncher>("RezuzedorSpecialLauncher"),
        OnBody<RezuzedorGrade3Launcher>("RezuzedorGrade3Launcher"),
        OnBody<RezuzedorGrade4Launcher>("RezuzedorGrade4Launcher"),
        OnBody<RezuzedorGrade5Launcher>("RezuzedorGrade5Launcher"),
        OnBody<RezuzedorEntranceLauncher<EventLauncher>>("RezuzedorOnFieldLauncher"),
        OnBody<RezuzedorOnField2Launcher>("RezuzedorOnField2Launcher"),
    };
    AddLauncherKinds(kinds);
}
