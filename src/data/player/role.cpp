/*
 * Answers questions about a player from the fields of the record and creates parts of it on first
 * use. The _EX getters and Enable make a missing object, store it and return it, so later calls
 * share it. Some questions concern this record, while IsFriend, GetMyPetCount and
 * HasBuildingInStore go to MainData::role whichever record they are called on. Destroy releases
 * the task manager, the listeners and several data managers at log-out.
 */
#include "data/player/role.h"

#include "core/text/split.h"
#include "data/player/activity.h"
#include "data/player/breed.h"
#include "data/player/couple.h"
#include "data/player/dungeon.h"
#include "data/player/enable.h"
#include "data/player/guild.h"
#include "data/player/name_card.h"
#include "data/player/rows.h"
#include "data/player/task_manager.h"
#include "data/seeds/items.h"
#include "data/seeds/server_config.h"
#include "data/seeds/vip.h"

namespace game {

REGISTER(GD_Role, "kestrin.palu.data.gs.GD_Role")

void GD_Role::Destroy() {
  if (taskManager_) taskManager_->Destroy();
  taskManager_ = nullptr;
  onHeadChanged_.Clear();
  dm_Mentorship = nullptr;
  dm_UserCard = nullptr;
  dm_Worship = nullptr;
  dm_Trade = nullptr;
  dm_Mine = nullptr;
}

const Ref<TD_MoonCard>& GD_Role::mymcard_EX() {
  if (!mymcard) {
    mymcard = New<TD_MoonCard>();
    // A new card gets the owner's id at once, as no server reply has filled it.
    mymcard->uId = uId;
  }
  return mymcard;
}

const Ref<TD_Dungeon>& GD_Role::MyDungeon_EX() {
  if (!myDungeon) myDungeon = New<TD_Dungeon>();
  return myDungeon;
}
const List<int>& GD_Role::MyDungeonStar3Rewards_PT_EX() {
  return MyDungeon_EX()->star3Reward.Ensure();
}
const List<int>& GD_Role::MyDungeonStar3Rewards_H_EX() {
  return MyDungeon_EX()->star3Reward1.Ensure();
}
const List<int>& GD_Role::MyDungeonStar3Rewards_M_EX() {
  return MyDungeon_EX()->star3Reward2.Ensure();
}

const Ref<Enable>& GD_Role::Enable() {
  // The full qualification is needed because the method's own name hides the class inside GD_Role.
  if (!enable_) enable_ = New<::game::Enable>();
  return enable_;
}

bool GD_Role::HavaGuild() const {
  return myGuild && myGuild->gId > 0;
}
bool GD_Role::HasCouple() const {
  return myCouple && myCouple->uId > 0;
}
bool GD_Role::IsCouple(int uid) const {
  return myCouple && myCouple->uId == uid;
}
bool GD_Role::IsFriend(int uid) const {
  return MainData::role->myFriends.Has(uid);
}

// Without the friend rules loaded, the list counts as not full.
bool GD_Role::Is好友已满() const {
  const Ref<SD_Friends>& rules = MainData::sd_allseeds2->FriendsSeed;
  return rules && myFriends.Count() >= rules->MaxNum;
}

int GD_Role::timesSendFlower() const {
  return timesSendFlower_ + (myflower ? myflower->times : 0);
}
// Stores only the difference from the server's count, so that the getter gives back the total:
// with 5 set and 3 counted by the server, 2 is kept. When myflower is replaced later, the
// difference stays and the total moves with the new count.
void GD_Role::SetTimesSendFlower(int times) {
  timesSendFlower_ = times - (myflower ? myflower->times : 0);
}

Ref<SD_VipPrivilege> GD_Role::GetVipPrivilege() const {
  return RowOf(MainData::sd_allseeds()->VipPrivilege_map(), vipLevel, "GD_Role.vipLevel");
}

Ref<SD_Product> GD_Role::GetProductSeed(const String& definitionId) const {
  for (const Ref<SD_Product>& product : MainData::products) {
    if (product->id == definitionId) return product;
  }
  return nullptr;
}

int GD_Role::GetMyPetCount() const {
  return MainData::role->mypets.Count();
}
bool GD_Role::HasBuildingInStore() const {
  return MainData::role->mybuildingsStore.Count() > 0;
}

// Compares whole flags between commas, so a longer flag that merely contains the word does not
// match.
bool GD_Role::Is天界试炼Clean() const {
  for (std::string_view flag : Split(moduleStatus, ',')) {
    if (flag == "gateclean") return true;
  }
  return false;
}

}  // namespace game
