/*
 * Turns the button events into an answer and a closed box, or into a notice.
 */
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"

void UIIAPPurchaseConfirmModel::On(Showing& it, eEventType event) {
    switch (event) {
    case eEventType::None: break;
    case eEventType::Button1:
        it.Answer = eAnswer::Ok;
        it.Close();
        break;
    case eEventType::Button2:
        it.Answer = eAnswer::Cancel;
        it.Close();
        break;
    // The notices open while the question stays, and Answer is left alone until one of the two
    // buttons decides.
    case eEventType::ButtonDetailInfo: _ui.Open("UIIAPPurchaseCancelInfo"); break;
    case eEventType::ButtonJP1: _ui.Open("UIIAPTermJP1"); break;
    case eEventType::ButtonJP2: _ui.Open("UIIAPTermJP2"); break;
    }
}
