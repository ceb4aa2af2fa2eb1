/*
 * Holds the scene objects of the outfit preview and the steps that fill them: Initialize
 * subscribes to the illustration, ShowAsync fills and animates, and Introduce is added only for a
 * newcomer.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/shop/packages/UISkinPreviewModel.h"

struct UISkinPreviewView final : UIViewOf<UISkinPreviewModel::Showing> {
    Ref<UISetIllustData> SetIllustData;
    // Left unfilled while a newcomer is introduced.
    Ref<FigureSlot> HeroViewRoot;
    Ref<UIText> TextName, TextExplain;
    // Who has come, in place of the figure.
    Ref<SceneObject> Newcomer, Signs;
    Ref<UIText> TextHero, TextMent, TextClass;
    Ref<UIElementSlotCell> ElementSlotCell;
    Ref<UIImage> ImageClass;
    FIELDS_OF(UIView, SetIllustData, HeroViewRoot, TextName, TextExplain, Newcomer, Signs, TextHero, TextMent,
              TextClass, ElementSlotCell, ImageClass)

private:
    void Initialize(UISkinPreviewModel::Showing& it) override;
    // The illustration is taken by value, since the coroutine can outlast the reference its
    // subscriber was given.
    Task<> ShowAsync(UISkinPreviewModel::Showing& it, IllustRef illust);
    void Introduce(const ActorData& hero);
};
