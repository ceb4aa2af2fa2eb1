#pragma once

#include "game/battle/launcher/shapes/DirectLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"

// Renews its effects when the leader's health changes and is low, once a period. A new leader's counts as a
// change.
class LowHealthLauncher : public WithCooldown<DirectLauncher> {
public:
    float HpRate = 0;  // at this share or less
    FIELDS_OF(WithCooldown, HpRate)

protected:
    virtual bool LooksAfter(const BattleHeroInfo& leader) const = 0;

private:
    void Setup(const SkillContext& it) final;
    void Check(const BattleHeroInfo& leader);

    ScopeSlot _watch;
};
