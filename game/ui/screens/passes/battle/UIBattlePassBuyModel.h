/*
 * Keeps what the purchase popup offers and the widgets that show it. Showing is made from a pass,
 * its reward lists are filled at opening, and its Offer is replaced as a whole when the account
 * changes. The two buttons lead to separate coroutines, since the tracks are paid for in different
 * ways.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"

class Purchases;

// Sells the battle pass's second track for diamonds (part 1), and its third for money (part 2).
class UIBattlePassBuyModel final : public GameScreen<UIBattlePassBuyModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattlePassBuy", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Buy1, Button_Buy2)
    struct CellInfo {
        // Counted by part, not by track: IsOpen1 takes the pass's IsOpen2, and IsOpen2 its
        // IsOpen3.
        bool IsOpen1 = false, IsOpen2 = false;  // is bought
        int32_t Diamonds = 0, Part1Cost = 0;
        // Empty when there is no price to show, which also turns the buy button off.
        std::optional<std::string> Part2Cost;
        // An empty text hides the discount badge.
        std::string Part2Efficiency;
    };
    struct Showing : CallUIEvent {
        explicit Showing(BattlePassInfo pass) : Info(pass) {}
        BattlePassInfo Info;
        Rows<ItemInfo> Part1CellInfos, Part2CellInfos;
        ReactiveProperty<CellInfo> Offer;
    };

    UIBattlePassBuyModel(ScreenServices& services, Purchases& purchases)
        : GameScreen(services),
          _purchases(purchases) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event) {
        // Every event but Button_Buy1 goes to Buy2Async, so a further button needs a branch of its
        // own.
        return event == eEventType::Button_Buy1 ? Buy1Async(it) : Buy2Async(it);
    }

private:
    Task<> Buy1Async(Showing& it);
    Task<> Buy2Async(Showing& it);

    // Held by reference, so it must outlive this model.
    Purchases& _purchases;
};

struct UIBattlePassBuyView final : UIViewOf<UIBattlePassBuyModel::Showing> {
    Ref<ScrollList> ScrollViewPart1, ScrollViewPart2;
    Ref<Button> ButtonPart1Buy, ButtonPart2Buy;
    Ref<UIReqItemSlotCell> ReqItemSlotCell1;
    Ref<UIText> TextPart2Cost, TextDiscount;
    Ref<SceneObject> DiscountObject;
    FIELDS_OF(UIView, ScrollViewPart1, ScrollViewPart2, ButtonPart1Buy, ButtonPart2Buy, ReqItemSlotCell1,
              TextPart2Cost, TextDiscount, DiscountObject)
    void Initialize(UIBattlePassBuyModel::Showing& it) override;
    void Show(const UIBattlePassBuyModel::CellInfo& offer);
};
