#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"

// The label of a draw's reveal.
class WUIGachaResult final : public Component {
public:
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)

    void Setup(const IRewardInfo& reward) { ItemSlotCell->Setup(reward); }
};

// The reveal of a draw: an intro, then one showing for each reward. It stays until its screen destroys it.
class FxGachaPlayer final : public Component {
public:
    Ref<Animator> MainAnimator;
    Ref<WUIGachaResult> GachaResultWorldUI;
    Ref<ParticlePlayer> ParticleDust;
    FIELDS(MainAnimator, GachaResultWorldUI, ParticleDust)

    void Setup();
    Task<> Play(Scope& scope);
    void SetupRewardInfo(const IRewardInfo& reward);

    // A hero, or a hero's own weapon.
    static bool IsSpecial(const IRewardInfo& reward);

private:
    TweenSlot _shake;
};
