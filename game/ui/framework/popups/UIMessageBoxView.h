/*
 * Binds the panel, the button that replaces its first one when Destroys is set, and the two
 * account deletion parts, of which at most one is active.
 */
#pragma once

#include "game/ui/framework/popups/BoxPanel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIView.h"

struct UIMessageBoxView final : UIViewOf<UIMessageBoxModel::Showing> {
    Ref<BoxPanel> Panel;
    Ref<SceneObject> OptionAccountDelete, OptionAccountDelete2, ButtonDestroy;
    Ref<UIText> ButtonDestroyName;
    FIELDS_OF(UIView, Panel, OptionAccountDelete, OptionAccountDelete2, ButtonDestroy, ButtonDestroyName)

private:
    void Initialize(UIMessageBoxModel::Showing& it) override;
};
