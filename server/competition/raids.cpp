// Rivals who attack the player's defence while nobody is at home. Their battles are kept for a while.
#include <algorithm>

#include "core/text/split.h"
#include "server/competition/competition.h"
#include "server/draws.h"
#include "server/neighbours/neighbours.h"

namespace server {

using game::Concat;

namespace {

// Creates the document if it's missing; what callers set in it goes into the player's own record.
BonDocument Raids(BonDocument player) {
  return Private(player).EnsureBonDocument("raids");
}

// Turns a list of pet ids into a list of their species, leaving out ids for which the player has
// no pet. If only 12 and 7 exist, with the species 3 and 9, "12,5,7" becomes "3,9".
String Species(const BonDocument& player, const String& formation) {
  std::string text;
  for (int id : game::SplitInts(formation.view(), ',')) {
    BonValue species = player["mypets"][Concat(id)]["pId"];
    if (!species.IsNone()) text += Concat(text.empty() ? "" : ",", species.AsInt());
  }
  return text;
}

String DefenceOf(const BonDocument& player) {
  return player.GetString("myformation", "");
}

// Beat from the other side: the rival is the attacker, so his line-up comes first and IsWon means
// that the defence fell.
void Attack(Call& call, const BonDocument& rival, bool isRevenge, int time) {
  BonDocument player = call.me;
  LineUp theirs = DefendersOf(call.world, rival);
  LineUp mine = DefendersOf(call.world, player);
  BonDocument report = Fight(theirs, mine);
  bool held = !IsWon(report);
  // Holding out earns half of CupsFor, a defeat costs half, and never more than the player has. If
  // CupsFor gives 31, that is 15 either way.
  int change =
      held ? CupsFor(mine.cups, theirs.cups) / 2 : -std::min(mine.cups, CupsFor(theirs.cups, mine.cups) / 2);
  NoteRaid(player, rival, report, {DefenceOf(rival), mine.cups, theirs.cups, change, isRevenge, time});
  ChangeCups(call.world, player, change);
  ChangeCups(call.world, rival, -change);
}

// When the player's cups last changed.
int LastFight(const BonDocument& player) {
  // Takes the later of the player's own last attack, noted by NoteFight, and the latest raid still
  // in his list.
  int last = player[kPrivate]["raids"]["fought"].AsInt();
  for (const BonElement& raid : player["myLadderAttack"].AsBonDocument())
    last = std::max(last, raid.value["dateline"].AsInt());
  return last;
}

}  // namespace

// Here the player is the one who was attacked, while the report is the attacker's, hence the
// negation. Beat calls this for a rival who is a real player, Attack for the player himself.
void NoteRaid(BonDocument player, const BonDocument& rival, const BonDocument& report, const Raid& raid) {
  constexpr int kShield = 3600;  // seconds in which nobody comes
  bool held = !IsWon(report);
  // The entry and its report share this id; revenge and Defence look them up by it.
  int id = World::NextId(player, "raid");
  BonDocument entry{{"id", id},
                    {"myCup", raid.cups},
                    {"myFMonsters", Species(player, DefenceOf(player))},
                    {"fuId", rival["uId"]},
                    {"fsId", rival["serverId"]},
                    {"fuName", rival["uName"]},
                    {"fuAvatar", rival["uAvatar"]},
                    {"fCup", raid.rivalsCups},
                    {"fFMonsters", Species(rival, raid.formation)},
                    {"win", held},
                    {"cup", raid.change},
                    {"dateline", raid.time},
                    {"revenged", raid.isRevenge ? kWasRevenge : kOpen}};
  player.EnsureBonDocument("myLadderAttack").Set(Concat(id), entry);
  Raids(player).EnsureBonDocument("reports").Set(Concat(id), report);
  BonDocument ladder = player["myLadder"].AsBonDocument();
  if (held) Gain(ladder, "leagueDTimes", 1);
  // The shield counts from now, not from the moment given to the raid, so a loss also stops the
  // remaining raids in LetRivalsAttack. A defeat that cost no cups brings no shield.
  if (raid.change < 0) ladder.Set("shieldDateline", Now() + kShield);
}

void ForgetOldRaids(BonDocument player) {
  constexpr int kKept = 8;
  // Both lists get an entry in the same NoteRaid and lose them from the front alike, so an entry
  // and its report go together.
  for (BonDocument list :
       {player["myLadderAttack"].AsBonDocument(), Raids(player)["reports"].AsBonDocument()})
    while (list.Count() > kKept) list.Remove(list.At(0).name.view());
}

int ReadyFor(const BonDocument& player) {
  constexpr int kAtFirst = 50;
  BonValue ready = player[kPrivate]["raids"]["readyFor"];
  return ready.IsNone() ? kAtFirst : ready.AsInt();
}

void NoteFight(BonDocument player, const BonDocument& rival, bool isWon) {
  constexpr int kVictory = 2, kDefeat = -5, kLeast = 50, kMost = 150;
  BonDocument raids = Raids(player);
  // Victories raise the value slowly and defeats lower it faster: from 60 it goes to 62 or 55. It
  // stays between 50 and 150, so a defeat at 52 gives 50.
  raids.Set("readyFor", std::clamp(ReadyFor(player) + (isWon ? kVictory : kDefeat), kLeast, kMost));
  raids.Set("fought", Now());
  // A later victory over a neighbour replaces the one remembered here; a defeat leaves him as he
  // was.
  if (isWon && IsNeighbour(rival)) raids.Set("beaten", rival["uId"]);
}

// The rival whom the player beat last comes back for revenge, unless that was long ago; else anybody comes.
static void LetOneAttack(Call& call, int time) {
  BonDocument raids = Raids(call.me);
  // "fought" is renewed by each of the player's attacks, so the week counts from his latest fight
  // and not from that victory.
  int beaten = raids.GetInt("fought") + kWeek > Now() ? raids.GetInt("beaten") : 0;
  // Cleared before the attack, so one victory brings revenge once, whatever its outcome.
  raids.Set("beaten", 0);
  Attack(call, beaten > 0 ? PlayerBy(call.world, beaten) : PickRaider(call), beaten > 0, time);
}

void LetRivalsAttack(Call& call) {
  constexpr int kPause = 3 * 3600, kMost = 3;
  BonDocument raids = Raids(call.me), ladder = PreparedLadder(call);
  if (ladder.GetInt("status") == kRewardWaits) return;
  // At the first look it is as if one pause had just passed, so a single raid is due.
  int last = raids.Contains("time") ? raids.GetInt("time") : Now() - kPause;
  // Seven hours since the last look make two raids; two days make three, the most that can come at
  // once.
  int count = std::min(kMost, (Now() - last) / kPause);
  // Asks for species, not for the text of the formation, since it may name only pets that the
  // player no longer has.
  bool hasDefence = !Species(call.me, DefenceOf(call.me)).IsEmpty();
  // "time" isn't touched in this case, so a player without a defence can meet raids as soon as he
  // has set one.
  if (count < 1 || !hasDefence) return;
  raids.Set("time", Now());
  // The raids are spread over the time since the player's last fight, but over no more than count
  // pauses. With two raids due and a fight four hours ago, one falls into the first two hours and
  // one into the last two.
  int begin = std::clamp(LastFight(call.me), Now() - count * kPause, Now()), each = (Now() - begin) / count;
  for (int i = 0; i < count && ladder.GetInt("shieldDateline") <= Now(); ++i)
    LetOneAttack(call, begin + i * each + Between(0, each));
  PreparedLadder(call);  // the place has changed
}

BonDocument Defence(Call& call, int id) {
  BonDocument report = Raids(call.me)["reports"][Concat(id)].AsBonDocument();
  Need(!report.IsNone(), "这场战斗的记录已经没有了");
  return report;
}

}  // namespace server
