#pragma once

#include "engine/scene/TemplateAssets.h"
#include "game/battle/core/bases/MissileBase.h"

// How a missile is placed. Normal: at the start. Side2: there, and mirrored for a shot to the left.
// Side2Direction: at the target, turned and never upside down. Direction: at the start, turned to the target.
ENUM(eMissileSetType, int32_t, Normal = 0, Side2, Side2Direction, Direction)
ENUM(eMissileStartPositionType, int32_t, Target = 0, Owner)

struct Shot {
    BattleTarget At;
    Vec2 From;
    MissileBase::Hook Hook;                  // takes the hits over
    std::optional<eMissileSetType> SetType;  // in place of the source's
    std::optional<bool> IsLeft;  // for Side2; left out: whether the target's centre is left of the start
    bool IsPlaySfx = true;

    static Shot On(Vec2 point) { return {.At = BattleTarget::At(point), .From = point}; }  // it begins there
};

// The missiles of one call; a shot that was skipped has none.
using Volley = std::vector<Ref<MissileBase>>;
// Until none of them is under way any more: at once when nothing was fired.
Task<> UntilOverAsync(Volley volley, Scope& scope);

// Sets a missile out at its owner's feet that, whenever it would hit, opens instead. Until it has, or is gone
// without.
Task<> ThrowBagAsync(Ref<MissileBase> bag, std::function<void(const SkillContext& it)> open, Scope& scope);

// Where the missiles of a launcher come from. With neither template there are none.
class SkillLauncherMissileUnit {
public:
    std::shared_ptr<const Template> MissileAddress;  // of which only so many are under way, of all who fire it
    int32_t MissileAddressCount = 1;
    std::shared_ptr<const Template> MissileTemplate;  // or without a limit
    eMissileSetType MissileSetType = eMissileSetType::Normal;
    eMissileStartPositionType MissileStartPositionType = eMissileStartPositionType::Target;  // launchers read it
    FIELDS(MissileAddress, MissileAddressCount, MissileTemplate, MissileSetType, MissileStartPositionType)

    bool HasMissiles() const { return MissileAddress || MissileTemplate; }
    // Empty when there is no target or no missile to be had, or when it is over already.
    Ref<MissileBase> Fire(const SkillContext& it, const Shot& shot) const;
    // Without missiles the target is hit at once.
    Ref<MissileBase> FireOrApply(const SkillContext& it, const Shot& shot) const;
    // Set up, for who places it by itself.
    MissileBase* TryGetMissile(const SkillContext& it, const BattleTarget& target) const;

private:
    mutable bool _isPrepared = false;
};
