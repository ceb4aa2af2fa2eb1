/*
 * Prepares and draws what one research did to a weapon's slots. The tries and gains arrive with
 * the Showing, while the levels are read from the account, which includes the gains already; the
 * level before is therefore the level now minus the gain. WhenOpenView fills in the texts, the
 * material and the rows, then passes the Showing to PlayAsResult. The view just puts these values
 * on the scene.
 */
#include "game/ui/screens/collections/major/UIIntensiveMajorEnchantResultModel.h"

#include <numeric>

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/screens/collections/major/Study.h"

void UIIntensiveMajorEnchantResultModel::WhenOpenView(Showing& it) {
    // The lists may be shorter or longer than the number of slots. Resizing pads them with zeros
    // or cuts them, so the sums below and the indexing in SlotsOf can count on one entry for each
    // slot.
    it.Try.resize(IntensiveMajorInfo::SlotCount);
    it.Success.resize(IntensiveMajorInfo::SlotCount);
    // With gains of 1, 0 and 2 and a total level of 43, it reads Lv.43(+3), the bracket in colour.
    it.TextLevel = Format("Lv.{0}<color=#F7186D>(+{1})</color>",
                          _player.Data.IntensiveMajor.GetWeaponTotalLevel(it.WeaponType),
                          std::reduce(it.Success.begin(), it.Success.end()));
    it.TextTotalLevelUp = Format(TextTable::Get("UI_Major_TotalCount"), std::reduce(it.Try.begin(), it.Try.end()));
    // Has to be set before SlotsOf runs, which copies the pointer into each row.
    it.MaterialItemData =
        Service<ItemTable>().Find(PlayerProgress::GetIntensiveMajorEnchantMaterialItemIndex(it.WeaponType));
    it.CellInfos = SlotsOf(it);
    PlayAsResult(it);
}

std::vector<UIIntensiveMajorEnchantResultModel::CellInfo> UIIntensiveMajorEnchantResultModel::SlotsOf(
    const Showing& it) const {
    auto slots = PlayerProgress::GetIntensiveMajorDatas(it.WeaponType);
    StableSort(slots, &IntensiveMajorData::SaveIndex);
    std::vector<CellInfo> rows;
    for (const IntensiveMajorData* slot : slots) {
        // A negative index becomes a huge one through the cast, so the single test below drops it
        // along with an index past the last slot.
        const auto place = size_t(slot->SaveIndex);
        if (place >= IntensiveMajorInfo::SlotCount) continue;
        const int32_t level = _player.Data.IntensiveMajor.GetLevel(it.WeaponType, slot->SaveIndex),
                      gain = it.Success[place];
        // Level 12 after a gain of 2 reads Lv.12(+2) and is explained as the step from 10 to 12.
        // Without a gain the shorter format leaves the second argument unused.
        rows.push_back({Format(gain != 0 ? "Lv.{0}<color=#F6B56C>(+{1})</color>" : "Lv.{0}", level, gain),
                        ExplainSlot(*slot, level, gain), it.Try[place], it.MaterialItemData});
    }
    return rows;
}

void UIIntensiveMajorEnchantResultSlotCell::Show(UIIntensiveMajorEnchantResultModel::CellInfo& row) {
    TextLevel->Set(row.TextLevel);
    TextName->Set(row.TextName);
    TextTry->Set(Format("{0}", row.Tries));
    MaterialIcon->ShowIcon("ItemIconAtlas", row.MaterialItemData ? row.MaterialItemData->IconSprite : "");
}

void UIIntensiveMajorEnchantResultView::Initialize(UIIntensiveMajorEnchantResultModel::Showing& it) {
    ImageMajorIcon->ShowIcon("EquipIconAtlas", GetIconAddress(it.WeaponType));
    ImageMaterialIcon->ShowIcon("ItemIconAtlas", it.MaterialItemData ? it.MaterialItemData->IconSprite : "");
    TextTitle->SetKey(IntensiveMajorData::GetIntensiveMajorName(it.WeaponType));
    TextTotalLevel->Set(it.TextLevel);
    TextTotalLevelUp->Set(it.TextTotalLevelUp);
    ShowRows(it.CellInfos, *Content, it.Life, Appearing());
}
