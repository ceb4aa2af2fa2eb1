/*
 * Answers what a player's game asks for after a battle: wins, rewards, skipped runs, hero stories,
 * ability tests, the olympiad, costume bosses and the rankings. A handler gets a Change, which
 * holds the account and takes the costs, grants, mission counts and scores, and a reply to fill.
 * Handlers look up the table row, check the request with Require, then change the account. Note,
 * CountBattle and Farm hold the steps that several handlers share. StageRequests at the end joins
 * the handlers into one table, which is the way in from outside.
 */
#include <algorithm>

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "engine/base/math/Numbers.h"
#include "game/data/BattleScores.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/StageTables.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/ProgressRecords.h"
#include "server/Events.h"
#include "server/PlayerView.h"
#include "server/Requests.h"
#include "server/Rivals.h"

namespace {

// Bounds the number of waves that one request may report, since CostumeFinish hands that number to
// Grant with each reward.
constexpr int32_t MostCostumeWaves = 100;

// Looks at the count and not at whether a record exists: Note makes a record for a lost battle
// too, with a count of 0.
bool IsCleared(const Change& change, int32_t stage) {
    return ValueOf(change.Account.StageInfos, stage).ClearCount > 0;
}

// Counts a win and keeps its score if it is the best. That of a loss would earn the rewards for scores.
void Note(Change& change, int32_t stage, int32_t score, bool isClear, WithStageResult& reply) {
    // Makes the record when the stage is fought for the first time, so later steps of the same
    // request can rely on it.
    StageServerInfo& info = change.Account.StageInfos[stage];
    // A negative score becomes 0 before the cast. Otherwise -5 would turn into 4294967291 and stay
    // the best score for good.
    if (isClear) info.BestScore = std::max(info.BestScore, uint32_t(std::max(score, 0)));
    info.ClearCount += isClear;
    // Replaces just the part of the reply that is shared by the stage requests; other fields of
    // the full reply, such as MissionInfos, are set by the caller.
    reply = {stage, info.BestScore, info.ClearCount};
}

// Adds one battle to each hero of the deck whom the account has. The deck's number comes from the
// request, so it is looked up with find: an unknown number ends here and makes no new deck. Slots
// without a known hero are passed over.
void CountBattle(Change& change, int32_t deck) {
    const auto found = change.Account.DeckInfos.find(deck);
    if (found == change.Account.DeckInfos.end()) return;
    for (const int32_t group : found->second)
        if (const auto hero = change.Account.CharacterInfos.find(group);
            hero != change.Account.CharacterInfos.end())
            hero->second.BattleCount++;
}

// A lost battle costs nothing.
void Finish(Change& change, const CS_StageFinish& request, SC_StageFinish& reply) {
    const int32_t stage = request.StageIndex, score = request.Score, missions = request.Mission;
    const bool isClear = request.IsClear;
    const StageData& row = Change::Need(Service<StageTable>().Find(stage));
    Change::Require(!row.IsTutorial && !row.IsCharacterStory);  // each of these is paid for once, elsewhere
    // Stages open one after the other. Stage 7 needs a win in 7 itself or in 6; stages below 2 are
    // open from the start.
    Change::Require(stage < 2 || IsCleared(change, stage) || IsCleared(change, stage - 1));
    // Comes before the return for a lost battle, so the reply has the best score and the count of
    // wins in that case too.
    Note(change, stage, score, isClear, reply);
    if (!isClear) return;

    // Only wins get this far, so a lost battle never enters the ranking through this handler.
    if (row.IsRanking && score > 0) change.Scores.push_back({stage, uint32_t(score)});
    change.Spend(row.ReqItemInfo);
    change.Grant(row.Rewards);
    GrantEventMaterials(change);
    CountBattle(change, request.DeckIndex);
    change.Count(eAchievementMissionType::ClearStoryStage);

    // A set of bits, one for each mission whose reward was taken. With done = 1 and missions = 5,
    // bit 0 is already paid, bit 1 was not reached and bit 2 is granted now, which leaves done =
    // 5. It is a reference, so setting a bit changes the account.
    int32_t& done = change.Account.StageInfos[stage].Mission;
    const int32_t before = done;
    // The place in this list is the number of the mission's bit, so the order must stay as it is,
    // or stored bits would stand for other rewards.
    const ItemInfo* rewards[] = {&row.Mission1Reward, &row.Mission2Reward, &row.Mission3Reward};
    for (int32_t i = 0; i < 3; i++) {
        if (!CheckBit(missions, i) || CheckBit(done, i)) continue;
        done = SetBit(done, i);
        change.Grant(*rewards[i]);
    }
    // Sent only when something new was earned, and then as the whole set of bits, not just the new
    // ones.
    if (done != before) reply.MissionInfos = {done};
}

// Everything that the best score has earned and that was not taken yet.
void GetFixedRewards(Change& change, const CS_StageGetFix& request, SC_StageGetFix& reply) {
    reply.StageIndex = request.StageIndex;
    const auto found = change.Account.StageInfos.find(reply.StageIndex);
    // A stage that was never fought has no record, and so nothing to give.
    Change::Require(found != change.Account.StageInfos.end());
    StageServerInfo& stage = found->second;
    // A temporary StageInfo, filled with the account's numbers, so that the rule for what has been
    // earned is asked of IsFixRewardGetable and not written a second time here.
    StageInfo info;
    info.BestScore = stage.BestScore;
    info.Fixed = stage.Fixed;
    info.Data = &Change::Need(Service<StageTable>().Find(reply.StageIndex));
    // Asks for at least one open reward; a request that would give nothing is refused.
    Change::Require(info.IsFixRewardGetable(info.Fixed));
    // Fixed is both the number of rewards taken and the index of the next one. With Fixed = 1 and
    // a score that is enough for rewards 1 and 2, both are granted and Fixed ends at 3.
    for (; info.IsFixRewardGetable(info.Fixed); info.Fixed++)
        change.Grant(info.Data->StageFixRewards[info.Fixed].Rewards);
    // The account must get the new number as well as the reply, or the same rewards could be taken
    // again.
    reply.Fixed = stage.Fixed = info.Fixed;
}

// One run of a farming stage, with its cost, its rewards and its mission counts. FarmingFinish
// calls it once, FarmingSkip once for each skipped run.
void Farm(Change& change, const StageFarmingData& row, int32_t waves) {
    const auto all = int32_t(row.BattleWaves.size());
    // Also keeps the division below sound: with at least one wave and no more than all of them,
    // all can't be 0.
    Change::Require(waves > 0 && waves <= all);
    if (const auto lesson = row.OpeningStage()) Change::Require(IsCleared(change, *lesson));
    change.Spend(row.ReqItemInfo);
    // Asked for once a run, before the rewards, so that all rewards of the run get the same bonus.
    const int32_t bonus = UseFarmingBonus(change, row.StageFarmingType);
    for (ItemInfo reward : row.Rewards) {  // its share for a part of the waves
        // Rounded down: 10 items for 3 of 4 waves give 30 / 4 = 7, and a single item gives 0
        // unless all waves were cleared. The product is made in 64 bits, as it could overflow 32.
        reward.Count = int32_t(int64_t(reward.Count) * waves / all);
        change.Grant(reward, bonus);
    }
    GrantEventMaterials(change);
    change.Count(eAchievementMissionType::ClearFarmingStage);
    // Counts on the missions of the farming types standing in the same order as the types, which
    // begin at 1. Type 3 gives ClearFarmingStageType1 + 2. A type put in between in just one of
    // the two enums would shift the counts.
    const auto ofType =
        int32_t(eAchievementMissionType::ClearFarmingStageType1) + int32_t(row.StageFarmingType) - 1;
    change.Count(eAchievementMissionType(ofType));
}

void FarmingFinish(Change& change, const CS_StageFarmingFinish& request, SC_StageFarmingFinish&) {
    const StageFarmingData& row = Change::Need(Service<StageFarmingTable>().Find(request.StageIndex));
    const bool isClear = request.IsClear;
    // A win without a single wave contradicts itself and is refused. A loss without waves is
    // accepted and changes nothing.
    Change::Require(request.ClearWaveCount > 0 || !isClear);
    // A lost run that cleared some waves is paid for them, and costs its entry as well. The
    // heroes' battles are counted for a win alone.
    if (request.ClearWaveCount > 0) Farm(change, row, request.ClearWaveCount);
    if (isClear) CountBattle(change, request.DeckIndex);
}

void FarmingSkip(Change& change, const CS_StageFarmingSkip& request, SC_StageFarmingSkip&) {
    const StageFarmingData& row = Change::Need(Service<StageFarmingTable>().Find(request.StageIndex));
    const int32_t times = request.Skip;
    Change::Require(times > 0 && times <= MostFieldTripsSkipped);
    // The skip items for all runs are taken at once; the entry cost of each run is taken by Farm
    // on top of that.
    change.Spend(ItemTable::FARMINGSTAGE_SKIP_DEFINE_INDEX, times);
    // Each run is settled by itself, with its own checks, bonus and rounding. Three runs over half
    // the waves of a reward of 5 give 2 + 2 + 2 = 6, not 15 / 2 = 7.
    for (int32_t i = 0; i < times; i++) Farm(change, row, request.ClearWaveCount);
}

// 1 when an advertisement paid for it.
void Rebirth(Change& change, const CS_StageBattleRebirthItem& request, SC_StageBattleRebirthItem&) {
    if (request.Ad == 0)
        change.Spend(ItemTable::BATTLEREBIRTH_INDEX, 1);
    else
        change.Count(eAchievementMissionType::AdViewCount);
}

// A hero's power is known only to the game, whose word is taken for it.
bool IsUnlocked(const Change& change, const CharacterStoryStageData& node) {
    const PlayerView player(change.Account, change.Now);
    const auto hero = player.Heroes->GetCharacterInfoByGroup(node.Group);
    // INT32_MAX is passed as the hero's power, so no demand for power can fail here, while the
    // other conditions of the node still count. Without the hero the node stays locked.
    return hero && player.Heroes->IsStoryNodeUnlocked(node, *hero, INT32_MAX);
}

// The nodes of a hero's story come one after the other.
void StoryFinish(Change& change, const CS_CharacterStoryFinish& request, SC_CharacterStoryFinish& reply) {
    const int32_t group = request.Group, node = request.Node;
    const auto nodes = Service<CharacterStoryStageTable>().OfGroup(group);
    const auto row = std::ranges::find(nodes, node, &CharacterStoryStageData::NodeIndex);
    CharacterServerInfo& hero = change.Character(group);
    // The order matters: row may be read only after it is known to exist. With Story = 4, nodes up
    // to 5 pass and 6 is refused.
    Change::Require(row != nodes.end() && node <= hero.Story + 1 && IsUnlocked(change, **row));
    // Nodes other than talks are battles in the stage that NodeValue1 names. They are noted as
    // won, and a score above 0 goes to that stage's ranking.
    if ((*row)->NodeType != eCharacterStoryStageNodeType::Talk) {
        const int32_t stage = (*row)->NodeValue1, score = request.Score;
        Note(change, stage, score, true, reply);
        if (score > 0) change.Scores.push_back({stage, uint32_t(score)});
    }
    // An earlier node may be played again for a better score, but its rewards are given just once.
    // Story is the last node finished.
    if (node <= hero.Story) return;
    hero.Story = node;
    change.Grant((*row)->RewardInfos);
}

// --- Ability test: a season of bosses, with a grade that follows the scores ---

AbilityTestStageServerInfo& AbilityTestStage(Change& change, int32_t season, int32_t stage) {
    // The way to a stage's record for both the battle and its reward. The season must be the
    // account's current one and must list the stage; only then is a record made for it. What comes
    // back refers into the account, so the callers' changes are kept.
    Change::Require(season == change.Account.AbilityTestInfo.Season);
    Change::Require(
        std::ranges::count(Change::Need(Service<AbilityTestTable>().Find(season)).StageIndexList, stage));
    return change.Account.AbilityTestInfo.StageInfos[stage];
}

void AbilityTestFinish(Change& change, const CS_StageAbilityTestFinish& request,
                       SC_StageAbilityTestFinish& reply) {
    AbilityTestStageServerInfo& stage = AbilityTestStage(change, request.Season, request.StageIndex);
    // Kept for a lost battle too, unlike in Note. Negative scores count as 0 here as well.
    stage.BestScore = std::max(stage.BestScore, uint32_t(std::max(request.Score, 0)));
    reply.AbilityTestStageInfos[request.StageIndex] = stage;
    if (!request.IsClear) return;
    CountBattle(change, request.DeckIndex);
    change.Count(eAchievementMissionType::ClearAbilityTest);
}

void AbilityTestReward(Change& change, const CS_StageAbilityTestGetReward& request,
                       SC_StageAbilityTestGetReward& reply) {
    AbilityTestStageServerInfo& stage = AbilityTestStage(change, request.Season, request.StageIndex);
    const auto& row = Change::Need(Service<AbilityTestStageTable>().Find(request.StageIndex));
    // The reward is given once. The unsigned score is widened first, so that it compares with the
    // table's number by value.
    Change::Require(!stage.Geted && int64_t(stage.BestScore) >= row.ReqScore);
    stage.Geted = true;
    change.Grant(row.RewardInfo);
    // Copied after Geted is set, so the game sees the reward as taken.
    reply.AbilityTestStageInfos[request.StageIndex] = stage;
}

// For the grade in which that season was sat. Who stayed away gets nothing.
void LastSeasonReward(Change& change, const CS_StageAbilityTestLastSeasonReward& request,
                      SC_StageAbilityTestLastSeasonReward&) {
    auto& test = change.Account.AbilityTestInfo;
    Change::Require(request.Season == test.Season && !test.IsLastSeasonGeted);
    test.IsLastSeasonGeted = true;
    // The request names the current season, but the rewards come from the row of the season in
    // SatAbilityTest. Without such a row nothing is granted, yet the flag above is set, so the
    // question is settled for this season.
    const AbilityTestData* row = Service<AbilityTestTable>().Find(change.Account.SatAbilityTest);
    if (!row) return;
    const auto rewards = row->GradeRewards();
    // Grades count from 1 and the list from 0: grade 1 takes rewards[0]. The check keeps the index
    // inside the list.
    Change::Require(test.LastSeasonGrade >= 1 && test.LastSeasonGrade <= std::ssize(rewards));
    change.Grant(*rewards[test.LastSeasonGrade - 1]);
}

// --- Olympiad and costume stages ---

// The rankings of the olympiad stand beside those of the stages.
int32_t OlympiadBoard(int32_t stage) { return -stage; }

// Keeps a hero's data and skin as they are now, to be stored with a score. The key is the slot, so
// an empty slot leaves a gap and the others keep their places. An unknown deck gives an empty
// squad.
Change::Squad SquadInDeck(const Account& account, int32_t index) {
    Change::Squad squad;
    const auto deck = account.DeckInfos.find(index);
    for (size_t slot = 0; deck != account.DeckInfos.end() && slot < deck->second.size(); slot++)
        if (const auto hero = account.CharacterInfos.find(deck->second[slot]);
            hero != account.CharacterInfos.end())
            squad[int32_t(slot)] = {hero->second.DataIndex, hero->second.Skin};
    return squad;
}

void OlympiadFinish(Change& change, const CS_StageOlympiadFinish& request, SC_StageOlympiadFinish&) {
    const int32_t stage = request.StageIndex, score = request.Score;
    const OlympiadData& row = Change::Need(Service<OlympiadTable>().Find(stage));
    Change::Require(change.IsRunning(row.StartTime, row.EndTime), eErrorCode::FailStageOlympiadFinish);
    const auto today = eAchievementMissionType::OlympiadDailyClear;
    // The counter that a win raises below also closes the day. After a win further battles are
    // refused, while lost ones may be repeated.
    Change::Require(ValueOf(change.Account.AchievementDailyInfos, int32_t(today)) == 0);  // one win a day
    // Stands before the test for a win, so the score of a lost battle is ranked too, other than in
    // Finish.
    if (score > 0)
        change.Scores.push_back(
            {OlympiadBoard(stage), uint32_t(score), SquadInDeck(change.Account, request.DeckIndex)});
    change.Count(eAchievementMissionType::OlympiadScore, score);
    if (!request.IsClear) return;
    CountBattle(change, request.DeckIndex);
    change.Count(eAchievementMissionType::OlympiadDailyClear);
    change.Count(eAchievementMissionType::OlympiadPhaseClear);
}

// One boss that comes back, stronger, as often as it falls.
void CostumeFinish(Change& change, const CS_StageCostumeFinish& request, SC_StageCostumeFinish&) {
    const StageData& row = Change::Need(Service<StageTable>().Find(request.StageIndex));
    const int32_t waves = request.ClearWaveCount;
    Change::Require(row.StageType == eStageType::Costume && waves >= 0 && waves <= MostCostumeWaves);
    // Whoever did not beat the boss once pays nothing and gets nothing.
    if (waves == 0) return;
    // Checked before the cost is taken, so a player whose costumes are at the limit does not pay.
    Change::Require(std::ssize(change.Account.CostumeInfos) < PlayerItems::MAX_COSTUME_COUNT);
    change.Spend(row.ReqItemInfo);
    for (const ItemInfo& reward : row.Rewards) change.Grant(reward, waves);
    CountBattle(change, request.DeckIndex);
    change.Count(eAchievementMissionType::ClearCostumeStage);
}

// --- Rankings ---

// Who reaches a rival's score has passed that rival.
std::vector<Change::Ranked> BoardWithRivals(const Change& change, int32_t board, std::optional<int32_t> best) {
    // Players come first in the list and the rivals behind them. The stable sort keeps that order
    // for equal scores, so a player with 5000 stands above a rival with 5000.
    std::vector<Change::Ranked> all = change.Leaderboard(board);
    if (best) std::ranges::move(RivalsOn(board, *best), std::back_inserter(all));
    StableSort(all, &Change::Ranked::Score, std::greater());
    return all;
}

// They are always up to date.
void BuildLeaderBoards(Change&, const CS_LeaderboardBuildStageAll&, SC_LeaderboardBuildStageAll&) {}

void GetLeaderBoard(Change& change, const CS_GetLeaderBoard& request, SC_GetLeaderBoard& reply) {
    reply.Index = request.Index;
    const StageData* row = Service<StageTable>().Find(request.Index);
    // An index without a stage is not refused here: it gives a ranking without rivals.
    const auto board = BoardWithRivals(change, request.Index, row ? BestRivalScoreOf(*row) : std::nullopt);
    reply.Infos.emplace(board.begin(), board.end());
}

// With the squad that made each score.
void GetLeaderBoardOlympiad(Change& change, const CS_GetLeaderBoardOlympiad& request,
                            SC_GetLeaderBoardOlympiad& reply) {
    const OlympiadData& row = Change::Need(Service<OlympiadTable>().Find(request.Index));
    reply.Index = row.Index;
    reply.Infos = BoardWithRivals(change, OlympiadBoard(row.Index), BestRivalScoreOf(row));
    // Owner is left untouched for a player who has no score on this ranking.
    if (const auto own = change.OwnEntry(OlympiadBoard(reply.Index))) reply.Owner = *own;
}

}  // namespace

// Made on the first call and kept from then on. The handlers are local to this namespace, so a new
// one can be reached only after it gets a line here.
const RequestTable& StageRequests() {
    static const RequestTable table = {
        On<Finish>(),
        On<GetFixedRewards>(),
        On<FarmingFinish>(eContentsType::Farming),
        On<FarmingSkip>(eContentsType::Farming),
        On<AbilityTestFinish>(eContentsType::AbilityTest),
        On<AbilityTestReward>(eContentsType::AbilityTest),
        On<LastSeasonReward>(),
        On<OlympiadFinish>(eContentsType::Olympiad),
        On<CostumeFinish>(eContentsType::CoordiHouse),
        On<Rebirth>(),
        On<StoryFinish>(),
        On<BuildLeaderBoards>(),
        On<GetLeaderBoard>(),
        On<GetLeaderBoardOlympiad>(),
    };
    return table;
}
