/*
 * Declares the event's main view, the cell for one action and the result view. Initialize receives
 * the showing and ties the main view to it; from then on the page handlers do the drawing. The
 * order of children and list entries matters, since the code picks them by index.
 */
#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Beside.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/screens/events/characters/UICharacterEventFrame.h"
#include "game/ui/screens/events/characters/UIEventZozovuModel.h"

struct UIEventZozovuMainSlotCell final : SlotCell<UIEventZozovuModel::MainCellInfo> {
    // Picked by IconIndex with at(), so a missing entry throws.
    std::vector<SpriteRef> ImageIcons;  // of the ten actions
    Ref<UIImage> ImageAction;
    Ref<UIText> TextAction;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    FIELDS(ImageIcons, ImageAction, TextAction, ReqItemSlotCell)
    void Show(UIEventZozovuModel::MainCellInfo& row) override;
};

struct UIEventZozovuView final : UIViewOf<UIEventZozovuModel::Showing>, Beside<UICharacterEventFrame> {
    // Read with at(CurrentStep - 1), also past the fight, so the end needs an entry too.
    std::vector<SpriteRef> Places;  // behind each step
    Ref<UIImage> ImagePlace;
    Ref<UIText> TextHeader1, TextHeader2;
    Ref<Animator> MainAnimator;
    Ref<FigureSlot> HeroFigure, DragonFigure, MonsterFigure;
    Ref<SceneObject> Scenes;           // a child for each step
    Ref<SceneObject> StepRoots;        // the cover and the inner view of each chapter, then the end
    // Work is shown with an inner view only; Container receives the action cells.
    Ref<SceneObject> Work, Container;  // what all inner views share
    Ref<UIImage> SliderProgress, SliderEnemyHP6;
    Ref<UIText> TextSliderValue, TextTitle5, TextLevel6, TextTitle6;
    Ref<UIItemSlotCell> ItemSlotCell6;
    FIELDS_OF(UIView, Places, ImagePlace, TextHeader1, TextHeader2, MainAnimator, HeroFigure, DragonFigure,
              MonsterFigure, Scenes, StepRoots, Work, Container, SliderProgress, SliderEnemyHP6, TextSliderValue,
              TextTitle5, TextLevel6, TextTitle6, ItemSlotCell6)

private:
    using Page = UIEventZozovuModel::MainWrapCellInfo;
    void Initialize(UIEventZozovuModel::Showing& it) override;
    void ShowChapter(const Page& page);
    void ShowProgress(const Page& page, Scope& scope);
    void ShowFight(const Page& page, Scope& scope);

    // The monster on show, kept to be compared by address and not read through.
    const ActorData* _monster = nullptr;
    // Holds the running fill tweens; ShowProgress renews it for each page.
    ScopeSlot _fills;
};

struct UIEventZozovuResultView final : UIViewOf<UIEventZozovuResultModel::Showing> {
    Ref<SceneObject> TitleStep1, TitleStep2, MainStep1, MainStep2;
    FIELDS_OF(UIView, TitleStep1, TitleStep2, MainStep1, MainStep2)

private:
    void Initialize(UIEventZozovuResultModel::Showing& it) override;
};
