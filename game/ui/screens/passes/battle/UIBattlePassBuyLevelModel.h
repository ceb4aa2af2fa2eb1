/*
 * Holds the state of the level purchase and the widgets that show it. Showing carries the pass,
 * the chosen count and the diamonds, and works out the price from them, so the model and the view
 * ask the same IsEnableBuy.
 */
#pragma once

#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"

// Sells levels of the battle pass for diamonds.
class UIBattlePassBuyLevelModel final : public GameScreen<UIBattlePassBuyLevelModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattlePassBuyLevel", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Buy)
    struct Showing : CallUIEvent {
        explicit Showing(BattlePassInfo pass) : Info(pass) {}
        // A copy of its own, which ShowAccount renews.
        BattlePassInfo Info;
        CountChoice AddLevel;
        int32_t Diamonds = 0;

        int32_t Price() const;
        // No levels would cost 0, which even an empty purse can pay, so an empty choice is ruled
        // out separately.
        bool IsEnableBuy() const { return !AddLevel.IsNothing() && Diamonds >= Price(); }
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};

struct UIBattlePassBuyLevelView final : UIViewOf<UIBattlePassBuyLevelModel::Showing> {
    Ref<UISlider> SliderLevel;
    Ref<UIText> TextCurrentLevel, TextAddLevel;
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<Button> ButtonBuy;
    FIELDS_OF(UIView, SliderLevel, TextCurrentLevel, TextAddLevel, ReqItemSlotCell, ButtonBuy)
    void Initialize(UIBattlePassBuyLevelModel::Showing& it) override;
};
