#include "engine/animation/Animator.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"
#include "game/battle/upkeep/states/BlockDamageMainHeroOneShotUpkeepEffect.h"
#include "game/core/CRandom.h"

// The teachers whose prop shows what their skill is doing: a metronome, a die and a parasol.
namespace {

// The first that this skill has left on the unit.
template <std::derived_from<UpkeepEffect> Effect>
Effect* EffectOfSkill(const BattleUnitInfo* unit, const SkillData* skill) {
    if (!unit) return nullptr;
    for (UpkeepEffect* effect : unit->UpkeepEffects())
        if (auto* found = dynamic_cast<Effect*>(effect); found && effect->Context.Skill == skill) return found;
    return nullptr;
}

class PropLauncher : public TimedLauncher {
public:
    Ref<Animator> MainAnimator;
    std::string IdleAnmName, FireAnmName;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(TimedLauncher, MainAnimator, IdleAnmName, FireAnmName, FireUnit)

private:
    void Setup(const SkillContext&) override { MainAnimator->Play(IdleAnmName); }
};

// Her cooldown waits for as long as her support is on the main hero.
class TeacherClaoudiaLauncher final : public PropLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(PropLauncher, MissileUnit, SelectTargetUnit)

private:
    eAim Aim(const SkillContext& it) override { return it.Battle->IsReal() ? eAim::Fire : eAim::Wait; }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        MainAnimator->Play(FireAnmName);
        const Volley shots = FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it));
        Ref<UpkeepEffect> support;
        const auto hasArrivedOrMissed = [&] {
            support = EffectOfSkill<UpkeepEffect>(it.Battle->HeroInfo.Value(), it.Skill);
            return support || std::ranges::none_of(shots, [](const auto& shot) { return bool(shot); });
        };
        co_await Until(hasArrivedOrMissed, firing);
        co_await Until([&support] { return !support; }, firing);
        MainAnimator->Play(IdleAnmName);
    }
};

// Throws a die. Her shots bring only the skill's first effect, times its face.
class TeacherDarorirLauncher final : public PropLauncher {
public:
    std::vector<std::string> ActiveAnmNames;  // of the faces, from 1 up
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    FIELDS_OF(PropLauncher, ActiveAnmNames, MissileUnit, SelectTargetUnit)

private:
    static constexpr int32_t Faces = 6;

    eAim Aim(const SkillContext& it) override {
        return it.Battle->IsValidBattleTarget(SelectTargetUnit.GetFirstTarget(it)) ? eAim::Fire : eAim::Wait;
    }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        co_await MainAnimator->PlayAsync(FireAnmName, firing);
        const int32_t index = CRandom.Range(0, Faces);
        if (index < std::ssize(ActiveAnmNames)) MainAnimator->Play(ActiveAnmNames[size_t(index)]);
        FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it), HitTimes(index + 1));
    }

    static MissileBase::Hook HitTimes(int32_t face) {
        return [face](const SkillContext& it, MissileBase*, std::span<const BattleTarget> hit) {
            const auto& effects = it.Skill->Effects;
            const EffectData* first = effects.empty() ? nullptr : it.Battle->Game.Effects.Find(effects.front());
            if (!first) return;
            const EffectData multiplied = EffectData::ToBuildEffectData(*first, Decimal(face));
            for (const BattleTarget& target : hit) it.Battle->ApplySkillEffect(it, target, multiplied);
        };
    }
};

// Holds up a block until it has caught a hit or its time is over, and shows which it was.
class TeacherLaviolaLauncher final : public PropLauncher {
public:
    std::string ActiveAnmName;  // it has caught one; this leads back to rest by itself
    FIELDS_OF(PropLauncher, ActiveAnmName)

private:
    using Block = BlockDamageMainHeroOneShotUpkeepEffect;

    eAim Aim(const SkillContext& it) override { return it.Battle->IsReal() ? eAim::Fire : eAim::Wait; }

    Task<> FireAsync(SkillContext it, Scope& firing) override {
        FireUnit.ManualFire(it, {it.Owner});
        Block* block = EffectOfSkill<Block>(it.Owner, it.Skill);
        if (!block) co_return;

        MainAnimator->Play(FireAnmName);
        const auto hasCaught = std::make_shared<std::optional<bool>>();  // the block may outlive this firing
        block->Life().WhenEnds([hasCaught, block] { *hasCaught = block->IsApplyEffect; });
        co_await Until([&hasCaught] { return hasCaught->has_value(); }, firing);
        if (hasCaught->value())
            co_await MainAnimator->PlayAsync(ActiveAnmName, firing);
        else
            MainAnimator->Play(IdleAnmName);
    }
};

}  // namespace

void AddPropLauncherKinds() {
    static constexpr LauncherKind kinds[] = {
        OnBody<TeacherClaoudiaLauncher>("TeacherClaoudiaLauncher"),
        OnBody<TeacherDarorirLauncher>("TeacherDarorirLauncher"),
        OnBody<TeacherLaviolaLauncher>("TeacherLaviolaLauncher"),
    };
    AddLauncherKinds(kinds);
}
