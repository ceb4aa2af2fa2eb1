/*
 * Declares the cell that draws one row of UICharacterSkinModel and the view that holds the list
 * and the details around it. Initialize receives the Showing, the state shared with the model.
 * ShowSkin and ShowButtons both take a SelectCellInfo, so the details and the buttons can be drawn
 * from the same selection.
 */
#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/looks/UICharacterSkinModel.h"

struct UICharacterSkinViewSlotCell final : SlotCell<UICharacterSkinModel::CellInfo> {
    Ref<UIRect> Root;  // steps forward while it is selected
    Ref<UIImage> ImagePortrait;
    Ref<SceneObject> Selected, RectTDressed;
    FIELDS(Root, ImagePortrait, Selected, RectTDressed)

    void Show(UICharacterSkinModel::CellInfo& row) override;

private:
    // Belongs to the cell and not to a row, so it outlasts a single Show. It isn't a Ref and isn't
    // named in FIELDS.
    TweenSlot _steps;
};

struct UICharacterSkinView final : UIViewOf<UICharacterSkinModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<UISetIllustData> SetIllustData;
    Ref<FigureSlot> Figure;
    Ref<UIText> TextSelectName, TextSelectExplain;
    Ref<SceneObject> TextSelectEffectRoot, TextSelectEffectEmptyRoot;
    Ref<Button> ButtonChange, ButtonBuyBySkinPoint, ButtonTalk;
    Ref<SceneObject> ButtonBuy, GetByEventObject;
    Ref<UIReqItemSlotCell> ReqItemSlotCellSkinPoint;
    // A Ref added above is to be named here as well, as all the present ones are.
    FIELDS_OF(UIView, ScrollView, SetIllustData, Figure, TextSelectName, TextSelectExplain, TextSelectEffectRoot,
              TextSelectEffectEmptyRoot, ButtonChange, ButtonBuyBySkinPoint, ButtonTalk, ButtonBuy,
              GetByEventObject, ReqItemSlotCellSkinPoint)

private:
    void Initialize(UICharacterSkinModel::Showing& it) override;
    // Takes a Scope besides the selection, for work that goes on after the call returns;
    // ShowButtons has none.
    void ShowSkin(const UICharacterSkinModel::SelectCellInfo& selected, Scope& scope);
    void ShowButtons(const UICharacterSkinModel::SelectCellInfo& selected);
};
