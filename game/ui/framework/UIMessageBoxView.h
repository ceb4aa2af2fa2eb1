/*
 * Declares the parts of the message box that its template fills in by field name; UIViewOf casts
 * the opening, so Initialize gets it as the model's own Showing.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/UIMessageBoxModel.h"
#include "game/ui/framework/UIView.h"

struct UIMessageBoxView final : UIViewOf<UIMessageBoxModel::Showing> {
    Ref<SceneObject> TitleRoot, TitleSpace, Button1, Button2, OptionAccountDelete, OptionAccountDelete2;
    Ref<UIText> TextTitle, TextMain, Button1Name, Button2Name;
    FIELDS_OF(UIView, TitleRoot, TitleSpace, Button1, Button2, OptionAccountDelete, OptionAccountDelete2,
              TextTitle, TextMain, Button1Name, Button2Name)

private:
    void Initialize(UIMessageBoxModel::Showing& it) override;
};
