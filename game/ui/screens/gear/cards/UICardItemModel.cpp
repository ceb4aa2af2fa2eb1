/*
 * Runs the popup of a single card: it equips and unequips the card on the hero of the Showing, and
 * opens the popups that level, grade, convert or exceed it. SlotWith answers both whether the hero
 * wears the card and where there is room, so what ShowAccount displays and what the requests send
 * follow the same rule.
 */
#include "game/ui/screens/gear/cards/UICardItemModel.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/cards/UICardItemConvertModel.h"
#include "game/ui/screens/gear/cards/UICardItemExceedModel.h"
#include "game/ui/screens/gear/cards/UICardItemGradeUpModel.h"
#include "game/ui/screens/gear/cards/UICardItemLevelUpModel.h"

// Makes a CardInfo from a bare table row, so a card can be shown without a record of it. IsDummy
// then makes On ignore every event.
UICardItemModel::Showing::Showing(const CardData& preview)
    : Info(PlayerItems::CreateCardInfo(preview)),
      IsDummy(true) {}

void UICardItemModel::ShowAccount(Showing& it) {
    std::vector<const ActorData*> heroes;
    // A recommended group without an actor is left out, so the list can be shorter than
    // Recommends.
    for (const int32_t group : it.Info->Data->Recommends)
        if (const ActorData* hero = Service<ActorTable>().FirstOfGroup(group)) heroes.push_back(hero);
    // Group 0 stands for an empty slot: finding the card's own group means it is worn, finding 0
    // means there is room.
    it.CardItemCell = {.IsEquipedSelf = SlotWith(it, it.Info->Data->Group).has_value(),
                       .CanEquipCard = SlotWith(it, 0).has_value(),
                       .RecommendDatas = std::move(heroes)};
}

// Gives the index of the first slot with that group, or nothing if the hero isn't found or has no
// such slot. With cards 12, 0 and 7, asking for 0 gives 1, for 7 gives 2, and for 5 nothing.
std::optional<int32_t> UICardItemModel::SlotWith(const Showing& it, int32_t cardGroup) const {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(it.ActorGroup);
    if (!hero) return std::nullopt;
    const auto slot = std::ranges::find(hero->Cards, cardGroup);
    return slot == hero->Cards.end() ? std::nullopt : std::optional(int32_t(slot - hero->Cards.begin()));
}

Task<> UICardItemModel::EquipAsync(Showing& it) {
    const int32_t group = it.Info->Data->Group;
    const std::optional<int32_t> slot = SlotWith(it, 0);
    // Needs a free slot, and the hero must not wear this card yet.
    if (!slot || SlotWith(it, group)) co_return;
    // This hero doesn't wear the card, so a hit here means that another one does, and the player
    // has to agree first.
    if (_player.Heroes->GetCardEquipCharacterInfo(*it.Info)) {
        const eAnswer answer =
            co_await _boxes.AskAsync("UI_Card_Equip_Warning_Title", "UI_Card_Equip_Warning_Content", it.Life);
        if (answer != eAnswer::Ok) co_return;
    }
    // Closes after success; a failed request leaves the popup open.
    if (co_await RequestAsync(it, _server,
                              CS_CardEquip{.CardGroup = group, .ActorGroup = it.ActorGroup, .SlotIndex = *slot}))
        it.Close();
}

Task<> UICardItemModel::UnequipAsync(Showing& it) {
    const int32_t group = it.Info->Data->Group;
    const std::optional<int32_t> slot = SlotWith(it, group);
    // Nothing to take off if the hero doesn't wear the card.
    if (!slot) co_return;
    if (co_await RequestAsync(it, _server,
                              CS_CardUnequip{.CardGroup = group, .ActorGroup = it.ActorGroup, .SlotIndex = *slot}))
        it.Close();
}

Task<> UICardItemModel::On(Showing& it, eEventType event) {
    if (it.IsDummy) co_return;
    switch (event) {
    case eEventType::None: break;
    case eEventType::Button_Equip: co_await EquipAsync(it); break;
    case eEventType::Button_UnEquip: co_await UnequipAsync(it); break;
    case eEventType::Button_LevelUp: _ui.Open<UICardItemLevelUpModel>(it.Info); break;
    case eEventType::Button_GradeUp: _ui.Open<UICardItemGradeUpModel>(it.Info); break;
    case eEventType::Button_Convert: _ui.Open<UICardItemConvertModel>(it.Info); break;
    case eEventType::Button_Exceed:
        // Checked again at the click, so the exceed popup opens only for an Epic card at its last
        // level with a Legendary row.
        if (IsExceedAble(*it.Info)) _ui.Open<UICardItemExceedModel>(it.Info);
        break;
    }
}
