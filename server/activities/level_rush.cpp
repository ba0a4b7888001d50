// Newcomers who level up fast, and who is ahead.
#include <algorithm>
#include <vector>

#include "core/text/split.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "server/activities/activities.h"
#include "server/day.h"
#include "server/neighbours/neighbours.h"
#include "server/pets/pets.h"
#include "server/purse.h"

namespace server {
namespace {

using namespace game;  // its requests

// Saved in the player's record. kOpen has to stay 0, because a reward that was never noted reads
// as 0.
enum State { kOpen, kEarned, kTaken };

// Runs with the daily work as well as from PrepareActivities; repeating it changes nothing that is
// already earned or taken.
EVERY_DAY(NoteLevelRush)

ROUTE([](Call& call, const UL_villagecp_user_getLvReward& asked) {
  BonDocument row = call.world.Tables()["LevelRush"][Concat(asked.type)].AsBonDocument(),
              earned = call.me.EnsureBonDocument("myNoviceLvReward");
  std::string reward = Concat("reward", asked.type);
  Need(!row.IsNone() && earned.GetInt(reward) == kEarned, "还不能领取这份奖励");
  // From here on a second request fails the check above, which accepts only kEarned.
  earned.Set(reward, int(kTaken));
  Gain(call.me, "FBMoney", row["reward"]["Diamond"].AsInt());
  // The table may list several numbers for the pet; the first is the species.
  int species = SplitInts(row["reward"]["pet"].AsString().view(), ',').at(0);
  call.reply.Set("newPets", BonArray{WinPet(call, species)});
})

ROUTE([](Call& call, const UL_villagecp_actRushLv_showRanking&) {
  constexpr int kShown = 50;
  std::vector<BonDocument> players;
  for (int uId : call.world.Players()) players.push_back(call.world.Player(uId));
  // Higher levels come first through the minus sign, and among equals whoever reached the level
  // earlier. Players equal in both keep the order in which the world lists them.
  std::ranges::stable_sort(players, {}, [&](const BonDocument& player) {
    return std::pair(-player.GetInt("level"), LevelSince(call.world, player));
  });
  BonArray ranking;
  for (const BonDocument& player : players) {
    // The cut comes after sorting all players, so the list holds the best fifty and not the first
    // fifty found.
    if (ranking.Count() == kShown) break;
    ranking.Add(BonDocument{{"uId", player["uId"]},
                            {"sId", player["serverId"]},
                            {"uName", player["uName"]},
                            {"uAvatar", player["uAvatar"]},
                            {"lv", player["level"]},
                            {"lvTime", LevelSince(call.world, player)},
                            {"rank", ranking.Count() + 1}});
  }
  call.reply.Set("myActRushLv", BonDocument{{"ranking", ranking}});
})

}  // namespace

void NoteLevelRush(Call& call) {
  BonDocument earned = call.me.EnsureBonDocument("myNoviceLvReward");
  earned.Set("uId", call.uId());
  for (const BonElement& row : call.world.Tables()["LevelRush"].AsBonDocument()) {
    std::string reward = Concat("reward", row.name);
    // The deadline is counted in full days from the moment of registration and includes its last
    // second: with `day` 3 it is three times 24 hours later, not a midnight.
    bool isInTime = Now() <= call.me.GetInt("registerDate") + row.value["day"].AsInt() * kDay;
    bool isHighEnough = call.me.GetInt("level") >= row.value["lv"].AsInt();
    // Only an open reward can become earned, so a taken one never comes back, and one earned in
    // time stays earned after the deadline.
    if (earned.GetInt(reward) == kOpen && isInTime && isHighEnough) earned.Set(reward, int(kEarned));
  }
}

}  // namespace server
