// What the player's record reads from documents by itself.
#include "core/bon/bon.h"
#include "core/text/split.h"
#include "data/player/breed.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/player_level.h"
#include "data/seeds/server_config.h"
#include "engine/log.h"

namespace game {

// Works on the record in MainData::role. Only a bare changeExp is added: a user that also carries
// levelExp is passed over, and so is a player already at userLevelMax.
void GD_Role::AddChangeExp(const BonDocument& reply) {
  GD_Role& player = *MainData::role;
  BonDocument user = reply.GetBonDocument("user");
  if (player.level >= MainData::sd_allseeds2->userLevelMax) return;
  if (!user || !user.Contains("changeExp") || user.Contains("levelExp")) return;
  player.levelExp += user.GetInt("changeExp");
  const Ref<SD_UserUpLevel>& curve = MainData::sd_allseeds()->UserUpLevel();
  // A level without a threshold ends the climb: the next reply brings the true one.
  while (player.uplevelExp > 0 && player.levelExp >= player.uplevelExp) {
    ++player.level;
    // The threshold just passed comes off before the next is read: 250 against 100 moves up one
    // level with 150 left, which then meets that level's own threshold.
    player.levelExp -= player.uplevelExp;
    player.uplevelExp = curve ? curve->getNewUpLevelExp(player.level) : 0;
  }
}

const Map<int, List<int>>& GD_Role::BreedChildrenInfos() {
  if (breedChildrenInfos_) return breedChildrenInfos_;
  // The empty map is stored before anything is read, so missing or broken text leaves a map that
  // is kept and not parsed again.
  breedChildrenInfos_ = Map<int, List<int>>::NewEmpty();
  if (!myBreed || myBreed->breed.IsEmpty()) return breedChildrenInfos_;
  try {
    for (BonElement parent : BonDocument::FromJsonString(myBreed->breed)) {
      auto id = ParseInt(parent.name);
      if (!id) continue;
      List<int>& children = breedChildrenInfos_[*id].Ensure();
      for (BonValue child : parent.value.AsBonArray()) children.Add(child.AsInt());
    }
  } catch (const BonException& error) {
    LogWarning("TD_Breed.breed: ", error.what());
  }
  return breedChildrenInfos_;
}

// Adds to the kept map, so 是否已经激活后代 sees it at once; the text in myBreed stays as it was.
void GD_Role::激活后代信息(int parentType, int childType) {
  List<int>& children = BreedChildrenInfos()[parentType].Ensure();
  if (!children.Contains(childType)) children.Add(childType);
}

bool GD_Role::是否已经激活后代(int parentType, int childType) {
  return BreedChildrenInfos().Get(parentType).Contains(childType);
}

}  // namespace game
