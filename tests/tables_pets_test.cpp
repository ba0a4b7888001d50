// What a species names is there: its race, skills, offspring, figure and the stages of its evolution.
#include <gtest/gtest.h>

#include <filesystem>
#include <set>
#include <utility>

#include "core/text/split.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"
#include "places.h"
#include "server/tables.h"

namespace game {
namespace {

TEST(TablesPets, SpeciesAreWhole) {
  auto seeds = New<SD_AllSeeds>();
  seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables");
  std::set<int> races;
  for (const auto& race : seeds->petfamily()) EXPECT_TRUE(races.insert(race->pFamilyId).second);
  std::set<std::pair<int, int>> stages;
  for (const auto& pet : seeds->pet()) EXPECT_TRUE(stages.insert({pet->pBase, pet->age}).second) << pet->pId;
  for (const auto& pet : seeds->pet()) {
    SCOPED_TRACE(pet->pId);
    EXPECT_TRUE(std::filesystem::exists(Concat(SOURCE_DIR "/content/Monsters/", pet->pId, ".prefab")));
    EXPECT_TRUE(races.contains(pet->pFamilyId));
    EXPECT_TRUE(seeds->identify_map().Has(pet->ZhiYeId));
    EXPECT_TRUE(seeds->petUpStar_map().Has(pet->rare));
    EXPECT_TRUE(seeds->skill_map().Has(pet->JueZhaoId));
    for (int skill : SplitInts(pet->BeiDong, ',')) EXPECT_TRUE(seeds->bdSkill_map().Has(skill)) << skill;
    bool hasRareChild = false;
    for (std::string_view child : SplitFilled(pet->breed, ';')) {
      auto parts = SplitInts(child, ':');
      ASSERT_EQ(parts.size(), 2u) << child;
      ASSERT_TRUE(seeds->pet_map().Has(parts[0])) << child;
      hasRareChild |= seeds->pet_map().Get(parts[0])->rare > 1;
    }
    EXPECT_TRUE(hasRareChild || pet->breed.IsEmpty()) << "the lessons wait for one";
    // The stage before it, and what the step from there needs. Dragons have a way of their own.
    if (pet->age == 1 || pet->IsDragon()) {
      EXPECT_EQ(pet->pBase, pet->pId);
      continue;
    }
    EXPECT_TRUE(stages.contains({pet->pBase, pet->age - 1}));
    EXPECT_TRUE(seeds->petEvolution().Has(pet->age - 1));
  }
}

}  // namespace
}  // namespace game
