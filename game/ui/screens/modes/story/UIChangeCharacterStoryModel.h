#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

struct ActorData;

// Whose story the map shows: all heroes, class by class, and how far each story has come.
class UIChangeCharacterStoryModel final : public GameScreen<UIChangeCharacterStoryModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIChangeCharacterStory", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)

    struct CellInfo {
        const ActorData* Data = nullptr;
        std::string SubIllustName, Progress;  // or why there is none
        bool IsEnable = false;                // is owned and has a story
        bool IsComplete = false, IsSelect = false;
    };
    struct Showing : CallUIEvent {
        Rows<CellInfo> CellInfos;
        ReactiveProperty<std::string> Progress;  // of the student who was tapped last
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    CellInfo RowOf(const ActorData& actor) const;
};
