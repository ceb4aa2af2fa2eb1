#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/reactions/LauncherExpressOption.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// The second bow that floats beside Davudu: as a launcher of its own, and as a part of a tree.
namespace {

// Between the firings of its launcher.
void FaceWithOwner(SkillLauncher& launcher, SceneObject& bow) {
    const auto face = [&launcher, &bow] {
        if (!launcher.IsLaunching()) bow.SetMirrored(launcher.Context.Owner->IsLeftDirection);
    };
    EachFrame(Phase::Update, face, launcher.Life());
}

// Looks where its owner does until it has a target. Each event of its clip is a volley, and all of one clip go the
// same way.
class DavuduPhantomBowLauncher final : public TimedLauncher {
public:
    Ref<Animator> MainAnimator;
    Ref<SceneObject> FirePosition;
    std::string AnimationName = "Attack";
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(TimedLauncher, MainAnimator, FirePosition, AnimationName, MissileUnit, SelectTargetUnit, FireCount,
              FireUnit)
    bool NeedsItsParts() const override { return true; }

private:
    void Setup(const SkillContext& it) override {
        MainAnimator->Object().SetActive(it.Battle->IsReal());
        FaceWithOwner(*this, MainAnimator->Object());
    }
    eAim Aim(const SkillContext& it) override { return AimAt(SelectTargetUnit.GetFirstTarget(it)); }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        const Vec2 aim = AimedAt().PositionCenter();
        MainAnimator->Object().SetMirrored(aim.X < FirePosition->Position().X);
        const Vec2 way = (aim - FirePosition->Position().XY()).Normalized();
        const auto shoot = [&](const std::string&) {
            FireUnit.ManualFire(it, MissileUnit,
                                {.From = FirePosition->Position().XY(), .Direction = way, .Count = FireCount});
        };
        co_await MainAnimator->PlayAsync({.Clip = AnimationName, .Hear = shoot}, firing);
    }
};

// Looks where its owner does, and at the first target while it draws. The shots are the tree's.
class DavuduPhantomBowLauncherOption final : public LauncherExpressOption {
public:
    Ref<Animator> MainAnimator;
    Ref<SceneObject> FirePosition;
    std::string AnimationName = "Attack";
    FIELDS(MainAnimator, FirePosition, AnimationName)
    bool NeedsItsParts() const override { return true; }

    Task<bool> FireAsync(TreeRun run) override {
        if (run.Record.Targets.empty()) co_return false;
        const Vec2 aim = run.Record.Targets.front().Target.Position();
        MainAnimator->Object().SetMirrored(aim.X < FirePosition->Position().X);
        MainAnimator->Object().SetActive(true);
        co_return co_await MainAnimator->PlayAsync(AnimationName, run.Tree.Life()) != eClipEnd::Missing;
    }

private:
    void Setup(LauncherExpress& tree) override {
        Object().SetActive(true);
        FaceWithOwner(tree, MainAnimator->Object());
    }
};

}  // namespace

void AddPhantomBowKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<DavuduPhantomBowLauncherOption>("DavuduPhantomBowLauncherOption")};
    AddComponentKinds(kinds);
    static constexpr LauncherKind launchers[] = {OnBody<DavuduPhantomBowLauncher>("DavuduPhantomBowLauncher")};
    AddLauncherKinds(launchers);
}
