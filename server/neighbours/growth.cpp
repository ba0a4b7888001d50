// How neighbours rise, and their islands and statues with them.
#include <algorithm>
#include <cmath>

#include "data/rules/mentors.h"
#include "data/seeds/building_type.h"
#include "server/neighbours/neighbours.h"

namespace server {
namespace {

constexpr const char* kLearnedAt = "lvTime";

// The square of the level grows by the same amount each day.
struct Course {
  int begun, square, pace, lowest, last;

  int DaysUntil(int level) const { return level <= lowest ? 0 : (level * level - square + pace - 1) / pace; }
  // At the highest level research goes on: ten days count as one more level.
  int Reached(const World& world) const {
    constexpr int kResearching = 10;
    int days = std::max(0, Now() - begun) / kDay, level = int(std::sqrt(square + pace * days));
    bool isDone = level >= last && last == world.Config().GetInt("userLevelMax");
    if (!isDone) return std::clamp(level, lowest, last);
    return std::min(last + (days - DaysUntil(last)) / kResearching, MostReached(world));
  }
};

// The pace of somebody who looks in every day. Those who come as beginners rise slower.
Course OwnCourse(const World& world, const BonDocument& neighbour) {
  int first = world.WhoIs(neighbour.GetInt("uId")).GetInt("level");
  return {neighbour.GetInt("registerDate"), 0, first, first,
          std::min(3 * first, world.Config().GetInt("userLevelMax"))};
}

// What a neighbour has learned stays; whoever has graduated goes on from there.
Course TaughtCourse(const World& world, const BonDocument& neighbour) {
  constexpr int kSlowest = 6, kPaces = 25;
  const BonValue own = neighbour[kPrivate];
  int learned = own[kLearned].AsInt(), uId = neighbour.GetInt("uId");
  bool isFree = learned >= game::MentorshipRules::kGraduatesAt;
  return {own[kLearnedAt].AsInt(), learned * learned, isFree ? kSlowest + uId * 7 % kPaces : 0, learned,
          isFree ? std::max(learned, world.Config().GetInt("userLevelMax")) : learned};
}

void RaiseStatue(const World& world, BonDocument player, int level) {
  bool isOffered = !IsNeighbour(player) && player.Contains("wLv");  // a player's own grows by offerings
  bool hasPlace = level >= world.Row("buildings", "bId", game::Building_兽神殿).GetInt("level");
  int last = world.Rows("Worship.Items").Count(), now = player.GetInt("wLv"),
      built = hasPlace ? std::min(last, 1 + level / 8 + player[kPrivate][kByVisits].AsInt()) : 0;
  if (isOffered || now == built) return;
  int points = now > 0 && now < built ? player["myWorship"]["wLevelExp"].AsInt() : level;
  for (const char* field : {"wLv", "myWorship"}) player.Remove(field);
  if (built == 0) return;
  player.Set("wLv", built);
  player.Set(
      "myWorship",
      BonDocument{{"uId", player["uId"]}, {"wLevel", built}, {"wLevelExp", built < last ? points : 0}});
}

// See AtLevel for what has been reached.
void Become(const World& world, BonDocument player, int reached) {
  Equip(world, player, reached);
  SettleIsland(world, player);
  RaiseStatue(world, player, player.GetInt("level"));
}

}  // namespace

void LetGrow(const World& world, BonDocument neighbour) {
  int days = (Now() - neighbour.GetInt("registerDate")) / kDay;
  if (neighbour.Contains(kDaysHere) && neighbour.GetInt(kDaysHere) == days) return;
  bool hasGraduated = neighbour[kPrivate][kLearned].AsInt() >= game::MentorshipRules::kGraduatesAt;
  if (hasGraduated && neighbour[kPrivate][kLearnedAt].IsNone())  // in a version that didn't note it
    Private(neighbour).Set(kLearnedAt, Now());
  int reached =
      std::max(TaughtCourse(world, neighbour).Reached(world), OwnCourse(world, neighbour).Reached(world));
  if (!neighbour.Contains(kDaysHere) || Reached(neighbour) != reached) Become(world, neighbour, reached);
  neighbour.Set(kDaysHere, days);
}

void GrowUp(const World& world, BonDocument player, int level) {
  if (IsNeighbour(player)) {
    Private(player).Set(kLearned, level);
    Private(player).Set(kLearnedAt, Now());
  }
  Become(world, player, level);
}

void BeginAnew(const World& world, BonDocument neighbour) {
  for (const char* field : {kLearned, kLearnedAt, kByVisits}) Private(neighbour).Remove(field);
  for (const char* field : {kDaysHere, "myLadder"}) neighbour.Remove(field);
  neighbour.Set("registerDate", Now() - OwnCourse(world, neighbour).lowest * kDay);
  LetGrow(world, neighbour);
}

int LevelSince(const World& world, const BonDocument& player) {
  int level = player.GetInt("level"), came = player.GetInt("registerDate"),
      risen = player[kPrivate][kLearnedAt].AsInt();
  if (!IsNeighbour(player)) return risen > 0 ? risen : came;
  Course own = OwnCourse(world, player), taught = TaughtCourse(world, player);
  const Course& course = taught.Reached(world) >= level ? taught : own;
  int since = std::max(came, course.begun + course.DaysUntil(level) * kDay);
  return since - OwnTime(player, kDay);  // all were made at the same moment
}

}  // namespace server
