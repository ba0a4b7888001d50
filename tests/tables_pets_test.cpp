// The tables of pets and of all that they learn and wear: ids are unique, what a row names is there, and
// everyone has a face.
#include <gtest/gtest.h>

#include <filesystem>
#include <set>
#include <utility>

#include "core/text/split.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"
#include "server/tables.h"

namespace game {
namespace {

struct TablesPets : testing::Test {
  Ref<SD_AllSeeds> seeds = New<SD_AllSeeds>();
  void SetUp() override { seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables"); }

  bool HasName(int id) { return seeds->identify_map().Has(id); }
  static bool HasPicture(const std::string& path) {
    return std::filesystem::exists(Concat(BUILD_DIR "/content/", path, ".png"));
  }
  // A map by id is none when two rows have the same one.
  template <class Rows, class ById>
  static void ExpectUnique(const Rows& rows, const ById& byId) {
    ASSERT_FALSE(byId.IsNone()) << "two rows with one id";
    EXPECT_GT(rows.Count(), 0);
    EXPECT_EQ(rows.Count(), byId.Count());
  }
};

TEST_F(TablesPets, IdsAreUnique) {
  ExpectUnique(seeds->pet(), seeds->pet_map());
  ExpectUnique(seeds->petLevel(), seeds->petLevel_map());
  ExpectUnique(seeds->petUpStar(), seeds->petUpStar_map());
  ExpectUnique(seeds->Skill(), seeds->skill_map());
  ExpectUnique(seeds->bdskill(), seeds->bdSkill_map());
  ExpectUnique(seeds->Contract(), seeds->Contract_map());
  ExpectUnique(seeds->roleSkill(), seeds->roleSkill_map());
}

TEST_F(TablesPets, SpeciesAreWhole) {
  std::set<int> races;
  for (const auto& race : seeds->petfamily()) EXPECT_TRUE(races.insert(race->pFamilyId).second);
  std::set<std::pair<int, int>> stages;
  for (const auto& pet : seeds->pet()) EXPECT_TRUE(stages.insert({pet->pBase, pet->age}).second) << pet->pId;
  for (const auto& pet : seeds->pet()) {
    SCOPED_TRACE(pet->pId);
    EXPECT_TRUE(HasName(pet->pId));
    EXPECT_TRUE(HasPicture(Concat("monsters/", pet->pId)));
    EXPECT_TRUE(HasPicture(Concat("ui/peticon/", pet->pId)));
    EXPECT_TRUE(std::filesystem::exists(Concat(SOURCE_DIR "/content/Monsters/", pet->pId, ".prefab")));
    EXPECT_TRUE(races.contains(pet->pFamilyId));
    EXPECT_TRUE(HasName(pet->pFamilyId));
    EXPECT_TRUE(HasName(pet->ZhiYeId));
    EXPECT_TRUE(seeds->petUpStar_map().Has(pet->rare));
    EXPECT_TRUE(seeds->skill_map().Has(pet->JueZhaoId));
    for (int skill : SplitInts(pet->BeiDong, ',')) EXPECT_TRUE(seeds->bdSkill_map().Has(skill)) << skill;
    for (std::string_view child : SplitFilled(pet->breed, ';')) {
      auto parts = SplitInts(child, ':');
      ASSERT_EQ(parts.size(), 2u) << child;
      EXPECT_TRUE(seeds->pet_map().Has(parts[0])) << child;
    }
    // The stage before it, and what the step from there needs. Dragons have a way of their own.
    if (pet->age == 1 || pet->IsDragon()) {
      EXPECT_EQ(pet->pBase, pet->pId);
      continue;
    }
    EXPECT_TRUE(stages.contains({pet->pBase, pet->age - 1}));
    EXPECT_TRUE(seeds->petEvolution().Has(pet->age - 1));
  }
}

TEST_F(TablesPets, SkillsAndContractsHaveNames) {
  for (const auto& skill : seeds->Skill()) EXPECT_TRUE(HasName(skill->skillId)) << skill->skillId;
  for (const auto& skill : seeds->bdskill()) EXPECT_TRUE(HasName(skill->bdsId)) << skill->bdsId;
  for (const auto& step : seeds->Contract()) EXPECT_TRUE(HasName(step->contractId)) << step->contractId;
  for (const auto& skill : seeds->roleSkill())
    EXPECT_TRUE(HasPicture(Concat("ui/roleskillicon/", skill->Id))) << skill->Id;
}

}  // namespace
}  // namespace game
