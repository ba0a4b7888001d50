// The design tables at the size of a full game: opening the document, and the first use of a table.
//
//   BM_OpenTables               as fast as BM_ParseTables: nothing is decoded yet
//   BM_FirstUseOfLargestTable   within a frame, 33 ms
#include <benchmark/benchmark.h>

#include "core/bon/bon.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"

using namespace game;

namespace {

// 4000 species with the fields that real rows have, and 20 other tables of 1000 small rows.
std::string MakeTables() {
  BonDocument tables;
  BonArray pets;
  for (int i = 0; i < 4000; ++i) {
    BonDocument row{
        {"pFamilyId", i % 12}, {"pId", 10000 + i}, {"BeiDong", "3001,3002,3003,3004"}, {"age", 1}};
    for (const char* name :
         {"pBase", "rare",  "takeType", "reputation", "outputMoneyH", "position", "ZhiYeId",
          "HP",    "WuLi",  "JueJi",    "FaShu",      "JueZhaoId",    "BaoJi",    "MingZhong",
          "PoJi",  "BiSha", "RenXing",  "ShanBi",     "GeDang",       "QiShi"}) {
      row.Set(name, i * 7 % 1000);
    }
    pets.Add(row);
  }
  tables.Set("pet", pets);
  for (const char* name :
       {"Identify", "crops", "buildings", "farms", "ornamental", "roadblock", "GiftStuff"}) {
    BonArray rows;
    for (int i = 0; i < 3000; ++i) rows.Add(BonDocument{{"id", i}, {"name", "小火龙"}, {"desc", "一个说明"}});
    tables.Set(name, rows);
  }
  return tables.ToJsonString();
}

void BM_ParseTables(benchmark::State& state) {
  std::string json = MakeTables();
  for (auto _ : state) benchmark::DoNotOptimize(BonDocument::FromJsonString(json));
  state.SetBytesProcessed(int64_t(json.size()) * state.iterations());
}
BENCHMARK(BM_ParseTables)->Unit(benchmark::kMillisecond);

void BM_OpenTables(benchmark::State& state) {
  std::string json = MakeTables();
  for (auto _ : state) {
    SD_AllSeeds tables;
    tables.__lazy = BonDocument::FromJsonString(json);
    benchmark::DoNotOptimize(tables);
  }
}
BENCHMARK(BM_OpenTables)->Unit(benchmark::kMillisecond);

void BM_FirstUseOfLargestTable(benchmark::State& state) {
  std::string json = MakeTables();
  for (auto _ : state) {
    state.PauseTiming();
    auto tables = New<SD_AllSeeds>();
    tables->__lazy = BonDocument::FromJsonString(json);
    state.ResumeTiming();
    benchmark::DoNotOptimize(tables->pet_map().Count());
    state.PauseTiming();
    tables = nullptr;
    state.ResumeTiming();
  }
}
BENCHMARK(BM_FirstUseOfLargestTable)->Unit(benchmark::kMillisecond);

}  // namespace
