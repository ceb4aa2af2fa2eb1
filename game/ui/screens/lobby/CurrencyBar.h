#pragma once

#include <span>

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"

class PlayerDataManager;
struct ItemData;

// What the player holds of something, at the upper edge of a screen: the lobby's, the gacha's, a shop's.
struct ItemCellInfo {
    const ItemData* Data = nullptr;
    bool IsVisiblePlusButton = true;
    int64_t Value = 0;
    std::string RemainTimeText;  // to the next point of stamina
};

// One row for each of the items that the table knows. They follow the account until the scope ends.
void FollowCurrencies(Rows<ItemCellInfo>& rows, std::span<const int32_t> items, PlayerDataManager& player,
                      Scope& scope, bool withPlus = true);

struct UILobbyHUDItemSlotCell final : SlotCell<ItemCellInfo> {
    Ref<UIImage> Icon;
    Ref<UIText> TextValue, TextTime;
    Ref<SceneObject> ButtonPlus;
    FIELDS(Icon, TextValue, TextTime, ButtonPlus)
    void Show(ItemCellInfo& row) override;
};
