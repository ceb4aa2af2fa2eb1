#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/shop/packages/UISkinPreviewModel.h"

struct UISkinPreviewView final : UIViewOf<UISkinPreviewModel::Showing> {
    Ref<UISetIllustData> SetIllustData;
    Ref<FigureSlot> HeroViewRoot;
    Ref<UIText> TextName, TextExplain, TextHero;
    Ref<SceneObject> HeroRibbon;  // says who has come
    FIELDS_OF(UIView, SetIllustData, HeroViewRoot, TextName, TextExplain, TextHero, HeroRibbon)

private:
    void Initialize(UISkinPreviewModel::Showing& it) override;
    Task<> ShowAsync(UISkinPreviewModel::Showing& it, IllustRef illust);
};
