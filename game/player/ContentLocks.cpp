/*
 * Decides whether a content is open and tells the player what is still missing. A fixed table
 * gives each locked content one condition and one tutorial; the content opens once both are met,
 * and one without a row is open from the start. TryEnter asks the lock and shows the message when
 * it holds, while TutorialDue picks out the time between the condition being met and the tutorial
 * being cleared.
 */
#include "game/player/ContentLocks.h"

#include "engine/base/Services.h"
#include "game/core/IConfirmBox.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

namespace {

// Either a stage to clear or a rank of the academy to reach.
struct Lock {
    eContentsType Content;
    // Each row sets just one of the two. Stage is asked first, so a 0 there means that Rank
    // counts.
    int32_t Stage, Rank;
    eTutorialType Tutorial;
};
constexpr Lock Locks[] = {
    {eContentsType::Farming, 4, 0, eTutorialType::UnlockFarming},
    {eContentsType::Attendance7, 4, 0, eTutorialType::UnlockAttendance7},
    {eContentsType::CoordiHouse, 6, 0, eTutorialType::UnlockCoordiHouse},
    {eContentsType::AbilityTest, 8, 0, eTutorialType::UnlockAbilityTest},
    {eContentsType::Olympiad, 10, 0, eTutorialType::UnlockOlympiad},
    {eContentsType::Curriculum, 0, 2, eTutorialType::UnlockCurriculum},
    {eContentsType::PointShop, 0, 3, eTutorialType::UnlockPointShop},
    {eContentsType::IntensiveMajor, 0, 4, eTutorialType::UnlockIntensiveMajor},
};

const Lock* FindLock(eContentsType content) {
    const auto lock = std::ranges::find(Locks, content, &Lock::Content);
    return lock == std::end(Locks) ? nullptr : lock;
}

}  // namespace

// The methods below don't call this, and the table has no row for the tracks: a track handed to
// them as it is counts as open. Map it here first.
eContentsType ContentLocks::LockOf(eContentsType content) {
    const bool isTrack = content == eContentsType::CurriculumBattle || content == eContentsType::CurriculumSupport;
    return isTrack ? eContentsType::Curriculum : content;
}

bool ContentLocks::IsReached(const PlayerDataManager& player, eContentsType content) {
    const Lock* lock = FindLock(content);
    return !lock || (lock->Stage ? player.Progress->IsClearStage(lock->Stage)
                                 : player.Progress->GetAcademyRank() >= lock->Rank);
}

bool ContentLocks::IsLockContents(eContentsType content, bool ignoreTutorial) const {
    const Lock* lock = FindLock(content);
    if (!lock) return false;
    return !IsReached(_player, content) || (!ignoreTutorial && !_player.Progress->IsClearTutorial(lock->Tutorial));
}

std::optional<eTutorialType> ContentLocks::TutorialDue(eContentsType content) const {
    // Locked with the tutorial but not without it: the condition is met and the tutorial is all
    // that is left. FindLock can't give null then, as a content without a row is never locked.
    const bool isDue = IsLockContents(content) && !IsLockContents(content, true);
    return isDue ? std::optional(FindLock(content)->Tutorial) : std::nullopt;
}

void ContentLocks::ShowLockContentsMessage(eContentsType content) {
    const Lock* lock = FindLock(content);
    if (!lock) return;
    std::string text;
    if (lock->Stage) {
        text = Format(TextTable::Get("UI_ContentLock_Content"), lock->Stage);
    } else {
        const AcademyExpData* rank = Service<AcademyExpTable>().Find(lock->Rank);
        // Without the row of the rank there is no name to show, so no box opens.
        if (!rank) return;
        text = Format(TextTable::Get("UI_ContentLock_Rank"), rank->GradeText);
    }
    _life.Start(_box.OpenConfirm(TextTable::Get("UI_ContentLock"), std::move(text)));
}

bool ContentLocks::TryEnter(eContentsType content) {
    if (!IsLockContents(content)) return true;
    ShowLockContentsMessage(content);
    return false;
}
