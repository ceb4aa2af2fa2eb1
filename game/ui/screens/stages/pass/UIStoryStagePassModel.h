#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/passes/PassTracks.h"

struct StoryStagePassData;

// A reward for each lesson that is cleared, and a second one for those who buy the pass.
class UIStoryStagePassModel final : public GameScreen<UIStoryStagePassModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIStoryStagePass", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_BuyPass)

    struct BannerCellInfo {
        const StoryStagePassData* Data = nullptr;  // none: it only keeps a place
        bool IsSelect = false, IsRedDot = false;
    };
    struct Showing : CallUIEvent {
        Rows<BannerCellInfo> BannerCellInfos;
        PassTracks Tracks;  // of the selected pass
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { Refresh(it, eRows::Refreshed); }
    void On(Showing& it, eEventType) { it.Tracks.Offer(); }

private:
    Pass PassOf(const StoryStagePassData& row) const;
    void Select(Showing& it, const BannerCellInfo& banner);
    void Refresh(Showing& it, eRows what);
};
