// The treasure boards. The client walks; the server knows the board by its save, one entry for each cell of
// the road, and says what a stop brings.
#include <map>

#include "core/text/split.h"
#include "server/battle.h"
#include "server/draws.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// Kinds of cells that Goto treats in a special way; a kind of 0 there is a plain reward without a
// fight.
constexpr int kLastChest = 24, kBoss = 2, kMonster = 3, kFiend = 25;

BonDocument Rules(const Call& call) {
  return call.world.Tables()["Treasure"].AsBonDocument();
}

BonDocument Treasure(Call& call) {
  BonDocument record = call.me.EnsureBonDocument("myTreasure");
  int today = Now() / kDay;
  // A new day clears the count of entries and the list of last chests. A board in progress, the
  // time of the last entry and the maps in sweepMapId are kept.
  if (record.GetInt("day") != today) {
    record.Set("day", today);
    record.Set("enterTimes", 0);
    record.Set("speReward", "");
  }
  // OpenLastChest adds to this array in place, so it has to exist in the record.
  if (!record.Contains("sweepMapId")) record.Set("sweepMapId", BonArray());
  record.Set("uId", call.me["uId"]);
  return record;
}

// Both conditions are tested before anything is written, so a refusal doesn't use up an entry.
void Enter(Call& call) {
  BonDocument record = Treasure(call), rules = Rules(call);
  if (record.GetInt("enterTimes") >= rules.GetInt("treasureTimes")) throw Refusal(1, "今天的寻宝次数用完了");
  // The waiting time runs from the last entry; treasure_clearcd ends it by setting enterDateline
  // to 0.
  if (record.GetInt("enterDateline") + rules.GetInt("treasureCycle") > Now()) throw Refusal(1, "还没到时间");
  record.Set("enterTimes", record.GetInt("enterTimes") + 1);
  record.Set("enterDateline", Now());
}

// An empty document means that the cell brings nothing; Goto and Sweep test for it.
BonDocument RewardRow(const Call& call, int treasureId) {
  for (const BonValue& row : Rules(call)["Reward"].AsBonArray()) {
    if (row["treasureId"].AsInt() == treasureId) return row.AsBonDocument();
  }
  return nullptr;
}

// "gold|500" as the purse has it.
void Give(Call& call, const String& entry, BonDocument reply) {
  // The first part names the reward and the last is the amount; an amount that is no number counts
  // as 0.
  auto parts = game::Split(entry.view(), '|');
  int count = game::ParseInt(parts.back()).value_or(0);
  static const std::map<std::string, const char*> kPurse = {
      {"gold", "money"},    {"yueli", "YueLi"},     {"reputation", "reputation"}, {"mana", "mana"},
      {"food", "goodsNum"}, {"diamond", "FBMoney"}, {"monball", "monBallNum"},    {"soul", "soul"}};
  // The map turns reward names into the player's own field names, "food" into goodsNum for
  // instance. A name that is neither "exp" nor in the map is read as the number of some stuff, so
  // "1203|2" brings two of 1203.
  auto known = kPurse.find(std::string(parts[0]));
  if (parts[0] == "exp")
    GainExperience(call, count);
  else if (known != kPurse.end())
    Gain(call.me, known->second, count);
  else
    GainStuff(call.me, game::ParseInt(parts[0]).value_or(0), count);
  // The purse is read after the gain so that the client sees the new amounts.
  BonDocument user = Purse(call.me, parts[0] == "exp" ? count : 0);
  for (const char* each : {"monBallNum", "reputation"}) {
    if (call.me.Contains(each)) user.Set(each, call.me[each]);
  }
  reply.Set("user", user);
}

// Enemies of the dungeons, about as strong as the map is hard.
LineUp Enemies(const Call& call, int map, int kind) {
  // A map that isn't in the table leaves the level at 0.
  int level = 0;
  for (const BonValue& row : Rules(call)["Map"].AsBonArray()) {
    if (row["MapId"].AsInt() == map) level = row["level"].AsInt();
  }
  // A boss has 110 percent of the map's level, a fiend the full level, a monster 80 percent: for
  // level 30 that is 33, 30 and 24. Multiplying first keeps the whole-number division from losing
  // too much.
  level = level * (kind == kBoss ? 11 : kind == kFiend ? 10 : 8) / 10;
  std::vector<int> near;
  for (const BonValue& row : call.world.Tables()["Dungeon"]["dunEnemy"].AsBonArray()) {
    // Up to three levels above or below still fits.
    if (std::abs(row["pLevel"].AsInt() - level) <= 3) near.push_back(row["EnemyId"].AsInt());
  }
  // Places are given out in this order, so a monster group of three stands on 1, 4 and 0. The
  // count must not exceed the six places listed.
  constexpr int kSlots[] = {1, 4, 0, 2, 7, 3};
  int count = kind == kBoss ? 5 : kind == kFiend ? 4 : 3;
  std::string enemies;
  // Builds "id,place|id,place". The same enemy may be drawn more than once; if none is near, the
  // text stays empty and nothing is picked.
  for (int i = 0; i < count && !near.empty(); ++i)
    enemies += Concat(i ? "|" : "", Random::Pick(near), ",", kSlots[i]);
  return EnemiesLineUp(call.world, "Dungeon.dunEnemy", enemies);
}

// Pets come as hurt as they are: index, id and life of each.
LineUp Pets(const Call& call) {
  // The formation is the one stored when the board was entered; this call supplies just the lives.
  LineUp pets = PlayersLineUp(call.world, call.me, call.me["myTreasure"]["formation"].AsString());
  std::vector<int> lives = game::SplitInts(call.p.GetString("pets", "").view(), ',');
  // Reads groups of three and ignores an incomplete one at the end. "4,1207,350" gives the pet on
  // place 4 a life of 350; the id in the middle isn't used.
  for (size_t i = 0; i + 2 < lives.size(); i += 3) {
    // The range is tested before the place is looked up, and an empty place is passed over.
    if (lives[i] < 0 || lives[i] >= 9 || !pets.slots[size_t(lives[i])]) continue;
    int& life = pets.slots[size_t(lives[i])]->traits[kLife];
    // Life can go down but not above what the line-up gave: with 1000, a sent 1500 stays 1000 and
    // a 0 becomes 1.
    life = std::clamp(lives[i + 2], 1, life);
  }
  return pets;
}

// The save is seven pieces divided by ';'. Here piece 0 holds the pets, 1 the uses of helpers, 3
// the map, 4 the cells and 5 the direction; pieces 2 and 6 are passed through unread. Changes to
// cells reach the text through Text().
struct Save {
  std::vector<std::string> pieces, cells;
  explicit Save(const String& text) {
    for (auto piece : game::Split(text.IsNone() ? "" : text.view(), ';')) pieces.emplace_back(piece);
    // The other methods index the pieces without a check, so a shorter or absent save is refused
    // here.
    if (pieces.size() < 7) throw Refusal(1, "没有正在进行的寻宝");
    for (auto cell : game::Split(pieces[4], ',')) cells.emplace_back(cell);
  }
  int Map() const { return game::ParseInt(pieces[3]).value_or(0); }
  // Writes the cells back into piece 4 first, then ends each of the seven pieces with ';'. Further
  // pieces are dropped.
  String Text() {
    pieces[4].clear();
    for (auto& cell : cells) pieces[4] += (pieces[4].empty() ? "" : ",") + cell;
    std::string text;
    for (size_t i = 0; i < 7; ++i) text += pieces[i] + ";";
    return text;
  }
};

void OpenLastChest(Call& call, int map, int treasureId, BonDocument reply) {
  BonDocument record = Treasure(call);
  // Each id is put behind a comma, the first one too, so the text begins with ",".
  record.Set("speReward", Concat(record.GetString("speReward", ""), ",", treasureId));
  BonArray sweep = record["sweepMapId"].AsBonArray();
  bool known = false;
  // A map is noted once, however often its last chest is opened.
  for (const BonValue& id : sweep) known |= id.AsInt() == map;
  if (!known) sweep.Add(map);
  reply.Set("sweepMapId", sweep);
}

// Each use of a helper costs more than the last; `free` ones cost nothing.
void UseItem(Call& call, Save& save, size_t place, int item, int free) {
  // The three counters are for reviving, healing and the dice, in that order, and place chooses
  // one of them.
  std::vector<int> uses = game::SplitInts(save.pieces[1], ',');
  if (uses.size() < 3) throw Refusal(1, "没有正在进行的寻宝");
  // The counter goes up, but paid is worked out from its old value. With one free use, the first
  // gives -1 and costs nothing, and the second gives 0 and costs the base price.
  int paid = uses[place]++ - free;
  for (const BonValue& row : Rules(call)["Item"].AsBonArray()) {
    if (row["Id"].AsInt() != item || paid < 0) continue;
    // With a price of 10, a span of 5 and a maximum of 30, uses cost 10, 15, 20 and so on up to
    // 30.
    int price = row["FBPrice"].AsInt() + paid * row["FBPriceSpan"].AsInt();
    Pay(call, {.diamonds = std::min(price, row["FBPriceMax"].AsInt())});
  }
  // This changes the save in memory only; the caller must still store its text in the record.
  save.pieces[1] = Concat(uses[0], ",", uses[1], ",", uses[2]);
}

BonDocument Goto(Call& call) {
  constexpr int kDice = 601;
  BonDocument record = Treasure(call), reply;
  // The board comes from the player's record, not from the call.
  Save save(record.GetString("file"));
  if (call.p.GetInt("useDice") != 0) UseItem(call, save, 2, kDice, 1);
  size_t index = size_t(std::max(0, call.p.GetInt("index")));
  if (index >= save.cells.size()) throw Refusal(1, "没有这一格");
  // A reference, so that the mark set below ends up in the save.
  std::string& cell = save.cells[index];
  // A leading '-' marks a cell that has been visited and brings nothing more. An empty cell is
  // fine here, since index 0 of an empty std::string is a null character.
  if (cell[0] != '-') {
    // The id stands before the colon, so "57:3" means row 57.
    int id = game::ParseInt(game::Split(cell, ':')[0]).value_or(0);
    BonDocument row = RewardRow(call, id);
    int kind = 0;
    if (!row.IsNone()) {
      auto entries = game::Split(row["reward"].AsString().view(), ';');
      String won = Random::Pick(entries);
      String name = row.GetString("treasureName");
      // The kind follows from the name in the table, which must match these texts exactly; another
      // name is a plain reward.
      kind = name == "终极宝箱" ? kLastChest
             : name == "Boss"   ? kBoss
             : name == "魔物"   ? kFiend
             : name == "怪"     ? kMonster
                                : 0;
      // Cells without an enemy count as won, so their reward is given directly.
      bool isWon = true;
      if (kind == kBoss || kind == kFiend || kind == kMonster) {
        BonDocument report = Fight(Pets(call), Enemies(call, save.Map(), kind));
        reply.Set("report", report);
        isWon = IsWon(report);
      }
      if (isWon) {
        Give(call, won, reply);
        reply.Set("reward", won);
      }
      if (kind == kLastChest) OpenLastChest(call, save.Map(), id, reply);
    }
    // The cell is marked whether or not the fight was won, so a lost one can't be tried again on
    // this board.
    cell.insert(0, "-");
  }
  // Give has already set the purse when something was won.
  if (!reply.Contains("user")) reply.Set("user", Purse(call.me));
  save.pieces[0] = call.p.GetString("pets", "").str();
  save.pieces[5] = call.p.GetString("dir", "").str();
  // Stored at the very end, so a refusal further up leaves the old save in place.
  record.Set("file", save.Text());
  return reply;
}

BonDocument Sweep(Call& call) {
  // Read before Enter, so that a broken save is refused without costing an entry.
  Save save(call.p.GetString("file"));
  Enter(call);
  BonDocument record = Treasure(call), reply;
  BonArray rewards;
  // The whole road is settled at once and without fights: each cell that has a reward row gives
  // one entry drawn at random.
  for (const std::string& cell : save.cells) {
    int id = game::ParseInt(game::Split(cell, ':')[0]).value_or(0);
    BonDocument row = RewardRow(call, id);
    if (row.IsNone()) continue;
    auto entries = game::Split(row["reward"].AsString().view(), ';');
    String won = Random::Pick(entries);
    Give(call, won, reply);
    rewards.Add(won);
    if (row.GetString("treasureName") == "终极宝箱")
      record.Set("speReward", Concat(record.GetString("speReward", ""), ",", id));
  }
  reply.Set("reward", rewards);
  // changeEnterTimes is the step of one made by Enter, not the day's total.
  reply.Set("MyTreasure", BonDocument{{"enterDateline", record["enterDateline"]},
                                      {"speReward", record["speReward"]},
                                      {"changeEnterTimes", 1}});
  return reply;
}

ROUTE_BY_NAME(treasure_getInfo, "gs", "villagecp/treasure2/getInfo", [](Call& call) {
  return BonDocument{{"myTreasure", Treasure(call)}};
})
ROUTE_BY_NAME(treasure_goto, "gs", "villagecp/treasure2/goto", Goto)
ROUTE_BY_NAME(treasure_sweep, "gs", "villagecp/treasure2/sweep", Sweep)

ROUTE_BY_NAME(treasure_enter, "gs", "villagecp/treasure2/enter", [](Call& call) {
  // Built just for its check: a save with too few pieces is refused before Enter counts the visit.
  // The text is then stored as it was sent.
  Save check(call.p.GetString("file"));
  Enter(call);
  Treasure(call).Set("file", call.p["file"]);
  Treasure(call).Set("formation", call.p["formation"]);
  return BonDocument();
})

ROUTE_BY_NAME(treasure_exit, "gs", "villagecp/treasure2/exit", [](Call& call) {
  // Removes the board alone; the day's count and the waiting time stay, so leaving early gives no
  // entry back.
  Treasure(call).Remove("file");
  return BonDocument();
})

ROUTE_BY_NAME(treasure_useItem, "gs", "villagecp/treasure2/useItem", [](Call& call) {
  constexpr int kFullLife = 602, kRevive = 603;
  BonDocument record = Treasure(call);
  Save save(record.GetString("file"));
  bool heals = call.p.GetInt("index") == 1;
  // Healing uses counter 1 and reviving counter 0. Neither has a free use, so the first one costs
  // the base price.
  UseItem(call, save, heals ? 1 : 0, heals ? kFullLife : kRevive, 0);
  save.pieces[0] = call.p.GetString("pets", "").str();
  record.Set("file", save.Text());
  return BonDocument{{"user", Purse(call.me)}};
})

ROUTE_BY_NAME(treasure_clearcd, "gs", "villagecp/treasure2/clearcd", [](Call& call) {
  constexpr int kSecondsPerDiamond = 60;  // as the price list of the client's tables says
  BonDocument record = Treasure(call);
  int left = record.GetInt("enterDateline") + Rules(call).GetInt("treasureCycle") - Now();
  // Rounded up to whole minutes: 61 seconds cost 2 diamonds. When the wait is already over, the
  // result is held at 0.
  Pay(call, {.diamonds = std::max(0, (left + kSecondsPerDiamond - 1) / kSecondsPerDiamond)});
  // With 0 the time check in Enter passes at once, while the day's limit still holds.
  record.Set("enterDateline", 0);
  return BonDocument{{"user", Purse(call.me)}};
})

}  // namespace
}  // namespace server
