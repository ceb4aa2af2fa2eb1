/*
 * Declares a screen that lists a lesson's weak points, and the cell and function it shares with
 * the lessons tab. The screen only reads the lesson it is opened with, so its model has no steps
 * of its own.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

struct StageData;

// Says what the boss of a lesson can't stand.
class UIStoryStageWeakPointModel final : public ScreenModel<UIStoryStageWeakPointModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIStoryStageWeakPoint", .Dim = true};
    struct Showing : CallUIEvent {
        // The pointer is dereferenced at once and must not be null. Only a reference is kept, so
        // the lesson must outlive the Showing.
        explicit Showing(const StageData* lesson) : Lesson(*lesson) {}
        const StageData& Lesson;
    };
    explicit UIStoryStageWeakPointModel(UIController& ui) : ScreenModel(ui) {}
};

struct UIStoryStageWeakPointSlotCell final : Component {
    Ref<UIImage> ImageIcon;
    Ref<UIText> TextExplain;  // the list of lessons shows only the sign
    FIELDS(ImageIcon, Optional(TextExplain))
};
void ShowWeakPoints(const StageData& lesson, SceneObject& container);

struct UIStoryStageWeakPointView final : UIViewOf<UIStoryStageWeakPointModel::Showing> {
    Ref<SceneObject> ContainerWeakPoint;
    FIELDS_OF(UIView, ContainerWeakPoint)

private:
    // Filled once, as the lesson does not change while the screen is open.
    void Initialize(UIStoryStageWeakPointModel::Showing& it) override {
        ShowWeakPoints(it.Lesson, *ContainerWeakPoint);
    }
};
