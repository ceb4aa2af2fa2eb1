#pragma once

#include <memory>
#include <string_view>

#include "engine/base/fields/Enum.h"
#include "game/data/ItemInfo.h"

class UIImage;
struct SkillData;
struct TeacherData;

// What a skill is to whoever has it.
ENUM(eSkillType, int32_t, None = 0, ActiveSkill, SpecialSkill, PassiveSkill, PartyPassiveSkill, OnFieldSkill,
     SupportSkill, OlympiadFieldSkill, AbilityTestFieldSkill, PointShopSkill, CombineTeacherSkill,
     WeaponSpecialSkill2, BossSkill)

struct SkillOfKind {
    const SkillData* Data = nullptr;
    eSkillType Type = eSkillType::None;
    std::shared_ptr<const SkillData> Kept = nullptr;  // for one that is no row of a table
};

// Anything that a cell or a tooltip can show: the row that says what it is. Items that stand for something else,
// such as furniture, come along, as that has no name of its own.
struct Thing {
    std::variant<std::monostate, const ItemData*, const EquipData*, const GemData*, const CardData*,
                 const ActorData*, const ActorSkinData*, const ActorPortraitData*, const DormitoryItemData*,
                 const CostumeData*, const TeacherData*, SkillOfKind>
        Row;
    const ItemData* Item = nullptr;

    Thing() = default;
    template <class T>
        requires std::is_constructible_v<decltype(Row), T>
    Thing(T row, const ItemData* item = nullptr) : Row(row),
                                                   Item(item) {}
    explicit Thing(const ItemInfo& item);
    explicit Thing(const IRewardInfo& reward);

    template <class T>
    const T* As() const {
        const auto* row = std::get_if<const T*>(&Row);
        return row ? *row : nullptr;
    }
    bool IsNothing() const { return std::holds_alternative<std::monostate>(Row); }
};

// Where its picture is.
struct Icon {
    std::string_view Atlas, Sprite;
};
Icon IconOf(const Thing& thing);
void ShowIconOf(const Thing& thing, UIImage& image);
// From 1, plain, to 5.
int FrameOf(const Thing& thing);
