#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/shop/packages/PackageCellInfo.h"

// A thing that comes with a package, an offer or a bonus. A tap tells what it is.
class UIShopPackageItemSlotCell final : public Component {
public:
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIText> TextHeader;
    Ref<SceneObject> Block;  // lies over what has been taken
    FIELDS(ItemSlotCell, TextHeader, Block)

    void Setup(const PackageItemCellInfo& item, bool isTaken = false);
    void OnClickSlotCell();
    std::span<const Operation> Operations() const override;

private:
    ItemInfo _item;
};

// One such cell for each of the items.
void ShowPackageItems(std::span<const ItemInfo> items, SceneObject& container, bool areTaken = false);

// The card of a package. Its own button buys; the one named "SkinPreview" shows the outfit.
struct UIShopPackageBaseSlotCell : SlotCell<PackageCellInfo> {
    Ref<SceneObject> Contaniner, CostObject, DiscountObject, SkinPreviewObject, SoldOutObject;
    Ref<SceneObject> BgGroups;  // holds the patterns, of which the row's BgType chooses one
    Ref<UIText> TextName, TextCost, TextLimitBuyCount, TextDiscount;
    Ref<UIImage> ImageBgColor, ImageCenter, ImageCenterIcon;
    Ref<UICountdown> ExpireTimeRoot;
    FIELDS(Contaniner, CostObject, DiscountObject, SkinPreviewObject, SoldOutObject, BgGroups, TextName, TextCost,
           TextLimitBuyCount, TextDiscount, ImageBgColor, ImageCenter, ImageCenterIcon, ExpireTimeRoot)

    void Show(PackageCellInfo& card) override;

private:
    void ShowLook(const ShopData& row);
};

// The student card. While it lasts, the button "DailyReward" stands in the place of the price.
struct UIShopStudentIDPackageSlotCell final : UIShopPackageBaseSlotCell {
    Ref<UIText> TextExplain;
    Ref<UIState> ButtonGetDailyReward;
    Ref<UIShopPackageItemSlotCell> ExtraSlotCell;  // what comes at once
    FIELDS_OF(UIShopPackageBaseSlotCell, TextExplain, ButtonGetDailyReward, ExtraSlotCell)

    void Show(PackageCellInfo& card) override;
};
