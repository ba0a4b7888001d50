// How neighbours rise, and what a player of their level owns.
#include <algorithm>
#include <cmath>

#include "core/text/split.h"
#include "data/player/role.h"
#include "data/rules/pets.h"
#include "data/seeds/building_type.h"
#include "server/neighbours/neighbours.h"
#include "server/pets/pets.h"

namespace server {
namespace {

using game::Concat;

constexpr const char* kLearnedAt = "lvTime";

int FirstLevel(const World& world, const BonDocument& neighbour) {
  return world.WhoIs(neighbour.GetInt("uId")).GetInt("level");
}

// The pace of somebody who looks in every day. Who comes as a beginner takes it easy.
int LevelAfter(const World& world, int first, int days) {
  int most = std::min(3 * first, world.Config().GetInt("userLevelMax"));
  return std::clamp(int(std::sqrt(first * std::max(0, days))), first, most);
}

int DaysUntil(int level, int first) {  // the other way round
  return level == first ? 0 : (level * level + first - 1) / first;
}

// The pets that such a player can have caught by now: the favourite race first, rare ones first.
std::vector<BonDocument> Catch(const World& world, int level, int race) {
  constexpr int kWild = 1, kHunted = 2;
  std::vector<BonDocument> species;
  for (const BonValue& row : world.Tables()["pet"].AsBonArray()) {
    int way = row["takeType"].AsInt();
    bool isCommon = way == kWild || (way == kHunted && level >= 20);
    if (isCommon && row["rare"].AsInt() <= level / 10) species.push_back(row.AsBonDocument());
  }
  std::stable_sort(species.begin(), species.end(), [race](const BonDocument& a, const BonDocument& b) {
    auto worth = [race](const BonDocument& row) {
      return row.GetInt("rare") * 2 + (row.GetInt("pFamilyId") == race ? 3 : 0);
    };
    return worth(a) > worth(b);
  });
  species.resize(std::min(species.size(), size_t(4 + level / 6)));
  return species;
}

// How much of what raises pets besides their level somebody does by now, in percent: beginners nothing of it.
int Care(int level) {
  constexpr int kBeginner = 20, kDone = 40;
  return std::clamp(100 * (level - kBeginner) / (kDone - kBeginner), 0, 100);
}

// Training and talents as far as the pet's level allows; the talents' grades only three quarters as far.
void Raise(const World& world, BonDocument pet, int care) {
  int level = pet.GetInt("pLevel"), grade = 1;
  for (const char* strength : {"WuLi", "FaShu", "JueJi"})
    pet.Set(strength, game::PetRules::TrainedAtMost(level) * care / 100);
  for (const BonValue& row : world.Rows("GiftColor")) {
    if (row["pLevel"].AsInt() <= level) grade = row["Color"].AsInt();
  }
  for (const BonElement& talent : pet["petGift"].AsBonDocument()) {
    talent.value.AsBonDocument().Set("Level", std::max(1, level * care / 100));
    talent.value.AsBonDocument().Set("Color", 1 + (grade - 1) * care * 3 / 400);
  }
}

void Research(const World& world, BonDocument player, int level) {
  int reached = level * Care(level) / 200;
  BonDocument research;
  for (const BonValue& row : world.Rows("Tech")) {
    if (reached > 0)
      research.Set(row["techId"].AsString(), BonDocument{{"techId", row["techId"]}, {"techLevel", reached}});
  }
  player.Set("myTech", research);
}

// Each pet is raised a little less than the one before it; how much less differs from one player to the next.
int LevelOfPet(int uId, int level, int place) {
  int behind = uId * 5 % 6;  // percent
  return std::max(1, level - place / 2 - level * behind * (place - 1) * Care(level) / 10000);
}

void GivePets(const World& world, BonDocument player, int level) {
  int id = 0, uId = player.GetInt("uId"), race = world.WhoIs(uId).GetInt("race");
  BonDocument pets;
  for (const BonDocument& row : Catch(world, level, race)) {
    ++id;
    pets.Set(Concat(id), BonDocument{{"mypId", id},
                                     {"pId", row["pId"]},
                                     {"pLevel", LevelOfPet(uId, level, id)},
                                     {"pLevelExp", 0},
                                     {"starLevel", 1 + level / 15},
                                     {"petNum", 0},
                                     {"mybId", 0},
                                     {"petGift", FirstTalents(world, row.GetInt("pId"))}});
    Raise(world, pets[Concat(id)].AsBonDocument(), Care(level));
  }
  player.Set("mypets", pets);
}

// "7,,,,3": the best pets on the places that the level opens.
String Formation(int level, int pets) {
  constexpr int kSixFrom = 110;
  std::string text;
  int next = 1, most = std::min(pets, level < kSixFrom ? 5 : 6);
  for (int opensAt : game::GD_Role::buzhenLevels()) {
    if (!text.empty() || next > 1) text += ',';
    if (opensAt <= level && next <= most) text += Concat(next++);
  }
  return text;
}

// Two gems for each defender, another pair for each; then an artifact of the best kind that the level allows.
void GiveGear(const World& world, BonDocument neighbour, int level) {
  constexpr int kGems = 15, kArtifacts = 30, kKinds = 9;  // from these levels on
  int id = 0, uId = neighbour.GetInt("uId");
  BonDocument gems, artifacts;
  BonArray forge = world.Tables()["Artifacts"]["Forge"].AsBonArray();
  BonValue kind = forge.At(std::clamp((level - kArtifacts) / 10, 0, forge.Count() - 1));
  for (int pet : game::SplitInts(neighbour.GetString("myformation").view(), ',')) {
    for (int i = 0; i < 2 && level >= kGems; ++i) {
      int quality = std::min(3, level / kGems), gem = 1100 + ((uId + ++id) % kKinds + 1) * 10 + quality;
      gems.Set(Concat(id),
               BonDocument{
                   {"myGemId", id}, {"GemId", gem}, {"gLevel", 1 + level / 20}, {"exp", 0}, {"mypId", pet}});
    }
    if (level < kArtifacts) continue;
    auto attributes = game::SplitInts(kind["hole1"].AsString().view(), ',');
    artifacts.Set(Concat(pet), BonDocument{{"myArtifactsId", pet},
                                           {"artifactsId", kind["id"]},
                                           {"artifactsLevel", level / 15},
                                           {"AId", attributes.empty() ? 0 : attributes[0]},
                                           {"mypId", pet}});
  }
  neighbour.Set("myGems", gems);
  neighbour.Set("myArtifacts", artifacts);
}

// With all that a player of that level fights with.
void Equip(const World& world, BonDocument player, int level) {
  player.Set("level", level);
  GivePets(world, player, std::min(level, world.Config().GetInt("petLevelMax")));
  player.Set("myformation", Formation(level, player["mypets"].AsBonDocument().Count()));
  GiveGear(world, player, level);
  Research(world, player, level);
}

void RaiseStatue(const World& world, BonDocument player, int level) {
  int last = world.Rows("Worship.Items").Count(), built = std::min(last, 1 + level / 8);
  if (level < world.Row("buildings", "bId", game::Building_兽神殿).GetInt("level")) built = 0;
  bool isOffered = !IsNeighbour(player) && player.Contains("wLv");  // a player's own grows by offerings
  if (isOffered || player.GetInt("wLv") == built) return;
  for (const char* field : {"wLv", "myWorship"}) player.Remove(field);
  if (built == 0) return;
  player.Set("wLv", built);
  player.Set("myWorship",
             BonDocument{{"uId", player["uId"]}, {"wLevel", built}, {"wLevelExp", built < last ? level : 0}});
}

void Become(const World& world, BonDocument player, int level) {
  Equip(world, player, level);
  SettleIsland(world, player);
  RaiseStatue(world, player, level);
}

}  // namespace

void LetGrow(const World& world, BonDocument neighbour) {
  int days = (Now() - neighbour.GetInt("registerDate")) / kDay;
  if (neighbour.Contains(kDaysHere) && neighbour.GetInt(kDaysHere) == days) return;
  int learned = neighbour[kPrivate][kLearned].AsInt(),
      level = std::max(learned, LevelAfter(world, FirstLevel(world, neighbour), days));
  if (!neighbour.Contains(kDaysHere) || neighbour.GetInt("level") != level) Become(world, neighbour, level);
  neighbour.Set(kDaysHere, days);
}

void GrowUp(const World& world, BonDocument player, int level) {
  if (IsNeighbour(player)) {
    Private(player).Set(kLearned, level);
    Private(player).Set(kLearnedAt, Now());
  }
  Become(world, player, level);
}

BonDocument AtLevel(const World& world, const BonDocument& player, int level) {
  if (!IsNeighbour(player) || player.GetInt("level") == level) return player;
  BonDocument then;
  for (const BonElement& element : player) then.Add(element);
  Equip(world, then, level);
  return then;
}

void BeginAnew(const World& world, BonDocument neighbour) {
  for (const char* field : {kLearned, kLearnedAt}) Private(neighbour).Remove(field);
  for (const char* field : {kDaysHere, "myLadder"}) neighbour.Remove(field);
  neighbour.Set("registerDate", Now() - FirstLevel(world, neighbour) * kDay);
  LetGrow(world, neighbour);
}

int LevelSince(const World& world, const BonDocument& player) {
  int level = player.GetInt("level"), came = player.GetInt("registerDate"),
      risen = player[kPrivate][kLearnedAt].AsInt();
  if (!IsNeighbour(player)) return risen > 0 ? risen : came;
  bool isTaught = level == player[kPrivate][kLearned].AsInt();
  int since = isTaught ? std::max(risen, came) : came + DaysUntil(level, FirstLevel(world, player)) * kDay;
  return since - OwnTime(player, kDay);  // all were made at the same moment
}

}  // namespace server
