/*
 * Turns table rows into the sentences that the player reads. A row is resolved to an effect
 * through the effect and skill tables, EffectData::ToBuildEffectData grows that effect where a
 * level is asked for, and Fill writes its numbers over the marks in a copy of the text. GetDiff
 * runs Fill twice on one text, with a different mark for each level. The static methods need no
 * effects and go straight to the text table.
 */
#include "game/data/ExplainGetter.h"

#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/EffectTable.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"

namespace {

// The second is returned only for a gem whose SkillGroup is no key of the skill table.
constexpr auto Error = "ERROR", GemWithoutSkill = "Error";

// Fills every place that begins with "{", the mark and the number of the effect.
void Fill(std::string& text, std::string_view mark, size_t number, const EffectData& effect,
          std::string_view plainPattern) {
    // The doubled brace gives a single one, so "Effect" and 1 make "{Effect1". "{EffectDiff1" does
    // not begin with that, which lets GetDiff fill both marks in one text.
    const std::string start = Format("{{{0}{1}", mark, number);
    if (!text.contains(start)) return;
    // The closing brace belongs to the name that is searched for. Without it, Factor1 would also
    // hit the front of Factor1F and leave the F behind.
    const auto replace = [&](std::string_view name, const Decimal& value, std::string_view pattern) {
        text = ReplaceText(std::move(text), start + std::string(name) + "}", FormatNumber(value, pattern));
    };
    const Decimal* factors[] = {&effect.EffectFactor, &effect.EffectFactor2, &effect.EffectFactor3};
    for (int i = 0; i < 3; i++) {
        // The percentage is taken from the unrounded factor; from the rounded one, 0.155 would
        // become 16% instead of 15.5%.
        const Decimal value = factors[i]->Round(2), percent = (*factors[i] * 100).Round(2);
        const std::string name = "Factor" + std::to_string(i + 1);
        // Cut drops the decimals after the rounding: 0.155 is first 0.16, then 0. Likewise 15.5
        // percent shows as 15%.
        replace(name, value.Cut(), "0");
        replace(name + "F", value, i == 0 ? plainPattern : "0.##");
        replace(name + "P", percent.Cut(), "0%");
        replace(name + "P:1", percent, "0.#%");
        replace(name + "P:2", percent, "0.##%");
        // A factor of 0.125 is 12.5 percent, halved to 6.25 and shown as 6.3%.
        replace(name + "H", percent / 2, "0.#%");  // of the term for damage taken, where a plain hit counts 2
    }
    replace("UpkeepTime", effect.UpkeepTime, "");
    replace("PeriodTime", effect.PeriodTime, "");
}

// The space before the first factor is part of the texts' layout.
constexpr auto PlainPattern = " 0.##";

// The text key comes separately because classes and courses take their words from a skill but
// their numbers from an effect grown for them. The effect counts as number 1, so marks with other
// numbers stay in the text.
std::string Explain(std::string_view textKey, const EffectData& effect) {
    if (textKey.empty()) return Error;
    std::string text = TextTable::Get(textKey);
    Fill(text, "Effect", 1, effect, PlainPattern);
    return text;
}
std::string Explain(const EffectData& effect) { return Explain(effect.Explain, effect); }

// A row's own growth of its effect, in the shape that gems and cards have it.
EffectData AtLevel(const EffectData& effect, int level, float levelFactor, float levelFactor2) {
    // Level 1 is the row's own strength, so only the steps after it count: a factor of 10 that
    // grows by 1 is 12 at level 3.
    return EffectData::ToBuildEffectData(effect, level - 1, levelFactor, levelFactor2);
}
EffectData AtLevel(const EffectData& effect, const GemData& gem, int level) {
    return AtLevel(effect, level, gem.EffectLevelFactor, gem.EffectLevelFactor2);
}
EffectData AtLevel(const EffectData& effect, const CardData& card, int option, int level) {
    // A list too short for the option means no growth. So does a negative option, which the cast
    // turns into a huge number.
    const auto factor = [&](const std::vector<float>& list) {
        return size_t(option) < list.size() ? list[size_t(option)] : 0;
    };
    return AtLevel(effect, level, factor(card.EffectLevelFactors), factor(card.EffectLevelFactor2s));
}

// The name of the row that the item stands for, where its type has one.
template <class Row>
std::string NameOf(const ItemInfo& item, const char* error) {
    const Row* row = item.Extra<Row>();
    return row ? TextTable::Get(row->Name) : error;
}

std::string NameOf(const ItemInfo& item) {
    // An attached record wins over the item's own row and is asked first, as it can name the item
    // even when Data is null.
    if (const auto* record = std::get_if<std::shared_ptr<IRewardInfo>>(&item.ExtraData); record && *record)
        return ExplainGetter::GetName(**record);
    if (!item.Data) return Error;
    // The types listed here take their name from the attached row. Without that row they give
    // their error, even if the item row has a name of its own.
    switch (item.Data->ItemType) {
    case eItemType::Actor: return NameOf<ActorData>(item, "ACTOR NAME ERROR");
    case eItemType::Card: return NameOf<CardData>(item, "CARD NAME ERROR");
    case eItemType::Equip: return NameOf<EquipData>(item, "EQUIP NAME ERROR");
    case eItemType::Gem: return NameOf<GemData>(item, "GEM NAME ERROR");
    case eItemType::ActorSkin: return NameOf<ActorSkinData>(item, "ACTORSKIN NAME ERROR");
    default: return TextTable::Get(item.Data->Name);
    }
}

}  // namespace

// Only references are kept, so both tables must outlive this object.
ExplainGetter::ExplainGetter(EffectTable& effects, SkillTable& skills) : _effects(effects), _skills(skills) {}

std::string ExplainGetter::Get(const SkillData& skill) const { return Get(skill.Explain, skill.Effects); }

std::string ExplainGetter::Get(const SkillData* skill) const { return skill ? Get(*skill) : "SKILL DATA IS NULL"; }

std::string ExplainGetter::Get(std::string_view textKey, const std::vector<int32_t>& effects) const {
    if (textKey.empty()) return Error;
    std::string text = TextTable::Get(textKey);
    // The number in the mark is the place in the list, not a count of the effects found. With 10,
    // 99, 11 and no row 99, the marks of Effect2 stay in the text and row 11 still fills Effect3.
    for (size_t i = 0; i < effects.size(); i++)
        if (const EffectData* effect = _effects.Find(effects[i]))
            Fill(text, "Effect", i + 1, *effect, PlainPattern);
    return text;
}

std::string ExplainGetter::Get(const EffectData& effect) const { return Explain(effect); }

std::string ExplainGetter::Get(const CostumeSetData& set) const {
    const EffectData* effect = _effects.Find(set.Effect);
    return effect ? Explain(*effect) : Error;
}

// The skill gives the words and BaseEffect the numbers. Without that effect the skill is explained
// with its own effects, and the level has no influence.
std::string ExplainGetter::Get(const ClassData& attended, int level) const {
    const SkillData* skill = _skills.Find(attended.BaseSkillIndex);
    const EffectData* effect = _effects.Find(attended.BaseEffect);
    if (!skill) return Error;
    return effect ? Explain(skill->Explain, EffectData::ToBuildEffectData(*effect, attended, level)) : Get(*skill);
}

// Only the first effect of the skill is grown. The level is passed on as it is, and level 1
// already includes a step of growth: 10 growing by 1 shows 11.
std::string ExplainGetter::Get(const CurriculumData& curriculum, int level) const {
    const SkillData* skill = _skills.Find(curriculum.Index);
    const EffectData* effect = skill ? FirstEffect(*skill) : nullptr;
    return effect ? Explain(skill->Explain, EffectData::ToBuildEffectData(*effect, curriculum, level)) : Error;
}

// Equipment starts from the plain row at level 1. With 10 growing by 2.5, level 4 has 17.5, which
// {Effect1Factor1} cuts to 17.
std::string ExplainGetter::Get(const EquipData& equip, int level) const {
    const EffectData* effect = _effects.Find(equip.BaseEffect);
    return effect ? Explain(EffectData::ToBuildEffectData(*effect, equip, level)) : Error;
}

std::string ExplainGetter::Get(const GemData& gem, int level) const {
    // Asked before EffectOf, whose null would not tell a missing skill from a skill without a
    // usable effect.
    if (!_skills.ContainsKey(gem.SkillGroup)) return GemWithoutSkill;
    const EffectData* effect = EffectOf(gem);
    return effect ? Explain(AtLevel(*effect, gem, level)) : Error;
}

std::string ExplainGetter::Get(const CardData& card, int option, int level) const {
    const EffectData* effect = EffectOf(card, option);
    return effect ? Explain(AtLevel(*effect, card, option, level)) : Error;
}

// The words come from before alone; after lends only its numbers. The pattern has no leading space
// here, so the text can read "10 to 12.5".
std::string ExplainGetter::GetDiff(const EffectData& before, const EffectData& after) const {
    if (before.DiffExplain.empty()) return Error;
    std::string text = TextTable::Get(before.DiffExplain);
    Fill(text, "Effect", 1, before, "0.##");
    Fill(text, "EffectDiff", 1, after, "0.##");
    return text;
}

std::string ExplainGetter::GetDiff(const EquipData& equip, int prevLevel, int afterLevel) const {
    const EffectData* effect = _effects.Find(equip.BaseEffect);
    if (!effect) return Error;
    // Both levels grow from the same table row, so the growth of the first is not counted again in
    // the second.
    return GetDiff(EffectData::ToBuildEffectData(*effect, equip, prevLevel),
                   EffectData::ToBuildEffectData(*effect, equip, afterLevel));
}

std::string ExplainGetter::GetDiff(const GemData& gem, int prevLevel, int afterLevel) const {
    if (!_skills.ContainsKey(gem.SkillGroup)) return GemWithoutSkill;
    const EffectData* effect = EffectOf(gem);
    if (!effect) return Error;
    return GetDiff(AtLevel(*effect, gem, prevLevel), AtLevel(*effect, gem, afterLevel));
}

std::string ExplainGetter::GetDiff(const CardData& card, int option, int prevLevel, int afterLevel) const {
    const EffectData* effect = EffectOf(card, option);
    if (!effect) return Error;
    return GetDiff(AtLevel(*effect, card, option, prevLevel), AtLevel(*effect, card, option, afterLevel));
}

// Null stands for a skill without effects as well as for an effect that has no row.
const EffectData* ExplainGetter::FirstEffect(const SkillData& skill) const {
    return skill.Effects.empty() ? nullptr : _effects.Find(skill.Effects.front());
}

// Looks at the first skill only. To explain a gem by its second one, pass the row that GemData::In
// returns, which has it in this place.
const EffectData* ExplainGetter::EffectOf(const GemData& gem) const {
    const SkillData* skill = _skills.Find(gem.SkillGroup);
    return skill ? FirstEffect(*skill) : nullptr;
}

const EffectData* ExplainGetter::EffectOf(const CardData& card, int option) const {
    // The cast checks the lower bound too: -1 becomes greater than the size of the list.
    return size_t(option) < card.Effects.size() ? _effects.Find(card.Effects[size_t(option)]) : nullptr;
}

std::string ExplainGetter::GetName(const IRewardInfo& reward) {
    // Items come first because their name depends on their type and attached row; other rewards
    // give a text key themselves.
    if (const auto* item = dynamic_cast<const ItemInfo*>(&reward)) return NameOf(*item);
    const std::string key = reward.NameKey();
    return key.empty() ? Error : TextTable::Get(key);
}

std::string ExplainGetter::GetName(const SkillData* skill) { return skill ? TextTable::Get(skill->Name) : Error; }

std::string ExplainGetter::Get(eEventAchievementType type) {
    // The place of a key is the enum's value less one, so a new value needs its key at the
    // matching place.
    static constexpr const char* keys[] = {"Acheivment_Daily_Attendance",
                                           "Acheivment_Daily_Stamina",
                                           "Acheivment_Weekly_Olympiad",
                                           "Acheivment_Weekly_AbilityTest",
                                           "Acheivment_Event_Davudu_Item",
                                           "Acheivment_Event_Davudu_Complete",
                                           "Acheivment_Event_Vavi_Item",
                                           "Acheivment_Event_Vavi_Complete",
                                           "Acheivment_Event_Zozovu_Chapter_Complete"};
    const size_t place = size_t(type) - 1;  // None is beyond the end
    return place < std::size(keys) ? TextTable::Get(keys[place]) : "eEventAchievementType Explain ERROR";
}

std::string ExplainGetter::Get(eAchievementMissionType type) {
    using enum eAchievementMissionType;
    // Two runs of the enum have texts, kept under the names of the values. The comparison relies
    // on the enum's order, so a value added within a run needs such a text as well.
    const bool has = (type >= CharacterLevel && type <= CharacterAllLevel) ||
                     (type >= CharacterSpecialWeaponLv && type <= CostumeGradeUpCount);
    return has ? TextTable::Get(EnumName(type)) : "";
}

std::string ExplainGetter::GetMailMessage(std::string_view message) {
    static constexpr std::pair<std::string_view, const char*> marks[] = {{"M:1", "UI_Mail_Content_Server"},
                                                                         {"M:2", "UI_Mail_Content_Update"},
                                                                         {"M:3", "UI_Mail_Content_CS"},
                                                                         {"M:4", "UI_Mail_Content_SuddenReward"}};
    if (message.empty()) return TextTable::Get("UI_Mail_Content_SuddenReward");
    // A mark may stand anywhere in the message and the first one found in this order decides, so
    // "M:12" gives the text of "M:1". A message without marks is shown as it came.
    for (const auto& [mark, key] : marks)
        if (message.contains(mark)) return TextTable::Get(key);
    return std::string(message);
}
