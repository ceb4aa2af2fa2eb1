#pragma once

#include "engine/base/Frame.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/core/SkillContext.h"

class BattleTarget;
class MissileBase;

// Runs one skill of one unit, on an active object of its own. It is set up when it is attached, started when its
// unit enters play (an enemy's never is: its mind uses it), paused during shows, and destroyed with its unit or
// when the skill is detached.
class SkillLauncher : public Component {
public:
    FIELDS()

    SkillContext Context;

    // --- What the battle calls ---
    void Attach(BattleUnitInfo& owner, const SkillData& skill);
    void Start();  // only the first call counts
    void SetPaused(bool isPaused);
    // A higher level of the same skill takes the place of the old one, also among its owner's launchers.
    void SetSkillData(const SkillData& skill);

    bool IsStartLauncher() const { return _isStarted; }
    bool IsStopLauncher() const { return _isPaused; }
    bool IsLaunching() const { return _launches > 0; }
    bool IsIdle() const { return !IsLaunching() && !_isPaused; }  // as triggers want it
    // Marks one firing, and tells the battle of an attack skill or an on-field skill.
    Guard BeginLaunch();

    // --- What others ask; a launcher answers what it has ---
    virtual std::optional<float> Cooldown() const { return {}; }  // from 0, just fired, to 1, ready
    virtual bool IsCooledDown() const { return false; }           // also of a cooldown that is not shown
    virtual std::optional<float> Gauge() const { return {}; }     // from 0 to 1, shown at its unit's HP bar
    virtual void CorrectCooltime(float /*seconds*/) {}            // below 0 it is ready sooner
    virtual bool IsUsableSpecialSkill() const { return false; }
    virtual bool IsUsable() const { return true; }  // whether an effect of its skill may act now
    // For an AI, which fires it by itself and waits for the end.
    virtual bool IsManualUsable() const { return false; }
    virtual Task<bool> ManualUseAsync(Scope&) { co_return false; }
    // What one of its missiles has to tell, with those whom it has just hit.
    virtual void ProcessEvent(const std::string& name, MissileBase& missile,
                              std::span<const BattleTarget> targets);

protected:
    // When it goes, so do the effects of its skill's group on its owner. Called in Setup.
    void RemoveUpkeepEffectsAtEnd();

    virtual void Setup(const SkillContext&) {}
    virtual void StartLauncher(const SkillContext&) {}
    virtual void PauseLauncher(const SkillContext&) {}
    virtual void RestartLauncher(const SkillContext&) {}

private:
    bool Surround(DrawPass& pass) final;
    void TellLaunch() const;

    int _launches = 0;
    bool _isStarted = false;
    bool _isPaused = false;
};
