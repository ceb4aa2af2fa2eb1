/*
 * Declares the widgets of the grade tab and its two kinds of cells. The same rows are shown twice:
 * as a list of slot cells that can be selected, and as stars joined by lines. The view fills both,
 * and the texts and the price follow the selected row.
 */
#pragma once

#include "engine/animation/TweenMono.h"
#include "engine/scene/Beside.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/grades/UICharacterInfoGradeUpModel.h"

// Shows one grade in the list. Grey, lock and selection are separate marks, so the next grade is
// grey without a lock.
struct UICharacterInfoGradeUpSlotCell final : SlotCell<ActorGradeCellInfo> {
    Ref<UIImage> ImageIcon;
    Ref<SceneObject> RectTSelect, RectTLock;
    Ref<ParticlePlayer> ParticleUnlock;
    Ref<TweenMono> TweenerMono;
    FIELDS(ImageIcon, RectTSelect, RectTLock, ParticleUnlock, TweenerMono)

    void Show(ActorGradeCellInfo& row) override;
    Task<> PlayUnlockAsync(Scope& scope);
};

// A star of the hero's constellation, and its line to the next one.
struct UICharacterInfoGradeUpStarSlotCell final : Component, Beside<UIRect> {
    // Hidden on the last star, otherwise stretched from this star to the next.
    Ref<UIRect> Line;
    Ref<SceneObject> Normal, Active;
    Color ColorFire, ColorWater, ColorWind, ColorEarth;
    std::vector<Ref<UIImage>> ImageColors;  // take that of the element
    FIELDS(Line, Normal, Active, ColorFire, ColorWater, ColorWind, ColorEarth, ImageColors)

    void Setup(const ActorGradeCellInfo& grade, const ActorGradeCellInfo* next);
};

// Redrawn as a whole from the rows and the offer; the view keeps no copy of either.
struct UICharacterInfoGradeUpView final : UIViewOf<UICharacterInfoGradeUpModel::Showing> {
    Ref<UIImage> ImageGradeIcon;
    Ref<SceneObject> BgFire, BgWater, BgWind, BgEarth;
    Ref<SceneObject> GradeSlotCells, ContainerStar;
    Ref<UIText> TextHero, TextName, TextExplain;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<Button> ButtonGradeUp;
    Ref<UIText> NoMaterial;
    // LockGuide belongs to a locked grade and Complete to a reached one, while Convert and its dot
    // go by the hero's offer.
    Ref<SceneObject> LockGuide, Complete, Convert, RedDotConvert;
    FIELDS_OF(UIView, ImageGradeIcon, BgFire, BgWater, BgWind, BgEarth, GradeSlotCells, ContainerStar, TextHero,
              TextName, TextExplain, ReqItemSlotCell, ButtonGradeUp, NoMaterial, LockGuide, Complete, Convert,
              RedDotConvert)

private:
    void Initialize(UICharacterInfoGradeUpModel::Showing& it) override;
    void ShowStars(Rows<ActorGradeCellInfo>& grades);
    void ShowGrade(const ActorData& grade);
    void ShowOffer(const ActorGradeCellInfo& selected, const UICharacterInfoGradeUpModel::GradeOffer& offer);
};
