/*
 * Draws a card from two sprites of the same atlas.
 */
#include "game/ui/screens/gear/shared/UICardSlotCell.h"

#include "game/data/GearTables.h"

void UICardSlotCell::Setup(const CardData& card) {
    ImageIcon->ShowIcon("Card_Atlas", card.IconSprite);
    // The frame is found by the grade's name, so renaming a grade also means renaming its sprite.
    ImageFrame->ShowIcon("Card_Atlas", "CardFrame" + EnumName(card.Grade));
}
