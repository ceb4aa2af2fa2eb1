/*
 * Keeps the list of all tables, loads them from their assets and then ties their rows together by
 * pointers. LoadTableAsync runs one LoadOneAsync for each entry and gathers the failures.
 * BuildTableDatas comes after it: it sends an ItemVisitor through the rows of each table, which
 * hands every item entry to the ItemLinker, and then links skins, portraits and the collection.
 * Both work on the tables in Services::Current(), so AddTo must have put them there before.
 */
#include "game/data/TableExtension.h"

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/CommonTable.h"
#include "game/data/CostumeTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/EffectTable.h"
#include "game/data/EventTables.h"
#include "game/data/GachaTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/NoticeTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/StageTables.h"
#include "game/data/TalkTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"

namespace {

// Searches a row for item entries. VisitFields calls Visit with the members of a record, Visit
// passes each to Look, and Look goes back into VisitFields for nested records.
class ItemVisitor {
public:
    explicit ItemVisitor(const std::function<void(ItemInfo&)>& show) : _show(show) {}

    template <class... Members>
    void Visit(const char*, Members&&... members) {
        (Look(members), ...);
    }
    // The type picks the branch at compile time, and the order counts: an option wrapper is opened
    // first, and an ItemInfo or a type derived from it is shown whole before the test for fields
    // could enter it. Lists are walked item by item. Numbers and other plain values match no
    // branch and are passed over; a string counts as a range, but its characters end there too.
    template <class T>
    void Look(T& value) {
        if constexpr (IsFieldOption<std::remove_const_t<T>>::value)
            Look(value.Member);
        else if constexpr (std::is_base_of_v<ItemInfo, T>)
            _show(value);
        else if constexpr (HasFields<T>)
            value.VisitFields(*this);
        else if constexpr (std::ranges::range<T>)
            for (auto& item : value) Look(item);
    }

private:
    // Only a reference, so the function must outlive the visitor. EachItem keeps to that by making
    // the visitor for the length of one call.
    const std::function<void(ItemInfo&)>& _show;
};

// The lambdas capture nothing, so they turn into plain function pointers and the entry can be
// constexpr.
template <class Table>
constexpr TableEntry Entry(std::string_view name) {
    return {name, []() -> std::unique_ptr<ITable> { return std::make_unique<Table>(); },
            [](Services& services) { services.Add<Table>(); },
            [](Services& services) -> ITable& { return services.Get<Table>(); },
            [](ITable& table, const std::function<void(ItemInfo&)>& show) {
                ItemVisitor visitor(show);
                // The cast is not checked at run time: EachItem must get the table that In or Make
                // of the same entry gives.
                for (auto& row : static_cast<Table&>(table).RowsToLink()) visitor.Look(row);
            }};
}

// A new table needs one line here. Its name also makes the asset key, as "Gem" gives "GemBTable",
// and the tests look tables up by it. The order carries no meaning for linking, which starts when
// all rows are there.
constexpr TableEntry Tables[] = {
    Entry<TextTable>("Text"),
    Entry<ActorTable>("Actor"),
    Entry<ActorSkinTable>("ActorSkin"),
    Entry<SkillTable>("Skill"),
    Entry<SkillWrapTable>("SkillWrap"),
    Entry<EffectTable>("Effect"),
    Entry<ItemTable>("Item"),
    Entry<EquipTable>("Equip"),
    Entry<EnemyRegenTable>("EnemyRegen"),
    Entry<StageTable>("Stage"),
    Entry<StageFarmingTable>("StageFarming"),
    Entry<GemTable>("Gem"),
    Entry<ActorExpTable>("ActorExp"),
    Entry<CardTable>("Card"),
    Entry<ClassTable>("Class"),
    Entry<TitleTable>("Title"),
    Entry<AchievementTable>("Achievement"),
    Entry<RandomBoxTable>("RandomBox"),
    Entry<TeacherTable>("Teacher"),
    Entry<BattleWaveTable>("BattleWave"),
    Entry<CommonTable>("Common"),
    Entry<ActorPortraitTable>("ActorPortrait"),
    Entry<StageLevelControlTable>("StageLevelControl"),
    Entry<AttendanceTable>("Attendance"),
    Entry<BattlePassTable>("BattlePass"),
    Entry<CurriculumTable>("Curriculum"),
    Entry<CharacterBookTable>("CharacterBook"),
    Entry<OlympiadTable>("Olympiad"),
    Entry<AbilityTestTable>("AbilityTest"),
    Entry<AbilityTestStageTable>("AbilityTestStage"),
    Entry<ForgeTable>("Forge"),
    Entry<ShopTable>("Shop"),
    Entry<AcademyExpTable>("AcademyExp"),
    Entry<GachaMainTable>("GachaMain"),
    Entry<GachaBlockTable>("GachaBlock"),
    Entry<IntensiveMajorTable>("IntensiveMajor"),
    Entry<PointShopTable>("PointShop"),
    Entry<TalkTable>("Talk"),
    Entry<EventMainTable>("EventMain"),
    Entry<EventDavuduTable>("EventDavudu"),
    Entry<EventVaviTable>("EventVavi"),
    Entry<EventZozovuTable>("EventZozovu"),
    Entry<EventSevenMissionTable>("EventSevenMission"),
    Entry<ComicsTable>("Comics"),
    Entry<DormitoryItemTable>("DormitoryItem"),
    Entry<DormitoryShopTable>("DormitoryShop"),
    Entry<TutorialTable>("Tutorial"),
    Entry<EventFarmingBonusTable>("EventFarmingBonus"),
    Entry<RollingOfferTable>("RollingOffer"),
    Entry<CharacterCollectionTable>("CharacterCollection"),
    Entry<ActorPassTable>("ActorPass"),
    Entry<Talk2Table>("Talk2"),
    Entry<CharacterStoryStageTable>("CharacterStoryStage"),
    Entry<NoticeTable>("Notice"),
    Entry<EventOnBoardingTable>("EventOnBoarding"),
    Entry<EventRoulletTable>("EventRoullet"),
    Entry<StoryStagePassTable>("StoryStagePass"),
    Entry<AcademyPassTable>("AcademyPass"),
    Entry<EventGachaBoardTable>("EventGachaBoard"),
    Entry<ShopTreasureTable>("ShopTreasure"),
    Entry<EventMarbleTable>("EventMarble"),
    Entry<CostumeTable>("Costume"),
    Entry<CostumeSetTable>("CostumeSet"),
    Entry<CostumeOptionTable>("CostumeOption"),
    Entry<EventSkinTable>("EventSkin"),
};

// Keeps references to the caller's objects across the wait, so the caller must not finish before
// this task does.
Task<> LoadOneAsync(const TableEntry& entry, Assets& assets, Scope& scope, std::vector<std::string>& failed) {
    ITable& table = entry.In(Services::Current());
    const std::string version = assets.VersionOf(entry.BinaryAssetKey());
    // Outdating comes before the check for completion, so a table whose asset has changed is
    // loaded again, while one with the same version is skipped and keeps its rows.
    if (table.Version != version) table.Outdate();
    if (table.IsLoadCompleted()) co_return;
    const auto file = co_await assets.LoadAsync<const AssetFile>(entry.BinaryAssetKey(), scope);
    // Stands for the case that no file comes. If there is one, the loader is given the string to
    // write its own reason into.
    std::string reason = "the asset did not come";
    if (!file || !table.LoadDataFromByteArray(file->Bytes, &reason))
        failed.push_back(entry.BinaryAssetKey() + ": " + reason);
    else
        table.Version = version;
}

// Resolves one item entry: first the item by DataIndex, then, by the type of that item, the row
// that Value1 stands for. Entries of types without a case get only their item.
class ItemLinker {
public:
    void operator()(ItemInfo& entry) const {
        // Written even when nothing is found, so an unknown index leaves a null Data, and the
        // entry is not looked at further.
        entry.Data = _items.Find(entry.DataIndex);
        if (!entry.Data) return;
        // Value1 may hold a number with a fraction or one beyond the range of a key: 2.9 gives key
        // 2, while 1e12 gives none. The check stands before the switch, so it also covers types
        // that do not use the key.
        const auto key = entry.Value1.ToKey();
        if (!key) return LogError("the Value1 of an item entry is no key: " + entry.Value1.Text());
        switch (entry.Data->ItemType) {
        // For heroes and cards the value names a group, not a row: with rows 71 and 72 in group 7,
        // the value 7 leads to row 71.
        case eItemType::Actor: return Link(entry, _actors.FirstOfGroup(*key));
        case eItemType::Card: return Link(entry, _cards.FirstOfGroup(*key));
        case eItemType::Equip: return Link(entry, _equips.Find(*key));
        case eItemType::Gem: return Link(entry, _gems.Find(*key));
        case eItemType::ActorPortrait:  // named by the item itself
            // Takes Value1 of the item's row, not that of the entry. If item 4 has the value 9, an
            // entry for it with the value 5 still gets portrait 9.
            return Link(entry, _portraits.Find(ToWhole(entry.Data->Value1)));
        case eItemType::ActorSkin: return Link(entry, _skins.Find(*key));
        case eItemType::DormitoryItemReward: return Link(entry, _furniture.Find(*key));
        case eItemType::CostumeDefine: return Link(entry, _costumes.Find(*key));
        default: return;
        }
    }

private:
    template <class Row>
    static void Link(ItemInfo& entry, const Row* row) {
        // A missing row leaves ExtraData as it was instead of storing a null pointer of some row
        // type.
        if (row) entry.ExtraData = row;
    }

    // Looked up once when the linker is made, not again for each entry. The tables must therefore
    // be in the services by then and stay there while it is used.
    const ItemTable& _items = Service<ItemTable>();
    const ActorTable& _actors = Service<ActorTable>();
    const CardTable& _cards = Service<CardTable>();
    const EquipTable& _equips = Service<EquipTable>();
    const GemTable& _gems = Service<GemTable>();
    const ActorPortraitTable& _portraits = Service<ActorPortraitTable>();
    const ActorSkinTable& _skins = Service<ActorSkinTable>();
    const DormitoryItemTable& _furniture = Service<DormitoryItemTable>();
    const CostumeTable& _costumes = Service<CostumeTable>();
};

}  // namespace

std::span<const TableEntry> AllTables() { return Tables; }

Task<std::vector<std::string>> LoadTableAsync(Assets& assets, Scope& scope) {
    // Lives in this coroutine until AllOf is through, which is why all loads can hold a reference
    // to it. Lines are added as loads fail, so their order is not that of the tables.
    std::vector<std::string> failed;
    std::vector<Task<>> loads;
    for (const TableEntry& entry : Tables) loads.push_back(LoadOneAsync(entry, assets, scope, failed));
    co_await AllOf(std::move(loads));
    co_return failed;
}

void BuildTableDatas() {
    const ItemLinker link;
    // std::cref makes the std::function refer to the one linker instead of copying it with all its
    // references.
    for (const TableEntry& entry : Tables) entry.EachItem(entry.In(Services::Current()), std::cref(link));

    // A skin that does not exist leaves a null pointer. The skins get their portraits only in the
    // next loop, but the pointer leads to the same row, so the hero sees the portrait too.
    for (ActorData& actor : Service<ActorTable>().RowsToLink())
        actor.DefaultSkinData = Service<ActorSkinTable>().Find(actor.DefaultSkin);
    for (ActorSkinData& skin : Service<ActorSkinTable>().RowsToLink())
        skin.PortraitData = Service<ActorPortraitTable>().Find(skin.ActorPortrait);
    for (CharacterCollectionData& entry : Service<CharacterCollectionTable>().RowsToLink()) {
        // Here the number is the Index of a card, unlike in item entries, where it is a group.
        entry.LinkCardData = Service<CardTable>().Find(entry.Card);
        entry.LinkSkillData = Service<SkillTable>().Find(entry.Skill);
    }
}
