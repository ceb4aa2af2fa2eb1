/*
 * Chooses the popup for a piece of gear by its type. Open takes a piece from the inventory and,
 * for most kinds, the hero it is viewed for; OpenPreview takes a bare table row, with no owned
 * piece behind it. The constructor also connects the tooltip's two requests, to preview and to
 * use, so those work as long as this object exists.
 */
#include "game/ui/screens/gear/GearDetails.h"

#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/costumes/UICostumeModel.h"
#include "game/ui/screens/costumes/UICostumePreviewModel.h"
#include "game/ui/screens/gear/cards/UICardItemModel.h"
#include "game/ui/screens/gear/equip/Inventory.h"
#include "game/ui/screens/gear/gems/UIGemItemModel.h"
#include "game/ui/screens/gear/items/UIConsumeItemModel.h"
#include "game/ui/screens/gear/items/UIRandomCardSelectModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemModel.h"

GearDetails::GearDetails(UIController& ui, UITooltipModel& tooltips) : _ui(ui) {
    // Both handlers capture this, so they are tied to the object's own scope and not to that of
    // the tooltips.
    tooltips.WhenPreview.Subscribe([this](const Thing& thing) { OpenPreview(thing); }, _life);
    tooltips.WhenConsume.Subscribe([this](const Thing& thing) { OpenToUse(thing); }, _life);
}

void GearDetails::Open(int32_t actorGroup, const InventoryCellInfo& cell) {
    // As gives null for a piece of another kind, so these checks act as a switch on the type, and
    // a kind that is not listed opens nothing.
    if (const auto weapon = cell.As<EquipInfo>()) _ui.Open<UIEquipItemModel>(actorGroup, weapon);
    if (const auto gem = cell.As<GemInfo>()) _ui.Open<UIGemItemModel>(gem);
    if (const auto card = cell.As<CardInfo>()) _ui.Open<UICardItemModel>(actorGroup, card);
    // One that is worn is shown for its wearer.
    if (const auto costume = cell.As<CostumeInfo>())
        _ui.Open<UICostumeModel>(cell.Owner ? cell.Owner->Group : actorGroup, costume);
}

void GearDetails::OpenPreview(const Thing& thing) {
    // The row itself is passed and no hero, unlike in Open, because the piece need not be owned.
    if (const auto* weapon = thing.As<EquipData>()) _ui.Open<UIEquipItemModel>(*weapon);
    if (const auto* gem = thing.As<GemData>()) _ui.Open<UIGemItemModel>(*gem);
    if (const auto* card = thing.As<CardData>()) _ui.Open<UICardItemModel>(*card);
    if (const auto* costume = thing.As<CostumeData>()) _ui.Open<UICostumePreviewModel>(costume);
}

void GearDetails::OpenToUse(const Thing& thing) {
    const auto* item = thing.As<ItemData>();
    if (!item) return;
    // Only these two item types have a popup for use; others are ignored. The card selection is
    // opened without being told which item led to it.
    if (item->ItemType == eItemType::RandomBox) _ui.Open<UIConsumeItemModel>(item);
    if (item->ItemType == eItemType::RandomCardSelectDefine) _ui.Open<UIRandomCardSelectModel>();
}
