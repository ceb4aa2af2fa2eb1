/*
 * Answers the requests about equipment, gems, cards and a few items that are used up. A handler
 * looks up the account's record, checks it against its table row, spends the cost and then changes
 * the record. What is worn is stored twice, on the hero and on the piece, and a set gem likewise
 * on the gem and in a socket, so TakeOff and TakeOutGem clear both sides together. Grades change
 * by pointing a record to another row of the same group, which keeps level and gems or copies. The
 * handlers at the end are for developers.
 */
#include <algorithm>

#include "engine/base/Services.h"
#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/data/ProgressTables.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerItems.h"
#include "game/player/WeaponFit.h"
#include "game/player/records/ItemRecords.h"
#include "server/Requests.h"

namespace {

// A socket holds -1 while closed, 0 when open and empty, and otherwise the index of the gem in it.
// The comparisons with 0 and ClosedSocket below depend on this order.
constexpr int32_t InventoryStep = 10, ClosedSocket = -1;

const EquipData& RowOf(const EquipServerInfo& equip) {
    return Change::Need(Service<EquipTable>().Find(equip.DataIndex));
}
const CardData& RowOf(const CardServerInfo& card) {
    return Change::Need(Service<CardTable>().Find(card.DataIndex));
}

// The records that the game calculates costs with.
EquipInfo InfoOf(const EquipServerInfo& equip) {
    // A copy for calculating: changing its level, as Disassemble does, leaves the account alone.
    // Data points to the table row.
    EquipInfo info;
    info.Level = equip.Level;
    info.Data = &RowOf(equip);
    return info;
}
// Cards carry their number of copies along as well.
CardInfo InfoOf(const CardServerInfo& card) {
    CardInfo info;
    info.Level = card.Level;
    info.Count = card.Count;
    info.Data = &RowOf(card);
    return info;
}

// --- Equipment ---

void TakeOff(Change& change, uint32_t uniqueIndex) {
    // Clears both sides of the link: the group on the piece, and the piece's number wherever a
    // hero has it. It also does no harm for a piece that nobody wears.
    change.Equip(uniqueIndex).EquipActorGroup = 0;
    for (auto& [group, hero] : change.Account.CharacterInfos)
        std::ranges::replace(hero.EquipInfos, uniqueIndex, 0u);
}

void Wear(Change& change, const CS_Equip& request, SC_Equip& reply) {
    const uint32_t uniqueIndex = request.Uid;
    CharacterServerInfo& hero = change.Character(request.Group);
    EquipServerInfo& equip = change.Equip(uniqueIndex);
    const EquipData& row = RowOf(equip);
    // Parts count from 1. A part of 0 wraps around to a huge number and is refused by the next
    // line.
    const auto slot = size_t(row.EquipPart) - 1;
    Change::Require(slot < 6);
    // Weapons alone depend on who carries them; other parts fit every hero.
    if (row.EquipPart == eEquipPart::Weapon)
        Change::Require(Fits(row, Change::Need(Service<ActorTable>().Find(hero.DataIndex))));
    // A hero's list may still be shorter, and the slot is written to below.
    hero.EquipInfos.resize(6);
    // The slot is emptied first, so that the piece worn until now does not keep this hero's group.
    if (const uint32_t worn = hero.EquipInfos[slot]) TakeOff(change, worn);
    // The new piece may be on another hero. This has to come before the two assignments below,
    // because it would clear them again. A piece that is already in this very slot is taken off
    // and put back.
    TakeOff(change, uniqueIndex);
    hero.EquipInfos[slot] = uniqueIndex;
    equip.EquipActorGroup = request.Group;
    reply.ActorGroup = request.Group;
    reply.UId = uniqueIndex;
}

void Unwear(Change& change, const CS_Unequip& request, SC_Unequip& reply) {
    reply.ActorGroup = request.Group;
    reply.UId = request.Uid;
    // Refuses a request that names another hero than the one who wears the piece.
    Change::Require(change.Equip(reply.UId).EquipActorGroup == reply.ActorGroup);
    TakeOff(change, reply.UId);
}

void Lock(Change& change, const CS_EquipLock& request, SC_EquipLock& reply) {
    reply.UId = request.Uid;
    reply.IsLock = request.State;
    // A locked piece can still be worn and raised, but RequireSpare refuses to use it up.
    change.Equip(reply.UId).Lock = reply.IsLock;
}

void EquipLevelUp(Change& change, const CS_EquipLevelUp& request, SC_EquipLevelUp& reply) {
    const int32_t count = request.Count;
    reply.UId = request.UId;
    EquipServerInfo& equip = change.Equip(reply.UId);
    // The count is compared with the levels that are left instead of being added to the level, so
    // a huge count cannot overflow. With a maximum of 60 and a level of 58, only 1 and 2 pass.
    Change::Require(count > 0 && count <= EquipInfo::GetMaxLevel() - equip.Level);
    // The cost depends on the present level, so it is worked out before the level is raised.
    const LevelUpCost cost = InfoOf(equip).GetLevelUpRequirements(count);
    change.Spend(ItemTable::GOLD_INDEX, cost.Gold);
    change.Spend(ItemTable::EQUIP_EXPUP_INDEX, cost.Material);
    reply.Level = equip.Level += count;
    change.Count(eAchievementMissionType::WeaponLevelUpCount, count);
}

// Whether a piece may be used up.
void RequireSpare(Change& change, uint32_t uniqueIndex) {
    // Sockets that are closed or empty do not matter. A gem inside would be left pointing to a
    // piece that is gone, and a worn piece would stay in its hero's list.
    const EquipServerInfo& equip = change.Equip(uniqueIndex);
    Change::Require(!equip.Lock && equip.EquipActorGroup == 0);
    Change::Require(std::ranges::none_of(equip.Gems, [](int32_t gem) { return gem > 0; }));
}

// Uses up other pieces of the same group to lift one piece by a grade.
void EquipGradeUp(Change& change, const CS_EquipGradeUp& request, SC_EquipGradeUp& reply) {
    reply.UId = request.UId;
    reply.Removes = request.Materials;
    EquipServerInfo& equip = change.Equip(reply.UId);
    const EquipData& row = RowOf(equip);
    // The price grows with the grade: grade 0 takes one piece, grade 1 takes two. Pieces from Epic
    // on are refused.
    Change::Require(row.Grade < eEquipGrade::Epic && reply.Removes.size() == size_t(row.Grade) + 1);
    for (const uint32_t material : reply.Removes) {
        RequireSpare(change, material);
        // The piece that is raised may not be its own material, or it would be erased here while
        // still in use.
        Change::Require(material != reply.UId && RowOf(change.Equip(material)).Group == row.Group);
        change.Account.EquipInfos.erase(material);  // so that none counts twice
    }
    change.Spend(ItemTable::GOLD_INDEX, row.GradeUpGoldCount);
    const auto rows = Service<EquipTable>().OfGroup(row.Group);
    // The next grade is another row of the same group. If the table has none, the request is
    // refused although the loop above has already erased the materials, so a failed Require must
    // drop those changes.
    const auto next = std::ranges::find(rows, eEquipGrade(uint8_t(row.Grade) + 1), &EquipData::Grade);
    Change::Require(next != rows.end());
    // Only the row changes; level, gems and wearer stay with the piece.
    reply.DataIndex = equip.DataIndex = (*next)->Index;
    change.Count(eAchievementMissionType::WeaponGradeUpCount);
}

// Half of the material that went into its levels comes back, and a little for the piece itself.
void Disassemble(Change& change, const CS_EquipDisassemble& request, SC_EquipDisassemble& reply) {
    reply.Deletes = request.UIds;
    Change::Require(!reply.Deletes.empty());
    int32_t material = 0;
    for (const uint32_t uniqueIndex : reply.Deletes) {
        RequireSpare(change, uniqueIndex);
        EquipInfo fresh = InfoOf(change.Equip(uniqueIndex));
        // Level 1 costs nothing, so a piece of level 11 has 10 paid levels. Starting the copy at
        // level 1 gives the cost of exactly these.
        const int32_t levels = fresh.Level - 1;
        fresh.Level = 1;
        // A piece of grade 2 and level 1 gives 10 * 3 + 0 = 30. If its levels had taken 500, it
        // would give 30 + 250 = 280. An odd cost is rounded down for each piece.
        material += 10 * (1 + int32_t(fresh.Data->Grade)) + fresh.GetLevelUpRequirements(levels).Material / 2;
        // Erased inside the loop, so that a number listed twice does not pay twice.
        change.Account.EquipInfos.erase(uniqueIndex);
    }
    change.Grant(ItemTable::EQUIP_EXPUP_INDEX, material);
}

void PlusInventory(Change& change, const CS_EquipInventorySize&, SC_EquipInventorySize&) {
    // The size is held like an item, so its count is the present size. The limit is tested before
    // the step of ten is added.
    Change::Require(change.CountOf(ItemTable::INVENTORYSIZE_INDEX) < PlayerItems::MAX_EQUIP_COUNT);
    change.Spend(ItemTable::DIA_INDEX, EquipInventoryPrice);
    change.Grant(ItemTable::INVENTORYSIZE_INDEX, InventoryStep);
}

// --- Gems ---

int32_t& Socket(EquipServerInfo& equip, int32_t slot) {
    // Returns a reference, so callers read and write the socket in place. A negative slot is
    // refused before the cast.
    Change::Require(slot >= 0 && size_t(slot) < equip.Gems.size());
    return equip.Gems[size_t(slot)];
}

// Frees a gem on both sides. The socket becomes 0 and so stays open. A gem that is in no piece
// finds no holder, and just its own field is cleared.
void TakeOutGem(Change& change, GemServerInfo& gem, int32_t dataIndex) {
    const auto holder = change.Account.EquipInfos.find(gem.EquipUId);
    if (holder != change.Account.EquipInfos.end()) std::ranges::replace(holder->second.Gems, dataIndex, 0);
    gem.EquipUId = 0;
}

void EquipGem(Change& change, const CS_EquipGem& request, SC_EquipGem&) {
    GemServerInfo& gem = change.Gem(request.GemDataIndex);
    int32_t& socket = Socket(change.Equip(request.UId), request.Slot);
    // Closed sockets have to be opened first; empty and filled ones are both accepted.
    Change::Require(socket > ClosedSocket);
    // A gem that is already there goes back to the account first, or it would still claim to be in
    // this piece.
    if (socket > 0) TakeOutGem(change, change.Gem(socket), socket);
    // The gem may be in another piece or in another socket of this one. It has to be taken out
    // before the socket is written, because the replacement would also clear the new entry.
    TakeOutGem(change, gem, request.GemDataIndex);
    socket = request.GemDataIndex;
    gem.EquipUId = request.UId;
}

void UnequipGem(Change& change, const CS_UnequipGem& request, SC_UnequipGem&) {
    const int32_t dataIndex = request.GemDataIndex;
    // Requiring more than 0 keeps a request with 0 or -1 from matching an empty or closed socket.
    Change::Require(Socket(change.Equip(request.UId), request.Slot) == dataIndex && dataIndex > 0);
    TakeOutGem(change, change.Gem(dataIndex), dataIndex);
}

void OpenSocket(Change& change, const CS_EquipGemSlotOpen& request, SC_EquipGemSlotOpen&) {
    auto& sockets = change.Equip(request.UId).Gems;
    // Sockets open in their order in the list; the player does not choose which.
    const auto closed = std::ranges::find(sockets, ClosedSocket);
    Change::Require(closed != sockets.end());
    change.Spend(ItemTable::EQUIPGEMSLOTOPEN_INDEX, 1);
    *closed = 0;
}

// Each try costs the same whether it succeeds or not. Ends when the gem is at its best or the purse is empty.
template <class Reply>
void CraftGem(Change& change, int32_t index, int32_t tries, Reply& reply) {
    GemServerInfo& gem = change.Gem(index);
    GemInfo info;
    info.Data = &Change::Need(Service<GemTable>().Find(index));
    // A count of 0 or less does not enter the loop and is refused at the end.
    for (; tries > 0 && gem.Level < GemInfo::GetMaxLevel(); tries--) {
        // Cost and chance depend on the level, which may have risen in the last round.
        info.Level = gem.Level;
        const int32_t gold = info.GetLevelUpGoldCount(gem.Level + 1);
        const int32_t material = GemInfo::GetLevelUpMaterialCount();
        // Both have to be affordable before either is spent, so running out ends the tries without
        // failing the whole request.
        if (change.CountOf(ItemTable::GOLD_INDEX) < gold || change.CountOf(ItemTable::GEMLEVELUP_INDEX) < material)
            break;
        change.Spend(ItemTable::GOLD_INDEX, gold);
        change.Spend(ItemTable::GEMLEVELUP_INDEX, material);
        const bool succeeds = CRandom.Chance(info.GetLevelUpChance());
        (succeeds ? reply.Success : reply.Fail)++;
        // Adds 1 or 0. A failed try costs its price but no level.
        gem.Level += succeeds;
    }
    // Refuses a request that could not pay for even one try, or whose gem was at its best from the
    // start.
    Change::Require(reply.Success + reply.Fail > 0);
    change.Count(eAchievementMissionType::GemLevelUp, reply.Success + reply.Fail);
}
void GemLevelUp(Change& change, const CS_GemLevelUp& request, SC_GemLevelUp& reply) {
    CraftGem(change, request.DataIndex, request.Count, reply);
}
void GemLevelUpMax(Change& change, const CS_GemLevelUpMax& request, SC_GemLevelUpMax& reply) {
    // The largest count stands for no limit, so the gem's level or the purse ends it.
    CraftGem(change, request.DataIndex, INT32_MAX, reply);
}

// An account has each gem once. What it can give back are its levels, each for the material of one try.
void GemConvert(Change& change, const CS_GemConvert& request, SC_GemConvert&) {
    GemServerInfo& gem = change.Gem(request.DataIndex);
    const int32_t levels = request.Count;
    // At least level 1 has to stay: a gem of level 5 can give back 4.
    Change::Require(levels > 0 && levels < gem.Level);
    gem.Level -= levels;
    change.Grant(ItemTable::GEMLEVELUP_INDEX, levels * GemInfo::GetLevelUpMaterialCount());
}

// --- Cards ---

int32_t& CardSlot(Change& change, int32_t hero, int32_t slot) {
    // Lists may be shorter for heroes that have worn no card yet. Growing them here lets the slot
    // be returned as a reference.
    auto& cards = change.Character(hero).Cards;
    cards.resize(3);
    Change::Require(slot >= 0 && slot < 3);
    return cards[size_t(slot)];
}

void CardEquip(Change& change, const CS_CardEquip& request, SC_CardEquip&) {
    change.Card(request.CardGroup);
    int32_t& slot = CardSlot(change, request.ActorGroup, request.SlotIndex);
    // A card can be with one hero at a time, so it is taken from wherever it is, including another
    // slot of the same hero. Replacing does not move the list, so the reference to the slot stays
    // good.
    for (auto& [actor, hero] : change.Account.CharacterInfos)
        std::ranges::replace(hero.Cards, request.CardGroup, 0);
    slot = request.CardGroup;
}

void CardUnequip(Change& change, const CS_CardUnequip& request, SC_CardUnequip&) {
    int32_t& slot = CardSlot(change, request.ActorGroup, request.SlotIndex);
    // The slot must still hold the card that the request names, so an outdated request cannot
    // remove another one.
    Change::Require(slot == request.CardGroup);
    slot = 0;
}

void CardLevelUp(Change& change, const CS_CardLevelUp& request, SC_CardLevelUp&) {
    CardServerInfo& card = change.Card(request.CardGroup);
    const int32_t count = request.Count;
    // Bounded by the levels left, as for equipment, so that the sum cannot overflow.
    Change::Require(count > 0 && count <= CardInfo::GetMaxLevel() - card.Level);
    const LevelUpCost cost = InfoOf(card).GetLevelUpRequirements(count);
    change.Spend(ItemTable::GOLD_INDEX, cost.Gold);
    change.Spend(ItemTable::MAGICSTONE_INDEX, cost.Material);
    card.Level += count;
    change.Count(eAchievementMissionType::CardLevelUpCount, count);
}

// Moves a card to the row of the given grade within its group. Level and copies stay. A group
// without such a row is refused.
void Raise(CardServerInfo& card, eEquipGrade grade) {
    const auto rows = Service<CardTable>().OfGroup(RowOf(card).Group);
    const auto next = std::ranges::find(rows, grade, &CardData::Grade);
    Change::Require(next != rows.end());
    card.DataIndex = (*next)->Index;
}

void CardGradeUp(Change& change, const CS_CardGradeUp& request, SC_CardGradeUp&) {
    CardServerInfo& card = change.Card(request.CardGroup);
    const CardData& row = RowOf(card);
    const int32_t copies = CardInfo::GetGradeUpReqCount(row.Grade);
    // Stops at Epic: the step after that is CardExceed, which asks for the highest level and an
    // item instead of copies.
    Change::Require(row.Grade < eEquipGrade::Epic && card.Count >= copies);
    change.Spend(ItemTable::GOLD_INDEX, row.GradeUpGold);
    // Copies beyond the price are kept and count toward the next grade.
    card.Count -= copies;
    Raise(card, eEquipGrade(uint8_t(row.Grade) + 1));
    change.Count(eAchievementMissionType::CardGradeUpCount);
}

void CardExceed(Change& change, const CS_CardExceed& request, SC_CardExceed&) {
    CardServerInfo& card = change.Card(request.CardGroup);
    // Accepts exactly Epic, so a card that is already Legendary cannot pay again.
    Change::Require(RowOf(card).Grade == eEquipGrade::Epic && card.Level >= CardInfo::GetMaxLevel());
    change.Spend(ItemTable::CARDEXCEED_DEFINE_INDEX, 1);
    Raise(card, eEquipGrade::Legendary);
}

// Copies that no grade needs any more.
void ConvertCard(Change& change, int32_t group, int32_t count) {
    CardServerInfo& card = change.Card(group);
    const CardData& row = RowOf(card);
    // Below Epic the copies are still needed by CardGradeUp, so they cannot be converted. The
    // count must not exceed what is held.
    Change::Require(row.Grade >= eEquipGrade::Epic && count > 0 && count <= card.Count);
    card.Count -= count;
    change.Grant(ItemTable::CARDCONVERT_INDEX, count * row.ConvertCount);
}
void CardConvert(Change& change, const CS_CardConvert& request, SC_CardConvert&) {
    ConvertCard(change, request.CardGroup, request.Count);
}
void CardConvertAll(Change& change, const CS_CardConvertAll& request, SC_CardConvertAll&) {
    // Passes all copies of each group. A group without copies, or one listed twice, arrives with a
    // count of 0 and has the whole request refused.
    for (const int32_t group : request.CardGroups) ConvertCard(change, group, change.Card(group).Count);
}

// --- Items ---

void Item2Stamina(Change& change, const CS_Item2Stamina& request, SC_Item2Stamina&) {
    constexpr int32_t staminaForDiamonds = 100;
    const int32_t item = request.DataIndex;
    // These two are the only items accepted, because the lines below treat everything that is not
    // diamonds as the charging item.
    Change::Require(item == ItemTable::CHARGESTAMINA_INDEX || item == ItemTable::DIA_INDEX);
    const bool isBought = item == ItemTable::DIA_INDEX;
    change.Spend(item, isBought ? StaminaPrice : 1);
    // Diamonds give a fixed 100 for StaminaPrice, while one charging item gives what its row says
    // in Value1.
    change.Account.Stamina +=
        isBought ? staminaForDiamonds : int32_t(Change::Need(Service<ItemTable>().Find(item)).Value1);
}

void RandomCardSelect(Change& change, const CS_ItemRandomCardSelect& request, SC_ItemRandomCardSelect&) {
    const int32_t group = request.Group, count = request.Count;
    const auto rows = Service<CardTable>().OfGroup(group);
    // Refused only if every row of the group is banned. That is also true of an empty list, so an
    // unknown group is refused here too.
    Change::Require(count > 0 && !std::ranges::all_of(rows, &CardData::IsBanRandomSelect));
    // One selection item buys one card.
    change.Spend(ItemTable::RANDOMCARDSELECT_DEFINE_INDEX, count);
    change.Grant(ItemTable::CARD_INDEX, count, group);
}

// Opens boxes. What such an item holds is the random box that its first value names.
void Consume(Change& change, const CS_ItemConsume& request, SC_ItemConsume&) {
    const int32_t item = request.DataIndex, count = request.Count;
    const ItemData& row = Change::Need(Service<ItemTable>().Find(item));
    // The limit on the count also bounds the loop below, which draws for each box.
    Change::Require(row.ItemType == eItemType::RandomBox && count > 0 && count <= MostBoxesOpened);
    change.Spend(item, count);
    for (int32_t i = 0; i < count; i++) {
        // Each box is drawn on its own, so opening several can give different prizes. A box group
        // without a prize ends the request.
        const auto prize = Service<RandomBoxTable>().OpenBox(int32_t(row.Value1));
        Change::Require(prize != nullptr);
        change.Grant(*prize);
    }
}

// --- For developers ---

void Give(Change& change, int32_t item, int32_t value, int32_t count) {
    // The developer check sits here once for all the handlers that add something. Note the order:
    // value comes before count in this function, but after it in Grant.
    Change::Require(change.IsDeveloper);
    change.Grant(item, count, value);
    // An item that grants nothing is reported as a failure instead of an empty success.
    Change::Require(!change.Rewards.empty());
}
void ItemAdd(Change& change, const CS_ItemAdd& request, SC_ItemAdd&) {
    Give(change, request.DataIndex, 0, request.Count);
}
void EquipAdd(Change& change, const CS_EquipAdd& request, SC_EquipAdd&) {
    Give(change, ItemTable::EQUIP_INDEX, request.DataIndex, 1);
}
void GemAdd(Change& change, const CS_GemAdd& request, SC_GemAdd&) {
    Give(change, ItemTable::GEM_INDEX, request.DataIndex, 1);
}
void CardAdd(Change& change, const CS_CardAdd& request, SC_CardAdd&) {
    Give(change, ItemTable::CARD_INDEX, request.Group, request.Count);
}
void AddCostume(Change& change, const CS_CharacterAddCostume& request, SC_CharacterAddCostume&) {
    Give(change, ItemTable::COSTUME_DEFINE_INDEX, request.Index, 1);
}
void EquipRemove(Change& change, const CS_EquipRemove& request, SC_EquipRemove& reply) {
    Change::Require(change.IsDeveloper);
    // The developer's removal keeps the same rule as using a piece up: locked, worn or set with
    // gems, it stays.
    RequireSpare(change, request.UId);
    reply.Removes = {request.UId};
    change.Account.EquipInfos.erase(reply.Removes[0]);
}
void GemRemove(Change& change, const CS_GemRemove& request, SC_GemRemove& reply) {
    // A gem that is set has to be taken out first, or its socket would name a gem that no longer
    // exists.
    Change::Require(change.IsDeveloper && change.Gem(request.DataIndex).EquipUId == 0);
    change.Account.GemInfos.erase(request.DataIndex);
    reply.Removes = {request.DataIndex};
}
void CardRemove(Change& change, const CS_CardRemove& request, SC_CardRemove& reply) {
    // The erase is part of the check: it returns 0 when the account has no such card. It comes
    // before the test for heroes who wear the card, which relies on a failed Require dropping the
    // erase.
    Change::Require(change.IsDeveloper && change.Account.CardInfos.erase(uint32_t(request.CardGroup)));
    for (const auto& [actor, hero] : change.Account.CharacterInfos)
        Change::Require(!std::ranges::count(hero.Cards, request.CardGroup));
    reply.Removes = {request.CardGroup};
}

}  // namespace

// Made on the first call and kept. As the handlers are local to this file, this list decides which
// of them can be reached.
const RequestTable& GearRequests() {
    static const RequestTable table = {
        On<Wear>(),         On<Unwear>(),        On<Lock>(),          On<EquipLevelUp>(),
        On<EquipGradeUp>(), On<Disassemble>(),   On<PlusInventory>(), On<EquipGem>(),
        On<UnequipGem>(),   On<OpenSocket>(),    On<EquipAdd>(),      On<EquipRemove>(),
        On<GemLevelUp>(),   On<GemLevelUpMax>(), On<GemConvert>(),    On<GemAdd>(),
        On<GemRemove>(),    On<CardEquip>(),     On<CardUnequip>(),   On<CardLevelUp>(),
        On<CardGradeUp>(),  On<CardExceed>(),    On<CardConvert>(),   On<CardConvertAll>(),
        On<CardAdd>(),      On<CardRemove>(),    On<Item2Stamina>(),  On<RandomCardSelect>(),
        On<Consume>(),      On<ItemAdd>(),       On<AddCostume>(),
    };
    return table;
}
