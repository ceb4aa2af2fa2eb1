#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class PlayerDataManager;
struct AchievementData;
struct ItemInfo;
struct PassClaims;
enum class eAchievementMissionType : int32_t;

// What has become of a reward: not yet earned, waiting for the player, or taken.
enum class eClaim { Open, Getable, Geted };
constexpr eClaim ClaimFrom(bool isGeted, bool isGetable) {
    return isGeted ? eClaim::Geted : isGetable ? eClaim::Getable : eClaim::Open;
}

// What a tap on a reward means: true when it is to be claimed. Of any other one the tooltip is opened here.
bool TapClaims(const ItemInfo* reward, eClaim claim);

// One column of a pass. Its rows count from 1 and are taken in order.
struct PassTrack {
    int32_t Taken = 0;  // the last row that is
    bool IsBought = true;

    static PassTrack Free(const PassClaims& claims);
    static PassTrack Paid(const PassClaims& claims);

    eClaim ClaimOf(int32_t row, bool isReached) const;
    // The place in the list that it opens with: the last row taken, from the second on.
    std::optional<size_t> Focus() const;
};

// One row of a pass, as a UIPassSlotCell shows it: a free and a paid reward, either of which may be missing.
struct PassRow {
    std::string Label;  // the level, rank or lesson
    const ItemInfo *Reward1 = nullptr, *Reward2 = nullptr;
    bool IsReached = false;
    std::string Portrait = {};  // of a hero, where the pass shows one
    std::string Figure = {};    // the address of who stands at this row

    // These follow from the account: see SetClaims.
    eClaim Claim1 = eClaim::Open, Claim2 = eClaim::Open;
    bool IsNextGeted = false;

    bool IsGeted() const { return Claim1 == eClaim::Geted || Claim2 == eClaim::Geted; }
    // What a press of "Item1" or "Item2" means, as TapClaims tells it.
    bool PressClaims(std::string_view button) const;
};
void SetClaims(std::vector<PassRow>& rows, const PassClaims& claims);

// Something to do, as a UIMissionSlotCell shows it.
struct MissionRow {
    int32_t Index = 0;  // of its row in the screen's table
    std::string Flavor, Explain;
    std::shared_ptr<ItemInfo> Reward;
    int64_t Current = 0, Goal = 0;  // a counter below its start counts as 0
    bool IsGeted = false;
    bool CanGo = false;  // there is a screen where it is done
    bool ShowsProgress = true;

    eClaim Claim() const;
    std::string ProgressText() const;  // 3/10, in colour once it is enough
};
MissionRow MissionRowOf(const AchievementData& mission, const PlayerDataManager& player);
// Whether "3/10" stands beside missions of that kind: not where the goal is a level.
bool IsCounted(eAchievementMissionType type);
