#pragma once

#include "game/player/ItemRecords.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"

// The levels that the player is about to buy for a piece of gear, and their price.
struct LevelUpOffer {
    Thing What;
    int32_t Level = 0, NextLevel = 0;
    std::string Option;     // now and then; at the last level as it is
    std::string Note = {};  // a line below it
    int32_t MaterialItem = 0;
    LevelUpCost Held, Cost;
    bool IsMaxLevel = false, CanLevelUp = false;
};

// What the popups that raise a level have in common. Their models make a new offer whenever the count tells.
struct LevelUpShowing : CallUIEvent {
    CountChoice Count;
    LevelUpOffer Offer;
};

// Their templates begin with "LevelUpPopup".
class UILevelUpView final : public UIViewOf<LevelUpShowing> {
public:
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIText> TextLevel, TextNextLevel, TextOption, TextNote, TextSliderCount;
    Ref<SceneObject> ImageLevelArrow;
    Ref<UIState> UIStateMaxLevel;
    Ref<UISlider> LevelUpSlider;
    Ref<UIReqItemSlotCell> LevelUpMaterialSlotCell, LevelUpGoldSlotCell;
    Ref<Button> ButtonLevelUpActive, ButtonLevelUpMax;
    bool ShowsGoldHeld = false;  // beside the price
    FIELDS_OF(UIView, ItemSlotCell, TextLevel, TextNextLevel, TextOption, TextNote, TextSliderCount,
              ImageLevelArrow, UIStateMaxLevel, LevelUpSlider, LevelUpMaterialSlotCell, LevelUpGoldSlotCell,
              ButtonLevelUpActive, Optional(ButtonLevelUpMax), ShowsGoldHeld)

private:
    void Initialize(LevelUpShowing& it) override;
    void ShowOffer(const LevelUpOffer& offer);
    void ShowPrice(const LevelUpOffer& offer);
};
