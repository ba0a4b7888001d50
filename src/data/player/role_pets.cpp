// Questions about the player's pets, what they wear, and the dungeons.
#include "core/text/split.h"
#include "data/player/artifact.h"
#include "data/player/dungeon.h"
#include "data/player/gem.h"
#include "data/player/growth.h"
#include "data/player/pet.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/pets.h"

namespace game {

// Stops at the first pet of this pId. The -1 for none differs from a petNum of 0, and IsNewPet
// depends on that.
int GD_Role::getMyPetCountByPID(int pid) const {
  for (auto [id, pet] : mypets) {
    if (pet->pId == pid) return pet->petNum;
  }
  return -1;
}

Ref<TD_Pet> GD_Role::getMyPetByMypId(int mypId) {
  return MainData::role->mypets.Get(mypId);
}

List<Ref<TD_Pet>> GD_Role::我的怪兽() const {
  auto pets = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : mypets) pets.Add(pet);
  return pets;
}

List<Ref<TD_Pet>> GD_Role::我的怪兽Sorted(bool 上阵优先) const {
  List<Ref<TD_Pet>> pets = 我的怪兽();
  // The list was built afresh from the map, so sorting it leaves mypets alone.
  GameUtil::SortPets(pets, 上阵优先);
  return pets;
}

List<Ref<TD_Pet>> GD_Role::临时怪兽() const {
  auto pets = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : mypets) {
    if (pet->pStatusTemp != 0) pets.Add(pet);
  }
  return pets;
}

List<Ref<TD_Pet>> GD_Role::临时怪兽Sorted() const {
  List<Ref<TD_Pet>> pets = 临时怪兽();
  pets.Sort([](const Ref<TD_Pet>& a, const Ref<TD_Pet>& b) { return a->dateline < b->dateline; });
  return pets;
}

bool GD_Role::我有龙() const {
  for (auto [id, pet] : mypets) {
    if (pet->Seed()->IsDragon()) return true;
  }
  return false;
}

bool GD_Role::IsNewPet(int pid) {
  return MainData::role->getMyPetCountByPID(pid) == -1;
}
bool GD_Role::IsOwned(int pid) const {
  // A pid in myPetsOnce counts as owned even when no such pet is held now.
  return !IsNewPet(pid) || HasPiece(myPetsOnce, ',', Concat(pid));
}

List<Ref<TD_Artifact>> GD_Role::空闲神器() const {
  auto free = List<Ref<TD_Artifact>>::NewEmpty();
  for (auto [id, artifact] : myArtifacts) {
    // Free means that mypId names no pet in mypets, so what a pet wore is free again once that pet
    // is gone from the map.
    if (!mypets.Has(artifact->mypId)) free.Add(artifact);
  }
  return free;
}

List<Ref<TD_Gem>> GD_Role::空闲宝石() const {
  auto free = List<Ref<TD_Gem>>::NewEmpty();
  for (auto [id, gem] : myGems) {
    if (!mypets.Has(gem->mypId)) free.Add(gem);
  }
  return free;
}

Ref<TD_DragonVenation> GD_Role::Get我的龙脉(int mypId) {
  // A reference to the slot in the map: the assignment below puts the new record into
  // MyDragonVenations_EX() as well.
  Ref<TD_DragonVenation>& vein = MyDragonVenations_EX()[mypId];
  if (!vein) {
    vein = New<TD_DragonVenation>();
    vein->mypId = mypId;
  }
  // Raises records that were there already too, while higher numbers stay.
  vein->vId = std::max(vein->vId, 1);
  vein->vBeiDongId = std::max(vein->vBeiDongId, 1001);
  return vein;
}

const Map<int, Ref<TD_DungeonScore>>& GD_Role::GetMyDungeonScores_Ex(int dunDiff) {
  TD_Dungeon& dungeon = *MyDungeon_EX();
  // Difficulties other than 1 and 2 read Dun. A missing map is made here, and SetMyDungeonScores
  // writes into it.
  return (dunDiff == 2 ? dungeon.Dun2 : dunDiff == 1 ? dungeon.Dun1 : dungeon.Dun).Ensure();
}

void GD_Role::SetMyDungeonScores(int dunId, int dunDiff, int sorce) {
  Ref<TD_DungeonScore>& best = GetMyDungeonScores_Ex(dunDiff)[dunId];
  if (!best) {
    best = New<TD_DungeonScore>();
    best->DunId = dunId;
    best->score = sorce;
  }
  // A stored 3 stays when 2 is reported.
  best->score = std::max(best->score, sorce);
}

int GD_Role::GetMonsterCount(int dungeonID, int monsterId, int dunDiff) const {
  Ref<SD_DunDungeon> dungeon = MainData::sd_allseeds()->dunDungeon_map(dunDiff).Get(dungeonID);
  int count = 0;
  if (dungeon) {
    for (auto [position, enemy] : dungeon->EnemyDatas()) count += enemy->pId == monsterId;
  }
  return count;
}

int GD_Role::GetDropFuben(int giftStuffId) const {
  constexpr int kHard = 1;
  int chosen = -1;
  int64_t most = 0;
  for (auto [dunId, dungeon] : MainData::sd_allseeds()->dunDungeon_map(kHard)) {
    if (!MainData::role->openFuBens().contains(dunId)) continue;
    for (const SD_DunDrop& drop : dungeon->DropDatas()) {
      if (drop.sdId != giftStuffId) continue;
      // Twice the average yield, as only the comparison counts: rate 50 for 1 to 3 gives 200, the
      // same as rate 100 for 1 to 1, and then the dungeon met first stays chosen.
      int64_t yield = int64_t(drop.rate) * (int64_t(drop.max) + drop.min);
      if (yield > most) most = yield, chosen = dunId;
      // Only the first drop of this stuff in a dungeon is weighed.
      break;
    }
  }
  return chosen;
}

}  // namespace game
