/*
 * Builds a battle's own skills as copies of table rows, with Index 0 and the special flag cleared.
 * Beside the copy, each keeps a pointer to its row, so the row has to stay where it is as long as
 * that pointer is used. A skill learned in battle mixes two rows: the base gives the effects and
 * texts, the wrap the launcher.
 */
#include "game/data/SkillSources.h"

#include "game/core/CRandom.h"
#include "game/data/CommonTable.h"

namespace {

SkillData LikeRow(const SkillData* row) {
    // Without a row the default SkillData stands in, so a null base yields an empty skill.
    SkillData skill = row ? *row : SkillData();
    skill.Index = 0;
    skill.IsSpecialSkill = false;
    return skill;
}

SkillData LaunchedLike(SkillData skill, const SkillData* wrap) {
    // A null wrap blanks these five fields: level 0, no launcher, empty address.
    const SkillData launched = LikeRow(wrap);
    skill.Level = launched.Level;
    skill.LauncherType = launched.LauncherType;
    skill.LauncherValue1 = launched.LauncherValue1;
    skill.StringValue1 = launched.StringValue1;
    skill.Address = launched.Address;
    return skill;
}

}  // namespace

EquipSkillData::EquipSkillData(std::shared_ptr<const EquipInfo> info, int effectIndex, const SkillData* base)
    : SkillData(LikeRow(base)),
      Info(std::move(info)),
      EquipEffectIndex(effectIndex),
      BaseSkillData(base) {}

GemSkillData::GemSkillData(std::shared_ptr<const GemInfo> info, std::shared_ptr<const EffectData> effect,
                           const SkillData* base)
    : SkillData(LikeRow(base)),
      Info(std::move(info)),
      BuildEffectData(std::move(effect)),
      BaseSkillData(base) {}

// The stack is drawn at once, even without a teacher, so each construction reads CommonTable.
BattleLevelUpSkillData::BattleLevelUpSkillData(const SkillData* base, const SkillData* wrap, int battleLevel,
                                               const TeacherData* teacher)
    : SkillData(LaunchedLike(LikeRow(base), wrap)),
      BaseSkillData(base),
      WrapSkillData(wrap),
      BattleLevel(battleLevel),
      CombineTeacherData(teacher),
      CombineTeacherStack(CRandom.Range(CommonTable::Data().BattleCombineTeacherStackMin,
                                        CommonTable::Data().BattleCombineTeacherStackMax)) {}
