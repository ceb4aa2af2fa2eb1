/*
 * Describes the screen around the two course tracks. Opening it and choosing a tab take the same
 * path, through On to the TabHost, while ShowAccount sees to the red dots.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/TabHost.h"

class Marks;

// The frame of the courses: a tab for each track, both of which one child shows.
class UICurriculumMainModel final : public GameScreen<UICurriculumMainModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UICurriculumMain", .From = eOrderFrom::Host, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, Tab_Battle, Tab_Support)
    struct Showing : CallUIEvent {
        explicit Showing(eEventType start = eEventType::Tab_Battle);
        // Lets a caller open the screen on either track.
        const eEventType Start;
        TabHost Tabs;
    };

    UICurriculumMainModel(ScreenServices& services, Marks& marks) : GameScreen(services), _marks(marks) {}
    void WhenOpenView(Showing& it) { On(it, it.Start); }
    void ShowAccount(Showing& it);
    // Relies on the enum's values being the positions of the tabs.
    void On(Showing& it, eEventType tab) { it.Tabs.Change(int(tab)); }

private:
    Marks& _marks;
};
