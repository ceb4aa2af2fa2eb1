/*
 * Declares the two views that follow a change of costume: one plays the scene, the other shows the
 * outcome. Both read constant fields of their Showing, so neither subscribes to anything.
 */
#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/CostumeWidgets.h"
#include "game/ui/screens/costumes/UICostumeResultModel.h"

class UICostumeResultAnmView final : public UIViewOf<UICostumeResultAnmModel::Showing> {
    /* Initialize cannot wait for the scene, so it starts it as a task bound to the life of the
       opening. */
    void Initialize(UICostumeResultAnmModel::Showing& it) override { it.Life.Start(PlayAsync(it)); }
    static Task<> PlayAsync(UICostumeResultAnmModel::Showing& it);
};

struct UICostumeResultView final : UIViewOf<UICostumeResultModel::Showing> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UICostumeGrade> CostumeGrade;
    Ref<UIText> TextTitle, TextCostumeName, TextOption;
    FIELDS_OF(UIView, ItemSlotCell, CostumeGrade, TextTitle, TextCostumeName, TextOption)

private:
    void Initialize(UICostumeResultModel::Showing& it) override;
};
