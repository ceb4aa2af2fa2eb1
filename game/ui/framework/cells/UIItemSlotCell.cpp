/*
 * Lights the frame whose number FrameOf gives, then sets the picture and the line below it. The
 * overload for a reward works out that line and leaves the rest to the other.
 */
#include "game/ui/framework/cells/UIItemSlotCell.h"

#include "engine/base/Text.h"
#include "game/player/records/ItemRecords.h"

void UIItemSlotCell::Setup(const Thing& thing, std::string_view text) {
    const int frame = FrameOf(thing);
    const Ref<SceneObject>* const frames[] = {&ImageBack1, &ImageBack2, &ImageBack3, &ImageBack4, &ImageBack5};
    // Frames count from 1 and the array from 0, so frame 3 lights ImageBack3 and switches off the
    // other four.
    for (int i = 0; i < 5; i++) (*frames[i])->SetActive(i + 1 == frame);
    const Icon icon = IconOf(thing);
    ImageItem->ShowIcon(icon.Atlas, icon.Sprite);
    if (ImageCardDeco) ImageCardDeco->ShowIcon(icon.Atlas, thing.As<CardData>() ? "CardDeco" : "");
    TextBottom->Set(text);
}

void UIItemSlotCell::Setup(const IRewardInfo& reward) {
    const auto* item = dynamic_cast<const ItemInfo*>(&reward);
    const bool single = dynamic_cast<const CostumeInfo*>(&reward);
    Setup(Thing(reward), item ? TransformNumber(item->Count) : single ? "1" : "");
}
