/*
 * Pairs the draw requests with their replies. A request names its path and its reply type as
 * template arguments, so the choice of a CS_ struct settles which SC_ struct the answer is read
 * into. The replies here have no members of their own: what was drawn or changed comes through
 * their With parts, and FIELDS lists what a request carries.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

struct SC_Gacha : Reply<ePacketType::Gacha, WithPID, WithCharacters, WithItems, WithEquips, WithCards, WithGachas,
                        WithRewards> {};
struct CS_Gacha : Request<"Gacha/Gacha", SC_Gacha> {
    int32_t Index = 0, Count = 0;
    FIELDS(Index, Count)
};

struct SC_AdGacha : Reply<ePacketType::AdGacha, WithPID, WithCharacters, WithItems, WithEquips, WithCards,
                          WithGachas, WithRewards> {};
struct CS_AdGacha : Request<"Gacha/AdGacha", SC_AdGacha> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_SpecialActorGacha : Reply<ePacketType::SpecialActorGacha, WithPID, WithPurchases, WithCharacters,
                                    WithItems, WithEquips, WithCards, WithGachas, WithRewards> {};
/* Receipts and Price travel together, as in CS_IAPPurchase, and among the replies of this file the
   one to this request has WithPurchases. */
struct CS_SpecialActorGacha : Request<"Gacha/SpecialActorGacha", SC_SpecialActorGacha> {
    int32_t Index = 0, ChoiceGroup = 0, ShopIndex = 0;
    std::string Receipts;
    Decimal Price;
    FIELDS(Index, ChoiceGroup, ShopIndex, Receipts, Price)
};

struct SC_GachaBonusReward
    : Reply<ePacketType::GachaBonusReward, WithPID, WithCharacters, WithEquips, WithGachas, WithRewards> {};
struct CS_GachaBonusReward : Request<"Gacha/BonusReward", SC_GachaBonusReward> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_GachaBuyTicket : Reply<ePacketType::GachaBuyTicket, WithPID, WithItems, WithRewards> {};
struct CS_GachaBuyTicket : Request<"Gacha/BuyTicket", SC_GachaBuyTicket> {
    int32_t Index = 0, Count = 0;
    FIELDS(Index, Count)
};
