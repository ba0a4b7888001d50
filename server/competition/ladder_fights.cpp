// Fights on the ladder, revenge, and not waiting for the next one.
#include <algorithm>

#include "net/requests/village_g_to_m.h"
#include "server/competition/competition.h"
#include "server/neighbours/neighbours.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

const BonValue Rules(const Call& call) {
  return call.world.Tables()["ladderOther"];
}

// Rivals may have attacked: sends those fights, too.
ROUTE([](Call& call, const UL_villagecp_ladder_getMyLadder&) {
  LetRivalsAttack(call);
  call.reply = {{"myLadder", PreparedLadder(call)},
                {"myLadderAttack", All(call.me["myLadderAttack"].AsBonDocument())}};
})

// --- fights ---

int CollectStars(Call& call, const BonDocument& ladder, int stars) {
  int full = Rules(call)["finishStarNum"].AsInt();
  BonDocument box = ladder["ladderStar"].AsBonDocument();
  // While sTime lies ahead the box is still closed: the stars of such a fight are lost, and the
  // reply's "crown" is 0.
  if (box.GetInt("sTime") > Now()) return 0;
  // Stars above the limit are dropped. If finishStarNum were 20 and the box held 18, a Score of 3
  // would add 2 and return 2.
  stars = std::min(stars, full - box.GetInt("fStar"));
  Gain(box, "fStar", stars);
  box.Set("status", box.GetInt("fStar") >= full ? 1 : 0);
  return stars;
}

// The order decides which message the player gets when several conditions fail. A moment equal to
// Now() already passes.
void CheckAttack(const BonDocument& ladder) {
  Need(ladder.GetInt("status") != kRewardWaits, "上个赛季结束了，请先回竞技场领取奖励");
  Need(ladder.GetInt("times") > 0, "今天的挑战次数用完了");
  Need(ladder.GetInt("cdDateline") <= Now(), "还没到下次挑战的时间");
  Need(ladder["leagueTime"]["sTime"].AsInt() <= Now(), "新赛季还没有开始");
}

// A defeat costs a try and starts the pause just as a victory does. Whoever attacks gives up his
// own shield: with shieldDateline at 0, LetRivalsAttack lets rivals in again.
void CountAttack(Call& call, BonDocument ladder, bool isWon) {
  Gain(ladder, "times", -1);
  if (isWon) Gain(ladder, "leagueATimes", 1);
  ladder.Set("cdDateline", Now() + Rules(call)["cdTime"].AsInt());
  ladder.Set("shieldDateline", 0);
  ladder.Set("isEntry", 1);
}

// Used for ordinary attacks and for revenge. The checks come before the first change, so a refused
// attack costs neither cups nor a try. Cups have to change before the raid is noted, because the
// entry holds what the rival really gained or lost.
bool Beat(Call& call, BonDocument rival, const String& formation, bool isRevenge = false) {
  BonDocument ladder = PreparedLadder(call);
  CheckAttack(ladder);
  LineUp mine = PlayersLineUp(call.world, call.me, formation), theirs = DefendersOf(call.world, rival);
  Need(mine.Count() > 0, "请先布阵");
  BonDocument report = Fight(mine, theirs), result = report["Result"].AsBonDocument();
  bool isWon = IsWon(report);
  // A victory brings the full CupsFor, a defeat costs half of it, rounded down, and no more than
  // the player has. If CupsFor gives 25, a player with 40 cups loses 12 and one with 5 cups loses
  // 5.
  int cups =
      isWon ? CupsFor(mine.cups, theirs.cups) : -std::min(mine.cups, CupsFor(theirs.cups, mine.cups) / 2);
  int gold = isWon ? 100 * call.me.GetInt("level") : 0;
  ChangeCups(call.world, call.me, cups);
  ChangeCups(call.world, rival, -cups);
  // A real player finds the fight among his own raids, so his cups come first here. The report is
  // copied because the same one also goes into the reply.
  if (!IsNeighbour(rival))
    NoteRaid(rival, call.me, CopyOf(report),
             {formation, theirs.cups, mine.cups, CupsOf(call.world, rival) - theirs.cups, isRevenge});
  Gain(call.me, "money", gold);
  CountAttack(call, ladder, isWon);
  result.Set("crown", CollectStars(call, ladder, result.GetInt("Score")));
  NoteFight(call.me, rival, isWon);
  PreparedLadder(call);  // the place has changed
  call.reply = {{"reward", BonDocument{{"cup", cups}, {"Gold", gold}}}, {"result", report}};
  return isWon;
}

ROUTE([](Call& call, const UL_villagecp_ladder_attack& asked) {
  Beat(call, PickRival(call), asked.formation);
})

ROUTE([](Call& call, const UL_villagecp_ladder_revenge& asked) {
  BonDocument raid = call.me["myLadderAttack"][Concat(asked.id)].AsBonDocument();
  // Only a raid that broke the defence can be avenged, and only once. NoteRaid marks raids that
  // were themselves revenge as kWasRevenge, so revenge doesn't go back and forth.
  Need(!raid.IsNone() && !raid.GetBoolean("win") && raid.GetInt("revenged") == kOpen, "这次不能复仇了");
  bool isWon = Beat(call, PlayerBy(call.world, raid.GetInt("fuId")), asked.formation, true);
  // Set after the fight: if Beat refuses, because of the pause for instance, the raid stays open
  // for another try.
  raid.Set("revenged", isWon ? kAvenged : kFailed);
})

ROUTE([](Call& call, const UL_villagecp_ladder_viewReport& asked) {
  call.reply.Set("result", Defence(call, asked.id));
})

// --- for diamonds ---

ROUTE([](Call& call, const UL_villagecp_ladder_clearcd&) {
  BonDocument ladder = PreparedLadder(call);
  const BonValue rules = Rules(call);
  // Each unit that has begun is paid in full: with a unit of 60 seconds and 61 left, (61 + 59) /
  // 60 makes 2. Nothing left costs 0. The lower bound of 1 for the unit prevents a division by
  // zero.
  int left = std::max(0, ladder.GetInt("cdDateline") - Now()),
      unit = std::max(1, rules["cdTimeUnit"].AsInt());
  if (!HasMonthCard(call.me))
    Pay(call, {.diamonds = rules["cdFBPrice"].AsInt() * ((left + unit - 1) / unit)});
  ladder.Set("cdDateline", 0);
})

ROUTE([](Call& call, const UL_villagecp_ladder_buyTimes&) {
  BonDocument ladder = PreparedLadder(call);
  Need(ladder.GetInt("buyTimes") < Rules(call)["buyTimesMax"].AsInt(), "今天不能再买挑战次数了");
  Pay(call, {.diamonds = Rules(call)["buyTimesFB"].AsInt()});
  Gain(ladder, "times", 1);
  Gain(ladder, "buyTimes", 1);
})

}  // namespace
}  // namespace server
