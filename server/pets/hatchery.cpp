// The hatchery.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/hatchery.h"
#include "net/requests/village_a_to_f.h"
#include "server/draws.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr int kCells = 4;

BonDocument Nest(Call& call) {
  return call.me.EnsureBonDocument("myBreed");
}

// Each place has its own fields: "cell2" is 1 when it is open, "status2" when there is an egg.
std::string Field(const char* name, int cell) {
  Need(cell >= 1 && cell <= kCells, "没有这个蛋位");
  return Concat(name, cell);
}

// --- laying ---

// "10102:60;10105:25": species and how likely each is. Draws one, or 0. `least`: at least this rare, if any
// of them is.
int DrawOffspring(const World& world, const BonDocument& species, int least) {
  std::vector<int> children, weights;
  for (std::string_view entry : SplitFilled(species.GetString("breed", "").view(), ';')) {
    auto pair = SplitInts(entry, ':');
    if (pair.size() < 2) continue;
    children.push_back(pair[0]);
    weights.push_back(pair[1]);
  }
  auto isRare = [&](int child) { return world.Row("pet", "pId", child).GetInt("rare") >= least; };
  if (std::ranges::any_of(children, isRare)) {
    for (size_t i = 0; i < children.size(); ++i) weights[i] *= isRare(children[i]);
  }
  int drawn = Draw(weights);
  return drawn < 0 ? 0 : children[size_t(drawn)];
}

void CheckParent(Call& call, const BonDocument& species) {
  int highest = call.world.Tables()["Breed"]["breedLv"][Nest(call)["bLv"].AsString()].AsInt();
  Need(species.GetInt("rare") <= highest, "繁殖中心的等级还不够");
}

ROUTE([](Call& call, const UL_villagecp_breed_breed& asked) {
  int cell = asked.cellIndex;
  BonDocument nest = Nest(call);
  Need(nest.GetInt(Field("cell", cell)) != 0 && nest.GetInt(Field("status", cell)) == 0, "这个蛋位不能用");
  BonDocument species[2];
  for (int i : {0, 1}) {
    int pId = PetOf(call, i == 0 ? asked.id1 : asked.id2).GetInt("pId");
    species[i] = call.world.Row("pet", "pId", pId);
    CheckParent(call, species[i]);
  }
  const BonDocument& parent = species[Between(0, 1)];
  int least = nest.GetInt("breedTimes") == 0 ? 2 : 0;  // the first egg is a pleasant surprise
  int child = DrawOffspring(call.world, parent, least);
  Need(asked.id1 != asked.id2 && child != 0, "它们不能繁殖");
  nest.Set(Field("status", cell), 1);
  nest.Set(Field("pId", cell), child);
  nest.Set(Field("pIdParent", cell), parent["pId"]);
  nest.Set(Field("cdEndTime", cell), Now() + call.world.Tables()["Breed"]["breedTime"].AsInt());
  nest.Set("breedTimes", nest.GetInt("breedTimes") + 1);
  call.reply.Set("pId", child);
})

// --- hatching ---

// The handbook of the hatchery, {"10101":[10102]}.
void NoteOffspring(BonDocument nest, int parent, int child) {
  String text = nest.GetString("breed", "");
  BonDocument known = text.IsEmpty() ? BonDocument() : BonDocument::FromJsonString(text.str());
  std::string key = Concat(parent);
  if (!known.Contains(key)) known.Set(key, BonArray());
  BonArray children = known[key].AsBonArray();
  for (const BonValue& each : children) {
    if (each.AsInt() == child) return;
  }
  children.Add(child);
  nest.Set("breed", known.ToJsonString());
}

// Some eggs are empty and leave a blessing; with a full one the next egg is never empty.
ROUTE([](Call& call, const UL_villagecp_breed_claim& asked) {
  int cell = asked.cellIndex;
  BonDocument nest = Nest(call), luck = call.me.EnsureBonDocument("myLuck");
  bool isReady = nest.GetInt(Field("status", cell)) != 0 && IsOver(nest.GetInt(Field("cdEndTime", cell)));
  Need(isReady, "还没有孵化");
  int child = nest.GetInt(Field("pId", cell)), parent = nest.GetInt(Field("pIdParent", cell));
  int blessing = luck.GetInt("breed");
  bool isFirst = nest.GetInt("breedTimes") <= 1, isFull = blessing >= HatcheryRules::kFullBlessing;
  nest.Set(Field("status", cell), 0);
  if (isFirst || isFull || Chance(60)) {
    call.reply.Set("newPets", WinPet(call, child));
    if (isFull) luck.Set("breed", 0);
  } else {
    luck.Set("breed", std::min(HatcheryRules::kFullBlessing, blessing + Between(15, 30)));
  }
  NoteOffspring(nest, parent, child);
  call.reply.Set("pIdParent", parent);
})

// --- what costs diamonds ---

// Without a balance the client deducts what it thinks is the price.
void TellBalance(Call& call) {
  call.reply.Set("user", BonDocument{{"FBMoney", call.me["FBMoney"]}});
}

// The wait for the first egg can be ended for free, so that a newcomer sees what comes out.
ROUTE([](Call& call, const UL_villagecp_breed_clearcd& asked) {
  BonDocument nest = Nest(call);
  std::string end = Field("cdEndTime", asked.cellIndex);
  int left = nest.GetInt(end) - Now(), free = call.world.Tables()["freeCDTime"].AsInt();
  bool isShort = IsOver(nest.GetInt(end) - free) || nest.GetInt("breedTimes") <= 1;
  Need(!asked.isFree || isShort, "还要等一等");
  if (!asked.isFree) Pay(call, {.diamonds = HurryPrice(call.world, "breed", left, false)});
  nest.Set(end, 0);
  TellBalance(call);
})

ROUTE([](Call& call, const UL_villagecp_breed_opencell& asked) {
  BonDocument nest = Nest(call);
  std::string wanted = Field("cell", asked.cellIndex);
  Need(nest.GetInt(wanted) == 0, "已经解锁了");
  int open = 0;
  for (int cell = 1; cell <= kCells; ++cell) open += nest.GetInt(Field("cell", cell)) != 0;
  Pay(call, {.diamonds = call.world.Row("Breed.CellFBPrice", "index", open + 1).GetInt("FBMoney")});
  nest.Set(wanted, 1);
  TellBalance(call);
})

}  // namespace
}  // namespace server
