/*
 * Carries out what requests do to an account: finding what it owns, taking and giving items,
 * counting missions, sending mail and marking tutorials. Grant sorts a reward by the kind of its
 * item and either stores it directly or passes it to a helper for that kind; what was stored is
 * added to Rewards for showing. Boxes and surplus pieces lead back into Grant with what they turn
 * into. A step that isn't allowed throws Refused, possibly after earlier steps have already
 * written, so the account of a refused request must be thrown away. NewAccount uses the same ways
 * to fill an empty account.
 */
#include "server/Change.h"

#include <algorithm>

#include "engine/base/Dates.h"
#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/StageTables.h"
#include "game/data/base/DateWindow.h"
#include "game/player/Stamina.h"
#include "game/player/records/Records.h"
#include "server/Events.h"

namespace {

// Looks up without creating: the brackets of a map would give the player an empty record of
// whatever index a request names. What isn't owned ends the request.
template <class Map>
auto& Own(Map& map, typename Map::key_type key) {
    const auto found = map.find(key);
    Change::Require(found != map.end());
    return found->second;
}

// Lies below the 2,147,483,647 that an int32_t can hold, so a count that passed this check can be
// stored without overflow.
constexpr int64_t MostOfAnItem = 2'000'000'000;
constexpr int32_t MostPieces = 1000;  // of one reward, where each is a record or a draw of its own

// The item that counts how much of a currency was bought with money; 0 for all else.
int32_t PaidPartOf(int32_t item) {
    if (item == ItemTable::DIA_INDEX) return ItemTable::DIAEX_DEFINE_INDEX;
    return item == ItemTable::GOLD_INDEX ? ItemTable::GOLDEX_DEFINE_INDEX : 0;
}

// A skill group, among those for its type and those for all. A hero's own weapon has the one of its row instead.
int32_t DrawWeaponOption(const EquipData& weapon) {
    if (weapon.EquipPart != eEquipPart::Weapon || weapon.SpecialSkillGroup != 0) return 0;
    std::vector<int32_t> groups, weights;
    // Both lists grow together, so the position drawn by weight is also the position of the group.
    // A row without a weapon type fits every weapon.
    for (const ForgeData& row : Service<ForgeTable>()) {
        if (row.WeaponType != eWeaponType::None && row.WeaponType != weapon.WeaponType) continue;
        groups.push_back(row.SkillGroup);
        weights.push_back(row.Chance);
    }
    return groups.empty() ? 0 : groups[size_t(CRandom.Range(weights))];
}

}  // namespace

EquipServerInfo& Change::Equip(uint32_t uniqueIndex) { return Own(Account.EquipInfos, uniqueIndex); }
GemServerInfo& Change::Gem(int32_t dataIndex) { return Own(Account.GemInfos, dataIndex); }
CardServerInfo& Change::Card(int32_t group) { return Own(Account.CardInfos, uint32_t(group)); }
CostumeServerInfo& Change::Costume(uint32_t uniqueIndex) { return Own(Account.CostumeInfos, uniqueIndex); }
CharacterServerInfo& Change::Character(int32_t group) { return Own(Account.CharacterInfos, group); }

bool Change::IsRunning(std::string_view startDay, std::string_view endDay) const {
    // Rows write their days by the game's clock, while Now is the server's time, so it is
    // converted first.
    return DateWindow{startDay, endDay}.Runs(DateTime{Now}.ToGameClock());
}

int32_t Change::CountOf(int32_t item) const {
    // Stamina is a field of its own in the account and not among the items.
    if (item == ItemTable::STAMINA_INDEX) return Account.Stamina;
    return ValueOf(Account.ItemInfos, item).Count;
}

void Change::Spend(int32_t item, int64_t count) {
    if (count == 0) return;
    // A negative count is refused too; subtracting it would give instead of take. After this line
    // the item is known to exist and the count fits into 32 bits.
    Require(count > 0 && CountOf(item) >= count);
    if (item != ItemTable::STAMINA_INDEX) {
        // Of 100 diamonds with 40 of them paid for, spending 50 leaves 50 and the paid part stays
        // 40. Spending 70 leaves 30, and the paid part is cut to 30, as it can't be more than the
        // whole.
        const int32_t left = Account.ItemInfos[item].Count -= int32_t(count);
        // What was given goes before what was paid for.
        if (const int32_t paid = PaidPartOf(item); CountOf(paid) > left) Account.ItemInfos[paid].Count = left;
        return;
    }
    // Recovery starts with the first stamina taken from a full bar. Without this the time spent at
    // full would count as recovery. Below the maximum the start is left alone, so that a recovery
    // under way isn't lost.
    if (Account.Stamina >= MAXSTAMINA) Account.StaminaRecoveryStartTime = Now;
    Account.Stamina -= int32_t(count);
    Count(eAchievementMissionType::UsedStamina, count);
}

// Multiplied in 64 bits, so that a large number of times can't wrap around to a small or negative
// price.
void Change::Spend(const ItemInfo& price, int32_t times) { Spend(price.DataIndex, int64_t(price.Count) * times); }

void Change::Grant(int32_t item, int32_t count, const Decimal& value1) {
    ItemInfo reward;
    reward.DataIndex = item;
    reward.Value1 = value1;
    reward.Count = count;
    Grant(reward);
}

void Change::Grant(const ItemInfo& info, int32_t times) {
    const auto* item = Service<ItemTable>().Find(info.DataIndex);
    const int64_t count = int64_t(info.Count) * times;
    // An unknown item or a count of nothing is passed over in silence, while too many of an item
    // refuse the whole request.
    if (!item || count <= 0) return;
    Require(CountOf(info.DataIndex) + count <= MostOfAnItem);
    ItemServerFullInfo reward{info.DataIndex, info.Value1, info.Value2, int32_t(count)};
    // Bounds the work and the number of records that a single reward can cause.
    const auto oneByOne = [&](const auto& grant) {
        Require(count <= MostPieces);
        for (int32_t i = 0; i < count; i++) grant();
    };
    // For kinds that stand for something else, such as a hero or a skin, this says which one it
    // is.
    const auto value = reward.Value1.To<int32_t>();
    bool isOwned = false;
    // Adds the value to the list unless it is there already, and remembers which of the two it was
    // for the conversion below.
    const auto addTo = [&](std::vector<int32_t>& owned) { isOwned = !ListOnce(owned, value); };
    switch (item->ItemType) {
    // Branches that return have their helper fill in Rewards. Those that break go on to the
    // conversion and the common entry at the end.
    case eItemType::Actor: return GrantActor(reward);
    case eItemType::Card: return GrantCard(reward);
    case eItemType::Equip: return oneByOne([&] { GrantEquip(value); });
    case eItemType::Gem: return GrantGem(reward);
    case eItemType::CostumeDefine: return oneByOne([&] { GrantCostume(Service<CostumeTable>().Find(value)); });
    case eItemType::CostumeLinker:  // in a table it stands for any costume
        return oneByOne([&] { GrantCostume(DrawCostume([](const CostumeData&) { return true; })); });
    case eItemType::ActorSkin: addTo(Account.SkinInfos); break;
    case eItemType::ActorTitle: addTo(Account.TitleInfos); break;
    case eItemType::DormitoryItemReward: Account.DormitoryItemInfos[value] += reward.Count; break;
    case eItemType::Stamina: Account.Stamina += reward.Count; break;
    // The box itself never shows among the rewards, only its prize. Each box of the count is drawn
    // separately.
    case eItemType::RandomBoxOpen:  // is opened at once
        return oneByOne([&] {
            if (const auto prize = Service<RandomBoxTable>().OpenBox(value)) Grant(*prize);
        });
    default:
        // An item with a ConvertInfo is added only while the account has none of it. If that names
        // 5 of a material, 2 more pieces of an owned item become 10 of the material.
        isOwned = CountOf(reward.DataIndex) > 0;
        if (!isOwned || item->ConvertInfo.Count == 0) Account.ItemInfos[reward.DataIndex].Count += reward.Count;
    }
    // One is enough: any more become something of use.
    if (isOwned && item->ConvertInfo.Count > 0) return Grant(item->ConvertInfo, int32_t(count));
    Rewards.push_back(std::move(reward));
}

void Change::GrantActor(ItemServerFullInfo& reward) {
    const auto group = reward.Value1.To<int32_t>();
    if (const auto owned = Account.CharacterInfos.find(group); owned != Account.CharacterInfos.end()) {
        owned->second.Count += reward.Count;
    } else if (const auto* row = Service<ActorTable>().FirstOfGroup(group)) {
        CharacterServerInfo& hero = Account.CharacterInfos[group];
        hero.DataIndex = row->Index;
        hero.EquipInfos.resize(6);
        hero.Cards.resize(3);
        hero.Title = row->Title;
        // The first copy is the hero itself and only the others are counted: 3 copies of a new
        // hero leave a Count of 2, while an owned one gains all 3.
        hero.Count = reward.Count - 1;
    }
    Rewards.push_back(std::move(reward));
}

void Change::GrantCard(ItemServerFullInfo& reward) {
    const auto group = reward.Value1.To<int32_t>();
    const auto* row = Service<CardTable>().FirstOfGroup(group);
    if (!row) return;
    // An owned card is left untouched by try_emplace. For a new one isNew counts as 1, so 3 copies
    // add 2 to its Count, since the first is the card itself.
    const auto [card, isNew] = Account.CardInfos.try_emplace(uint32_t(group), CardServerInfo{row->Index, 1, 0});
    card->second.Count += reward.Count - isNew;
    reward.Value1 = row->Index;  // tables name cards by their group, rewards by their row
    Rewards.push_back(std::move(reward));
}

void Change::GrantEquip(int32_t dataIndex) {
    const EquipData* row = Service<EquipTable>().Find(dataIndex);
    if (!row) return;
    // Equipment and costumes draw from one series of numbers, so no two pieces of either kind
    // share one.
    const uint32_t uniqueIndex = ++Account.LastUniqueIndex;
    Account.EquipInfos[uniqueIndex] = {
        .DataIndex = dataIndex, .Level = 1, .Gems = {0, -1, -1}, .RandomSkillGroup = DrawWeaponOption(*row)};
    // The reward names the new record by its unique index and not by its row in the table.
    Rewards.push_back({ItemTable::EQUIPLINKER_INDEX, uniqueIndex, {}, 1});
}

// An account has each gem once: any more become material.
void Change::GrantGem(ItemServerFullInfo& reward) {
    const auto gem = reward.Value1.To<int32_t>();
    if (!Service<GemTable>().ContainsKey(gem)) return;
    // Three copies of a new gem give two rewards, the gem and 2 pieces of material. For an owned
    // gem there is one reward, with 3 pieces.
    if (Account.GemInfos.try_emplace(gem, GemServerInfo{1, 0}).second) {
        Rewards.push_back({reward.DataIndex, gem, {}, 1});
        reward.Count--;
    }
    if (reward.Count == 0) return;
    Account.ItemInfos[ItemTable::GEMLEVELUP_INDEX].Count += reward.Count;
    // Shows which gem was turned into material and how much came of it, while the account receives
    // the material under another item.
    Rewards.push_back({ItemTable::GEMDUPLICATION_INDEX, gem, reward.Count, reward.Count});
}

void Change::GrantCostume(const CostumeData* row) {
    // Null comes from an unknown index as well as from a draw in which nothing fits. Either way
    // nothing is given.
    if (!row) return;
    const uint32_t uniqueIndex = ++Account.LastUniqueIndex;
    Account.CostumeInfos[uniqueIndex] = {row->Index, DrawCostumeOption(row->Grade)};
    Rewards.push_back({ItemTable::COSTUMELINKER_INDEX, uniqueIndex, {}, 1});
}

const CostumeData* Change::DrawCostume(const std::function<bool(const CostumeData&)>& fits) {
    std::vector<const CostumeData*> rows;
    std::vector<int32_t> weights;
    // Rows without a chance are left out before the draw, and with no row left nothing is drawn at
    // all.
    for (const CostumeData& row : Service<CostumeTable>())
        if (row.Chance > 0 && fits(row)) {
            rows.push_back(&row);
            weights.push_back(row.Chance);
        }
    return rows.empty() ? nullptr : rows[size_t(CRandom.Range(weights))];
}

// Options of a grade are the group of its number.
int32_t Change::DrawCostumeOption(eCostumeGrade grade, int32_t present) {
    std::vector<int32_t> effects, weights;
    for (const CostumeOptionData* option : Service<CostumeOptionTable>().OfGroup(int32_t(grade)))
        if (option->Effect != present) {
            effects.push_back(option->Effect);
            weights.push_back(option->Chance);
        }
    // If the present option is the only one of its grade, it stays. With the default of 0 an empty
    // group gives 0.
    return effects.empty() ? present : effects[size_t(CRandom.Range(weights))];
}

void Change::Count(eAchievementMissionType mission, int64_t amount) {
    // Lets callers pass a condition or a difference as the amount without testing it first.
    if (amount <= 0) return;
    // The three get the same amount and differ in when they are cleared: CatchUp empties the daily
    // ones each new day and the weekly ones each new week, and leaves the aggregate ones standing.
    for (auto* counters :
         {&Account.AchievementDailyInfos, &Account.AchievementWeeklyInfos, &Account.AchievementAggregateInfos})
        (*counters)[int32_t(mission)] += uint32_t(amount);
    CountForEvents(Account, mission, int32_t(amount));
}

// The leading colons reach the function outside the class; without them the name would mean this
// method.
void Change::RecoverStamina() { ::RecoverStamina(Account.Stamina, Account.StaminaRecoveryStartTime, Now); }

// Unlike the function of the same name in the calendar, this has no 0 for never, as a daily reset
// always has a next one.
int64_t Change::NextDay() const { return NextReset({Now}, eShopResetTiming::Daily).Milliseconds; }

void Change::SendMail(std::string message, int64_t lasts, std::vector<ItemServerFullInfo> gifts) {
    // Goes on to the first free number, so that a mail still in the box is never overwritten.
    do Account.LastMail++;
    while (Account.MailInfos.contains(Account.LastMail));
    const int32_t index = Account.LastMail;
    Account.MailInfos[index] = {index, double(Now + lasts), std::move(gifts), std::move(message)};
}

bool Change::ClearTutorial(const TutorialData& row) {
    if (row.SaveSlot == TutorialData::SlotProgress) {
        // Progress only moves forward. At 5 a row with index 3 counts as cleared before; clearing
        // 7 also makes 6 count as cleared.
        if (Account.Tutorial >= row.Index) return false;
        Account.Tutorial = row.Index;
        return true;
    }
    // Slots are numbered from 1, their places in the list from 0. The list grows when a row names
    // a slot beyond its end and never shrinks.
    const auto slot = size_t(row.SaveSlot) - 1;
    Account.Tutorial2.resize(std::max(Account.Tutorial2.size(), slot + 1));
    // Each slot is a set of bits, one for each SaveIndex.
    if (CheckBit(Account.Tutorial2[slot], row.SaveIndex)) return false;
    Account.Tutorial2[slot] = SetBit(Account.Tutorial2[slot], row.SaveIndex);
    return true;
}

namespace {

// The order of the calls gives the mails their numbers, so M:4 has the lowest. Each lasts for its
// own time, from three hours to thirty days.
void SendFirstMail(Change& change) {
    const int32_t dia = ItemTable::DIA_INDEX, gold = ItemTable::GOLD_INDEX, smilingHeadmaster = 904;
    const auto gift = [](int32_t item, int32_t count) { return ItemServerFullInfo{item, {}, {}, count}; };
    change.SendMail("M:4", 30 * OneDay, {gift(dia, 300)});
    change.SendMail("M:1", 14 * OneDay, {gift(smilingHeadmaster, 1), gift(gold, 2000)});
    change.SendMail("M:2", 7 * OneDay, {gift(dia, 50)});
    change.SendMail("M:3", 3 * OneHour, {gift(gold, 1000)});
    change.SendMail("Found in your locker. It did not want to let go. - Orobel", 3 * OneDay, {gift(gold, 500)});
}

}  // namespace

Account NewAccount(int64_t now) {
    ::Account account;
    // Works on the account by reference, so all that is granted below ends up in the one returned.
    // Its list of rewards is dropped, and nobody is shown them.
    Change change(account, now);
    account.Stamina = MAXSTAMINA;
    account.Tutorial = 0;
    account.Tutorial2 = {0, 0, 0};

    constexpr size_t firstHeroes = 3;
    std::vector<int32_t> team;
    // Takes the first three different heroes in table order. Several rows can belong to one group,
    // and without IsListed the same hero could fill two places of the team.
    for (const ActorData& row : Service<ActorTable>())
        if (row.ClassIndex && team.size() < firstHeroes && !IsListed(team, row.Group)) {
            team.push_back(row.Group);
            change.Grant(ItemTable::ACTOR_INDEX, 1, row.Group);
        }
    // Fills up with zeros if the table has fewer heroes, so that each deck has three places. The
    // second and third deck start with zeros only.
    team.resize(firstHeroes);
    for (int32_t deck = 0; deck < 3; deck++)
        account.DeckInfos[deck] = deck == 0 ? team : std::vector<int32_t>(firstHeroes);

    // Given after the tables are loaded, as Grant skips an item that it can't find there and the
    // player would start without it.
    change.Grant(ItemTable::GOLD_INDEX, 50'000);
    change.Grant(ItemTable::DIA_INDEX, 1'000);
    SendFirstMail(change);
    return account;
}
