// The player's bag of materials, vouchers and cards.
#include <algorithm>

#include "data/player/dungeon.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/server_config.h"

namespace game {

int GD_Role::GetStuffCount(int id) const {
  return myGiftStuff.Get(id);
}

int GD_Role::myGiftStuffCount() const {
  int kinds = 0;
  // Adds one for each kind with a positive count, however many pieces it has.
  for (auto [id, count] : myGiftStuff) kinds += count > 0;
  return kinds;
}

bool GD_Role::isStuffFull() const {
  return myGiftStuff && myGiftStuffCount() > stuffNumMax;
}
int GD_Role::GetStuffFreeNum() const {
  return std::max(0, stuffNumMax - myGiftStuffCount());
}

// All or nothing: taking more than is held fails, and a kind already held may grow even in a full
// bag. A new kind is refused only above the limit: with stuffNumMax 30 and 30 kinds, a 31st enters
// and the next is turned down. The 64-bit sum keeps the check from overflowing.
bool GD_Role::AddStuff(int id, int count) {
  if (count == 0) return true;
  int64_t held = GetStuffCount(id);
  if (count < 0 ? held + count < 0 : held == 0 && myGiftStuffCount() > stuffNumMax) return false;
  GainStuff(id, count);
  return true;
}

void GD_Role::GainStuff(int id, int count) {
  // Added in 64 bits and capped, so a huge gain stops at INT32_MAX instead of wrapping to a
  // negative count.
  SetStuff(id, int(std::min<int64_t>(int64_t(GetStuffCount(id)) + count, INT32_MAX)));
}

void GD_Role::SetStuff(int id, int count) {
  myGiftStuff.Ensure();
  // Removing the entry at zero keeps used-up kinds out of the map.
  if (count == 0)
    myGiftStuff.Remove(id);
  else
    myGiftStuff.Set(id, count);
}

bool GD_Role::IsStuffFullExceptIds(const std::vector<int>& ids, bool isCheckActivity) const {
  // A set counts a kind once even if it is held, asked for and dropped.
  std::set<int> kinds(ids.begin(), ids.end());
  for (auto [id, count] : myGiftStuff) {
    if (count > 0) kinds.insert(id);
  }
  if (isCheckActivity && myDungeon && myDungeon->Activity && myDungeon->Activity->IsValid()) {
    for (const SD_DunDrop& drop : myDungeon->Activity->DropDatas()) kinds.insert(drop.sdId);
  }
  return int(kinds.size()) > stuffNumMax;
}

int GD_Role::Get冷却券数量() const {
  return GetStuffCount(MainData::sd_allseeds2->冷却券Id);
}
int GD_Role::Get改名卡数量() const {
  return GetStuffCount(MainData::sd_allseeds2->改名卡Id);
}

}  // namespace game
