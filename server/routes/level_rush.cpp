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

enum State { kOpen, kEarned, kTaken };

BonDocument Earned(Request& ask) {
  BonDocument earned = ask.player.EnsureBonDocument("myNoviceLvReward");
  earned.Set("uId", ask.uId());
  return earned;
}

ROUTE(getLvReward, "gs", "villagecp/user/getLvReward", [](Request& ask) {
  NoteLevelRush(ask);
  String key = ask.p["type"].AsString();
  BonDocument row = ask.world.Tables()["LevelRush"][key.view()].AsBonDocument(), earned = Earned(ask);
  std::string reward = Concat("reward", key);
  if (row.IsNone() || earned.GetInt(reward) != kEarned) throw Refusal(1, "还不能领取这份奖励");
  earned.Set(reward, int(kTaken));
  Gain(ask.player, "FBMoney", row["reward"]["Diamond"].AsInt());
  BonDocument pet = WinPet(ask, game::SplitInts(row["reward"]["pet"].AsString().view(), ',').at(0));
  return BonDocument{{"newPets", BonArray{pet}},
                     {"myPetsOnce", ask.player["myPetsOnce"]},
                     {"myNoviceLvReward", earned},
                     {"user", Purse(ask.player)}};
})

ROUTE(actRushLv_showRanking, "gs", "villagecp/actRushLv/showRanking", [](Request& ask) {
  constexpr int kHour = 3600, kShown = 50;
  std::vector<BonDocument> players;
  for (int uId : ask.world.Players()) players.push_back(ask.world.Player(uId));
  auto since = [](const BonDocument& player) {
    int date = player.GetInt("lvTime", player.GetInt("registerDate"));
    return date > 0 ? date : Now() / kHour * kHour - player.GetInt("uId") % 90 * kHour;
  };
  std::ranges::stable_sort(players, [&](const BonDocument& a, const BonDocument& b) {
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

void NoteLevelRush(Request& ask) {
  constexpr int kDay = 86400;
  BonDocument earned = Earned(ask);
  for (const BonElement& row : ask.world.Tables()["LevelRush"].AsBonDocument()) {
    std::string reward = Concat("reward", row.name);
    bool isInTime = Now() <= ask.player.GetInt("registerDate") + row.value["day"].AsInt() * kDay;
    bool isHighEnough = ask.player.GetInt("level") >= row.value["lv"].AsInt();
    if (earned.GetInt(reward) == kOpen && isInTime && isHighEnough) earned.Set(reward, int(kEarned));
  }
}

}  // namespace server
