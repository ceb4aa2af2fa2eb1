/*
 * Keeps what the account owns besides its heroes: counted items, equipment, gems, cards, costumes,
 * the collection book and the dormitory. Server records are merged by the Setup methods, which
 * pass over rows that the tables don't know, make a record if there is none, otherwise write into
 * the existing one, and then report its key. Changes are made under a guard from the player
 * wherever several belong together, so that listeners hear of them once the records agree. Who
 * wears a piece of equipment is stored twice, in the piece and in the hero, and EquipItem and
 * UnequipItem keep the two in step. The last part only turns rewards into something to show and
 * changes nothing.
 */
#include "game/player/PlayerItems.h"

#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/EffectTable.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ItemRecords.h"

namespace {

constexpr int64_t GoldForExp = 10;  // a point

// Ties a piece to its table row and leaves level, gems, lock and wearer alone, so it serves both
// new pieces and a grade up. Skill levels count from 1 and grades from 0, so a piece of grade
// value 2 gets its second special skill at level 3.
void SetRow(EquipInfo& equip, const EquipData& row) {
    equip.DataIndex = row.Index;
    equip.Data = &row;
    equip.SpecialSkillData2 = Service<SkillTable>().OfLevel(row.SpecialSkillGroup2, int32_t(row.Grade) + 1);
}

}  // namespace

// Refuses a record without a table row, and one whose key is taken: try_emplace leaves the
// existing record as it is. Nothing is reported in either case.
template <class Key, class Record>
bool PlayerItems::Add(Records<Key, Record>& records, Key key, std::shared_ptr<Record> record,
                      RecordEvent<Key>& event) {
    if (!record->Data || !records.try_emplace(key, record).second) return false;
    _player.Changed(event, key);
    return true;
}

std::shared_ptr<ItemInfo> PlayerItems::GetItemInfo(int32_t item) const { return ValueOf(_data.ItemInfos, item); }
// Stamina has a field of its own and no record among the items, so it has to be asked for first.
// An item the account has never had counts as 0.
int32_t PlayerItems::GetItemCount(int32_t item) const {
    if (item == ItemTable::STAMINA_INDEX) return _data.Stamina;
    const auto info = GetItemInfo(item);
    return info ? info->Count : 0;
}
bool PlayerItems::IsEnough(const ItemInfo& price) const { return GetItemCount(price.DataIndex) >= price.Count; }
const Records<int32_t, ItemInfo>& PlayerItems::GetItemInfos() const { return _data.ItemInfos; }

// The portrait that an item stands for is written in the item's table row, so the owned items are
// searched for one whose Value1 names it.
std::shared_ptr<ItemInfo> PlayerItems::GetItemInfo(const ActorPortraitData& portrait) const {
    for (const auto& [index, item] : _data.ItemInfos)
        if (item->Data->ItemType == eItemType::ActorPortrait && ToWhole(item->Data->Value1) == portrait.Index)
            return item;
    return nullptr;
}

// --- Items that are counted ---

// The record, made if need be, for the caller to change while it holds a guard. Nothing for an unknown item.
ItemInfo* PlayerItems::ChangeItemInfo(int32_t item) {
    const ItemData* row = Service<ItemTable>().Find(item);
    // This must come before the lookup below, which makes an empty entry for a new key. An unknown
    // item would otherwise leave a null record behind, on which loops over the items would fail.
    if (!row) return nullptr;
    auto& info = _data.ItemInfos[item];
    if (!info) {
        info = std::make_shared<ItemInfo>();
        info->DataIndex = item;
        info->Data = row;
    }
    // Reported before the caller has written the new count, which is why the caller needs the
    // guard.
    _player.Changed(_player.WhenChangeItemInfo, item);
    return info.get();
}

// These counts are totals and replace the old ones, while the rewards in the overload below are
// added. With 5 owned, a count of 3 gives 3 here and 8 there.
void PlayerItems::SetupItemInfo(const std::map<int32_t, ItemServerInfo>& counts) {
    const Guard change = _player.Changing();
    for (const auto& [item, info] : counts)
        if (ItemInfo* owned = ChangeItemInfo(item)) owned->Count = info.Count;
}

void PlayerItems::SetupItemInfo(const std::vector<ItemServerFullInfo>& rewards) {
    const Guard change = _player.Changing();
    for (const auto& reward : rewards) AddItemInfo(reward.DataIndex, reward.Count, reward.Value1);
}

// For titles, skins and furniture value1 tells which one is meant, as the item itself only names
// the kind. False means an unknown item or a title that AddTitle refused.
bool PlayerItems::AddItemInfo(int32_t item, int32_t count, const Decimal& value1) {
    const ItemData* row = Service<ItemTable>().Find(item);
    if (!row) return false;
    const Guard change = _player.Changing();
    switch (row->ItemType) {
    // These come as records of their own.
    case eItemType::Actor:
    case eItemType::Card:
    case eItemType::EquipLinker:
    case eItemType::CostumeLinker:
    case eItemType::Gem: return true;
    case eItemType::ActorTitle: return _player.Heroes->AddTitle(value1.To<int32_t>());
    case eItemType::ActorSkin: _player.Heroes->SetupSkin({value1.To<int32_t>()}); return true;
    case eItemType::DormitoryItemReward: _data.DormitoryItemInfos[value1.To<int32_t>()] += count; return true;
    // Goes to the field that GetItemCount reads, but is reported like any other item, so listeners
    // need no special case.
    case eItemType::Stamina:
        _data.Stamina += count;
        _player.Changed(_player.WhenChangeItemInfo, item);
        return true;
    // A gem that is owned already is paid out as level-up material: a count of 5 adds 5 to
    // GEMLEVELUP_INDEX through the common code below the switch.
    case eItemType::GemDuplication: item = ItemTable::GEMLEVELUP_INDEX; break;
    default: break;
    }
    if (ItemInfo* owned = ChangeItemInfo(item)) owned->Count += count;
    return true;
}

// Only draws the prize and gives it its table row; the account doesn't change. Nothing when the
// box yields nothing, and a prize without Data when its item is unknown.
std::shared_ptr<ItemInfo> PlayerItems::OpenRandomBox(int32_t boxGroup) {
    const auto prize = Service<RandomBoxTable>().OpenBox(boxGroup);
    if (prize) prize->Data = Service<ItemTable>().Find(prize->DataIndex);
    return prize;
}

// Each material is worth its row's Value1: three worth 100 and two worth 500 make 1300. Unknown
// items and counts below 1 add nothing.
uint32_t PlayerItems::GetTotalExp(std::span<const ExpMaterial> materials) {
    uint32_t exp = 0;
    for (const auto [item, count] : materials)
        if (const ItemData* row = Service<ItemTable>().Find(item); row && count > 0)
            exp += uint32_t(count) * ToWhole<uint32_t>(row->Value1);
    return exp;
}

// Pays for experience with the materials and with gold. All of it is checked before the first item
// is taken, so a refusal leaves the account as it was.
bool PlayerItems::CharacterExpUp(CharacterInfo& hero, std::span<const ExpMaterial> materials) {
    if (!hero.Data || hero.GetLevel() >= CharacterInfo::GetMaxLevel()) return false;
    const uint32_t exp = GetTotalExp(materials);
    // GoldForExp is 64 bits wide, so the product is too: 300,000,000 points cost 3,000,000,000
    // gold, which an int32_t couldn't hold.
    std::map<int32_t, int64_t> price{{ItemTable::GOLD_INDEX, GoldForExp * exp}};
    // Summed by item, so a material listed twice, say 3 and 4, is checked as 7 and not as two
    // amounts that are each affordable.
    for (const auto [item, count] : materials)
        if (item && count > 0) price[item] += count;
    // The record is asked for as well as the count, because the payment below goes to the record.
    // Without one the hero gets nothing, even if the price is 0.
    for (const auto [item, count] : price)
        if (!GetItemInfo(item) || GetItemCount(item) < count) return false;

    const Guard change = _player.Changing();
    // The cast loses nothing: each price was just found to be no more than a count that is itself
    // an int32_t.
    for (const auto [item, count] : price) ChangeItemInfo(item)->Count -= int32_t(count);
    hero.Exp += exp;
    _player.Changed(_player.WhenChangeCharacterInfo, hero.Data->Group);
    return true;
}

// --- Equipment ---

std::shared_ptr<EquipInfo> PlayerItems::GetEquipInfo(uint32_t uniqueIndex) const {
    return ValueOf(_data.EquipInfos, uniqueIndex);
}
std::shared_ptr<EquipInfo> PlayerItems::GetEquipInfo(int32_t actorGroup, eEquipPart part) const {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(actorGroup);
    return hero ? GetEquipInfo(hero->GetEquipUniqueIndex(part)) : nullptr;
}
const Records<uint32_t, EquipInfo>& PlayerItems::GetAllEquipInfos() const { return _data.EquipInfos; }

// Each expansion item owned adds one place to the basic number, up to the final limit.
int32_t PlayerItems::GetMaxEquipInventoryCount() const {
    return std::min(MAX_EQUIP_COUNT + GetItemCount(ItemTable::INVENTORYSIZE_INDEX), GetFinalEquipInventoryCount());
}

// The piece isn't part of the account and has no UniqueIndex yet. AddEquipInfo stores it under
// that index, so it has to be set before.
std::shared_ptr<EquipInfo> PlayerItems::CreateEquipInfo(const EquipData& row) {
    auto equip = std::make_shared<EquipInfo>();
    SetRow(*equip, row);
    return equip;
}

bool PlayerItems::AddEquipInfo(std::shared_ptr<EquipInfo> equip) {
    return Add(_data.EquipInfos, equip->UniqueIndex, equip, _player.WhenChangeEquipInfo);
}

// Who wears a piece changes with it.
void PlayerItems::ChangedEquip(const EquipInfo& equip) {
    // The wearer is read from the piece at the time of the call. When a piece changes hands, this
    // has to be called while it still names the old hero and again once it names the new one.
    const Guard change = _player.Changing();
    _player.Changed(_player.WhenChangeEquipInfo, equip.UniqueIndex);
    // Group 0, meaning nobody, and heroes that aren't owned are left out, so a loose piece reports
    // only itself.
    if (_data.CharacterInfos.contains(equip.EquipActorGroup))
        _player.Changed(_player.WhenChangeCharacterInfo, equip.EquipActorGroup);
}

// Writes the wearer into the piece only; the hero's own list of equipment isn't touched here. A
// piece that moves from hero 100 to hero 200 reports both.
void PlayerItems::SetupEquipInfo(const std::map<uint32_t, EquipServerInfo>& infos) {
    const Guard change = _player.Changing();
    for (const auto& [uniqueIndex, info] : infos) {
        const EquipData* row = Service<EquipTable>().Find(info.DataIndex);
        if (!row) continue;
        auto& equip = _data.EquipInfos[uniqueIndex];
        if (!equip) equip = std::make_shared<EquipInfo>();
        if (equip->EquipActorGroup) ChangedEquip(*equip);  // who wore it until now
        equip->UniqueIndex = uniqueIndex;
        equip->Level = info.Level;
        // Copies no more than both sides hold. Places beyond a shorter list keep their gems, and
        // gems beyond the last place are dropped.
        std::copy_n(info.Gems.begin(), std::min(info.Gems.size(), equip->Gems.size()), equip->Gems.begin());
        equip->IsLock = info.Lock;
        equip->RandomSkillGroup = info.RandomSkillGroup;
        equip->EquipActorGroup = info.EquipActorGroup;
        SetRow(*equip, *row);
        ChangedEquip(*equip);
    }
}

// A piece that a hero wears is kept, so it has to be taken off before it can go. Unknown indexes
// are passed over.
void PlayerItems::RemoveEquipInfos(const std::vector<uint32_t>& uniqueIndexes) {
    const Guard change = _player.Changing();
    for (const uint32_t uniqueIndex : uniqueIndexes) {
        const auto equip = GetEquipInfo(uniqueIndex);
        if (!equip || _player.Heroes->GetEquipCharacterInfo(*equip)) continue;
        _data.EquipInfos.erase(uniqueIndex);
        _player.Changed(_player.WhenChangeEquipInfo, uniqueIndex);
    }
}

// A piece that isn't owned counts as level 1, whereas GetCardLevel gives 0 for a missing card.
int32_t PlayerItems::GetEquipLevel(uint32_t uniqueIndex) const {
    const auto equip = GetEquipInfo(uniqueIndex);
    return equip ? equip->Level : 1;
}

bool PlayerItems::SetupEquipLevel(uint32_t uniqueIndex, int32_t level) {
    const auto equip = GetEquipInfo(uniqueIndex);
    if (!equip) return false;
    equip->Level = level;
    ChangedEquip(*equip);
    return true;
}

// The piece stays the same record under the same index and only moves to another row, so its
// level, gems and wearer outlast the step.
bool PlayerItems::EquipGradeUp(uint32_t uniqueIndex, int32_t dataIndex) {
    const auto equip = GetEquipInfo(uniqueIndex);
    const EquipData* row = Service<EquipTable>().Find(dataIndex);
    if (!equip || !row) return false;
    SetRow(*equip, *row);
    ChangedEquip(*equip);
    return true;
}

// Say hero 100 wears weapon 5 and hero 200 wears weapon 8. Giving 8 to hero 100 first takes off 5,
// then takes 8 from hero 200, and only then links 8 with hero 100 at both ends. Both pieces and
// both heroes are reported.
bool PlayerItems::EquipItem(int32_t actorGroup, uint32_t uniqueIndex) {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(actorGroup);
    const auto equip = GetEquipInfo(uniqueIndex);
    if (!hero || !equip) return false;
    const Guard change = _player.Changing();
    // Both calls may find nothing to take off, as with an empty place, so their results don't
    // matter. They must come before the new link is written, or the second would undo it.
    UnequipItem(hero->GetEquipUniqueIndex(equip->Data->EquipPart));
    UnequipItem(uniqueIndex);
    hero->EquipInfos[equip->Data->EquipPart] = uniqueIndex;
    equip->EquipActorGroup = actorGroup;
    ChangedEquip(*equip);
    return true;
}

bool PlayerItems::UnequipItem(uint32_t uniqueIndex) {
    const auto equip = GetEquipInfo(uniqueIndex);
    if (!equip) return false;
    const Guard change = _player.Changing();
    if (const auto hero = _player.Heroes->GetCharacterInfoByGroup(equip->EquipActorGroup))
        for (auto& [part, worn] : hero->EquipInfos)
            if (worn == uniqueIndex) worn = 0;
    // Comes before the wearer is cleared, or the hero who loses the piece wouldn't be reported.
    ChangedEquip(*equip);
    equip->EquipActorGroup = 0;
    return true;
}

bool PlayerItems::SetupEquipLock(uint32_t uniqueIndex, bool isLock) {
    const auto equip = GetEquipInfo(uniqueIndex);
    if (!equip) return false;
    equip->IsLock = isLock;
    // A lock makes no difference to the wearer, so only the piece is reported and not the hero.
    _player.Changed(_player.WhenChangeEquipInfo, uniqueIndex);
    return true;
}

// --- Gems, cards, costumes ---

std::shared_ptr<GemInfo> PlayerItems::GetGemInfo(int32_t gem) const { return ValueOf(_data.GemInfos, gem); }
const Records<int32_t, GemInfo>& PlayerItems::GetAllGemInfos() const { return _data.GemInfos; }
std::shared_ptr<CardInfo> PlayerItems::GetCardInfo(int32_t group) const { return ValueOf(_data.CardInfos, group); }
const Records<int32_t, CardInfo>& PlayerItems::GetAllCardInfos() const { return _data.CardInfos; }

void PlayerItems::SetupGemInfo(const std::map<int32_t, GemServerInfo>& infos) {
    const Guard change = _player.Changing();
    for (const auto& [index, info] : infos) {
        const GemData* row = Service<GemTable>().Find(index);
        if (!row) continue;
        auto& gem = _data.GemInfos[index];
        if (!gem) gem = std::make_shared<GemInfo>();
        gem->DataIndex = index;
        gem->Level = info.Level;
        gem->EquipUniqueIndex = info.EquipUId;
        gem->Data = row;
        _player.Changed(_player.WhenChangeGemInfo, index);
    }
}

// A gem that is set in a piece is kept. That is decided by the gems listed in the equipment and
// not by the gem's own EquipUniqueIndex.
void PlayerItems::RemoveGemInfo(const std::vector<int32_t>& dataIndexes) {
    const Guard change = _player.Changing();
    for (const int32_t gem : dataIndexes) {
        const bool isSet = std::ranges::any_of(_data.EquipInfos, [&](const auto& it) {
            return std::ranges::find(it.second->Gems, gem) != it.second->Gems.end();
        });
        if (!isSet && _data.GemInfos.erase(gem)) _player.Changed(_player.WhenChangeGemInfo, gem);
    }
}

// Cards are kept by group, so owning one row of a group counts for all its rows.
bool PlayerItems::IsHaveCard(const CardData& row) const { return _data.CardInfos.contains(row.Group); }

std::shared_ptr<CardInfo> PlayerItems::CreateCardInfo(const CardData& row) {
    auto card = std::make_shared<CardInfo>();
    card->DataIndex = row.Index;
    card->Data = &row;
    return card;
}
std::shared_ptr<CostumeInfo> PlayerItems::GetCostumeInfo(uint32_t uniqueIndex) const {
    return ValueOf(_data.CostumeInfos, uniqueIndex);
}
const Records<uint32_t, CostumeInfo>& PlayerItems::GetAllCostumeInfos() const { return _data.CostumeInfos; }

// The key is read from the row, so the row has to be checked here, before Add does it.
bool PlayerItems::AddCardInfo(std::shared_ptr<CardInfo> card) {
    return card->Data && Add(_data.CardInfos, card->Data->Group, card, _player.WhenChangeCardInfo);
}

// The server's keys aren't used: a card is stored under its row's group. A record with another row
// of an owned group therefore updates that card and doesn't make a second one.
void PlayerItems::SetupCardInfo(const std::map<uint32_t, CardServerInfo>& infos) {
    const Guard change = _player.Changing();
    for (const auto& [key, info] : infos) {
        const CardData* row = Service<CardTable>().Find(info.DataIndex);
        if (!row) continue;
        auto& card = _data.CardInfos[row->Group];
        if (!card) card = std::make_shared<CardInfo>();
        card->DataIndex = info.DataIndex;
        card->Level = info.Level;
        card->Count = info.Count;
        card->Data = row;
        _player.Changed(_player.WhenChangeCardInfo, row->Group);
    }
}

// Cards that a hero has equipped stay, as worn equipment does.
void PlayerItems::RemoveCardInfo(const std::vector<int32_t>& groups) {
    const Guard change = _player.Changing();
    for (const int32_t group : groups) {
        const auto card = GetCardInfo(group);
        if (!card || _player.Heroes->GetCardEquipCharacterInfo(*card)) continue;
        _data.CardInfos.erase(group);
        _player.Changed(_player.WhenChangeCardInfo, group);
    }
}

int32_t PlayerItems::GetCardLevel(int32_t group) const {
    const auto card = GetCardInfo(group);
    return card ? card->Level : 0;
}

bool PlayerItems::AddCostumeInfo(std::shared_ptr<CostumeInfo> costume) {
    return Add(_data.CostumeInfos, costume->UniqueIndex, costume, _player.WhenChangeCostumeInfo);
}

void PlayerItems::SetupCostumeInfo(const std::map<uint32_t, CostumeServerInfo>& infos) {
    const Guard change = _player.Changing();
    for (const auto& [uniqueIndex, info] : infos) {
        const CostumeData* row = Service<CostumeTable>().Find(info.DataIndex);
        const EffectData* option = Service<EffectTable>().Find(info.Option);
        // A costume needs both its row and its option's effect. If either is unknown, an owned
        // costume keeps its old values and a new one isn't made.
        if (!row || !option) continue;
        auto& costume = _data.CostumeInfos[uniqueIndex];
        if (!costume) costume = std::make_shared<CostumeInfo>();
        costume->UniqueIndex = uniqueIndex;
        costume->DataIndex = info.DataIndex;
        costume->Option = info.Option;
        costume->Data = row;
        costume->CostumeEffectData = option;
        _player.Changed(_player.WhenChangeCostumeInfo, uniqueIndex);
    }
}

void PlayerItems::RemoveCostumeInfos(const std::vector<uint32_t>& uniqueIndexes) {
    const Guard change = _player.Changing();
    // erase tells whether there was such a costume, so unknown indexes aren't reported.
    for (const uint32_t uniqueIndex : uniqueIndexes)
        if (_data.CostumeInfos.erase(uniqueIndex)) _player.Changed(_player.WhenChangeCostumeInfo, uniqueIndex);
}

// Compared with itself, the costume yields the first set that has its group.
const CostumeSetData* PlayerItems::GetCostumeSetData(const CostumeData& costume) {
    return GetCostumeSetData(costume, costume);
}
// The first set in table order that holds both groups, or nothing when the two don't belong
// together.
const CostumeSetData* PlayerItems::GetCostumeSetData(const CostumeData& one, const CostumeData& other) {
    for (const CostumeSetData& set : Service<CostumeSetTable>())
        if (set.Has(one.Group) && set.Has(other.Group)) return &set;
    return nullptr;
}

// --- The book ---

bool PlayerItems::IsGetedCollection(const CharacterBookData& entry) const {
    return IsListed(_data.CollectionInfos, entry.Index);
}

// An entry can be collected once, and only with a card of every group it names. One that names no
// groups can be collected at once.
bool PlayerItems::IsGetableCollection(const CharacterBookData& entry) const {
    return !IsGetedCollection(entry) && std::ranges::all_of(entry.CardGroups, [this](int32_t group) {
        return _data.CardInfos.contains(group);
    });
}

// --- The dormitory ---

int32_t PlayerItems::GetDormitoryItemCount(const DormitoryItemData& furniture) const {
    return ValueOf(_data.DormitoryItemInfos, furniture.Index);
}
int32_t PlayerItems::GetDormitoryShopItemBuyCount(const DormitoryShopData& offer) const {
    return ValueOf(_data.DormitoryShopInfos, offer.Index);
}
double PlayerItems::GetDormitoryRewardStartTime() const { return _data.DormitoryMainInfo.StartTime; }

// Furniture that isn't named keeps its count, while SetupDormitoryBatchInfos below replaces the
// whole list. Even an empty reply marks the dormitory's data as received.
void PlayerItems::SetupDormitoryItemInfos(const std::map<int32_t, int32_t>& infos) {
    for (const auto& [furniture, count] : infos) _data.DormitoryItemInfos[furniture] = count;
    _data.IsGetedDormitoryInfos = true;
}
void PlayerItems::SetupDormitoryBatchInfos(const std::vector<int32_t>& infos) {
    _data.DormitoryBatchInfos.clear();
    for (const int32_t placed : infos) _data.DormitoryBatchInfos.emplace_back(placed);
}

// --- Rewards ---

const ItemInfo& PlayerItems::ComesAs(const ItemInfo& reward, bool isTaken) const {
    if (!reward.Data || !reward.Data->ConvertInfo.Data) return reward;
    const auto which = reward.Value1.To<int32_t>();
    int32_t owned = 0;
    switch (reward.Data->ItemType) {
    case eItemType::ActorSkin: owned = IsListed(_data.SkinInfos, which); break;
    case eItemType::ActorTitle: owned = IsListed(_data.TitleInfos, which); break;
    default: owned = GetItemCount(reward.DataIndex);
    }
    // When the reward has been added already, one of those owned is the reward itself. An ordinary
    // item owned once is thus converted if isTaken is false and kept if it is true; owned twice,
    // it is converted either way.
    return owned > int32_t(isTaken) ? reward.Data->ConvertInfo : reward;
}

// Keeps the order, but rewards with nothing to show are left out, so positions needn't match those
// of the argument.
RewardInfos PlayerItems::ToRewardInfos(const std::vector<ItemServerFullInfo>& rewards) const {
    RewardInfos shown;
    for (const auto& reward : rewards)
        if (auto info = ToRewardInfo(reward)) shown.push_back(std::move(info));
    return shown;
}

// Turns one reward into what a screen shows, by the kind of item. Linkers give the account's own
// record, so the pieces and costumes of a reply must be set up before its rewards are converted;
// otherwise nothing is shown for them.
std::shared_ptr<IRewardInfo> PlayerItems::ToRewardInfo(const ItemServerFullInfo& reward) const {
    const ItemData* row = Service<ItemTable>().Find(reward.DataIndex);
    if (!row) return nullptr;
    const auto item = [&] {
        auto info = std::make_shared<ItemInfo>();
        info->DataIndex = reward.DataIndex;
        info->Value1 = reward.Value1;
        info->Value2 = reward.Value2;
        info->Count = reward.Count;
        info->Data = row;
        return info;
    };
    // Hangs the linked record or row on the item. If the link leads nowhere, the plain item is
    // still shown.
    const auto with = [&](auto linked) {
        auto info = item();
        if (linked) info->ExtraData = std::move(linked);
        return info;
    };
    const auto link = reward.Value1.To<int32_t>();
    switch (row->ItemType) {
    case eItemType::EquipLinker: return GetEquipInfo(reward.Value1.To<uint32_t>());
    case eItemType::CostumeLinker: return GetCostumeInfo(reward.Value1.To<uint32_t>());
    // An owned hero is shown as it is now, another one by the first row of its group.
    case eItemType::Actor: {
        const auto hero = _player.Heroes->GetCharacterInfoByGroup(link);
        return hero ? with(hero) : with(Service<ActorTable>().FirstOfGroup(link));
    }
    // In a mail these two are still to come, as such a hero is.
    case eItemType::Equip: return with(Service<EquipTable>().Find(link));
    case eItemType::CostumeDefine: return with(Service<CostumeTable>().Find(link));
    case eItemType::Card: return with(Service<CardTable>().Find(link));
    case eItemType::Gem: return with(Service<GemTable>().Find(link));
    // The portrait is named by the item's row and not by the reward, just as GetItemInfo looks it
    // up.
    case eItemType::ActorPortrait: return with(Service<ActorPortraitTable>().Find(ToWhole(row->Value1)));
    case eItemType::ActorSkin: {
        const auto* skin = Service<ActorSkinTable>().Find(link);
        // Without its row a skin isn't shown at all, unlike the kinds above, which fall back to
        // the plain item. Furniture below does the same.
        return skin ? with(skin) : nullptr;
    }
    case eItemType::DormitoryItemReward: {
        const auto* furniture = Service<DormitoryItemTable>().Find(link);
        return furniture ? with(furniture) : nullptr;
    }
    // A gem that the player had already, and what it turned into.
    case eItemType::GemDuplication: {
        // The reward names the gem in Value1, its number in Value2 and the material in Count. With
        // 7, 1 and 5 it shows one gem 7 that turns into 5 level-up items.
        const auto levelUp = Service<ItemTable>().CreateItemInfo(ItemTable::GEMLEVELUP_INDEX, reward.Count);
        if (!levelUp) return nullptr;
        auto gem = std::make_shared<ItemInfoConvert>();
        gem->DataIndex = ItemTable::GEM_INDEX;
        gem->Count = reward.Value2.To<int32_t>();
        gem->Data = row;
        if (const GemData* gemRow = Service<GemTable>().Find(link)) gem->ExtraData = gemRow;
        gem->ConvertInfo = *levelUp;
        return gem;
    }
    // The bought share of gold and diamonds, which are shown already.
    case eItemType::GoldExDefine:
    case eItemType::DiaExDefine: return nullptr;
    default: return item();
    }
}
