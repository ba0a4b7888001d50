// Newcomers who level up fast, and who is ahead.
#include <algorithm>
#include <vector>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/pets.h"
#include "server/rewards.h"
#include "server/social.h"

namespace server {
namespace {

using game::Concat;

// Rewards players who reach levels soon after registration, and ranks players by level. The state
// of a reward is stored in the player's myNoviceLvReward under "reward" plus the name of its row,
// and moves from kOpen through kEarned to kTaken. NoteLevelRush makes the first step and the claim
// route the second; the route calls NoteLevelRush itself, so a level just reached can be claimed
// in the same request.
enum State { kOpen, kEarned, kTaken };

BonDocument Earned(Call& call) {
  BonDocument earned = call.me.EnsureBonDocument("myNoviceLvReward");
  earned.Set("uId", call.uId());
  return earned;
}

ROUTE_BY_NAME(getLvReward, "gs", "villagecp/user/getLvReward", [](Call& call) {
  NoteLevelRush(call);
  String key = call.p["type"].AsString();
  BonDocument row = call.world.Tables()["LevelRush"][key.view()].AsBonDocument(), earned = Earned(call);
  std::string reward = Concat("reward", key);
  // Unknown rows, rewards not yet earned and rewards already taken are refused alike.
  if (row.IsNone() || earned.GetInt(reward) != kEarned) throw Refusal(1, "还不能领取这份奖励");
  earned.Set(reward, int(kTaken));
  Gain(call.me, "FBMoney", row["reward"]["Diamond"].AsInt());
  // Of the ids in the list, the first is the pet that is given.
  BonDocument pet = WinPet(call, game::SplitInts(row["reward"]["pet"].AsString().view(), ',').at(0));
  return BonDocument{{"newPets", BonArray{pet}},
                     {"myPetsOnce", call.me["myPetsOnce"]},
                     {"myNoviceLvReward", earned},
                     {"user", Purse(call.me)}};
})

ROUTE_BY_NAME(actRushLv_showRanking, "gs", "villagecp/actRushLv/showRanking", [](Call& call) {
  constexpr int kHour = 3600, kShown = 50;
  std::vector<BonDocument> players;
  for (int uId : call.world.Players()) players.push_back(call.world.Player(uId));
  auto since = [](const BonDocument& player) {
    int date = player.GetInt("lvTime", player.GetInt("registerDate"));
    // With neither date known, one is made up from the id: at 10:25, id 95 gives 95 % 90 = 5 hours
    // before 10:00, so 05:00.
    return date > 0 ? date : Now() / kHour * kHour - player.GetInt("uId") % 90 * kHour;
  };
  std::ranges::stable_sort(players, [&](const BonDocument& a, const BonDocument& b) {
    // Higher level first, then the earlier date; full ties keep the order of Players().
    int levelA = a.GetInt("level"), levelB = b.GetInt("level");
    return levelA != levelB ? levelA > levelB : since(a) < since(b);
  });
  BonArray ranking;
  for (const BonDocument& player : players) {
    if (ranking.Count() == kShown) break;
    ranking.Add(BonDocument{{"uId", player["uId"]},
                            {"sId", player["serverId"]},
                            {"uName", player["uName"]},
                            {"uAvatar", player["uAvatar"]},
                            {"lv", player["level"]},
                            {"lvTime", since(player)},
                            {"rank", ranking.Count() + 1}});
  }
  return BonDocument{{"myActRushLv", BonDocument{{"ranking", ranking}}}};
})

}  // namespace

void NoteLevelRush(Call& call) {
  BonDocument earned = Earned(call);
  for (const BonElement& row : call.world.Tables()["LevelRush"].AsBonDocument()) {
    std::string reward = Concat("reward", row.name);
    // The last second of the time still counts.
    bool isInTime = Now() <= call.me.GetInt("registerDate") + row.value["day"].AsInt() * kDay;
    bool isHighEnough = call.me.GetInt("level") >= row.value["lv"].AsInt();
    // Testing for kOpen keeps a taken reward from becoming earned again. Once earned, a reward can
    // be claimed even after the days have run out.
    if (earned.GetInt(reward) == kOpen && isInTime && isHighEnough) earned.Set(reward, int(kEarned));
  }
}

}  // namespace server
