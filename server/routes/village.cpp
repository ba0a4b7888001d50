// Building, moving, sowing, harvesting.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/draws.h"
#include "server/island.h"

namespace server {
namespace {

using game::Concat;

// The kind is looked up in the building table by bId, not read from the bType stored in the
// building.
int KindOf(Call& call, const BonDocument& building) {
  return BuildingRow(call.world, building.GetInt("bId")).GetInt("bType");
}

// The common reply for a changed building. It also passes on what depends on two special
// buildings, so handlers that change a level should answer through it.
BonDocument Changed(Call& call, const BonDocument& building, int experience = 0) {
  BonDocument reply{{"mybuildings", BonArray{building}}, {"user", Purse(call.me, experience)}};
  constexpr int kHatchery = 3013;  // its level says which pets may breed
  if (building.GetInt("bId") == kHatchery) {
    // The level is stored with the player as well as sent, so both agree after a confirmed
    // upgrade.
    call.me.EnsureBonDocument("myBreed").Set("bLv", building["bLevel"]);
    reply.Set("myBreed", BonDocument{{"bLv", building["bLevel"]}});
  }
  if (building.GetInt("bId") == kMagicSpace) {
    // The record may first be made here, so it is looked up after the call, and sent if there is
    // one.
    PrepareMagicSpace(call);
    if (call.me.Contains("myMagicSpace")) reply.Set("myMagicSpace", call.me["myMagicSpace"]);
  }
  return reply;
}

// --- new ones ---

void TakeFromStore(BonDocument player, int bId) {
  BonArray store = player["mybuildingsStore"].AsBonArray();
  for (int i = 0; i < store.Count(); ++i) {
    // Returns right after the removal: one building is taken though several may be alike, and the
    // indexes behind it have shifted.
    if (store.At(i)["bId"].AsInt() == bId) return store.RemoveAt(i);
  }
  throw Refusal(1, "仓库里没有这座建筑");
}

BonDocument Create(Call& call) {
  int bId = call.p.GetInt("id");
  BonDocument row = BuildingRow(call.world, bId);
  if (call.me.GetInt("level") < row.GetInt("level")) throw Refusal(1, "等级还不够");
  // A building from the store costs nothing, but the level asked for above still applies.
  if (call.p.GetInt("isStore") == 1)
    TakeFromStore(call.me, bId);
  else
    Pay(call, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  int kind = row.GetInt("bType"), id = World::NextId(call.me, "building");
  // Obstacles and decorations are done at once, at level 1 and confirmed. Others begin at level 0
  // and wait for growthCycle seconds and then ConfirmNew.
  bool isReady = kind == kObstacle || kind == kDecoration;
  BonDocument building{{"mybId", id},
                       {"bId", bId},
                       {"bType", kind},
                       {"bLevel", isReady ? 1 : 0},
                       {"coordinate", call.p["coordinate"]},
                       {"isConfirm", isReady ? 1 : 0},
                       {"finishDate", Now() + (isReady ? 0 : row.GetInt("growthCycle"))},
                       {"settlementDate", Now()},
                       {"settlementMoney", 0},
                       {"inputcId", 0}};
  // Settled once with the village as it was, before the new building joins it.
  SettleAll(call);
  call.me.EnsureBonDocument("mybuildings").Set(Concat(id), building);
  SettleAll(call);  // a decoration counts from now on
  // What is ready at once gives its experience now; for the rest ConfirmNew gives it.
  int experience = isReady ? row.GetInt("experience") : 0;
  GainExperience(call, experience);
  // tempbuilding is meant for the reply alone, so it goes on a copy and isn't saved with the
  // building.
  BonDocument sent = CopyOf(building);
  sent.Set("tempbuilding", call.p["tempbuilding"]);
  return Changed(call, sent, experience);
}

BonDocument ConfirmNew(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  if (building.GetInt("finishDate") > Now()) throw Refusal(1, "还没有建好");
  // A repeated confirmation answers with the building as it is and gives no experience a second
  // time.
  if (building.GetInt("isConfirm") == 1) return Changed(call, building);
  int experience = BuildingRow(call.world, building.GetInt("bId")).GetInt("experience");
  building.Set("isConfirm", 1);
  building.Set("bLevel", 1);
  // The date set on placing is replaced, so the time of building is left out.
  building.Set("settlementDate", Now());
  GainExperience(call, experience);
  return Changed(call, building, experience);
}

// --- upgrades ---

BonDocument Upgrade(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  // The step is chosen by the present level; it holds the level needed, the price, the time and
  // the experience of the next one.
  auto step = StepNumbers(BuildingRow(call.world, building.GetInt("bId")), building.GetInt("bLevel"));
  // A list too short to hold the experience means there is no further step, and this is tested
  // before its numbers are read. An unconfirmed building is still at work.
  if (step.size() <= kStepExperience || building.GetInt("isConfirm") != 1) throw Refusal(1, "现在不能升级");
  if (call.me.GetInt("level") < step[kStepLevel]) throw Refusal(1, "等级还不够");
  Pay(call, {.gold = step[kStepGold], .diamonds = step[kStepDiamonds]});
  // A habitat is settled while its state is still the old one, before the upgrade begins.
  if (KindOf(call, building) == kHabitat) Settle(call, building);
  // Being unconfirmed marks the work in progress and blocks a second upgrade. bLevel keeps its old
  // value until ConfirmUpgrade.
  building.Set("isConfirm", 0);
  building.Set("finishDate", Now() + step[kStepSeconds]);
  if (call.p.Contains("coordinate")) building.Set("coordinate", call.p["coordinate"]);
  return Changed(call, building);
}

BonDocument ConfirmUpgrade(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  if (building.GetInt("finishDate") > Now()) throw Refusal(1, "还没有完成");
  // Without this a second confirmation would raise the level again.
  if (building.GetInt("isConfirm") == 1) return Changed(call, building);
  int level = building.GetInt("bLevel");
  // Read with the old level, so it is the same step that Upgrade was paid for; the level goes up
  // after that.
  auto step = StepNumbers(BuildingRow(call.world, building.GetInt("bId")), level);
  int experience = step.size() > kStepExperience ? step[kStepExperience] : 0;
  building.Set("isConfirm", 1);
  building.Set("bLevel", level + 1);
  GainExperience(call, experience);
  return Changed(call, building, experience);
}

// A decoration turns into another one.
BonDocument UpgradeFence(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  // upLevel2 holds the bId of the next decoration. If it is absent or no number, there is nothing
  // to turn into.
  auto next =
      game::ParseInt(BuildingRow(call.world, building.GetInt("bId")).GetString("upLevel2", "").view());
  if (!next) throw Refusal(1, "已经是最好的了");
  // Level, price and experience come from the new decoration's own row, as when it is bought new.
  BonDocument row = BuildingRow(call.world, *next);
  if (call.me.GetInt("level") < row.GetInt("level")) throw Refusal(1, "等级还不够");
  Pay(call, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  // Settled while the old bId still stands, since the new one is to count from now on.
  SettleAll(call);
  building.Set("bId", *next);
  building.Set("coordinate", call.p["coordinate"]);
  GainExperience(call, row.GetInt("experience"));
  return Changed(call, building, row.GetInt("experience"));
}

// --- moving and clearing ---

BonDocument Move(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  // Settled on both sides of the change: time gone by belongs to the old place, what follows to
  // the new one.
  SettleAll(call);
  building.Set("coordinate", call.p["coordinate"]);
  SettleAll(call);
  return Changed(call, building);
}

// "305:11:12,7|306:11:13,7"
BonDocument MoveRow(Call& call) {
  BonArray moved;
  // One settlement before the whole row and one after it are enough, as the pieces move together.
  SettleAll(call);
  for (std::string_view piece : game::SplitFilled(call.p.GetString("fences", "").view(), '|')) {
    auto parts = game::Split(piece, ':');
    // The first part is the building and the third its new coordinate: "305:11:12,7" moves 305 to
    // "12,7". The middle part isn't used, and shorter pieces are passed over.
    if (parts.size() < 3) continue;
    BonDocument building = BuildingOf(call, game::ParseInt(parts[0]).value_or(0));
    building.Set("coordinate", parts[2]);
    moved.Add(building);
  }
  SettleAll(call);
  return BonDocument{{"mybuildings", moved}};
}

BonDocument Dismantle(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  BonDocument row = BuildingRow(call.world, building.GetInt("bId"));
  // Anything but an obstacle goes at once and without a price. An obstacle has to be paid for,
  // takes time and is removed by ConfirmDismantle.
  if (row.GetInt("bType") != kObstacle) {
    SettleAll(call);
    // The key is the mybId written as text, the same one Create stored the building under.
    call.me["mybuildings"].AsBonDocument().Remove(Concat(building.GetInt("mybId")));
    SettleAll(call);
    return BonDocument{{"user", Purse(call.me)}};
  }
  // An obstacle that is being cleared is unconfirmed, so a second request isn't charged again.
  if (building.GetInt("isConfirm") == 0) return Changed(call, building);
  Pay(call, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  // A negative bId marks an obstacle being cleared: 2001 becomes -2001. The absolute value inside
  // keeps a second change from turning it positive.
  building.Set("bId", -std::abs(building.GetInt("bId")));
  building.Set("isConfirm", 0);
  building.Set("finishDate", Now() + row.GetInt("growthCycle"));
  return Changed(call, building);
}

BonDocument ConfirmDismantle(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  // A positive bId means that clearing was never begun.
  if (building.GetInt("bId") > 0 || building.GetInt("finishDate") > Now()) throw Refusal(1, "还没有清理完");
  int experience = BuildingRow(call.world, building.GetInt("bId")).GetInt("experience");
  call.me["mybuildings"].AsBonDocument().Remove(Concat(building.GetInt("mybId")));
  GainExperience(call, experience);
  return BonDocument{{"user", Purse(call.me, experience)}};
}

// --- waiting ---

BonDocument Accelerate(Call& call) {
  BonDocument building = BuildingOf(call, call.p.GetInt("id"));
  bool isCrop = call.p.GetInt("isCrop") == 1;
  // A crop ripens at settlementDate, set by Sow; building work ends at finishDate.
  const char* end = isCrop ? "settlementDate" : "finishDate";
  int left = building.GetInt(end) - Now();
  // When the time is already over nothing is charged or changed.
  if (left <= 0) return Changed(call, building);
  Pay(call, {.diamonds = HurryPrice(call.world, "build", left, !isCrop)});
  // One second in the past passes the time checks of the confirmations and of Harvest.
  building.Set(end, Now() - 1);
  return Changed(call, building);
}

// --- fields and habitats ---

void Sow(Call& call, BonDocument field, const BonDocument& crop) {
  // From here on settlementDate is the moment of ripening, which lies in the future, and an
  // inputcId above 0 means that the field is taken.
  field.Set("inputcId", crop["cId"]);
  field.Set("settlementDate", Now() + crop.GetInt("growthCycle"));
}

BonDocument CropRow(Call& call) {
  BonDocument crop = call.world.Row("crops", "cId", call.p.GetInt("cId"));
  // An unknown crop is refused together with one above the player's level.
  if (crop.IsNone() || call.me.GetInt("level") < crop.GetInt("level")) throw Refusal(1, "这种种子还不能种");
  return crop;
}

BonDocument SowAll(Call& call, const BonArray& fields) {
  BonDocument crop = CropRow(call);
  // Price and experience are for the whole list: three fields at 20 gold make one payment of 60.
  // An empty list comes to 0.
  int count = fields.Count(), experience = count * crop.GetInt("experience");
  Pay(call, {.gold = count * crop.GetInt("price"), .diamonds = count * crop.GetInt("FBPrice")});
  for (const BonValue& field : fields) Sow(call, field.AsBonDocument(), crop);
  GainExperience(call, experience);
  return BonDocument{{"mybuildings", fields}, {"user", Purse(call.me, experience)}};
}

BonDocument Plant(Call& call) {
  BonArray fields;
  for (int id : game::SplitInts(call.p.GetString("mybId", "").view(), ',')) {
    BonDocument field = BuildingOf(call, id);
    // The list is checked to its end before SowAll pays or sows, so one taken field refuses the
    // whole request.
    if (field.GetInt("inputcId") > 0) throw Refusal(1, "这里已经种了东西");
    fields.Add(field);
  }
  return SowAll(call, fields);
}

BonDocument PlantEverywhere(Call& call) {
  BonArray fields;
  for (const BonElement& element : call.me["mybuildings"].AsBonDocument()) {
    BonDocument building = element.value.AsBonDocument();
    // Buildings still at work are left out as well as sown fields. The table is asked for the kind
    // only when both tests have passed.
    bool isEmpty = building.GetInt("isConfirm") == 1 && building.GetInt("inputcId") < 1;
    if (isEmpty && KindOf(call, building) == kField) fields.Add(building);
  }
  return SowAll(call, fields);
}

int Yield(Call& call, const BonDocument& field) {
  BonDocument crop = call.world.Row("crops", "cId", field.GetInt("inputcId"));
  // An unknown crop or an output that is no number yields 0.
  int food = game::ParseInt(crop.GetString("outputGoods", "").view()).value_or(0),
      level = field.GetInt("bLevel");
  // A field at level 1 has had no upgrade and gives the plain output. Above that, the step that
  // led to the present level counts, hence level - 1.
  auto step =
      level > 1 ? StepNumbers(BuildingRow(call.world, field.GetInt("bId")), level - 1) : std::vector<int>();
  // kStepCap is a percentage for fields: 50 food with 120 gives 60. Without such a number the
  // output is unchanged.
  return step.size() > kStepCap ? food * step[kStepCap] / 100 : food;
}

BonDocument Harvest(Call& call) {
  BonArray fields;
  for (int id : game::SplitInts(call.p.GetString("mybIds", "").view(), ',')) {
    BonDocument field = BuildingOf(call, id);
    if (field.GetInt("inputcId") < 1 || field.GetInt("settlementDate") > Now())
      throw Refusal(1, "还没有成熟");
    // Yield finds the crop by inputcId, so it must run before the field is emptied. Emptying it at
    // once also means that an id listed twice is refused the second time.
    Gain(call.me, "goodsNum", Yield(call, field));
    field.Set("inputcId", 0);
    fields.Add(field);
  }
  return BonDocument{{"mybuildings", fields}, {"user", Purse(call.me)}};
}

BonDocument Collect(Call& call) {
  BonArray habitats;
  for (const BonValue& entry : call.p["buildings"].AsBonArray()) {
    BonDocument habitat = BuildingOf(call, entry["mybId"].AsInt());
    // The order matters: settle up to now, pay the sum, then set it to 0 so that it isn't paid
    // again.
    Settle(call, habitat);
    Gain(call.me, "money", habitat.GetInt("settlementMoney"));
    habitat.Set("settlementMoney", 0);
    habitats.Add(habitat);
  }
  return BonDocument{{"mybuildings", habitats}, {"user", Purse(call.me)}};
}

// More room for gold in a habitat of the highest level.
BonDocument Expand(Call& call) {
  BonDocument habitat = BuildingOf(call, call.p.GetInt("mybId")),
              rule = call.world.Tables()["exStone"].AsBonDocument();
  // The first expansion costs one stone, also when exCost isn't there yet, and each one after that
  // costs one more.
  int cost = std::max(1, habitat.GetInt("exCost"));
  bool isFine = call.p.GetInt("useFB") == 1;
  // Stones are checked before the diamonds are charged, so too few stones cost nothing.
  if (call.me.GetInt("exStone") < cost) throw Refusal(1, "扩展石不够");
  if (isFine) Pay(call, {.diamonds = rule.GetInt("FBMoney")});
  Gain(call.me, "exStone", -cost);
  int times = isFine ? Between(2, 5) : Between(1, 3);
  // Settled with the old room first, so the larger one doesn't apply to time gone by.
  Settle(call, habitat);
  // With an outputAdd of 100 and a draw of 3, the room grows by 300; it adds up over the
  // expansions.
  habitat.Set("exOutputMoney", habitat.GetInt("exOutputMoney") + times * rule.GetInt("outputAdd"));
  habitat.Set("exTimes", habitat.GetInt("exTimes") + 1);
  habitat.Set("exCost", cost + 1);
  BonDocument reply = Changed(call, habitat);
  // The client can't know the draw, so it is sent along.
  reply.Set("BJTimes", times);
  return reply;
}

// --- who lives where ---

BonDocument MoveIn(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId")), habitat = BuildingOf(call, call.p.GetInt("mybId"));
  // Settled while the pet is still in its old home, so its time there isn't counted for the new
  // one.
  SettleAll(call);
  pet.Set("mybId", habitat["mybId"]);
  pet.Set("pStatusHabitat", 1);
  return BonDocument{{"mypets", BonArray{pet}}, {"mybuildings", BonArray{habitat}}};
}

BonDocument MoveOut(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  SettleAll(call);
  // A mybId of 0 means that the pet lives in no habitat. The settlement before it still counts the
  // pet where it was.
  pet.Set("mybId", 0);
  pet.Set("pStatusHabitat", 0);
  return BonDocument{{"mypets", BonArray{pet}}};
}

// --- research ---

BonDocument Research(Call& call) {
  int id = call.p.GetInt("id");
  BonDocument row = call.world.Row("Tech", "techId", id);
  if (row.IsNone()) throw Refusal(1, "没有这种奇术");
  BonDocument mine = call.me.EnsureBonDocument("myTech").EnsureBonDocument(Concat(id));
  // An art not yet studied has no techLevel, which is read as level 0.
  int level = mine.GetInt("techLevel");
  // An art can't rise above the player's level: at level 12 it goes up to 12 and no further. The
  // row's own level must be reached too.
  if (level >= call.me.GetInt("level") || call.me.GetInt("level") < row.GetInt("level"))
    throw Refusal(1, "等级还不够");
  // With A 100, B 30 and C 4, going up from level 4 costs 100 + 16 * 30 / 4 = 220 crystals. The
  // maximum keeps a C of 0 from being divided by.
  Pay(call, {.crystals = row.GetInt("A") + level * level * row.GetInt("B") / std::max(1, row.GetInt("C"))});
  mine.Set("techId", id);
  mine.Set("techLevel", level + 1);
  return BonDocument{{"techId", id}, {"techLevel", level + 1}, {"user", Purse(call.me)}};
}

// Upgrading and its confirmation each answer under two names that share one handler, so a change
// there reaches both.
ROUTE_BY_NAME(uptech, "gs", "villagecp/tech/uptech", Research)
ROUTE_BY_NAME(create, "gs", "manorcp/layout/create", Create)
ROUTE_BY_NAME(createconfirm, "gs", "manorcp/layout/createconfirm", ConfirmNew)
ROUTE_BY_NAME(uplevel, "gs", "manorcp/layout/uplevel", Upgrade)
ROUTE_BY_NAME(upLv, "gs", "manorcp/layout/upLv", Upgrade)
ROUTE_BY_NAME(uplevelconfirm, "gs", "manorcp/layout/uplevelconfirm", ConfirmUpgrade)
ROUTE_BY_NAME(upLvConfirm, "gs", "manorcp/layout/upLvConfirm", ConfirmUpgrade)
ROUTE_BY_NAME(uplevelFence, "gs", "manorcp/layout/uplevelFence", UpgradeFence)
ROUTE_BY_NAME(move, "gs", "manorcp/layout/move", Move)
ROUTE_BY_NAME(moveRow, "gs", "manorcp/layout/moveRow", MoveRow)
ROUTE_BY_NAME(dismantle, "gs", "manorcp/layout/dismantle", Dismantle)
ROUTE_BY_NAME(dismantleconfirm, "gs", "manorcp/layout/dismantleconfirm", ConfirmDismantle)
ROUTE_BY_NAME(acceleration, "gs", "manorcp/layout/acceleration", Accelerate)
ROUTE_BY_NAME(plant, "gs", "villagecp/building/plant", Plant)
ROUTE_BY_NAME(fastPlant, "gs", "villagecp/building/fastPlant", PlantEverywhere)
ROUTE_BY_NAME(maturing, "gs", "villagecp/building/maturing", Harvest)
ROUTE_BY_NAME(collectmoney, "gs", "villagecp/building/collectmoney", Collect)
ROUTE_BY_NAME(expand, "gs", "villagecp/building/expand", Expand)
ROUTE_BY_NAME(movetobuild, "gs", "manorcp/pet2/movetobuild", MoveIn)
ROUTE_BY_NAME(movefrombuild, "gs", "manorcp/pet2/movefrombuild", MoveOut)

}  // namespace
}  // namespace server
