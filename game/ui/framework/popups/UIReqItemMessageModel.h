#pragma once

#include "game/ui/framework/popups/UIMessageBoxModel.h"

class PlayerDataManager;
struct ItemData;

// A question that costs something: the box shows what, how many of it the player has and how many it takes.
struct CostBox {
    std::string Title, Text;
    const ItemData* Data = nullptr;
    int32_t ReqCount = 0;
    int32_t CurrentCount = -1;  // below 0: what the account holds
    std::string Button1 = "UI_Confirm", Button2 = "UI_Cancle";
};

//     if (co_await ui.OpenAsync<UIReqItemMessageModel>(it.Life, CostBox{...}) == eAnswer::Ok)
class UIReqItemMessageModel final : public ScreenModel<UIReqItemMessageModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIReqItemMessage", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button1, Button2)
    struct Showing : CallUIEvent {
        explicit Showing(CostBox box) : Box(std::move(box)) {}
        CostBox Box;
        eAnswer Answer = eAnswer::Closed;
    };

    UIReqItemMessageModel(UIController& ui, PlayerDataManager& player) : ScreenModel(ui), _player(player) {}
    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    PlayerDataManager& _player;
};
