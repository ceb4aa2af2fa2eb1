#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/screens/gear/equip/Inventory.h"
#include "game/ui/screens/gear/shared/UICardSlotCell.h"

// A weapon's open sockets as a row of marks, each with the colour of its gem.
struct UIEquipGemLayoutGroup final : Component {
    void Setup(const EquipInfo* weapon);  // none: hidden
};

struct UIEquipGemSlotCell final : Component {
    Ref<UIImage> ImageMain;
    FIELDS(ImageMain)
    void Setup(const GemInfo* gem);
};

// A place of the inventory or a slot of the hero, for gear of any kind. The template "GearCell" is one.
struct UICharacterInfoEquipSlotCell final : SlotCell<InventoryCellInfo> {
    Ref<SceneObject> RectTNormal, RectTEmpty;
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UICardSlotCell> CardSlotCell;
    Ref<UIText> TextLevel;
    Ref<UIImage> ImageDotIlust;
    Ref<UIEquipGemLayoutGroup> EquipGemLayoutGroup;
    Ref<SceneObject> RectTOwner, RectTGradeUp, RectTRecommend, RectTEquiped, IsSetNormal, IsSetActive;
    Ref<SceneObject> RectTLock, RectTCheck, RectTBlock;
    FIELDS(RectTNormal, RectTEmpty, ItemSlotCell, CardSlotCell, TextLevel, ImageDotIlust, EquipGemLayoutGroup,
           RectTOwner, RectTGradeUp, RectTRecommend, RectTEquiped, IsSetNormal, IsSetActive, RectTLock, RectTCheck,
           RectTBlock)

    void Show(InventoryCellInfo& cell) override;

private:
    void ShowPicture(const InventoryCellInfo& cell);
};
