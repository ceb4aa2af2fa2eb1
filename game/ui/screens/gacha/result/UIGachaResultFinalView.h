/*
 * Declares the card for one prize and the grid that holds the cards. A card is filled by Show,
 * which first chooses the layout, then sets the contents and last starts the flight to the place
 * its row gives; the view only arranges the cards and names a single prize.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gacha/result/UIGachaResultFinalModel.h"

class UIGachaResultFinalSlotCell final : public SlotCell<UIGachaResultFinalModel::CellInfo> {
public:
    Ref<UIRect> RectTRoot;
    Ref<Group> MainCanvasGroup;
    // RectTItem is the fallback for a prize that is neither hero, equipment nor card.
    Ref<SceneObject> RectTActor, RectTEquipSpecial, RectTEquip, RectTCard, RectTItem;  // one of them
    Ref<UIImage> ImageActorIllust;                                                     // also behind an own weapon
    Ref<UIImage> ImageIcon, ImageWeaponTypeIcon;
    Ref<UIText> TextItemCount;
    Ref<SceneObject> RectTNew;
    FIELDS(RectTRoot, MainCanvasGroup, RectTActor, RectTEquipSpecial, RectTEquip, RectTCard, RectTItem,
           ImageActorIllust, ImageIcon, ImageWeaponTypeIcon, TextItemCount, RectTNew)

private:
    void Show(UIGachaResultFinalModel::CellInfo& cell) override;
    // Leaves exactly one layout active. Show calls it before it sets the item count, which depends
    // on the result.
    void ShowLayout(const DrawnReward& reward);
    void FlyIn(Vec2 to);
};

struct UIGachaResultFinalView final : UIViewOf<UIGachaResultFinalModel::Showing> {
    Ref<GridLayout> Container;
    Ref<UIText> TextName;   // of a single prize,
    float SingleScale = 1;  // which is shown larger
    FIELDS_OF(UIView, Container, TextName, SingleScale)
    void Initialize(UIGachaResultFinalModel::Showing& it) override;
};
