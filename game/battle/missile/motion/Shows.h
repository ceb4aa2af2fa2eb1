#pragma once

#include "engine/animation/Animator.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/missile/motion/MissileCheck.h"

// What both kinds of missiles show and tell.

void SwitchAll(std::span<const Ref<Collider>> colliders, bool isOn);
void SwitchAll(std::span<const Ref<SceneObject>> objects, bool isOn);

// Switches the animator's object on and plays a clip, whose events become the missile's. Of several names with
// commas between them it draws one. A loop never ends; a clip that is missing, at once.
Task<> PlayMissileClipAsync(MissileBase& missile, Animator& animator, std::string_view names, bool isLoop,
                            Scope& step);

// Not while so many of it are heard; a limit below 0 is none.
void PlayLimitedSfx(const SkillContext& it, const std::string& address, int32_t limit);

// A beat that goes on for a time, or for a count.
struct EventTimer {
    std::string EventName;
    float DueTime = 0, PeriodTime = 0;
    bool IsControlByCount = false;
    int32_t Count = 0;
    float UpkeepTime = 0;
    FIELDS(EventName, DueTime, PeriodTime, IsControlByCount, Count, UpkeepTime)
    virtual ~EventTimer() = default;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
    void Check(MissileCheck& check) const { check.Tells(EventName); }
    virtual void Publish(MissileBase& missile) const { missile.ProcessEvent(EventName); }
};
