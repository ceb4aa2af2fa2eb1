#pragma once

#include "game/battle/core/bases/UpkeepEffect.h"

// Cancels the first hit on any hero that is at least the first factor of that hero's maximum HP, and ends.
class BlockDamageMainHeroOneShotUpkeepEffect final : public UpkeepEffect {
public:
    // Whether it has blocked. Its launcher reads this as the effect's Life ends.
    bool IsApplyEffect = false;

private:
    void WhenApplied(const SkillContext& it, Scope& application) override;
};
