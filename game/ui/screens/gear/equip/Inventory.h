#pragma once

#include <array>
#include <variant>

#include "game/player/records/ItemRecords.h"
#include "game/ui/screens/gear/equip/EquipTab.h"

class PlayerDataManager;
struct ActorData;
struct CharacterInfo;

// "Up" has the highest first, of names the first letters. The device keeps these numbers.
ENUM(eEquipSort, int32_t, GradeUp = 7, GradeDown, BattlePointUp, BattlePointDown, Recommend, NameUp, NameDown)

// A piece of gear, as one hero sees it in the inventory or in a slot; or a free place.
struct InventoryCellInfo {
    std::variant<std::monostate, std::shared_ptr<EquipInfo>, std::shared_ptr<CardInfo>, std::shared_ptr<GemInfo>,
                 std::shared_ptr<CostumeInfo>>
        Info;
    int32_t Level = 0, Grade = 0, BattlePoint = 0;  // 0 where the kind has none
    const ActorData* Owner = nullptr;               // whose own weapon it is, or who wears the costume
    bool IsCorrect = true;                          // the hero may wear it
    bool IsLock = false;
    bool IsBlock = false, IsCheck = false;  // greyed; chosen to be taken apart
    bool CanGrow = false;                   // a card by a grade, a gem by a level, with what the player has
    bool IsRecommend = false;               // a card, for this hero
    bool IsEquiped = false;                 // a gem in a weapon
    bool IsSet = false, IsSetActive = false;

    bool IsNull() const { return std::holds_alternative<std::monostate>(Info); }
    template <class T>
    std::shared_ptr<T> As() const {
        const auto* record = std::get_if<std::shared_ptr<T>>(&Info);
        return record ? *record : nullptr;
    }
    const IRewardInfo* Record() const;
};

// The player's gear as cells, for one hero. It is made for a moment and keeps nothing.
class Inventory {
public:
    using Cells = std::vector<InventoryCellInfo>;
    Inventory(const PlayerDataManager& player, const CharacterInfo& hero) : _player(player), _hero(hero) {}

    // In the account's order, with the free places that fill up the grid. Weapons and cards that are worn stand
    // in their slots instead.
    Cells List(eEquipTab tab) const;

    Cells WeaponSlots() const;
    Cells CardSlots() const;
    Cells CostumeSlots() const;
    // What the weapon, the cards, the gems and each of the costumes add.
    std::array<int32_t, 5> BattlePoints() const;

private:
    InventoryCellInfo CellOf(const std::shared_ptr<EquipInfo>& weapon) const;
    InventoryCellInfo CellOf(const std::shared_ptr<CardInfo>& card) const;
    InventoryCellInfo CellOf(const std::shared_ptr<GemInfo>& gem) const;
    InventoryCellInfo CellOf(const std::shared_ptr<CostumeInfo>& costume) const;
    Cells CellsOf(const auto& records, auto isListed) const;
    bool WearsASet() const;

    const PlayerDataManager& _player;
    const CharacterInfo& _hero;
};

// Free places behind so many pieces: the rest of their row, if full another row, and at least five rows in all.
size_t FillerCount(size_t pieces);
// What fits the hero comes first and free places last; equal ones keep their order.
void SortEquipCellInfos(eEquipSort order, Inventory::Cells& cells);
