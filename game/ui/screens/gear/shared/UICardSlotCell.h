#pragma once

#include "engine/ui/UIImage.h"

struct CardData;

// A card's picture in the frame of its grade. The template "CardSlotCell" is one.
struct UICardSlotCell final : Component {
    Ref<UIImage> ImageIcon, ImageFrame;
    FIELDS(ImageIcon, ImageFrame)
    void Setup(const CardData& card);
};
