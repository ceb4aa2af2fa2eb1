/*
 * Holds what the notice screen shows and the services it works with. The view reads Showing and
 * never calls Notices itself: unread marks reach it through CellInfos, the opened notice through
 * SelectInfo.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class Device;
class InAppPurchasingController;
class Notices;
struct Community;
struct NoticeData;

// The notice board, or in its place the one notice that is being read.
class UINoticeModel final : public GameScreen<UINoticeModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UINotice", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_CloseSubView, Button_Discord, Button_NaverLounge)

    struct NoticeRow {
        // Points into the notice table; the row doesn't own it.
        const NoticeData* Data;
        // Worked out when the row is made. It doesn't follow later changes, so a new mark needs a
        // new row.
        bool IsRedDot = false;
    };
    struct Showing : CallUIEvent {
        Rows<NoticeRow> CellInfos;
        // Null stands for the board, anything else for the notice that is being read.
        ReactiveProperty<const NoticeData*> SelectInfo{nullptr};
        // Set once as the screen opens, and never both true.
        bool IsVisibleButtonDiscord = false, IsVisibleButtonNaverLounge = false;
    };

    UINoticeModel(ScreenServices& services, Notices& notices, const Community& community,
                  InAppPurchasingController& store, Device& device)
        : GameScreen(services),
          _notices(notices),
          _community(community),
          _store(store),
          _device(device) {}

    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);
    // True when the key was used up by closing a notice.
    bool OnEscape(Showing& it);

private:
    std::vector<NoticeRow> List() const;
    void Read(Showing& it, const NoticeData& notice);

    Notices& _notices;
    const Community& _community;
    InAppPurchasingController& _store;
    Device& _device;
};
