// The treasure boards. The client walks and says where it stops; the server says what a stop brings.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/rewards/rewards.h"
#include "server/treasure/stage.h"
#include "treasure/model/kinds.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument Treasure(Call& call) {
  return call.me.EnsureBonDocument("myTreasure");
}

EVERY_DAY([](Call& call) {
  BonDocument record = Treasure(call);
  record.Set("uId", call.uId());
  record.Set("enterTimes", 0);
  record.Set("speReward", "");  // the last chests opened today
  if (!record.Contains("sweepMapId")) record.Set("sweepMapId", BonArray());
})

ROUTE([](Call& call, const UL_villagecp_treasure2_getInfo&) {
  call.reply.Set("myTreasure", Treasure(call));  // whole, since the client books most of it by itself
})

// --- ways in and out ---

int RestingTime(Call& call) {
  return Treasure(call).GetInt("enterDateline") + call.world.Tables()["Treasure"]["treasureCycle"].AsInt() -
         Now();
}

void Enter(Call& call) {
  BonDocument record = Treasure(call);
  int most = call.world.Tables()["Treasure"]["treasureTimes"].AsInt();
  Need(record.GetInt("enterTimes") < most, "今天的寻宝次数用完了");
  Need(RestingTime(call) <= 0, "还没到时间");
  Gain(record, "enterTimes", 1);
  record.Set("enterDateline", Now());
}

ROUTE([](Call& call, const UL_villagecp_treasure2_enter& asked) {
  call.clientBooks = {"myTreasure"};
  Enter(call);
  Treasure(call).Set("file", Stage(asked.file).Text());
})

ROUTE([](Call& call, const UL_villagecp_treasure2_exit&) { Treasure(call).Remove("file"); })

ROUTE([](Call& call, const UL_villagecp_treasure2_clearcd&) {
  if (!HasMonthCard(call.me))
    Pay(call, {.diamonds = HurryPrice(call.world, "treasure", RestingTime(call), false)});
  Treasure(call).Set("enterDateline", 0);
})

// --- what cells hold ---

BonDocument TreasureIn(const Call& call, const Stage::Cell& cell) {
  return call.world.Row("Treasure.Reward", "treasureId", cell.what);
}

// One of the row's entries, such as "gold|500", "exp|60" or "801|2".
String DrawReward(const BonDocument& treasure) {
  return Random::Pick(Split(treasure.GetString("reward").view(), ';'));
}

void Give(Call& call, const String& reward) {
  auto parts = Split(reward.view(), '|');
  int count = ParseInt(parts.back()).value_or(0);
  if (parts[0] == "exp")
    GainExperience(call, count);
  else if (std::optional<int> item = ParseInt(parts[0]))
    GainStuff(call.me, *item, count);
  else
    Grant(call, Concat(parts[0], ":", count));
}

// The last chest is there once a day; whoever has opened it may sweep the map from then on.
bool IsLastChest(const BonDocument& treasure) {
  return treasure.GetString("treasureName") == "终极宝箱";
}
void NoteLastChest(Call& call, int treasureId) {
  BonDocument record = Treasure(call);
  record.Set("speReward", Concat(record.GetString("speReward", ""), ",", treasureId));
}
bool MaySweep(Call& call, int map) {
  for (const BonValue& id : Treasure(call)["sweepMapId"].AsBonArray()) {
    if (id.AsInt() == map) return true;
  }
  return false;
}

// On another day an unfinished stage has its last chest again, even if the way out had taken its place.
EVERY_DAY([](Call& call) {
  BonDocument record = Treasure(call);
  if (record.GetString("file", "").IsEmpty()) return;
  Stage stage(record.GetString("file"));
  int chest = TREASUREMAP_GRID_TYPE_出口;
  for (const BonValue& row : call.world.Tables()["Treasure"]["Reward"].AsBonArray()) {
    if (row["MapId"].AsInt() == stage.map && IsLastChest(row.AsBonDocument()))
      chest = row["treasureId"].AsInt();
  }
  for (Stage::Cell& cell : stage.cells) {
    if (cell.what == chest || cell.what == TREASUREMAP_GRID_TYPE_出口) cell = {chest, "", false};
  }
  record.Set("file", stage.Text());
})

// --- fights ---

struct Gang {
  const char* name;     // of the treasure that they watch
  int count, strength;  // in tenths of the map's level
};
constexpr Gang kGangs[] = {{"怪", 3, 8}, {"魔物", 4, 10}, {"Boss", 5, 11}};

// Enemies of the dungeons, about as strong as the map is hard.
LineUp Enemies(const Call& call, const Gang& gang, int map) {
  constexpr int kSlots[] = {1, 4, 0, 2, 7};
  int level = call.world.Row("Treasure.Map", "MapId", map).GetInt("level") * gang.strength / 10;
  std::vector<int> near;
  for (const BonValue& row : call.world.Tables()["Dungeon"]["dunEnemy"].AsBonArray()) {
    if (std::abs(row["pLevel"].AsInt() - level) <= 3) near.push_back(row["EnemyId"].AsInt());
  }
  std::string enemies;
  for (int i = 0; i < gang.count && !near.empty(); ++i)
    enemies += Concat(i ? "|" : "", Random::Pick(near), ",", kSlots[i]);
  return EnemiesLineUp(call.world, "Dungeon.dunEnemy", enemies);
}

bool Beat(Call& call, const Gang& gang, Stage& stage) {
  LineUp pets = stage.PetsLineUp(call.world, call.me);
  Need(pets.Count() > 0, "没有能战斗的怪兽了");
  BonDocument report = Fight(pets, Enemies(call, gang, stage.map));
  for (Stage::Pet& pet : stage.pets) {
    if (!pet.IsDown()) pet.life = report["HpRemain"]["A"].AsBonArray().At(pet.slot)["HP"].AsInt();
  }
  call.reply.Set("report", report);
  bool isWon = IsWon(report);
  if (!isWon) {  // even for those still standing when time ran out: the stage waits for a revival
    for (Stage::Pet& pet : stage.pets) pet.life = 0;
  }
  return isWon;
}

// --- stops ---

void OpenTreasure(Call& call, Stage& stage, const BonDocument& treasure) {
  String name = treasure.GetString("treasureName");
  auto gang = std::ranges::find_if(kGangs, [&](const Gang& each) { return name == each.name; });
  if (gang != std::end(kGangs) && !Beat(call, *gang, stage)) return;
  String won = DrawReward(treasure);
  Give(call, won);
  call.reply.Set("reward", won);
  if (!IsLastChest(treasure)) return;
  NoteLastChest(call, treasure.GetInt("treasureId"));
  if (!MaySweep(call, stage.map)) Treasure(call)["sweepMapId"].AsBonArray().Add(stage.map);
  call.reply.Set("sweepMapId", Treasure(call)["sweepMapId"]);
}

void Stop(Call& call, Stage& stage, Stage::Cell& cell) {
  if (std::exchange(cell.isUsed, true)) return;
  if (cell.what == TREASUREMAP_GRID_TYPE_陷阱) return stage.SpringTrap();
  if (cell.what > kFirstTreasure) return OpenTreasure(call, stage, TreasureIn(call, cell));
  if (cell.what < kFirstBlessing) return;
  int amount = cell.with.empty() ? kWithoutNumber : ParseInt(cell.with.substr(1)).value_or(0);
  stage.Bless(cell.what - kFirstBlessing, amount);
}

// Each use of a helper costs more than the last; one throw of the dice is free. The player has walked by the
// dice before they are paid, so they cost at most what is left.
void UseItem(Call& call, Stage& stage, int item) {
  int paid =
      stage.uses[size_t(TreasureMap_item_id_全体复活 - item)]++ - (item == TreasureMap_item_id_遥控色子);
  if (paid < 0) return;
  BonDocument row = call.world.Row("Treasure.Item", "Id", item);
  int price = std::min(row.GetInt("FBPrice") + paid * row.GetInt("FBPriceSpan"), row.GetInt("FBPriceMax"));
  if (item == TreasureMap_item_id_遥控色子) price = std::min(price, call.me.GetInt("FBMoney"));
  Pay(call, {.diamonds = price});
}

ROUTE([](Call& call, const UL_villagecp_treasure2_goto& asked) {
  call.clientBooks = {"myTreasure", "myGiftStuff"};
  Stage stage(Treasure(call).GetString("file"));
  Need(asked.index >= 0 && asked.index < int(stage.cells.size()), "没有这一格");
  stage.SetPets(asked.pets);
  stage.place = asked.dir.str();
  if (asked.useDice != 0) UseItem(call, stage, TreasureMap_item_id_遥控色子);
  Stop(call, stage, stage.cells[size_t(asked.index)]);
  Treasure(call).Set("file", stage.Text());
})

ROUTE([](Call& call, const UL_villagecp_treasure2_useItem& asked) {
  Stage stage(Treasure(call).GetString("file"));
  UseItem(call, stage, asked.index == 1 ? TreasureMap_item_id_生命全满 : TreasureMap_item_id_全体复活);
  stage.SetPets(asked.pets);
  Treasure(call).Set("file", stage.Text());
})

// --- a whole map at once ---

ROUTE([](Call& call, const UL_villagecp_treasure2_sweep& asked) {
  call.clientBooks = {"myTreasure", "myGiftStuff"};
  Stage stage(asked.file);
  Need(MaySweep(call, stage.map), "打开终极宝箱以后才能扫荡");
  Enter(call);
  BonArray rewards;
  for (const Stage::Cell& cell : stage.cells) {
    BonDocument treasure = TreasureIn(call, cell);
    if (treasure.IsNone()) continue;
    String won = DrawReward(treasure);
    Give(call, won);
    rewards.Add(won);
    if (IsLastChest(treasure)) NoteLastChest(call, cell.what);
  }
  BonDocument record = Treasure(call);
  call.reply = {{"reward", rewards},
                {"MyTreasure", BonDocument{{"enterDateline", record["enterDateline"]},
                                           {"speReward", record["speReward"]},
                                           {"changeEnterTimes", 1}}}};
})

}  // namespace
}  // namespace server
