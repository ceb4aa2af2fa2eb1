/*
 * Fills one cell of an ability list with the icon, name, value and gap of its row.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/screens/heroes/HeroAbilities.h"

struct UICharacterInfoAbilitySlotCell final : SlotCell<AbilityRow> {
    Ref<UIImage> ImageIcon;
    Ref<UIText> TextName, TextValue, TextGap;
    FIELDS(ImageIcon, TextName, TextValue, TextGap)

    void Show(AbilityRow& row) override {
        ImageIcon->ShowIcon("SkillIconAtlas", GetSprite(row.AbilityType));
        TextName->Set(row.Name);
        TextValue->Set(row.Value);
        TextGap->Set(row.Gap);
        /* Set both ways, so a cell hidden by an empty gap shows again with the next one. */
        TextGap->Object().SetActive(!row.Gap.empty());
    }
};
