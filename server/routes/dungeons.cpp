// Dungeons: fights, sweeps, the reward for all stars of an area; and who defends the player.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/battle.h"
#include "server/draws.h"
#include "server/events.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// kFullScore is the number of stars that counts as complete for one dungeon; kDifficulties limits
// the request to 0, 1 and 2.
constexpr int kFullScore = 3, kDifficulties = 3;

// "dungeon", "dungeon1", "dungeon2"; the same for the records of the player.
String Of(const char* name, int difficulty) {
  return difficulty == 0 ? String(name) : Concat(name, difficulty);
}

int Difficulty(const Call& call) {
  int difficulty = call.p.GetInt("dunDiff");
  // The number goes on into the names of tables and records and into a list index, so it is
  // checked before any of them is built.
  if (difficulty < 0 || difficulty >= kDifficulties) throw Refusal(1, "没有这种难度");
  return difficulty;
}

BonArray Dungeons(const Call& call, int difficulty) {
  return call.world.Tables()["Dungeon"][Of("dungeon", difficulty)].AsBonArray();
}

BonDocument Rule(const Call& call, int difficulty) {
  return call.world.Tables()["Dungeon"]["dunDiff"].AsBonArray().At(difficulty).AsBonDocument();
}

BonArray Ensure(BonDocument record, const String& list) {
  // Creates the list on first use, so that callers can add to what is stored in the record without
  // testing for it.
  if (!record.Contains(list)) record.Set(list, BonArray());
  return record[list].AsBonArray();
}

// --- stars ---

BonDocument Score(Call& call, int difficulty, int dungeon) {
  BonArray scores = Ensure(call.me.EnsureBonDocument("myDungeon"), Of("Dun", difficulty));
  for (const BonValue& score : scores) {
    if (score["DunId"].AsInt() == dungeon) return score.AsBonDocument();
  }
  // A dungeon not tried yet gets an entry with score 0. Callers change the returned document
  // directly, as updatedun does, and rely on it being the one kept in the list.
  BonDocument score{{"DunId", dungeon}, {"score", 0}};
  scores.Add(score);
  return score;
}

ROUTE_BY_NAME(star3Reward, "gs", "villagecp/dungeon/star3Reward", [](Call& call) {
  int difficulty = Difficulty(call), area = call.p.GetInt("AreaId"), dungeons = 0, stars = 0;
  for (const BonValue& row : Dungeons(call, difficulty)) {
    if (row["AreaId"].AsInt() != area) continue;
    ++dungeons;
    stars += Score(call, difficulty, row["DunId"].AsInt()).GetInt("score");
  }
  // An area of 4 dungeons needs 12 stars. The test for zero dungeons is needed because an unknown
  // area would otherwise pass, 0 stars not being less than 0.
  if (dungeons == 0 || stars < dungeons * kFullScore) throw Refusal(1, "还没有拿到全部星星");
  // Rewarded areas are listed separately for each difficulty, so the same area can be claimed once
  // in each.
  BonArray taken = Ensure(call.me.EnsureBonDocument("myDungeon"), Of("star3Reward", difficulty));
  for (const BonValue& each : taken) {
    if (each.AsInt() == area) throw Refusal(1, "已经领过了");
  }
  taken.Add(area);
  Gain(call.me, "FBMoney", Rule(call, difficulty).GetInt("star3Reward"));
  return BonDocument{{"user", Purse(call.me)}};
})

// --- runs ---

void PayStamina(Call& call, int cost) {
  int held = call.me.GetInt("mana");
  if (held < cost) throw Refusal(1, "体力不足");
  // The time is set only when stamina leaves its maximum. Below the maximum the earlier time
  // stays, so spending more does not restart the wait.
  if (held >= call.me.GetInt("manaMax")) call.me.Set("manaLastGetDate", Now());
  call.me.Set("mana", held - cost);
}

bool UseBlessing(Call& call) {
  BonDocument statue = call.me["myWorship"].AsBonDocument();
  // Each blessed run uses up one charge; with none left nothing changes and the run counts as
  // unblessed.
  if (statue.GetInt("dunExpTimes") < 1) return false;
  statue.Set("dunExpTimes", statue.GetInt("dunExpTimes") - 1);
  return true;
}

// The closing bar lets this entry be put straight in front of a dungeon's own drops.
constexpr const char* kCandies = "40,905,1,2|";  // in every dungeon while they are handed out

BonDocument Win(Call& call, const BonDocument& dungeon) {
  // The event bonus is taken from the plain experience before the blessing raises it, and is added
  // afterwards. With Exp 200 and a blessing of 50 percent the run gives 300 + 200 = 500, not 600.
  int exp = dungeon.GetInt("Exp"), doubled = IsOn(call.world, "dunExpDoub") ? exp : 0;
  bool isBlessed = UseBlessing(call);
  if (isBlessed) {
    int level = call.me["myWorship"]["wLevel"].AsInt();
    for (const BonValue& row : call.world.Tables()["Worship"]["Items"].AsBonArray()) {
      if (row["wLevel"].AsInt() == level) exp += exp * row["dungeonExpRatio"].AsInt() / 100;
    }
  }
  exp += doubled;
  GainExperience(call, exp);
  Gain(call.me, "money", dungeon.GetInt("Money"));
  Gain(call.me, "goodsNum", dungeon.GetInt("Food"));
  Gain(call.me, "YueLi", dungeon.GetInt("YueLi"));
  BonDocument won;
  String drops = Concat(IsOn(call.world, "dunStuffCandy") ? kCandies : "", dungeon["Drops"].AsString());
  for (std::string_view entry : game::SplitFilled(drops.view(), '|')) {
    std::vector<int> drop = game::SplitInts(entry, ',');  // chance, thing, from, to
    // An entry with fewer than four numbers is passed over. "30,812,2,4" yields between 2 and 4 of
    // thing 812 if Chance(30) succeeds.
    if (drop.size() < 4 || !Chance(drop[0])) continue;
    int count = Between(drop[2], drop[3]);
    GainStuff(call.me, drop[1], count);
    // Counts are added up because the same thing can stand in more than one entry; the client then
    // sees one total.
    won.Set(Concat(drop[1]), won.GetInt(Concat(drop[1])) + count);
  }
  // The exp sent is the whole sum, blessing and event included, while actExp repeats the event's
  // part alone.
  return {{"exp", exp},
          {"isWS", isBlessed},
          {"actExp", doubled},
          {"Amt", dungeon["Money"]},
          {"Food", dungeon["Food"]},
          {"YueLi", dungeon["YueLi"]},
          {"giftStuff", won}};
}

// Only what is won costs stamina.
ROUTE_BY_NAME(updatedun, "gs", "villagecp/dungeon/updatedun", [](Call& call) {
  int difficulty = Difficulty(call), id = call.p.GetInt("dunId");
  BonDocument dungeon, reply;
  for (const BonValue& row : Dungeons(call, difficulty)) {
    if (row["DunId"].AsInt() == id) dungeon = row.AsBonDocument();
  }
  // If no row matched, the document is still empty, and the missing DunId shows it.
  if (!dungeon.Contains("DunId")) throw Refusal(1, "没有这个副本");
  bool isSweep = call.p.GetInt("isSaoDang") != 0;
  // A request for 0 sweeps becomes 1 and one for 250 becomes 100. A real fight is one run whatever
  // the client asks.
  int times = isSweep ? std::clamp(call.p.GetInt("times"), 1, 100) : 1;
  int cost = Rule(call, difficulty).GetInt("mana") * times;
  BonDocument score = Score(call, difficulty, id);
  bool isWon = isSweep;
  if (isSweep) {
    bool hasCard = call.me["mymcard"]["endTime"].AsInt() >= Now();
    // While the card runs, one star is enough for sweeping; without it all three are needed.
    if (score.GetInt("score") < (hasCard ? 1 : kFullScore)) throw Refusal(1, "三星通关后才能扫荡");
  } else {
    // Stamina is looked at before the fight, so that no battle is won that could not be paid for.
    // Sweeps are checked by PayStamina instead.
    if (call.me.GetInt("mana") < cost) throw Refusal(1, "体力不足");
    LineUp mine = PlayersLineUp(call.world, call.me, call.p.GetString("formation", ""));
    if (mine.Count() == 0) throw Refusal(1, "请先布阵");
    BonDocument report =
        Fight(mine, EnemiesLineUp(call.world, "Dungeon.dunEnemy", dungeon.GetString("Enemys", "")));
    reply.Set("report", report);
    isWon = IsWon(report);
    // The best result is kept: winning with one star after three leaves three.
    if (isWon) score.Set("score", std::max(score.GetInt("score"), report["Result"]["Score"].AsInt()));
  }
  BonArray records;
  // The cost of all runs is taken at once and before the first reward, so a sweep that is too dear
  // is refused as a whole.
  if (isWon) PayStamina(call, cost);
  // Each run rolls its own drops and uses its own blessing: with 3 charges and 5 sweeps the first
  // three runs are blessed.
  for (int run = 0; isWon && run < times; ++run) records.Add(Win(call, dungeon));
  BonDocument user = Purse(call.me);
  user.Set("manaLastGetDate", call.me["manaLastGetDate"]);
  reply.Set("record", records);
  reply.Set("user", user);
  return reply;
})

// --- who defends ---

ROUTE_BY_NAME(formation_update, "gs", "villagecp/formation/update", [](Call& call) {
  String formation = call.p.GetString("myformation", "");
  // The line-up is built only to count it. Refusing here keeps the stored formation from being
  // replaced by one without a fighter.
  if (PlayersLineUp(call.world, call.me, formation).Count() == 0) throw Refusal(1, "至少要有一只怪兽上阵");
  call.me.Set("myformation", formation);
  std::vector<int> standing = game::SplitInts(formation.view(), ',');
  for (const BonElement& element : call.me["mypets"].AsBonDocument()) {
    bool stands =
        std::find(standing.begin(), standing.end(), element.value["mypId"].AsInt()) != standing.end();
    // The mark is set anew for the player's whole collection, so pets that left the formation go
    // back to 0.
    element.value.AsBonDocument().Set("pStatusFormation", stands ? 1 : 0);
  }
  return BonDocument();
})

}  // namespace

// What the event drops now counts when the bag is nearly full.
void PrepareDungeons(Call& call) {
  BonDocument record = call.me.EnsureBonDocument("myDungeon");
  // The old entry goes first, so a finished event does not stay in the record. It is written again
  // only while the event is on.
  record.Remove("Activity");
  if (!IsOn(call.world, "dunStuffCandy")) return;
  BonDocument event{{"startTime", EventStart(call.world, "dunStuffCandy")}, {"Drops", kCandies}};
  event.Set("endTime", event.GetInt("startTime") + 2 * kDay);
  record.Set("Activity", event);
}

}  // namespace server
