/*
 * Declares the costume lobby's view and its costume cell. The view gets its data through
 * Initialize, which starts TryOnAsync when there is a figure to dress.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/modes/wardrobe/UICoordiHouseModel.h"

/* The carousel's cell for one costume, which it turns into a Thing so that the common item slot
   can draw it. */
struct UICoordiHouseSlotCell final : SlotCell<const CostumeData*> {
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(ItemSlotCell)
    void Show(const CostumeData*& costume) override { ItemSlotCell->Setup(Thing(costume)); }
};

struct UICoordiHouseView final : UIViewOf<UICoordiHouseModel::Showing> {
    Ref<Carousel> ScrollView;
    Ref<FigureSlot> UIHeroViewPosition;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<UIText> TextPlayCount;
    Ref<SceneObject> Container1, Container2, Container2Lock;
    FIELDS_OF(UIView, ScrollView, UIHeroViewPosition, ReqItemSlotCell, TextPlayCount, Container1, Container2,
              Container2Lock)

private:
    void Initialize(UICoordiHouseModel::Showing& it) override;
    /* Doesn't return by itself once a figure stands and there are costumes, so it is started on
       the opening's Life. */
    Task<> TryOnAsync(UICoordiHouseModel::Showing& it);
};
