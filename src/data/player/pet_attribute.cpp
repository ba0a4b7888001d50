// What a pet's attributes add up from: its species, stars, level and class, its talents, gems, dragon veins
// and artifacts, the player's techs, its soul contract.
#include <vector>

#include "data/player/artifact.h"
#include "data/player/gem.h"
#include "data/player/growth.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/rules/pets.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/gems.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"
#include "data/seeds/talents.h"

namespace game {

namespace {

// Everything that the sums walk, gathered once.
class Sum {
 public:
  // Asking for the star bonus may raise starLevel to 1 in the record, which is why the pet comes
  // as a non-const reference.
  explicit Sum(TD_Pet& pet) : pet_(pet), seed_(pet.Seed()), starHP_(pet.星级生命加成()) {
    const GD_Role& player = *MainData::role;
    for (auto [id, gem] : player.myGems) {
      // These are bare pointers, so a Sum must not outlive the player's record or a change to its
      // maps. It is built, read and dropped within one call of Value or Attributes.
      if (gem->mypId == pet.mypId) gems_.push_back(gem.Get());
    }
    for (auto [id, artifact] : player.myArtifacts) {
      if (artifact->mypId == pet.mypId) artifacts_.push_back(artifact.Get());
    }
    for (auto [id, vein] : player.myVenation) {
      if (vein->mypId == pet.mypId) veins_.push_back(vein.Get());
    }
    for (auto [id, tech] : player.myTech) {
      if (Ref<SD_Tech> row = tech->GetSeed())
        techs_.push_back({row->GetEffectType(), tech->techLevel * row->GetEffectValue()});
    }
    // Each of these walks the player's veins again, so they are asked for once and kept for all
    // attributes.
    武力_ = pet.武力(), 法术_ = pet.法术(), 绝技_ = pet.绝技();
  }

  // The AttributeSource row says through member pointers and keys where an attribute comes from.
  // An attribute without a vein field is not summed at all and gives 0; a missing species field or
  // talent key only drops that part.
  int Of(Attribute attribute) const {
    const AttributeSource& source = SourceOf(attribute);
    if (!source.vein) return 0;
    int total = source.species ? (*seed_).*source.species : 0;
    if (source.giftKey) total += Talent(source);
    for (TD_Gem* gem : gems_) total += gem->Value(attribute);
    for (TD_DragonVenation* vein : veins_) total += vein->*source.vein;
    for (TD_Artifact* artifact : artifacts_) total += artifact->Value(attribute);
    for (const Tech& tech : techs_) {
      // This is a prefix match: the effect text may go on after the key and still count.
      if (tech.effect.view().starts_with(source.techKey)) total += tech.value;
    }
    return total + ByLevel(attribute);
  }

 private:
  struct Tech {
    String effect;
    int value;
  };

  int Talent(const AttributeSource& source) const {
    const Ref<TD_PetGift>* gift = pet_.petGift.Find(String(source.giftKey));
    if (!gift || !*gift) return 0;
    Ref<SD_GiftColor> row = (*gift)->GetRes1();
    // Level 1 gives the colour's base alone. With a base of 100 and a step of 20, level 3 gives
    // 100 + 20 * 2 = 140. TD_PetGift::Value has the same formula, so the two must change together.
    return (*row).*source.gift + (*row).*source.giftAdd * ((*gift)->Level - 1);
  }

  // The part that follows from strength, level, stars and contract. Each attack and defence uses
  // its own strength, and the class adds to life and to plain and magic attack, but not to 绝技攻击.
  int ByLevel(Attribute attribute) const {
    auto attack = [this](int strength) { return PetRules::AttackBy(strength, pet_.pLevel); };
    auto defence = [this](int strength) { return PetRules::DefenceBy(strength, pet_.pLevel); };
    switch (attribute) {
      case Attribute::生命: {
        Ref<TD_Contract> contract = pet_.Contract();
        return starHP_ + pet_.职业等级加成_生命() + (contract ? contract->生命() : 0);
      }
      case Attribute::普通攻击:
        return attack(武力_) + pet_.职业等级加成_攻击(true);
      case Attribute::法术攻击:
        return attack(法术_) + pet_.职业等级加成_攻击(false);
      case Attribute::绝技攻击:
        return attack(绝技_);
      case Attribute::普通防御:
        return defence(武力_);
      case Attribute::法术防御:
        return defence(法术_);
      case Attribute::绝技防御:
        return defence(绝技_);
      default:
        return 0;
    }
  }

  TD_Pet& pet_;
  Ref<SD_Pet> seed_;
  int starHP_, 武力_, 法术_, 绝技_;
  std::vector<TD_Gem*> gems_;
  std::vector<TD_Artifact*> artifacts_;
  std::vector<TD_DragonVenation*> veins_;
  std::vector<Tech> techs_;
};

Ref<SD_PetUpStarAdd> StarRow(int star) {
  return RowOf(MainData::sd_allseeds()->petUpStarAdd(), star, "TD_Pet.starLevel");
}

// The member pointer picks the field, so one loop serves all three strengths; a pet without veins
// gets 0.
int VeinSum(const TD_Pet& pet, int TD_DragonVenation::* field) {
  int sum = 0;
  for (auto [id, vein] : MainData::role->myVenation) {
    if (vein->mypId == pet.mypId) sum += (*vein).*field;
  }
  return sum;
}

}  // namespace

int TD_Pet::星级生命加成() {
  return StarRow(Star())->HP;
}
int TD_Pet::星级武力加成() {
  return StarRow(Star())->WuLi;
}
int TD_Pet::星级法术加成() {
  return StarRow(Star())->FaShu;
}
int TD_Pet::星级绝技加成() {
  return StarRow(Star())->JueJi;
}

// Species, training, stars and veins add up: 50 + 10 + 5 + 3 gives 68. The bare WuLi is this pet's
// trained part, not the species' value.
int TD_Pet::武力() {
  return Seed()->WuLi + WuLi + 星级武力加成() + VeinSum(*this, &TD_DragonVenation::WuLi);
}
int TD_Pet::绝技() {
  return Seed()->JueJi + JueJi + 星级绝技加成() + VeinSum(*this, &TD_DragonVenation::JueJi);
}
int TD_Pet::法术() {
  return Seed()->FaShu + FaShu + 星级法术加成() + VeinSum(*this, &TD_DragonVenation::FaShu);
}

int TD_Pet::职业等级加成_生命() const {
  return PetRules::ClassLife(Seed()->ZhiYeId, pLevel);
}
int TD_Pet::职业等级加成_攻击(bool is普通攻击) const {
  // The flag turns round here: ClassAttack takes true for the attack that is not the plain one.
  return PetRules::ClassAttack(Seed()->ZhiYeId, pLevel, !is普通攻击);
}

int TD_Pet::Value(Attribute attribute) {
  return Sum(*this).Of(attribute);
}

std::array<int, kAttributeCount> TD_Pet::Attributes() {
  Sum sum(*this);
  std::array<int, kAttributeCount> values;
  // Needs the Attribute values to run from 0 to kAttributeCount - 1 without gaps. The array starts
  // out unset, and this loop fills every place.
  for (int i = 0; i < kAttributeCount; ++i) values[size_t(i)] = sum.Of(Attribute(i));
  return values;
}

namespace {

// What the next star adds to one field.
int NextStarAdds(const TD_Pet& pet, int star, int SD_PetUpStarAdd::* field) {
  // The top star has no next row to compare with, so the answer there is 0 and a log line.
  if (!pet.is可以升星()) {
    LogError(MainData::GetIdentifyName(pet.pId), " 不能升星");
    return 0;
  }
  // The rows hold totals for a star, not steps: with 300 at star 3 and 450 at star 4, the next
  // star adds 150.
  return (*StarRow(star + 1)).*field - (*StarRow(star)).*field;
}

}  // namespace

int TD_Pet::升星生命加成() {
  return NextStarAdds(*this, Star(), &SD_PetUpStarAdd::HP);
}
int TD_Pet::升星武力加成() {
  return NextStarAdds(*this, Star(), &SD_PetUpStarAdd::WuLi);
}
int TD_Pet::升星法术加成() {
  return NextStarAdds(*this, Star(), &SD_PetUpStarAdd::FaShu);
}
int TD_Pet::升星绝技加成() {
  return NextStarAdds(*this, Star(), &SD_PetUpStarAdd::JueJi);
}

}  // namespace game
