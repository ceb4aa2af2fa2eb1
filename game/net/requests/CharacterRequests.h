/*
 * Declares the requests that change heroes, their costumes, decks, classes, titles and skills,
 * each with its reply, and two replies that come unasked. A request is tied to its reply by the SC
 * type in its base, and the reply is told by its packet type. Requests whose reply carries WithPID
 * are sent in the default way, while those for decks and for adding or removing titles get no
 * WithPID and are marked eSend::Once. Keep the two together when adding a request here.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

// Group and Title come back in the reply, so it can be applied without looking at the request that
// caused it.
struct SC_CharacterChangeTitle : Reply<ePacketType::CharacterChangeTitle, WithPID> {
    int32_t Group = 0, Title = 0;
    FIELDS_OF(Reply, Group, Title)
};
struct CS_CharacterChangeTitle : Request<"Character/ChangeTitle", SC_CharacterChangeTitle> {
    int32_t Group = 0, Title = 0;
    FIELDS(Group, Title)
};

struct SC_CharacterExpUp : Reply<ePacketType::CharacterExpUp, WithPID, WithItems> {
    int32_t Group = 0;
    uint32_t Exp = 0;
    FIELDS_OF(Reply, Group, Exp)
};
// The counts carry no item index, so they are told apart only by their place: 0, 5, 0 means five
// of the second item and none of the others.
struct CS_CharacterExpUp : Request<"Character/ExpUp", SC_CharacterExpUp> {
    int32_t Group = 0, ItemCount1 = 0, ItemCount2 = 0, ItemCount3 = 0;
    FIELDS(Group, ItemCount1, ItemCount2, ItemCount3)
};

// The hero is named by Group because DataIndex changes with the grade; a search by the new row
// would not find the hero as it was before.
struct SC_CharacterGradeUp : Reply<ePacketType::CharacterGradeUp, WithPID, WithItems> {
    int32_t Group = 0;
    int32_t DataIndex = 0;  // the actor row of the new grade
    int32_t Count = 0;      // surplus copies that are left
    FIELDS_OF(Reply, Group, DataIndex, Count)
};
struct CS_CharacterGradeUp : Request<"Character/GradeUp", SC_CharacterGradeUp> {
    int32_t Group = 0;
    FIELDS(Group)
};

struct SC_CharacterConvert : Reply<ePacketType::CharacterConvert, WithPID, WithCharacters, WithRewards> {};
struct CS_CharacterConvert : Request<"Character/Convert", SC_CharacterConvert> {
    int32_t Group = 0, Count = 0;
    FIELDS(Group, Count)
};

struct SC_CharacterSetSkin : Reply<ePacketType::CharacterSetSkin, WithPID> {
    int32_t Group = 0, Skin = 0;
    FIELDS_OF(Reply, Group, Skin)
};
struct CS_CharacterSetSkin : Request<"Character/SetSkin", SC_CharacterSetSkin> {
    int32_t Group = 0, Skin = 0;
    FIELDS(Group, Skin)
};

// Unlike the reply to SetSkin, this one has no field for the skin; what was bought has to be read
// from its parts.
struct SC_CharacterBuySkin : Reply<ePacketType::CharacterBuySkin, WithPID, WithItems, WithRewards> {};
struct CS_CharacterBuySkin : Request<"Character/BuySkin", SC_CharacterBuySkin> {
    int32_t Skin = 0;
    FIELDS(Skin)
};

// Putting a costume on or taking it off brings characters and no costumes, so the change is to be
// looked for on the hero.
struct SC_CharacterEquipCostume : Reply<ePacketType::CharacterEquipCostume, WithPID, WithCharacters> {};
struct CS_CharacterEquipCostume : Request<"Character/EquipCostume", SC_CharacterEquipCostume> {
    int32_t Group = 0;
    uint32_t Uid = 0;
    FIELDS(Group, Uid)
};

struct SC_CharacterUnequipCostume : Reply<ePacketType::CharacterUnequipCostume, WithPID, WithCharacters> {};
struct CS_CharacterUnequipCostume : Request<"Character/UnequipCostume", SC_CharacterUnequipCostume> {
    int32_t Group = 0;
    uint32_t Uid = 0;
    FIELDS(Group, Uid)
};

// The used-up costume is named apart from the WithCostumes part, so applying this reply takes two
// steps: taking in the costumes it brings, and dropping the one in Remove.
struct SC_CharacterMergeCostume : Reply<ePacketType::CharacterMergeCostume, WithPID, WithCostumes> {
    uint32_t Remove = 0;  // the costume that was used up
    FIELDS_OF(Reply, Remove)
};
struct CS_CharacterMergeCostume : Request<"Character/MergeCostume", SC_CharacterMergeCostume> {
    uint32_t Uid = 0, Material = 0;
    FIELDS(Uid, Material)
};

struct SC_CharacterChangeOptionCostume
    : Reply<ePacketType::CharacterChangeOptionCostume, WithPID, WithItems, WithCostumes> {};
struct CS_CharacterChangeOptionCostume
    : Request<"Character/ChangeOptionCostume", SC_CharacterChangeOptionCostume> {
    uint32_t Uid = 0;
    FIELDS(Uid)
};

struct SC_CharacterGradeUpCostume : Reply<ePacketType::CharacterGradeUpCostume, WithPID, WithItems, WithCostumes> {
};
struct CS_CharacterGradeUpCostume : Request<"Character/GradeUpCostume", SC_CharacterGradeUpCostume> {
    uint32_t Uid = 0;
    FIELDS(Uid)
};

// Sets one deck of exactly three places, while SetMulti below takes several decks at once, each
// with a list of any length.
struct SC_DeckSet : Reply<ePacketType::DeckSet, WithDecks> {};
struct CS_DeckSet : Request<"Deck/Set", SC_DeckSet, eSend::Once> {
    int32_t Index = 0, Actor1 = 0, Actor2 = 0, Actor3 = 0;
    FIELDS(Index, Actor1, Actor2, Actor3)
};

// A deck and the hero group in each of its slots.
struct DeckChange {
    // Starts at -1, so a change that was never filled in is not mistaken for one to deck 0.
    int32_t Key = -1;
    std::vector<int32_t> Value;
    FIELDS(Key, Value)
};
struct SC_DeckSetMulti : Reply<ePacketType::DeckSetMulti, WithDecks> {};
struct CS_DeckSetMulti : Request<"Deck/SetMulti", SC_DeckSetMulti, eSend::Once> {
    std::vector<DeckChange> Decks;
    // The deduced self lets one function serve both const and mutable requests, returning a
    // reference of the same constness. Two changed decks thus go out as a list of two Key and
    // Value pairs, with no Decks around them.
    auto& Body(this auto& self) { return self.Decks; }  // the list is the whole body
};

struct SC_ClassLevelUp : Reply<ePacketType::ClassLevelUp, WithPID, WithClasses, WithItems> {};
struct CS_ClassLevelUp : Request<"Class/LevelUp", SC_ClassLevelUp> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_TitleAdd : Reply<ePacketType::TitleAdd> {
    int32_t Add = 0;
    FIELDS_OF(Reply, Add)
};
struct CS_TitleAdd : Request<"Title/Add", SC_TitleAdd, eSend::Once> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_TitleRemove : Reply<ePacketType::TitleRemove> {
    int32_t Remove = 0;
    FIELDS_OF(Reply, Remove)
};
struct CS_TitleRemove : Request<"Title/Remove", SC_TitleRemove, eSend::Once> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_SkillLevelUp : Reply<ePacketType::SkillLevelUp, WithPID, WithItems, WithSkillLevels> {};
struct CS_SkillLevelUp : Request<"Skill/LevelUp", SC_SkillLevelUp> {
    int32_t Group = 0, Count = 0;
    FIELDS(Group, Count)
};

// The start skill comes back with the characters, whereas levels come in a WithSkillLevels part of
// their own.
struct SC_SetStartSkill : Reply<ePacketType::SetStartSkill, WithPID, WithCharacters> {};
struct CS_SetStartSkill : Request<"Skill/SetStartSkill", SC_SetStartSkill> {
    int32_t Actor = 0, Group = 0;
    FIELDS(Actor, Group)
};

// --- Replies that no request asks for ---

struct SC_CharacterAdd : Reply<ePacketType::CharacterAdd, WithCharacters> {};
// Only the group is told, so the hero has to be found by it.
struct SC_CharacterRemove : Reply<ePacketType::CharacterRemove> {
    int32_t Group = 0;
    FIELDS_OF(Reply, Group)
};
