/*
 * Shows the name of the costume and the hero's figure dressed in it.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/UICostumePreviewModel.h"

struct UICostumePreviewView final : UIViewOf<UICostumePreviewModel::Showing> {
    Ref<UIText> TextTitle;
    Ref<FigureSlot> UIHeroViewPosition;
    FIELDS_OF(UIView, TextTitle, UIHeroViewPosition)

private:
    void Initialize(UICostumePreviewModel::Showing& it) override {
        TextTitle->SetKey(it.CosData->Name);
        UIHeroViewPosition->Wear({it.CosData});
        /* SkinData is a plain field and is read just once, so it has to be filled before
           Initialize runs. When it is null, only the title is set and no figure is shown. */
        if (it.SkinData) UIHeroViewPosition->Show(it.SkinData->AddressUI, it.Life);
    }
};
