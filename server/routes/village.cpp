// Building, moving, sowing, harvesting.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/island.h"

namespace server {
namespace {

using game::Concat;

int KindOf(Request& ask, const BonDocument& building) {
  return BuildingRow(ask.world, building.GetInt("bId")).GetInt("bType");
}

BonDocument Changed(Request& ask, const BonDocument& building, int experience = 0) {
  BonDocument reply{{"mybuildings", BonArray{building}}, {"user", Purse(ask.player, experience)}};
  constexpr int kHatchery = 3013;  // its level says which pets may breed
  if (building.GetInt("bId") == kHatchery) {
    ask.player.EnsureBonDocument("myBreed").Set("bLv", building["bLevel"]);
    reply.Set("myBreed", BonDocument{{"bLv", building["bLevel"]}});
  }
  if (building.GetInt("bId") == kMagicSpace) {
    PrepareMagicSpace(ask);
    if (ask.player.Contains("myMagicSpace")) reply.Set("myMagicSpace", ask.player["myMagicSpace"]);
  }
  return reply;
}

// --- new ones ---

void TakeFromStore(BonDocument player, int bId) {
  BonArray store = player["mybuildingsStore"].AsBonArray();
  for (int i = 0; i < store.Count(); ++i) {
    if (store.At(i)["bId"].AsInt() == bId) return store.RemoveAt(i);
  }
  throw Refusal(1, "仓库里没有这座建筑");
}

BonDocument Create(Request& ask) {
  int bId = ask.p.GetInt("id");
  BonDocument row = BuildingRow(ask.world, bId);
  if (ask.player.GetInt("level") < row.GetInt("level")) throw Refusal(1, "等级还不够");
  if (ask.p.GetInt("isStore") == 1)
    TakeFromStore(ask.player, bId);
  else
    Pay(ask, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  int kind = row.GetInt("bType"), id = World::NextId(ask.player, "building");
  bool isReady = kind == kObstacle || kind == kDecoration;
  BonDocument building{{"mybId", id},
                       {"bId", bId},
                       {"bType", kind},
                       {"bLevel", isReady ? 1 : 0},
                       {"coordinate", ask.p["coordinate"]},
                       {"isConfirm", isReady ? 1 : 0},
                       {"finishDate", Now() + (isReady ? 0 : row.GetInt("growthCycle"))},
                       {"settlementDate", Now()},
                       {"settlementMoney", 0},
                       {"inputcId", 0}};
  SettleAll(ask);
  ask.player.EnsureBonDocument("mybuildings").Set(Concat(id), building);
  SettleAll(ask);  // a decoration counts from now on
  int experience = isReady ? row.GetInt("experience") : 0;
  GainExperience(ask, experience);
  BonDocument sent = CopyOf(building);
  sent.Set("tempbuilding", ask.p["tempbuilding"]);
  return Changed(ask, sent, experience);
}

BonDocument ConfirmNew(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  if (building.GetInt("finishDate") > Now()) throw Refusal(1, "还没有建好");
  if (building.GetInt("isConfirm") == 1) return Changed(ask, building);
  int experience = BuildingRow(ask.world, building.GetInt("bId")).GetInt("experience");
  building.Set("isConfirm", 1);
  building.Set("bLevel", 1);
  building.Set("settlementDate", Now());
  GainExperience(ask, experience);
  return Changed(ask, building, experience);
}

// --- upgrades ---

BonDocument Upgrade(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  auto step = StepNumbers(BuildingRow(ask.world, building.GetInt("bId")), building.GetInt("bLevel"));
  if (step.size() <= kStepExperience || building.GetInt("isConfirm") != 1) throw Refusal(1, "现在不能升级");
  if (ask.player.GetInt("level") < step[kStepLevel]) throw Refusal(1, "等级还不够");
  Pay(ask, {.gold = step[kStepGold], .diamonds = step[kStepDiamonds]});
  if (KindOf(ask, building) == kHabitat) Settle(ask, building);
  building.Set("isConfirm", 0);
  building.Set("finishDate", Now() + step[kStepSeconds]);
  if (ask.p.Contains("coordinate")) building.Set("coordinate", ask.p["coordinate"]);
  return Changed(ask, building);
}

BonDocument ConfirmUpgrade(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  if (building.GetInt("finishDate") > Now()) throw Refusal(1, "还没有完成");
  if (building.GetInt("isConfirm") == 1) return Changed(ask, building);
  int level = building.GetInt("bLevel");
  auto step = StepNumbers(BuildingRow(ask.world, building.GetInt("bId")), level);
  int experience = step.size() > kStepExperience ? step[kStepExperience] : 0;
  building.Set("isConfirm", 1);
  building.Set("bLevel", level + 1);
  GainExperience(ask, experience);
  return Changed(ask, building, experience);
}

// A decoration turns into another one.
BonDocument UpgradeFence(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  auto next = game::ParseInt(BuildingRow(ask.world, building.GetInt("bId")).GetString("upLevel2", "").view());
  if (!next) throw Refusal(1, "已经是最好的了");
  BonDocument row = BuildingRow(ask.world, *next);
  if (ask.player.GetInt("level") < row.GetInt("level")) throw Refusal(1, "等级还不够");
  Pay(ask, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  SettleAll(ask);
  building.Set("bId", *next);
  building.Set("coordinate", ask.p["coordinate"]);
  GainExperience(ask, row.GetInt("experience"));
  return Changed(ask, building, row.GetInt("experience"));
}

// --- moving and clearing ---

BonDocument Move(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  SettleAll(ask);
  building.Set("coordinate", ask.p["coordinate"]);
  SettleAll(ask);
  return Changed(ask, building);
}

// "305:11:12,7|306:11:13,7"
BonDocument MoveRow(Request& ask) {
  BonArray moved;
  SettleAll(ask);
  for (std::string_view piece : game::SplitFilled(ask.p.GetString("fences", "").view(), '|')) {
    auto parts = game::Split(piece, ':');
    if (parts.size() < 3) continue;
    BonDocument building = BuildingOf(ask, game::ParseInt(parts[0]).value_or(0));
    building.Set("coordinate", parts[2]);
    moved.Add(building);
  }
  SettleAll(ask);
  return BonDocument{{"mybuildings", moved}};
}

BonDocument Dismantle(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  BonDocument row = BuildingRow(ask.world, building.GetInt("bId"));
  if (row.GetInt("bType") != kObstacle) {
    SettleAll(ask);
    ask.player["mybuildings"].AsBonDocument().Remove(Concat(building.GetInt("mybId")));
    SettleAll(ask);
    return BonDocument{{"user", Purse(ask.player)}};
  }
  if (building.GetInt("isConfirm") == 0) return Changed(ask, building);
  Pay(ask, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  building.Set("bId", -std::abs(building.GetInt("bId")));
  building.Set("isConfirm", 0);
  building.Set("finishDate", Now() + row.GetInt("growthCycle"));
  return Changed(ask, building);
}

BonDocument ConfirmDismantle(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  if (building.GetInt("bId") > 0 || building.GetInt("finishDate") > Now()) throw Refusal(1, "还没有清理完");
  int experience = BuildingRow(ask.world, building.GetInt("bId")).GetInt("experience");
  ask.player["mybuildings"].AsBonDocument().Remove(Concat(building.GetInt("mybId")));
  GainExperience(ask, experience);
  return BonDocument{{"user", Purse(ask.player, experience)}};
}

// --- waiting ---

BonDocument Accelerate(Request& ask) {
  BonDocument building = BuildingOf(ask, ask.p.GetInt("id"));
  bool isCrop = ask.p.GetInt("isCrop") == 1;
  const char* end = isCrop ? "settlementDate" : "finishDate";
  int left = building.GetInt(end) - Now();
  if (left <= 0) return Changed(ask, building);
  Pay(ask, {.diamonds = HurryPrice(ask.world, "build", left, !isCrop)});
  building.Set(end, Now() - 1);
  return Changed(ask, building);
}

// --- fields and habitats ---

void Sow(Request& ask, BonDocument field, const BonDocument& crop) {
  field.Set("inputcId", crop["cId"]);
  field.Set("settlementDate", Now() + crop.GetInt("growthCycle"));
}

BonDocument CropRow(Request& ask) {
  BonDocument crop = ask.world.Row("crops", "cId", ask.p.GetInt("cId"));
  if (crop.IsNone() || ask.player.GetInt("level") < crop.GetInt("level"))
    throw Refusal(1, "这种种子还不能种");
  return crop;
}

BonDocument SowAll(Request& ask, const BonArray& fields) {
  BonDocument crop = CropRow(ask);
  int count = fields.Count(), experience = count * crop.GetInt("experience");
  Pay(ask, {.gold = count * crop.GetInt("price"), .diamonds = count * crop.GetInt("FBPrice")});
  for (const BonValue& field : fields) Sow(ask, field.AsBonDocument(), crop);
  GainExperience(ask, experience);
  return BonDocument{{"mybuildings", fields}, {"user", Purse(ask.player, experience)}};
}

BonDocument Plant(Request& ask) {
  BonArray fields;
  for (int id : game::SplitInts(ask.p.GetString("mybId", "").view(), ',')) {
    BonDocument field = BuildingOf(ask, id);
    if (field.GetInt("inputcId") > 0) throw Refusal(1, "这里已经种了东西");
    fields.Add(field);
  }
  return SowAll(ask, fields);
}

BonDocument PlantEverywhere(Request& ask) {
  BonArray fields;
  for (const BonElement& element : ask.player["mybuildings"].AsBonDocument()) {
    BonDocument building = element.value.AsBonDocument();
    bool isEmpty = building.GetInt("isConfirm") == 1 && building.GetInt("inputcId") < 1;
    if (isEmpty && KindOf(ask, building) == kField) fields.Add(building);
  }
  return SowAll(ask, fields);
}

int Yield(Request& ask, const BonDocument& field) {
  BonDocument crop = ask.world.Row("crops", "cId", field.GetInt("inputcId"));
  int food = game::ParseInt(crop.GetString("outputGoods", "").view()).value_or(0),
      level = field.GetInt("bLevel");
  auto step =
      level > 1 ? StepNumbers(BuildingRow(ask.world, field.GetInt("bId")), level - 1) : std::vector<int>();
  return step.size() > kStepCap ? food * step[kStepCap] / 100 : food;
}

BonDocument Harvest(Request& ask) {
  BonArray fields;
  for (int id : game::SplitInts(ask.p.GetString("mybIds", "").view(), ',')) {
    BonDocument field = BuildingOf(ask, id);
    if (field.GetInt("inputcId") < 1 || field.GetInt("settlementDate") > Now())
      throw Refusal(1, "还没有成熟");
    Gain(ask.player, "goodsNum", Yield(ask, field));
    field.Set("inputcId", 0);
    fields.Add(field);
  }
  return BonDocument{{"mybuildings", fields}, {"user", Purse(ask.player)}};
}

BonDocument Collect(Request& ask) {
  BonArray habitats;
  for (const BonValue& entry : ask.p["buildings"].AsBonArray()) {
    BonDocument habitat = BuildingOf(ask, entry["mybId"].AsInt());
    Settle(ask, habitat);
    Gain(ask.player, "money", habitat.GetInt("settlementMoney"));
    habitat.Set("settlementMoney", 0);
    habitats.Add(habitat);
  }
  return BonDocument{{"mybuildings", habitats}, {"user", Purse(ask.player)}};
}

// More room for gold in a habitat of the highest level.
BonDocument Expand(Request& ask) {
  BonDocument habitat = BuildingOf(ask, ask.p.GetInt("mybId")),
              rule = ask.world.Tables()["exStone"].AsBonDocument();
  int cost = std::max(1, habitat.GetInt("exCost"));
  bool isFine = ask.p.GetInt("useFB") == 1;
  if (ask.player.GetInt("exStone") < cost) throw Refusal(1, "扩展石不够");
  if (isFine) Pay(ask, {.diamonds = rule.GetInt("FBMoney")});
  Gain(ask.player, "exStone", -cost);
  int times = isFine ? 2 + std::rand() % 4 : 1 + std::rand() % 3;
  Settle(ask, habitat);
  habitat.Set("exOutputMoney", habitat.GetInt("exOutputMoney") + times * rule.GetInt("outputAdd"));
  habitat.Set("exTimes", habitat.GetInt("exTimes") + 1);
  habitat.Set("exCost", cost + 1);
  BonDocument reply = Changed(ask, habitat);
  reply.Set("BJTimes", times);
  return reply;
}

// --- who lives where ---

BonDocument MoveIn(Request& ask) {
  BonDocument pet = PetOf(ask, ask.p.GetInt("mypId")), habitat = BuildingOf(ask, ask.p.GetInt("mybId"));
  SettleAll(ask);
  pet.Set("mybId", habitat["mybId"]);
  pet.Set("pStatusHabitat", 1);
  return BonDocument{{"mypets", BonArray{pet}}, {"mybuildings", BonArray{habitat}}};
}

BonDocument MoveOut(Request& ask) {
  BonDocument pet = PetOf(ask, ask.p.GetInt("mypId"));
  SettleAll(ask);
  pet.Set("mybId", 0);
  pet.Set("pStatusHabitat", 0);
  return BonDocument{{"mypets", BonArray{pet}}};
}

// --- research ---

BonDocument Research(Request& ask) {
  int id = ask.p.GetInt("id");
  BonDocument row = ask.world.Row("Tech", "techId", id);
  if (row.IsNone()) throw Refusal(1, "没有这种奇术");
  BonDocument mine = ask.player.EnsureBonDocument("myTech").EnsureBonDocument(Concat(id));
  int level = mine.GetInt("techLevel");
  if (level >= ask.player.GetInt("level") || ask.player.GetInt("level") < row.GetInt("level"))
    throw Refusal(1, "等级还不够");
  Pay(ask, {.crystals = row.GetInt("A") + level * level * row.GetInt("B") / std::max(1, row.GetInt("C"))});
  mine.Set("techId", id);
  mine.Set("techLevel", level + 1);
  return BonDocument{{"techId", id}, {"techLevel", level + 1}, {"user", Purse(ask.player)}};
}

ROUTE(uptech, "gs", "villagecp/tech/uptech", Research)
ROUTE(create, "gs", "manorcp/layout/create", Create)
ROUTE(createconfirm, "gs", "manorcp/layout/createconfirm", ConfirmNew)
ROUTE(uplevel, "gs", "manorcp/layout/uplevel", Upgrade)
ROUTE(upLv, "gs", "manorcp/layout/upLv", Upgrade)
ROUTE(uplevelconfirm, "gs", "manorcp/layout/uplevelconfirm", ConfirmUpgrade)
ROUTE(upLvConfirm, "gs", "manorcp/layout/upLvConfirm", ConfirmUpgrade)
ROUTE(uplevelFence, "gs", "manorcp/layout/uplevelFence", UpgradeFence)
ROUTE(move, "gs", "manorcp/layout/move", Move)
ROUTE(moveRow, "gs", "manorcp/layout/moveRow", MoveRow)
ROUTE(dismantle, "gs", "manorcp/layout/dismantle", Dismantle)
ROUTE(dismantleconfirm, "gs", "manorcp/layout/dismantleconfirm", ConfirmDismantle)
ROUTE(acceleration, "gs", "manorcp/layout/acceleration", Accelerate)
ROUTE(plant, "gs", "villagecp/building/plant", Plant)
ROUTE(fastPlant, "gs", "villagecp/building/fastPlant", PlantEverywhere)
ROUTE(maturing, "gs", "villagecp/building/maturing", Harvest)
ROUTE(collectmoney, "gs", "villagecp/building/collectmoney", Collect)
ROUTE(expand, "gs", "villagecp/building/expand", Expand)
ROUTE(movetobuild, "gs", "manorcp/pet2/movetobuild", MoveIn)
ROUTE(movefrombuild, "gs", "manorcp/pet2/movefrombuild", MoveOut)

}  // namespace
}  // namespace server
