/*
 * Describes the requests that change items, equipment, gems and cards, with the reply to each.
 * Changed records come back through the With parts; where a reply lacks the part for a kind it
 * changes, its own members say what to update or drop. In this file the requests sent with
 * eSend::Once are the plain add and remove ones, and their replies are the ones without WithPID.
 * FIELDS_OF names the Reply base next to the added members, so the parts stay in the list of
 * fields.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

// The owned costumes come through WithCostumes. RewardInfos must not be added to the account on
// top of them, or the same gain would count twice.
struct SC_CharacterAddCostume : Reply<ePacketType::CharacterAddCostume, WithPID, WithCostumes> {
    std::vector<ItemServerFullInfo> RewardInfos;  // only to be shown
    FIELDS_OF(Reply, RewardInfos)
};
struct CS_CharacterAddCostume : Request<"Character/AddCostume", SC_CharacterAddCostume> {
    int32_t Index = 0, Value1 = 0;
    FIELDS(Index, Value1)
};

struct SC_ItemAdd : Reply<ePacketType::ItemAdd, WithItems, WithEquips, WithCostumes, WithRewards> {};
struct CS_ItemAdd : Request<"Item/Add", SC_ItemAdd, eSend::Once> {
    int32_t DataIndex = 0, Count = 0;
    FIELDS(DataIndex, Count)
};

struct SC_Item2Stamina : Reply<ePacketType::Item2Stamina, WithPID, WithStamina, WithItems> {
    std::map<int32_t, StageServerInfo> StageInfos;  // only for who asked
    FIELDS_OF(Reply, StageInfos)
};
struct CS_Item2Stamina : Request<"Item/Item2Stamina", SC_Item2Stamina> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_ItemRandomCardSelect
    : Reply<ePacketType::ItemRandomCardSelect, WithPID, WithItems, WithCards, WithRewards> {};
struct CS_ItemRandomCardSelect : Request<"Item/ItemRandomCardSelect", SC_ItemRandomCardSelect> {
    int32_t Group = 0, Count = 0;
    FIELDS(Group, Count)
};

struct SC_ItemConsume
    : Reply<ePacketType::ItemConsume, WithPID, WithItems, WithCards, WithGems, WithCostumes, WithRewards> {};
struct CS_ItemConsume : Request<"Item/ItemConsume", SC_ItemConsume> {
    int32_t DataIndex = 0, Count = 0;
    FIELDS(DataIndex, Count)
};

struct SC_EquipInventorySize : Reply<ePacketType::EquipInventorySize, WithPID, WithItems, WithRewards> {};
// Has no fields, so it has no FIELDS line either. The end of the path differs from the name of the
// packet, so neither can be derived from the other and both have to be kept as written.
struct CS_EquipInventorySize : Request<"Equip/PlusEquipInvenSize", SC_EquipInventorySize> {};

struct SC_EquipAdd : Reply<ePacketType::EquipAdd, WithEquips> {};
struct CS_EquipAdd : Request<"Equip/Add", SC_EquipAdd, eSend::Once> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

// A removal cannot be told by sending records, as there is none left to send. The reply therefore
// lists the keys to erase and has no With parts.
struct SC_EquipRemove : Reply<ePacketType::EquipRemove> {
    std::vector<uint32_t> Removes;
    FIELDS_OF(Reply, Removes)
};
struct CS_EquipRemove : Request<"Equip/Remove", SC_EquipRemove, eSend::Once> {
    // Unsigned, unlike the data indexes. Kept in an int32_t, a UId of 3000000000 would turn into
    // -1294967296 and no longer match its piece.
    uint32_t UId = 0;
    FIELDS(UId)
};

// There is no WithEquips here, so the piece itself does not come back: its new level has to be set
// from UId and Level. The items part covers the rest.
struct SC_EquipLevelUp : Reply<ePacketType::EquipLevelUp, WithPID, WithItems> {
    uint32_t UId = 0;
    int32_t Level = 0;
    FIELDS_OF(Reply, UId, Level)
};
struct CS_EquipLevelUp : Request<"Equip/LevelUp", SC_EquipLevelUp> {
    uint32_t UId = 0;
    int32_t Count = 0;
    FIELDS(UId, Count)
};

// As with SC_EquipLevelUp the piece is not sent whole. The one with this UId stays and takes the
// new DataIndex, while the pieces in Removes have to go. Skipping that second step would leave
// used-up pieces in the inventory.
struct SC_EquipGradeUp : Reply<ePacketType::EquipGradeUp, WithPID, WithItems> {
    uint32_t UId = 0;
    int32_t DataIndex = 0;          // the equipment row of the new grade
    std::vector<uint32_t> Removes;  // the pieces that were used up
    FIELDS_OF(Reply, UId, DataIndex, Removes)
};
struct CS_EquipGradeUp : Request<"Equip/GradeUp", SC_EquipGradeUp> {
    uint32_t UId = 0;
    std::vector<uint32_t> Materials;
    FIELDS(UId, Materials)
};

struct SC_Equip : Reply<ePacketType::Equip, WithPID> {
    int32_t ActorGroup = 0;
    uint32_t UId = 0;
    FIELDS_OF(Reply, ActorGroup, UId)
};
// The reply calls its fields ActorGroup and UId, so code that compares the two has to match Group
// with ActorGroup and Uid with UId. The same holds for CS_Unequip.
struct CS_Equip : Request<"Equip/Equip", SC_Equip> {
    int32_t Group = 0;
    uint32_t Uid = 0;
    FIELDS(Group, Uid)
};

struct SC_Unequip : Reply<ePacketType::Unequip, WithPID> {
    int32_t ActorGroup = 0;
    uint32_t UId = 0;
    FIELDS_OF(Reply, ActorGroup, UId)
};
struct CS_Unequip : Request<"Equip/Unequip", SC_Unequip> {
    int32_t Group = 0;
    uint32_t Uid = 0;
    FIELDS(Group, Uid)
};

struct SC_EquipLock : Reply<ePacketType::EquipLock, WithPID> {
    uint32_t UId = 0;
    bool IsLock = false;
    FIELDS_OF(Reply, UId, IsLock)
};
// Sends the wanted state rather than a wish to flip it, so the same request made twice asks for
// the same result. The reply brings UId and IsLock instead of the whole piece.
struct CS_EquipLock : Request<"Equip/EquipLock", SC_EquipLock> {
    uint32_t Uid = 0;
    bool State = false;
    FIELDS(Uid, State)
};

// Both parts are needed because the link is kept on both sides: an equip record has its Gems, and
// a gem record has the EquipUniqueIndex it sits in. Applying one part without the other would
// leave the two in disagreement. SC_UnequipGem has the same parts for the same reason.
struct SC_EquipGem : Reply<ePacketType::EquipGem, WithPID, WithEquips, WithGems> {};
struct CS_EquipGem : Request<"Equip/EquipGem", SC_EquipGem> {
    uint32_t UId = 0;
    int32_t GemDataIndex = 0, Slot = 0;
    FIELDS(UId, GemDataIndex, Slot)
};

struct SC_UnequipGem : Reply<ePacketType::UnequipGem, WithPID, WithEquips, WithGems> {};
struct CS_UnequipGem : Request<"Equip/UnequipGem", SC_UnequipGem> {
    uint32_t UId = 0;
    int32_t GemDataIndex = 0, Slot = 0;
    FIELDS(UId, GemDataIndex, Slot)
};

// Deletes lists the pieces to erase, since no equips part comes along; what they yielded is in
// WithRewards. The request takes a list too, so many pieces can go in one call.
struct SC_EquipDisassemble : Reply<ePacketType::EquipDisassemble, WithPID, WithRewards> {
    std::vector<uint32_t> Deletes;
    FIELDS_OF(Reply, Deletes)
};
struct CS_EquipDisassemble : Request<"Equip/Disassemble", SC_EquipDisassemble> {
    std::vector<uint32_t> UIds;
    FIELDS(UIds)
};

struct SC_EquipGemSlotOpen : Reply<ePacketType::EquipGemSlotOpen, WithPID, WithEquips, WithItems> {};
struct CS_EquipGemSlotOpen : Request<"Equip/EquipGemSlotOpen", SC_EquipGemSlotOpen> {
    uint32_t UId = 0;
    FIELDS(UId)
};

struct SC_GemAdd : Reply<ePacketType::GemAdd, WithGems, WithRewards> {};
struct CS_GemAdd : Request<"Gem/Add", SC_GemAdd, eSend::Once> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_GemRemove : Reply<ePacketType::GemRemove> {
    std::vector<int32_t> Removes;
    FIELDS_OF(Reply, Removes)
};
struct CS_GemRemove : Request<"Gem/Remove", SC_GemRemove, eSend::Once> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_GemLevelUp : Reply<ePacketType::GemLevelUp, WithPID, WithGems, WithItems> {
    int32_t Success = 0, Fail = 0;  // tries
    FIELDS_OF(Reply, Success, Fail)
};
struct CS_GemLevelUp : Request<"Gem/LevelUp", SC_GemLevelUp> {
    int32_t DataIndex = 0, Count = 0;
    FIELDS(DataIndex, Count)
};

// The request has no Count, so Success and Fail together are what tells how many tries were made:
// 3 and 2 mean five tries.
struct SC_GemLevelUpMax : Reply<ePacketType::GemLevelUpMax, WithPID, WithGems, WithItems> {
    int32_t Success = 0, Fail = 0;
    FIELDS_OF(Reply, Success, Fail)
};
struct CS_GemLevelUpMax : Request<"Gem/LevelUpMax", SC_GemLevelUpMax> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_GemConvert : Reply<ePacketType::GemConvert, WithPID, WithGems, WithRewards> {};
struct CS_GemConvert : Request<"Gem/Convert", SC_GemConvert> {
    int32_t DataIndex = 0, Count = 0;
    FIELDS(DataIndex, Count)
};

struct SC_CardAdd : Reply<ePacketType::CardAdd, WithCards> {};
struct CS_CardAdd : Request<"Card/Add", SC_CardAdd, eSend::Once> {
    int32_t Group = 0, Count = 0;
    FIELDS(Group, Count)
};

struct SC_CardRemove : Reply<ePacketType::CardRemove> {
    std::vector<int32_t> Removes;  // groups
    FIELDS_OF(Reply, Removes)
};
// Cards are named by group and not by DataIndex, here and in the other card requests. The player's
// CardInfos is keyed by group as well, so the groups in Removes can be looked up there directly.
struct CS_CardRemove : Request<"Card/Remove", SC_CardRemove, eSend::Once> {
    int32_t CardGroup = 0;
    FIELDS(CardGroup)
};

struct SC_CardGradeUp : Reply<ePacketType::CardGradeUp, WithPID, WithCards, WithItems> {};
struct CS_CardGradeUp : Request<"Card/GradeUp", SC_CardGradeUp> {
    int32_t CardGroup = 0;
    FIELDS(CardGroup)
};

struct SC_CardLevelUp : Reply<ePacketType::CardLevelUp, WithPID, WithCards, WithItems> {};
struct CS_CardLevelUp : Request<"Card/LevelUp", SC_CardLevelUp> {
    int32_t CardGroup = 0, Count = 0;
    FIELDS(CardGroup, Count)
};

struct SC_CardConvert : Reply<ePacketType::CardConvert, WithPID, WithCards, WithRewards> {};
struct CS_CardConvert : Request<"Card/Convert", SC_CardConvert> {
    int32_t CardGroup = 0, Count = 0;
    FIELDS(CardGroup, Count)
};

struct SC_CardConvertAll : Reply<ePacketType::CardConvertAll, WithPID, WithCards, WithRewards> {};
struct CS_CardConvertAll : Request<"Card/ConvertAll", SC_CardConvertAll> {
    std::vector<int32_t> CardGroups;
    FIELDS(CardGroups)
};

// Has WithCharacters and no WithCards, because the slots belong to the hero: its record holds
// Cards[0] to Cards[2], and the card's own record does not change. SC_CardUnequip works the same
// way.
struct SC_CardEquip : Reply<ePacketType::CardEquip, WithPID, WithCharacters> {};
struct CS_CardEquip : Request<"Card/Equip", SC_CardEquip> {
    int32_t CardGroup = 0, ActorGroup = 0, SlotIndex = 0;
    FIELDS(CardGroup, ActorGroup, SlotIndex)
};

struct SC_CardUnequip : Reply<ePacketType::CardUnequip, WithPID, WithCharacters> {};
struct CS_CardUnequip : Request<"Card/Unequip", SC_CardUnequip> {
    int32_t CardGroup = 0, ActorGroup = 0, SlotIndex = 0;
    FIELDS(CardGroup, ActorGroup, SlotIndex)
};

struct SC_CardExceed : Reply<ePacketType::CardExceed, WithPID, WithCards, WithItems> {};
struct CS_CardExceed : Request<"Card/Exceed", SC_CardExceed> {
    int32_t CardGroup = 0;
    FIELDS(CardGroup)
};
