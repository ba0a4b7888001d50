// The magic space: pets take in experience, each place rests after that, and the magic changes.
#include "server/activities.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/pets.h"

namespace server {
namespace {

using game::Concat;

// Lets a pet absorb experience at one of nine places, which must then rest, and sells more places,
// shorter waits and better magic for diamonds. The state lives in the player's myMagicSpace:
// "cell" plus a number says whether a place is open, "cdEndTime" plus a number when its rest ends,
// and NPCId which magic is active. PrepareMagicSpace creates and refreshes that document; the
// routes refuse to work until it exists.
constexpr int kCells = 9;

BonValue Rules(Call& call) {
  return call.world.Tables()["MagicSpace"];
}

BonDocument SpaceOf(Call& call) {
  BonDocument space = call.me["myMagicSpace"].AsBonDocument();
  if (space.IsNone()) throw Refusal(1, "还没有魔力空间");
  return space;
}

// One of the qualities above this one.
int DrawQuality(Call& call, int above) {
  // Filled side by side, so that an index drawn from weights fits ids.
  std::vector<int> ids, weights;
  for (const BonValue& row : Rules(call)["NPC"].AsBonArray()) {
    if (row["Id"].AsInt() <= above) continue;
    ids.push_back(row["Id"].AsInt());
    weights.push_back(row["probability"].AsInt());
  }
  int drawn = Draw(weights);
  // A negative draw hands back `above` itself, by which BetterMagic tells that nothing better was
  // found.
  return drawn < 0 ? above : ids[size_t(drawn)];
}

int CellOf(Call& call, const BonDocument& space) {
  int cell = call.p.GetInt("cellIndex");
  if (cell < 1 || cell > kCells || space.GetInt(Concat("cell", cell)) == 0)
    throw Refusal(1, "法阵还没有解锁");
  return cell;
}

int64_t ExperienceNow(Call& call, const BonDocument& space) {
  // NPCId picks the column, counted from here: 168 reads exp3, as 168 - 166 + 1 = 3. The row is
  // that of the level in bLv; without such a row the gain is 0.
  constexpr int kLowest = 166;
  for (const BonValue& row : Rules(call)["Items"].AsBonArray()) {
    if (row["level"].AsInt() == space.GetInt("bLv"))
      return row[Concat("exp", space.GetInt("NPCId") - kLowest + 1)].AsLong();
  }
  return 0;
}

BonDocument Absorb(Call& call) {
  BonDocument space = SpaceOf(call), pet = PetOf(call, call.p.GetInt("mypId"));
  std::string wait = Concat("cdEndTime", CellOf(call, space));
  if (space.GetInt(wait) > Now()) throw Refusal(1, "法阵还在恢复");
  int level = pet.GetInt("pLevel");
  if (PetExperience(call.world, level) == 0) throw Refusal(1, "已经达到最高等级");
  int64_t held = pet.GetInt("pLevelExp") + ExperienceNow(call, space);
  // Climbs level by level: 250 held against needs of 100 and 120 leaves 30, two levels higher. A
  // need of 0 marks the highest level and ends the climb.
  for (int need; (need = PetExperience(call.world, level)) > 0 && held >= need; ++level) held -= need;
  CheckPetLevel(call, pet, level);
  // Called while the pet still has its old pLevel.
  SettleHome(call, pet);
  pet.Set("pLevel", level);
  pet.Set("pLevelExp", int(held));
  space.Set(wait, Now() + Rules(call)["CDTime"].AsInt());
  // Drawn anew only after ExperienceNow has used the old magic.
  space.Set("NPCId", DrawQuality(call, 0));
  BonDocument reply = Raised(call, pet);
  reply.Set("myMagicSpace", space);
  return reply;
}

BonDocument Changed(Call& call, const BonDocument& space) {
  return BonDocument{{"myMagicSpace", space}, {"user", Purse(call.me)}};
}

BonDocument OpenCell(Call& call) {
  BonDocument space = SpaceOf(call);
  int open = 0, next = 0;
  // Counting down leaves the lowest closed place in `next`. With 1 to 3 open that is 4, and the
  // price is entry 3, counted from zero.
  for (int cell = kCells; cell > 0; --cell) space.GetInt(Concat("cell", cell)) == 1 ? ++open : next = cell;
  if (next == 0) throw Refusal(1, "法阵已经全部解锁");
  Pay(call, {.diamonds = Rules(call)["CellFBPrice"][open]["FBMoney"].AsInt()});
  space.Set(Concat("cell", next), 1);
  return Changed(call, space);
}

BonDocument EndWait(Call& call) {
  BonDocument space = SpaceOf(call);
  std::string wait = Concat("cdEndTime", CellOf(call, space));
  int price = HurryPrice(call.world, "magicspace", space.GetInt(wait) - Now());
  // isFree does not lower the price: it makes the call refuse where payment would be due.
  if (price > 0 && call.p["isFree"].AsBoolean()) throw Refusal(1, "还要等一等");
  Pay(call, {.diamonds = price});
  space.Set(wait, 0);
  return Changed(call, space);
}

BonDocument BetterMagic(Call& call) {
  BonDocument space = SpaceOf(call);
  int now = space.GetInt("NPCId"), better = DrawQuality(call, now), times = space.GetInt("refNPCTimes");
  if (better == now) throw Refusal(1, "魔力已经是最好的了");
  BonValue rule = Rules(call)["RefreshNPC"];
  // Rises with the changes already bought, up to a cap: 10 + 6 * 5 = 40 becomes 30 if FBPriceMax
  // is 30.
  int price = rule["FBPrice"].AsInt() + times * rule["FBPriceSpan"].AsInt();
  Pay(call, {.diamonds = std::min(price, rule["FBPriceMax"].AsInt())});
  space.Set("NPCId", better);
  space.Set("refNPCTimes", times + 1);
  return Changed(call, space);
}

ROUTE_BY_NAME(magic_addExp, "gs", "villagecp/magicspace2/addExpByMagic", Absorb)
ROUTE_BY_NAME(magic_buycell, "gs", "villagecp/magicspace2/buycell", OpenCell)
ROUTE_BY_NAME(magic_clearcd, "gs", "villagecp/magicspace2/clearcd", EndWait)
ROUTE_BY_NAME(magic_refresh, "gs", "villagecp/magicspace2/refreshNPC", BetterMagic)

}  // namespace

void PrepareMagicSpace(Call& call) {
  int level = LevelOfBuilding(call, kMagicSpace);
  if (level == 0) return;
  BonDocument space = call.me.EnsureBonDocument("myMagicSpace");
  if (!space.Contains("NPCId")) {
    space.Set("uId", call.uId());
    space.Set("cell1", 1);
    space.Set("NPCId", DrawQuality(call, 0));
  }
  // ExperienceNow finds its row by this, so it has to follow the building's level.
  space.Set("bLv", level);
  // Must be compared before lastDateline is overwritten, or a new day would go unnoticed and the
  // price of better magic would keep rising.
  if (space.GetInt("lastDateline") < call.world.StartOfToday()) space.Set("refNPCTimes", 0);
  space.Set("lastDateline", Now());
}

}  // namespace server
