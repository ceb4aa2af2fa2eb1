/*
 * Decides from the player's records and the game tables whether a kind of growth is finished, and
 * whether an item still pays for any. HasEnded works by mission type, IsOfUse by item type. For
 * heroes, cards and gems IsOfUse asks HasEnded, so item and mission agree on the end; for most
 * other items it uses a PaysFor helper to look for something that they could still raise or open.
 * Both only read, and a type that neither has a case for counts as unfinished.
 */
#include "game/player/GrowthEnds.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/SkillTables.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"

namespace {

// Of what the player has. Who has nothing yet has it all to come.
bool AreAllRaised(const auto& records) {
    // all_of is true of an empty range, so without the first test a player with no card at all
    // would count as done with cards.
    return !records.empty() && std::ranges::all_of(records, [](const auto& it) {
        return it.second->GetLevel() >= it.second->GetMaxLevel();
    });
}

bool PaysForSkills(const PlayerHeroes& heroes) {
    // Each skill is probed for a row one level above the present one. With rows for levels 1 and
    // 2, a skill at 1 finds one and a skill at 2 doesn't.
    for (const auto& [group, hero] : heroes.GetAllCharacterInfos())
        for (const int32_t skill : PlayerHeroes::GetSkillGroups(*hero->Data))
            if (Service<SkillTable>().OfLevel(skill, heroes.GetSkillLevel(skill) + 1)) return true;
    return false;
}
bool PaysForClasses(const PlayerProgress& progress, int32_t item) {
    return std::ranges::any_of(Service<ClassTable>(), [&](const ClassData& row) {
        return row.LevelUpItemIndex == item && progress.GetClassInfo(row.Index)->Level < ClassInfo::MaxLevel;
    });
}
bool PaysForCourses(const PlayerProgress& progress, int32_t item) {
    // Opening and raising a course may take different items, and each counts until its own purpose
    // is met: the one until the course is open, the other until it is at its highest level.
    return std::ranges::any_of(Service<CurriculumTable>(), [&](const CurriculumData& row) {
        return (row.ReqOpenItem.DataIndex == item && !progress.IsOpenCurriculum(row.Index)) ||
               (row.ReqLevelUpItem.DataIndex == item && !progress.IsCurriculumMaxLevel(row));
    });
}
bool PaysForMajors(const PlayerProgress& progress, int32_t item) {
    return std::ranges::any_of(IntensiveMajorInfo::Weapons, [&](eWeaponType weapon) {
        return PlayerProgress::GetIntensiveMajorEnchantMaterialItemIndex(weapon) == item &&
               !progress.IsIntensiveMajorMaxLevel(weapon);
    });
}
bool PaysForComics(const PlayerProgress& progress) {
    return std::ranges::any_of(Service<ComicsTable>(), [&](const ComicsData& row) {
        return row.ComicsOpenType == eComicsOpenType::BuyComics && !progress.IsActiveComicsData(row);
    });
}

}  // namespace

bool HasEnded(const PlayerDataManager& player, eAchievementMissionType mission) {
    using enum eAchievementMissionType;
    switch (mission) {
    case CharacterAllLevel: return AreAllRaised(player.Heroes->GetAllCharacterInfos());
    case CardLevelUpCount: return AreAllRaised(player.Items->GetAllCardInfos());
    case GemLevelUp: return AreAllRaised(player.Items->GetAllGemInfos());
    case CurriculumLevelUpCount:
        // Goes by the whole table and not by what the player has, so courses not yet begun are
        // asked about too.
        return std::ranges::all_of(Service<CurriculumTable>(), [&](const CurriculumData& row) {
            return player.Progress->IsCurriculumMaxLevel(row);
        });
    case IntensiveMajorEnchantTryCount:
        return std::ranges::all_of(IntensiveMajorInfo::Weapons, [&](eWeaponType weapon) {
            return player.Progress->IsIntensiveMajorMaxLevel(weapon);
        });
    default: return false;
    }
}

bool IsOfUse(const PlayerDataManager& player, int32_t item) {
    using enum eItemType;
    const ItemData* row = Service<ItemTable>().Find(item);
    // An item without a row is taken as None and ends at the default, so it counts as of use.
    switch (row ? row->ItemType : None) {
    case ActorExpUp: return !HasEnded(player, eAchievementMissionType::CharacterAllLevel);
    case MagicStone: return !HasEnded(player, eAchievementMissionType::CardLevelUpCount);
    case GemLevelUp: return !HasEnded(player, eAchievementMissionType::GemLevelUp);
    case SkillLevelUp: return PaysForSkills(*player.Heroes);
    case ClassLevelUpMaterial: return PaysForClasses(*player.Progress, item);
    case AsmodeusSeal:
    case BeelphegorSeal:
    case RudevavevPoint: return PaysForCourses(*player.Progress, item);
    case SwordMasteryMaterial:
    case SpearMasteryMaterial:
    case BowMasteryMaterial:
    case GunMasteryMaterial:
    case StaffMasteryMaterial: return PaysForMajors(*player.Progress, item);
    case ComicsToken: return PaysForComics(*player.Progress);
    default: return true;  // there is always another weapon to sharpen
    }
}
