/*
 * Declares the field, hint and counter of the name screen, with one method for each value it
 * follows.
 */
#pragma once

#include "engine/ui/TextInput.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/account/profile/UIChangeNickNameModel.h"

struct UIChangeNickNameView final : UIViewOf<UIChangeNickNameModel::Showing> {
    Ref<TextInput> InputField;
    Ref<UIText> TextInfo, TextCount;
    /* Shared by hint and counter, which are coloured independently. */
    Color ColorNormal, ColorFault;
    FIELDS_OF(UIView, InputField, TextInfo, TextCount, ColorNormal, ColorFault)

private:
    void Initialize(UIChangeNickNameModel::Showing& it) override;
    void ShowWritten(std::string_view name);
    void ShowFault(eNickNameFault fault);
};
