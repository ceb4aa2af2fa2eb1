#include "game/ui/screens/gear/GearDetails.h"

#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/equip/Inventory.h"
#include "game/ui/screens/gear/gems/UIGemItemModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemModel.h"

GearDetails::GearDetails(ScreenServices& services, UITooltipModel& tooltips) : _services(services) {
    tooltips.WhenPreview.Subscribe([this](const Thing& thing) { OpenPreview(thing); }, _life);
}

void GearDetails::Open(CallUIEvent& from, int32_t actorGroup, const InventoryCellInfo& cell) {
    if (const auto weapon = cell.As<EquipInfo>()) _services.UI.Open<UIEquipItemModel>(actorGroup, weapon);
    if (const auto gem = cell.As<GemInfo>()) _services.UI.Open<UIGemItemModel>(gem);
    if (const auto card = cell.As<CardInfo>()) from.Life.Start(OpenCardAsync(from, actorGroup, card));
    // One that is worn is shown for its wearer.
    if (const auto costume = cell.As<CostumeInfo>())
        from.Life.Start(OpenCostumeAsync(from, cell.Owner ? cell.Owner->Group : actorGroup, costume));
}

void GearDetails::OpenPreview(const Thing& thing) {
    if (const auto* weapon = thing.As<EquipData>()) _services.UI.Open<UIEquipItemModel>(*weapon);
    if (const auto* gem = thing.As<GemData>()) _services.UI.Open<UIGemItemModel>(*gem);
}

// --- Cards and costumes have no popup of their own: a question puts them on and takes them off ---

Task<bool> GearDetails::AskToWearAsync(const std::string& nameKey, bool isWorn, Scope& scope) {
    const std::string verb = isWorn ? "UI_EquipView_UnEquip" : "UI_EquipView_Equip";
    co_return co_await _services.Boxes.AskAsync(nameKey, verb + "_Question", scope, verb) == eAnswer::Ok;
}

Task<> GearDetails::OpenCardAsync(CallUIEvent& from, int32_t actorGroup, std::shared_ptr<CardInfo> card) {
    const auto hero = _services.Player.GetCharacterInfoByGroup(actorGroup);
    const int32_t group = card->Data->Group;
    const bool isWorn = hero->HasCard(group);
    const auto slot = int32_t(std::ranges::find(hero->Cards, isWorn ? group : 0) - hero->Cards.begin());
    if (slot == std::ssize(hero->Cards)) co_return _services.Boxes.Tell(card->NameKey(), "UI_Text_Card_Content");
    if (!co_await AskToWearAsync(card->NameKey(), isWorn, from.Life)) co_return;
    if (isWorn)
        co_await RequestAsync(from, _services.Server.Send_CS_CardUnequip, group, actorGroup, slot);
    else
        co_await RequestAsync(from, _services.Server.Send_CS_CardEquip, group, actorGroup, slot);
}

Task<> GearDetails::OpenCostumeAsync(CallUIEvent& from, int32_t actorGroup, std::shared_ptr<CostumeInfo> costume) {
    const auto hero = _services.Player.GetCharacterInfoByGroup(actorGroup);
    const bool isWorn = hero->Cos1 == costume->UniqueIndex || hero->Cos2 == costume->UniqueIndex;
    if (!co_await AskToWearAsync(costume->NameKey(), isWorn, from.Life)) co_return;
    if (isWorn)
        co_await RequestAsync(from, _services.Server.Send_CS_UnequipCostume, actorGroup, costume->UniqueIndex);
    else
        co_await RequestAsync(from, _services.Server.Send_CS_EquipCostume, actorGroup, costume->UniqueIndex);
}
