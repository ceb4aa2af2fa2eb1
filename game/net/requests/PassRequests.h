/*
 * Covers the passes whose rewards are collected in one go, and the buying of the battle pass and
 * its levels. A request says which pass is meant, by index, hero group or season, and not which
 * rewards: what was due is seen from the reply. The reply brings the rewards together with the
 * state of the pass, so that both change at once.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

struct SC_AcademyPassGetAllReward
    : Reply<ePacketType::AcademyPassGetAllReward, WithPID, WithCharacters, WithItems, WithEquips, WithCards,
            WithGems, WithCostumes, WithRewards, WithAcademyPasses> {};
/* The one request in this file sent with eSend::Once. Its path begins with Account, not with the
   name of the pass. */
struct CS_AcademyPassGetAllReward
    : Request<"Account/AcademyPassGetAllReward", SC_AcademyPassGetAllReward, eSend::Once> {
    int32_t Index = 0;
    FIELDS(Index)
};

/* No separate pass part is needed: what was taken is kept in the hero's own record, as Pass1Geted
   and Pass2Geted, which WithCharacters brings. */
struct SC_CharacterPassGetAllReward : Reply<ePacketType::CharacterPassGetAllReward, WithPID, WithItems, WithEquips,
                                            WithCards, WithGems, WithCharacters, WithRewards> {};
struct CS_CharacterPassGetAllReward : Request<"Character/PassGetAllReward", SC_CharacterPassGetAllReward> {
    int32_t Group = 0;
    FIELDS(Group)
};

struct SC_StageStoryPassGetAllReward
    : Reply<ePacketType::StageStoryPassGetAllReward, WithPID, WithRewards, WithStoryPasses> {};
struct CS_StageStoryPassGetAllReward : Request<"Stage/PassGetAllReward", SC_StageStoryPassGetAllReward> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_BattlePassGetAllReward : Reply<ePacketType::BattlePassGetAllReward, WithPID, WithBattlePass, WithItems,
                                         WithEquips, WithCards, WithCostumes, WithRewards> {};
struct CS_BattlePassGetAllReward : Request<"BattlePass/GetAllReward", SC_BattlePassGetAllReward> {
    int32_t Season = 0;
    FIELDS(Season)
};

struct SC_BattlePassGetAllMission
    : Reply<ePacketType::BattlePassGetAllMission, WithPID, WithAchievements, WithBattlePass> {};
struct CS_BattlePassGetAllMission : Request<"BattlePass/GetAllMission", SC_BattlePassGetAllMission> {
    int32_t Season = 0;
    FIELDS(Season)
};

struct SC_BattlePassBuy1 : Reply<ePacketType::BattlePassBuy1, WithPID, WithItems, WithBattlePass> {};
struct CS_BattlePassBuy1 : Request<"BattlePass/Buy1", SC_BattlePassBuy1> {
    int32_t Season = 0;
    FIELDS(Season)
};

struct SC_BattlePassBuyLevel : Reply<ePacketType::BattlePassBuyLevel, WithPID, WithBattlePass, WithItems> {};
struct CS_BattlePassBuyLevel : Request<"BattlePass/BuyLevel", SC_BattlePassBuyLevel> {
    int32_t Season = 0, BuyLevel = 0;
    FIELDS(Season, BuyLevel)
};
