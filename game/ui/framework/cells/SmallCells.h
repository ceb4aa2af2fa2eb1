#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/data/ActorTypes.h"
#include "game/ui/framework/widgets/Widgets.h"

struct ActorData;
struct EquipInfo;
struct SkillData;

// Marks that lists of heroes and gear share.

struct UIElementSlotCell final : Component {
    Ref<SceneObject> Fire, Water, Wind, Earth;
    FIELDS(Fire, Water, Wind, Earth)
    void Setup(eActorElement element);
};

struct UIAttackTypeSlotCell final : Component {
    Ref<SceneObject> Physics, Magical;
    FIELDS(Physics, Magical)
    void Setup(eAttackType type);
};

// Stars: full ones first, then as many empty ones as are missing.
struct UIGradeSlotCell final : Component {
    Ref<SceneObject> Fills, Emptys;  // each holds its stars
    FIELDS(Fills, Emptys)
    void Setup(int max, int current);
    void Setup(int max, int current, Color emptyColor, Color fillColor);
    void Setup(const ActorData& hero);  // one for each grade above the first, in the colour of the rarity
};

// The second skill of a hero's own weapon, which wakes with the grade. A tap tells what it does.
class UISpecialWeaponTemplateSlotCell final : public Component {
public:
    Ref<UIState> State;
    Ref<UIImage> ImageSkill;  // these two may be left out
    Ref<UIText> TextSpecialSkillName;
    FIELDS(State, ImageSkill, TextSpecialSkillName)

    void Setup(const EquipInfo* weapon);  // none: hidden
    void OnClickSlotCell();
    std::span<const Operation> Operations() const override;

private:
    const SkillData* _skill = nullptr;
};
