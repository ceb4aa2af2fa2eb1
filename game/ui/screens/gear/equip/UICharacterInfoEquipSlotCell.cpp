/*
 * Draws one cell of the inventory or of the hero's slots. Show switches between the empty and the
 * filled look, has ShowPicture choose between card and item, and sets the badges from the flags of
 * the cell. The piece also goes, as a weapon, to the row of gem marks, which hides itself when the
 * piece is no weapon. That row sets up a mark for each entry of the weapon's Gems.
 */
#include "game/ui/screens/gear/equip/UICharacterInfoEquipSlotCell.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/base/EntryOf.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UIEquipGemLayoutGroup::Setup(const EquipInfo* weapon) {
    Object().SetActive(weapon);
    if (!weapon) return;
    // A negative entry is a closed socket and its mark is hidden: Gems of 12, 0 and -1 show two
    // marks.
    BindCells<UIEquipGemSlotCell>(weapon->Gems, Object(), [](UIEquipGemSlotCell& mark, int32_t socket) {
        mark.Object().SetActive(socket >= 0);
        mark.Setup(Service<PlayerDataManager>().Items->GetGemInfo(socket).get());
    });
}

void UIEquipGemSlotCell::Setup(const GemInfo* gem) {
    const char* const marks[] = {"Image_Gem", "Image_Gem5", "Image_Gem4", "Image_Gem3", "Image_Gem2"};
    // The names are looked up by gem colour, so their order is tied to that of the colour enum.
    ImageMain->ShowIcon("GemIconAtlas", gem ? EntryOf(marks, gem->Data->GemColor, "") : "");
}

void UICharacterInfoEquipSlotCell::Show(InventoryCellInfo& cell) {
    RectTNormal->SetActive(!cell.IsNull());
    RectTEmpty->SetActive(cell.IsNull());
    // The lines below read the record and its owner, so an empty cell has to end here.
    if (cell.IsNull()) return;
    ShowPicture(cell);
    TextLevel->Set(cell.Level > 0 ? LevelText(cell.Level) : "");
    EquipGemLayoutGroup->Setup(cell.As<EquipInfo>().get());
    RectTOwner->SetActive(cell.Owner);
    if (cell.Owner) ImageDotIlust->ShowIcon("ActorPortraitAtlas", cell.Owner->Portrait);
    RectTGradeUp->SetActive(cell.CanGrow);
    RectTRecommend->SetActive(cell.IsRecommend);
    RectTEquiped->SetActive(cell.IsEquiped);
    // A piece of a set shows one of the two marks, any other piece neither.
    IsSetNormal->SetActive(cell.IsSet && !cell.IsSetActive);
    IsSetActive->SetActive(cell.IsSet && cell.IsSetActive);
    RectTLock->SetActive(cell.IsLock);
    RectTCheck->SetActive(cell.IsCheck);
    RectTBlock->SetActive(cell.IsBlock);
}

void UICharacterInfoEquipSlotCell::ShowPicture(const InventoryCellInfo& cell) {
    const auto card = cell.As<CardInfo>();
    CardSlotCell->Object().SetActive(card != nullptr);
    ItemSlotCell->Object().SetActive(card == nullptr);
    if (card)
        CardSlotCell->Setup(*card->Data);
    else
        ItemSlotCell->Setup(Thing(*cell.Record()));
}
