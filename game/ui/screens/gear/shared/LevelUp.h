#pragma once

#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"

// The levels that the player is about to buy for a piece of gear, and their price.
struct LevelUpOffer {
    Thing What;
    int32_t Level = 0, NextLevel = 0;
    std::string Option = {};  // now and then; at the last level as it is
    std::string Note = {};    // a line below it
    int32_t MaterialItem = 0;
    LevelUpCost Held, Cost;
    bool IsMaxLevel = false, CanLevelUp = false;
};

// What the popups that raise a level have in common. Their models make a new offer whenever the count tells.
struct LevelUpShowing : CallUIEvent {
    CountChoice Count{1};
    LevelUpOffer Offer;
};

// Their templates hold "LevelUpLevels" and "LevelUpChoice".
class UILevelUpViewBase : public UIViewOf<LevelUpShowing> {
public:
    Ref<UIText> TextLevel, TextNextLevel, TextNote, TextSliderCount;
    Ref<SceneObject> ImageLevelArrow;
    Ref<UIState> UIStateMaxLevel;
    Ref<UISlider> LevelUpSlider;
    Ref<UIReqItemSlotCell> LevelUpMaterialSlotCell, LevelUpGoldSlotCell;
    Ref<Button> ButtonLevelUpActive, ButtonLevelUpMax;
    bool ShowsGoldHeld = false;  // beside the price
    FIELDS_OF(UIView, TextLevel, TextNextLevel, TextNote, TextSliderCount, ImageLevelArrow, UIStateMaxLevel,
              LevelUpSlider, LevelUpMaterialSlotCell, LevelUpGoldSlotCell, ButtonLevelUpActive,
              Optional(ButtonLevelUpMax), ShowsGoldHeld)

private:
    void Initialize(LevelUpShowing& it) override;
    virtual void ShowSubject(const LevelUpOffer& offer) = 0;  // its picture, and what it does
    void ShowOffer(const LevelUpOffer& offer);
    void ShowPrice(const LevelUpOffer& offer);
};

// For gear with one option. The templates begin with "LevelUpPopup".
struct UILevelUpView final : UILevelUpViewBase {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIText> TextOption;
    FIELDS_OF(UILevelUpViewBase, ItemSlotCell, TextOption)

private:
    void ShowSubject(const LevelUpOffer& offer) override;
};
