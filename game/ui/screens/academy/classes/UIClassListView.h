/*
 * Describes the class list as cells nested two deep: the view fills Container with class cells,
 * and each of those fills Students with portrait cells. The rows of the model reach both kinds
 * through Show.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/academy/classes/UIClassListModel.h"

// A student of a class.
struct UIClassListSlotCell2 final : SlotCell<UIClassListModel::CharacterCellInfo> {
    Ref<UIImage> ImagePortrait;
    FIELDS(ImagePortrait)
    void Show(UIClassListModel::CharacterCellInfo& row) override;
};

struct UIClassListSlotCell final : SlotCell<UIClassListModel::CellInfo> {
    Ref<UIImage> ImageClassIcon;
    Ref<UIText> TextName, TextExplain1, TextExplain2;
    Ref<SceneObject> RedDotClassInfo, Students;
    FIELDS(ImageClassIcon, TextName, TextExplain1, TextExplain2, RedDotClassInfo, Students)
    void Show(UIClassListModel::CellInfo& row) override;

private:
    // Shares ownership with the model's row. Empty until the first Show; each Show lets go of the
    // former list and takes the new row's.
    std::shared_ptr<Rows<UIClassListModel::CharacterCellInfo>> _students;
};

struct UIClassListView final : UIViewOf<UIClassListModel::Showing> {
    Ref<SceneObject> Container;
    FIELDS_OF(UIView, Container)
    void Initialize(UIClassListModel::Showing& it) override { ShowRows(it.CellInfos, *Container, it.Life); }
};
