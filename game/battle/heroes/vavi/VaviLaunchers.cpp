#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/shapes/QteLauncher.h"
#include "game/battle/launcher/shapes/UltimateLauncher.h"

// Vavi's ultimate and the two bags of cookies.
namespace {

// Played in the middle of the view. "ExtraAttack" puts the skill's first extra effect on those selected, "Attack"
// is the strike, and its shake is a slow, heavy one.
class VaviSpecialLauncher final : public UltimateLauncher {
    Task<> PlayAsync(SkillContext it, Scope& firing) override {
        MoveToCamera(it);
        return UltimateLauncher::PlayAsync(it, firing);
    }
    void Hear(const SkillContext& it, const std::string& event) override {
        if (event == "ExtraAttack") return ApplyFirstExtraEffect(it, SelectTargetUnit.GetTargets(it));
        if (event == "Attack") return Strike(it);
        if (event == "SHAKE") return it.Battle->ShakeCamera(0.3f, 5, 7);
        CutInLauncher::Hear(it, event);
    }
};

// Throws a bag, one at a time. Where that would hit, cookies leave the owner's point "CookieBag" instead, each for
// whoever is the first target by then.
template <std::derived_from<EventLauncher> Shape>
class BagLauncher : public Shape {
public:
    SkillLauncherMissileUnit MissileUnit, MissileUnit2;  // the bag, and the cookies
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Position FireUnit;
    FIELDS_OF(Shape, MissileUnit, MissileUnit2, SelectTargetUnit, FireCount, FireUnit)

private:
    void OnTrigger(const SkillContext& it, const BattleEvent&) final {
        if (MissileBase* bag = MissileUnit.TryGetMissile(it, {})) this->Life().Start(ThrowAsync(*bag));
    }

    // The launch is over when the bag has opened, or is gone without.
    Task<> ThrowAsync(Ref<MissileBase> bag) {
        const Guard launch = this->BeginLaunch();
        co_await ThrowBagAsync(bag, [this](const SkillContext& it) { ThrowCookies(it); }, this->Life());
    }

    void ThrowCookies(const SkillContext& it) {
        const Vec2 from = it.Owner->GetExtraPosition("CookieBag");
        for (int32_t i = 0; i < FireCount; i++)
            if (const BattleTarget target = SelectTargetUnit.GetFirstTarget(it))
                FireUnit.ManualFire(it, MissileUnit2, {.At = target, .From = from, .IsPlaySfx = i == 0});
    }
};

// Vavi offers to take over from Zozovu, and from nobody else.
class CoockieBag2Launcher final : public BagLauncher<QteLauncher> {
    static constexpr int32_t ZozovuGroup = 10001;

    bool IsValidQTE(const SkillContext& it) override {
        const BattleHeroInfo* leader = it.Battle->HeroInfo.Value();
        return leader && !leader->IsDisposed() && leader->Data->Group == ZozovuGroup;
    }
};

}  // namespace

void AddVaviLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        InWorld<VaviSpecialLauncher>("VaviSpecialLauncher"),
        OnBody<BagLauncher<EventLauncher>>("CoockieBagLauncher"),
        OnBody<CoockieBag2Launcher>("CoockieBag2Launcher"),
    };
    AddLauncherKinds(kinds);
}
