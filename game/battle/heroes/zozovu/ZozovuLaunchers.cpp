#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/shapes/DirectLauncher.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/TimedDirectLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"

// Zozovu's ultimate, and what she does on entering the field, by her grade and after a kill.
namespace {

// Its show fills the view, and frost hangs on the corners. "Freezing" puts the skill's first extra effect on those
// selected, "Attack" is the strike.
class ZozovuSpecialLauncher final : public UltimateLauncher {
public:
    Ref<SceneObject> AnchorTopLeft, AnchorTopRight, AnchorBottomLeft, AnchorBottomRight;
    FIELDS_OF(UltimateLauncher, AnchorTopLeft, AnchorTopRight, AnchorBottomLeft, AnchorBottomRight)

private:
    void Setup(const SkillContext&) override {
        EachFrame(Phase::LateUpdate, [this] { FitView(); }, Life());
    }

    void FitView() {
        MoveToCamera(Context);
        const Rect seen = Context.Battle->Seen();
        const auto hang = [&](const Ref<SceneObject>& anchor, float right, float up) {
            if (anchor) anchor->SetPosition(seen.Center() + Vec2{right * seen.Width, up * seen.Height} / 2);
        };
        hang(AnchorTopLeft, -1, 1);
        hang(AnchorTopRight, 1, 1);
        hang(AnchorBottomLeft, -1, -1);
        hang(AnchorBottomRight, 1, -1);
    }

    void Hear(const SkillContext& it, const std::string& event) override {
        if (event == "Freezing") return ApplyFirstExtraEffect(it, SelectTargetUnit.GetTargets(it));
        if (event == "Attack") return Strike(it);
        UltimateLauncher::Hear(it, event);
    }
};

// --- Skills without missiles: their effects go straight onto those selected ---

// Has no trigger: the on-field skills fire it.
class ZozovuGrade2Launcher final : public DirectLauncher {};

// After each of her kills.
class ZozovuUniqueSupportLauncher final : public DirectLauncher {
public:
    SkillLauncherTriggerKillEnemy TriggerKillEnemy;
    FIELDS_OF(DirectLauncher, TriggerKillEnemy)

private:
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }
    void StartLauncher(const SkillContext& it) override {
        if (it.Owner->AsHero()) TriggerKillEnemy.Start(it, [this] { Fire(); }, Life());
    }
};

// --- As she comes in, by an ordinary change or on her own offer ---

template <std::derived_from<EventLauncher> Shape>
class ZozovuEntranceLauncher final : public Shape {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(Shape, MissileUnit, FireUnit)

private:
    bool Accepts(const SkillContext& it, const BattleEvent&) override { return it.Owner->AsHero(); }
    void Fire(const SkillContext& it, const BattleEvent&) override {
        for (SkillLauncher* launcher : it.Owner->Launchers())
            if (auto* grade2 = dynamic_cast<ZozovuGrade2Launcher*>(launcher)) grade2->Renew();
        FireUnit.Fire(it, MissileUnit);
    }
};

}  // namespace

void AddZozovuLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        InWorld<ZozovuSpecialLauncher>("ZozovuSpecialLauncher"),
        OnBody<ZozovuGrade2Launcher>("ZozovuGrade2Launcher"),
        OnBody<FieldTimedLauncher<true>>("ZozovuGrade3Launcher"),
        OnBody<ZozovuUniqueSupportLauncher>("ZozovuUniqueSupportLauncher"),
        OnBody<ZozovuEntranceLauncher<EventLauncher>>("ZozovuOnfieldLauncher"),
        OnBody<ZozovuEntranceLauncher<QteLauncher>>("ZozovuOnfield2Launcher"),
    };
    AddLauncherKinds(kinds);
}
