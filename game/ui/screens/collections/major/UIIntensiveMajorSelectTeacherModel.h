/*
 * Declares the popup for choosing the teacher: the model, the cell of one teacher and the view
 * with its confirm button. The choice lives in the rows themselves, as their selection, so the
 * model and the button both ask CellInfos.Selected and no second copy has to be kept in step.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"

class PushMessageService;
struct TeacherData;

// Who leads the study. More mastery opens better teachers.
class UIIntensiveMajorSelectTeacherModel final : public GameScreen<UIIntensiveMajorSelectTeacherModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIIntensiveMajorSelectTeacher", .Dim = true, .Repeat = eRepeat::Single};
    // On doesn't look at the value, so a further event added here would also confirm.
    ENUM_IN_CLASS(eEventType, int32_t, None, Confirm)
    struct CellInfo {
        const TeacherData* Data = nullptr;
        // IsStudying is the teacher in the account and IsSelect the choice on the screen. They
        // agree when the list is first filled, and part once the player taps another teacher.
        bool IsCanSelect = false, IsStudying = false, IsSelect = false;
    };
    struct Showing : CallUIEvent {
        Rows<CellInfo> CellInfos;
    };

    UIIntensiveMajorSelectTeacherModel(ScreenServices& services, PushMessageService& push)
        : GameScreen(services),
          _push(push) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    // Takes an index and not a row, since rows may be replaced while the server is asked.
    Task<> ProcessChange(Showing& it, int32_t teacher);

    PushMessageService& _push;
};

struct UIIntensiveMajorSelectTeacherSlotCell final : SlotCell<UIIntensiveMajorSelectTeacherModel::CellInfo> {
    Ref<UIImage> ImageTeacher;
    Ref<SceneObject> ImageSelected, ImageStudying, ImageRequiredLevel;
    Ref<UIText> TextTeacherName, TextMaxTime, TextRewardRate, TextRequiredLevel;
    FIELDS(ImageTeacher, ImageSelected, ImageStudying, ImageRequiredLevel, TextTeacherName, TextMaxTime,
           TextRewardRate, TextRequiredLevel)
    void Show(UIIntensiveMajorSelectTeacherModel::CellInfo& row) override;
};

struct UIIntensiveMajorSelectTeacherView final : UIViewOf<UIIntensiveMajorSelectTeacherModel::Showing> {
    Ref<SceneObject> Content;
    Ref<Button> ButtonConfirm;
    FIELDS_OF(UIView, Content, ButtonConfirm)
    void Initialize(UIIntensiveMajorSelectTeacherModel::Showing& it) override {
        ShowRows(it.CellInfos, *Content, it.Life);
        // Runs when the rows report a change, and keeps the button off as long as no teacher is
        // chosen.
        it.CellInfos.Subscribe([this, &it](eRows) { ButtonConfirm->Off = !it.CellInfos.Selected(); }, it.Life);
    }
};
