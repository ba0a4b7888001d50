// What the ladder brings: the star box, the season's reward, a place in the rankings.
#include "data/rules/ladder.h"
#include "net/requests/village_g_to_m.h"
#include "server/competition/competition.h"
#include "server/draws.h"
#include "server/social/social.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- the star box ---

struct Prize {
  // The weights in kPrizes add up to 100, so they can be read as percentages.
  int weight;
  // The amount stays text because the client is sent the same string that the gain is computed
  // from.
  const char *kind, *amount;
  double (*unit)(double level) = nullptr;  // that the amount is a part of
};
const Prize kPrizes[] = {{20, "Diamond", "5"},
                         {35, "Gold", "0.05", LadderRules::BoxGold},
                         {15, "YueLi", "20"},
                         {20, "Food", "0.1", LadderRules::BoxFood},
                         {10, "monBall", "3"}};

// Gives one prize to the player at once and returns it as "kind:amount". For gold and food the
// text names the share, such as "Gold:0.05", not the sum that was added.
BonValue OpenBox(Call& call) {
  std::vector<int> weights;
  for (const Prize& prize : kPrizes) weights.push_back(prize.weight);
  const Prize& prize = kPrizes[Draw(weights)];
  double unit = prize.unit ? prize.unit(call.me.GetInt("level")) : 1;
  // Rounds to the nearest whole number: a share of 0.05 with a unit of 1234 is 61.7 and gives 62.
  // Without a unit the amount counts as it stands.
  Gain(call.me, FieldOf(prize.kind), int(BonValue(prize.amount).AsDouble() * unit + 0.5));
  return Concat(prize.kind, ":", prize.amount);
}

ROUTE([](Call& call, const UL_villagecp_ladder_getStarReward&) {
  constexpr int kBoxes = 4;
  BonDocument box = PreparedLadder(call)["ladderStar"].AsBonDocument();
  // CollectStars sets this status once the box has enough stars.
  Need(box.GetInt("status") == 1 && box.GetInt("sTime") <= Now(), "星宝箱还没有集满");
  BonArray rewards;
  for (int i = 0; i < kBoxes; ++i) rewards.Add(OpenBox(call));
  // Empties the box and closes it for minStarTime seconds. Until sTime has passed, CollectStars
  // adds nothing, so the next box can't be filled straight away.
  box.Set("fStar", 0);
  box.Set("status", 0);
  box.Set("sTime", Now() + call.world.Tables()["ladderOther"]["minStarTime"].AsInt());
  call.reply.Set("reward", rewards);
})

// --- seasons ---

const char* ShareOf(int place) {
  // The first bound that fits counts: place 10 is still "top10", 11 is "top50", and 101 is
  // "other". The results are column names of the ladderLeague table.
  return place == 1     ? "top1"
         : place <= 10  ? "top10"
         : place <= 50  ? "top50"
         : place <= 100 ? "top100"
                        : "other";
}

ROUTE([](Call& call, const UL_villagecp_ladder_getLeagueReward&) {
  BonDocument ladder = PreparedLadder(call);
  Need(ladder.GetInt("status") == kRewardWaits, "没有可以领取的赛季奖励");
  // Tier and place belong to the season that is over, so they are read before the status changes
  // and PreparedLadder runs again below.
  int tier = ladder.GetInt("ladderId");
  BonDocument row = call.world.Row("ladder", "ladderId", tier);
  Gain(call.me, "FBMoney",
       call.world.Row("ladderLeague", "ladderId", tier).GetInt(ShareOf(ladder.GetInt("myLeagueNo"))));
  // The table counts gold in units of ten thousand: 3 means 30000.
  Gain(call.me, "money", row.GetInt("Gold") * 10000);
  if (call.me.GetInt("level") >= LadderRules::kOrangeFrom) Gain(call.me, "Orange", row.GetInt("Orange"));
  // Ends the wait for the reward. Until then CheckAttack refuses the player's attacks and
  // LetRivalsAttack sends nobody; afterwards the reward can't be taken a second time.
  ladder.Set("status", kRunning);
  PreparedLadder(call);  // the place has changed
})

// --- rankings ---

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

ROUTE([](Call& call, const UL_villagecp_ladder_showRanking& asked) {
  enum { kTier = 1, kFriends = 3 };
  // Only the ranking of the player's own tier needs his ladder; the other types ask Ranking for
  // tier 0, and friends are picked out of that below.
  int tier = asked.type == kTier ? PreparedLadder(call).GetInt("ladderId") : 0;
  int most = call.world.Tables()["ladderOther"]["topNum"].AsInt(), place = 0;
  BonDocument ranking;
  for (const BonDocument& player : Ranking(call.world, tier)) {
    int uId = player.GetInt("uId");
    // The player himself is listed among his friends, so that he can compare.
    bool belongs = asked.type != kFriends || uId == call.uId() || Has(call.me, "friends", uId);
    // Places are counted among those shown: if friends stand at 4 and 90 in the whole list, they
    // become "1" and "2". Those after topNum are left out.
    if (belongs && place < most) ranking.Set(Concat(++place), Place(player));
  }
  call.reply.Set("showRanking", ranking);
})

}  // namespace
}  // namespace server
