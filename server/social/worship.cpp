// The beast god's statue: offerings, and visits to the statues of others. It remembers the visits of today.
#include <algorithm>

#include "core/text/split.h"
#include "data/seeds/building_type.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/guild/guild.h"
#include "server/village/island.h"

namespace server {

// Makes the statue at level 1. "wLv" on the player repeats its level, and 0 there means no statue,
// which the visits by guild members and the view of a friend's statue go by.
BonDocument Statue(BonDocument player) {
  if (!player.Contains("myWorship")) {
    player.Set("myWorship",
               BonDocument{{"uId", player["uId"]}, {"wLevel", 1}, {"wLevelExp", 0}, {"dunExpTimes", 0}});
    player.Set("wLv", 1);
  }
  return player["myWorship"].AsBonDocument();
}

namespace {

using namespace game;  // its requests

BonValue Rules(Call& call) {
  return call.world.Tables()["Worship"];
}

EVERY_DAY([](Call& call) {
  // Read straight from the record: Statue would make one for a player who has none yet.
  BonDocument statue = call.me["myWorship"].AsBonDocument();
  if (statue.IsNone()) return;
  statue.Set("lastDateline", Now());
  // A new day frees both the offerings counted in "wTimes" and the places in the two lists of
  // visits.
  statue.Set("wTimes", 0);
  for (const char* visits : {"vuId", "vuIdFrom"}) statue.Set(visits, "");
})

BonDocument LevelRow(Call& call, int level) {
  for (const BonValue& row : Rules(call)["Items"].AsBonArray()) {
    if (row["wLevel"].AsInt() == level) return row.AsBonDocument();
  }
  throw Refusal(1, "神像还没有建好");
}

// Climbs as many levels as the points pay for. With 100 and then 150 needed, 80 held and 200 added
// make 280, which leaves 180 at the second level and 30 at the third. An "upLevelExp" of 0 marks
// the top, where the rest is dropped. The new level is stored only after the loop, so a level
// without a row refuses before the climb is half written.
void Grow(Call& call, BonDocument owner, int points) {
  BonDocument statue = Statue(owner);
  int before = statue.GetInt("wLevel"), level = before, held = statue.GetInt("wLevelExp") + points;
  int needed = LevelRow(call, level).GetInt("upLevelExp");
  while (needed > 0 && held >= needed) {
    held -= needed;
    needed = LevelRow(call, ++level).GetInt("upLevelExp");
  }
  statue.Set("wLevel", level);
  statue.Set("wLevelExp", needed > 0 ? held : 0);
  owner.Set("wLv", level);
  if (IsNeighbour(owner) && level > before) Gain(Private(owner), kByVisits, level - before);
}

// --- offerings ---

// "YueLi:50" or "Diamond:20"; "times:2;reputation:6"
std::pair<std::string, int> KindAndCount(std::string_view text) {
  // A missing or unreadable count gives 0.
  auto parts = Split(text, ':');
  return {std::string(parts[0]), parts.size() > 1 ? ParseInt(parts[1]).value_or(0) : 0};
}

ROUTE([](Call& call, const UL_villagecp_worship2_worship& asked) {
  call.refusal = kNoSuccess;
  // The row is that of the level before the offering and serves to the end, even if Grow lifts the
  // statue in the last step.
  BonDocument statue = Statue(call.me), row = LevelRow(call, statue.GetInt("wLevel"));
  Need(asked.type >= 1 && asked.type <= 3, "没有这种供品");
  Need(statue.GetInt("wTimes") < Rules(call)["worshipTimes"].AsInt(), "今天已经参拜过了");
  String price = row[Concat("expense", asked.type)].AsString(),
         rewards = row[Concat("reward", asked.type)].AsString();
  auto [currency, amount] = KindAndCount(price.view());
  bool isDiamonds = currency == "Diamond";
  // Whatever isn't "Diamond" is charged as crystals, so "YueLi:50" costs 50 of them. The checks
  // stand before this, so an offering they refuse costs nothing.
  Pay(call, {.diamonds = isDiamonds ? amount : 0, .crystals = isDiamonds ? 0 : amount});
  for (std::string_view piece : SplitFilled(rewards.view(), ';')) {
    auto [kind, count] = KindAndCount(piece);
    if (kind == "times") Gain(statue, "dunExpTimes", count);
    if (kind == "reputation") Gain(call.me, "reputation", count);
  }
  Gain(statue, "wTimes", 1);
  Grow(call, call.me, row[Concat("worshipExp", asked.type)].AsInt());
})

// --- visits ---

// Notes a visit; false if that player was on the list today, or the list is full.
bool NoteVisit(BonDocument statue, const char* list, int uId, int most) {
  String known = statue.GetString(list, "");
  auto visits = SplitFilled(known.view(), ',');
  if (int(visits.size()) >= most || HasPiece(known.view(), ',', Concat(uId))) return false;
  // The list is one text: "502" becomes "502,505".
  statue.Set(list, visits.empty() ? Concat(uId) : Concat(known, ",", uId));
  return true;
}

// Past the limit, or on a second visit the same day, a player's statue simply doesn't grow; there
// is no refusal. A neighbour's takes every visit and lists none.
void Visit(Call& call, BonDocument owner, int guest) {
  int most = Rules(call)["vfriendFromWorshipNum"].AsInt();
  if (!IsNeighbour(owner) && !NoteVisit(Statue(owner), "vuIdFrom", guest, most)) return;
  Grow(call, owner, LevelRow(call, Statue(owner).GetInt("wLevel")).GetInt("worshipExpFriend"));
}

// The reply shows the other one's statue, with the list of the player's own visits.
ROUTE([](Call& call, const UL_villagecp_worship2_friendWorship& asked) {
  BonDocument owner = PlayerBy(call.world, asked.fuid), own = Statue(call.me);
  int most = Rules(call)["friendWorshipNum"].AsInt();
  // NoteVisit writes as it checks, so the test for the player's own uId stands before it. The
  // visit is used up even if the owner's list is full and the statue there doesn't grow.
  Need(asked.fuid != call.uId() && NoteVisit(own, "vuId", asked.fuid, most), "今天不能再瞻仰了");
  Visit(call, owner, call.uId());
  // A copy, since "vuId" is overwritten for the reply and the owner's own list must stay.
  BonDocument shown = CopyOf(Statue(owner));
  shown.Set("vuId", own["vuId"]);
  call.reply.Set("myWorship", shown);
})

// Members of the player's guild come by, one in the morning, two more during the day.
MEANWHILE([](Call& call, int) {
  constexpr int kVisits = 3, kEvery = 8 * kHour;
  if (LevelOfBuilding(call, Building_兽神殿) > 0) Statue(call.me);
  BonDocument guild = GuildOf(call.world, call.uId()), statue = call.me["myWorship"].AsBonDocument();
  if (guild.IsNone() || statue.IsNone()) return;
  std::vector<int> members = NeighboursIn(call.world, guild);
  std::erase_if(members, [&](int uId) { return call.world.Player(uId).GetInt("wLv") == 0; });
  // Nine hours into the day gives 1 + 1 = 2 visits. Each run begins again at the day's first
  // member, and NoteVisit turns away those already listed. With no members `due` is 0, so the
  // modulo below isn't reached.
  int today = call.world.StartOfToday(), day = call.world.Clock().DayOf(today),
      due = std::min({kVisits, 1 + (Now() - today) / kEvery, int(members.size())});
  for (int i = 0; i < due; ++i) Visit(call, call.me, members[size_t(day + i) % members.size()]);
})

// --- looking ---

ROUTE([](Call& call, const UL_villagecp_worship2_getmyworship&) {
  call.reply.Set("myWorship", Statue(call.me));
})

ROUTE([](Call& call, const UL_villagecp_worship2_getfriendworship& asked) {
  BonDocument owner = PlayerBy(call.world, asked.fuid);
  // An owner without a statue leaves "myWorship" out of the reply, and looking doesn't make one.
  if (owner.GetInt("wLv") > 0) call.reply.Set("myWorship", Statue(owner));
})

}  // namespace
}  // namespace server
