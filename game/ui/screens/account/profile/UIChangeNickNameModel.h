#pragma once

#include "game/player/NickName.h"
#include "game/ui/framework/stack/GameScreen.h"

// Lets the player write a name. Whether it will do is for the server to say.
class UIChangeNickNameModel final : public GameScreen<UIChangeNickNameModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIChangeNickName", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Confirm)

    struct Showing : CallUIEvent {
        ReactiveProperty<std::string> Written{""};
        ReactiveProperty<eNickNameFault> Fault{eNickNameFault::None};  // of the last try, until it is rewritten
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    Task<> ConfirmAsync(Showing& it);
};
