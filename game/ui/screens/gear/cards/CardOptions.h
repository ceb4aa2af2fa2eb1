#pragma once

#include <vector>

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/data/GearTables.h"

// One of the five things that a card does.
struct OptionCellInfo {
    std::string Name, Explain;
    eEquipGrade UnlockGrade = eEquipGrade::Normal;  // another one only while it is locked
    bool IsNew = false;
    bool IsLock() const { return UnlockGrade != eEquipGrade::Normal; }
};
using CardOptions = std::vector<OptionCellInfo>;

CardOptions OptionsOf(const CardData& card, int32_t level);
// What they do at one level, and at another.
CardOptions OptionsOf(const CardData& card, int32_t prevLevel, int32_t level);
// For results, which say of a locked option only that it is.
CardOptions WithoutLocked(CardOptions options);

// The template "CardOptions" holds one.
struct UICardItemOptionSlotCell final : Component {
    Ref<UIText> TextName, TextExplain, TextGrade;
    Ref<UIImage> ImageGrade;
    Ref<SceneObject> NewTag;
    Color ColorExplainNormal, ColorExplainLock;
    FIELDS(TextName, TextExplain, TextGrade, ImageGrade, NewTag, ColorExplainNormal, ColorExplainLock)
    void Setup(const OptionCellInfo& option);
};

void ShowOptions(const CardOptions& options, SceneObject& container);
