/*
 * Declares the widgets of the options screen and the steps that bind them to
 * UIOptionModel::Showing. Initialize is the entry, and it calls ShowPlayer and ShowSwitches.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/account/options/UIOptionModel.h"

struct UIOptionView final : UIViewOf<UIOptionModel::Showing> {
    Ref<UIText> TextName, TextUID, TextAppVer;
    Ref<UIPlayOptions> PlayOptions;
    /* Four of these toggles share the one SelectLanguage value; Push and PushNight have a bool
       each. */
    Ref<Toggle> SlotCellKR, SlotCellEN, SlotCellJP, SlotCellTC, Push, PushNight;
    Ref<SceneObject> ButtonChangeNickNme, ButtonSocialDiscord, AccountWithCredential, AccountWithCredentialReward;
    /* Repeats the name of each Ref above; keep the two lists in step. */
    FIELDS_OF(UIView, TextName, TextUID, TextAppVer, PlayOptions, SlotCellKR, SlotCellEN, SlotCellJP, SlotCellTC,
              Push, PushNight, ButtonChangeNickNme, ButtonSocialDiscord, AccountWithCredential,
              AccountWithCredentialReward)

private:
    void Initialize(UIOptionModel::Showing& it) override;
    void ShowPlayer(UIOptionModel::Showing& it);
    void ShowSwitches(UIOptionModel::Showing& it);
};
