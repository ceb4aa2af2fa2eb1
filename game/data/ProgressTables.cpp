/*
 * Holds two small rules: which missions have a screen to go to, and which save bits a tutorial may
 * use.
 */
#include "game/data/ProgressTables.h"

bool IsGotoAble(eAchievementMissionType type) {
    switch (type) {
    case eAchievementMissionType::None:
    case eAchievementMissionType::CharacterBattleCount:
    case eAchievementMissionType::AchievementDailyPoint:
    case eAchievementMissionType::AchievementWeeklyPoint:
    case eAchievementMissionType::AcademyLevel:
    case eAchievementMissionType::CharacterSkillLevelUp:
    case eAchievementMissionType::AttendanceCount:
    case eAchievementMissionType::IsClearTutorial:
    case eAchievementMissionType::AdViewCount: return false;
    // A mission added to the enum counts as reachable unless it is listed above. A number without
    // a name, such as 3, gives false.
    default: return EnumOf<eAchievementMissionType>().Find(int64_t(type)) != nullptr;
    }
}

std::string TutorialData::WhenColumnsRead() const {
    // 24 gives the text of the fault; 23 and the default -1 give an empty one.
    return SaveIndex > LastSaveIndex ? "SaveIndex is above " + std::to_string(LastSaveIndex) : "";
}
