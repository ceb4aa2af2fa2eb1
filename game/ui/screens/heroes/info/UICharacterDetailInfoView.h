/*
 * Declares the widgets of the hero's detail screen: a profile card, a text for each detail, the
 * portrait button and the container that takes the ability rows, all bound to the Showing in
 * Initialize.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/info/UICharacterDetailInfoModel.h"

struct UICharacterDetailInfoView final : UIViewOf<UICharacterDetailInfoModel::Showing> {
    Ref<UIHeroCard> Profile;
    Ref<UIText> TextElement, TextLevelOfMax, TextBelong, TextMajor, TextRole, TextPower;
    Ref<SceneObject> ButtonChangePortrait, RectTAbilitySlotContainer;
    FIELDS_OF(UIView, Profile, TextElement, TextLevelOfMax, TextBelong, TextMajor, TextRole, TextPower,
              ButtonChangePortrait, RectTAbilitySlotContainer)

private:
    void Initialize(UICharacterDetailInfoModel::Showing& it) override;
};
