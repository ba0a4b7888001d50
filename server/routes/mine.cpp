// The mine. The client lays out the map and sends it with every dig: what is missing in it was dug up.
#include <algorithm>
#include <vector>

#include "core/codec/base64.h"
#include "core/codec/codec_error.h"
#include "core/text/split.h"
#include "server/activities.h"
#include "server/draws.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// Digging is paid by comparing two maps: the ores in the stored one that are missing in the one
// just sent were dug up, and DigUp gives them. MineOf supplies the player's "myMine" record and
// creates it on first use, and Renew lays a new set of ores and clears the stored map. The routes
// add the prices: single digs cost more the more of them were made on this map, quick digs have
// one price, and resets are limited by day and VIP level.
BonValue Rules(Call& call) {
  return call.world.Tables()["Mine"];
}

// The ores of a new map in the order in which they come to light: "1:811,5;2:812,4".
std::string NewOres(Call& call) {
  std::vector<BonValue> rows;
  for (const BonValue& row : Rules(call)["Item"].AsBonArray()) rows.push_back(row);
  std::string ores;
  for (int number = 1; number <= Rules(call)["mineNumMax"].AsInt() && !rows.empty(); ++number) {
    // A drawn row is erased below, so no row comes up twice, and the list ends early when the rows
    // run out.
    auto drawn = rows.begin() + Between(0, int(rows.size()) - 1);
    ores +=
        Concat(number == 1 ? "" : ";", number, ":", (*drawn)["mineId"].AsInt(), ",", (*drawn)["num"].AsInt());
    rows.erase(drawn);
  }
  return ores;
}

void Renew(Call& call, BonDocument mine) {
  mine.Set("speStuff", NewOres(call));
  mine.Set("isDouble", Chance(Rules(call)["doubleRate"].AsInt()));
  // An empty file tells OresIn to take the ores from speStuff until the client has sent its first
  // map.
  mine.Set("file", "");
  mine.Set("mineTimes", 0);
  mine.Set("mineNum", 0);
}

BonDocument MineOf(Call& call) {
  BonDocument mine = call.me.EnsureBonDocument("myMine");
  if (!mine.Contains("speStuff")) {
    mine.Set("uId", call.uId());
    Renew(call, mine);
  }
  // The count of resets lapses when the last reset was before today. Renew leaves that count
  // alone, since it belongs to the day and not to the map.
  if (mine.GetInt("resetMapDateline") < call.world.StartOfToday()) mine.Set("resetMapTimes", 0);
  return mine;
}

// The ores that a map still holds; of a map that was never sent, all of them.
std::vector<int> OresIn(const String& file, const String& speStuff) {
  std::vector<int> ores;
  if (file.IsEmpty()) {
    for (std::string_view entry : game::SplitFilled(speStuff.view(), ';')) {
      // Of the entry "1:811,5" the part behind the colon is split into 811 and 5, and the first is
      // the ore.
      auto numbers = game::SplitInts(entry.substr(entry.find(':') + 1), ',');
      if (!numbers.empty()) ores.push_back(numbers[0]);
    }
    return ores;
  }
  try {
    auto bytes = game::QVBase64::decodeEx(file.view(), true, true);
    auto fields = game::SplitInts(game::AsText(bytes), '|');
    // The decoded numbers are a side length n, n * n cells, a count, and then groups of four that
    // begin with the ore. With n = 2 the count is at index 5 and the ores are at 6, 10, 14. The
    // loop also stops at the end of the numbers if the count promises more.
    size_t cells = fields.empty() ? 0 : size_t(fields[0] * fields[0]);
    size_t count = fields.size() > cells + 1 ? size_t(fields[cells + 1]) : 0;
    for (size_t i = 0; i < count && cells + 2 + i * 4 < fields.size(); ++i)
      ores.push_back(fields[cells + 2 + i * 4]);
  } catch (const game::CodecError&) {
    throw Refusal(1, "矿区地图无法识别");
  }
  return ores;
}

// Takes the new map, and gives what is no longer in it.
int DigUp(Call& call, BonDocument mine) {
  std::vector<int> before = OresIn(mine.GetString("file"), mine.GetString("speStuff")),
                   after = OresIn(call.p.GetString("file"), ""), dug;
  // The difference needs both lists sorted, and it respects repeats: 811, 811, 812 before and 811
  // after leaves 811 and 812 as dug.
  std::ranges::sort(before);
  std::ranges::sort(after);
  std::ranges::set_difference(before, after, std::back_inserter(dug));
  for (int ore : dug) {
    int count = 0;
    for (const BonValue& row : Rules(call)["Item"].AsBonArray()) {
      // The amount comes from the table, not from the client's map.
      if (row["mineId"].AsInt() == ore) count = row["num"].AsInt();
    }
    GainStuff(call.me, ore, mine.GetBoolean("isDouble") ? 2 * count : count);
  }
  // The map just sent is the starting point of the next dig, so an ore already given is not given
  // again.
  mine.Set("file", call.p["file"]);
  mine.Set("mineNum", mine.GetInt("mineNum") + int(dug.size()));
  return int(dug.size());
}

ROUTE_BY_NAME(mine_mine, "gs", "villagecp/mine/mine", [](Call& call) {
  BonDocument mine = MineOf(call);
  int paid = mine.GetInt("mineTimes") - Rules(call)["freeMineTimes"].AsInt();
  const BonValue price = Rules(call)["buyMineTimes"];
  // With 5 free digs, a price of 2 and a span of 1, the sixth dig costs 2 and the seventh 3.
  if (paid >= 0) Pay(call, {.diamonds = price["FBPrice"].AsInt() + price["FBPriceSpan"].AsInt() * paid});
  DigUp(call, mine);
  mine.Set("mineTimes", mine.GetInt("mineTimes") + 1);
  return BonDocument{{"user", Purse(call.me)}};
})

ROUTE_BY_NAME(mine_quickMine, "gs", "villagecp/mine/quickMine", [](Call& call) {
  constexpr int kFreeLevel = 10;
  if (call.me.GetInt("level") < kFreeLevel) Pay(call, {.diamonds = Rules(call)["quickMineFB"].AsInt()});
  BonDocument mine = MineOf(call);
  // A quick dig counts as many digs as it brought up ores, which also raises the price of later
  // single digs. DigUp does not touch mineTimes, so the order in which the two terms are evaluated
  // makes no difference.
  mine.Set("mineTimes", mine.GetInt("mineTimes") + DigUp(call, mine));
  return BonDocument{{"user", Purse(call.me)}};
})

// The client counts the resets of the day itself.
ROUTE_BY_NAME(mine_resetMap, "gs", "villagecp/mine/resetMap", [](Call& call) {
  BonDocument mine = MineOf(call);
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  int times = mine.GetInt("resetMapTimes");
  if (times >= vip.GetInt("resetMineTimes")) throw Refusal(1, "今天的次数已经用完了");
  if (times >= Rules(call)["freeResetMapTimes"].AsInt())
    Pay(call, {.diamonds = Rules(call)["resetMapFBPrice"].AsInt()});
  Renew(call, mine);
  mine.Set("resetMapTimes", times + 1);
  // The count needs this date beside it: with an older one, MineOf would set the resets back to 0
  // on the next call.
  mine.Set("resetMapDateline", Now());
  BonDocument map{{"speStuff", mine["speStuff"]}, {"isDouble", mine["isDouble"]}};
  return BonDocument{{"myMine", map}, {"user", Purse(call.me)}};
})

}  // namespace

// Called for its effects alone: a new player gets his first map, and an old count of resets
// lapses.
void PrepareMine(Call& call) {
  MineOf(call);
}

}  // namespace server
