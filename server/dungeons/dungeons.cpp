// Dungeons: fights, sweeps, and the reward for all stars of an area.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_a_to_f.h"
#include "server/battle/battle.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/events.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

// The stars of one dungeon; an area of five needs 15 for its reward.
constexpr int kFullScore = 3;

// One row for each difficulty. The position in the array below is the number the client sends, so
// the order of the rows must stay.
struct Difficulty {
  const char *rows, *scores, *rewarded;  // in the tables, and in the player's record
};
constexpr Difficulty kDifficulties[] = {{"Dungeon.dungeon", "Dun", "star3Reward"},
                                        {"Dungeon.dungeon1", "Dun1", "star3Reward1"},
                                        {"Dungeon.dungeon2", "Dun2", "star3Reward2"}};

const Difficulty& DifficultyBy(int number) {
  // The number comes from the request and is checked before it picks a row. Both routes call this
  // first, so Rule, which has no check of its own, gets a number in range.
  Need(number >= 0 && number < int(std::size(kDifficulties)), "没有这种难度");
  return kDifficulties[number];
}

BonDocument Rule(const Call& call, int difficulty) {
  return call.world.Tables()["Dungeon"]["dunDiff"].AsBonArray().At(difficulty).AsBonDocument();
}

// Hands out the list inside the player's record, not a copy: callers add to it and rely on the
// additions being kept.
BonArray Ensure(Call& call, const char* list) {
  BonDocument record = call.me.EnsureBonDocument("myDungeon");
  if (!record.Contains(list)) record.Set(list, BonArray());
  return record[list].AsBonArray();
}

// --- what an event drops everywhere ---

constexpr const char* kCandies = "40,905,1,2|";

// The client asks for the new day a little early, so the event is compared with the day's start.
EVERY_DAY([](Call& call) {
  BonDocument record = call.me.EnsureBonDocument("myDungeon");
  Window candies = WindowOf(call.world, "dunStuffCandy");
  int today = call.world.StartOfToday();
  // The end is outside: a window that closes at Friday's midnight is over for the day that starts
  // then.
  bool isOn = candies.start <= today && today < candies.end;
  // Cleared first, so that yesterday's drops don't outlast the event.
  record.Set("Activity", nullptr);
  if (!isOn) return;
  record.Set("Activity",
             BonDocument{{"startTime", candies.start}, {"endTime", candies.end}, {"Drops", kCandies}});
})

// --- stars ---

BonDocument Score(Call& call, const Difficulty& difficulty, int dungeon) {
  // A dungeon without an entry gets one with no stars. Whoever receives the entry may write to it,
  // as Beat does with a better score.
  BonArray scores = Ensure(call, difficulty.scores);
  for (const BonValue& score : scores) {
    if (score["DunId"].AsInt() == dungeon) return score.AsBonDocument();
  }
  BonDocument score{{"DunId", dungeon}, {"score", 0}};
  scores.Add(score);
  return score;
}

ROUTE([](Call& call, const UL_villagecp_dungeon_star3Reward& asked) {
  call.clientBooks = {"myDungeon"};
  const Difficulty& difficulty = DifficultyBy(asked.dunDiff);
  int dungeons = 0, stars = 0;
  for (const BonValue& row : call.world.Rows(difficulty.rows)) {
    if (row["AreaId"].AsInt() != asked.AreaId) continue;
    ++dungeons;
    stars += Score(call, difficulty, row["DunId"].AsInt()).GetInt("score");
  }
  // Without the first condition an area number that matches no row would pass, as 0 stars are
  // enough for 0 dungeons.
  Need(dungeons > 0 && stars >= dungeons * kFullScore, "还没有拿到全部星星");
  BonArray taken = Ensure(call, difficulty.rewarded);
  // Areas are noted by number in a list for each difficulty, so the reward can be had once for
  // every pair of the two.
  for (const BonValue& area : taken) Need(area.AsInt() != asked.AreaId, "已经领过了");
  taken.Add(asked.AreaId);
  Gain(call.me, "FBMoney", Rule(call, asked.dunDiff).GetInt("star3Reward"));
})

// --- runs ---

void PayStamina(Call& call, int cost) {
  int held = call.me.GetInt("mana");
  // The date starts again only if stamina was still full before paying. Below the maximum it
  // stays, so that further runs don't push it on.
  if (held >= call.me.GetInt("manaMax")) call.me.Set("manaLastGetDate", Now());
  call.me.Set("mana", held - cost);
}

// The statue's blessing gives more experience for some runs.
int Blessed(Call& call, int exp) {
  int level = call.me["myWorship"]["wLevel"].AsInt();
  // Whole numbers, rounded down: 250 experience with a ratio of 15 gives 250 + 37 = 287.
  return exp + exp * call.world.Row("Worship.Items", "wLevel", level).GetInt("dungeonExpRatio") / 100;
}
bool UseBlessing(Call& call) {
  BonDocument statue = call.me["myWorship"].AsBonDocument();
  // Asked before the count drops, so the last blessing left still counts for this run.
  bool hasOne = statue.GetInt("dunExpTimes") > 0;
  if (hasOne) Gain(statue, "dunExpTimes", -1);
  return hasOne;
}

BonDocument DrawDrops(Call& call, const BonDocument& dungeon) {
  BonDocument won;
  // The event's candies go in front of the dungeon's own entries and are rolled like them. Each
  // entry has its own roll, so a run may bring several things or none.
  String drops = Concat(IsOn(call.world, "dunStuffCandy") ? kCandies : "", dungeon["Drops"].AsString());
  for (std::string_view entry : SplitFilled(drops.view(), '|')) {
    std::vector<int> drop = SplitInts(entry, ',');  // chance, thing, from, to
    if (drop.size() < 4 || !Chance(drop[0])) continue;
    int count = Between(drop[2], drop[3]);
    GainStuff(call.me, drop[1], count);
    // A thing that drops twice in a run, say from the event and from the dungeon, is added up
    // under one key.
    won.Set(Concat(drop[1]), won.GetInt(Concat(drop[1])) + count);
  }
  return won;
}

BonDocument Win(Call& call, const BonDocument& dungeon) {
  // Both bonuses are worked out from the table's value and don't multiply: 100 experience with a
  // blessing of 20 percent and the event on makes 120 + 100 = 220. The client gets the event's
  // share again as "actExp", though "exp" already includes it.
  int exp = dungeon.GetInt("Exp"), doubled = IsOn(call.world, "dunExpDoub") ? exp : 0;
  bool isBlessed = UseBlessing(call);
  exp = (isBlessed ? Blessed(call, exp) : exp) + doubled;
  GainExperience(call, exp);
  Gain(call.me, "money", dungeon.GetInt("Money"));
  Gain(call.me, "goodsNum", dungeon.GetInt("Food"));
  Gain(call.me, "YueLi", dungeon.GetInt("YueLi"));
  // DrawDrops also gives the things to the player, so it has to run exactly once for each run.
  return {{"exp", exp},
          {"isWS", isBlessed},
          {"actExp", doubled},
          {"Amt", dungeon["Money"]},
          {"Food", dungeon["Food"]},
          {"YueLi", dungeon["YueLi"]},
          {"giftStuff", DrawDrops(call, dungeon)}};
}

bool Beat(Call& call, const BonDocument& dungeon, const String& formation, BonDocument score) {
  LineUp mine = PlayersLineUp(call.world, call.me, formation);
  Need(mine.Count() > 0, "请先布阵");
  BonDocument report =
      Fight(mine, EnemiesLineUp(call.world, "Dungeon.dunEnemy", dungeon.GetString("Enemys", "")));
  // The report goes out for a lost fight, too, since the client plays it either way.
  call.reply.Set("report", report);
  // The best result stays: winning with one star after three leaves three.
  if (IsWon(report)) score.Set("score", std::max(score.GetInt("score"), report["Result"]["Score"].AsInt()));
  return IsWon(report);
}

// Only what is won costs stamina. The client counts stars, things and blessings itself, when it shows them.
ROUTE([](Call& call, const UL_villagecp_dungeon_updatedun& asked) {
  call.clientBooks = {"myDungeon", "myGiftStuff", "myWorship"};
  const Difficulty& difficulty = DifficultyBy(asked.dunDiff);
  BonDocument dungeon = call.world.Row(difficulty.rows, "DunId", asked.dunId);
  Need(!dungeon.IsNone(), "没有这个副本");
  BonDocument score = Score(call, difficulty, asked.dunId);
  bool isSweep = asked.isSaoDang != 0;
  // A sweep asked for 0 times runs once, one for 500 times runs 100 times.
  int runs = isSweep ? std::clamp(asked.times, 1, 100) : 1;
  int cost = Rule(call, asked.dunDiff).GetInt("mana") * runs;
  // Stamina must suffice for all the runs asked for, before anything is fought, although it is
  // taken only after a win.
  Need(call.me.GetInt("mana") >= cost, "体力不足");
  // A sweep needs no fight, just an earlier result: all stars, or a single one with a month card.
  // A lost fight sets the runs to 0, so nothing is paid and the client gets an empty list.
  if (isSweep)
    Need(score.GetInt("score") >= (HasMonthCard(call.me) ? 1 : kFullScore), "三星通关后才能扫荡");
  else if (!Beat(call, dungeon, asked.formation, score))
    runs = 0;
  if (runs > 0) PayStamina(call, cost);
  BonArray records;
  for (int run = 0; run < runs; ++run) records.Add(Win(call, dungeon));
  call.reply.Set("record", records);
})

}  // namespace
}  // namespace server
