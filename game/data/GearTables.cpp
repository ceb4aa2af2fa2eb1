/*
 * Gives grades, card types and gem colours their text keys and colours, and picks the skill with
 * which a gem works in a weapon. The arrays are indexed by enum value, so their order must follow
 * the enums in the header.
 */
#include "game/data/GearTables.h"

#include "game/data/base/EntryOf.h"

std::string GetTextKey(eEquipGrade grade) {
    // Checked first, so that a number outside the enum gives no key; Rare gives
    // "UI_EquipView_EquipGrade_Rare".
    return EnumOf<eEquipGrade>().Find(int64_t(grade)) ? "UI_EquipView_EquipGrade_" + EnumName(grade) : "";
}

std::string GetTextKey(eCardType type) {
    // The last key is spelled as the texts spell it.
    const char* const keys[] = {"",
                                "UI_EquipView_CardType_Boss",
                                "UI_EquipView_CardType_Elite",
                                "UI_EquipView_CardType_Normal",
                                "UI_EquipView_CardType_Teacher",
                                "UI_EquipView_CardType_Studen"};
    return EntryOf(keys, type, "");
}

Color GetColor(eEquipGrade grade) {
    const Color colors[] = {Color::Hex(0xcdcad4), Color::Hex(0xbed69f), Color::Hex(0xf8ca93),
                            Color::Hex(0xd0b3f9), Color::Hex(0xff70a6), Color::Hex(0xbba486)};
    return EntryOf(colors, grade);
}

Color GetColor(eGemColor color) {
    const Color colors[] = {Color::Hex(0xe07398), Color::Hex(0xa18dd6), Color::Hex(0xffbf6d), Color::Hex(0x84b0b6),
                            Color::Hex(0x6e9fc7)};
    return EntryOf(colors, color);
}

Color GetTextColor(eGemColor color) {
    // These two have darker shades for text; the others share the gem's colour.
    if (color == eGemColor::Yellow) return Color::Hex(0xee9223);
    if (color == eGemColor::Green) return Color::Hex(0x5b9599);
    return GetColor(color);
}

GemData GemData::In(const EquipData* weapon) const {
    GemData row = *this;
    // A SkillGroup2 of 0 means that there is no second skill, whatever the weapon.
    if (SkillGroup2 == 0 || !weapon || weapon->Group != WeaponGroup) return row;
    // Skill and growth factors must change together, since ExplainGetter reads them from these
    // fields. The table's row stays as it is.
    row.SkillGroup = SkillGroup2;
    row.EffectLevelFactor = Effect2LevelFactor;
    row.EffectLevelFactor2 = Effect2LevelFactor2;
    return row;
}
