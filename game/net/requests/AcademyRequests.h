/*
 * Declares the requests for curriculums, the intensive major, comics and the dormitory, each with
 * its reply. A CS type names its path and its SC type and lists what it sends in FIELDS. An SC
 * type names its packet type and the With parts it is built from, and adds fields of its own
 * through FIELDS_OF. The replies to a Request here carry WithPID; the one Query, for the
 * dormitory, does without.
 */
#pragma once

#include "game/data/ActorTypes.h"
#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

struct SC_CurriculumOpen : Reply<ePacketType::CurriculumOpen, WithPID, WithItems, WithCurriculums> {};
struct CS_CurriculumOpen : Request<"Curriculum/Open", SC_CurriculumOpen> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_CurriculumLevelUp : Reply<ePacketType::CurriculumLevelUp, WithPID, WithItems, WithCurriculums> {};
struct CS_CurriculumLevelUp : Request<"Curriculum/LevelUp", SC_CurriculumLevelUp> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

// Only the start brings the WithIntensiveMajor part; collecting the reward and changing the
// teacher bring a StartTime of their own instead.
struct SC_IntensiveMajorStart : Reply<ePacketType::IntensiveMajorStart, WithPID, WithIntensiveMajor> {};
struct CS_IntensiveMajorStart : Request<"IntensiveMajor/Start", SC_IntensiveMajorStart> {};

struct SC_IntensiveMajorGetReward : Reply<ePacketType::IntensiveMajorGetReward, WithPID, WithRewards> {
    int64_t StartTime = 0;
    FIELDS_OF(Reply, StartTime)
};
struct CS_IntensiveMajorGetReward : Request<"IntensiveMajor/GetReward", SC_IntensiveMajorGetReward> {};

struct SC_IntensiveMajorChangeTeacher : Reply<ePacketType::IntensiveMajorChangeTeacher, WithPID, WithRewards> {
    // Test for 0 before taking this for a time.
    int64_t StartTime = 0;  // 0 when no reward was due
    int32_t Teacher = 0;
    FIELDS_OF(Reply, StartTime, Teacher)
};
struct CS_IntensiveMajorChangeTeacher : Request<"IntensiveMajor/ChangeTeacher", SC_IntensiveMajorChangeTeacher> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_IntensiveMajorEnchant : Reply<ePacketType::IntensiveMajorEnchant, WithPID, WithItems> {
    int32_t Weapon = 0;
    // Both lists go by the same index: Try[2] and Success[2] speak of the same slot.
    std::vector<int32_t> Try, Success;  // by slot
    FIELDS_OF(Reply, Weapon, Try, Success)
};
struct CS_IntensiveMajorEnchant : Request<"IntensiveMajor/Enchant", SC_IntensiveMajorEnchant> {
    eWeaponType Weapon = eWeaponType::None;
    FIELDS(Weapon)
};

struct SC_ComicsBuy : Reply<ePacketType::ComicsBuy, WithPID, WithItems, WithRewards, WithComics> {};
struct CS_ComicsBuy : Request<"Comics/Buy", SC_ComicsBuy> {
    int32_t Index = 0;
    FIELDS(Index)
};

// The reply does not repeat the layout, so whoever sends Infos has to keep them to know what the
// room now looks like.
struct SC_DormitoryBatch : Reply<ePacketType::DormitoryBatch, WithPID> {};
struct CS_DormitoryBatch : Request<"Dormitory/Batch", SC_DormitoryBatch> {
    std::vector<int32_t> Infos;
    FIELDS(Infos)
};

struct SC_DormitoryGet : Reply<ePacketType::DormitoryGet, WithDormitoryShop, WithDormitoryMain> {
    std::map<int32_t, int32_t> DormitoryItemInfos;            // furniture owned, by row
    // An empty list differs from an absent one: it is a layout with nothing in it.
    std::optional<std::vector<int32_t>> DormitoryBatchInfos;  // the layout of the room; absent, it stays
    FIELDS_OF(Reply, DormitoryItemInfos, DormitoryBatchInfos)
};
struct CS_DormitoryGet : Query<"Dormitory/Get", SC_DormitoryGet, eSend::Resend> {};

struct SC_DormitoryShopBuy
    : Reply<ePacketType::DormitoryShopBuy, WithPID, WithDormitoryShop, WithItems, WithRewards> {};
struct CS_DormitoryShopBuy : Request<"Dormitory/ShopBuy", SC_DormitoryShopBuy> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_DormitoryGetReward : Reply<ePacketType::DormitoryGetReward, WithPID, WithRewards, WithDormitoryMain> {};
struct CS_DormitoryGetReward : Request<"Dormitory/GetReward", SC_DormitoryGetReward> {};
