/*
 * Declares the screen that turns copies of one hero into a shared item. A Showing carries the
 * state of one opening: the model fills it, the view reads it, and both use its Count.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"

struct ItemData;

// Trades spare copies of a hero for the item that all heroes share.
class UIActorItemConvertModel final : public GameScreen<UIActorItemConvertModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIActorItemConvert", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Convert, Button_Material, Button_ActorItem)

    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup) : ActorGroup(actorGroup) {}

        const int32_t ActorGroup;
        // Null until WhenOpenView looks them up; the Showing does not own them.
        const ItemData *ActorItem = nullptr, *ActorConvertItem = nullptr;
        int32_t ConvertCount = 0;  // for one copy
        CountChoice Count;
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
