/*
 * Adds up the battle traits of a player's pet from the design tables and the player's record, and
 * weighs finished traits into one number for power. TraitsOf makes a short-lived Sum for one pet,
 * which looks up the species and star rows once and then puts each row of kSources through the
 * same additions; life, attacks and defences get further amounts from strengths, level, job and
 * contract. TraitsOfRow needs none of this and copies the columns of an enemy's row. Both fill the
 * array by the index of Trait, so the table and the enum must keep the same order.
 */
#include "server/battle/strength.h"

#include "core/text/split.h"
#include "data/rules/pets.h"

namespace server {
namespace {

using namespace game::PetRules;

// What each trait is called in the tables and records.
struct Source {
  const char* name;  // of species, gems, veins, talents; with "Add": the gain of each further level
  const char* artifact;
  int hole;  // an artifact gives the trait when one of its holes holds this id
  const char* tech;
  const char* enemy;
  bool ofSpecies, ofTalents;
};
// Row i describes trait i of the enum, so BaoJi, at index 7, is kCritical. The rows from PG to JF
// are not read from the species directly, because All derives their share from the species'
// strengths.
constexpr Source kSources[kTraits] = {
    {"HP", "HP", 50057, "hp", "HP", true, true},
    {"PG", "PG", 50051, "pg", "PuTongGongJi", false, true},
    {"PF", "PF", 50052, "pf", "PuTongFangYu", false, true},
    {"FG", "FG", 50053, "fg", "FaShuGongJi", false, true},
    {"FF", "FF", 50054, "ff", "FaShuFangYu", false, true},
    {"JG", "JG", 50055, "jg", "JueJiGongJi", false, true},
    {"JF", "JF", 50056, "jf", "JueJiFangYu", false, true},
    {"BaoJi", "BJ", 50058, "bj", "BaoJi", true, false},
    {"RenXing", "RX", 50062, "rx", "RenXing", true, false},
    {"MingZhong", "MZ", 50059, "mz", "MingZhong", true, false},
    {"ShanBi", "SB", 50063, "sb", "ShanBi", true, false},
    {"PoJi", "PJ", 50060, "pj", "PoJi", true, false},
    {"GeDang", "GD", 50064, "gd", "GeDang", true, false},
    {"BiSha", "BS", 50061, "bs", "BiSha", true, false},
};

class Sum {
 public:
  // The species and star rows are fetched once here, since many sums read them. A star level below
  // 1 uses the row of star 1.
  Sum(const World& world, const BonDocument& player, const BonDocument& pet)
      : world_(world),
        player_(player),
        pet_(pet),
        species_(world.Row("pet", "pId", pet.GetInt("pId"))),
        star_(world.Tables()["petUpStarAdd"][game::Concat(std::max(1, pet.GetInt("starLevel")))]
                  .AsBonDocument()) {}

  // First the sources that all traits share, through Of, then what just some of them get.
  Traits All() {
    Traits traits;
    for (int i = 0; i < kTraits; ++i) traits[size_t(i)] = Of(kSources[i]);
    int level = pet_.GetInt("pLevel"), job = species_.GetInt("ZhiYeId");
    traits[kLife] += star_.GetInt("HP") + ClassLife(job, level) + Contract();
    // Goes in step with the names below: WuLi feeds attack and defence, FaShu the magic pair,
    // JueJi the special pair.
    const Trait byStrength[][2] = {
        {kAttack, kDefence}, {kMagicAttack, kMagicDefence}, {kSpecialAttack, kSpecialDefence}};
    const char* const strengths[] = {"WuLi", "FaShu", "JueJi"};
    for (int i = 0; i < 3; ++i) {
      int strength = Strength(strengths[i]);
      traits[byStrength[i][0]] += AttackBy(strength, level);
      traits[byStrength[i][1]] += DefenceBy(strength, level);
    }
    // The job adds to normal and magic attack, told apart by the flag; special attack gets nothing
    // from it.
    traits[kAttack] += ClassAttack(job, level, false);
    traits[kMagicAttack] += ClassAttack(job, level, true);
    return traits;
  }

 private:
  // Calls `use` for each of these records that the pet has.
  template <class Use>
  void EachOf(const char* records, Use use) const {
    // The player's records hold the things of all pets together, so the owner is matched by mypId.
    for (const BonElement& element : player_[records].AsBonDocument()) {
      if (element.value["mypId"].AsInt() == pet_.GetInt("mypId")) use(element.value.AsBonDocument());
    }
  }

  // The same field name is read from the species, the pet's own record, the star row and the
  // veins.
  int Strength(const char* name) const {
    int sum = species_.GetInt(name) + pet_.GetInt(name) + star_.GetInt(name);
    EachOf("myVenation", [&](const BonDocument& vein) { sum += vein.GetInt(name); });
    return sum;
  }

  // The contract reached includes those below it: at contractId 3 the HP of rows 1, 2 and 3 is
  // added up.
  int Contract() const {
    int life = 0, reached = player_["myContract"][game::Concat(pet_.GetInt("mypId"))]["contractId"].AsInt();
    for (const BonValue& row : world_.Tables()["Contract"].AsBonArray()) {
      if (row["contractId"].AsInt() <= reached) life += row["HP"].AsInt();
    }
    return life;
  }

  int Of(const Source& source) const {
    int sum = source.ofSpecies ? species_.GetInt(source.name) : 0;
    std::string add = game::Concat(source.name, "Add");
    const BonValue talent = pet_["petGift"][source.name];
    // Colour 0 is no talent. The first level gives the base alone: base 50 with a gain of 10 makes
    // 80 at level 4.
    if (source.ofTalents && talent["Color"].AsInt() > 0) {
      BonDocument row = world_.Row("GiftColor", "Color", talent["Color"].AsInt());
      sum += row.GetInt(source.name) + row.GetInt(add) * (talent["Level"].AsInt() - 1);
    }
    // Gems grow as talents do, by a base and a gain for each level above the first.
    EachOf("myGems", [&](const BonDocument& gem) {
      BonDocument row = world_.Row("Gem.Item", "GemId", gem.GetInt("GemId"));
      sum += row.GetInt(source.name) + row.GetInt(add) * (gem.GetInt("gLevel") - 1);
    });
    EachOf("myVenation", [&](const BonDocument& vein) { sum += vein.GetInt(source.name); });
    // The amount depends on the artifact's level and the trait, not on which hole matched. The
    // break makes an artifact count once for a trait, even if two holes hold the same id.
    EachOf("myArtifacts", [&](const BonDocument& artifact) {
      for (const char* hole : {"AId", "BId", "CId"}) {
        if (artifact.GetInt(hole) != source.hole) continue;
        sum += world_.Row("Artifacts.Level", "aLevel", artifact.GetInt("artifactsLevel"))
                   .GetInt(source.artifact);
        break;
      }
    });
    // Research belongs to the player, so it is not matched by mypId and helps each pet alike. An
    // effect "hp:20" at techLevel 3 adds 60 life; an effect that is not two parts adds nothing.
    for (const BonElement& tech : player_["myTech"].AsBonDocument()) {
      String effect = world_.Row("Tech", "techId", tech.value["techId"].AsInt()).GetString("effect", "");
      auto parts = game::Split(effect.view(), ':');
      if (parts.size() == 2 && parts[0] == source.tech)
        sum += tech.value["techLevel"].AsInt() * game::ParseInt(parts[1]).value_or(0);
    }
    return sum;
  }

  // References, not copies: a Sum must not outlive the documents it was given.
  const World& world_;
  const BonDocument &player_, &pet_;
  BonDocument species_, star_;
};

}  // namespace

Traits TraitsOf(const World& world, const BonDocument& player, const BonDocument& pet) {
  return Sum(world, player, pet).All();
}

Traits TraitsOfRow(const BonDocument& enemy) {
  Traits traits;
  for (size_t i = 0; i < kTraits; ++i) traits[i] = enemy.GetInt(kSources[i].enemy);
  return traits;
}

// A fifth of the life, attacks and defences as they are, and the traits from kCritical on twice:
// life 1000, attack 100 and critical 10 make 200 + 100 + 20 = 320.
int PowerOf(const Traits& traits) {
  int power = traits[kLife] / 5;
  for (size_t i = kAttack; i < kTraits; ++i) power += i < kCritical ? traits[i] : traits[i] * 2;
  return power;
}

}  // namespace server
