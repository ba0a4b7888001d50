/*
 * Measures how long the attributes of 500 pets take to compute. FillWorld puts a player and small
 * design tables into the global MainData, and the timed loop then adds up what Attributes()
 * returns for each pet of that player. Gems and artifacts are tied to their pet only by mypId, and
 * the pets share the one species row with id 1. The tables and the player have to be in place
 * before the loop, and both are dropped after it.
 */
#include <benchmark/benchmark.h>

#include "core/main_data.h"
#include "data/player/artifact.h"
#include "data/player/gem.h"
#include "data/player/growth.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/gems.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"

using namespace game;

namespace {

// 500 pets, each with 3 gems, an artifact and a vein; 20 techs.
void FillWorld() {
  MainData::role = New<GD_Role>();
  MainData::SetSd_allseeds(New<SD_AllSeeds>());
  // Taken after the new tables are set; a reference from before would belong to the old ones.
  SD_AllSeeds& seeds = *MainData::sd_allseeds();
  auto species = New<SD_Pet>();
  species->pId = species->ZhiYeId = 1;
  seeds.Setpet({species});
  seeds.SetpetUpStarAdd({{1, New<SD_PetUpStarAdd>()}});
  auto gems = New<SD_Gem>();
  gems->Item = {New<SD_GemItem>()};
  seeds.SetGem(gems);
  auto artifacts = New<SD_Artifact>();
  artifacts->Level = {New<SD_ArtifactLevel>()};
  seeds.SetArtifacts(artifacts);
  auto techs = List<Ref<SD_Tech>>::NewEmpty();
  GD_Role& player = *MainData::role;
  for (int i = 1; i <= 20; ++i) {
    auto row = New<SD_Tech>();
    row->techId = i;
    row->effect = "pg:10";
    techs.Add(row);
    auto tech = New<TD_Tech>();
    tech->techId = i;
    player.myTech.Ensure().Set(i, tech);
  }
  seeds.SetTech(techs);
  for (int i = 1; i <= 500; ++i) {
    auto pet = New<TD_Pet>();
    pet->mypId = i;
    pet->pId = pet->starLevel = 1;
    pet->pLevel = 50;
    player.mypets.Ensure().Set(i, pet);
    for (int j = 0; j < 3; ++j) {
      auto gem = New<TD_Gem>();
      gem->mypId = i;
      // Three keys for each pet without overlap: pet 1 has 3 to 5, pet 2 has 6 to 8.
      player.myGems.Ensure().Set(i * 3 + j, gem);
    }
    auto artifact = New<TD_Artifact>();
    artifact->mypId = i;
    artifact->AId = 50051;
    player.myArtifacts.Ensure().Set(i, artifact);
    player.Get我的龙脉(i);
  }
}

// All attributes of 500 pets: one frame has 33 ms.
void AttributesOf500Pets(benchmark::State& state) {
  FillWorld();
  for (auto _ : state) {
    int sum = 0;
    for (auto [id, pet] : MainData::role->mypets) {
      for (int value : pet->Attributes()) sum += value;
    }
    // Using the sum keeps the compiler from dropping the loop.
    benchmark::DoNotOptimize(sum);
  }
  MainData::role = nullptr;
  MainData::SetSd_allseeds(nullptr);
}
BENCHMARK(AttributesOf500Pets)->Unit(benchmark::kMillisecond);

}  // namespace
