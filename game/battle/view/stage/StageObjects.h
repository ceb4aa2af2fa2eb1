#pragma once

#include "engine/base/Frame.h"
#include "engine/physics/Collider.h"
#include "game/battle/view/stage/StageView.h"

class BattleUnitInfo;
class SpriteRenderer;

// Small things that a stage's template may carry.

// Four walls of size 1 x 1, which it keeps just outside of what the camera sees.
class ScreenSideFitter final : public Component {
public:
    Ref<SceneObject> Left, Right, Top, Bottom;
    FIELDS(Left, Right, Top, Bottom)

    void SetFitter(const Rect& seen);

protected:
    void WhenStarted() override;
};

// An area that tells its stage each time that a hero or a teacher enters it.
class StageTrigger : public Component, public IContactListener {
public:
    Ref<StageView> MainView;
    FIELDS(MainView)

private:
    virtual StageEvent EventOf(BattleHeroInfo& hero) const = 0;
    void WhenContact(const Contact& contact) final;
};

class StageColliderTrigger final : public StageTrigger {
    StageEvent EventOf(BattleHeroInfo& hero) const override { return StageColliderTriggerInfo{&hero}; }
};

class StageTalkTrigger final : public StageTrigger {
public:
    int32_t TalkGroup = 0;
    FIELDS_OF(StageTrigger, TalkGroup)

private:
    StageEvent EventOf(BattleHeroInfo&) const override { return StageTalkInfo{TalkGroup}; }
};

class StageTeleportTrigger final : public StageTrigger {
public:
    Ref<SceneObject> Target;
    FIELDS_OF(StageTrigger, Target)

private:
    StageEvent EventOf(BattleHeroInfo& hero) const override { return TelePortInfo{&hero, Target->Position()}; }
};

// An arrow at a unit's feet that shows the way, until it is switched off: two chevrons, half a run apart.
class StageLookAt final : public Component {
public:
    Ref<SpriteRenderer> SR1, SR2;
    Ref<SceneObject> Target;
    FIELDS(SR1, SR2, Target)

    void Setup(const BattleUnitInfo& unit) { Setup(unit, *Target); }
    void Setup(const BattleUnitInfo& unit, SceneObject& target);
    void Play();  // from the beginning, on real time

protected:
    void WhenEnabled() override { Play(); }
    void WhenDisabled() override;

private:
    ScopeSlot _following, _playing;
};

// Scales its sprite, once, to the height of what the camera sees.
class FitSpriteToScreen final : public Component {
protected:
    void WhenStarted() override;
};
