/*
 * Lets the player pick a tower door and enter it. The list takes its rows from GetDoors, and a
 * click on a row either explains why the door is shut or asks for confirmation and then sends the
 * request. When the reply comes, the player's record is moved to the door's first floor and the
 * tower screen replaces this one.
 */
#include "training/tower/doors.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/rules/tower.h"
#include "data/seeds/all_seeds.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "training/tower/tower.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(Furnace_SelectDoor, "Furnace_SelectDoor")
REGISTER(Furnace_SelectDoorListItem, "Furnace_SelectDoorListItem")

static bool IsReached(const SD_FurnaceDoor& door) {
  return MainData::role->myFurnace->doorIdMax >= door.AreaId;
}
// Both conditions count: a door that was reached stays shut while the player's level is below the
// door's.
static bool IsOpen(const SD_FurnaceDoor& door) {
  return IsReached(door) && MainData::role->level >= door.level;
}

void Furnace_SelectDoor::Show() {
  UIManager::AddUI("UI/Furnace/Furnace_SelectDoor", UIManager::PopHideViewType::上下浮动);
}

void Furnace_SelectDoor::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void Furnace_SelectDoor::Refresh() {
  门列表->SetDataSource(GetDoors());
  门列表->Refresh();
}

List<Ref<SD_FurnaceDoor>> Furnace_SelectDoor::GetDoors() {
  // Sorting works in place, so it is done on a copy and the shared seed list keeps its order.
  List<Ref<SD_FurnaceDoor>> all = MainData::sd_allseeds()->Furnace()->furnaceDoor.Copy();
  all.Sort([](const auto& a, const auto& b) { return a->AreaId < b->AreaId; });
  // Ends at -1 if no door is open; the list then holds just the first door. With five doors and
  // index 2 the highest open one, the rows are 3, 2, 1, 0. The min below stops at the last door
  // when that one is open.
  int highest = all.Count() - 1;
  while (highest >= 0 && !IsOpen(*all[highest])) --highest;
  auto doors = List<Ref<SD_FurnaceDoor>>::NewEmpty();
  for (int i = std::min(highest + 1, all.Count() - 1); i >= 0; --i) doors.Add(all[i]);
  return doors;
}

void Furnace_SelectDoorListItem::Refresh() {
  bool isLocked = !IsOpen(*data);
  图->SetImage(data->AreaId);
  锁->SetActive(isLocked);
  信息->SetText(Concat(data->Name(), " ", GameUtil::多语言替换级别X(Concat(data->level)), " ",
                       isLocked ? Lng::GetText("Furnace.开启") : String("")));
}

void Furnace_SelectDoorListItem::Clicked() {
  if (!data) return;
  auto about = [name = data->Name()](const char* text, const String& value) {
    return Replace(Replace(Lng::GetText(text), "$0", value), "$1", name);
  };
  // Progress is tested before level, so a door that fails both names the door before it as the
  // obstacle.
  if (!IsReached(*data)) {
    InfoBox::Notice(about("Furnace.还未解锁提示", MainData::GetIdentifyName(data->AreaId - 1)));
  } else if (!IsOpen(*data)) {
    InfoBox::Notice(about("Furnace.主角等级不够", Concat(data->level)));
  } else {
    auto enter = Handler<>(this, &Furnace_SelectDoorListItem::Enter);
    MessageBox::Show(about("Furnace.挑战", data->Name()), about("Furnace.挑战询问", data->Name()), enter, {});
  }
}

void Furnace_SelectDoorListItem::Enter() {
  int door = data->AreaId, floor = TowerRules::FirstFloor(door);
  Ask(this, New<UL_villagecp_furnace_update>(floor, MainData::role->myformation),
      [this, door, floor](GameCmdContext&) {
        // The record must be written before ShowAsync, which opens the tower only if doorId is not
        // 0 and would otherwise bring up this choice again.
        MainData::role->myFurnace->doorId = door;
        MainData::role->myFurnace->floorId = floor;
        MainData::role->UpdateDailyTaget("furnace", 1);
        furnace_SelectDoor->Close();
        Furnace::ShowAsync();
      });
}

}  // namespace game
