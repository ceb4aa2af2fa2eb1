#pragma once

#include "engine/base/Dates.h"
#include "game/data/ItemInfo.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

// A mail as the player reads it.
struct Letter {
    int32_t Index = 0;
    std::string Message;
    DateTime ExpireTime;  // UTC
    RewardInfos ItemInfos;
};

// One mail, with all that comes with it.
class UIMailInnerModel final : public GameScreen<UIMailInnerModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIMailInner", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonGet)

    using GiftRow = std::shared_ptr<IRewardInfo>;
    struct Showing : CallUIEvent {
        explicit Showing(Letter mail) : MainInfo(std::move(mail)) {}
        const Letter MainInfo;
        Rows<GiftRow> CellInfos;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};

// The mail that waits for the player. The lobby has fetched it.
class UIMailModel final : public GameScreen<UIMailModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIMail", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GetAll)

    struct Showing : CallUIEvent {
        Rows<Letter> CellInfos;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
    std::vector<Letter> List() const;
};
