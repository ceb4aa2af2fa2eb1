/*
 * Fills the convert screen and sends the trade. WhenOpenView looks up the two items and the rate
 * from the hero's record, ShowAccount sets how many copies can be chosen, and On either claims the
 * trade or opens a tooltip for one of the items.
 */
#include "game/ui/screens/heroes/grades/UIActorItemConvertModel.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/heroes/ShownHero.h"

void UIActorItemConvertModel::WhenOpenView(Showing& it) {
    const auto hero = ShownHero(it.ActorGroup).Of(_player);
    it.ActorItem = Service<ItemTable>().Find(hero->Data->GradeUpItemIndex);
    it.ActorConvertItem = Service<ItemTable>().Find(ItemTable::ACTORCONVERT_INDEX);
    it.ConvertCount = hero->Data->ConvertCount;
}

void UIActorItemConvertModel::ShowAccount(Showing& it) {
    // The upper end is the number of copies held now: with a Count of 1, the choice is 0 or 1.
    it.Count.SetRange(0, ShownHero(it.ActorGroup).Of(_player)->Count);
}

Task<> UIActorItemConvertModel::On(Showing& it, eEventType event) {
    // With no copies chosen the click does nothing, and no request is sent.
    if (event == eEventType::Button_Convert && !it.Count.IsNothing())
        co_await ClaimAndCloseAsync(it, _server,
                                    CS_CharacterConvert{.Group = it.ActorGroup, .Count = it.Count.Take()});
    if (event == eEventType::Button_Material) _ui.Open<UITooltipModel>(Thing(it.ActorConvertItem));
    if (event == eEventType::Button_ActorItem) _ui.Open<UITooltipModel>(Thing(it.ActorItem));
}
