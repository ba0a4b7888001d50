// Getting pets and making them strong.
#include <algorithm>

#include "data/seeds/building_type.h"
#include "life/player.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "server/battle/strength.h"

namespace life {

using namespace game;  // the requests

// --- new ones ---

void Player::Breed() {
  std::vector<std::pair<int, int>> parents;  // how rare their children are, and who
  for (const BonDocument& pet : Mine("mypets")) {
    int rarity = 0, all = 0;
    String children = Species(pet).GetString("breed", "");
    for (std::string_view child : SplitFilled(children.view(), ';')) {
      auto pair = SplitInts(child, ':');
      int rare = world_.Row("pet", "pId", pair[0]).GetInt("rare");
      // The mean of 100 times the squared rarity, weighted by the second number. Children
      // "101:30;102:10" of rarity 1 and 3 give (3000 + 9000) / 40 = 300. Species without children
      // have no weight and are left out, which also avoids a division by zero.
      rarity += 100 * rare * rare * pair[1];
      all += pair[1];
    }
    if (all > 0) parents.push_back({rarity / all, pet.GetInt("mypId")});
  }
  std::ranges::sort(parents, std::greater<>());
  for (int cell = 1; cell <= 4 && Owned(Building_繁殖中心) > 0; ++cell) {
    // Claiming and opening come before the look at the status, since either may make the cell
    // usable. A refusal does no harm.
    Do<UL_villagecp_breed_claim>({{"cellIndex", cell}});
    Do<UL_villagecp_breed_opencell>({{"cellIndex", cell}});
    if (me_["myBreed"][Concat("status", cell)].AsInt() != 0) continue;
    // Tries neighbours in the sorted list: first with second, then second with third, until the
    // server takes a pair. Fewer than two parents make no round.
    for (size_t i = 1; i < parents.size(); ++i) {
      BonDocument pair{{"cellIndex", cell}, {"id1", parents[i - 1].second}, {"id2", parents[i].second}};
      if (Do<UL_villagecp_breed_breed>(pair)) break;
    }
  }
}

void Player::Hunt() {
  // The free ones come first; what costs something follows.
  for (int hunter : {1, 2, 3}) Do<UL_villagecp_gacha_getPet>({{"type", hunter}, {"isFree", 1}});
  Do<UL_villagecp_gacha_getPet>({{"type", 2}});
  if (Diamonds() > 400) Do<UL_villagecp_gacha_getPet>({{"type", 3}});
  Do<UL_villagecp_catch2_search>();
  // The ids are gathered first, as each catch may change the list.
  std::vector<BonValue> wild;
  for (const BonValue& pet : me_["myCatch"]["pets"].AsBonArray()) wild.push_back(pet["Id"]);
  for (const BonValue& id : wild)
    Do<UL_villagecp_catch2_catch>({{"Id", id}, {"isBall", me_.GetInt("monBallNum") > 0}});
  for (const BonDocument& fragments : Mine("myPetFragment"))
    Do<UL_villagecp_petfragment_exchange>({{"psId", fragments["psId"]}});
}

// --- strength ---

int Player::Power(const BonDocument& pet) const {
  return server::PowerOf(server::TraitsOf(world_, me_, pet));
}

std::vector<int> Player::BestPets(bool now) const {
  std::vector<std::pair<int, int>> pets;
  for (const BonDocument& pet : Mine("mypets")) {
    BonDocument species = Species(pet);
    // A pet with 3 stars at level 20 gets 180 + 40, and the strengths of its species on top.
    int promise = 60 * pet.GetInt("starLevel") + 2 * pet.GetInt("pLevel");
    for (const char* strength : {"WuLi", "JueJi", "FaShu"}) promise += species.GetInt(strength);
    pets.push_back({now ? Power(pet) : promise, pet.GetInt("mypId")});
  }
  std::ranges::sort(pets, std::greater<>());
  size_t places = 0;
  // Each level reached opens one more place: level 16 has passed 1, 7 and 14, so three pets fight.
  for (int level : {1, 7, 14, 30, 55, 110}) places += Level() >= level;
  std::vector<int> best;
  for (size_t i = 0; i < std::min(places, pets.size()); ++i) best.push_back(pets[i].second);
  return best;
}

void Player::Feed(int pet) {
  // Large portions first, then the rest in smaller ones: if 47 meals can be had, that is twice 20,
  // once 5 and twice 1.
  for (int meals : {20, 5, 1}) DoAll<UL_manorcp_pet2_feed>({{"mypId", pet}, {"times", meals}});
}

void Player::Raise(int id) {
  constexpr int kRolls = 10, kSavings = 20000;
  BonDocument it{{"mypId", id}};
  // Reads the pet afresh at each call, because the requests below change it.
  auto pet = [&] { return me_["mypets"][Concat(id)].AsBonDocument(); };
  Feed(id);
  DoAll<UL_manorcp_pet2_upstar>(it);
  Do<UL_manorcp_pet2_evolution>(it);
  for (int cell = 1; cell <= 9 && Owned(Building_魔力空间) > 0; ++cell)
    Do<UL_villagecp_magicspace2_addExpByMagic>({{"mypId", id}, {"cellIndex", cell}});
  // Walks a copy, since the requests inside the loop change the talents themselves.
  for (const BonElement& talent : server::CopyOf(pet()["petGift"].AsBonDocument())) {
    DoAll<UL_villagecp_petgift_evolutionpetgift>({{"mypId", id}, {"giftType", talent.name}});
    // Goes up one level at a time, no higher than the pet's own level, and stops at the first
    // refusal.
    for (int level = talent.value["Level"].AsInt() + 1; level <= pet().GetInt("pLevel"); ++level) {
      BonDocument raised{{talent.name, BonDocument{{"Level", level}}}};
      if (!Do<UL_villagecp_petgift_uppetgift>({{"mypId", id}, {"petGift", raised}})) break;
    }
  }
  for (int roll = 0; roll < kRolls && me_.GetLong("money") > kSavings; ++roll) {
    if (!Do<UL_villagecp_pettrain2_train>({{"mypId", id}, {"type", 1}})) break;
    BonValue offer = me_[server::kPrivate]["training"][Concat(id)];
    int gain = 0;
    // The offered values have a 2 after their names. Changes of 5, -3 and 0 make a gain of 2,
    // which is saved; a sum of 0 or less is given up.
    for (const char* value : {"WuLi", "JueJi", "FaShu"})
      gain += offer[Concat(value, 2)].AsInt() - pet().GetInt(value);
    gain > 0 ? Do<UL_villagecp_pettrain2_save>(it) : Do<UL_villagecp_pettrain2_abandon>(it);
  }
}

void Player::Research() {
  for (bool isOn = Owned(Building_全知馆) > 0; isOn;) {
    isOn = false;
    // Do stands on the left of ||, so each row is asked even after a success. Passes repeat until
    // one raises nothing.
    for (const BonValue& row : world_.Rows("Tech"))
      isOn = Do<UL_villagecp_tech_uptech>({{"id", row["techId"]}}) || isOn;
  }
}

}  // namespace life
