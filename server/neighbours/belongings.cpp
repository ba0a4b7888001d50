// What a player of a level fights with: monsters and how far they are raised, gear, research.
#include <algorithm>

#include "core/text/split.h"
#include "data/player/role.h"
#include "data/rules/pets.h"
#include "server/neighbours/neighbours.h"
#include "server/pets/pets.h"

namespace server {
namespace {

using game::Concat;

// The pets that such a player can have caught by now: the favourite race first, rare ones first. Which ones
// they are follows from level and race; among those of equal worth each has favourites of his own.
std::vector<BonDocument> Catch(const World& world, int uId, int level) {
  constexpr int kWild = 1, kHunted = 2, kApart = 997;
  BonDocument who = world.WhoIs(uId);  // none for a player
  int race = who.GetInt("race"), taste = who.GetInt("uId");
  std::vector<BonDocument> species;
  for (const BonValue& row : world.Tables()["pet"].AsBonArray()) {
    int way = row["takeType"].AsInt();
    bool isCommon = way == kWild || (way == kHunted && level >= 20);
    if (isCommon && row["rare"].AsInt() <= level / 10) species.push_back(row.AsBonDocument());
  }
  auto worth = [race](const BonDocument& row) {
    return row.GetInt("rare") * 2 + (row.GetInt("pFamilyId") == race ? 3 : 0);
  };
  std::ranges::stable_sort(species, std::greater<>(), worth);
  species.resize(std::min(species.size(), size_t(4 + level / 6)));
  std::ranges::stable_sort(species, std::greater<>(), [&](const BonDocument& row) {
    return std::pair(worth(row), taste * row.GetInt("pId") % kApart);
  });
  return species;
}

// How far somebody has raised his pets by other means than levels, in percent; beginners not at all.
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

int ResearchAt(int level) {
  return level * Care(level) / 200;
}

void Research(const World& world, BonDocument player, int reached) {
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
  int id = 0, uId = player.GetInt("uId");
  BonDocument pets;
  for (const BonDocument& row : Catch(world, uId, level)) {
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
  std::string text;
  int next = 1, most = std::min(pets, game::PetRules::FightAtMost(level));
  for (int opensAt : game::GD_Role::buzhenLevels()) {
    if (!text.empty() || next > 1) text += ',';
    if (opensAt <= level && next <= most) text += Concat(next++);
  }
  return text;
}

// Two gems for each defender, a different pair for each; then the best artifact that the level allows.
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

}  // namespace

int MostReached(const World& world) {
  int highest = world.Config().GetInt("userLevelMax");
  return highest + highest - ResearchAt(highest);
}

void Equip(const World& world, BonDocument player, int reached) {
  int level = std::min(reached, world.Config().GetInt("userLevelMax"));
  player.Set("level", level);
  GivePets(world, player, std::min(level, world.Config().GetInt("petLevelMax")));
  player.Set("myformation", Formation(level, player["mypets"].AsBonDocument().Count()));
  GiveGear(world, player, level);
  Research(world, player, ResearchAt(level) + reached - level);
}

int Reached(const BonDocument& neighbour) {
  int level = neighbour.GetInt("level"), research = 0;
  for (const BonElement& each : neighbour["myTech"].AsBonDocument())
    research = each.value["techLevel"].AsInt();
  return level + research - ResearchAt(level);
}

BonDocument AtLevel(const World& world, const BonDocument& player, int reached) {
  if (!IsNeighbour(player)) return player;
  BonDocument then;
  for (const BonElement& element : player) then.Add(element);
  Equip(world, then, reached);
  then.Set("level", player["level"]);
  return then;
}

}  // namespace server
