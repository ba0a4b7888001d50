// The meditation hall: six beads, turns of those that are no good ideas, and what equal ones bring.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/draws.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// A round of meditation lives in the player's "myMeditation" record: "file" holds six beads joined
// by bars while it runs and is empty otherwise. Meditate starts a round, Turn draws the beads
// other than 0 again, and Finish pays for equal beads and empties the field. PrepareMeditation
// creates the record and restarts the daily counters, so it has to run before the routes read
// them.
constexpr int kKinds = 6, kGoodIdea = 0;

BonValue Rules(Call& call) {
  return call.world.Tables()["Meditation"];
}

BonDocument RecordOf(Call& call, bool isUnderWay) {
  BonDocument record = call.me["myMeditation"].AsBonDocument();
  // An empty file means that no round is running. The comparison is true just when that differs
  // from what the caller needs, so one line refuses both cases.
  if (record.GetString("file", "").IsEmpty() == isUnderWay)
    throw Refusal(1, isUnderWay ? "还没有开始冥想" : "先完成这次冥想吧");
  return record;
}

// Good ideas stay.
void Throw(BonDocument record, std::vector<int> beads) {
  // A new round passes no beads, and the filling of -1 makes the loop draw all six.
  beads.resize(kKinds, -1);
  std::string file;
  for (int bead : beads) {
    if (bead != kGoodIdea) bead = Draw({25, 15, 15, 15, 15, 15});
    file += Concat(file.empty() ? "" : "|", bead);
  }
  record.Set("file", file);
}

BonDocument Changed(Call& call, const BonDocument& record) {
  return BonDocument{{"myMeditation", record}, {"user", Purse(call.me)}};
}

BonDocument Meditate(Call& call) {
  BonDocument record = RecordOf(call, false);
  if (record.GetInt("meditationTimes") >= Rules(call)["Times"].AsInt())
    throw Refusal(1, "今天的冥想次数用完了");
  record.Set("meditationTimes", record.GetInt("meditationTimes") + 1);
  Throw(record, {});
  return Changed(call, record);
}

BonDocument Turn(Call& call) {
  BonDocument record = RecordOf(call, true);
  int free = game::ParseInt(Rules(call)["FreeChangeTimes"].AsString()).value_or(0);
  // The turns are counted over the day, not per round. With 3 free turns, a price of 10 and a span
  // of 5, the fourth turn costs 10 and the fifth 15.
  int paid = record.GetInt("changeTimes") - free;
  if (paid >= 0)
    Pay(call,
        {.diamonds = Rules(call)["ChangeFBPrice"].AsInt() + paid * Rules(call)["ChangeFBPriceSpan"].AsInt()});
  record.Set("changeTimes", record.GetInt("changeTimes") + 1);
  Throw(record, game::SplitInts(record.GetString("file"), '|'));
  return Changed(call, record);
}

BonDocument Finish(Call& call) {
  BonDocument record = RecordOf(call, true);
  std::vector<int> beads = game::SplitInts(record.GetString("file"), '|');
  std::string won;
  for (int kind = 0; kind < kKinds; ++kind) {
    auto equal = std::ranges::count(beads, kind);
    // Three to six equal beads select "reward3" to "reward6" of their kind. Six beads can hold two
    // such groups, as in 0|0|0|2|2|2, and then both are paid.
    if (equal >= 3)
      won += Concat(won.empty() ? "" : ";", Rules(call)["Items"][kind][Concat("reward", equal)].AsString());
  }
  if (won.empty()) won = Rules(call)["reward"].AsString().str();
  // The order matters: bars become colons first, then semicolons become bars. "1|5;2|3" turns into
  // "1:5|2:3"; the other way round the new bars would become colons too.
  std::ranges::replace(won, '|', ':');
  std::ranges::replace(won, ';', '|');
  Grant(call, won);
  record.Set("file", "");
  return Changed(call, record);
}

ROUTE_BY_NAME(meditation, "gs", "villagecp/meditation2/meditation", Meditate)
ROUTE_BY_NAME(meditation_change, "gs", "villagecp/meditation2/change", Turn)
ROUTE_BY_NAME(meditation_finish, "gs", "villagecp/meditation2/finishMeditation", Finish)

}  // namespace

void PrepareMeditation(Call& call) {
  BonDocument record = call.me.EnsureBonDocument("myMeditation");
  record.Set("uId", call.uId());
  if (record.GetInt("lastDateline") >= call.world.StartOfToday()) return;
  record.Set("meditationTimes", 0);
  record.Set("changeTimes", 0);
  record.Set("lastDateline", Now());
}

}  // namespace server
