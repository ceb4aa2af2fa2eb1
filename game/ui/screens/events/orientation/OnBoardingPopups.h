/*
 * Holds two popups of the orientation: a welcome, and a notice that a day is done. The welcome
 * rings a bell on opening and closes on its event, while the notice is given the finished day and
 * its view puts that into the text.
 */
#pragma once

#include "engine/base/Text.h"
#include "engine/ui/UIText.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

// Welcomes the newcomer. It is all template.
class UIEventOnBoardingFirstDayModel final : public ScreenModel<UIEventOnBoardingFirstDayModel> {
public:
    // The back key is ignored here, so the popup waits for its own event.
    static constexpr ScreenInfo Screen{.Id = "UIEventOnBoardingFirstDay", .Dim = true, .Back = eBackKey::Ignore};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Start)
    using Showing = CallUIEvent;
    explicit UIEventOnBoardingFirstDayModel(UIController& ui) : ScreenModel(ui) {}

    void WhenOpenView(Showing&) { SFX::Play("SFX_Story_Bell"); }
    // Closes on whatever event comes, without looking at which.
    void On(Showing& it, eEventType) { it.Close(); }
};

// Says that a day of the orientation is done.
class UIEventOnBoardingNextDayModel final : public ScreenModel<UIEventOnBoardingNextDayModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventOnBoardingNextDay"};
    struct Showing : CallUIEvent {
        explicit Showing(int32_t clearDay) : ClearDay(clearDay) {}
        // The caller counts days from 0 and adds 1.
        int32_t ClearDay;  // from 1
    };
    explicit UIEventOnBoardingNextDayModel(UIController& ui) : ScreenModel(ui) {}
};

struct UIEventOnBoardingNextDayView final : UIViewOf<UIEventOnBoardingNextDayModel::Showing> {
    Ref<UIText> TextMain;
    FIELDS_OF(UIView, TextMain)

    void Initialize(UIEventOnBoardingNextDayModel::Showing& it) override {
        TextMain->Set(Format(TextTable::Get("UI_Orientation_Chapter_Complete"), it.ClearDay));
    }
};
