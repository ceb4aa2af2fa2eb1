#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

struct EquipData;
struct GemInfo;

// A gem in a row of a list: its picture, name, power and effect in a weapon. The template "GemLine" is one.
struct UIGemLine final : Component {
    Ref<UIImage> ImageGem;
    Ref<UIText> TextName, TextBP, TextOption;
    FIELDS(ImageGem, TextName, TextBP, TextOption)
    bool NeedsItsParts() const override { return true; }
    void Setup(const GemInfo& gem, const EquipData& weapon);
};
