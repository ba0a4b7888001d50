// Friends: finding, inviting and visiting them.
#include <algorithm>

#include "core/text/split.h"
#include "server/island.h"
#include "server/marriage.h"

namespace server {
namespace {

using game::Concat;

int Asked(Request& ask) {
  return game::ParseInt(ask.p.GetString("fuid", "").view()).value_or(0);
}

// Those whom the player does not know yet, the nearest in level first.
std::vector<int> Strangers(Request& ask) {
  std::vector<std::pair<int, int>> found;
  for (int uId : ask.world.Players()) {
    if (uId == ask.uId() || Has(ask.player, "friends", uId)) continue;
    int apart = std::abs(ask.world.Player(uId).GetInt("level") - ask.player.GetInt("level"));
    found.emplace_back(apart, uId);
  }
  std::sort(found.begin(), found.end());
  std::vector<int> uIds;
  for (auto [apart, uId] : found) uIds.push_back(uId);
  return uIds;
}

BonDocument Invite(Request& ask) {
  constexpr int kAlready = 13, kFull = 16;
  BonDocument other = PlayerBy(ask.world, Asked(ask));
  int uId = other.GetInt("uId"), most = ask.world.Config()["FriendsSeed"]["MaxNum"].AsInt();
  if (uId == ask.uId()) throw Refusal(1, "不能加自己为好友");
  if (int(Others(other, "friends").size()) >= most) throw Refusal(kFull, "对方的好友已经满了");
  if (Has(ask.player, "friends", uId)) throw Refusal(kAlready, "你们已经是好友了");
  if (Has(ask.player, "invites", uId)) {
    Befriend(ask.player, other);
    throw Refusal(kAlready, Concat("你们成了好友：", other.GetString("uName")));
  }
  if (IsNeighbour(other))
    Expect(ask.player, "friend", uId);
  else
    Put(other, "invites", ask.uId());
  return BonDocument();
}

BonDocument Accept(Request& ask) {
  BonDocument other = PlayerBy(ask.world, Asked(ask));
  if (Has(ask.player, "invites", other.GetInt("uId"))) Befriend(ask.player, other);
  return BonDocument();
}

BonDocument BaseInfo(Request& ask) {
  return {{"friends", Bases(ask.world, game::SplitInts(ask.p.GetString("fuids", "").view(), ','))}};
}

BonDocument Recommend(Request& ask) {
  constexpr size_t kPage = 8;
  std::vector<int> all = Strangers(ask);
  size_t pages = std::max<size_t>(1, (all.size() + kPage - 1) / kPage);
  size_t from = size_t(std::max(0, ask.p.GetInt("times") - 1)) % pages * kPage;
  std::vector<int> page(all.begin() + from, all.begin() + std::min(all.size(), from + kPage));
  return {{"matchUser", Bases(ask.world, page)}};
}

BonDocument Search(Request& ask) {
  String name = ask.p.GetString("name", "");
  std::vector<int> found;
  for (int uId : ask.world.Players()) {
    String known = ask.world.Player(uId).GetString("uName", "");
    if (uId != ask.uId() && known.view().find(name.view()) != std::string_view::npos) found.push_back(uId);
  }
  if (name.IsEmpty()) return Recommend(ask);
  return {{"matchUser", Bases(ask.world, found)}};
}

// Neighbours live within some kilometres of wherever the player is.
BonDocument Nearest(Request& ask) {
  constexpr size_t kMost = 20;
  constexpr int kNear = 3000;  // in 1/100000 degree
  auto here = game::SplitInts(ask.p.GetString("latlng", "").view(), ',');
  here.resize(2);
  std::vector<int> all = Strangers(ask);
  all.resize(std::min(all.size(), kMost));
  BonArray near = Bases(ask.world, all);
  for (const BonValue& player : near) {
    int uId = player["uId"].AsInt();
    player.AsBonDocument().Set("lat", here[0] + uId * 977 % kNear - kNear / 2);
    player.AsBonDocument().Set("lng", here[1] + uId * 613 % kNear - kNear / 2);
  }
  return {{"nearestUser", near}};
}

// The island of another player, as a visitor sees it.
BonDocument Visit(Request& ask) {
  BonDocument owner = PlayerBy(ask.world, ask.p.GetInt("ownerid"));
  BonDocument reply{{"friendUser", Base(owner)}};
  for (const char* list : {"mybuildings", "mypets"}) reply.Set(list, All(owner[list].AsBonDocument()));
  for (const char* part : {"myWorship", "myTrade", "myBreed"}) {
    if (owner.Contains(part)) reply.Set(part, owner[part]);
  }
  reply.Set("myCouplePets", CouplePets(ask.world, owner.GetInt("uId")));
  return reply;
}

ROUTE(inviteFriend, "gw", "user/friend/inviteFriend", Invite)
ROUTE(acceptFriend, "gw", "user/friend/acceptFriend", Accept)
ROUTE(baseInfo, "gw", "user/friend/baseInfo", BaseInfo)
ROUTE(search, "gw", "user/friend/search", Search)
ROUTE(getRecommend, "gs", "user/friend/getRecommend", Recommend)
ROUTE(nearest, "gw", "user/friend/nearest", Nearest)
ROUTE(nearestNoMap, "gw", "user/friend/nearestNoMap", Nearest)
ROUTE(friendIsland, "gs", "manor/index/friend", Visit)

ROUTE(getMyFriendInvite, "gw", "user/friend/getMyFriendInvite", [](Request& ask) {
  return BonDocument{{"myFriendInvite", Bases(ask.world, Others(ask.player, "invites"))}};
})

ROUTE(rejectAllAddFriend, "gw", "user/friend/rejectAllAddFriend", [](Request& ask) {
  Social(ask.player).Set("invites", BonDocument());
  return BonDocument();
})

ROUTE(rejectFriend, "gw", "user/friend/rejectFriend", [](Request& ask) {
  Drop(ask.player, "invites", Asked(ask));
  return BonDocument();
})

ROUTE(removeFriend, "gw", "user/friend/removeFriend", [](Request& ask) {
  BonDocument other = PlayerBy(ask.world, Asked(ask));
  Drop(ask.player, "friends", other.GetInt("uId"));
  Drop(other, "friends", ask.uId());
  return BonDocument();
})

}  // namespace
}  // namespace server
