#pragma once

#include "game/ui/framework/popups/UIMessageBoxModel.h"

struct ShopData;

// Asks before real money is spent, and leads to the notices that the law of the store's country wants.
class UIIAPPurchaseConfirmModel final : public ScreenModel<UIIAPPurchaseConfirmModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIIAPPurchaseConfirm", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button1, Button2, ButtonDetailInfo, ButtonJP1, ButtonJP2)
    struct Showing : CallUIEvent {
        Showing(const ShopData* row, bool isJP) : Data(row), IsJP(isJP) {}
        const ShopData* const Data;
        const bool IsJP;
        eAnswer Answer = eAnswer::Closed;
    };

    explicit UIIAPPurchaseConfirmModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing&) { SFX::Play(SFX::MessageBox); }
    void On(Showing& it, eEventType event);

private:
    PlainScreenModel<"UIIAPPurchaseCancelInfo"> _cancelInfo{_ui};
    PlainScreenModel<"UIIAPTermJP1"> _termJP1{_ui};
    PlainScreenModel<"UIIAPTermJP2"> _termJP2{_ui};
};
