#pragma once

#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/missile/motion/MissileCheck.h"

// How both kinds of missiles answer their events and contacts.

// Acts each time that the missile tells its event.
struct EventAnswer {
    std::string EventName;
    FIELDS(EventName)
    virtual ~EventAnswer() = default;

    void Check(MissileCheck& check) const { check.Hears(EventName); }
    void Listen(MissileBase& missile) const;
    virtual void Process(MissileBase& missile) const = 0;
};

// Hits all who stand in an area.
struct AreaHit : EventAnswer {
    Ref<Collider> MainCollider;  // left out: the missile's own
    bool IsCheckOwnerValidState = true;
    bool IsOneShot = false;  // the missile ends once it has hit somebody
    bool IsApplySkillBaseEffect = true, IsApplySkillExtraEffect = false;
    bool IsPublishLauncherMissileEventOnApply = false;
    std::string PublishLauncherMissileEventName;
    FIELDS_OF(EventAnswer, MainCollider, IsCheckOwnerValidState, IsOneShot, IsApplySkillBaseEffect,
              IsApplySkillExtraEffect, IsPublishLauncherMissileEventOnApply, PublishLauncherMissileEventName)

    void Process(MissileBase& missile) const override;
};

// Hits the missile's target, wherever that is.
struct TargetHit : EventAnswer {
    bool IsApplyExtraEffect = false;  // in place of the skill's own effects
    FIELDS_OF(EventAnswer, IsApplyExtraEffect)

    void Process(MissileBase& missile) const override;
};

struct EventSound : EventAnswer {
    std::string SFXAddress;
    int32_t LimitPlayCount = -1;  // not while so many of it are heard; below 0 no limit
    FIELDS_OF(EventAnswer, SFXAddress, LimitPlayCount)

    void Process(MissileBase& missile) const override;
};

// Hits whom the missile touches. No hook takes these hits over.
struct TouchHit {
    bool IsApplySkillBaseEffect = true, IsApplySkillExtraEffect = false;
    bool IsExtraTargetPositionInfo = false;  // the extra effects are aimed at the place of the touch
    bool IsOneShot = false;
    FIELDS(IsApplySkillBaseEffect, IsApplySkillExtraEffect, IsExtraTargetPositionInfo, IsOneShot)

    void Listen(MissileBase& missile) const;

private:
    void Hit(MissileBase& missile, BattleUnitInfo* unit) const;
};
