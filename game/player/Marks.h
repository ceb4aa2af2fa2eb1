#pragma once

#include <array>
#include <cstdint>

#include "engine/base/fields/Enum.h"

class ContentLocks;
class LocalSettingsController;
class PlayerDataManager;
enum class eWeaponType : uint8_t;
struct CharacterInfo;
struct ClassInfo;
struct RollingOfferInfo;
struct StageData;
struct TeacherData;

// The questions behind red dots, as templates name them.
ENUM(eReddotType, int32_t, None = 0, StudentIDPackageDailyReward, AchievementDaily, AchievementWeekly,
     AchievementAggregate, NormalShopAdDia, NormalShopAdGold, StageAbilityTest, StageAbilityTestLastSeasonReward,
     StageStoryFixReward, SpecialPackageVisit, BattlePass, StageOlympiad, ClassLevelUp, IntensiveMajorTime,
     IntensiveMajorTeacherOpen, EventDavuduMission, EventDavuduInsertMaterial, EventDavuduTeacherMission,
     EventVaviMission, EventVaviSlotReward, CurriculumBattle, CurriculumSupport, EventZozovuMission,
     EventZozovuChapterSlot, EventSevenMission, Gacha, EventFarmingBonus, NormalPackageShopFree, AcademyPass,
     StoryStagePass, StageAbilityTestCheckFieldSkill, FirstPurchaseVisit, FirstPurchase, RollingOffer,
     EventGachaBoard, EventRoullet, CurrencyList, EventMarble, Attendance5, Attendance28, Attendance7, CoordiHouse,
     EventSkin, Character, IntensiveMajor, Collection, PointShop, Mail, DormitoryReward, BattlePassMission,
     StageOlympiadDailyClear, AcademyRankupReward, Last)

// Whether there is something to take or to look at. Whoever shows a dot asks at the end of every frame: an answer
// is kept until the account or a setting has changed or, where time matters, a second has passed, and all dots
// share it. A template names its questions in a UIReddotReactor; code asks marks.IsOn(eReddotType::Mail).
class Marks {
public:
    Marks(PlayerDataManager& player, ContentLocks& locks, LocalSettingsController& settings)
        : _player(player),
          _locks(locks),
          _settings(settings) {}

    bool IsOn(eReddotType type);

    // About one thing. These are worked out at each call.
    bool IsRedDotCharacter(const CharacterInfo& hero) const;
    bool IsRedDotClassLevelUp(const ClassInfo& attended) const;
    bool IsRedDotStageFixReward(const StageData& stage) const;
    bool IsRedDotIntensiveMajorEnchant(eWeaponType weapon) const;
    bool IsRedDotRollingOffer(const RollingOfferInfo& offer) const;

    // The player has seen the special packages, which then wait without a dot until the game ends.
    void SetRedDotSpecialPackageVisit(bool isVisited);

private:
    friend struct MarkQuestions;
    struct Answer {
        uint64_t Revision = 0;  // of account and settings together; 0 before the first time
        int64_t Second = 0;
        bool IsOn = false;
    };

    PlayerDataManager& _player;
    ContentLocks& _locks;
    LocalSettingsController& _settings;
    std::array<Answer, size_t(eReddotType::Last)> _answers;
    bool _areSpecialPackagesVisited = false;
};
