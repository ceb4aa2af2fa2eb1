/*
 * Declares the cells and views of the story screens. Each cell receives one row of its model's
 * list through Show and keeps no copy of it, while the views subscribe to the rest of the showing
 * in Initialize. The colours are fields like the widgets, so they are set from outside the code.
 */
#pragma once

#include "engine/scene/Beside.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/modes/story/UIChangeCharacterStoryModel.h"
#include "game/ui/screens/modes/story/UICharacterStoryMainModel.h"

// Beside gives access to the UIRect on the cell's own object, which Show moves to the node's place
// on the map.
struct UICharacterStoryMainNodeSlotCell final : SlotCell<StoryNode>, Beside<UIRect> {
    Ref<UIRect> Line;  // to the next one
    Ref<SceneObject> Normal, ExBattle, Select, Lock, Cleared;
    Ref<UIImage> ImageBack, ImageTalk, ImageBattle;
    // Show picks one of these for the background: locked first, then cleared, else active.
    Color ColorLock, ColorGeted, ColorActive;
    FIELDS(Line, Normal, ExBattle, Select, Lock, Cleared, ImageBack, ImageTalk, ImageBattle, ColorLock, ColorGeted,
           ColorActive)
    void Show(StoryNode& node) override;
};

struct UICharacterStoryMainRewardSlotCell final : SlotCell<UICharacterStoryMainModel::RewardCellInfo> {
    Ref<UIRewardSlotCell> RewardSlotCell;
    FIELDS(RewardSlotCell)
    void Show(UICharacterStoryMainModel::RewardCellInfo& row) override {
        // There are just two states here, so the rewards of a locked node look the same as those
        // of an open one.
        RewardSlotCell->Setup(row.Info, row.IsGeted ? eClaim::Geted : eClaim::Open);
    }
};

// One view serves both the map and the case without a story, where Initialize leaves the rest
// unbound.
struct UICharacterStoryMainView final : UIViewOf<UICharacterStoryMainModel::Showing> {
    Ref<UIImage> ImagePlace, ImagePortrait;
    Ref<UIText> TextTitle, TextNodeType, TextNodeName, TextRecommendBattlePoint, TextBattleScore,
        TextUnlockCondition;
    // Moved to the selected node by PlaceHero, which also turns HeroFigure.
    Ref<UIRect> HeroPosition;
    Ref<FigureSlot> HeroFigure;
    // Story and NoStory are opposites. The two start buttons are never active together.
    Ref<SceneObject> Story, NoStory, ContainerNode, ContainerReward, ExBattleRoot, UnlockRoot, ButtonGotoUnlock,
        ButtonStartBattle, ButtonStartTalk;
    FIELDS_OF(UIView, ImagePlace, ImagePortrait, TextTitle, TextNodeType, TextNodeName, TextRecommendBattlePoint,
              TextBattleScore, TextUnlockCondition, HeroPosition, HeroFigure, Story, NoStory, ContainerNode,
              ContainerReward, ExBattleRoot, UnlockRoot, ButtonGotoUnlock, ButtonStartBattle, ButtonStartTalk)

private:
    void Initialize(UICharacterStoryMainModel::Showing& it) override;
    void ShowStory(const UICharacterStoryMainModel::CellInfo& story, Scope& scope);
    void ShowDetails(const UICharacterStoryMainModel::SelectNodeCellInfo& details);
    void PlaceHero(const StoryNode& node);
};

// Its object is renamed after the hero's group in Show, so that it can be found whatever its
// position.
struct UIChangeCharacterStorySlotCell final : SlotCell<UIChangeCharacterStoryModel::CellInfo> {
    Ref<UIImage> ImageBack, ImagePortrait;
    Ref<UIText> TextName;
    Ref<SceneObject> Disable, Complete, Select;
    Color ColorNormal, ColorDisable;
    FIELDS(ImageBack, ImagePortrait, TextName, Disable, Complete, Select, ColorNormal, ColorDisable)
    void Show(UIChangeCharacterStoryModel::CellInfo& row) override;
};

// The progress text belongs to the whole view, not to a cell, and changes with each tap.
struct UIChangeCharacterStoryView final : UIViewOf<UIChangeCharacterStoryModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<UIText> TextProgress;
    FIELDS_OF(UIView, ScrollView, TextProgress)

private:
    void Initialize(UIChangeCharacterStoryModel::Showing& it) override;
};
