// Documents and codecs, compared with the usual libraries. All benchmarks of a run read the same text: the
// design tables of a large game, 10 MB, thousands of small rows, mostly integers, a third of it Chinese.
//
//   ReadJson, WriteJson   as fast as RapidJson's
//   MapRows               not slower than ReadJson
//   MergeReply            under 1 ms
//   ReadJson              "memory" at most 4 times the text
//   UnpackLzma            as fast as PlainLzma
#include <benchmark/benchmark.h>
#include <lzma.h>
#include <malloc.h>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "core/bon/bon.h"
#include "core/codec/compression.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "net/request.h"

using namespace game;

namespace {

// The field names match the keys that Tables() writes. A column added to one place has to be added
// to the other, or MapRows maps less than ReadJson reads.
class Row : public Base_SeedData {
  TYPE(Row, Base_SeedData)
  FIELD(id, int);
  FIELD(name, String);
  FIELD(desc, String);
  FIELD(level, int);
  FIELD(gold, int);
  FIELD(hp, int);
  FIELD(attack, int);
  FIELD(defence, int);
  FIELD(speed, int);
  FIELD(rate, double);
  // The values start at 1700000000000, which doesn't fit in 32 bits.
  FIELD(time, int64_t);
  FIELD(open, bool);
};
REGISTER(Row, "bench.Row")

const std::string& Tables() {
  // Built on the first call and then shared. The random numbers start from a fixed seed and the
  // braced lists are evaluated from left to right, so each run gets the same text.
  static const std::string text = [] {
    const char* const names[] = {"烈焰小龙", "闪电狐", "竹林武者", "远古暴龙", "风暴之翼"};
    unsigned random = 1;
    // The unsigned product wraps around at 32 bits. The shift drops the low bits, which repeat
    // soonest, and leaves less than 2^24, so the int is never negative. The first call turns 1
    // into 1103527590, shifted 4310654, and next(5) gives 4: the first description has 2 + 4 = 6
    // names.
    auto next = [&](int below) { return int((random = random * 1103515245 + 12345) >> 8) % below; };
    BonDocument tables;
    for (int table = 0; table < 20; ++table) {
      BonArray rows;
      for (int i = 0; i < 2500; ++i) {
        std::string about;
        for (int words = 2 + next(5); words > 0; --words) about += names[next(5)];
        // Row 7 of table 3 has the id 30007; with 2500 rows to a table the ids of two tables can't
        // meet. The rates are eighths, which a double holds exactly, so they are written with at
        // most three decimals.
        rows.Add(BonDocument{{"id", table * 10000 + i},
                             {"name", names[next(5)]},
                             {"desc", about},
                             {"level", next(100)},
                             {"gold", next(1000000)},
                             {"hp", next(100000)},
                             {"attack", next(10000)},
                             {"defence", next(10000)},
                             {"speed", next(1000)},
                             {"rate", next(1000) / 8.0},
                             {"time", 1700000000000 + next(1000000)},
                             {"open", next(2) == 1}});
      }
      tables.Set(Concat("table", table), rows);
    }
    return tables.ToJsonString();
  }();
  return text;
}

// Call it after the loop, when the number of iterations is final.
void CountBytes(benchmark::State& state, size_t bytes) {
  state.SetBytesProcessed(int64_t(bytes) * state.iterations());
}

// Bytes in use on the heap plus those in blocks mapped on their own. Large buffers are usually
// mapped, so the first number alone would miss them.
size_t Held() {
  auto info = mallinfo2();
  return info.uordblks + info.hblkhd;
}

void ReadJson(benchmark::State& state) {
  const std::string& text = Tables();
  // The text has to exist before this, or building it would count as memory of the document.
  size_t before = Held();
  BonDocument kept = BonDocument::FromJsonString(text);
  state.counters["memory"] = double(Held() - before) / double(text.size());
  // Freed before the loop, so that the timed passes don't run beside a second document.
  kept = nullptr;
  for (auto _ : state) benchmark::DoNotOptimize(BonDocument::FromJsonString(text));
  CountBytes(state, text.size());
}
BENCHMARK(ReadJson)->Unit(benchmark::kMillisecond);

void ReadJsonRapidJson(benchmark::State& state) {
  const std::string& text = Tables();
  for (auto _ : state) {
    // Made inside the loop, so that freeing the document is timed too, as it is for the temporary
    // in ReadJson.
    rapidjson::Document document;
    document.Parse(text.data(), text.size());
    benchmark::DoNotOptimize(document.MemberCount());
  }
  CountBytes(state, text.size());
}
BENCHMARK(ReadJsonRapidJson)->Unit(benchmark::kMillisecond);

void WriteJson(benchmark::State& state) {
  // Read once outside the loop; only the writing is timed.
  BonDocument document = BonDocument::FromJsonString(Tables());
  for (auto _ : state) benchmark::DoNotOptimize(document.ToJsonString());
  CountBytes(state, Tables().size());
}
BENCHMARK(WriteJson)->Unit(benchmark::kMillisecond);

void WriteJsonRapidJson(benchmark::State& state) {
  rapidjson::Document document;
  document.Parse(Tables().data(), Tables().size());
  for (auto _ : state) {
    // A new buffer for each pass, so that its growth counts, as it does for the string that
    // ToJsonString returns.
    rapidjson::StringBuffer out;
    rapidjson::Writer<rapidjson::StringBuffer> writer(out);
    document.Accept(writer);
    benchmark::DoNotOptimize(out.GetSize());
  }
  CountBytes(state, Tables().size());
}
BENCHMARK(WriteJsonRapidJson)->Unit(benchmark::kMillisecond);

// Each pass maps 20 tables of 2500 rows, 50,000 objects. The speed is given in bytes of the JSON
// text, which makes it comparable with ReadJson.
void MapRows(benchmark::State& state) {
  BonDocument document = BonDocument::FromJsonString(Tables());
  for (auto _ : state) {
    for (int i = 0; i < document.Count(); ++i)
      benchmark::DoNotOptimize(BonUtil::ToObj<List<Ref<Row>>>(document.At(i).value));
  }
  CountBytes(state, Tables().size());
}
BENCHMARK(MapRows)->Unit(benchmark::kMillisecond);

// A reply that changes 50 pets of a player who has 2,000.
void MergeReply(benchmark::State& state) {
  // The library may call this function several times with growing iteration counts, so each call
  // starts with a new player.
  MainData::role = BonUtil::ToObj<Ref<GD_Role>>(BonDocument{{"uId", 1}});
  auto pet = [](int id, int level) {
    return BonDocument{
        {"mypId", id}, {"pId", 10000 + id}, {"pLevel", level}, {"pLevelExp", 7}, {"petNum", 1}};
  };
  // Takes the pets through GenResponseData as a reply with code 0; what comes of it is checked in
  // MainData::role at the end.
  auto answer = [&](const BonArray& pets) {
    GameCmdContext exchange;
    exchange.response = BonDocument{{"code", 0}, {"mypets", pets}};
    exchange.GenResponseData();
  };
  BonArray all;
  for (int i = 1; i <= 2000; ++i) all.Add(pet(i, 1));
  answer(all);
  int level = 1;
  for (auto _ : state) {
    state.PauseTiming();
    BonArray changed;
    // A new level for each pass, so that the 50 pets really differ from what the player holds.
    ++level;
    // The ids are 1, 38, 75 and so on up to 1 + 49 * 37 = 1814. They are distinct and within the
    // 2000 known ones, so the reply changes pets and adds none.
    for (int i = 0; i < 50; ++i) changed.Add(pet(1 + i * 37, level));
    state.ResumeTiming();
    answer(changed);
  }
  // Pet 38 is the second of those changed. A count other than 2000 would mean that pets were added
  // or lost.
  if (MainData::role->mypets.Count() != 2000 || MainData::role->mypets[38]->pLevel != level)
    state.SkipWithError("the pets were not changed");
  MainData::role = nullptr;
}
BENCHMARK(MergeReply)->Unit(benchmark::kMicrosecond);

const Bytes& Packed() {
  static const Bytes packed = [] {
    const std::string& text = Tables();
    lzma_options_lzma options;
    lzma_lzma_preset(&options, 6);
    lzma_stream lzma = LZMA_STREAM_INIT;
    // The encoder gets one call with LZMA_FINISH, so the whole output has to fit at once;
    // otherwise the result isn't LZMA_STREAM_END and the program aborts.
    Bytes out(text.size() + 1024);
    if (lzma_alone_encoder(&lzma, &options) != LZMA_OK) std::abort();
    lzma.next_in = reinterpret_cast<const uint8_t*>(text.data());
    lzma.avail_in = text.size();
    lzma.next_out = out.data();
    lzma.avail_out = out.size();
    if (lzma_code(&lzma, LZMA_FINISH) != LZMA_STREAM_END) std::abort();
    out.resize(lzma.total_out);
    lzma_end(&lzma);
    // The header has one byte of properties and four of dictionary size, then the unpacked size in
    // eight bytes, lowest first. A size of 10,000,000, or 0x989680, becomes 80 96 98 and five
    // zeros.
    for (int i = 0; i < 8; ++i) out[size_t(5 + i)] = uint8_t(text.size() >> (8 * i));  // instead of "unknown"
    return out;
  }();
  return packed;
}

void UnpackLzma(benchmark::State& state) {
  const Bytes& packed = Packed();
  for (auto _ : state) {
    if (Lzma::Decompress(packed, 64 << 20).size() != Tables().size()) state.SkipWithError("wrong size");
  }
  CountBytes(state, Tables().size());
}
BENCHMARK(UnpackLzma)->Unit(benchmark::kMillisecond);

void PlainLzma(benchmark::State& state) {
  const Bytes& packed = Packed();
  for (auto _ : state) {
    // Allocated in each pass, since Decompress returns a new buffer each time as well.
    Bytes out(Tables().size());
    lzma_stream lzma = LZMA_STREAM_INIT;
    // The second argument limits the decoder's memory; this value means no limit.
    if (lzma_alone_decoder(&lzma, UINT64_MAX) != LZMA_OK) state.SkipWithError("no decoder");
    lzma.next_in = packed.data();
    lzma.avail_in = packed.size();
    lzma.next_out = out.data();
    lzma.avail_out = out.size();
    // LZMA_OK and LZMA_STREAM_END both pass. With an output buffer of exactly the right size the
    // decoder may stop before it reports the end, so the byte count decides.
    if (lzma_code(&lzma, LZMA_RUN) > LZMA_STREAM_END || lzma.total_out != out.size())
      state.SkipWithError("wrong size");
    lzma_end(&lzma);
    benchmark::DoNotOptimize(out.data());
  }
  CountBytes(state, Tables().size());
}
BENCHMARK(PlainLzma)->Unit(benchmark::kMillisecond);

}  // namespace
