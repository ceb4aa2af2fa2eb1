/*
 * Launchers that let stones go one at a time, with a pause after each. Aim picks the targets and
 * keeps them, and FireAsync works from what was kept. One pair sets a stone on each selected
 * target; the other kind shoots a volley from a container at a fixed point. That container's
 * crystals are shown or hidden each frame by a row that reads the cooldown between volleys and the
 * number already fired during one, and the same row also serves a launcher tree.
 */
#include "engine/base/math/Numbers.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/reactions/LauncherExpressOption.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// Vavi's volleys of stones.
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
        // FireAsync reads this list and does not select again, so enemies who arrive during a
        // volley get no stone from it.
        _targets = TargetUnit.GetTargets(it);
        return _targets.empty() ? eAim::Wait : eAim::Fire;
    }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        WeaponAnmUnit.PlayAnimationIgnoreWeaponStatus(it);
        // A negative count becomes 0 first, as the cast to size_t would turn it into a huge
        // number. Fewer targets mean fewer stones: a count of 4 with two targets gives two.
        _targets.KeepFirst(size_t(std::max(FireCount, 0)));
        for (const BattleTarget& target : _targets) {
            // The stone starts at its target's own centre, not at Vavi.
            FireUnit.ManualFire(it, MissileUnit, {.At = target, .From = target.PositionCenter()});
            co_await Delay(FireDelay, Clock::Game, firing);
        }
    }

    TargetList _targets;
};

struct VaviStoneblowLauncher final : VaviStonespikeLauncher {
    // Only the default differs; a delay given in the data is read after construction and replaces
    // it.
    VaviStoneblowLauncher() { FireDelay = 0.3f; }
};

// Crystals that gather while a launcher cools down, and go one by one while it fires.
struct CrystalRow {
    Ref<SceneObject> Container;  // left out: the launcher's own object
    std::vector<Ref<SceneObject>> Sprites;
    bool IsSyncOwnerContaierDir = false;  // mirrored while she looks left
    int32_t Fired = 0;

    // To be called once, from Setup. The callback keeps references to the row, the launcher and
    // its cooldown, so row and cooldown must live as long as the launcher does.
    void Follow(SkillLauncher& launcher, const SkillLauncherCooltimeUnit& cooldown) {
        if (!Container) Container = launcher.Object();
        Show(0);
        const auto follow = [this, &launcher, &cooldown] {
            // Before the start and after a stop the row keeps its last count, while the mirroring
            // goes on.
            if (launcher.IsStartLauncher() && !launcher.IsStopLauncher()) Show(CountNow(launcher, cooldown));
            if (IsSyncOwnerContaierDir) Container->SetMirrored(launcher.Context.Owner->Direction.X < 0);
        };
        EachFrame(Phase::Update, follow, launcher.Life());
    }

private:
    int32_t CountNow(const SkillLauncher& launcher, const SkillLauncherCooltimeUnit& cooldown) const {
        const auto all = int32_t(Sprites.size());
        // If more were fired than there are sprites this is negative, and Show then hides them
        // all.
        if (launcher.IsLaunching()) return all - Fired;
        const float toGo =
            std::clamp(Ratio(cooldown.TimeLeft(), cooldown.GetPeriodTime(launcher.Context)), 0.f, 1.f);
        // One step more than there are crystals, so that the row is full before the cooldown ends.
        // With five, half the time gives int(6 x 0.5) = 3, five sixths give 5, and the 6 at the
        // very end still shows five.
        return int32_t(float(all + 1) * (1 - toGo));
    }
    void Show(int32_t count) const {
        // With a count of 3 and five sprites, the first three see 3, 2 and 1 and are shown; the
        // others see 0 and -1 and are hidden.
        for (const auto& sprite : Sprites) sprite->SetActive(count-- > 0);
    }
};

// They fly from their container to where the first target stood.
class VaviStoneCristalLauncher final : public StoneLauncher, private CrystalRow {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(StoneLauncher, SelectTargetUnit, Container, Sprites, IsSyncOwnerContaierDir)

private:
    void Setup(const SkillContext&) override { Follow(*this, CoolTimeUnit); }

    eAim Aim(const SkillContext& it) override { return AimAt(SelectTargetUnit.GetFirstTarget(it)); }
    Task<> FireAsync(SkillContext it, Scope& firing) override {
        // A place and not the unit, so the whole volley goes there even if the target moves away
        // or dies.
        const BattleTarget point = BattleTarget::At(AimedAt().PositionCenter());
        for (Fired = 0; Fired < FireCount;) {
            FireUnit.ManualFire(it, MissileUnit, {.At = point, .From = Container->Position().XY()});
            // Raised before the wait, so that the crystal vanishes from the row as its stone
            // leaves. Fired is the row's own field, which CountNow reads while the launcher is
            // launching.
            Fired++;
            co_await Delay(FireDelay, Clock::Game, firing);
        }
    }
};

// The same row for a tree, which does the shooting.
class VaviStoneCristalLauncherOption final : public LauncherExpressOption, private CrystalRow {
public:
    int32_t Count = 0;
    float Delay = 0;  // after each
    FIELDS(Container, Sprites, IsSyncOwnerContaierDir, Count, Delay)

    Task<bool> FireAsync(TreeRun run) override {
        // Nothing is shot here: the loop just keeps Fired in step, so Count and Delay have to
        // match the tree's own volley for crystals to vanish with the shots.
        for (Fired = 0; Fired < Count;) {
            Fired++;
            // The field Delay hides the function of that name, hence the leading colons.
            co_await ::Delay(Delay, Clock::Game, run.Tree.Life());
        }
        co_return true;
    }

private:
    void Setup(LauncherExpress& tree) override {
        Object().SetActive(true);
        Follow(tree, tree.MainCooltime);
    }
};

}  // namespace

void AddStoneLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<VaviStoneblowLauncher>("VaviStoneblowLauncher"),
        OnBody<VaviStonespikeLauncher>("VaviStonespikeLauncher"),
        OnBody<VaviStoneCristalLauncher>("VaviStoneCristalLauncher"),
    };
    AddLauncherKinds(kinds);
    // The option is a component of a launcher tree and no launcher itself, so it goes into a
    // different registry.
    static constexpr ComponentKind options[] = {
        KindOf<VaviStoneCristalLauncherOption>("VaviStoneCristalLauncherOption")};
    AddComponentKinds(options);
}
