/*
 * Plays one period of a cup from its stored record: the player's selection fights against
 * neighbours, then a knockout among sixteen, then the prize. Advance compares a moment with the
 * record's times and does what is due but not yet recorded, so calling it again repeats nothing.
 * The selection has to come before the finals, since its defeats decide whether the player gets a
 * seat. How strong the neighbours are depends on a form in percent, kept in the player's private
 * data beyond the period and adjusted by End.
 */
#include "server/competition/period.h"

#include <algorithm>
#include <array>

#include "server/draws.h"
#include "server/neighbours/neighbours.h"
#include "server/social/social.h"

namespace server {

using game::Concat;

// The third defeat puts the player out of the selection.
constexpr int kPlayers = 16, kOut = 3, kUsualForm = 100;

BonDocument FightMatch(World& world, int period, const BonValue& match) {
  // A match that names no level for a side is fought with that player as he is now.
  auto side = [&](const char* who, const char* level) {
    BonDocument player = PlayerBy(world, match[who].AsInt());
    return DefendersOf(world, match[level].IsNone() ? player : AtLevel(world, player, match[level].AsInt()));
  };
  LineUp a = side("a", "levelA"), b = side("b", "levelB");
  // The seed joins period and match: period 12 and match 803 give 120803. Ids stay below 10000, so
  // two periods never share a seed. The object has to live until the fight is over.
  game::Random::Replay same{uint32_t(period * 10000 + match["id"].AsInt())};
  return Fight(a, b);
}

void Period::Advance(int now) {
  // After a long absence the selection and several rounds may be due in one call. FightRound(16)
  // asks IsIn, so the selection must be complete by then.
  if (record_.GetBoolean("Enrolled")) Select(now);
  for (int round : kRounds) {
    // A round that is already recorded is skipped. The rounds run in the order of kRounds because
    // each takes its players from the winners of the one before.
    if (now >= Time(round) && !Finals().Contains(Concat(round))) FightRound(round);
  }
  if (now >= Time(1, "End") && !record_.GetBoolean("paid")) Pay();
}
int Period::Time(int round, const char* end) const {
  // Builds the keys that the plan uses: round 16 gives "16" for its start, and with "End" it gives
  // "16End".
  return times_.GetInt(Concat(round, end));
}
bool Period::IsIn() const {
  // Fights not yet held don't count against the player; only defeats do.
  return record_.GetBoolean("Enrolled") && Losses() < kOut;
}

int Period::Losses() const {
  int losses = 0;
  for (const BonValue& fight : record_["fights"].AsBonArray()) losses += !fight["win"].AsBoolean();
  return losses;
}

// Neighbours of the levels that the cup is for, as far as there are any; then those nearest to them. Those
// who have outgrown the whole cup come last. The last champion rests for a day.
std::vector<int> Period::Rivals() {
  int own = call_.me.GetInt("level"), resting = record_["champion"]["uId"].AsInt();
  const BonValue group = GroupOf(call_.world, cup_, own);
  int lowest = group ? group["MinLv"].AsInt() : cup_.minLevel,
      highest = group ? group["MaxLv"].AsInt() : cup_.maxLevel;
  std::vector<std::pair<std::array<int, 3>, int>> rivals;
  for (int uId : call_.world.Players()) {
    BonDocument player = call_.world.Player(uId);
    // How many levels the neighbour is outside the group: for a group from 20 to 29, level 31
    // gives 2 and level 25 gives 0.
    int level = player.GetInt("level"), outside = std::max({0, lowest - level, level - highest});
    if (IsNeighbour(player) && uId != resting)
      rivals.push_back({{level > cup_.maxLevel, outside, std::abs(level - own)}, uId});
  }
  // Compares the three keys in turn, smaller first, and then the uId, so that equals always come
  // in the same order.
  std::ranges::sort(rivals);
  std::vector<int> uIds;
  for (auto& [order, uId] : rivals) uIds.push_back(uId);
  uIds.resize(kPlayers);
  return uIds;
}

// Neighbours aren't always in the same form: each match is fought with what they would own at another level.
int Period::FormOf(int uId) {
  constexpr int kVaries = 40;  // percent
  BonDocument player = PlayerBy(call_.world, uId);
  // A real player fights at the level he has.
  if (!IsNeighbour(player)) return player.GetInt("level");
  // A neighbour who has reached 50, at a form of 80 percent, comes to 40; a draw of 120 percent
  // then makes it 48. The draw differs from call to call, so FightRound stores the level in the
  // match, or it couldn't be fought again alike.
  int form = Reached(player) * Form().GetInt(cup_.name, kUsualForm) / 100;
  return std::clamp(form * Between(100 - kVaries, 100 + kVaries) / 100, 1, MostReached(call_.world));
}

// A player who has risen into a stronger group at first meets rivals whom he can beat.
void Period::EnterGroup() {
  constexpr int kAtMost = 75;
  const String last = Concat(cup_.name, "Group");
  int lowest = GroupOf(call_.world, cup_, call_.me.GetInt("level"))["MinLv"].AsInt();
  // With no group noted yet, the default equals the present one, so a first cup doesn't count as a
  // rise. The form is only ever lowered here: 100 becomes 75, while 60 stays.
  if (lowest > Form().GetInt(last, lowest))
    Form().Set(cup_.name, std::min(kAtMost, Form().GetInt(cup_.name, kUsualForm)));
  Form().Set(last, lowest);
}

// The neighbours' form follows the player's, so that he gets through about every other selection.
void Period::End() {
  constexpr int kThrough = 5, kOutOfIt = -6, kWorst = 30, kBest = 120;
  // Fights and pays whatever is still due, up to the last second of the day. The form must wait
  // for that, since IsIn looks at the finished selection.
  Advance(times_.GetInt("end"));
  if (!record_.GetBoolean("Enrolled")) return;
  // From 100 the form goes to 105 if he got through and to 94 if not. Steps of 5 up and 6 down
  // balance when he gets through six times in eleven.
  int form = Form().GetInt(cup_.name, kUsualForm) + (IsIn() ? kThrough : kOutOfIt);
  Form().Set(cup_.name, std::clamp(form, kWorst, kBest));
}

void Period::Select(int now) {
  int first = times_.GetInt("MassShow"), step = Table()["Mass"]["step"].AsInt() * 60;
  BonArray fights = record_["fights"].AsBonArray();
  std::vector<int> rivals = Rivals();
  // Before the first fight, because FormOf already uses the form that this may lower.
  if (fights.Count() == 0 && now >= first) EnterGroup();
  // Catches up on the fights that are due. Number n is due n - 1 steps after MassShow: with steps
  // of ten minutes, the third comes twenty minutes after it.
  while (fights.Count() < kFights && Losses() < kOut && now >= first + fights.Count() * step) {
    // Eight numbers in a row give eight different places among the sixteen, and each day starts
    // one further on: period 20, fight 3 takes 23 % 16 = 7.
    int number = fights.Count() + 1, uId = rivals[uint32_t(no_ + number) % kPlayers];
    BonDocument rival = AtLevel(call_.world, PlayerBy(call_.world, uId), FormOf(uId));
    bool won = IsWon(Fight(DefendersOf(call_.world, call_.me), DefendersOf(call_.world, rival)));
    fights.Add(BonDocument{{"uId", uId}, {"win", won}});
    if (!won) continue;
    // Later victories are worth more: the fifth fight pays five times the table's amounts, and a
    // defeat pays nothing.
    Gain(call_.me, "money", number * Table()["NoN"]["Gold"].AsInt());
    Gain(call_.me, "reputation", number * Table()["NoN"]["reputation"].AsInt());
  }
}

std::vector<int> Period::PlayersOf(int round) {
  if (round == kPlayers) {
    std::vector<int> players = Rivals();
    // The player takes the seat of one neighbour, and it moves by one each day. If he is out, the
    // finals take place among neighbours alone.
    if (IsIn()) players[uint32_t(no_) % kPlayers] = call_.uId();
    return players;
  }
  std::vector<int> players;
  // Round 8 follows 16, round 4 follows 8, and the final, called 1, follows 4. Winners keep their
  // order, so those of two adjoining matches meet next.
  int before = round == 1 ? 4 : round * 2;
  for (const BonValue& match : Finals()[Concat(before)].AsBonArray())
    players.push_back(match[match["win"].AsBoolean() ? "a" : "b"].AsInt());
  return players;
}

void Period::FightRound(int round) {
  std::vector<int> players = PlayersOf(round);
  BonArray matches;
  for (size_t i = 0; i + 1 < players.size(); i += 2) {
    // The third match of round 8 has i = 4 and gets the id 802. MatchReport finds the round again
    // by dividing by 100.
    int id = round * 100 + int(i) / 2, a = players[i], b = players[i + 1];
    BonDocument match{{"a", a}, {"b", b}, {"id", id}, {"levelA", FormOf(a)}, {"levelB", FormOf(b)}};
    BonDocument report = FightMatch(call_.world, no_, match);
    match.Set("win", IsWon(report));
    matches.Add(match);
    // The player's pets change, so these reports are kept.
    if (a == call_.uId() || b == call_.uId()) record_.EnsureBonDocument("reports").Set(Concat(id), report);
  }
  Finals().Set(Concat(round), matches);
}

const char* Period::Prize() {
  const char* prize = nullptr;
  for (int round : kRounds) {
    for (const BonValue& match : Finals()[Concat(round)].AsBonArray()) {
      if (match["a"].AsInt() != call_.uId() && match["b"].AsInt() != call_.uId()) continue;
      // "win" is told from the side of a, so for a player on side b it has to be turned round.
      bool won = (match["a"].AsInt() == call_.uId()) == match["win"].AsBoolean();
      // Later rounds overwrite earlier ones, which leaves the furthest he came. Whoever loses in
      // round 4 gets "No3"; only in the final does it matter whether he won.
      prize = round == 16 ? "No16" : round == 8 ? "No8" : round == 4 ? "No3" : won ? "No1" : "No2";
    }
  }
  return prize;
}

// The player needn't be online: a message tells him.
void Period::Pay() {
  // Set even if there is no prize, so that Advance doesn't come back here for this record.
  record_.Set("paid", true);
  const char* prize = Prize();
  if (!prize) return;
  const BonValue reward = Table()[prize];
  int gold = reward["Gold"].AsInt(), reputation = reward["reputation"].AsInt(),
      diamonds = reward["Diamond"].AsInt();
  Gain(call_.me, "money", gold * 10000);
  Gain(call_.me, "reputation", reputation);
  Gain(call_.me, "FBMoney", diamonds);
  SendSystemMessage(call_.me,
                    Concat("你在第", no_, "届", cup_.title, "中获得", reward["shopDesc"].AsString(), "，奖励",
                           gold, "万金币、", reputation, "声望、", diamonds, "钻石已经送到。"),
                    1, nullptr, Time(1, "End"));
}

}  // namespace server
