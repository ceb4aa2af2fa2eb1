/*
 * Turns the player's records into cells as one hero sees them, for the grid and for the slots.
 * List picks the records of a tab, CellOf translates each of them, and free places are added
 * behind; SortEquipCellInfos then orders the result without losing track of those places. The slot
 * methods look up what the hero wears and give a free place where nothing is found, and
 * BattlePoints sums over these same slots. Nothing is cached, so every call reads the current
 * records.
 */
#include "game/ui/screens/gear/equip/Inventory.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/gear/cards/CardRules.h"
#include "game/ui/screens/gear/shared/GearRules.h"

// Gives the record as its common base, whatever its kind, and null for a free place. The pointer
// is borrowed from the cell's shared pointer, so it must not be used after the cell is gone unless
// something else owns the record.
const IRewardInfo* InventoryCellInfo::Record() const {
    return std::visit(
        []<class T>(const T& record) -> const IRewardInfo* {
            if constexpr (std::is_same_v<T, std::monostate>)
                return nullptr;
            else
                return record.get();
        },
        Info);
}

// --- One piece ---

InventoryCellInfo Inventory::CellOf(const std::shared_ptr<EquipInfo>& weapon) const {
    // An empty slot arrives here as a null record and becomes a default cell, which IsNull
    // recognises.
    if (!weapon) return {};
    const bool fits = Fits(*weapon->Data, *_hero.Data);
    return {.Info = weapon,
            .Level = weapon->Level,
            .Grade = int32_t(weapon->Data->Grade),
            .BattlePoint = weapon->GetBattlePoint(),
            .Owner = OwnerOf(*weapon->Data),
            .IsCorrect = fits,
            .IsLock = weapon->IsLock,
            .IsBlock = !fits};
}

// CanGrow needs both a higher grade to reach and enough copies: with 3 required, a count of 3 is
// enough and 2 is not. IsCorrect keeps its default, so cards are never sorted back as unfit.
InventoryCellInfo Inventory::CellOf(const std::shared_ptr<CardInfo>& card) const {
    if (!card) return {};
    return {.Info = card,
            .Level = card->Level,
            .Grade = int32_t(card->Data->Grade),
            .BattlePoint = card->GetBattlePoint(),
            .CanGrow = !IsMaxGrade(*card->Data) && card->Count >= card->GetGradeUpReqCount(),
            .IsRecommend = std::ranges::count(card->Data->Recommends, _hero.Data->Group) > 0};
}

// Unlike the other kinds this takes no null, since gems come here only from the account's list. A
// gem has no grade, so Grade stays 0, and it counts as equipped when the weapon it names is found.
InventoryCellInfo Inventory::CellOf(const std::shared_ptr<GemInfo>& gem) const {
    return {.Info = gem,
            .Level = gem->Level,
            .BattlePoint = gem->GetBattlePoint(),
            .CanGrow = AffordableLevels(*gem, HeldFor(_player, ItemTable::GEMLEVELUP_INDEX)) > 0,
            .IsEquiped = _player.Items->GetEquipInfo(gem->EquipUniqueIndex) != nullptr};
}

InventoryCellInfo Inventory::CellOf(const std::shared_ptr<CostumeInfo>& costume) const {
    if (!costume) return {};
    const auto hero = _player.Heroes->WearerOf(*costume);
    const ActorData* wearer = hero ? hero->Data : nullptr;
    // Owner can be any hero, but the set counts as active only on pieces this hero wears, and only
    // while head and back belong together.
    return {.Info = costume,
            .Grade = int32_t(costume->Data->Grade),
            .BattlePoint = costume->Data->BattlePoint,
            .Owner = wearer,
            .IsSet = PlayerItems::GetCostumeSetData(*costume->Data) != nullptr,
            .IsSetActive = wearer == _hero.Data && WearsASet()};
}

bool Inventory::WearsASet() const {
    const auto head = _player.Items->GetCostumeInfo(_hero.Cos1);
    const auto back = _player.Items->GetCostumeInfo(_hero.Cos2);
    // Both pieces must be there before their data is read, so one missing piece already means no
    // set.
    return head && back && PlayerItems::GetCostumeSetData(*head->Data, *back->Data);
}

// --- The grid ---

Inventory::Cells Inventory::CellsOf(const auto& records, auto isListed) const {
    // The type of the record selects the CellOf that is used. Records that fail the test leave no
    // gap, because the free places are counted from the cells actually listed.
    Cells cells;
    for (const auto& [key, record] : records)
        if (isListed(*record)) cells.push_back(CellOf(record));
    cells.resize(cells.size() + FillerCount(cells.size()));
    return cells;
}

Inventory::Cells Inventory::List(eEquipTab tab) const {
    switch (tab) {
    case eEquipTab::Weapon:
        // A weapon worn by any hero is left out, not just one worn by this hero. Equipment for
        // other parts is left out too.
        return CellsOf(_player.Items->GetAllEquipInfos(), [this](const EquipInfo& it) {
            return it.Data->EquipPart == eEquipPart::Weapon && !_player.Heroes->GetEquipCharacterInfo(it);
        });
    case eEquipTab::Card:
        return CellsOf(_player.Items->GetAllCardInfos(),
                       [this](const CardInfo& it) { return !_player.Heroes->GetCardEquipCharacterInfo(it); });
    // Gems in weapons stay in the list and are told apart by IsEquiped.
    case eEquipTab::Gem: return CellsOf(_player.Items->GetAllGemInfos(), [](const GemInfo&) { return true; });
    case eEquipTab::Costume1:
    case eEquipTab::Costume2: break;
    }
    // Only the two costume tabs get this far. Worn costumes stay listed, with their wearer as
    // Owner.
    const eCostumePos place = tab == eEquipTab::Costume1 ? eCostumePos::Head : eCostumePos::Back;
    return CellsOf(_player.Items->GetAllCostumeInfos(),
                   [place](const CostumeInfo& it) { return it.Data->Position == place; });
}

// The rest of the row and the whole rows are counted apart. For 7 pieces that is 5 and 3 rows of
// 6, so 23 free places and 30 cells. For 12 pieces the last row is full, so it is 6 and 3 rows, 24
// free places and 36 cells. With none at all it is just five rows.
size_t FillerCount(size_t pieces) {
    constexpr size_t columns = 6, leastCells = 30;
    const size_t restOfRow = pieces > 0 ? columns - pieces % columns : 0;
    // From 25 to 29 pieces the division gives 0, and the lower bound still adds one row: 29 pieces
    // get 1 and 6 free places, 36 cells. From 30 on only the rest of the row is added.
    const size_t rows = pieces < leastCells ? std::max<size_t>(1, (leastCells - pieces) / columns) : 0;
    return restOfRow + rows * columns;
}

namespace {

// Without regard to capitals. Hangul and kana stand in their usual order as they are.
std::string SortingNameOf(const InventoryCellInfo& cell) {
    std::string name = cell.IsNull() ? "" : ExplainGetter::GetName(*cell.Record());
    // Only the plain Latin capitals are changed. The bytes of other UTF-8 letters lie outside this
    // range, so they are never damaged.
    for (char& sign : name)
        if (sign >= 'A' && sign <= 'Z') sign = char(sign - 'A' + 'a');
    return name;
}

}  // namespace

// Sorts twice and relies on both sorts being stable: first by the chosen order, then by groups. An
// order with no case here leaves the cells as they were listed, apart from the grouping.
void SortEquipCellInfos(eEquipSort order, Inventory::Cells& cells) {
    using Cell = InventoryCellInfo;
    switch (order) {
    case eEquipSort::GradeUp: StableSort(cells, &Cell::Grade, std::greater()); break;
    case eEquipSort::GradeDown: StableSort(cells, &Cell::Grade); break;
    case eEquipSort::BattlePointUp: StableSort(cells, &Cell::BattlePoint, std::greater()); break;
    case eEquipSort::BattlePointDown: StableSort(cells, &Cell::BattlePoint); break;
    case eEquipSort::Recommend: StableSort(cells, &Cell::IsRecommend, std::greater()); break;
    case eEquipSort::NameUp: StableSort(cells, SortingNameOf); break;
    case eEquipSort::NameDown: StableSort(cells, SortingNameOf, std::greater()); break;
    }
    // False sorts before true, so the groups are fitting pieces, unfit pieces, free places. With
    // the highest grade first, an unfit weapon of grade 3 still ends up behind a fitting one of
    // grade 2.
    StableSort(cells, [](const Cell& cell) { return std::pair(cell.IsNull(), !cell.IsCorrect); });
}

// --- What the hero wears ---

Inventory::Cells Inventory::WeaponSlots() const {
    // Holds exactly one cell even without a weapon, which BattlePoints relies on when it takes the
    // front.
    return {CellOf(_player.Items->GetEquipInfo(_hero.GetEquipUniqueIndex(eEquipPart::Weapon)))};
}

// One cell for each entry of the hero's cards, in their order, so a free slot keeps its place
// between two filled ones.
Inventory::Cells Inventory::CardSlots() const {
    Cells cells;
    for (const int32_t group : _hero.Cards) cells.push_back(CellOf(_player.Items->GetCardInfo(group)));
    return cells;
}

// Two cells with the head first. BattlePoints and the tap handler of the screen both tell the
// pieces apart by this order.
Inventory::Cells Inventory::CostumeSlots() const {
    Cells slots{CellOf(_player.Items->GetCostumeInfo(_hero.Cos1)),
                CellOf(_player.Items->GetCostumeInfo(_hero.Cos2))};
    for (InventoryCellInfo& slot : slots) slot.Owner = nullptr;  // the hero stands beside them
    return slots;
}

// Free slots add 0, so no kind needs a case of its own. A weapon of 100 with one gem of 5, two
// cards of 20 and 30 and no costumes gives 100, 50, 5, 0, 0.
std::array<int32_t, 5> Inventory::BattlePoints() const {
    const InventoryCellInfo weapon = WeaponSlots().front();
    int32_t cards = 0, gems = 0;
    for (const InventoryCellInfo& card : CardSlots()) cards += card.BattlePoint;
    // Gems are reached through the sockets of the worn weapon, so without a weapon they add
    // nothing. A socket for which no gem is found is passed over.
    if (const auto worn = weapon.As<EquipInfo>())
        for (const int32_t socket : worn->Gems)
            if (const auto gem = _player.Items->GetGemInfo(socket)) gems += gem->GetBattlePoint();
    const Cells costumes = CostumeSlots();
    return {weapon.BattlePoint, cards, gems, costumes[0].BattlePoint, costumes[1].BattlePoint};
}
