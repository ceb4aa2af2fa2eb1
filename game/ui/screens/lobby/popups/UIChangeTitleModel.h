#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

struct TitleData;

// Lets the player choose the title that a hero wears.
class UIChangeTitleModel final : public GameScreen<UIChangeTitleModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIChangeTitle", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)

    struct TitleRow {
        const TitleData* Data;
        bool IsSelect = false;  // the one to wear
        bool IsHave = false;
        std::string EffectName, EffectValue;
    };
    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup, bool isDummy = false) : ActorGroup(actorGroup), IsDummy(isDummy) {}
        const int32_t ActorGroup;
        const bool IsDummy;  // only a look at what there is
        std::string SubIllustName;
        Rows<TitleRow> Titles;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    Task<> ConfirmAsync(Showing& it);
};
