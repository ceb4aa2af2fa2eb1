/*
 * Gives the curriculum screens their widgets: the frame with its tabs, a course cell, the panel
 * below and the view holding cells and panel. The frame draws only the tab buttons and leaves the
 * courses to a child screen. The panel is a plain Component rather than a row's cell, since a
 * single one serves whichever course is selected.
 */
#pragma once

#include "engine/animation/TweenMono.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/academy/curriculum/UICurriculumMainModel.h"
#include "game/ui/screens/academy/curriculum/UICurriculumModel.h"

struct UICurriculumMainView final : UIViewOf<UICurriculumMainModel::Showing> {
    Ref<SceneObject> TabSlotCells;
    FIELDS_OF(UIView, TabSlotCells)
    void Initialize(UICurriculumMainModel::Showing& it) override {
        ShowRows(it.Tabs.Buttons, *TabSlotCells, it.Life);
    }
};

// A course on the ring.
struct UICurriculumSlotCell final : SlotCell<UICurriculumModel::CellInfo> {
    Ref<SceneObject> RectTSelected, LevelRoot, ParticleOpenable;
    // Started by PlayLevelUpAsync, whereas Show switches ParticleOpenable on and off with the
    // state of the row.
    Ref<ParticlePlayer> ParticleLevelup;
    Ref<UIImage> ImageSkillIcon;
    Ref<UIText> TextLevel, TextNumeral;
    // Its length is how long the model waits after a purchase.
    Ref<TweenMono> TweenerMono;
    Color ColorOpen, ColorClosed;  // of the numeral
    FIELDS(RectTSelected, LevelRoot, ParticleOpenable, ParticleLevelup, ImageSkillIcon, TextLevel, TextNumeral,
           TweenerMono, ColorOpen, ColorClosed)

    void Show(UICurriculumModel::CellInfo& row) override;
    Task<> PlayLevelUpAsync(Scope& scope);
};

struct UICurriculumBottomSlotCell final : Component {
    Ref<UIText> TextCourse, TextExplain, TextButton, TextNote;
    Ref<Button> ButtonStudy;
    Ref<UIReqItemSlotCell> UIReqItem;
    // For title and explanation: the first for an opened course, the second for one that isn't.
    Color ColorNormal, ColorDisable;
    FIELDS(TextCourse, TextExplain, TextButton, TextNote, ButtonStudy, UIReqItem, ColorNormal, ColorDisable)
    bool NeedsItsParts() const override { return true; }

    // Can be called again for each new selection, as it sets the visibility of note, button and
    // price anew every time.
    void Setup(const UICurriculumModel::BottomCellInfo& panel);
};

struct UICurriculumView final : UIViewOf<UICurriculumModel::Showing> {
    // The two teachers follow the track, so at most one of them is active once it is known.
    Ref<SceneObject> SlotCells, TeacherBattle, TeacherSupport;
    Ref<UICurriculumBottomSlotCell> BottomCell;
    FIELDS_OF(UIView, SlotCells, TeacherBattle, TeacherSupport, BottomCell)
    void Initialize(UICurriculumModel::Showing& it) override;
};
