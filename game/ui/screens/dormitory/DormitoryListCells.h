/*
 * Declares the cells for the dormitory's decoration and shop lists, together with the grade mark
 * that both share. The cells hold only references to their parts; what they show comes from the
 * entry handed to Show, and they are to be shown again after its counts change.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/screens/dormitory/DormitoryLists.h"

struct CharacterInfo;

// The letter on the corner of a cell.
struct UIDormitoryGradeMark final : Component {
    Ref<UIImage> ImageGrade;
    Ref<UIText> TextGrade;
    // Indexed by grade minus one, so the order has to follow eDormitoryItemGrade. A grade without
    // a tint here shows no mark.
    std::vector<Color> Tints;  // of A to F, and S
    FIELDS(ImageGrade, TextGrade, Tints)
    void Setup(eDormitoryItemGrade grade);
};

struct UIDormitoryDecorationItemSlotCell final : SlotCell<DecorationCellInfo::Entry> {
    // RectTOutlineRed and RectTCheck follow the same flag, while the bottom, item and actor roots
    // exclude one another.
    Ref<SceneObject> RectTOutlineRed, RectTCheck, RectTBottomRoot, RectTItemRoot, RectTActorRoot, RectTEmpty;
    Ref<UIDormitoryGradeMark> RectTGradeRoot;
    Ref<UIImage> ImageBottomItemIcon, ImageItemIcon, ImageActorPortrait;
    Ref<UIText> TextItemCount, TextActorLevel;
    Ref<UIGradeSlotCell> ActorGradeSlotCell;
    FIELDS(RectTOutlineRed, RectTCheck, RectTBottomRoot, RectTItemRoot, RectTActorRoot, RectTEmpty, RectTGradeRoot,
           ImageBottomItemIcon, ImageItemIcon, ImageActorPortrait, TextItemCount, TextActorLevel,
           ActorGradeSlotCell)
    void Show(DecorationCellInfo::Entry& entry) override;

private:
    // Used in place of an icon when the entry has a Character.
    void ShowStudent(const CharacterInfo& hero);
};

struct UIDormitoryShopSlotCell final : SlotCell<ShopCellInfo::Entry> {
    Ref<UIDormitoryGradeMark> RectTGradeRoot;
    // Stock is for goods with a purchase limit and Amount for those without, so only one of them
    // shows.
    Ref<SceneObject> RectTSoldOut, Stock, Amount;
    Ref<UIImage> ImageItemIcon;
    Ref<UIText> TextBuyCount, TextAmount;
    Ref<Button> ButtonBuy;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    FIELDS(RectTGradeRoot, RectTSoldOut, Stock, Amount, ImageItemIcon, TextBuyCount, TextAmount, ButtonBuy,
           ReqItemSlotCell)
    void Show(ShopCellInfo::Entry& entry) override;
};
