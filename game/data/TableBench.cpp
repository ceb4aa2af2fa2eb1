#include <benchmark/benchmark.h>

#include <unordered_map>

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

// The bytes of a grown season: 50,000 rows with what such rows hold.
struct Season {
    std::vector<std::pair<const TableEntry*, std::vector<uint8_t>>> Tables;

    template <class Row>
    void Add(std::string_view name, int32_t count, auto fill) {
        ByteWriter to;
        to.Write(count);
        for (int32_t i = 1; i <= count; i++) {
            Row row;
            if constexpr (std::is_same_v<decltype(row.Index), std::string>)
                row.Index = "UI_Skill_Explain_" + std::to_string(i);
            else
                row.Index = i;
            fill(row, i);
            WriteBytes(row, to);
        }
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
            row.Group = i / 6, row.Name = "Actor_" + std::to_string(i), row.MaxHp = i, row.Skills = {i, i + 1};
        });
        Add<SkillData>("Skill", 8000, [](SkillData& row, int i) {
            row.Group = i / 10, row.Level = i % 10, row.Name = "Skill_" + std::to_string(i);
            row.Explain = "UI_Skill_Explain_" + std::to_string(i), row.Effects = {i, i + 1};
        });
        Add<EffectData>("Effect", 9500, [](EffectData& row, int i) {
            row.EffectFactor = Decimal(i) / 100, row.FXAddress = "FX_" + std::to_string(i);
        });
        Add<EnemyRegenData>("EnemyRegen", 10000, [](EnemyRegenData& row, int i) {
            row.Group = i / 8, row.EnemyRegenType = eEnemyRegenType::HeroCircle;
        });
        Add<RandomBoxData>("RandomBox", 5000, [](RandomBoxData& row, int i) {
            row.Group = i / 20, row.BoxItemInfo.DataIndex = i % 500, row.BoxItemInfo.Value1 = i % 400;
        });
        Add<ShopData>("Shop", 2000, [](ShopData& row, int i) {
            row.ItemInfos.resize(4);
            for (ItemInfo& item : row.ItemInfos) item.DataIndex = ++i % 500, item.Value1 = i % 400;
        });
    }
};

const Season& TheSeason() {
    static const Season season;
    return season;
}

void EveryByteReadOnce(benchmark::State& state) {
    for (auto _ : state) {
        uint64_t sum = 0;
        for (const auto& [entry, bytes] : TheSeason().Tables)
            for (const uint8_t byte : bytes) sum += byte;
        benchmark::DoNotOptimize(sum);
    }
}

void TablesLoadedAndLinked(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto services = std::make_unique<Services>();
        for (const TableEntry& entry : AllTables()) entry.AddTo(*services);
        services->MakeAll();
        state.ResumeTiming();
        for (const auto& [entry, bytes] : TheSeason().Tables) entry->In(*services).LoadDataFromByteArray(bytes);
        BuildTableDatas();
        state.PauseTiming();
        services.reset();
        state.ResumeTiming();
    }
}

// Keys in an order that no cache foresees.
template <class Find>
void FindAll(benchmark::State& state, Find find) {
    uint32_t key = 1;
    for (auto _ : state) {
        key = key * 1664525 + 1013904223;
        benchmark::DoNotOptimize(find(int32_t(key % 9500) + 1));
    }
}

void RowFoundInAPlainHashMap(benchmark::State& state) {
    std::unordered_map<int32_t, EffectData> rows;
    for (int32_t i = 1; i <= 9500; i++) rows[i].Index = i;
    FindAll(state, [&](int32_t key) { return rows.find(key)->second.Index; });
}

void RowFoundInATable(benchmark::State& state) {
    EffectTable table;
    for (const auto& [entry, bytes] : TheSeason().Tables)
        if (entry->Name == "Effect") table.LoadDataFromByteArray(bytes);
    FindAll(state, [&](int32_t key) { return table.Find(key)->Index; });
}

}  // namespace

BENCHMARK(EveryByteReadOnce)->Unit(benchmark::kMillisecond);
BENCHMARK(TablesLoadedAndLinked)->Unit(benchmark::kMillisecond);
BENCHMARK(RowFoundInAPlainHashMap);
BENCHMARK(RowFoundInATable);
