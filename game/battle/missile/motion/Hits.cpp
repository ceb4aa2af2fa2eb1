/*
 * Turns what the missile hears and touches into effects and sounds. Answers to events share one
 * subscription that compares the name and then calls the Process of the part, while touches go
 * straight to their own handler. The handlers point to the part and the missile and stay
 * subscribed for the missile's life, so the part has to last that long.
 */
#include "game/battle/missile/motion/Hits.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/missile/motion/Shows.h"

void EventAnswer::Listen(MissileBase& missile) const {
    const auto hear = [this, &missile](const std::string& event) {
        if (event == EventName) Process(missile);
    };
    missile.WhenEvent.Subscribe(hear, missile.Life());
}

void AreaHit::Process(MissileBase& missile) const {
    const SkillContext& it = missile.Context;
    const Collider* area = MainCollider ? MainCollider.Get() : missile.Get<Collider>();
    if (!area || (IsCheckOwnerValidState && it.Owner->IsDisposed())) return;
    const TargetList targets = TargetList::Of(it.Battle->GetTargetsInside(*it.Owner, *area));
    // The hook is asked before the list is tested, so it gets an empty one too. If it takes the
    // targets over, nothing below happens, not even the release of a one-shot missile.
    if (missile.HandToHook(targets) || targets.empty()) return;

    // The launcher hears of the targets before the effects are applied to them.
    if (IsPublishLauncherMissileEventOnApply && !PublishLauncherMissileEventName.empty())
        missile.TellLauncher(PublishLauncherMissileEventName, targets);
    // All targets get the base effects before the first of them gets the extra ones.
    if (IsApplySkillBaseEffect)
        for (const BattleTarget& target : targets) it.Battle->ApplySkillEffects(it, target);
    if (IsApplySkillExtraEffect)
        for (const BattleTarget& target : targets) it.Battle->ApplyExtraEffects(it, target);
    if (IsOneShot) missile.Release();
}

void TargetHit::Process(MissileBase& missile) const {
    const SkillContext& it = missile.Context;
    // The single target is handed over as a list of one, the form that the hook takes. With a
    // disposed owner the hook is not even asked.
    if (it.Owner->IsDisposed() || missile.HandToHook({&missile.Target, 1})) return;
    if (IsApplyExtraEffect)
        it.Battle->ApplyExtraEffects(it, missile.Target);
    else
        it.Battle->ApplySkillEffects(it, missile.Target);
}

void EventSound::Process(MissileBase& missile) const {
    PlayLimitedSfx(missile.Context, SFXAddress, LimitPlayCount);
}

void TouchHit::Listen(MissileBase& missile) const {
    missile.WhenTouches.Subscribe([this, &missile](BattleUnitInfo* unit) { Hit(missile, unit); }, missile.Life());
}

void TouchHit::Hit(MissileBase& missile, BattleUnitInfo* unit) const {
    const SkillContext& it = missile.Context;
    // The extra target keeps the unit, but has the missile's position at the touch as its place.
    const BattleTarget extra = IsExtraTargetPositionInfo ? BattleTarget::At(missile.Position(), unit) : unit;
    if (IsApplySkillBaseEffect) it.Battle->ApplySkillEffects(it, unit);
    if (IsApplySkillExtraEffect) it.Battle->ApplyExtraEffects(it, extra);
    if (IsOneShot) missile.Release();
}
