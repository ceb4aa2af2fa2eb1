/*
 * Turns item types, item indexes and box groups into ItemInfo values. Loading the item table fills
 * the static indexes through the pointers in FixedItems, and creating by type reads them back
 * through the same list, so the table has to be loaded first. Boxes go another way: OpenBoxData
 * draws a row by weight and OpenBox copies its prize. A type, index or box that yields nothing
 * gives null, which callers have to expect. Item sources are a plain lookup in Sources.
 */
#include "game/data/ItemTable.h"

#include <algorithm>

#include "game/core/CRandom.h"
#include "game/core/DistinctBy.h"

namespace {

// Ties the static indexes of ItemTable to the type whose first row they take. A new index needs
// its line here, or it stays 0. Entries without ByType get their index all the same, but creating
// by type refuses them: for Stamina a caller has to pass STAMINA_INDEX.
const struct {
    // The address of the static itself, so that WhenLoaded can write through this const list.
    int32_t* Index;
    eItemType Type;
    bool ByType = false;  // the type alone says what is meant
} FixedItems[] = {
    {&ItemTable::GOLD_INDEX, eItemType::Gold, true},
    {&ItemTable::DIA_INDEX, eItemType::Dia, true},
    {&ItemTable::CLASSLEVELUPMATERIAL_INDEX, eItemType::ClassLevelUpMaterial, true},
    {&ItemTable::ACTORGRADEUPMATERIAL_INDEX, eItemType::ActorGradeUpMaterial, true},
    {&ItemTable::ACTORCONVERT_INDEX, eItemType::ActorConvert},
    {&ItemTable::STAMINA_INDEX, eItemType::Stamina},
    {&ItemTable::CHARGESTAMINA_INDEX, eItemType::ChargeStamina, true},
    {&ItemTable::EQUIP_INDEX, eItemType::Equip},
    {&ItemTable::EQUIP_EXPUP_INDEX, eItemType::EquipExpUp, true},
    {&ItemTable::EQUIPGEMSLOTOPEN_INDEX, eItemType::EquipGemSlotOpen, true},
    {&ItemTable::EQUIPLINKER_INDEX, eItemType::EquipLinker},
    {&ItemTable::ACHIEVEMENT_DAILYPOINT_INDEX, eItemType::AchievementDailyPoint, true},
    {&ItemTable::ACHIEVEMENT_WEEKLYPOINT_INDEX, eItemType::AchievementWeeklyPoint, true},
    {&ItemTable::ACADEMYPOINT_INDEX, eItemType::AcademyPoint, true},
    {&ItemTable::ASMODEUSSEAL_INDEX, eItemType::AsmodeusSeal},
    {&ItemTable::BELLPHEGORSEAL_INDEX, eItemType::BeelphegorSeal},
    {&ItemTable::RUDEVAVEVPOINT_INDEX, eItemType::RudevavevPoint},
    {&ItemTable::MAGICSTONE_INDEX, eItemType::MagicStone},
    {&ItemTable::CARDCONVERT_INDEX, eItemType::CardConvert},
    {&ItemTable::SKILLLEVELUP_INDEX, eItemType::SkillLevelUp, true},
    {&ItemTable::ACTOR_INDEX, eItemType::Actor},
    {&ItemTable::CARD_INDEX, eItemType::Card},
    {&ItemTable::GEM_INDEX, eItemType::Gem},
    {&ItemTable::REMOVEAD_INDEX, eItemType::RemoveAd, true},
    {&ItemTable::STUDENTIDDAILYDIA_INDEX, eItemType::StudentIDDailyDia, true},
    {&ItemTable::STUDENTIDBUFF_INDEX, eItemType::StudentIDBuff, true},
    {&ItemTable::SWORDMASTERYMATERIAL_INDEX, eItemType::SwordMasteryMaterial, true},
    {&ItemTable::SPEARMASTERYMATERIAL_INDEX, eItemType::SpearMasteryMaterial, true},
    {&ItemTable::BOWMASTERYMATERIAL_INDEX, eItemType::BowMasteryMaterial, true},
    {&ItemTable::GUNMASTERYMATERIAL_INDEX, eItemType::GunMasteryMaterial, true},
    {&ItemTable::STAFFMASTERYMATERIAL_INDEX, eItemType::StaffMasteryMaterial, true},
    {&ItemTable::ADSHOW_INDEX, eItemType::AdShow},
    {&ItemTable::BUYACTORPASSDEFINE_INDEX, eItemType::BuyActorPassDefine},
    {&ItemTable::BUYBATTLEPASS2_INDEX, eItemType::BuyBattlePass2, true},
    {&ItemTable::EVENTDAVUDUMATERIAL_INDEX, eItemType::EventDavuduMaterial, true},
    {&ItemTable::EVENTSEIRMATERIAL_INDEX, eItemType::EventVaviMaterial, true},
    {&ItemTable::INVENTORYSIZE_INDEX, eItemType::InventorySize, true},
    {&ItemTable::ACTORSKIN_INDEX, eItemType::ActorSkin, true},
    {&ItemTable::COMICSTOKEN_INDEX, eItemType::ComicsToken, true},
    {&ItemTable::DORMITORYITEMREWARD_INDEX, eItemType::DormitoryItemReward},
    {&ItemTable::DORMITORYCOIN_INDEX, eItemType::DormitoryCoin, true},
    {&ItemTable::GEMLEVELUP_INDEX, eItemType::GemLevelUp, true},
    {&ItemTable::NORMALCHARACTERTICKET_INDEX, eItemType::NormalCharacterTicket},
    {&ItemTable::NORMALWEAPONTICKET_INDEX, eItemType::NormalWeaponTicket},
    {&ItemTable::SPECIALCHARACTERTICKET_INDEX, eItemType::SpecialCharacterTicket},
    {&ItemTable::SPECIALWEAPONTICKET_INDEX, eItemType::SpecialWeaponTicket},
    {&ItemTable::GEMDUPLICATION_INDEX, eItemType::GemDuplication},
    {&ItemTable::BATTLEREBIRTH_INDEX, eItemType::BattleRebirth, true},
    {&ItemTable::STUDENTIDBATTLEREBIRTH_INDEX, eItemType::StudentIDBattleRebirth, true},
    {&ItemTable::SKINPOINT_DEFINE_INDEX, eItemType::SkinPointDefine, true},
    {&ItemTable::GOLDEX_DEFINE_INDEX, eItemType::GoldExDefine, true},
    {&ItemTable::DIAEX_DEFINE_INDEX, eItemType::DiaExDefine, true},
    {&ItemTable::EVENT_ROULLETITEM_DEFINE_INDEX, eItemType::EventRoulletItemDefine, true},
    {&ItemTable::BUYSTORYSTAGEPASS_DEFINE_INDEX, eItemType::BuyStoryStagePassDefine, true},
    {&ItemTable::BUYACADEMYPASS_DEFINE_INDEX, eItemType::BuyAcademyPassDefine, true},
    {&ItemTable::EVENT_GACHABOARDITEM_DEFINE_INDEX, eItemType::EventGachaBoardItemDefine, true},
    {&ItemTable::FARMINGSTAGE_SKIP_DEFINE_INDEX, eItemType::FarmingStageSkipDefine},
    {&ItemTable::RANDOMCARDSELECT_DEFINE_INDEX, eItemType::RandomCardSelectDefine},
    {&ItemTable::CARDEXCEED_DEFINE_INDEX, eItemType::CardExceedDefine, true},
    {&ItemTable::EVENTMARBLEITEM_DEFINE_INDEX, eItemType::EventMarbleItemDefine},
    {&ItemTable::COSTUME_DEFINE_INDEX, eItemType::CostumeDefine},
    {&ItemTable::COSTUMELINKER_INDEX, eItemType::CostumeLinker, true},
    {&ItemTable::COSTUME_CHANGEOPTION_DEFINE, eItemType::CostumeChangeOptionDefine, true},
    {&ItemTable::COSTUME_GRADEUP_DEFINE, eItemType::CostumeGradeUpDefine, true},
};

// The position of a row is the number of its eItemSource, so a new source needs its row at the
// same place: Farming1 is 4 and finds the fifth row. Sources may share their contents and differ
// by the text alone, as the three farming ones do.
const struct {
    eContentsType Contents;
    const char* ExplainKey;
} Sources[] = {
    // by eItemSource
    {eContentsType::eNone, "ERROR"},
    {eContentsType::GachaActorBase, "UITooltipView_Source_CharacterGacha"},
    {eContentsType::GachaWeaponBase, "UITooltipView_Source_WeaponGacha"},
    {eContentsType::StageStory, "UITooltipView_Source_StageMode"},
    {eContentsType::Farming, "UITooltipView_Source_Farming1"},
    {eContentsType::Farming, "UITooltipView_Source_Farming2"},
    {eContentsType::Farming, "UITooltipView_Source_Farming3"},
    {eContentsType::ShopNormal, "UITooltipView_Source_ShopDefault"},
    {eContentsType::ShopAd, "UITooltipView_Source_ShopAds"},
    {eContentsType::ShopPackage, "UITooltipView_Source_ShopPackage"},
    {eContentsType::ShopTreasure, "UITooltipView_Source_ShopTreasure"},
    {eContentsType::Attendance7, "UITooltipView_Source_Attendance7"},
    {eContentsType::Attendance28, "UITooltipView_Source_Attendance"},
    {eContentsType::Attendance5, "UITooltipView_Source_Attendance5"},
    {eContentsType::CoordiHouse, "UITooltipView_Source_Codyhouse"},
    {eContentsType::IntensiveMajor, "UITooltipView_Source_Major"},
    {eContentsType::PointShop, "UITooltipView_Source_Cafeteria"},
};

// A number outside the list falls back to row 0, that of None. The cast turns a negative number
// into a huge one, so one comparison covers both ends: with 17 rows, 16 is the last one found, and
// 17 and -1 both give row 0.
const auto& RowOf(eItemSource source) { return Sources[size_t(source) < std::size(Sources) ? size_t(source) : 0]; }

}  // namespace

eContentsType GetGotoContentsType(eItemSource source) { return RowOf(source).Contents; }
std::string GetExplainKey(eItemSource source) { return RowOf(source).ExplainKey; }

// The indexes are static and so shared by all ItemTable objects: the table loaded last sets them.
void ItemTable::WhenLoaded() {
    for (const auto& fixed : FixedItems) {
        // Takes the first row in the order of the table, not the lowest index: with Gold at 5 and
        // then at 4, GOLD_INDEX becomes 5. A type without a row is set back to 0, so that nothing
        // stays from a table loaded before.
        const auto row = std::ranges::find(Values(), fixed.Type, &ItemData::ItemType);
        *fixed.Index = row == Values().end() ? 0 : row->Index;
    }
}

std::shared_ptr<ItemInfo> ItemTable::CreateItemInfo(eItemType itemType, int32_t count) const {
    const auto* fixed =
        std::ranges::find_if(FixedItems, [&](auto& it) { return it.ByType && it.Type == itemType; });
    // A type without a row has the index 0 here, which gives null in turn as long as no row is
    // numbered 0.
    return fixed == std::end(FixedItems) ? nullptr : CreateItemInfo(*fixed->Index, count);
}

// Value1, Value2 and ExtraData keep their defaults, so whoever needs them has to fill them in
// afterwards. The count is taken as given, zero and negative ones too.
std::shared_ptr<ItemInfo> ItemTable::CreateItemInfo(int32_t dataIndex, int32_t count) const {
    const ItemData* row = Find(dataIndex);
    if (!row) return nullptr;
    auto item = std::make_shared<ItemInfo>();
    item->DataIndex = dataIndex;
    item->Count = count;
    // Points at the table's own row, so the item relies on that row staying where it is.
    item->Data = row;
    return item;
}

std::shared_ptr<ItemInfo> RandomBoxTable::OpenBox(int32_t boxGroup) const {
    const RandomBoxData* prize = OpenBoxData(boxGroup);
    // A copy, so that the caller can change the count or the values without touching the table.
    return prize ? std::make_shared<ItemInfo>(prize->BoxItemInfo) : nullptr;
}

// Sums the chances of the wanted prizes, draws a number up to that sum, then walks the prizes and
// takes off each chance until the rest falls within one. The result points into the table.
const RandomBoxData* RandomBoxTable::OpenBoxData(int32_t boxGroup,
                                                 const std::function<bool(const RandomBoxData&)>& isWanted) const {
    // Filtering comes before the sum, so that the prizes left share the whole draw: of chances 3
    // and 1, the second is certain once the first is refused.
    std::vector<const RandomBoxData*> prizes;
    for (const RandomBoxData* prize : OfGroup(boxGroup))
        if (!isWanted || isWanted(*prize)) prizes.push_back(prize);
    // Has to come before prizes.back(), which needs at least one entry.
    if (prizes.empty()) return nullptr;
    float total = 0;
    for (const RandomBoxData* prize : prizes) total += prize->Chance;
    // The chances need not add up to 1 or 100, as the draw runs up to whatever their sum is.
    float left = CRandom.Range(0.f, total);
    // This choice stands only if no prize has a chance above 0; the last one is then given.
    const RandomBoxData* drawn = prizes.back();
    // With chances 3, 0 and 1 and a draw of 3.5, the first leaves 0.5, the second takes nothing
    // off, and 0.5 is below 1, so the third is drawn.
    for (const RandomBoxData* prize : prizes) {
        if (prize->Chance > 0) drawn = prize;  // also when rounding leaves a rest at the end
        // Strictly below, so that a rest of 0 does not stop at a prize whose chance is 0.
        if (left < prize->Chance) break;
        left -= prize->Chance;
    }
    return drawn;
}

// Prizes with a chance of 0 are listed as well.
std::vector<ItemInfo> RandomBoxTable::GetBoxItemInfos(int32_t boxGroup) const {
    std::vector<ItemInfo> items;
    for (const RandomBoxData* prize : OfGroup(boxGroup)) items.push_back(prize->BoxItemInfo);
    return DistinctBy(items, [](const ItemInfo& item) {
        // A linked row says what it is, whichever item it came with.
        const bool linked = item.ExtraData.index() != 0;
        // Linked prizes all get 0 for the index, so two items linked to the same row count as one.
        // Counts and values are no part of the key: the same item in two amounts is listed once.
        return std::pair(linked ? 0 : item.DataIndex, item.ExtraData);
    });
}
