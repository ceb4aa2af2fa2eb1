/*
 * Gathers what the lobby shows about attendance, events, offers, red dots and the onboarding
 * quest. Now builds a new LobbyStatus on each call and keeps nothing between calls, so a caller
 * sees the account as it is at that moment. Each helper fills its own group of fields and leaves
 * the rest at their initial values.
 */
#include "game/ui/screens/lobby/LobbyIndicators.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/player/ContentLocks.h"
#include "game/player/GameEvents.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/ui/screens/account/news/Notices.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {
// Stages to clear first.
constexpr int32_t StageForPass = 1, StageForEvents = 5;
}  // namespace

bool LobbyStatus::HasEvents() const {
    return IsEnableEventDavudu || IsEnableEventVavi || IsEnableEventZozovu || IsEnableEventSevenMission ||
           IsEnableEventFarmingBonus || IsEnableEventRoullet || IsEnableEventGachaBoard || IsEnableEventMarble ||
           IsEnableEventSkin;
}

LobbyStatus LobbyIndicators::Now() const {
    LobbyStatus status{.QuestInfo = Quest()};
    AddAttendance(status);
    AddEvents(status);
    AddOffers(status);
    AddRedDots(status);
    return status;
}

void LobbyIndicators::AddAttendance(LobbyStatus& status) const {
    status.HasAttendance28 = _player.Data.Attendance28 != nullptr;
    status.IsRedDotAttendance28 = _marks.IsOn(eReddotType::Attendance28);

    // A full week can be looked at for the rest of its last day.
    const auto week = _player.Data.Attendance7;
    // With 3 of 7 days taken the week counts whatever the time is. With 7 taken it counts only
    // until GetableTime.
    status.HasAttendance7 =
        week && (week->Geted < 7 || _player.GetCurrentServerUTCTimeMilliseconds() < week->GetableTime);
    // The lock is reported apart from HasAttendance7, so a running week can be present and locked
    // at once.
    status.IsLockAttendance7 = _locks.IsLockContents(eContentsType::Attendance7);
    status.IsRedDotAttendance7 = _marks.IsOn(eReddotType::Attendance7);
}

void LobbyIndicators::AddEvents(LobbyStatus& status) const {
    // Before this stage is cleared no event flag is touched, and HasEvents has nothing from here
    // to report.
    if (!_player.Progress->IsClearStage(StageForEvents)) return;
    status.IsEnableEventDavudu = _player.GetEventDavuduInfo().has_value();
    status.IsEnableEventVavi = _player.GetEventVaviInfo().has_value();
    status.IsEnableEventZozovu = _player.GetEventZozovuInfo().has_value();
    status.IsEnableEventSevenMission = _player.GetEventSevenMissionInfo().has_value();
    status.IsEnableEventFarmingBonus = _player.GetEventFarmingBonusInfo().has_value();
    status.IsEnableEventRoullet = _player.GetEventRoulletInfo().has_value();
    status.IsEnableEventGachaBoard = _player.GetEventGachaBoardInfo().has_value();
    status.IsEnableEventMarble = _player.GetEventMarbleInfo().has_value();
    status.IsEnableEventSkin = _player.GetEventSkinInfo().has_value();
}

void LobbyIndicators::AddOffers(LobbyStatus& status) const {
    status.IsEnableStoryStagePass = _player.Progress->IsClearStage(StageForPass);
    // Season 4 becomes "season4". Without a pass or its data the name stays empty, which
    // LobbyActions reads as no season.
    if (const auto pass = _player.Data.BattlePass; pass && pass->Data)
        status.BattlePassSeasonName = Format("season{0}", pass->Season);
    status.SpecialPackageSeconds = _shop.GetMinValidSpecialPackageRemainTime();
    status.IsActiveStudentIDPackage = _player.Shop->IsActiveStudentIDPackage();
    status.IsEnableFirstPurchase = !_player.Shop->IsGetedFirstIAPBonus();
    status.IsEnableRollingOffer =
        std::ranges::any_of(_player.Shop->GetValidRollingOfferInfos(), [](const RollingOfferInfo& offer) {
            // Geted counts the rewards already taken: of 5 rewards, 4 taken keep the offer alive
            // and 5 end it. The cast keeps the comparison between signed numbers.
            return offer.Data && offer.Geted < int32_t(offer.Data->RewardInfos.size());
        });
}

void LobbyIndicators::AddRedDots(LobbyStatus& status) const {
    using enum eReddotType;
    // A mark can be on while its content is still locked, and the dot is held back until the lock
    // is gone.
    status.IsRedDotPointShop = !_locks.IsLockContents(eContentsType::PointShop) && _marks.IsOn(PointShop);
    status.IsRedDotIntensiveMajor =
        !_locks.IsLockContents(eContentsType::IntensiveMajor) && _marks.IsOn(IntensiveMajor);
    status.IsRedDotDormitory = _marks.IsOn(DormitoryReward);
    // This sums up the three dots set just above, so it has to come after them.
    status.IsRedDotFacilities =
        status.IsRedDotPointShop || status.IsRedDotIntensiveMajor || status.IsRedDotDormitory;
    status.IsRedDotRudevavev = _marks.IsOn(Collection) || _marks.IsOn(CurriculumBattle) ||
                               _marks.IsOn(CurriculumSupport) || _marks.IsOn(ClassLevelUp);
    status.IsRedDotMail = _marks.IsOn(Mail);
    status.IsRedDotDiscord = _notices.IsRedDot();
}

// An empty result means there is no quest to show. The checks follow the course of the onboarding:
// the battle tutorial, a running event, days left, and then the tutorial that starts it.
std::optional<LobbyStatus::QuestCellInfo> LobbyIndicators::Quest() const {
    const auto event = _player.GetEventOnBoardingInfo();
    if (!_player.Progress->IsClearTutorial(eTutorialType::TutorialBattle2) || !event) return std::nullopt;
    const int32_t day = event->GetActiveDay(), slot = event->GetActiveMissionIndex();
    // Days count from 0, so a day equal to TOTAL_DAY is already past the last one.
    if (day >= EventOnBoardingData::TOTAL_DAY) return std::nullopt;
    // Until this tutorial is cleared the cell holds only a title and a text, with no mission
    // attached.
    if (!_player.Progress->IsClearTutorial(eTutorialType::StartOnBoarding))
        return {{TextTable::Get("UI_Orientation_Banner_Start_Title"),
                 TextTable::Get("UI_Orientation_Banner_Start_Contente")}};

    // The lookup also runs with a slot at or beyond MISSION_COUNT, so the event data must have an
    // entry for a finished day too. Without a matching achievement there is no quest.
    const AchievementData* mission =
        Service<AchievementTable>().Find(event->EventData.GetAchievementIndex(day, slot));
    if (!mission) return std::nullopt;
    // Slots count from 0, so reaching MISSION_COUNT means that all of the day's missions are
    // behind the player, and the heading changes.
    const bool isDayDone = slot >= EventOnBoardingData::MISSION_COUNT;
    const char* heading = isDayDone ? "UI_Orientation_Chapter_Complete_Lobby" : "UI_Orientation_Chapter";
    // Both numbers are shifted for the reader: day 0 and slot 2 are passed to the heading as 1 and
    // 3.
    return {{Format(TextTable::Get(heading), day + 1, slot + 1), TextTable::Get(mission->Name), mission,
             event->IsGetable(day, slot)}};
}
