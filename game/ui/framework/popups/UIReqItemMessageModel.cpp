/*
 * Fills in the player's count when the box opens and turns its buttons into an answer.
 */
#include "game/ui/framework/popups/UIReqItemMessageModel.h"

#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"

void UIReqItemMessageModel::WhenOpenView(Showing& it) {
    // A count of 0 or more from the caller is kept, and without an item nothing is looked up.
    if (it.Box.Data && it.Box.CurrentCount < 0)
        it.Box.CurrentCount = _player.Items->GetItemCount(it.Box.Data->Index);
    SFX::Play(SFX::MessageBox);
}

void UIReqItemMessageModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button1) it.Answer = eAnswer::Ok;
    if (event == eEventType::Button2) it.Answer = eAnswer::Cancel;
    if (event != eEventType::None) it.Close();
}
