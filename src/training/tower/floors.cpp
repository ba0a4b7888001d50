// The floors of the trial tower, and the climb past them.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/rules/tower.h"
#include "training/tower/tower.h"
#include "ui/boxes/message_box.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER_AS(FurnaceAutoEffect, Furnace::AutoEffect, "Furnace/AutoEffect")
REGISTER(FurnaceFloorInfoUI, "FurnaceFloorInfoUI")
REGISTER(Furnace_FloorListItem, "Furnace_FloorListItem")

// --- a floor ---

void Furnace_FloorListItem::SetData(Object* floor) {
  data = As<SD_DunDungeon>(floor);
  Refresh();
}

void Furnace_FloorListItem::Refresh() {
  // The order matches the children of content. kLooks itself stands for no look, so the empty row
  // above the top floor hides all four.
  enum Look { kTop, kBetween, kOtherBetween, kGround, kLooks };
  int shown = kLooks;
  if (data) {
    int place = TowerRules::NumberOf(data->DunId - 1);
    bool isTop = place >= Furnace::当前门()->Floors().Count() - 1;
    // Ground is tested first, so a lone floor counts as ground. Of 30 floors, place 0 is the
    // ground, 29 the top, 2 and 3 the two alternating looks.
    shown = place == 0 ? kGround : isTop ? kTop : place % 2 == 0 ? kBetween : kOtherBetween;
  }
  for (int look = 0; look < kLooks; ++look) content->Child(look)->SetActive(look == shown);
  if (data) Part<FurnaceFloorInfoUI>(*content->Child(shown)).SetData(*data);
}

void FurnaceFloorInfoUI::SetData(const SD_DunDungeon& floor) {
  层数->SetText(Replace(Lng::GetText("Furnace.第M层"), "$0", TowerRules::NumberOf(floor.DunId)));
  bool isHere = floor.DunId == MainData::role->myFurnace->floorId;
  头像框->SetActive(isHere);
  if (isHere) 头像->SetUrl(MainData::role->uAvatar);
}

// --- the climb ---

void Furnace::AutoEffect::Setting(Furnace* screen, int from, int to, const String& reward) {
  timer = 0;
  furnace = screen;
  startFloorId = from;
  endFloorId = to;
  rewardText = reward;
  furnace->page自动挑战->SetActive(true);
  // A negative door means done, and Furnace::Refresh would show the end text for it. The sign is
  // dropped during the climb so that floors are drawn, and Destroyed puts it back.
  int& door = MainData::role->myFurnace->doorId;
  is通关 = door < 0;
  door = std::abs(door);
}

void Furnace::AutoEffect::Frame() {
  constexpr int kFramesForAFloor = 30;
  if (!furnace) return;
  if (startFloorId >= endFloorId) return Finish();
  // Steps on the first call and every 30th after it: from 5 to 8 the floor changes at calls 0, 30
  // and 60, and call 61 finishes.
  if (timer++ % kFramesForAFloor != 0) return;
  MainData::role->myFurnace->floorId = ++startFloorId;
  furnace->Refresh();
}

void Furnace::AutoEffect::Finish() {
  MessageBox::Show(Lng::GetText("UI.奖励"), rewardText, {});
  DestroyNow();
}

void Furnace::AutoEffect::Destroyed() {
  if (!MainData::role || !MainData::role->myFurnace) return;
  TD_Furnace& climb = *MainData::role->myFurnace;
  // Restores the sign and jumps to the last floor, so a climb cut short still leaves the right
  // record. This comes before Refresh, which reads both.
  if (is通关) climb.doorId = -climb.doorId;
  climb.floorId = endFloorId;
  if (!furnace || Owner().IsDoomed()) return;
  furnace->page自动挑战->SetActive(false);
  furnace->Refresh();
}

}  // namespace game
