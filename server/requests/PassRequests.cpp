/*
 * Pays out what players have reached on their passes and takes diamonds for battle pass extras.
 * Passes with steps count how far the player has come and grant what lies beyond the stored marks.
 * The battle pass runs on points: missions and bought levels raise Exp, and PassLevel turns it
 * into the level up to which rewards are granted. Handlers write through references into
 * change.Account, and raising a mark or counter there is what keeps a reward from coming twice.
 */
#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/CommonTable.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/net/requests/PassRequests.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/ProgressRecords.h"
#include "server/PlayerView.h"
#include "server/Requests.h"
#include "server/Sales.h"

namespace {

// --- Passes: a reward for each step that is reached, a second one with the bought pass ---

template <class Pass, class Marks>
void TakePass(Change& change, const Pass& pass, Marks& marks, auto isReached) {
    // Steps count only up to the first one that is not reached: with steps 1, 2 and 4 done,
    // reached is 2 and step 4 waits for step 3.
    const auto end = std::ranges::find_if_not(pass.Rewards, isReached);
    const auto reached = int32_t(end - pass.Rewards.begin());
    const PassClaims claims{marks.Geted1, marks.Geted2};
    // For a closed second track, second equals reached, so it neither meets the requirement below
    // nor grants anything.
    const int32_t first = claims.Taken1(), second = claims.IsOpen2() ? claims.Taken2() : reached;
    Change::Require(first < reached || second < reached);
    for (int32_t i = first; i < reached; i++) change.Grant(pass.Rewards[size_t(i)].ItemInfo1);
    for (int32_t i = second; i < reached; i++) change.Grant(pass.Rewards[size_t(i)].ItemInfo2);
    // The mark is one above the number of steps taken: three reached steps leave a 4.
    marks.Geted1 = reached + 1;
    if (claims.IsOpen2()) marks.Geted2 = reached + 1;
}

void StoryPass(Change& change, const CS_StageStoryPassGetAllReward& request, SC_StageStoryPassGetAllReward&) {
    const StoryStagePassData& pass = Change::Need(Service<StoryStagePassTable>().Find(request.Index));
    const auto& stages = change.Account.StageInfos;
    TakePass(change, pass, MarksOf(change.Account.StoryStagePassInfos, pass.Index),
             [&](const auto& reward) { return ValueOf(stages, reward.StageIndex).ClearCount > 0; });
}

void AcademyPass(Change& change, const CS_AcademyPassGetAllReward& request, SC_AcademyPassGetAllReward&) {
    const AcademyPassData& pass = Change::Need(Service<AcademyPassTable>().Find(request.Index));
    const int32_t rank = Service<AcademyExpTable>().GetLevel(change.CountOf(ItemTable::ACADEMYPOINT_INDEX));
    TakePass(change, pass, MarksOf(change.Account.AcademyPassInfos, pass.Index),
             [&](const auto& reward) { return reward.AcademyIndex <= rank; });
}

void CharacterPass(Change& change, const CS_CharacterPassGetAllReward& request, SC_CharacterPassGetAllReward&) {
    const int32_t group = request.Group;
    CharacterServerInfo& hero = change.Character(group);
    const ActorPassData& pass = Change::Need(Service<ActorPassTable>().Find(group));
    const PlayerView player(change.Account, change.Now);
    const int32_t level = player.Missions->GetCharacterPassLevel(*player.Heroes->GetCharacterInfoByGroup(group));
    const auto take = [&](int32_t& mark, const std::vector<ItemInfo>& rewards) {
        // Marks 0 and 1 both mean that nothing is taken. With mark 4, level 5 and ten rewards,
        // taken is 3 and reached 5, so indexes 3 and 4 are granted and the mark becomes 6.
        const int32_t reached = std::min(level, int32_t(rewards.size())), taken = std::max(mark - 1, 0);
        for (int32_t i = taken; i < reached; i++) change.Grant(rewards[size_t(i)]);
        // Using the larger count keeps a lower level from pulling the mark back and paying steps
        // again.
        mark = std::max(taken, reached) + 1;
        return reached > taken;
    };
    // Kept in variables because a direct || would skip the second track whenever the first one
    // pays.
    const bool first = take(hero.Pass1Geted, pass.Reward1Infos);
    // A mark of 0 means closed here. The test has to come first, since take writes at least 1 and
    // would open the track.
    const bool second = hero.Pass2Geted > 0 && take(hero.Pass2Geted, pass.Reward2Infos);
    Change::Require(first || second);
}

// --- Battle pass ---

BattlePassServerInfo& RunningPass(Change& change, int32_t season) {
    BattlePassServerInfo& pass = change.Account.BattlePassInfos;
    // Without the test for zero, an account with no season would match a request for season 0.
    Change::Require(pass.Season > 0 && pass.Season == season);
    return pass;
}

void BattlePassRewards(Change& change, const CS_BattlePassGetAllReward& request, SC_BattlePassGetAllReward&) {
    BattlePassServerInfo& pass = RunningPass(change, request.Season);
    const auto& seasons = Service<BattlePassTable>();
    const auto row = std::ranges::find(seasons, pass.Season, &BattlePassData::Season);
    Change::Require(row != seasons.end());
    const int32_t level = PassLevel(pass.Exp, CommonTable::Data().BattlePassExp, BattlePassData::MAX_LEVEL);
    bool any = false;
    const auto take = [&](int32_t& taken, const std::vector<ItemInfo>& rewards) {
        // These counters are plain counts, without the extra one of the other passes. At level 5 a
        // counter of 3 grants indexes 3 and 4 and is left at 5 in the account.
        for (; taken < std::min(level, int32_t(rewards.size())); taken++, any = true)
            change.Grant(rewards[size_t(taken)]);
    };
    take(pass.Getd1, row->Reward1Infos);
    // Each track has its own counter, so one that is opened late still yields its earlier steps.
    if (pass.IsOpen1) take(pass.Getd2, row->Reward2Infos);
    if (pass.IsOpen2) take(pass.Getd3, row->Reward3Infos);
    Change::Require(any);
}

void BattlePassMissions(Change& change, const CS_BattlePassGetAllMission& request, SC_BattlePassGetAllMission&) {
    BattlePassServerInfo& pass = RunningPass(change, request.Season);
    const PlayerView player(change.Account, change.Now);
    const int32_t before = pass.Exp;
    for (const AchievementData& row : Service<AchievementTable>()) {
        if (row.AchievementType != eAchievementType::BattlePass || !player.Missions->IsGetableAchievement(row))
            continue;
        int32_t& completed = change.Account.AchievementInfos[row.Group];
        // Whatever the order of the rows, a 2 that follows a 3 does not set the group back.
        completed = std::max(completed, row.GroupIndex);
        if (!row.RewardInfos.empty()) pass.Exp += row.RewardInfos.front().Count;  // its points
    }
    Change::Require(pass.Exp > before);
}

void BattlePassBuy(Change& change, const CS_BattlePassBuy1& request, SC_BattlePassBuy1&) {
    BattlePassServerInfo& pass = RunningPass(change, request.Season);
    Change::Require(!pass.IsOpen1);
    change.Spend(ItemTable::DIA_INDEX, CommonTable::Data().BattlePass1Dia);
    pass.IsOpen1 = true;
}

void BattlePassBuyLevel(Change& change, const CS_BattlePassBuyLevel& request, SC_BattlePassBuyLevel&) {
    BattlePassServerInfo& pass = RunningPass(change, request.Season);
    const CommonData& common = CommonTable::Data();
    const int32_t levels = request.BuyLevel;
    const int32_t level = PassLevel(pass.Exp, common.BattlePassExp, BattlePassData::MAX_LEVEL);
    // A level count of zero or less would turn the price and the points around. Subtracting on the
    // right avoids an overflow with a huge BuyLevel: if the maximum were 50, level 47 could buy up
    // to 3.
    Change::Require(levels > 0 && levels <= BattlePassData::MAX_LEVEL - level);
    change.Spend(ItemTable::DIA_INDEX, int64_t(levels) * common.BattlePassBuyLevelCost);
    // Whole levels are added, so points towards the next one are kept: at 100 a level, 250 and two
    // levels make 450.
    pass.Exp += levels * common.BattlePassExp;
}

}  // namespace

const RequestTable& PassRequests() {
    static const RequestTable table = {
        On<StoryPass>(),          On<AcademyPass>(),   On<CharacterPass>(),      On<BattlePassRewards>(),
        On<BattlePassMissions>(), On<BattlePassBuy>(), On<BattlePassBuyLevel>(),
    };
    return table;
}
