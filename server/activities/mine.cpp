// The mine. The client lays out the map and sends it with every dig: what is missing in it was dug up.
#include <algorithm>
#include <vector>

#include "core/codec/base64.h"
#include "core/codec/codec_error.h"
#include "core/text/split.h"
#include "data/rules/mine.h"
#include "data/seeds/building_type.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/rewards/rewards.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

BonValue Rules(Call& call) {
  return call.world.Tables()["Mine"];
}

BonDocument MineOf(Call& call) {
  BonDocument mine = call.me["myMine"].AsBonDocument();
  Need(!mine.IsNone(), "还没有矿井");
  return mine;
}

// The ores of a new map in the order in which they come to light: "1:811,5;2:812,4". They are those that the
// level of the mine opens; all of them come before one comes again.
std::string NewOres(Call& call) {
  int level = std::max(1, LevelOfBuilding(call, Building_矿井));
  std::vector<BonValue> open, rows;
  for (const BonValue& row : Rules(call)["Item"].AsBonArray()) {
    if (row["level"].AsInt() <= level) open.push_back(row);
  }
  std::string ores;
  for (int number = 1; number <= Rules(call)["mineNumMax"].AsInt() && !open.empty(); ++number) {
    if (rows.empty()) rows = open;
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
  mine.Set("file", "");
  mine.Set("mineTimes", 0);
  mine.Set("mineNum", 0);
}

// A mine that was dug out gets a new map, which counts as the day's first reset.
EVERY_DAY([](Call& call) {
  PrepareMine(call);
  if (!call.me.Contains("myMine")) return;
  BonDocument mine = MineOf(call);
  bool isEmpty = mine.GetInt("mineNum") >= Rules(call)["mineNumMax"].AsInt();
  if (isEmpty) Renew(call, mine);
  mine.Set("resetMapTimes", isEmpty ? 1 : 0);
})

// The ores that a map still holds; of a map that was never sent, all of them.
std::vector<int> OresIn(const String& file, const String& speStuff) {
  std::vector<int> ores;
  if (file.IsEmpty()) {
    for (std::string_view entry : SplitFilled(speStuff.view(), ';')) {
      auto numbers = SplitInts(entry.substr(entry.find(':') + 1), ',');
      if (!numbers.empty()) ores.push_back(numbers[0]);
    }
    return ores;
  }
  try {
    auto bytes = QVBase64::decodeEx(file.view(), true, true);
    auto fields = SplitInts(AsText(bytes), '|');
    size_t cells = fields.empty() ? 0 : size_t(fields[0] * fields[0]);
    size_t count = fields.size() > cells + 1 ? size_t(fields[cells + 1]) : 0;
    for (size_t i = 0; i < count && cells + 2 + i * 4 < fields.size(); ++i)
      ores.push_back(fields[cells + 2 + i * 4]);
  } catch (const CodecError&) {
    throw Refusal(1, "矿区地图无法识别");
  }
  return ores;
}

// Takes the new map, and gives the player what is no longer in it, which the client has counted already.
int DigUp(Call& call, const String& file) {
  BonDocument mine = MineOf(call);
  std::vector<int> before = OresIn(mine.GetString("file"), mine.GetString("speStuff")),
                   after = OresIn(file, ""), dug;
  std::ranges::sort(before);
  std::ranges::sort(after);
  std::ranges::set_difference(before, after, std::back_inserter(dug));
  for (int ore : dug) {
    int count = call.world.Row("Mine.Item", "mineId", ore).GetInt("num");
    GainStuff(call.me, ore, mine.GetBoolean("isDouble") ? 2 * count : count);
  }
  mine.Set("file", file);
  Gain(mine, "mineNum", int(dug.size()));
  call.clientBooks = {"myMine", "myGiftStuff"};
  return int(dug.size());
}

ROUTE([](Call& call, const UL_villagecp_mine_mine& asked) {
  BonDocument mine = MineOf(call);
  int paid = mine.GetInt("mineTimes") - Rules(call)["freeMineTimes"].AsInt();
  const BonValue price = Rules(call)["buyMineTimes"];
  if (paid >= 0) Pay(call, {.diamonds = price["FBPrice"].AsInt() + price["FBPriceSpan"].AsInt() * paid});
  DigUp(call, asked.file);
  Gain(mine, "mineTimes", 1);
})

ROUTE([](Call& call, const UL_villagecp_mine_quickMine& asked) {
  if (call.me.GetInt("level") < MineRules::kQuickIsFreeFrom)
    Pay(call, {.diamonds = Rules(call)["quickMineFB"].AsInt()});
  Gain(MineOf(call), "mineTimes", DigUp(call, asked.file));
})

// The client counts the resets of the day itself.
ROUTE([](Call& call, const UL_villagecp_mine_resetMap&) {
  BonDocument mine = MineOf(call);
  int times = mine.GetInt("resetMapTimes");
  Need(times < VipRow(call).GetInt("resetMineTimes"), "今天的次数已经用完了");
  if (times >= Rules(call)["freeResetMapTimes"].AsInt())
    Pay(call, {.diamonds = Rules(call)["resetMapFBPrice"].AsInt()});
  Renew(call, mine);
  mine.Set("resetMapTimes", times + 1);
  mine.Set("resetMapDateline", Now());
  call.reply.Set("myMine", BonDocument{{"speStuff", mine["speStuff"]}, {"isDouble", mine["isDouble"]}});
})

}  // namespace

void PrepareMine(Call& call) {
  if (LevelOfBuilding(call, Building_矿井) == 0) return;
  BonDocument mine = call.me.EnsureBonDocument("myMine");
  if (mine.Contains("speStuff")) return;
  mine.Set("uId", call.uId());
  mine.Set("resetMapTimes", 0);
  Renew(call, mine);
}

}  // namespace server
