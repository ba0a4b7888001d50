/*
 * Answers what the mine allows and costs, from the rules in the seed table and the counters in the
 * player's record. There is one manager for each player, kept in the role, and instance() creates
 * both it and the record, so callers go through it before they touch myMine. The prices are worked
 * out from the counters on each call, so a counter that changes moves the next price by itself.
 * The ores are looked up in two places: the sorted table, and the text in speStuff that belongs to
 * the current map.
 */
#include "activities/mining/mine_manager.h"

#include "activities/mining/mine_view.h"
#include "core/codec/base64.h"
#include "core/main_data.h"
#include "core/random.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/vip.h"
#include "engine/log.h"
#include "net/request.h"
#include "ui/screens.h"

namespace game {

REGISTER(DataManager_Mine, "DataManager_Mine")
NEWS(MineWorldView, [] {
  const DataManager_Mine& mine = *DataManager_Mine::instance();
  return mine.Get_本图已获得矿种个数() < mine.Get每图矿产种数();
})

static Ref<SD_Mine> Rules() {
  return MainData::sd_allseeds()->Mine();
}
static const Ref<TD_Mine>& Mine() {
  return MainData::role->myMine;
}

DataManager_Mine* DataManager_Mine::instance() {
  GD_Role& player = *MainData::role;
  if (!player.myMine) player.myMine = New<TD_Mine>();
  // The list is loaded and sorted once, when the manager is made, and not on later calls.
  if (!player.dm_Mine) {
    player.dm_Mine = New<DataManager_Mine>();
    player.dm_Mine->LoadSeed();
  }
  return player.dm_Mine.Get();
}

int DataManager_Mine::SortMindSeedByLevel(const Ref<SD_MineItem>& a, const Ref<SD_MineItem>& b) {
  // Missing rows sort first: a missing a against a present b gives 0 - 1 = -1, and two missing
  // ones are equal.
  if (!a || !b) return int(bool(a)) - int(bool(b));
  return a->level - b->level;
}

bool DataManager_Mine::LoadSeed() {
  mineSeedList = Rules() ? Rules()->Item : nullptr;
  // Without rules or rows the list is empty but never none, so lookups can loop over it unchecked
  // and simply find nothing.
  if (mineSeedList.IsNone()) mineSeedList = List<Ref<SD_MineItem>>::NewEmpty();
  mineSeedList.Sort([](const auto& a, const auto& b) { return SortMindSeedByLevel(a, b) < 0; });
  return true;
}

// --- the table's numbers ---

int DataManager_Mine::Get每图免费挖矿次数() const {
  // This getter and the four below need the mine's table to be there; only LoadSeed copes without
  // it.
  return Rules()->freeMineTimes;
}
int DataManager_Mine::Get每图矿产种数() const {
  return Rules()->mineNumMax;
}
int DataManager_Mine::Get一铲子基本价格() const {
  return Rules()->buyMineTimes->FBPrice;
}
int DataManager_Mine::Get一铲子加价() const {
  return Rules()->buyMineTimes->FBPriceSpan;
}
int DataManager_Mine::Get_刷图价格() const {
  return Rules()->resetMapFBPrice;
}

// --- counters ---

int DataManager_Mine::Get_当天重置次数() const {
  return Mine() ? Mine()->resetMapTimes : 0;
}
void DataManager_Mine::Set当天重置次数(int times) {
  Mine()->resetMapTimes = times;
}
int DataManager_Mine::Get_本图已挖矿次数() const {
  return Mine()->mineTimes;
}
void DataManager_Mine::Set本图已挖矿次数(int times) {
  Mine()->mineTimes = times;
}

// For digs really made, as it also moves the daily target and the tasks. Reset uses Set本图已挖矿次数,
// which leaves those alone.
void DataManager_Mine::Add本图已挖矿次数(int addTimes) {
  Mine()->mineTimes += addTimes;
  MainData::role->UpdateDailyTaget("mine", addTimes);
  MainData::role->TaskManager()->Progress_NewMine(addTimes);
}

int DataManager_Mine::Get_本图已获得矿种个数() const {
  const MineWorldView* view = MineWorldView::instance.Get();
  if (view && view->mapData && view->mapData->mineList) return view->mapData->mineList.Count();
  return Mine() ? Mine()->mineNum : 0;
}
void DataManager_Mine::Set本图已获得矿种个数(int count) {
  Mine()->mineNum = count;
}
void DataManager_Mine::Add本图已获得矿种个数() {
  ++Mine()->mineNum;
}

// --- ores ---

constexpr int kUsualCount = 30;

// Gives nothing for an id the table lacks. Such an ore can still lie in a map, so whoever uses its
// seed has to check it.
Ref<SD_MineItem> DataManager_Mine::GetMineSeed(int mineID) const {
  for (const Ref<SD_MineItem>& row : mineSeedList) {
    if (row && row->mineId == mineID) return row;
  }
  return nullptr;
}

int DataManager_Mine::GetMineCount(int mineID) const {
  Ref<SD_MineItem> row = GetMineSeed(mineID);
  return row ? row->num : kUsualCount;
}

// Builds a new row from the map's text on each call, with only the id and the count filled in:
// "1:811,5" gives mineId 811 and num 5. Its level is not set, so it is no use for sorting.
Ref<SD_MineItem> DataManager_Mine::GetMineSeedNew(int mineID) const {
  for (const MineStuff& stuff : ReadMineStuff(Mine()->speStuff)) {
    if (stuff.id != mineID) continue;
    auto row = New<SD_MineItem>();
    row->mineId = stuff.id;
    row->num = stuff.count;
    return row;
  }
  return nullptr;
}

int DataManager_Mine::GetMineCountNew(int mineID) const {
  Ref<SD_MineItem> row = GetMineSeedNew(mineID);
  return row ? row->num : kUsualCount;
}

int DataManager_Mine::GetMineNumber(int mineID) const {
  int number = 0;
  for (const MineStuff& stuff : ReadMineStuff(Mine()->speStuff)) {
    // Entries of the same ore are passed over until one has a number above 0: for 811,
    // "0:811,5;3:811,2" gives 3.
    if (stuff.id == mineID && number <= 0) number = stuff.number;
  }
  return number;
}

bool DataManager_Mine::MakeIsDouble() const {
  return Random::Chance(Rules()->doubleRate);
}

// --- prices ---

int DataManager_Mine::GetBuyMineTimesFBPrice() const {
  // With 5 free digs, a price of 10 and a span of 2, the price is 0 after 4 digs (paid is -1), 10
  // after 5 and 14 after 7.
  int paid = Get_本图已挖矿次数() - Get每图免费挖矿次数();
  return paid < 0 ? 0 : Get一铲子基本价格() + Get一铲子加价() * paid;
}

int DataManager_Mine::GetResetMapFBPrice() const {
  // Unlike the digs, resets beyond the free ones all cost the same.
  return Get_当天重置次数() < Rules()->freeResetMapTimes ? 0 : Get_刷图价格();
}

bool DataManager_Mine::Is本日还可重置() const {
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  // With 3 resets allowed, this holds after 2 and fails after 3. A player without a privilege row
  // cannot reset.
  return vip && Get_当天重置次数() < vip->resetMineTimes;
}

int DataManager_Mine::Get本日可重置次数() const {
  constexpr int kWithoutRow = 100;
  for (const Ref<SD_VipPrivilege>& row : MainData::sd_allseeds()->VipPrivilege()) {
    // The first row of the player's level decides, and never gives less than 0. Without such a row
    // the count starts from 100.
    if (row->vipLevel == MainData::role->vipLevel)
      return std::max(0, row->resetMineTimes - Get_当天重置次数());
  }
  return kWithoutRow - Get_当天重置次数();
}

// --- texts for the server ---

String DataManager_Mine::编码(const String& text) {
  LogInfo("原码", text);
  // The two flags must be the same as in 解码, or the text cannot be read back.
  return QVBase64::encodeEx(text.view(), true, true);
}

String DataManager_Mine::解码(const String& text) {
  // Can throw a CodecError on a damaged text; Plain, which reads the player's record, catches it.
  String plain = AsText(QVBase64::decodeEx(text.view(), true, true));
  LogInfo("解码后", plain);
  return plain;
}

String DataManager_Mine::编码File(const String& text) {
  return QVBase64::encodeFile(text.view());
}

String DataManager_Mine::解码File(const String& text) {
  return AsText(QVBase64::decodeFile(text.view()));
}

}  // namespace game
