/*
 * Declares the lists of the comics screens: views that hand the rows of a Showing to a scroll
 * list, and cells that draw one row each. The heroes' screen is nested, since its rows are classes
 * and each class's cell shows a second list inside itself. What is locked or bought is settled in
 * the CellInfo before it gets here.
 */
#pragma once

#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/collections/comics/ComicsModels.h"

struct UIComicsMainStorySlotCell final : SlotCell<UIComicsMainStoryModel::CellInfo> {
    Ref<UIText> TextName, TextExplain, TextBlockReason;
    Ref<SceneObject> Block, Read;
    // Each Ref is named again in FIELDS, here and in the other cells and views, so change the two
    // together.
    FIELDS(TextName, TextExplain, TextBlockReason, Block, Read)
    void Show(UIComicsMainStoryModel::CellInfo& row) override;
};

struct UIComicsMainStoryView final : UIViewOf<UIComicsMainStoryModel::Showing> {
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, ScrollView)
    void Initialize(UIComicsMainStoryModel::Showing& it) override { ShowRows(it.CellInfos, *ScrollView, it.Life); }
};

struct UIComicsActorStorySlotCell final : SlotCell<UIComicsActorStoryModel::CellInfo> {
    Ref<UIImage> ImagePortrait;
    Ref<UIText> TextName;
    // A scene object, switched by the bool of the same name in the CellInfo.
    Ref<SceneObject> HasComics;
    FIELDS(ImagePortrait, TextName, HasComics)
    void Show(UIComicsActorStoryModel::CellInfo& hero) override;
};

class UIComicsActorStoryGroupSlotCell final : public SlotCell<UIComicsActorStoryModel::GroupCellInfo> {
public:
    Ref<UIText> TextGroupName;
    Ref<SceneObject> LayoutGroup;
    FIELDS(TextGroupName, LayoutGroup)

private:
    // Private here, so it is reached through the base and not on the cell itself.
    void Show(UIComicsActorStoryModel::GroupCellInfo& group) override;

    // A member and not a local of Show, because this cell's inner list is shown from it. It is no
    // scene reference, so FIELDS leaves it out.
    Rows<UIComicsActorStoryModel::CellInfo> _heroes;
};

struct UIComicsActorStoryView final : UIViewOf<UIComicsActorStoryModel::Showing> {
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, ScrollView)
    void Initialize(UIComicsActorStoryModel::Showing& it) override {
        // These rows are whole classes; the heroes are shown by each group's cell with a ShowRows
        // of its own.
        ShowRows(it.Groups, *ScrollView, it.Life, {.Step = 0});
    }
};

// Its buy button is heard as "Open".
struct UIComicsActorStoryListSlotCell final : SlotCell<UIComicsActorStoryListModel::CellInfo> {
    Ref<UIText> TextName, TextExplain;
    Ref<UIRewardSlotCell> Reward;
    Ref<SceneObject> Block, Block2, Read;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    // Disable while the tokens held don't cover the price.
    Ref<UIState> StateButtonBuy;
    FIELDS(TextName, TextExplain, Reward, Block, Block2, Read, ReqItemSlotCell, StateButtonBuy)
    void Show(UIComicsActorStoryListModel::CellInfo& row) override;
};

// Unlike the other two views, it also gives ShowRows an Empty object.
struct UIComicsActorStoryListView final : UIViewOf<UIComicsActorStoryListModel::Showing> {
    Ref<UIText> TextTitle;
    Ref<ScrollList> ScrollView;
    Ref<SceneObject> Empty;
    FIELDS_OF(UIView, TextTitle, ScrollView, Empty)
    void Initialize(UIComicsActorStoryListModel::Showing& it) override;
};
