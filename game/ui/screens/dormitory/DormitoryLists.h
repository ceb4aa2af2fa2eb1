#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/screens/dormitory/DormitoryRoom.h"

class PlayerDataManager;
struct CharacterInfo;

// The panel below the room: all that the player has to put into it, by kind.
struct DecorationCellInfo {
    struct Entry {
        const DormitoryItemData* Data = nullptr;
        std::shared_ptr<const CharacterInfo> Character;  // of a student
        int32_t RemainCount = 0;                         // owned, and not in the room
        bool IsSelect = false;
    };
    ReactiveProperty<eDormitoryItemType> Tab;  // none until the panel is first used
    ReactiveProperty<std::string> ExtraInfo;
    Rows<Entry> ItemCellInfos;

    void ShowTab(eDormitoryItemType tab, const DormitoryRoom& room, const PlayerDataManager& player);
    void Refresh(const DormitoryRoom& room, const PlayerDataManager& player);

private:
    void CountStudents(const DormitoryRoom& room);
};

// What the dormitory's shop sells, by kind.
struct ShopCellInfo {
    struct Entry {
        const DormitoryShopData* Data = nullptr;
        const DormitoryItemData* ItemData = nullptr;  // none: no furniture, but what else coins are good for
        int32_t RemainCount = 0;
        bool IsSoldOut = false, IsCanBuy = false;
    };
    ReactiveProperty<eDormitoryItemType> Tab;
    ReactiveProperty<int32_t> Coins, Diamonds;
    Rows<Entry> ItemCellInfos;

    void ShowTab(eDormitoryItemType tab, const PlayerDataManager& player);
    void Refresh(const PlayerDataManager& player);

private:
    void CountMoney(const PlayerDataManager& player);
};
