#include <algorithm>

#include "engine/base/Services.h"
#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/player/WeaponFit.h"
#include "game/player/records/ItemRecords.h"
#include "server/Requests.h"

namespace {

constexpr int32_t InventoryStep = 10, InventoryPrice = 200, MostExtraInventory = 120;
constexpr int32_t MostBoxes = 20;
constexpr int32_t ClosedSocket = -1;

const EquipData& RowOf(const EquipServerInfo& equip) {
    return Change::Need(Service<EquipTable>().Find(equip.DataIndex));
}
const CardData& RowOf(const CardServerInfo& card) {
    return Change::Need(Service<CardTable>().Find(card.DataIndex));
}

// The records that the game calculates costs with.
EquipInfo InfoOf(const EquipServerInfo& equip) {
    EquipInfo info;
    info.Level = equip.Level, info.Data = &RowOf(equip);
    return info;
}
CardInfo InfoOf(const CardServerInfo& card) {
    CardInfo info;
    info.Level = card.Level, info.Count = card.Count, info.Data = &RowOf(card);
    return info;
}

// --- Equipment ---

void TakeOff(Change& change, uint32_t uniqueIndex) {
    change.Equip(uniqueIndex).EquipActorGroup = 0;
    for (auto& [group, hero] : change.Account.CharacterInfos)
        std::ranges::replace(hero.EquipInfos, uniqueIndex, 0u);
}

void Wear(Change& change, const Body& body, SC_Equip& reply) {
    const int32_t group = body["Group"];
    const uint32_t uniqueIndex = body["Uid"];
    CharacterServerInfo& hero = change.Character(group);
    EquipServerInfo& equip = change.Equip(uniqueIndex);
    const EquipData& row = RowOf(equip);
    const auto slot = size_t(row.EquipPart) - 1;
    Change::Require(slot < 6);
    if (row.EquipPart == eEquipPart::Weapon)
        Change::Require(Fits(row, Change::Need(Service<ActorTable>().Find(hero.DataIndex))));
    hero.EquipInfos.resize(6);
    if (const uint32_t worn = hero.EquipInfos[slot]) TakeOff(change, worn);
    TakeOff(change, uniqueIndex);
    hero.EquipInfos[slot] = uniqueIndex;
    equip.EquipActorGroup = group;
    reply.ActorGroup = group, reply.UId = uniqueIndex;
}

void Unwear(Change& change, const Body& body, SC_Unequip& reply) {
    reply.ActorGroup = body["Group"], reply.UId = body["Uid"];
    Change::Require(change.Equip(reply.UId).EquipActorGroup == reply.ActorGroup);
    TakeOff(change, reply.UId);
}

void Lock(Change& change, const Body& body, SC_EquipLock& reply) {
    reply.UId = body["Uid"], reply.IsLock = body["State"];
    change.Equip(reply.UId).Lock = reply.IsLock;
}

void EquipLevelUp(Change& change, const Body& body, SC_EquipLevelUp& reply) {
    const int32_t count = body["Count"];
    reply.UId = body["UId"];
    EquipServerInfo& equip = change.Equip(reply.UId);
    Change::Require(count > 0 && count <= EquipInfo::GetMaxLevel() - equip.Level);
    const LevelUpCost cost = InfoOf(equip).GetLevelUpRequirements(count);
    change.Spend(ItemTable::GOLD_INDEX, cost.Gold);
    change.Spend(ItemTable::EQUIP_EXPUP_INDEX, cost.Material);
    reply.Level = equip.Level += count;
    change.Count(eAchievementMissionType::WeaponLevelUpCount, count);
}

// Whether a piece may be used up.
void RequireSpare(Change& change, uint32_t uniqueIndex) {
    const EquipServerInfo& equip = change.Equip(uniqueIndex);
    Change::Require(!equip.Lock && equip.EquipActorGroup == 0);
    Change::Require(std::ranges::none_of(equip.Gems, [](int32_t gem) { return gem > 0; }));
}

void EquipGradeUp(Change& change, const Body& body, SC_EquipGradeUp& reply) {
    reply.UId = body["UId"], reply.Removes = body["Materials"].As<std::vector<uint32_t>>();
    EquipServerInfo& equip = change.Equip(reply.UId);
    const EquipData& row = RowOf(equip);
    Change::Require(row.Grade < eEquipGrade::Epic && reply.Removes.size() == size_t(row.Grade) + 1);
    for (const uint32_t material : reply.Removes) {
        RequireSpare(change, material);
        Change::Require(material != reply.UId && RowOf(change.Equip(material)).Group == row.Group);
        change.Account.EquipInfos.erase(material);  // so that none counts twice
    }
    change.Spend(ItemTable::GOLD_INDEX, row.GradeUpGoldCount);
    const auto rows = Service<EquipTable>().OfGroup(row.Group);
    const auto next = std::ranges::find(rows, eEquipGrade(uint8_t(row.Grade) + 1), &EquipData::Grade);
    Change::Require(next != rows.end());
    reply.DataIndex = equip.DataIndex = (*next)->Index;
    change.Count(eAchievementMissionType::WeaponGradeUpCount);
}

// Half of the material that went into its levels comes back, and a little for the piece itself.
void Disassemble(Change& change, const Body& body, SC_EquipDisassemble& reply) {
    reply.Deletes = body["UIds"].As<std::vector<uint32_t>>();
    Change::Require(!reply.Deletes.empty());
    int32_t material = 0;
    for (const uint32_t uniqueIndex : reply.Deletes) {
        RequireSpare(change, uniqueIndex);
        EquipInfo fresh = InfoOf(change.Equip(uniqueIndex));
        const int32_t levels = fresh.Level - 1;
        fresh.Level = 1;
        material += 10 * (1 + int32_t(fresh.Data->Grade)) + fresh.GetLevelUpRequirements(levels).Material / 2;
        change.Account.EquipInfos.erase(uniqueIndex);
    }
    change.Grant(ItemTable::EQUIP_EXPUP_INDEX, material);
}

void PlusInventory(Change& change, const Body&, SC_EquipInventorySize&) {
    Change::Require(change.CountOf(ItemTable::INVENTORYSIZE_INDEX) < MostExtraInventory);
    change.Spend(ItemTable::DIA_INDEX, InventoryPrice);
    change.Grant(ItemTable::INVENTORYSIZE_INDEX, InventoryStep);
}

// --- Gems ---

int32_t& Socket(EquipServerInfo& equip, int32_t slot) {
    Change::Require(slot >= 0 && size_t(slot) < equip.Gems.size());
    return equip.Gems[size_t(slot)];
}

void TakeOutGem(Change& change, GemServerInfo& gem, int32_t dataIndex) {
    const auto holder = change.Account.EquipInfos.find(gem.EquipUId);
    if (holder != change.Account.EquipInfos.end()) std::ranges::replace(holder->second.Gems, dataIndex, 0);
    gem.EquipUId = 0;
}

void EquipGem(Change& change, const Body& body, SC_EquipGem&) {
    const int32_t dataIndex = body["GemDataIndex"];
    const uint32_t uniqueIndex = body["UId"];
    GemServerInfo& gem = change.Gem(dataIndex);
    int32_t& socket = Socket(change.Equip(uniqueIndex), body["Slot"]);
    Change::Require(socket > ClosedSocket);
    if (socket > 0) TakeOutGem(change, change.Gem(socket), socket);
    TakeOutGem(change, gem, dataIndex);
    socket = dataIndex;
    gem.EquipUId = uniqueIndex;
}

void UnequipGem(Change& change, const Body& body, SC_UnequipGem&) {
    const int32_t dataIndex = body["GemDataIndex"];
    Change::Require(Socket(change.Equip(body["UId"]), body["Slot"]) == dataIndex && dataIndex > 0);
    TakeOutGem(change, change.Gem(dataIndex), dataIndex);
}

void OpenSocket(Change& change, const Body& body, SC_EquipGemSlotOpen&) {
    auto& sockets = change.Equip(body["UId"]).Gems;
    const auto closed = std::ranges::find(sockets, ClosedSocket);
    Change::Require(closed != sockets.end());
    change.Spend(ItemTable::EQUIPGEMSLOTOPEN_INDEX, 1);
    *closed = 0;
}

// Each try costs the same whether it succeeds or not. Ends when the gem is at its best or the purse is empty.
template <class Reply>
void CraftGem(Change& change, const Body& body, int32_t tries, Reply& reply) {
    GemServerInfo& gem = change.Gem(body["DataIndex"]);
    GemInfo info;
    info.Data = &Change::Need(Service<GemTable>().Find(int32_t(body["DataIndex"])));
    for (; tries > 0 && gem.Level < GemInfo::GetMaxLevel(); tries--) {
        info.Level = gem.Level;
        const int32_t gold = info.GetLevelUpGoldCount(gem.Level + 1);
        const int32_t material = GemInfo::GetLevelUpMaterialCount();
        if (change.CountOf(ItemTable::GOLD_INDEX) < gold || change.CountOf(ItemTable::GEMLEVELUP_INDEX) < material)
            break;
        change.Spend(ItemTable::GOLD_INDEX, gold);
        change.Spend(ItemTable::GEMLEVELUP_INDEX, material);
        const bool succeeds = CRandom.Chance(info.GetLevelUpChance());
        (succeeds ? reply.Success : reply.Fail)++;
        gem.Level += succeeds;
    }
    Change::Require(reply.Success + reply.Fail > 0);
    change.Count(eAchievementMissionType::GemLevelUp, reply.Success + reply.Fail);
}
void GemLevelUp(Change& change, const Body& body, SC_GemLevelUp& reply) {
    CraftGem(change, body, body["Count"], reply);
}
void GemLevelUpMax(Change& change, const Body& body, SC_GemLevelUpMax& reply) {
    CraftGem(change, body, INT32_MAX, reply);
}

// An account has each gem once. What it can give back are its levels, each for the material of one try.
void GemConvert(Change& change, const Body& body, SC_GemConvert&) {
    GemServerInfo& gem = change.Gem(body["DataIndex"]);
    const int32_t levels = body["Count"];
    Change::Require(levels > 0 && levels < gem.Level);
    gem.Level -= levels;
    change.Grant(ItemTable::GEMLEVELUP_INDEX, levels * GemInfo::GetLevelUpMaterialCount());
}

// --- Cards ---

int32_t& CardSlot(Change& change, const Body& body) {
    auto& cards = change.Character(body["ActorGroup"]).Cards;
    const int32_t slot = body["SlotIndex"];
    cards.resize(3);
    Change::Require(slot >= 0 && slot < 3);
    return cards[size_t(slot)];
}

void CardEquip(Change& change, const Body& body, SC_CardEquip&) {
    const int32_t group = body["CardGroup"];
    change.Card(group);
    int32_t& slot = CardSlot(change, body);
    for (auto& [actor, hero] : change.Account.CharacterInfos) std::ranges::replace(hero.Cards, group, 0);
    slot = group;
}

void CardUnequip(Change& change, const Body& body, SC_CardUnequip&) {
    int32_t& slot = CardSlot(change, body);
    Change::Require(slot == int32_t(body["CardGroup"]));
    slot = 0;
}

void CardLevelUp(Change& change, const Body& body, SC_CardLevelUp&) {
    CardServerInfo& card = change.Card(body["CardGroup"]);
    const int32_t count = body["Count"];
    Change::Require(count > 0 && count <= CardInfo::GetMaxLevel() - card.Level);
    const LevelUpCost cost = InfoOf(card).GetLevelUpRequirements(count);
    change.Spend(ItemTable::GOLD_INDEX, cost.Gold);
    change.Spend(ItemTable::MAGICSTONE_INDEX, cost.Material);
    card.Level += count;
    change.Count(eAchievementMissionType::CardLevelUpCount, count);
}

void Raise(CardServerInfo& card, eEquipGrade grade) {
    const auto rows = Service<CardTable>().OfGroup(RowOf(card).Group);
    const auto next = std::ranges::find(rows, grade, &CardData::Grade);
    Change::Require(next != rows.end());
    card.DataIndex = (*next)->Index;
}

void CardGradeUp(Change& change, const Body& body, SC_CardGradeUp&) {
    CardServerInfo& card = change.Card(body["CardGroup"]);
    const CardData& row = RowOf(card);
    const int32_t copies = CardInfo::GetGradeUpReqCount(row.Grade);
    Change::Require(row.Grade < eEquipGrade::Epic && card.Count >= copies);
    change.Spend(ItemTable::GOLD_INDEX, row.GradeUpGold);
    card.Count -= copies;
    Raise(card, eEquipGrade(uint8_t(row.Grade) + 1));
    change.Count(eAchievementMissionType::CardGradeUpCount);
}

void CardExceed(Change& change, const Body& body, SC_CardExceed&) {
    CardServerInfo& card = change.Card(body["CardGroup"]);
    Change::Require(RowOf(card).Grade == eEquipGrade::Epic && card.Level >= CardInfo::GetMaxLevel());
    change.Spend(ItemTable::CARDEXCEED_DEFINE_INDEX, 1);
    Raise(card, eEquipGrade::Legendary);
}

// Copies that no grade needs any more.
void ConvertCard(Change& change, int32_t group, int32_t count) {
    CardServerInfo& card = change.Card(group);
    const CardData& row = RowOf(card);
    Change::Require(row.Grade >= eEquipGrade::Epic && count > 0 && count <= card.Count);
    card.Count -= count;
    change.Grant(ItemTable::CARDCONVERT_INDEX, count * row.ConvertCount);
}
void CardConvert(Change& change, const Body& body, SC_CardConvert&) {
    ConvertCard(change, body["CardGroup"], body["Count"]);
}
void CardConvertAll(Change& change, const Body& body, SC_CardConvertAll&) {
    for (const int32_t group : body["CardGroups"].As<std::vector<int32_t>>())
        ConvertCard(change, group, change.Card(group).Count);
}

// --- Items ---

void Item2Stamina(Change& change, const Body& body, SC_Item2Stamina&) {
    constexpr int32_t diamonds = 80, staminaForDiamonds = 100;
    const int32_t item = body["DataIndex"];
    Change::Require(item == ItemTable::CHARGESTAMINA_INDEX || item == ItemTable::DIA_INDEX);
    const bool isBought = item == ItemTable::DIA_INDEX;
    change.Spend(item, isBought ? diamonds : 1);
    change.Account.Stamina +=
        isBought ? staminaForDiamonds : int32_t(Change::Need(Service<ItemTable>().Find(item)).Value1);
}

void RandomCardSelect(Change& change, const Body& body, SC_ItemRandomCardSelect&) {
    const int32_t group = body["Group"], count = body["Count"];
    const auto rows = Service<CardTable>().OfGroup(group);
    Change::Require(count > 0 && !std::ranges::all_of(rows, &CardData::IsBanRandomSelect));
    change.Spend(ItemTable::RANDOMCARDSELECT_DEFINE_INDEX, count);
    change.Grant(ItemTable::CARD_INDEX, count, group);
}

// Opens boxes. What such an item holds is the random box that its first value names.
void Consume(Change& change, const Body& body, SC_ItemConsume&) {
    const int32_t item = body["DataIndex"], count = body["Count"];
    const ItemData& row = Change::Need(Service<ItemTable>().Find(item));
    Change::Require(row.ItemType == eItemType::RandomBox && count > 0 && count <= MostBoxes);
    change.Spend(item, count);
    for (int32_t i = 0; i < count; i++) {
        const auto prize = Service<RandomBoxTable>().OpenBox(int32_t(row.Value1));
        Change::Require(prize != nullptr);
        change.Grant(*prize);
    }
}

// --- For developers ---

void Give(Change& change, int32_t item, int32_t value, int32_t count) {
    Change::Require(change.IsDeveloper);
    change.Grant(item, count, value);
    Change::Require(!change.Rewards.empty());
}
void ItemAdd(Change& change, const Body& body, SC_ItemAdd&) { Give(change, body["DataIndex"], 0, body["Count"]); }
void EquipAdd(Change& change, const Body& body, SC_EquipAdd&) {
    Give(change, ItemTable::EQUIP_INDEX, body["DataIndex"], 1);
}
void GemAdd(Change& change, const Body& body, SC_GemAdd&) {
    Give(change, ItemTable::GEM_INDEX, body["DataIndex"], 1);
}
void CardAdd(Change& change, const Body& body, SC_CardAdd&) {
    Give(change, ItemTable::CARD_INDEX, body["Group"], body["Count"]);
}
void AddCostume(Change& change, const Body& body, SC_CharacterAddCostume&) {
    Give(change, ItemTable::COSTUME_DEFINE_INDEX, body["Index"], 1);
}
void EquipRemove(Change& change, const Body& body, SC_EquipRemove& reply) {
    Change::Require(change.IsDeveloper);
    RequireSpare(change, body["UId"]);
    reply.Removes = {body["UId"]};
    change.Account.EquipInfos.erase(reply.Removes[0]);
}
void GemRemove(Change& change, const Body& body, SC_GemRemove& reply) {
    const int32_t gem = body["DataIndex"];
    Change::Require(change.IsDeveloper && change.Gem(gem).EquipUId == 0);
    change.Account.GemInfos.erase(gem);
    reply.Removes = {gem};
}
void CardRemove(Change& change, const Body& body, SC_CardRemove& reply) {
    const int32_t group = body["CardGroup"];
    Change::Require(change.IsDeveloper && change.Account.CardInfos.erase(uint32_t(group)));
    for (const auto& [actor, hero] : change.Account.CharacterInfos)
        Change::Require(!std::ranges::count(hero.Cards, group));
    reply.Removes = {group};
}

}  // namespace

const RequestTable& GearRequests() {
    static const RequestTable table = {
        {"Equip/Equip", On<Wear>()},
        {"Equip/Unequip", On<Unwear>()},
        {"Equip/EquipLock", On<Lock>()},
        {"Equip/LevelUp", On<EquipLevelUp>()},
        {"Equip/GradeUp", On<EquipGradeUp>()},
        {"Equip/Disassemble", On<Disassemble>()},
        {"Equip/PlusEquipInvenSize", On<PlusInventory>()},
        {"Equip/EquipGem", On<EquipGem>()},
        {"Equip/UnequipGem", On<UnequipGem>()},
        {"Equip/EquipGemSlotOpen", On<OpenSocket>()},
        {"Equip/Add", On<EquipAdd>()},
        {"Equip/Remove", On<EquipRemove>()},
        {"Gem/LevelUp", On<GemLevelUp>()},
        {"Gem/LevelUpMax", On<GemLevelUpMax>()},
        {"Gem/Convert", On<GemConvert>()},
        {"Gem/Add", On<GemAdd>()},
        {"Gem/Remove", On<GemRemove>()},
        {"Card/Equip", On<CardEquip>()},
        {"Card/Unequip", On<CardUnequip>()},
        {"Card/LevelUp", On<CardLevelUp>()},
        {"Card/GradeUp", On<CardGradeUp>()},
        {"Card/Exceed", On<CardExceed>()},
        {"Card/Convert", On<CardConvert>()},
        {"Card/ConvertAll", On<CardConvertAll>()},
        {"Card/Add", On<CardAdd>()},
        {"Card/Remove", On<CardRemove>()},
        {"Item/Item2Stamina", On<Item2Stamina>()},
        {"Item/ItemRandomCardSelect", On<RandomCardSelect>()},
        {"Item/ItemConsume", On<Consume>()},
        {"Item/Add", On<ItemAdd>()},
        {"Character/AddCostume", On<AddCostume>()},
    };
    return table;
}
