/*
 * Declares the roster's cell and the view around the list. The cell draws what its row says and
 * asks no service itself. The view subscribes to the Showing in Initialize, and GetSlotCell
 * searches the rows of that same Showing.
 */
#pragma once

#include "engine/ui/ScrollList.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/heroes/roster/UIClassMainModel.h"

struct UIClassMainSlotCell final : SlotCell<UIClassMainModel::ActorCellInfo> {
    Ref<UIHeroCard> HeroCard;
    Ref<UIImage> ImageClass;
    // Active for a favorite and Disable for the others.
    Ref<UIState> ButtonFavorite;
    Ref<SceneObject> RedDot;
    FIELDS(HeroCard, ImageClass, ButtonFavorite, RedDot)

    void Show(UIClassMainModel::ActorCellInfo& row) override;
};

struct UIClassMainView final : UIViewOf<UIClassMainModel::Showing> {
    Ref<UIText> TextHaveCount, TextSort;
    Ref<ScrollList> ScrollView;
    // EmptySlotCell is handed to ShowRows together with the list; Filtered is switched on and off
    // by the Showing's IsFiltered.
    Ref<SceneObject> EmptySlotCell, Filtered;
    FIELDS_OF(UIView, TextHaveCount, TextSort, ScrollView, EmptySlotCell, Filtered)

    // For tutorials: scrolls to a hero. Nothing when that one isn't listed.
    SceneObject* GetSlotCell(int32_t actorGroup) const;

private:
    void Initialize(UIClassMainModel::Showing& it) override;
};
