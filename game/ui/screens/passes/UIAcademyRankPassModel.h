/*
 * Declares the model of the rank pass screen. Its open state lives in Showing, which holds the
 * banners and one set of tracks that is refilled whenever another banner is chosen. The model
 * itself keeps nothing between calls.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/passes/PassTracks.h"

struct AcademyPassData;

// The rewards for the academy's ranks, pass by pass.
class UIAcademyRankPassModel final : public GameScreen<UIAcademyRankPassModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAcademyRankPass", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_BuyPass)

    struct BannerCellInfo {
        const AcademyPassData* Data = nullptr;  // none: it only fills the row
        // Written by Refresh, except IsSelect, which the row's selection sets.
        bool IsSelect = false, IsRedDot = false, IsComplete = false;
    };
    struct Showing : CallUIEvent {
        Rows<BannerCellInfo> BannerCellInfos;
        PassTracks Tracks;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    // Keeps the chosen banner and marks the rows as refreshed, not new.
    void ShowAccount(Showing& it) { Refresh(it, eRows::Refreshed); }
    // There is a single button, so the event need not be looked at.
    void On(Showing& it, eEventType) { it.Tracks.Offer(); }

private:
    Pass PassOf(const AcademyPassData& row) const;
    void OnClickBannerSlotCell(Showing& it, const BannerCellInfo& banner);
    void Refresh(Showing& it, eRows what);
};
