// The meditation hall: six beads, throwing again those that show no good idea, and what equal ones bring.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr int kKinds = 6, kGoodIdea = 0;

BonValue Rules(Call& call) {
  return call.world.Tables()["Meditation"];
}

EVERY_DAY([](Call& call) {
  BonDocument record = call.me.EnsureBonDocument("myMeditation");
  record.Set("uId", call.uId());
  record.Set("meditationTimes", 0);
  // Finishing a meditation leaves this count alone, so free changes and the rising price run on
  // through the day.
  record.Set("changeTimes", 0);
  record.Set("lastDateline", Now());
})

BonDocument RecordOf(Call& call, bool isUnderWay) {
  BonDocument record = call.me["myMeditation"].AsBonDocument();
  // An empty "file" means that no beads have been thrown. With isUnderWay it has to be filled,
  // without it empty; the other two cases are refused.
  Need(record.GetString("file", "").IsEmpty() != isUnderWay,
       isUnderWay ? "还没有开始冥想" : "先完成这次冥想吧");
  return record;
}

// Good ideas stay.
void Throw(BonDocument record, std::vector<int> beads) {
  // Missing beads become -1, which is not a good idea, so an empty list means six fresh throws.
  beads.resize(kKinds, -1);
  std::string file;
  for (int bead : beads) {
    if (bead != kGoodIdea) bead = Draw({25, 15, 15, 15, 15, 15});
    file += Concat(file.empty() ? "" : "|", bead);
  }
  record.Set("file", file);
}

ROUTE([](Call& call, const UL_villagecp_meditation2_meditation&) {
  BonDocument record = RecordOf(call, false);
  int times = record.GetInt("meditationTimes");
  Need(times < Rules(call)["Times"].AsInt(), "今天的冥想次数用完了");
  record.Set("meditationTimes", times + 1);
  Throw(record, {});
})

ROUTE([](Call& call, const UL_villagecp_meditation2_change&) {
  BonDocument record = RecordOf(call, true);
  int times = record.GetInt("changeTimes"), price = Rules(call)["ChangeFBPrice"].AsInt();
  // With 2 free changes, times 0 and 1 give -2 and -1 and cost nothing, 2 gives 0 and costs the
  // plain price, 3 gives 1 and adds one span.
  int paid = times - ParseInt(Rules(call)["FreeChangeTimes"].AsString()).value_or(0);
  if (paid >= 0) Pay(call, {.diamonds = price + paid * Rules(call)["ChangeFBPriceSpan"].AsInt()});
  record.Set("changeTimes", times + 1);
  Throw(record, SplitInts(record.GetString("file"), '|'));
})

ROUTE([](Call& call, const UL_villagecp_meditation2_finishMeditation&) {
  BonDocument record = RecordOf(call, true);
  std::vector<int> beads = SplitInts(record.GetString("file"), '|');
  std::string won;
  for (int kind = 0; kind < kKinds; ++kind) {
    // Six beads allow at most two winning kinds, three of each, whose rewards are then joined by
    // ";".
    auto equal = std::ranges::count(beads, kind);
    if (equal >= 3)
      won += Concat(won.empty() ? "" : ";", Rules(call)["Items"][kind][Concat("reward", equal)].AsString());
  }
  if (won.empty()) won = Rules(call)["reward"].AsString().str();
  // The order matters: "a|5;b|2" becomes "a:5;b:2" and then "a:5|b:2". The other way round, the
  // new bars would turn into colons too.
  std::ranges::replace(won, '|', ':');
  std::ranges::replace(won, ';', '|');
  Grant(call, won);
  record.Set("file", "");
})

}  // namespace
}  // namespace server
