/*
 * Declares the two kinds of cell and the view for choosing the lobby's hero. The cells draw one
 * ClassRow or HeroRow at a time, while the view places them in its containers and shows what
 * follows from the selection.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/account/profile/UIChangeLobbyModel.h"

struct UIChangeLobbyTabSlotCell final : SlotCell<UIChangeLobbyModel::ClassRow> {
    /* Exactly one of the two is active, depending on IsSelect. */
    Ref<SceneObject> RectTNormal, RectTActive;
    Ref<UIImage> ImageClassIcon;
    FIELDS(RectTNormal, RectTActive, ImageClassIcon)
    void Show(UIChangeLobbyModel::ClassRow& row) override;
};

struct UIChangeLobbySlotCell final : SlotCell<UIChangeLobbyModel::HeroRow> {
    Ref<UIHeroCard> Card;
    /* Independent marks: one for the hero now in the lobby, one for the choice. Both can be on. */
    Ref<SceneObject> RectTLobby, RectTSelect;
    Ref<UIImage> ImageBackground;
    /* Normal for heroes the player has, Disable for the rest. */
    Color ColorBackgroundNormal, ColorBackgroundDisable;
    FIELDS(Card, RectTLobby, RectTSelect, ImageBackground, ColorBackgroundNormal, ColorBackgroundDisable)
    void Show(UIChangeLobbyModel::HeroRow& row) override;
};

struct UIChangeLobbyView final : UIViewOf<UIChangeLobbyModel::Showing> {
    Ref<SceneObject> TabContainer, MainContainer;
    Ref<UIText> TextClass;
    Ref<FigureSlot> Figure;
    Ref<Button> ButtonConfirm;
    FIELDS_OF(UIView, TabContainer, MainContainer, TextClass, Figure, ButtonConfirm)

private:
    void Initialize(UIChangeLobbyModel::Showing& it) override;
};
