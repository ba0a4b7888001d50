// Gems made from others.
#include <algorithm>

#include "core/text/split.h"
#include "data/seeds/building_type.h"
#include "net/requests/village_g_to_m.h"
#include "server/rewards/rewards.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// The plainest ones that no pet wears.
std::vector<BonDocument> FreeGems(Call& call, int kind, int count) {
  std::vector<BonDocument> found;
  for (const BonElement& element : call.me["myGems"].AsBonDocument()) {
    BonDocument gem = element.value.AsBonDocument();
    if (gem.GetInt("GemId") == kind && gem.GetInt("mypId") == 0) found.push_back(gem);
  }
  // Must come before the resize, which would otherwise fill up a short list with empty documents.
  Need(int(found.size()) >= count, "材料不够");
  // Least experience first, so that the gems with the most put into them are kept. Equal ones stay
  // in the order of the record.
  std::ranges::stable_sort(found, {}, [](const BonDocument& gem) { return gem.GetInt("exp"); });
  found.resize(size_t(count));
  return found;
}

// What had been put into the old gems comes back as crystals.
ROUTE([](Call& call, const UL_villagecp_gemCompose_compose& asked) {
  BonDocument formula = call.world.Row("gemCompose.formulas", "GemId", asked.GemId);
  Need(!formula.IsNone(), "没有这个配方");
  Need(LevelOfBuilding(call, Building_首饰殿) >= formula.GetInt("reqLv"), "首饰殿的等级不够");
  BonArray gone;
  int crystals = 0;
  // Each part is a kind and a count: "1111,3|1121,1" takes three gems of the first kind and one of
  // the second. Used gems are removed at once, so a later part can't count them again.
  for (std::string_view part : SplitFilled(formula.GetString("formula").view(), '|')) {
    auto material = SplitInts(part, ',');
    if (material.size() < 2) continue;
    // FreeGems returns a list of its own, so removing from myGems inside this loop does not
    // disturb it.
    for (const BonDocument& gem : FreeGems(call, material[0], material[1])) {
      crystals += gem.GetInt("exp");
      gone.Add(gem["myGemId"]);
      call.me["myGems"].AsBonDocument().Remove(gem["myGemId"].AsString());
    }
  }
  Grant(call, Concat("gem:", asked.GemId));
  BonDocument hunt = call.me.EnsureBonDocument("myGemFind");
  Gain(hunt, "exp", crystals);
  call.reply.Set("delGems", gone);
  // The client gets both the gain and the new total, so this must follow Gain.
  call.reply.Set("myGemFind", BonDocument{{"expDelta", crystals}, {"exp", hunt["exp"]}});
})

}  // namespace
}  // namespace server
