// Friends: finding, inviting and visiting them.
#include <algorithm>

#include "core/text/split.h"
#include "server/island.h"
#include "server/marriage.h"

namespace server {
namespace {

using game::Concat;

int Asked(Call& call) {
  // The id arrives as text; if it is absent or not a number, it becomes 0.
  return game::ParseInt(call.p.GetString("fuid", "").view()).value_or(0);
}

// Those whom the player does not know yet, the nearest in level first.
std::vector<int> Strangers(Call& call) {
  std::vector<std::pair<int, int>> found;
  for (int uId : call.world.Players()) {
    // The player himself and his friends are left out. People who have sent him an invitation
    // still count as strangers.
    if (uId == call.uId() || Has(call.me, "friends", uId)) continue;
    int apart = std::abs(call.world.Player(uId).GetInt("level") - call.me.GetInt("level"));
    found.emplace_back(apart, uId);
  }
  // Pairs sort by the distance in level and then by id, so equal distances have a fixed order, and
  // the pages of Recommend do not shuffle between calls.
  std::sort(found.begin(), found.end());
  std::vector<int> uIds;
  for (auto [apart, uId] : found) uIds.push_back(uId);
  return uIds;
}

BonDocument Invite(Call& call) {
  constexpr int kAlready = 13, kFull = 16;
  BonDocument other = PlayerBy(call.world, Asked(call));
  int uId = other.GetInt("uId"), most = call.world.Config()["FriendsSeed"]["MaxNum"].AsInt();
  if (uId == call.uId()) throw Refusal(1, "不能加自己为好友");
  if (int(Others(other, "friends").size()) >= most) throw Refusal(kFull, "对方的好友已经满了");
  if (Has(call.me, "friends", uId)) throw Refusal(kAlready, "你们已经是好友了");
  // If the other one has already invited the player, this makes them friends at once. The refusal
  // is then only the way to carry the message, and Befriend has to run before it is thrown.
  if (Has(call.me, "invites", uId)) {
    Befriend(call.me, other);
    throw Refusal(kAlready, Concat("你们成了好友：", other.GetString("uName")));
  }
  // For a neighbour the request is noted on the player's own side through Expect. Anyone else
  // finds it among his own invites and has to accept it.
  if (IsNeighbour(other))
    Expect(call.me, "friend", uId);
  else
    Put(other, "invites", call.uId());
  return BonDocument();
}

BonDocument Accept(Call& call) {
  BonDocument other = PlayerBy(call.world, Asked(call));
  // Without an invitation nothing happens, and the reply is the same empty one, so nobody can
  // become a friend unasked.
  if (Has(call.me, "invites", other.GetInt("uId"))) Befriend(call.me, other);
  return BonDocument();
}

BonDocument BaseInfo(Call& call) {
  return {{"friends", Bases(call.world, game::SplitInts(call.p.GetString("fuids", "").view(), ','))}};
}

BonDocument Recommend(Call& call) {
  constexpr size_t kPage = 8;
  std::vector<int> all = Strangers(call);
  // The number of pages is rounded up, 17 strangers making 3. At least one page is kept so that
  // the remainder below never divides by zero.
  size_t pages = std::max<size_t>(1, (all.size() + kPage - 1) / kPage);
  // The client counts from 1, and the pages go round: with 3 pages, times 4 gives 3 % 3 = 0 and
  // shows the first again. Values below 1 show it too.
  size_t from = size_t(std::max(0, call.p.GetInt("times") - 1)) % pages * kPage;
  std::vector<int> page(all.begin() + from, all.begin() + std::min(all.size(), from + kPage));
  return {{"matchUser", Bases(call.world, page)}};
}

BonDocument Search(Call& call) {
  String name = call.p.GetString("name", "");
  std::vector<int> found;
  for (int uId : call.world.Players()) {
    String known = call.world.Player(uId).GetString("uName", "");
    if (uId != call.uId() && known.view().find(name.view()) != std::string_view::npos) found.push_back(uId);
  }
  // An empty name is found in every name and would match all players, so the recommendations are
  // given instead.
  if (name.IsEmpty()) return Recommend(call);
  return {{"matchUser", Bases(call.world, found)}};
}

// Neighbours live within some kilometres of wherever the player is.
BonDocument Nearest(Call& call) {
  constexpr size_t kMost = 20;
  constexpr int kNear = 3000;  // in 1/100000 degree
  auto here = game::SplitInts(call.p.GetString("latlng", "").view(), ',');
  // Exactly two numbers are needed below: missing coordinates become 0, further ones are dropped.
  here.resize(2);
  std::vector<int> all = Strangers(call);
  // Strangers come sorted by level, so the cut keeps the 20 nearest in level, not in place.
  all.resize(std::min(all.size(), kMost));
  BonArray near = Bases(call.world, all);
  for (const BonValue& player : near) {
    int uId = player["uId"].AsInt();
    // The offset depends only on the id, so a player keeps the same place relative to the one who
    // asks. It lies between -1500 and 1499: for id 1001, 977977 % 3000 - 1500 = 1477 for the
    // latitude, and 613613 % 3000 - 1500 = 113 for the longitude.
    player.AsBonDocument().Set("lat", here[0] + uId * 977 % kNear - kNear / 2);
    player.AsBonDocument().Set("lng", here[1] + uId * 613 % kNear - kNear / 2);
  }
  return {{"nearestUser", near}};
}

// The island of another player, as a visitor sees it.
BonDocument Visit(Call& call) {
  BonDocument owner = PlayerBy(call.world, call.p.GetInt("ownerid"));
  BonDocument reply{{"friendUser", Base(owner)}};
  for (const char* list : {"mybuildings", "mypets"}) reply.Set(list, All(owner[list].AsBonDocument()));
  for (const char* part : {"myWorship", "myTrade", "myBreed"}) {
    // Parts the owner does not have are left out of the reply rather than sent empty.
    if (owner.Contains(part)) reply.Set(part, owner[part]);
  }
  reply.Set("myCouplePets", CouplePets(call.world, owner.GetInt("uId")));
  return reply;
}

ROUTE_BY_NAME(inviteFriend, "gw", "user/friend/inviteFriend", Invite)
ROUTE_BY_NAME(acceptFriend, "gw", "user/friend/acceptFriend", Accept)
ROUTE_BY_NAME(baseInfo, "gw", "user/friend/baseInfo", BaseInfo)
ROUTE_BY_NAME(search, "gw", "user/friend/search", Search)
ROUTE_BY_NAME(getRecommend, "gs", "user/friend/getRecommend", Recommend)
ROUTE_BY_NAME(nearest, "gw", "user/friend/nearest", Nearest)
ROUTE_BY_NAME(nearestNoMap, "gw", "user/friend/nearestNoMap", Nearest)
ROUTE_BY_NAME(friendIsland, "gs", "manor/index/friend", Visit)

ROUTE_BY_NAME(getMyFriendInvite, "gw", "user/friend/getMyFriendInvite", [](Call& call) {
  return BonDocument{{"myFriendInvite", Bases(call.world, Others(call.me, "invites"))}};
})

ROUTE_BY_NAME(rejectAllAddFriend, "gw", "user/friend/rejectAllAddFriend", [](Call& call) {
  // The whole list is replaced by an empty one; friends are kept apart from it and stay.
  Social(call.me).Set("invites", BonDocument());
  return BonDocument();
})

ROUTE_BY_NAME(rejectFriend, "gw", "user/friend/rejectFriend", [](Call& call) {
  // The id is used as it came, without looking the player up, so only the player's own list is
  // involved.
  Drop(call.me, "invites", Asked(call));
  return BonDocument();
})

ROUTE_BY_NAME(removeFriend, "gw", "user/friend/removeFriend", [](Call& call) {
  BonDocument other = PlayerBy(call.world, Asked(call));
  // A friendship is recorded with both players, so it is removed from both; otherwise the other
  // one would still list this player.
  Drop(call.me, "friends", other.GetInt("uId"));
  Drop(other, "friends", call.uId());
  return BonDocument();
})

}  // namespace
}  // namespace server
