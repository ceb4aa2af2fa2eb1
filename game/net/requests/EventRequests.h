/*
 * Declares the requests of the season events, each with its reply, and three resets that come
 * unasked. Every request names its Season, which starts at 0 and has to be set by the sender.
 * Every reply to one carries WithPID and the part that holds the state of its own event, so
 * progress and gains arrive together. The remaining parts say what kinds of goods the reply can
 * bring, and they differ from event to event: a new kind of reward needs its part added to the
 * reply.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

// Adding material brings no rewards here; they are asked for separately with EventDavuduGetReward.
struct SC_EventDavuduAddMaterial : Reply<ePacketType::EventDavuduAddMaterial, WithPID, WithItems, WithDavudu> {};
struct CS_EventDavuduAddMaterial : Request<"Event/DavuduAddMaterial", SC_EventDavuduAddMaterial> {
    int32_t Season = 0;
    FIELDS(Season)
};

struct SC_EventDavuduGetReward : Reply<ePacketType::EventDavuduGetReward, WithPID, WithDavudu, WithGems, WithCards,
                                       WithCostumes, WithRewards> {};
struct CS_EventDavuduGetReward : Request<"Event/DavuduGetReward", SC_EventDavuduGetReward> {
    int32_t Season = 0;
    FIELDS(Season)
};

// The request names no single achievement, only the season, so one reply has to cover whatever was
// collected.
struct SC_EventDavuduGetAllEventAchievement : Reply<ePacketType::EventDavuduGetAllEventAchievement, WithPID,
                                                    WithDavudu, WithGems, WithCards, WithCostumes, WithRewards> {};
struct CS_EventDavuduGetAllEventAchievement
    : Request<"Event/DavuduGetAllEventAchievement", SC_EventDavuduGetAllEventAchievement> {
    int32_t Season = 0;
    FIELDS(Season)
};

// This reply carries WithItems, which the one for all achievements of the same event does not.
struct SC_EventVaviGetSlotReward : Reply<ePacketType::EventVaviGetSlotReward, WithPID, WithVavi, WithGems,
                                         WithCards, WithItems, WithCostumes, WithRewards> {};
struct CS_EventVaviGetSlotReward : Request<"Event/VaviGetSlotReward", SC_EventVaviGetSlotReward> {
    // SlotIndex starts at -1, so a slot nobody chose does not pass for slot 0.
    int32_t Season = 0, SlotIndex = -1;
    FIELDS(Season, SlotIndex)
};

struct SC_EventVaviGetAllEventAchievement : Reply<ePacketType::EventVaviGetAllEventAchievement, WithPID, WithVavi,
                                                  WithGems, WithCards, WithCostumes, WithRewards> {};
struct CS_EventVaviGetAllEventAchievement
    : Request<"Event/VaviGetAllEventAchievement", SC_EventVaviGetAllEventAchievement> {
    int32_t Season = 0;
    FIELDS(Season)
};

// In contrast to Davudu, one reply brings both the items and the rewards, and there is no separate
// request to collect them.
struct SC_EventZozovuAddMaterial : Reply<ePacketType::EventZozovuAddMaterial, WithPID, WithItems, WithGems,
                                         WithCards, WithCostumes, WithRewards, WithZozovu> {};
struct CS_EventZozovuAddMaterial : Request<"Event/ZozovuAddMaterial", SC_EventZozovuAddMaterial> {
    int32_t Season = 0, Slot = -1;
    FIELDS(Season, Slot)
};

struct SC_EventZozovuGetAllEventAchievement : Reply<ePacketType::EventZozovuGetAllEventAchievement, WithPID,
                                                    WithZozovu, WithGems, WithCards, WithCostumes, WithRewards> {};
struct CS_EventZozovuGetAllEventAchievement
    : Request<"Event/ZozovuGetAllEventAchievement", SC_EventZozovuGetAllEventAchievement> {
    int32_t Season = 0;
    FIELDS(Season)
};

struct SC_EventSevenMissionGetReward : Reply<ePacketType::EventSevenMissionGetReward, WithPID, WithEvent7,
                                             WithGems, WithCards, WithCostumes, WithRewards> {};
struct CS_EventSevenMissionGetReward : Request<"Event/SevenMissionGetReward", SC_EventSevenMissionGetReward> {
    int32_t Season = 0, Day = 0;
    FIELDS(Season, Day)
};

// Has the same fields and parts as the reply above, but its own packet type and path, so the two
// must not be interchanged.
struct SC_EventSevenMissionGetReward2 : Reply<ePacketType::EventSevenMissionGetReward2, WithPID, WithEvent7,
                                              WithGems, WithCards, WithCostumes, WithRewards> {};
struct CS_EventSevenMissionGetReward2 : Request<"Event/SevenMissionGetReward2", SC_EventSevenMissionGetReward2> {
    int32_t Season = 0, Day = 0;
    FIELDS(Season, Day)
};

// The only reply to an event request that can bring characters.
struct SC_EventOnBoardingGetReward
    : Reply<ePacketType::EventOnBoardingGetReward, WithPID, WithOnBoarding, WithCharacters, WithEquips, WithGems,
            WithCards, WithCostumes, WithRewards> {};
struct CS_EventOnBoardingGetReward : Request<"Event/OnBoardingGetReward", SC_EventOnBoardingGetReward> {
    int32_t Season = 0, RewardIndex = 0;
    FIELDS(Season, RewardIndex)
};

// The request names just the season, so the cell is not the player's choice: it is known only once
// Index has come, and a wheel has to be stopped by it.
struct SC_EventRoulletSpin : Reply<ePacketType::EventRoulletSpin, WithPID, WithRoullet, WithItems, WithEquips,
                                   WithGems, WithCards, WithCostumes, WithRewards> {
    int32_t Index = 0;  // the cell that the wheel stops on
    FIELDS_OF(Reply, Index)
};
struct CS_EventRoulletSpin : Request<"Event/RoulletSpin", SC_EventRoulletSpin> {
    int32_t Season = 0;
    FIELDS(Season)
};

// Here the player does choose, and the chosen place goes out as Slot; the reply has no index of
// its own and tells the board through WithGachaBoard.
struct SC_EventGachaBoard : Reply<ePacketType::EventGachaBoard, WithPID, WithGachaBoard, WithItems, WithEquips,
                                  WithGems, WithCards, WithCostumes, WithRewards> {};
struct CS_EventGachaBoard : Request<"Event/GachaBoard", SC_EventGachaBoard> {
    int32_t Season = 0, Slot = -1;
    FIELDS(Season, Slot)
};

// No field tells the roll itself, so where it led has to be read from the WithMarble part.
struct SC_EventMarbleRoll : Reply<ePacketType::EventMarbleRoll, WithPID, WithMarble, WithItems, WithEquips,
                                  WithGems, WithCards, WithCostumes, WithRewards> {};
struct CS_EventMarbleRoll : Request<"Event/MarbleRoll", SC_EventMarbleRoll> {
    int32_t Season = 0;
    FIELDS(Season)
};

struct SC_EventSkinGetReward : Reply<ePacketType::EventSkinGetReward, WithPID, WithEventSkin, WithRewards> {};
struct CS_EventSkinGetReward : Request<"Event/SkinGetReward", SC_EventSkinGetReward> {
    // Slot starts at 0 here, not at -1 as in the requests above, so one left unset reads as slot
    // 0.
    int32_t Season = 0, Slot = 0;
    FIELDS(Season, Slot)
};

// The final reward belongs to the season as a whole, so the request has no slot.
struct SC_EventSkinGetFinalReward
    : Reply<ePacketType::EventSkinGetFinalReward, WithPID, WithEventSkin, WithRewards> {};
struct CS_EventSkinGetFinalReward : Request<"Event/SkinGetFinalReward", SC_EventSkinGetFinalReward> {
    int32_t Season = 0;
    FIELDS(Season)
};

// --- Replies that no request asks for ---

struct SC_EventDavuduReset : Reply<ePacketType::EventDavuduReset, WithItems, WithDavudu> {};
// Like the other two resets it brings items along with the event's state, but no WithPID and no
// rewards, and it has no field of its own for the season.
struct SC_EventVaviReset : Reply<ePacketType::EventVaviReset, WithItems, WithVavi> {};
struct SC_EventZozovuReset : Reply<ePacketType::EventZozovuReset, WithItems, WithZozovu> {};
