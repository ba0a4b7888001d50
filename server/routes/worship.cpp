// The beast god's statue: offerings, and visits to the statues of others.
#include <algorithm>

#include "core/text/split.h"
#include "server/social.h"

namespace server {
namespace {

using game::Concat;

BonDocument LevelRow(Call& call, int level) {
  for (const BonValue& row : call.world.Tables()["Worship"]["Items"].AsBonArray()) {
    if (row["wLevel"].AsInt() == level) return row.AsBonDocument();
  }
  throw Refusal(1, "神像还没有建好");
}

// A new day forgets yesterday's visits.
BonDocument Statue(const BonDocument& owner) {
  // player is a second handle on the owner's record, which is how a const owner still gets its
  // statue. Callers count on what they set in the returned document being kept.
  BonDocument player = owner, statue = player["myWorship"].AsBonDocument();
  if (statue.IsNone()) {
    statue = BonDocument{{"uId", player["uId"]}, {"wLevel", 1}, {"wLevelExp", 0}, {"dunExpTimes", 0}};
    player.Set("myWorship", statue);
    // wLv repeats the statue's level on the player. getfriendworship reads 0 there as no statue,
    // so it must be set together with myWorship.
    player.Set("wLv", 1);
  }
  int today = Now() / kDay;
  // Days are counted in whole numbers of kDay. A statue made just above passes through here too,
  // and so gets its counter and its empty lists.
  if (statue.GetInt("lastDateline") != today) {
    statue.Set("lastDateline", today);
    statue.Set("wTimes", 0);
    statue.Set("vuId", "");
    statue.Set("vuIdFrom", "");
  }
  return statue;
}

// Spends points on levels one after another: with 250 held and steps of 100 and 200, the first
// takes 100, and 150 stay towards the second. An upLevelExp of 0 marks the top level, where left
// points are dropped. Nothing is stored until the loop is done, so a missing row throws with the
// old level intact.
void Grow(Call& call, BonDocument owner, int points) {
  BonDocument statue = Statue(owner);
  int level = statue.GetInt("wLevel"), held = statue.GetInt("wLevelExp") + points;
  int needed = LevelRow(call, level).GetInt("upLevelExp");
  while (needed > 0 && held >= needed) {
    held -= needed;
    needed = LevelRow(call, ++level).GetInt("upLevelExp");
  }
  statue.Set("wLevel", level);
  statue.Set("wLevelExp", needed > 0 ? held : 0);
  owner.Set("wLv", level);
}

void AddId(BonDocument statue, const char* list, int uId) {
  String known = statue.GetString(list, "");
  statue.Set(list, known.IsEmpty() ? Concat(uId) : Concat(known, ",", uId));
}

BonDocument Offer(Call& call) {
  BonDocument statue = Statue(call.me), row = LevelRow(call, statue.GetInt("wLevel"));
  int type = call.p.GetInt("type");
  if (type < 1 || type > 3) throw Refusal(1, "没有这种供品");
  if (statue.GetInt("wTimes") >= call.world.Tables()["Worship"]["worshipTimes"].AsInt())
    throw Refusal(1, "今天已经参拜过了");
  auto price = game::Split(row[Concat("expense", type)].AsString(), ':');
  int amount = price.size() > 1 ? game::ParseInt(price[1]).value_or(0) : 0;
  bool isDiamonds = !price.empty() && price[0] == "Diamond";
  Pay(call, {.diamonds = isDiamonds ? amount : 0, .crystals = isDiamonds ? 0 : amount});
  String rewards = row[Concat("reward", type)].AsString();
  for (std::string_view piece : game::SplitFilled(rewards, ';')) {
    auto parts = game::Split(piece, ':');
    int count = parts.size() > 1 ? game::ParseInt(parts[1]).value_or(0) : 0;
    if (parts[0] == "times") Gain(statue, "dunExpTimes", count);
    if (parts[0] == "reputation") Gain(call.me, "reputation", count);
  }
  statue.Set("wTimes", statue.GetInt("wTimes") + 1);
  Grow(call, call.me, row[Concat("worshipExp", type)].AsInt());
  return {{"myWorship", statue}, {"user", Purse(call.me)}};
}

// The reply shows the other one's statue, with the list of the player's own visits.
BonDocument LookUp(Call& call) {
  BonDocument owner = PlayerBy(call.world, call.p.GetInt("fuid")), own = Statue(call.me);
  String seen = own.GetString("vuId", "");
  int most = call.world.Tables()["Worship"]["friendWorshipNum"].AsInt();
  auto visited = game::SplitInts(seen.view(), ',');
  // An owner can stand in vuId once a day, and the length of that list is the number of visits
  // made today, so no other counter is needed.
  if (std::find(visited.begin(), visited.end(), owner.GetInt("uId")) != visited.end() ||
      int(visited.size()) >= most)
    throw Refusal(1, "今天不能再瞻仰了");
  AddId(own, "vuId", owner.GetInt("uId"));
  AddId(Statue(owner), "vuIdFrom", call.uId());
  Grow(call, owner, LevelRow(call, Statue(owner).GetInt("wLevel")).GetInt("worshipExpFriend"));
  if (IsNeighbour(owner)) AddId(own, "vuIdFrom", owner.GetInt("uId"));  // who returns the visit at once
  // A copy, because the next line puts the player's own visits in it; set on the statue itself,
  // they would replace the owner's list.
  BonDocument shown = CopyOf(Statue(owner));
  shown.Set("vuId", own["vuId"]);
  return {{"myWorship", shown}};
}

ROUTE_BY_NAME(getmyworship, "gs", "villagecp/worship2/getmyworship", [](Call& call) {
  return BonDocument{{"myWorship", Statue(call.me)}};
})
ROUTE_BY_NAME(worship, "gs", "villagecp/worship2/worship", Offer)
ROUTE_BY_NAME(friendWorship, "gs", "villagecp/worship2/friendWorship", LookUp)

ROUTE_BY_NAME(getfriendworship, "gs", "villagecp/worship2/getfriendworship", [](Call& call) {
  BonDocument owner = PlayerBy(call.world, call.p.GetInt("fuid"));
  // Asked before Statue, which would build a statue for a player who has none.
  if (owner.GetInt("wLv") == 0) return BonDocument();
  return BonDocument{{"myWorship", Statue(owner)}};
})

}  // namespace
}  // namespace server
