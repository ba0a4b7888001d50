// The ladder: fights, boxes, rankings and the season's reward.
#include <algorithm>

#include "server/competition.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/neighbours.h"
#include "server/social.h"

namespace server {
namespace {

using game::Concat;

// Runs the ladder on the player's document from Ladder(call), which holds attempts, waiting time,
// stars and season status. A fight, whether against a picked rival or in revenge, goes through
// FightAgainst: check, fight, move the cups, then write down the costs and the stars. The stars
// fill a box that OpenBoxes turns into prizes, after which it rests for a time. The season's
// reward is paid while the status says it waits, and rankings are made of small rows cut from the
// players.
const BonValue Rules(const World& world) {
  return world.Tables()["ladderOther"];
}

// Call it after the changes, since it reads the ladder and the purse as they stand at that moment.
BonDocument Answer(Call& call) {
  return {{"myLadder", Ladder(call)}, {"user", Purse(call.me)}};
}

// --- fights ---

int CollectStars(Call& call, BonDocument ladder, int stars) {
  int full = Rules(call.world)["finishStarNum"].AsInt();
  BonDocument box = ladder["ladderStar"].AsBonDocument();
  // A resting box takes no stars, and the number is handed back as it came.
  if (box.GetInt("sTime") > Now()) return stars;
  // Takes what still fits: with full at 30 and 28 inside, 5 stars become 2.
  stars = std::min(stars, full - box.GetInt("fStar"));
  Gain(box, "fStar", stars);
  box.Set("status", box.GetInt("fStar") >= full ? 1 : 0);
  return stars;
}

// Throws before the fight changes anything, so a refused attack uses up no attempt. A deadline
// equal to the present second has already passed.
void CheckAttack(const BonDocument& ladder) {
  if (ladder.GetInt("times") < 1) throw Refusal(1, "今天的挑战次数用完了");
  if (ladder.GetInt("cdDateline") > Now()) throw Refusal(1, "还没到下次挑战的时间");
  if (ladder["leagueTime"]["sTime"].AsInt() > Now()) throw Refusal(1, "新赛季还没有开始");
}

BonDocument FightAgainst(Call& call, BonDocument rival) {
  BonDocument ladder = Ladder(call);
  CheckAttack(ladder);
  // The player's formation comes with the request, the rival's from what is stored for the rival.
  LineUp mine = PlayersLineUp(call.world, call.me, call.p.GetString("formation", ""));
  LineUp theirs = PlayersLineUp(call.world, rival, rival.GetString("myformation", ""));
  if (mine.Count() == 0) throw Refusal(1, "请先布阵");
  BonDocument report = Fight(mine, theirs), result = report["Result"].AsBonDocument();
  bool won = IsWon(report);
  // A defeat costs half of what CupsFor gives the rival, but no more than the player has: with 8
  // cups and CupsFor at 30, min(8, 15) makes it -8.
  int cups =
      won ? CupsFor(mine.cups, theirs.cups) : -std::min(mine.cups, CupsFor(theirs.cups, mine.cups) / 2);
  int gold = won ? 100 * call.me.GetInt("level") : 0;
  ChangeCups(call.world, call.me, cups);
  // The rival gets the opposite amount, +8 in that example.
  ChangeCups(call.world, rival, -cups);
  Gain(call.me, "money", gold);
  // Defeat uses up an attempt and starts the wait just as victory does.
  Gain(ladder, "times", -1);
  Gain(ladder, won ? "leagueATimes" : "defenseTimes", won ? 1 : 0);
  ladder.Set("cdDateline", Now() + Rules(call.world)["cdTime"].AsInt());
  ladder.Set("shieldDateline", 0);
  ladder.Set("isEntry", 1);
  // The crown is what CollectStars returned, so it can be lower than Score when the box is nearly
  // full.
  result.Set("crown", CollectStars(call, ladder, result.GetInt("Score")));
  if (won) NoteBeaten(call.me, rival.GetInt("uId"));
  BonDocument reply = Answer(call);
  reply.Set("reward", BonDocument{{"cup", cups}, {"Gold", gold}});
  reply.Set("result", report);
  return reply;
}

BonDocument TakeRevenge(Call& call) {
  BonDocument raid = call.me["myLadderAttack"][Concat(call.p.GetInt("id"))].AsBonDocument();
  // A raid allows one finished fight: line for line it must exist, not be marked as won and still
  // be open, and a lost revenge closes it too.
  bool isOpen = !raid.IsNone() && !raid.GetBoolean("win") && raid.GetInt("revenged") == kOpen;
  if (!isOpen) throw Refusal(1, "这次不能复仇了");
  // A refusal in here throws past the next step, so the raid stays open for a later try.
  BonDocument reply = FightAgainst(call, PlayerBy(call.world, raid.GetInt("fuId")));
  raid.Set("revenged", IsWon(reply["result"].AsBonDocument()) ? kAvenged : kFailed);
  reply.Set("myLadderAttack", BonArray{raid});
  return reply;
}

ROUTE_BY_NAME(ladder_getMyLadder, "gs", "villagecp/ladder/getMyLadder", [](Call& call) {
  // Rivals come first, so that the answer is built from what their attacks leave behind.
  LetRivalsAttack(call);
  BonDocument reply = Answer(call);
  reply.Set("myLadderAttack", All(call.me["myLadderAttack"].AsBonDocument()));
  return reply;
})
ROUTE_BY_NAME(ladder_attack, "gs", "villagecp/ladder/attack",
              [](Call& call) { return FightAgainst(call, PickRival(call)); })
ROUTE_BY_NAME(ladder_revenge, "gs", "villagecp/ladder/revenge", TakeRevenge)
ROUTE_BY_NAME(ladder_viewReport, "gs", "villagecp/ladder/viewReport", [](Call& call) {
  return BonDocument{{"result", Defence(call, call.p.GetInt("id"))}};
})

ROUTE_BY_NAME(ladder_clearcd, "gs", "villagecp/ladder/clearcd", [](Call& call) {
  BonDocument ladder = Ladder(call);
  const BonValue rules = Rules(call.world);
  // A wait that is over counts as 0 and not as a negative price. The lower bound of 1 keeps the
  // price below from dividing by zero.
  int left = std::max(0, ladder.GetInt("cdDateline") - Now()),
      unit = std::max(1, rules["cdTimeUnit"].AsInt());
  // Started units count in full: 61 seconds at a unit of 60 give (61 + 59) / 60 = 2 units. With a
  // month card the wait ends without payment.
  if (!HasMonthCard(call.me))
    Pay(call, {.diamonds = rules["cdFBPrice"].AsInt() * ((left + unit - 1) / unit)});
  ladder.Set("cdDateline", 0);
  return Answer(call);
})

ROUTE_BY_NAME(ladder_buyTimes, "gs", "villagecp/ladder/buyTimes", [](Call& call) {
  BonDocument ladder = Ladder(call);
  const BonValue rules = Rules(call.world);
  if (ladder.GetInt("buyTimes") >= rules["buyTimesMax"].AsInt()) throw Refusal(1, "今天不能再买挑战次数了");
  Pay(call, {.diamonds = rules["buyTimesFB"].AsInt()});
  // Attacks use up `times`, while the limit is tested against `buyTimes`, so both have to grow.
  Gain(ladder, "times", 1);
  Gain(ladder, "buyTimes", 1);
  return Answer(call);
})

// --- the star box ---

// The amount of gold and food is a part of what the player's level makes of it.
struct Prize {
  // The weights in kPrizes add up to 100, so they read as percentages.
  int weight;
  // kind and amount go into the reply as text; field is what Gain raises in the player.
  const char *kind, *amount, *field;
  int perSquare, base;  // 0: the amount itself
};
const Prize kPrizes[] = {{20, "Diamond", "5", "FBMoney", 0, 0},
                         {35, "Gold", "0.05", "money", 100, 100000},
                         {15, "YueLi", "20", "YueLi", 0, 0},
                         {20, "Food", "0.1", "goodsNum", 10, 10000},
                         {10, "monBall", "3", "monBallNum", 0, 0}};

BonDocument OpenBoxes(Call& call) {
  constexpr int kBoxes = 4;
  BonDocument ladder = Ladder(call), box = ladder["ladderStar"].AsBonDocument();
  if (box.GetInt("status") != 1 || box.GetInt("sTime") > Now()) throw Refusal(1, "星宝箱还没有集满");
  std::vector<int> weights;
  // Same order as kPrizes, because the drawn index is used on that table.
  for (const Prize& prize : kPrizes) weights.push_back(prize.weight);
  int level = call.me.GetInt("level");
  BonArray rewards;
  for (int i = 0; i < kBoxes; ++i) {
    const Prize& prize = kPrizes[Draw(weights)];
    // Gold at level 50: 50 * 50 * 100 + 100000 = 350000, of which 0.05 makes 17500.
    double unit = prize.base > 0 ? double(level) * level * prize.perSquare + prize.base : 1;
    // Adding 0.5 before the cut to int rounds to the nearest whole number.
    Gain(call.me, prize.field, int(BonValue(prize.amount).AsDouble() * unit + 0.5));
    // The reply carries the amount from the table, such as "Gold:0.05", and not the sum gained.
    rewards.Add(Concat(prize.kind, ":", prize.amount));
  }
  box.Set("fStar", 0);
  box.Set("status", 0);
  // Until then CollectStars adds nothing to the emptied box.
  box.Set("sTime", Now() + Rules(call.world)["minStarTime"].AsInt());
  BonDocument reply = Answer(call);
  reply.Set("reward", rewards);
  return reply;
}
ROUTE_BY_NAME(ladder_getStarReward, "gs", "villagecp/ladder/getStarReward", OpenBoxes)

// --- seasons and rankings ---

int Diamonds(const BonDocument& row, int place) {
  // The first bound that fits counts: place 10 reads top10, place 11 top50 and place 101 other.
  return row.GetInt(place == 1     ? "top1"
                    : place <= 10  ? "top10"
                    : place <= 50  ? "top50"
                    : place <= 100 ? "top100"
                                   : "other");
}

ROUTE_BY_NAME(ladder_getLeagueReward, "gs", "villagecp/ladder/getLeagueReward", [](Call& call) {
  constexpr int kOrangeFrom = 120;
  BonDocument ladder = Ladder(call);
  if (ladder.GetInt("status") != kRewardWaits) throw Refusal(1, "没有可以领取的赛季奖励");
  int tier = ladder.GetInt("ladderId");
  BonDocument row = call.world.Row("ladder", "ladderId", tier);
  // Two tables share the tier as their key: ladderLeague gives diamonds by place, ladder gives
  // gold in units of ten thousand, so 12 means 120000.
  Gain(call.me, "FBMoney",
       Diamonds(call.world.Row("ladderLeague", "ladderId", tier), ladder.GetInt("myLeagueNo")));
  Gain(call.me, "money", row.GetInt("Gold") * 10000);
  if (call.me.GetInt("level") >= kOrangeFrom) Gain(call.me, "Orange", row.GetInt("Orange"));
  // Leaving kRewardWaits is what makes a second claim fail.
  ladder.Set("status", kRunning);
  return Answer(call);
})

BonDocument Place(const BonDocument& player) {
  const BonValue record = player["myLadder"];
  return {{"uId", player["uId"]},
          {"sId", player["serverId"]},
          {"uName", player["uName"]},
          {"uAvatar", player["uAvatar"]},
          {"lv", player["level"]},
          {"cup", record["cup"]},
          {"ladderId", record["ladderId"]},
          {"leagueATimes", record["leagueATimes"]},
          {"leagueDTimes", record["leagueDTimes"]}};
}

ROUTE_BY_NAME(ladder_showRanking, "gs", "villagecp/ladder/showRanking", [](Call& call) {
  enum { kTier = 1, kFriends = 3 };
  // Type 1 looks at the player's own tier; other types ask Ranking for tier 0.
  int type = call.p.GetInt("type"), tier = type == kTier ? Ladder(call).GetInt("ladderId") : 0;
  int most = Rules(call.world)["topNum"].AsInt(), place = 0;
  BonDocument ranking;
  for (const BonDocument& player : Ranking(call.world, tier)) {
    int uId = player.GetInt("uId");
    bool belongs = type != kFriends || uId == call.uId() || Has(call.me, "friends", uId);
    // The counter moves only for rows that are shown, so friends are numbered 1, 2, 3 whatever
    // their place among all players.
    if (belongs && place < most) ranking.Set(Concat(++place), Place(player));
  }
  return BonDocument{{"showRanking", ranking}};
})

}  // namespace
}  // namespace server
