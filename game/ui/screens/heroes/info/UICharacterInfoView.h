/*
 * Declares the widgets of the hero page. Its first tab lies inside this view under Normal, while
 * the buttons and the swipe pad serve the page as a whole. The illustration is loaded apart from
 * the rest, in the scope that _illust holds.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/heroes/info/UISwipePad.h"

struct UICharacterInfoView final : UIViewOf<UICharacterInfoModel::Showing> {
    Ref<SceneObject> RectTTabSlotCellContainer;
    Ref<UISwipePad> RectTDragSideTouchPad;
    // The first tab.
    Ref<SceneObject> Normal;
    Ref<UIImage> ImageBackdrop;  // takes a colour of the illustration
    // All three are filled from the same illustration; the two shadows take its normal image, and
    // the second also its own alpha.
    Ref<UISetIllustData> SetIllustData, SetIllustDataShadow, SetIllustDataShadow2;
    Ref<UIText> TextName, TextTitleSelect, TextBattlePoint, TextIllustratorName;
    Ref<UIGradeSlotCell> GradeSlotCell;
    Ref<SceneObject> ButtonLevelUp, RedDotLevelUp, ButtonSkin, ButtonTotalTest, RectTTotalTestRedDot;
    Ref<SceneObject> TitleRoot, BattlePointRoot, Arrows;
    Ref<SceneObject> ImageBattlePointFlags;  // holds one for each grade of power
    FIELDS_OF(UIView, RectTTabSlotCellContainer, RectTDragSideTouchPad, Normal, ImageBackdrop, SetIllustData,
              SetIllustDataShadow, SetIllustDataShadow2, TextName, TextTitleSelect, TextBattlePoint,
              TextIllustratorName, GradeSlotCell, ButtonLevelUp, RedDotLevelUp, ButtonSkin, ButtonTotalTest,
              RectTTotalTestRedDot, TitleRoot, BattlePointRoot, Arrows, ImageBattlePointFlags)

private:
    void Initialize(UICharacterInfoModel::Showing& it) override;
    void ShowPage(const UICharacterInfoModel::CellInfo& page);
    // The address is taken by value, because the coroutine outlives the call and a reference could
    // dangle.
    Task<> ShowIllustAsync(std::string address, Scope& scope);

    // Holds the scope of the current load, renewed with each address.
    ScopeSlot _illust;
};
