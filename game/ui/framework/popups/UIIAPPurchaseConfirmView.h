/*
 * Binds the purchase question to its text and to the two groups, of which Initialize leaves one
 * active.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"
#include "game/ui/framework/stack/UIView.h"

struct UIIAPPurchaseConfirmView final : UIViewOf<UIIAPPurchaseConfirmModel::Showing> {
    Ref<UIText> TextMain;
    Ref<SceneObject> GroupKr, GroupJp;
    FIELDS_OF(UIView, TextMain, GroupKr, GroupJp)

private:
    void Initialize(UIIAPPurchaseConfirmModel::Showing& it) override;
};
