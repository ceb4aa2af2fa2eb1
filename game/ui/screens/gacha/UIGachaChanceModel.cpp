/*
 * Turns a banner's prizes into the rows of a chance list. Each prize is resolved through the table
 * its item belongs to, then given its chance and its featured mark. A heading joins the list with
 * the first prize of its kind, and one sort at the end brings headings and prizes into display
 * order. The slot cell draws both sorts of row.
 */
#include "game/ui/screens/gacha/UIGachaChanceModel.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/GachaTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"

namespace {

using RateRow = UIGachaChanceModel::CellInfo;

// Indexed by the value of eCellType, so both must keep the same order and length.
constexpr const char* HeadingKeys[] = {"UI_EquipView_CardType_Studen", "UI_CharacterView_Card",
                                       "UI_GachaView_RateInfo_PersonalWeapon",
                                       "UI_GachaView_RateInfo_CommonWeapon", "UI_Text_Item_Content"};

// Nothing when a row that it names is missing.
std::optional<RateRow> RateRowOf(const ItemInfo& prize) {
    using enum UIGachaChanceModel::eCellType;
    // For heroes, cards and weapons this is a group, and the first row of the group stands for it.
    // Other items are found by their own index.
    const int32_t group = prize.Value1.To();
    if (prize.DataIndex == ItemTable::ACTOR_INDEX) {
        const ActorData* hero = Service<ActorTable>().FirstOfGroup(group);
        const ClassData* itsClass = hero ? Service<ClassTable>().Find(hero->ClassIndex) : nullptr;
        if (itsClass) return RateRow{Actor, TextTable::Get(itsClass->Name), TextTable::Get(hero->Name)};
    } else if (prize.DataIndex == ItemTable::CARD_INDEX) {
        if (const CardData* card = Service<CardTable>().FirstOfGroup(group))
            return RateRow{Card, TextTable::Get(GetTextKey(card->CardType)), TextTable::Get(card->Name)};
    } else if (prize.DataIndex == ItemTable::EQUIP_INDEX) {
        if (const EquipData* weapon = Service<EquipTable>().FirstOfGroup(group))
            return RateRow{weapon->SpecialActorGroup ? SpecialEquip : NormalEquip,
                           TextTable::Get(GetTextKey(weapon->WeaponType)), TextTable::Get(weapon->Name)};
    } else if (const ItemData* item = Service<ItemTable>().Find(prize.DataIndex)) {
        return RateRow{Etc, TextTable::Get("UI_Text_Item_Content"),
                       Format("{0} x {1}", TextTable::Get(item->Name), prize.Count)};
    }
    return {};
}

}  // namespace

// Chance is a fraction: 0.0125 reads 1.25%.
std::string UIGachaChanceModel::CellInfo::ChanceText() const { return Format("{0:0.###}%", Chance * 100); }

std::vector<RateRow> UIGachaChanceModel::CellInfosOf(const GachaMainData& banner) {
    std::vector<RateRow> rows;
    for (const GachaPrize& prize : PrizesOf(banner, Service<GachaBlockTable>())) {
        std::optional<RateRow> row = RateRowOf(*prize.Item);
        if (!row) continue;
        // A prize that was skipped above never gets here, so no heading stands without a prize
        // under it.
        if (std::ranges::count(rows, row->CellType, &RateRow::CellType) == 0)
            rows.push_back({.CellType = row->CellType,
                            .Name = TextTable::Get(HeadingKeys[int(row->CellType)]),
                            .IsTitle = true});
        row->Chance = prize.Chance;
        row->IsUp = prize.IsUp;
        rows.push_back(*row);
    }
    // False sorts before true, hence the negations: the heading comes first, then featured prizes,
    // then the rest, each by rising chance. Cards at 0.02 and 0.01 and a featured one at 0.005 end
    // up as heading, 0.005, 0.01, 0.02.
    StableSort(rows, [](const RateRow& it) { return std::tuple(it.CellType, !it.IsTitle, !it.IsUp, it.Chance); });
    return rows;
}

void UIGachaChanceSlotCell::Show(UIGachaChanceModel::CellInfo& row) {
    RectTTitle->SetActive(row.IsTitle);
    RectTNormal->Object().SetActive(!row.IsTitle);
    (row.IsTitle ? TextTitle : TextHeader2)->Set(row.Name);
    TextHeader1->Set(row.Header);
    TextHeader3->Set(row.ChanceText());
    RectTNormal->Tint = row.IsUp ? UpColor : NormalColor;
    RectTUp->SetActive(row.IsUp);
}
