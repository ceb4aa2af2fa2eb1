#include "game/battle/core/CommonBattleController.h"
#include "game/battle/missile/nodes/MissileExpressV2.h"
#include "game/core/SoundController.h"

namespace {

// Acts each time that the missile tells its event.
struct EventReaction : MissileReaction {
    std::string EventName;
    FIELDS_OF(MissileReaction, EventName)

    void Listen(MissileBase& missile) final {
        const auto hear = [this, &missile](const std::string& event) {
            if (event == EventName) Process(missile);
        };
        missile.WhenEvent.Subscribe(hear, missile.Life());
    }
    virtual void Process(MissileBase& missile) = 0;
};

// Hits all who stand in an area.
struct MREventApplyByCollider final : EventReaction {
    Ref<Collider> MainCollider;  // left out: the missile's own
    bool IsCheckOwnerValidState = true;
    bool IsOneShot = false;  // the missile ends once it has hit somebody
    bool IsApplySkillBaseEffect = true, IsApplySkillExtraEffect = false;
    bool IsPublishLauncherMissileEventOnApply = false;
    std::string PublishLauncherMissileEventName;
    FIELDS_OF(EventReaction, MainCollider, IsCheckOwnerValidState, IsOneShot, IsApplySkillBaseEffect,
              IsApplySkillExtraEffect, IsPublishLauncherMissileEventOnApply, PublishLauncherMissileEventName)

    void Process(MissileBase& missile) override {
        const SkillContext& it = missile.Context;
        const Collider* area = MainCollider ? MainCollider.Get() : missile.Get<Collider>();
        if (!area || (IsCheckOwnerValidState && it.Owner->IsDisposed())) return;
        const TargetList targets = TargetList::Of(it.Battle->GetTargetsInside(*it.Owner, *area));
        if (missile.HandToHook(targets) || targets.empty()) return;

        if (IsPublishLauncherMissileEventOnApply && !PublishLauncherMissileEventName.empty())
            missile.TellLauncher(PublishLauncherMissileEventName, targets);
        if (IsApplySkillBaseEffect)
            for (const BattleTarget& target : targets) it.Battle->ApplySkillEffects(it, target);
        if (IsApplySkillExtraEffect)
            for (const BattleTarget& target : targets) it.Battle->ApplyExtraEffects(it, target);
        if (IsOneShot) missile.Release();
    }
};

// Hits whom the missile touches. No hook takes these hits over.
struct MEEventApplyByTriggerEnter final : MissileReaction {
    bool IsApplySkillBaseEffect = true, IsApplySkillExtraEffect = false;
    bool IsExtraTargetPositionInfo = false;  // the extra effects are aimed at the place of the touch
    bool IsOneShot = false;
    FIELDS_OF(MissileReaction, IsApplySkillBaseEffect, IsApplySkillExtraEffect, IsExtraTargetPositionInfo,
              IsOneShot)

    void Listen(MissileBase& missile) override {
        missile.WhenTouches.Subscribe([this, &missile](BattleUnitInfo* unit) { Hit(missile, unit); },
                                      missile.Life());
    }
    void Hit(MissileBase& missile, BattleUnitInfo* unit) const {
        const SkillContext& it = missile.Context;
        const BattleTarget extra = IsExtraTargetPositionInfo ? BattleTarget::At(missile.Position(), unit) : unit;
        if (IsApplySkillBaseEffect) it.Battle->ApplySkillEffects(it, unit);
        if (IsApplySkillExtraEffect) it.Battle->ApplyExtraEffects(it, extra);
        if (IsOneShot) missile.Release();
    }
};

// Hits the missile's target, wherever that is.
struct MREventApply2MissileTarget final : EventReaction {
    bool IsApplyExtraEffect = false;  // in place of the skill's own effects
    FIELDS_OF(EventReaction, IsApplyExtraEffect)

    void Process(MissileBase& missile) override {
        const SkillContext& it = missile.Context;
        if (it.Owner->IsDisposed() || missile.HandToHook({&missile.Target, 1})) return;
        if (IsApplyExtraEffect)
            it.Battle->ApplyExtraEffects(it, missile.Target);
        else
            it.Battle->ApplySkillEffects(it, missile.Target);
    }
};

struct MRPlaySFX final : EventReaction {
    std::string SFXAddress;
    int32_t LimitPlayCount = -1;  // not while so many of it are heard; below 0 no limit
    FIELDS_OF(EventReaction, SFXAddress, LimitPlayCount)

    void Process(MissileBase& missile) override {
        SoundController& sound = missile.Context.Battle->Game.Sound;
        if (LimitPlayCount < 0 || sound.GetPlayingSfxCount(SFXAddress) < LimitPlayCount) sound.PlaySfx(SFXAddress);
    }
};

struct MRShakeCamera final : EventReaction {
    float UpkeepTime = 0, Amplitude = 0, Frequency = 0;
    FIELDS_OF(EventReaction, UpkeepTime, Amplitude, Frequency)

    void Process(MissileBase& missile) override {
        missile.Context.Battle->ShakeCamera(UpkeepTime, Amplitude, Frequency);
    }
};

}  // namespace

NameTable<MissileReaction>& MissileReaction::Kinds() {
    static NameTable<MissileReaction> kinds{
        Entry<MREventApplyByCollider, MissileReaction>("MREventApplyByCollider"),
        Entry<MEEventApplyByTriggerEnter, MissileReaction>("MEEventApplyByTriggerEnter"),
        Entry<MREventApply2MissileTarget, MissileReaction>("MREventApply2MissileTarget"),
        Entry<MRPlaySFX, MissileReaction>("MRPlaySFX"),
        Entry<MRShakeCamera, MissileReaction>("MRShakeCamera"),
    };
    return kinds;
}
