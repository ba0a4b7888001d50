// Friends: finding, inviting and visiting them.
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>

#include "core/text/split.h"
#include "data/rules/invitations.h"
#include "net/requests/manor.h"
#include "net/requests/world.h"
#include "server/marriage/marriage.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// Ids come as text here; one that does not parse is looked up as player 0.
BonDocument PlayerNamed(Call& call, const String& uId) {
  return PlayerBy(call.world, ParseInt(uId.view()).value_or(0));
}

// The player's friends, or those whom he does not know yet, the nearest in level first.
std::vector<int> ByLevel(Call& call, bool areFriends) {
  // Pairs of level distance and id: sorting compares the distance first and the id next, so
  // players equally far apart keep a fixed order and the pages of Recommend stay the same while
  // nobody changes.
  std::vector<std::pair<int, int>> found;
  for (int uId : call.world.Players()) {
    // Skips the player himself and whoever is on the wrong side of the friends list.
    if (uId == call.uId() || Has(call.me, "friends", uId) != areFriends) continue;
    int apart = std::abs(call.world.Player(uId).GetInt("level") - call.me.GetInt("level"));
    found.emplace_back(apart, uId);
  }
  std::ranges::sort(found);
  std::vector<int> uIds;
  for (auto [apart, uId] : found) uIds.push_back(uId);
  return uIds;
}

// --- finding ---

void Recommend(Call& call, int times) {
  constexpr size_t kPage = 8;
  std::vector<int> all = ByLevel(call, false);
  // Rounds up, so 17 strangers make (17 + 7) / 8 = 3 pages. With nobody left it is still 1, as the
  // remainder below must not divide by zero.
  size_t pages = std::max<size_t>(1, (all.size() + kPage - 1) / kPage);
  // The client counts from 1, and after the last page the first one follows: with 3 pages, times 4
  // gives 3 % 3 = 0. Zero and negative numbers mean the first page.
  size_t from = size_t(std::max(0, times - 1)) % pages * kPage;
  // The last page may be short: of 17 players, the page from 16 ends at 17 and holds one.
  std::vector<int> page(all.begin() + long(from), all.begin() + long(std::min(all.size(), from + kPage)));
  call.reply.Set("matchUser", Bases(call.world, page));
}

ROUTE([](Call& call, const UL_user_friend_getRecommend& asked) { Recommend(call, asked.times); })

ROUTE([](Call& call, const UL_user_friend_search& asked) {
  // Every name contains the empty text, so a search for nothing would find the whole world; it
  // shows the first recommendations instead.
  if (asked.name.IsEmpty()) return Recommend(call, 1);
  std::vector<int> found;
  for (int uId : call.world.Players()) {
    String known = call.world.Player(uId).GetString("uName", "");
    // A part of the name is enough, but upper and lower case have to match.
    if (uId != call.uId() && known.view().find(asked.name.view()) != std::string_view::npos)
      found.push_back(uId);
  }
  call.reply.Set("matchUser", Bases(call.world, found));
})

ROUTE([](Call& call, const UL_user_friend_baseInfo& asked) {
  call.reply.Set("friends", Bases(call.world, SplitInts(asked.fuids.view(), ',')));
})

// --- on the map, in 1/100000 degree ---

struct Place {
  // Both at 0 mean that the place is unknown; PlaceOf and the nearest route test for that.
  double lat = 0, lng = 0;
};

// Expects "lat,lng". With fewer than two parts the place stays unknown, and a part that is no
// number counts as 0. The copies into std::string are needed because strtod reads up to a closing
// zero, which a view need not have.
Place PlaceIn(const String& text) {
  auto parts = Split(text.view(), ',');
  if (parts.size() < 2) return {};
  return {std::strtod(std::string(parts[0]).c_str(), nullptr),
          std::strtod(std::string(parts[1]).c_str(), nullptr)};
}

// Neighbours live within a kilometre of wherever the player is, each always in the same direction; so do
// players who haven't said where they are.
Place PlaceOf(const BonDocument& player, Place here) {
  constexpr int kNear = 2000;
  int uId = player.GetInt("uId");
  Place told{double(player.GetInt("lat")), double(player.GetInt("lng"))};
  // A place stored with a neighbour is ignored; only a player's own counts, and only when it isn't
  // 0,0.
  if (!IsNeighbour(player) && (told.lat != 0 || told.lng != 0)) return told;
  // The remainders run from 0 to 1999, so the offsets run from -1000 to 999. Player 5 gets 4885 %
  // 2000 - 1000 = -115 for lat and 3065 % 2000 - 1000 = 65 for lng. The offset hangs on the id
  // alone, so it is the same at every call.
  return {here.lat + uId * 977 % kNear - kNear / 2, here.lng + uId * 613 % kNear - kNear / 2};
}

void TellNearest(Call& call, Place here) {
  constexpr size_t kMost = 20;  // of each
  // Turns the map's units into radians, as std::cos needs them.
  constexpr double kUnit = std::numbers::pi / 180 / 100000;
  std::vector<int> all;
  for (bool areFriends : {false, true}) {  // whoever has become a friend is still there
    std::vector<int> some = ByLevel(call, areFriends);
    // The cut comes before the sorting by distance: it keeps the 20 nearest in level of either
    // group, so a player close by may be missing when his level is far off.
    all.insert(all.end(), some.begin(), some.begin() + long(std::min(some.size(), kMost)));
  }
  auto placeOf = [&](int uId) { return PlaceOf(call.world.Player(uId), here); };
  // Degrees of longitude shrink towards the poles, so their difference is scaled by the cosine of
  // the latitude: at 60 degrees it counts half. One factor, taken here, serves the whole list.
  std::ranges::sort(all, {}, [&, narrow = std::cos(here.lat * kUnit)](int uId) {
    return std::hypot(placeOf(uId).lat - here.lat, (placeOf(uId).lng - here.lng) * narrow);
  });
  BonArray near = Bases(call.world, all);
  for (const BonValue& player : near) {
    Place place = placeOf(player["uId"].AsInt());
    // Sends the same place that the sorting used, in whole units, so that neighbours and players
    // without a place show up around here too.
    player.AsBonDocument().Set("lat", int(place.lat));
    player.AsBonDocument().Set("lng", int(place.lng));
  }
  call.reply.Set("nearestUser", near);
}

// The request has the corners of the visible map: its middle counts while the player's place is unknown.
ROUTE([](Call& call, const UL_user_friend_nearest&) {
  Place home{double(call.me.GetInt("lat")), double(call.me.GetInt("lng"))};
  const BonValue area = call.p["area"];
  Place from = PlaceIn(area["a"].AsString()), to = PlaceIn(area["d"].AsString());
  bool isKnown = home.lat != 0 || home.lng != 0;
  // The corners "a" and "d" are averaged: latitudes 10 and 30 give 20. Without them both places
  // are 0,0, and so is the middle.
  TellNearest(call, isKnown ? home : Place{(from.lat + to.lat) / 2, (from.lng + to.lng) / 2});
})

ROUTE([](Call& call, const UL_user_friend_nearestNoMap& asked) { TellNearest(call, PlaceIn(asked.latlng)); })

// --- invitations ---

ROUTE([](Call& call, const UL_user_friend_inviteFriend& asked) {
  using namespace InvitationCode;
  BonDocument other = PlayerNamed(call, asked.fuid);
  int uId = other.GetInt("uId"), most = call.world.Config()["FriendsSeed"]["MaxNum"].AsInt();
  Need(uId != call.uId(), "不能加自己为好友");
  if (int(Others(other, "friends").size()) >= most) throw Refusal(kFull, "对方的好友已经满了");
  if (Has(call.me, "friends", uId)) throw Refusal(kAlreadyFriends, "你们已经是好友了");
  // The other one's invitation is already here, so no second one is stored. This comes after the
  // checks for a full list and for an old friendship.
  if (Has(call.me, "invites", uId)) {  // each wanted the other: the code says that they are friends now
    AcceptInvitation(call.me, other);
    call.reply = {{"code", int(kAlreadyFriends)},
                  {"message", Concat("你们成了好友：", other.GetString("uName"))}};
    return;
  }
  // A neighbour gets no entry among his invites; what the player awaits is noted with the player
  // himself. Another player finds the sender's id in his "invites", which acceptFriend asks for.
  if (IsNeighbour(other))
    Expect(call.me, "friend", uId);
  else
    Put(other, "invites", call.uId());
  String text = Concat("邀请送到", other.GetString("uName"), "那里了，等等回音吧。");
  call.reply = {{"code", int(kSent)}, {"message", text}};
})

ROUTE([](Call& call, const UL_user_friend_getMyFriendInvite&) {
  call.reply.Set("myFriendInvite", Bases(call.world, Others(call.me, "invites")));
})

ROUTE([](Call& call, const UL_user_friend_acceptFriend& asked) {
  // Set before the lookup and the check, so that a refusal from either already finds this code.
  call.refusal = kNoSuccess;
  BonDocument other = PlayerNamed(call, asked.fuid);
  // Only somebody who has invited the player can be accepted, so a friendship always takes the
  // will of both.
  Need(Has(call.me, "invites", other.GetInt("uId")), "这个邀请已经不在了");
  AcceptInvitation(call.me, other);
})

ROUTE([](Call& call, const UL_user_friend_rejectAllAddFriend&) {
  Social(call.me).Set("invites", BonDocument());
})

ROUTE([](Call& call, const UL_user_friend_rejectFriend& asked) {
  Drop(call.me, "invites", ParseInt(asked.fuid.view()).value_or(0));
})

ROUTE([](Call& call, const UL_user_friend_removeFriend& asked) {
  EndFriendship(call.me, PlayerNamed(call, asked.fuid));
})

// --- the island of another player, as a visitor sees it ---

ROUTE([](Call& call, const UL_manor_index_friend& asked) {
  BonDocument owner = PlayerBy(call.world, asked.ownerid);
  call.reply.Set("friendUser", Base(owner));
  for (const char* list : {"mybuildings", "mypets"}) call.reply.Set(list, All(owner[list].AsBonDocument()));
  for (const char* part : {"myWorship", "myTrade", "myBreed"}) {
    // What the owner doesn't have is left out of the reply, whereas the two lists above are always
    // set.
    if (owner.Contains(part)) call.reply.Set(part, owner[part]);
  }
  call.reply.Set("myCouplePets", CouplePets(call.world, asked.ownerid));
})

}  // namespace
}  // namespace server
