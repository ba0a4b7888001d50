// One island of the trials.
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/dungeon.h"
#include "data/player/role.h"
#include "engine/tree/stage.h"
#include "sky/trials/door_world.h"

namespace game {

REGISTER(DoorWorld_BuildingUIItem, "DoorWorld_BuildingUIItem")

void DoorWorld_BuildingUIItem::SetData(int trial, std::function<void(int)> clicked, float delaytime) {
  constexpr const char* kNames[] = {"Sky.1召唤之门", "Sky.2荣耀之门", "Sky.3爱心之门",
                                    "Sky.4智慧之门", "Sky.5信仰之门", "Sky.6公正之门",
                                    "Sky.7贤者之门", "Sky.8胜利之门", "Sky.9天界之门"};
  Begin(trial, std::move(clicked), delaytime);
  // Trial 49003 gives place 2: the third totem and "Sky.3爱心之门".
  int place = trial - DoorWorld::SubScreen_DoorWorld_试炼副本起始ID;
  imageGroup_图腾->SetImage(place);
  // A trial outside the table keeps whatever name the text had.
  if (place >= 0 && place < int(std::size(kNames))) text_名字->SetText(Lng::GetText(kNames[place]));
}

void DoorWorld_BuildingUIItem::PopView(float delayTime) {
  // Blocks taps while the island is still arriving; ShowView lifts this when its PopUp ends.
  isCanClick = false;
  SkyIsland::PopView(delayTime);
}

void DoorWorld_BuildingUIItem::ShowView() {
  PopUp(0.3f, 0.1f, [this] { isCanClick = true; });
}

void DoorWorld_BuildingUIItem::HideView() {
  SkyIsland::HideView();
  // Drops the selection, so that the island does not come back enlarged.
  _toggle->SetOn(false);
}

void DoorWorld_BuildingUIItem::Frame() {
  // data is 0 until SetData has run, and the gate may not have arrived yet.
  if (!MainData::role || !MainData::role->myGate || data == 0) return;
  int next = MainData::role->myGate->DunId;
  // With 49003 next, only that island has the way in and pulses; 49001 and 49002 lose their totem,
  // and the later ones keep it.
  btn_进入->Owner().SetActive(data == next);
  imageGroup_图腾->Owner().SetActive(data >= next);
  data == next ? Beat() : _trs_岛屿->SetScale(1);
}

// Up and down in a second.
void DoorWorld_BuildingUIItem::Beat() {
  // At 2 a second, each way takes half a second whatever the frame rate.
  ctime = Clamp(ctime + (c ? 2 : -2) * Clock::Delta(), 0, 1);
  // The clamp lands exactly on 0 or 1, so comparing floats works here; c turns at either end.
  if (ctime == 0 || ctime == 1) c = ctime == 0;
  // A curve value of 0 gives scale 0.9, 0.5 gives 1 and 1 gives 1.1.
  _trs_岛屿->SetScale(0.9f + 0.2f * cure.At(ctime));
}

void DoorWorld_BuildingUIItem::Toggle(bool val) {
  if (val && !isCanClick) return _parent->bgToggle->SetOn(true);  // which switches this one off again
  _obj_选中->SetActive(val);
  // Starts from localScale, not from the current scale, so repeated switching does not add up.
  Owner().SetScale(localScale * (val ? 1.125f : 1.f));
  if (val) _parent->HideEffWithAnim();
}

}  // namespace game
