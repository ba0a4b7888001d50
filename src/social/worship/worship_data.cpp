/*
 * Answers from the player's record and the seed tables what a statue gives and whose statue may be
 * visited. Two records are in play: Mine is the player's own and supplies the visit counts and
 * both visitor lists, while Shown belongs to the island on view and supplies level, experience and
 * blessings. The visit checks build on each other, from missing statues to guild, daily limit and
 * repeated visits. The lists are parsed from comma-separated ids and kept until that text changes
 * or Forget drops the manager.
 */
#include "social/worship/worship_data.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/guild.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(DonateLogData, "DonateLogData")
REGISTER(DataManager_Worship, "DataManager_Worship")
NEWS(WorshipBlessing, [] { return DataManager_Worship::get战斗祝福次数() > 0; })

static const Ref<TD_Worship>& Mine() {
  return MainData::role->myWorship;
}
static Ref<TD_Worship> Shown() {
  return FarmWorldView::curRole()->myWorship;
}
static Ref<SD_Worship> Rules() {
  return MainData::sd_allseeds()->Worship();
}

DataManager_Worship* DataManager_Worship::instance() {
  // `own` refers to the field in the role, so the manager created below is stored there and later
  // calls return the same one.
  Ref<DataManager_Worship>& own = MainData::role->dm_Worship;
  if (!own) own = New<DataManager_Worship>();
  return own.Get();
}
void DataManager_Worship::Forget() {
  // The statue screen calls this when it is destroyed, and by then there may be no role left.
  if (MainData::role) MainData::role->dm_Worship = nullptr;
}

// --- the statue that is shown ---

int DataManager_Worship::Get神像等级() {
  return Shown() ? Shown()->wLevel : -1;
}
int DataManager_Worship::Get神像经验() {
  return Shown() ? Shown()->wLevelExp : 0;
}
Ref<SD_WorshipItems> DataManager_Worship::curSeed() {
  if (!Rules()) return nullptr;
  // The result is none when no row matches the level, which is -1 without a statue, so callers
  // have to test it.
  for (const Ref<SD_WorshipItems>& row : Rules()->Items) {
    if (row->wId == Get神像等级()) return row;
  }
  return nullptr;
}
int DataManager_Worship::get战斗祝福次数() {
  return Shown() ? Shown()->dunExpTimes : 0;
}
int DataManager_Worship::get战斗加成比例() {
  Ref<SD_WorshipItems> row = curSeed();
  return row ? row->dungeonExpRatio : 0;
}

// --- visits ---

bool DataManager_Worship::is家里有神像() {
  return Mine() || MainData::role->Enable()->拜神()->Enabled();
}
bool DataManager_Worship::Is公会成员(int uid) {
  // HavaGuild comes first so that `myGuild` is not touched by a player without a guild.
  return MainData::role->HavaGuild() && MainData::role->myGuild->mems.Has(uid);
}
int DataManager_Worship::Get每天可瞻仰好友总数() {
  return Rules() ? Rules()->friendWorshipNum : 0;
}
int DataManager_Worship::get已瞻仰次数() {
  return Mine() ? Mine()->get已瞻仰次数() : 0;
}
int DataManager_Worship::get剩下可瞻仰神像尊数() {
  // Never negative: with a limit of 5 and 6 visits counted, 0 are left.
  return std::max(0, Get每天可瞻仰好友总数() - get已瞻仰次数());
}
int DataManager_Worship::get剩下参拜次数() {
  return std::max(0, (Rules() ? Rules()->worshipTimes : 0) - (Mine() ? Mine()->wTimes : 0));
}

bool DataManager_Worship::is好友神像今日已参拜(int fuid) {
  for (const auto& entry : vuId()) {
    if (entry->uid == fuid) return true;
  }
  return false;
}

DataManager_Worship::Check DataManager_Worship::is初步判断好友可参拜(int fuid) {
  if (!Is公会成员(fuid)) return 不是公会成员;
  // The limit is tested before the single player. With 3 of 3 visits used, someone already visited
  // today gives 已达上限 and not 今日已瞻仰.
  if (get已瞻仰次数() >= Get每天可瞻仰好友总数()) return 已达上限;
  return is好友神像今日已参拜(fuid) ? 今日已瞻仰 : 可瞻仰;
}

DataManager_Worship::Check DataManager_Worship::is该好友家显示瞻仰(const GD_Role& role) {
  if (!is家里有神像()) return 你没神像;
  if (!Is公会成员(role.uId)) return 不是公会成员;
  // A `wLv` of 0 stands for a player without a statue.
  if (role.wLv == 0) return 他没神像;
  return is初步判断好友可参拜(role.uId);
}

String DataManager_Worship::Get好友家拜神ErroText(const GD_Role& role) {
  switch (is该好友家显示瞻仰(role)) {
    case 你没神像:
      return Lng::GetText("Worship.你没神像");
    case 他没神像:
      return Lng::GetText("Worship.他没神像");
    case 不是公会成员:
      return Lng::GetText("Worship.只能瞻公会成员");
    case 今日已瞻仰:
      return Lng::GetText("Worship.今日已瞻仰");
    case 已达上限:
      return Lng::GetText("Worship.今日瞻仰已达上限2");
    default:
      // Only 可瞻仰 gets here, and callers read none as permission.
      return nullptr;
  }
}

void DataManager_Worship::NoteLookedUp(const String& vuId) {
  // Replacing the text is enough: the next call of vuId() sees the difference and builds its list
  // again.
  if (Mine()) Mine()->vuId = vuId;
  MainData::role->UpdateDailyTaget("lookup", 1);
}

// --- who visited whom ---

bool DataManager_Worship::Ids::Update(const String& now) {
  // The test of `list` makes the first call create it even when there is no text, so callers get
  // an empty list and not none. True tells the caller to fill the cleared list, as when "7,9"
  // becomes "7,9,12".
  if (list && now == text) return false;
  text = now;
  list.Ensure().Clear();
  return true;
}

const DataManager_Worship::Log& DataManager_Worship::vuId() {
  if (to.Update(Mine() ? Mine()->vuId : nullptr)) {
    for (int uid : SplitInts(to.text, ',')) to.list.Add(New<DonateLogData>(uid));
  }
  return to.list;
}

const DataManager_Worship::Log& DataManager_Worship::vuIdFrom() {
  if (from.Update(Mine() ? Mine()->vuIdFrom : nullptr)) {
    for (int uid : SplitInts(from.text, ',')) {
      // Visitors from outside the guild get no entry, because a visitor's row takes its name and
      // picture from the guild's member record.
      if (Is公会成员(uid)) from.list.Add(New<DonateLogData>(uid));
    }
  }
  return from.list;
}

}  // namespace game
