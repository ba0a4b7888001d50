/*
 * Holds the rules common to dungeon runs: whether one may start, what the reply brings, and which
 * daily target it counts for. The two checks on mana and bag feed both the silent CanRunDungeon
 * and MayRunDungeon, which also gives a notice. TakeDungeonRecords changes the player's data, so
 * it must be called once for each reply.
 */
#include "dungeons/runs/dungeon_run.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "ui/boxes/info_box.h"

namespace game {

static bool IsTired(const SD_DunDungeon& dungeon, int dunDiff) {
  // Mana equal to the cost is enough.
  return MainData::role->mana < dungeon.ManaCost(dunDiff);
}
static bool IsBagFull(const SD_DunDungeon& dungeon) {
  std::vector<int> drops;
  for (const SD_DunDrop& drop : dungeon.DropDatas()) drops.push_back(drop.sdId);
  return MainData::role->IsStuffFullExceptIds(drops, true);
}

bool CanRunDungeon(const SD_DunDungeon& dungeon, int dunDiff) {
  return !IsTired(dungeon, dunDiff) && !IsBagFull(dungeon);
}

bool MayRunDungeon(const SD_DunDungeon& dungeon, int dunDiff, FirstCheck first) {
  if (CanRunDungeon(dungeon, dunDiff)) return true;
  // At least one reason holds here, so if the bag isn't named, mana is what's lacking. When both
  // hold, `first` decides.
  bool tellsBag = IsBagFull(dungeon) && (first == FirstCheck::Bag || !IsTired(dungeon, dunDiff));
  InfoBox::Notice(Lng::GetText(tellsBag ? "Fight.背包空间不足" : "Fight.体力不足"));
  return false;
}

List<Ref<TD_DunFightRecord>> TakeDungeonRecords(const BonDocument& reply) {
  GD_Role& me = *MainData::role;
  GD_Role::AddChangeExp(reply);
  auto records = BonUtil::ToObj<List<Ref<TD_DunFightRecord>>>(reply["record"]);
  int blessed = 0;
  for (const Ref<TD_DunFightRecord>& record : records) {
    for (auto [id, count] : record->giftStuff) me.GainStuff(id, count);
    // Adds 1 for each blessed run, so a sweep with three of them uses up three blessings at once
    // below.
    blessed += record->isWS;
  }
  if (blessed > 0 && me.myWorship) me.myWorship->dunExpTimes -= blessed;
  return records.Ensure();
}

void CountForDailyTarget(int dunDiff, int runs) {
  constexpr const char* kKeys[] = {"dungeon", "dungeonHigh", "dungeonLegend"};
  // A difficulty without a key counts for nothing.
  if (dunDiff >= 0 && dunDiff < int(std::size(kKeys))) MainData::role->UpdateDailyTaget(kKeys[dunDiff], runs);
}

}  // namespace game
