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

// Makes gems in two ways: Compose uses up unworn gems by formula, and Draw spins a paid wheel
// whose prizes, price and daily limit come from a tier row. Compose pays the exp of the used gems
// into myGemFind, the store of crystals that the gem hunt also fills. Draw works on myGemMachine,
// which PrepareGemMachine creates and renews, so that must have run before a spin.
constexpr int kJewellery = 3012;

BonDocument FormulaOf(Call& call, int gemId) {
  for (const BonValue& row : call.world.Tables()["gemCompose"]["formulas"].AsBonArray()) {
    if (row["GemId"].AsInt() == gemId) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这个配方");
}

// The plainest ones that no pet wears.
std::vector<BonDocument> FreeGems(Call& call, int kind, int count) {
  std::vector<BonDocument> found;
  for (const BonElement& element : call.me["myGems"].AsBonDocument()) {
    BonDocument gem = element.value.AsBonDocument();
    if (gem.GetInt("GemId") == kind && gem.GetInt("mypId") == 0) found.push_back(gem);
  }
  // This has to come before the resize, which would otherwise pad a short list with empty
  // documents.
  if (int(found.size()) < count) throw Refusal(1, "材料不够");
  // Gems with equal exp keep their stored order. With exp 40, 0 and 10 and a count of 2, those
  // with 0 and 10 go.
  std::ranges::stable_sort(found, {}, [](const BonDocument& gem) { return gem.GetInt("exp"); });
  found.resize(size_t(count));
  return found;
}

// What had been put into the old gems comes back as crystals.
BonDocument Compose(Call& call) {
  BonDocument formula = FormulaOf(call, call.p.GetInt("GemId"));
  if (LevelOfBuilding(call, kJewellery) < formula.GetInt("reqLv")) throw Refusal(1, "首饰殿的等级不够");
  // All materials are gathered first, so a missing one is refused before any gem is removed.
  std::vector<BonDocument> used;
  for (std::string_view part : game::SplitFilled(formula.GetString("formula").view(), '|')) {
    auto material = game::SplitInts(part, ',');
    if (material.size() < 2) continue;
    for (const BonDocument& gem : FreeGems(call, material[0], material[1])) used.push_back(gem);
  }
  BonArray gone;
  int crystals = 0;
  for (const BonDocument& gem : used) {
    crystals += gem.GetInt("exp");
    gone.Add(gem["myGemId"]);
    call.me["myGems"].AsBonDocument().Remove(gem["myGemId"].AsString());
  }
  BonDocument reply = Grant(call, Concat("gem:", formula.GetInt("GemId"))), hunt;
  Gain(call.me.EnsureBonDocument("myGemFind"), "exp", crystals);
  hunt.Set("expDelta", crystals);
  hunt.Set("exp", call.me["myGemFind"]["exp"]);
  reply.Set("delGems", gone);
  reply.Set("myGemFind", hunt);
  return reply;
}

// --- the wheel ---

BonDocument TierOf(Call& call, int level) {
  // The last row that fits wins, so the table must rise by Level: with rows for 1, 20 and 40,
  // level 30 gets the row for 20. Below the first row the tier stays empty.
  BonDocument tier;
  for (const BonValue& row : call.world.Tables()["GemMachineSeed"].AsBonArray()) {
    if (row["Level"].AsInt() <= level) tier = row.AsBonDocument();
  }
  return tier;
}

// The client counts the draws too, so the reply says nothing of them.
BonDocument Draw(Call& call) {
  BonDocument machine = call.me["myGemMachine"].AsBonDocument();
  BonDocument tier = TierOf(call, machine.GetInt("createLevel"));
  // With Day 3, a visit begun on Monday afternoon lasts through Thursday, for Thursday's start is
  // still before Thursday afternoon.
  if (machine.GetInt("createDateline") + tier.GetInt("Day") * kDay < call.world.StartOfToday())
    throw Refusal(1, "宝石商人已经离开了");
  if (machine.GetInt("drawTimes") >= tier.GetInt("Times")) throw Refusal(1, "今天的次数用完了");
  std::vector<int> kinds, weights;
  for (std::string_view entry : game::SplitFilled(tier.GetString("Gems").view(), '|')) {
    auto gem = game::SplitInts(entry, ':');
    if (gem.size() < 2) continue;
    kinds.push_back(gem[0]);
    weights.push_back(gem[1]);
  }
  // The qualified name is needed because this function hides the weighted Draw of namespace
  // server.
  int drawn = server::Draw(weights);
  if (drawn < 0) throw Refusal(1, "转盘是空的");
  Pay(call, {.diamonds = tier.GetInt("FBPrice")});
  String known = machine.GetString("gems", ""), kind = Concat(kinds[size_t(drawn)]);
  machine.Set("gems", known.IsEmpty() ? kind : String(Concat(known, ",", kind)));
  machine.Set("drawTimes", machine.GetInt("drawTimes") + 1);
  machine.Set("drawTotalTimes", machine.GetInt("drawTotalTimes") + 1);
  BonDocument reply = Grant(call, Concat("gem:", kind));
  reply.Set("gem", reply["myGems"][0]);
  reply.Set("user", Purse(call.me));
  return reply;
}

ROUTE_BY_NAME(gemCompose, "gs", "villagecp/gemCompose/compose", Compose)
ROUTE_BY_NAME(gem_luckyDraw, "gs", "villagecp/gem/luckyDraw", Draw)

}  // namespace

// The merchant comes once for each tier of levels, when the visit before is over.
void PrepareGemMachine(Call& call) {
  BonDocument machine = call.me.EnsureBonDocument("myGemMachine");
  int level = call.me.GetInt("level"), today = call.world.StartOfToday();
  BonDocument tier = TierOf(call, machine.GetInt("createLevel"));
  bool isOver = machine.GetInt("createDateline") + tier.GetInt("Day") * kDay < today;
  // A first visit has createDateline 0. Later, with tiers at 1, 20 and 40, a finished visit begun
  // at level 25 is not followed by another at 35, but is at 41.
  if (machine.GetInt("createDateline") == 0 ||
      (isOver && TierOf(call, level).GetInt("Level") > tier.GetInt("Level"))) {
    machine.Set("uId", call.uId());
    machine.Set("createDateline", Now());
    machine.Set("createLevel", level);
    machine.Set("gems", "");
  }
  // True once a day, which gives back the daily draws; drawTotalTimes is left alone.
  if (machine.GetInt("resetDateline") < today) {
    machine.Set("drawTimes", 0);
    machine.Set("resetDateline", Now());
  }
}

}  // namespace server
