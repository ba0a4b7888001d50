// The smithy makes artifacts.
#include "core/text/split.h"
#include "server/island.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// The id of the building whose level decides what can be forged.
constexpr int kSmithy = 3003;

// Missing materials are paid for in diamonds, when the player wants that.
BonDocument Forge(Call& call) {
  BonValue rules = call.world.Tables()["Artifacts"];
  BonDocument seed;
  for (const BonValue& row : rules["Forge"].AsBonArray()) {
    if (row["id"].AsInt() == call.p.GetInt("artifactsId")) seed = row.AsBonDocument();
  }
  // Without a matching row the seed stays empty and its id reads as 0.
  if (seed.GetInt("id") == 0) throw Refusal(1, "没有这种神器");
  if (LevelOfBuilding(call, kSmithy) < seed.GetInt("bLv")) throw Refusal(1, "铁匠铺的等级不够");
  int gold = 0, missing = 0;
  std::vector<std::pair<int, int>> used;
  for (std::string_view part : game::SplitFilled(seed.GetString("stuff").view(), ';')) {
    auto fields = game::Split(part, '|');
    // The first field is the material and the last its count. Material 0 means gold, so
    // "0|5000;812|3" asks for 5000 gold and 3 of 812.
    int what = game::ParseInt(fields[0]).value_or(0), count = game::ParseInt(fields.back()).value_or(0);
    if (what == 0) {
      gold = count;
      continue;
    }
    // Only what the player has is used, and the rest is counted as missing: with 5 needed and 3
    // held, 3 are used and 2 are to be bought.
    int held = std::min(count, call.me["myGiftStuff"][Concat(what)].AsInt());
    missing += count - held;
    used.emplace_back(what, held);
  }
  if (missing > 0 && call.p.GetInt("useFB") == 0) throw Refusal(1, "材料不够");
  // Missing pieces have one price whatever the material: 2 missing at 10 cost 20 diamonds. Payment
  // precedes the removal, so a refusal there leaves the materials in the bag.
  Pay(call, {.gold = gold, .diamonds = missing * rules["StuffFBPrice"].AsInt()});
  BonDocument bag;
  for (auto [what, count] : used) {
    GainStuff(call.me, what, -count);
    // The reply lists only the materials of this recipe, with the counts left after forging.
    bag.Set(Concat(what), call.me["myGiftStuff"][Concat(what)]);
  }
  BonDocument reply = Grant(call, Concat("arti:", seed.GetInt("id")));
  reply.Set("myGiftStuff", bag);
  reply.Set("user", Purse(call.me));
  return reply;
}

ROUTE_BY_NAME(artifacts_forge, "gs", "villagecp/artifacts2/forge", Forge)

}  // namespace
}  // namespace server
