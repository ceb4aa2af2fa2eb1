/*
 * Turns the account's pass and mission records into rows that cells can show, and settles what a
 * tap on a reward means. A pass is read as two tracks, each a last taken row and whether it is
 * bought. SetClaims asks both tracks about each row, so IsReached has to be filled in before it
 * runs.
 */
#include "game/ui/framework/cells/Claims.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/popups/UITooltipModel.h"

bool TapClaims(const ItemInfo* reward, eClaim claim) {
    if (claim == eClaim::Getable) return true;
    if (reward) Service<UIController>().Open<UITooltipModel>(Thing(*reward));
    return false;
}

PassTrack PassTrack::Free(const PassClaims& claims) { return {claims.Taken1(), true}; }
PassTrack PassTrack::Paid(const PassClaims& claims) { return {claims.Taken2(), claims.IsOpen2()}; }

// An unbought track is Open throughout, whatever Taken says. With Taken 1 and three rows reached,
// row 1 is Geted, 2 and 3 are Getable and 4 is Open.
eClaim PassTrack::ClaimOf(int32_t row, bool isReached) const {
    if (!IsBought) return eClaim::Open;
    return ClaimFrom(row <= Taken, isReached);
}

std::optional<size_t> PassTrack::Focus() const {
    // Taken counts from 1 and list places from 0: Taken 3 gives place 2, the row just taken.
    return Taken > 1 ? std::optional(size_t(Taken - 1)) : std::nullopt;
}

bool PassRow::PressClaims(std::string_view button) const {
    return button == "Item1" ? TapClaims(Reward1, Claim1) : TapClaims(Reward2, Claim2);
}

void SetClaims(std::vector<PassRow>& rows, const PassClaims& claims) {
    const PassTrack free = PassTrack::Free(claims), paid = PassTrack::Paid(claims);
    for (size_t i = 0; i < rows.size(); i++) {
        PassRow& row = rows[i];
        row.Claim1 = free.ClaimOf(int32_t(i + 1), row.IsReached);
        row.Claim2 = paid.ClaimOf(int32_t(i + 1), row.IsReached);
        // Each row reports back to the one before it; the last row's flag is left as it was.
        if (i > 0) rows[i - 1].IsNextGeted = row.IsGeted();
    }
}

MissionRow MissionRowOf(const AchievementData& mission, const PlayerDataManager& player) {
    const AchievementProgress progress = player.Missions->GetAchievementProgress(mission);
    const auto& rewards = mission.RewardInfos;
    return {.Index = mission.Index,
            .Explain = TextTable::Get(mission.Explain),
            .Reward = rewards.empty() ? nullptr : std::make_shared<ItemInfo>(rewards.front()),
            .Current = progress.Current,
            .Goal = progress.Goal,
            .IsGeted = player.Missions->IsCompleteAchievement(mission)};
}

bool IsCounted(eAchievementMissionType type) {
    return type != eAchievementMissionType::ClassLevel && type != eAchievementMissionType::AcademyLevel;
}

// A goal of 0 with nothing done stays Open, as Current must be above 0.
eClaim MissionRow::Claim() const { return ClaimFrom(IsGeted, Current > 0 && Current >= Goal); }

std::string MissionRow::ProgressText() const {
    if (!ShowsProgress) return {};
    const char* form = Claim() == eClaim::Getable ? "<color=#3a51ff>{0:N0}</color>/{1:N0}" : "{0:N0}/{1:N0}";
    // Held between 0 and the goal: 66 of 10 reads 10/10.
    return Format(form, std::min(std::max<int64_t>(Current, 0), Goal), Goal);
}
