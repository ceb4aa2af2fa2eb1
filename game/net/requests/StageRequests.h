/*
 * Reports finished stages, claims what they give and reads the leaderboards. The finishing
 * requests send what the client saw, such as deck, score or waves, and the replies bring the
 * records that changed because of it, among them counters and events that moved along. The
 * leaderboard calls are built on Query instead of Request, and their replies have no With parts,
 * so they carry no records of the account.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

struct SC_CharacterStoryFinish : Reply<ePacketType::CharacterStoryFinish, WithPID, WithItems, WithEquips,
                                       WithCards, WithCharacters, WithRewards, WithStageResult> {};
// SpendsOrClaims is static and constexpr here, as the answer is the same for each object, in
// contrast to CS_PointShopRefresh, where it depends on a field.
struct CS_CharacterStoryFinish : Request<"Character/StoryFinish", SC_CharacterStoryFinish> {
    int32_t Group = 0, Node = 0, Score = 0;
    FIELDS(Group, Node, Score)
    static constexpr bool SpendsOrClaims() { return false; }  // it reports what was done, which counts in any case
};

struct SC_StageFinish : Reply<ePacketType::StageFinish, WithPID, WithStamina, WithItems, WithStageResult,
                              WithEquips, WithCards, WithCostumes, WithRewards, WithCounters, WithMovedEvents> {
    // Empty when the reply has no mission rewards to tell, which differs from a record whose
    // values are all zero. Check it before reading.
    std::optional<StageFinishMissionRewardServerInfo> MissionInfos;
    FIELDS_OF(Reply, MissionInfos)
};
struct CS_StageFinish : Request<"Stage/StageFinish", SC_StageFinish> {
    int32_t StageIndex = 0, DeckIndex = 0, Score = 0, ClearWaveCount = 0;
    bool IsClear = false;
    int32_t Mission = 0;
    FIELDS(StageIndex, DeckIndex, Score, ClearWaveCount, IsClear, Mission)
};

struct SC_StageGetFix : Reply<ePacketType::StageGetFix, WithPID, WithRewards> {
    int32_t StageIndex = 0;
    // A byte, which a text stream would write as a character; cast it to int to print the number,
    // as AccountDigest does with the Fixed of a stage.
    uint8_t Fixed = 0;
    FIELDS_OF(Reply, StageIndex, Fixed)
};
struct CS_StageGetFix : Request<"Stage/StageGetFix", SC_StageGetFix> {
    int32_t StageIndex = 0;
    FIELDS(StageIndex)
};

struct SC_StageFarmingFinish
    : Reply<ePacketType::StageFarmingFinish, WithPID, WithStamina, WithItems, WithEquips, WithCards, WithGems,
            WithRewards, WithCounters, WithMovedEvents, WithMovedFarmingBonus> {};
struct CS_StageFarmingFinish : Request<"Stage/StageFarmingFinish", SC_StageFarmingFinish> {
    int32_t StageIndex = 0, DeckIndex = 0, ClearWaveCount = 0;
    bool IsClear = false;
    FIELDS(StageIndex, DeckIndex, ClearWaveCount, IsClear)
};

// The same parts as SC_StageFarmingFinish, so a skipped run changes the same kinds of records as a
// played one. A part added to one of the two most likely belongs in the other.
struct SC_StageFarmingSkip
    : Reply<ePacketType::StageFarmingSkip, WithPID, WithStamina, WithItems, WithEquips, WithCards, WithGems,
            WithRewards, WithCounters, WithMovedEvents, WithMovedFarmingBonus> {};
// No DeckIndex and no IsClear, since no battle is reported; Skip is sent instead.
struct CS_StageFarmingSkip : Request<"Stage/StageFarmingSkip", SC_StageFarmingSkip> {
    int32_t StageIndex = 0, ClearWaveCount = 0, Skip = 0;
    FIELDS(StageIndex, ClearWaveCount, Skip)
};

struct SC_StageOlympiadFinish : Reply<ePacketType::StageOlympiadFinish, WithPID, WithCounters, WithMovedEvents> {};
struct CS_StageOlympiadFinish : Request<"Stage/StageOlympiadFinish", SC_StageOlympiadFinish> {
    int32_t StageIndex = 0, DeckIndex = 0, Score = 0;
    bool IsClear = false;
    FIELDS(StageIndex, DeckIndex, Score, IsClear)
};

struct SC_StageAbilityTestFinish
    : Reply<ePacketType::StageAbilityTestFinish, WithPID, WithAbilityTestStages, WithMovedEvents> {};
// The ability test requests send Season next to StageIndex, so a request made around a change of
// season still says which one it means.
struct CS_StageAbilityTestFinish : Request<"Stage/StageAbilityTestFinish", SC_StageAbilityTestFinish> {
    int32_t Season = 0, StageIndex = 0, DeckIndex = 0, Score = 0;
    bool IsClear = false;
    FIELDS(Season, StageIndex, DeckIndex, Score, IsClear)
};

struct SC_StageAbilityTestGetReward
    : Reply<ePacketType::StageAbilityTestGetReward, WithPID, WithAbilityTestStages, WithRewards> {};
struct CS_StageAbilityTestGetReward : Request<"Stage/StageAbilityTestGetReward", SC_StageAbilityTestGetReward> {
    int32_t Season = 0, StageIndex = 0;
    FIELDS(Season, StageIndex)
};

// Brings rewards but no stage records, unlike the other two ability test replies. The request
// names a season and no stage, so it is a claim for the season as a whole.
struct SC_StageAbilityTestLastSeasonReward
    : Reply<ePacketType::StageAbilityTestLastSeasonReward, WithPID, WithRewards> {};
struct CS_StageAbilityTestLastSeasonReward
    : Request<"Stage/StageAbilityTestLastSeasonReward", SC_StageAbilityTestLastSeasonReward> {
    int32_t Season = 0;
    FIELDS(Season)
};

struct SC_StageCostumeFinish : Reply<ePacketType::StageCostumeFinish, WithPID, WithStamina, WithCounters,
                                     WithCostumes, WithRewards, WithMovedEvents> {};
// Sends neither IsClear nor Score, so a lost battle cannot be told apart here by a flag.
struct CS_StageCostumeFinish : Request<"Stage/StageCostumeFinish", SC_StageCostumeFinish> {
    int32_t StageIndex = 0, DeckIndex = 0, ClearWaveCount = 0;
    FIELDS(StageIndex, DeckIndex, ClearWaveCount)
};

struct SC_StageBattleRebirthItem : Reply<ePacketType::StageBattleRebirthItem, WithPID, WithItems> {};
struct CS_StageBattleRebirthItem : Request<"Stage/BattleRebirthItem", SC_StageBattleRebirthItem> {
    int32_t Ad = 0;
    FIELDS(Ad)
};

struct SC_LeaderboardBuildStageAll : Reply<ePacketType::LeaderboardBuildStageAll> {};
struct CS_LeaderboardBuildStageAll : Query<"Leaderboard/BuildStageAll", SC_LeaderboardBuildStageAll> {};

// Index comes back with the rows, so an answer can be put to its stage without keeping the
// request. Infos is optional: no list at all is a different answer from a list with no rows, and
// it must be checked before use.
struct SC_GetLeaderBoard : Reply<ePacketType::GetLeaderBoard> {
    int32_t Index = 0;  // the stage
    std::optional<std::vector<LeaderboardServerInfo>> Infos;
    FIELDS_OF(Reply, Index, Infos)
};
struct CS_GetLeaderBoard : Query<"Leaderboard/GetLeaderBoard", SC_GetLeaderBoard> {
    int32_t Index = 0;
    FIELDS(Index)
};

// Owner is a plain member, not an optional: it exists even when the reply has no Infos, and then
// holds its defaults unless the reply filled it.
struct SC_GetLeaderBoardOlympiad : Reply<ePacketType::GetLeaderBoardOlympiad> {
    int32_t Index = 0;
    std::optional<std::vector<LeaderboardOlympiadServerInfo>> Infos;
    LeaderboardOlympiadServerInfo Owner;  // the player's own row
    FIELDS_OF(Reply, Index, Infos, Owner)
};
struct CS_GetLeaderBoardOlympiad : Query<"Leaderboard/GetLeaderBoardOlympiad", SC_GetLeaderBoardOlympiad> {
    int32_t Index = 0;
    FIELDS(Index)
};
