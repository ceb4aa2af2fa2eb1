/*
 * Measures how long a full set of tables takes to load and link, and how long rows take to be
 * found by key, each beside a simpler piece of work that serves as the floor. Both benchmarks draw
 * on one made-up season, whose rows are serialized once into the bytes that the tables then load.
 * CompareToFloor gets the real work and the floor as two callables and does the running.
 */
#include <optional>
#include <unordered_map>

#include "engine/base/BenchRatio.h"
#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/EffectTable.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/data/StageTables.h"
#include "game/data/TableExtension.h"
#include "game/data/TextTable.h"

namespace {

// Also the range of the keys that FindMany draws. Both finders dereference their result unchecked,
// so every key from 1 to this number must have an Effect row.
constexpr int32_t Effects = 9500;

// The bytes of a grown season: 50,000 rows with what such rows hold.
struct Season {
    // The pointers lead into the static array behind AllTables, so they stay valid for the whole
    // run.
    std::vector<std::pair<const TableEntry*, std::vector<uint8_t>>> Tables;

    template <class Row>
    void Add(std::string_view name, int32_t count, auto fill) {
        // The layout is the row count as an int32, then the rows one after another, with Index
        // running from 1.
        ByteWriter to;
        to.Write(count);
        for (int32_t i = 1; i <= count; i++) {
            Row row;
            if constexpr (std::is_same_v<decltype(row.Index), std::string>)
                row.Index = "UI_Skill_Explain_" + std::to_string(i);
            else
                row.Index = i;
            // Runs after Index is set and gets a row with default values, so a filler sets only
            // the fields that matter for size or linking.
            fill(row, i);
            WriteBytes(row, to);
        }
        // The name must be one that AllTables knows, because the result of the search is
        // dereferenced without a check.
        Tables.emplace_back(&*std::ranges::find(AllTables(), name, &TableEntry::Name), to.Take());
    }

    Season() {
        Add<TextData>("Text", 12000, [](TextData& row, int) {
            row.kr = "공격력이 {Effect1Factor1P} 증가합니다.";
            row.en = "Raises attack by {Effect1Factor1P}.";
            row.tc = "攻擊力提升{Effect1Factor1P}。";
            row.jp = "攻撃力が{Effect1Factor1P}上がる。";
        });
        Add<ItemData>("Item", 500, [](ItemData& row, int i) { row.ItemType = eItemType(i % 110); });
        Add<ActorData>("Actor", 3000, [](ActorData& row, int i) {
            row.Group = i / 6;
            row.Name = "Actor_" + std::to_string(i);
            row.MaxHp = i;
            row.Skills = {i, i + 1};
        });
        // Row 57 becomes level 7 of group 5. Group 0 has only nine rows, since no row has the
        // number 0.
        Add<SkillData>("Skill", 8000, [](SkillData& row, int i) {
            row.Group = i / 10;
            row.Level = i % 10;
            row.Name = "Skill_" + std::to_string(i);
            row.Explain = "UI_Skill_Explain_" + std::to_string(i);
            row.Effects = {i, i + 1};
        });
        Add<EffectData>("Effect", Effects, [](EffectData& row, int i) {
            row.EffectFactor = Decimal(i) / 100;
            row.FXAddress = "FX_" + std::to_string(i);
        });
        Add<EnemyRegenData>("EnemyRegen", 10000, [](EnemyRegenData& row, int i) {
            row.Group = i / 8;
            row.EnemyRegenType = eEnemyRegenType::HeroCircle;
        });
        // Row 500 names item 0, which no Item row carries, so a few entries also take the linker's
        // early way out.
        Add<RandomBoxData>("RandomBox", 5000, [](RandomBoxData& row, int i) {
            row.Group = i / 20;
            row.BoxItemInfo.DataIndex = i % 500;
            row.BoxItemInfo.Value1 = i % 400;
        });
        Add<ShopData>("Shop", 2000, [](ShopData& row, int i) {
            row.ItemInfos.resize(4);
            for (ItemInfo& item : row.ItemInfos) {
                // Counts up the lambda's own copy of i, not the loop's in Add: row 1 names items 2
                // to 5, row 2 items 3 to 6.
                item.DataIndex = ++i % 500;
                item.Value1 = i % 400;
            }
        });
    }
};

const Season& TheSeason() {
    // Built at the first call, which both benchmarks make before they hand over to CompareToFloor,
    // so making the bytes is not part of the measured work.
    static const Season season;
    return season;
}

// The floor reads every byte once.
void TablesLoadedAndLinked(benchmark::State& state) {
    const auto& tables = TheSeason().Tables;
    std::optional<Services> services;
    const auto load = [&] {
        services.emplace();  // letting the last season go is counted too
        // Adds every table, even those that get no bytes here, because BuildTableDatas walks them
        // all.
        for (const TableEntry& entry : AllTables()) entry.AddTo(*services);
        for (const auto& [entry, bytes] : tables) entry->In(*services).LoadDataFromByteArray(bytes);
        BuildTableDatas();
    };
    const auto read = [&] {
        uint64_t sum = 0;
        for (const auto& [entry, bytes] : tables)
            for (const uint8_t byte : bytes) sum += byte;
        // Keeps the compiler from dropping the loop, whose sum nobody else reads.
        benchmark::DoNotOptimize(sum);
    };
    CompareToFloor(state, load, read, 12);
}

constexpr int32_t Lookups = 10000;

// Keys in an order that no cache foresees.
void FindMany(auto find) {
    uint32_t key = 1;
    for (int32_t i = 0; i < Lookups; i++) {
        // Unsigned arithmetic wraps, so overflow is well defined. The start is fixed, so both
        // finders get the same keys: the first product gives 1015568748, whose remainder by 9500
        // is 9248, and the key is 9249.
        key = key * 1664525 + 1013904223;
        benchmark::DoNotOptimize(find(int32_t(key % Effects) + 1));
    }
}

// The floor is a plain hash map.
void RowsFoundByKey(benchmark::State& state) {
    EffectTable table;
    for (const auto& [entry, bytes] : TheSeason().Tables)
        if (entry->Name == "Effect") table.LoadDataFromByteArray(bytes);
    std::unordered_map<int32_t, EffectData> map;
    // The map holds copies of the rows, so both sides reach a whole EffectData and differ only in
    // how they find it.
    for (const EffectData& row : table) map.emplace(row.Index, row);
    CompareToFloor(
        state, [&] { FindMany([&](int32_t key) { return table.Find(key)->Index; }); },
        [&] { FindMany([&](int32_t key) { return map.find(key)->second.Index; }); }, 1.5);
}

}  // namespace

// With manual time the library reports what is set through SetIterationTime, not what its own
// clock saw around the loop.
BENCHMARK(TablesLoadedAndLinked)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(RowsFoundByKey)->UseManualTime()->Unit(benchmark::kMicrosecond);
