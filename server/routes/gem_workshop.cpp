// Gems made from others, and the gem merchant's wheel.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

constexpr int kJewellery = 3012;

BonDocument FormulaOf(Request& ask, int gemId) {
  for (const BonValue& row : ask.world.Tables()["gemCompose"]["formulas"].AsBonArray()) {
    if (row["GemId"].AsInt() == gemId) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这个配方");
}

// The plainest ones that no pet wears.
std::vector<BonDocument> FreeGems(Request& ask, int kind, int count) {
  std::vector<BonDocument> found;
  for (const BonElement& element : ask.player["myGems"].AsBonDocument()) {
    BonDocument gem = element.value.AsBonDocument();
    if (gem.GetInt("GemId") == kind && gem.GetInt("mypId") == 0) found.push_back(gem);
  }
  if (int(found.size()) < count) throw Refusal(1, "材料不够");
  std::ranges::stable_sort(found, {}, [](const BonDocument& gem) { return gem.GetInt("exp"); });
  found.resize(size_t(count));
  return found;
}

// What had been put into the old gems comes back as crystals.
BonDocument Compose(Request& ask) {
  BonDocument formula = FormulaOf(ask, ask.p.GetInt("GemId"));
  if (LevelOfBuilding(ask, kJewellery) < formula.GetInt("reqLv")) throw Refusal(1, "首饰殿的等级不够");
  std::vector<BonDocument> used;
  for (std::string_view part : game::SplitFilled(formula.GetString("formula").view(), '|')) {
    auto material = game::SplitInts(part, ',');
    if (material.size() < 2) continue;
    for (const BonDocument& gem : FreeGems(ask, material[0], material[1])) used.push_back(gem);
  }
  BonArray gone;
  int crystals = 0;
  for (const BonDocument& gem : used) {
    crystals += gem.GetInt("exp");
    gone.Add(gem["myGemId"]);
    ask.player["myGems"].AsBonDocument().Remove(gem["myGemId"].AsString());
  }
  BonDocument reply = Grant(ask, Concat("gem:", formula.GetInt("GemId"))), hunt;
  Gain(ask.player.EnsureBonDocument("myGemFind"), "exp", crystals);
  hunt.Set("expDelta", crystals);
  hunt.Set("exp", ask.player["myGemFind"]["exp"]);
  reply.Set("delGems", gone);
  reply.Set("myGemFind", hunt);
  return reply;
}

// --- the wheel ---

BonDocument TierOf(Request& ask, int level) {
  BonDocument tier;
  for (const BonValue& row : ask.world.Tables()["GemMachineSeed"].AsBonArray()) {
    if (row["Level"].AsInt() <= level) tier = row.AsBonDocument();
  }
  return tier;
}

// The client counts the draws too, so the reply says nothing of them.
BonDocument Draw(Request& ask) {
  constexpr int kDay = 86400;
  BonDocument machine = ask.player["myGemMachine"].AsBonDocument();
  BonDocument tier = TierOf(ask, machine.GetInt("createLevel"));
  if (machine.GetInt("createDateline") + tier.GetInt("Day") * kDay < ask.world.StartOfToday())
    throw Refusal(1, "宝石商人已经离开了");
  if (machine.GetInt("drawTimes") >= tier.GetInt("Times")) throw Refusal(1, "今天的次数用完了");
  std::vector<int> kinds, weights;
  for (std::string_view entry : game::SplitFilled(tier.GetString("Gems").view(), '|')) {
    auto gem = game::SplitInts(entry, ':');
    if (gem.size() < 2) continue;
    kinds.push_back(gem[0]);
    weights.push_back(gem[1]);
  }
  int drawn = server::Draw(weights);
  if (drawn < 0) throw Refusal(1, "转盘是空的");
  Pay(ask, {.diamonds = tier.GetInt("FBPrice")});
  String known = machine.GetString("gems", ""), kind = Concat(kinds[size_t(drawn)]);
  machine.Set("gems", known.IsEmpty() ? kind : String(Concat(known, ",", kind)));
  machine.Set("drawTimes", machine.GetInt("drawTimes") + 1);
  machine.Set("drawTotalTimes", machine.GetInt("drawTotalTimes") + 1);
  BonDocument reply = Grant(ask, Concat("gem:", kind));
  reply.Set("gem", reply["myGems"][0]);
  reply.Set("user", Purse(ask.player));
  return reply;
}

ROUTE(gemCompose, "gs", "villagecp/gemCompose/compose", Compose)
ROUTE(gem_luckyDraw, "gs", "villagecp/gem/luckyDraw", Draw)

}  // namespace

// The merchant comes once for each tier of levels, when the visit before is over.
void PrepareGemMachine(Request& ask) {
  constexpr int kDay = 86400;
  BonDocument machine = ask.player.EnsureBonDocument("myGemMachine");
  int level = ask.player.GetInt("level"), today = ask.world.StartOfToday();
  BonDocument tier = TierOf(ask, machine.GetInt("createLevel"));
  bool isOver = machine.GetInt("createDateline") + tier.GetInt("Day") * kDay < today;
  if (machine.GetInt("createDateline") == 0 ||
      (isOver && TierOf(ask, level).GetInt("Level") > tier.GetInt("Level"))) {
    machine.Set("uId", ask.uId());
    machine.Set("createDateline", Now());
    machine.Set("createLevel", level);
    machine.Set("gems", "");
  }
  if (machine.GetInt("resetDateline") < today) {
    machine.Set("drawTimes", 0);
    machine.Set("resetDateline", Now());
  }
}

}  // namespace server
