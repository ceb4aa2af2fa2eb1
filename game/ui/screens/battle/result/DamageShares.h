#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/heroes/FigureSlot.h"

class BattleHeroInfo;
class CommonBattleController;

// What one hero has done of all, in whole percent.
struct DamageShare {
    const BattleHeroInfo* Owner = nullptr;
    int32_t DamagePercent = 0, KillPercent = 0;
};

// What the party has done so far, for the pause and the result.
struct DamageShares {
    explicit DamageShares(const CommonBattleController& battle);
    int64_t TotalDamage = 0, TotalKillCount = 0;
    Rows<DamageShare> Heroes;
};

// They add up to 100: the first who has any gets what rounding leaves over. All 0 when there is nothing.
std::vector<int32_t> PercentsOf(std::span<const int64_t> amounts);

struct UIBattlePauseDamageSlotCell final : SlotCell<DamageShare> {
    Ref<FigureSlot> Figure;
    Ref<UIImage> ImageDotIllust, ImageSubIllust, SliderDamage, SliderKillCount;
    Ref<UIText> TextName, TextSliderDamage, TextSliderKillCount;
    FIELDS(Figure, ImageDotIllust, ImageSubIllust, SliderDamage, SliderKillCount, TextName, TextSliderDamage,
           TextSliderKillCount)
    void Show(DamageShare& row) override;
};

// The template "DamageShares" is one.
struct UIDamageShares final : Component {
    Ref<UIText> TextTotalDamage, TextTotalKill;
    Ref<SceneObject> ContainerDamages;
    FIELDS(TextTotalDamage, TextTotalKill, ContainerDamages)
    void Setup(DamageShares& shares, Scope& scope);
};
