/*
 * Runs the radar on which found pets appear as markers under a turning beam. Setting chooses the
 * first state: finds already held go straight to Radar_State_Main, otherwise a search is requested
 * and its answer leads there. Entering that state places a marker for each pet, and the beam then
 * lights what it passes while the markers fade by themselves. A click opens petInfoView, whose
 * callback removes the marker after an attempt. Once no marker is left, Sweep clears the finds and
 * closes the radar.
 */
#include "worldmap/radar/radar.h"

#include <cmath>

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/time_util.h"
#include "data/player/guide_mission.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "worldmap/map_screen.h"
#include "worldmap/radar/catch_view.h"
#include "worldmap/radar/history.h"

namespace game {

REGISTER(RadarLogic, "RadarLogic")
REGISTER(PetOnRadarItem, "PetOnRadarItem")
REGISTER(RadarFormListItem, "RadarFormListItem")

void RadarLogic::Show(SubScreen_Map* subScreen_Map, std::function<void()> callback_OnClosed) {
  // One radar at a time: a second call is ignored and its callback dropped.
  if (instance) return;
  Node* panel = UIManager::AddUI("UI/MapUI/RadarForm");
  if (!panel) return;
  panel->SetName("RadarForm");
  instance = panel->Get<RadarLogic>();
  instance->Setting(subScreen_Map, std::move(callback_OnClosed));
}

void RadarLogic::Setting(SubScreen_Map* screen, std::function<void()> onClosed) {
  subScreen_Map = screen;
  callback_OnClosed = std::move(onClosed);
  Owner().SetActive(true);
  nextState = HasFinds() ? Radar_State_Main : Radar_State_指令刷怪;
}

bool RadarLogic::HasFinds() {
  const Ref<TD_Catch>& found = MainData::role->myCatch;
  return found && found->pets.Count() > 0;
}

void RadarLogic::Hide() {
  if (callback_OnClosed) callback_OnClosed();
  UIManager::RemoveUI(&Owner());
  // Show refuses to open a radar while this is set.
  instance = nullptr;
  // count holds the finished attempts, but closing adds a single step for them, however many there
  // were.
  if (count > 0) MainData::role->UpdateDailyTaget("catchPet", 1);
}

void RadarLogic::Btn_关闭() {
  Ptr<RadarLogic> self = this;
  auto abandon = [self] {
    // The finds are dropped and the panel closed once the request has been answered. The finds go
    // even if the panel is no longer there, so self guards Hide alone.
    Ask(New<UL_villagecp_catch2_abandonAll>(), [self] {
      if (MainData::role->myCatch) MainData::role->myCatch->pets = nullptr;
      if (self) self->Hide();
    });
  };
  MessageBox::Show(Lng::GetText("UI.放弃扫描"), Lng::GetText("UI.放弃扫描2"), abandon, [] {});
}

void RadarLogic::Btn_区域信息() {
  MapUI_History::Show(false);
}

// --- what goes on ---

void RadarLogic::Frame() {
  if (nextState != -1) {
    // nextState is emptied before the work starts, so the state set by a search's answer is not
    // overwritten.
    curState = std::exchange(nextState, -1);
    if (curState == Radar_State_指令刷怪) Search();
    // The markers must be placed before Sweep runs below, because Sweep takes a radar without
    // markers as finished and closes it.
    if (curState == Radar_State_Main) PlacePets();
  }
  if (curState == Radar_State_Main) Sweep();
}

void RadarLogic::Search() {
  Ask(this,
      New<UL_villagecp_catch2_search>(SubScreen_Map::上行坐标lng(), SubScreen_Map::上行坐标lat(),
                                      GetCurGuideMID()),
      [this] { nextState = Radar_State_Main; });
}

void RadarLogic::PlacePets() {
  constexpr float kRadius = 230;
  if (MainData::gameSave()->开启GPS && subScreen_Map) subScreen_Map->Callback_复位();
  while (trsPets->ChildCount() > 0) trsPets->Child(0)->DestroyNow();
  const Ref<TD_Catch>& found = MainData::role->myCatch;
  if (!found) return;
  listView->SetDataSource(found->actAllPets);
  // The list of actAllPets is filled even when there are no pets to place.
  if (!found->pets) return;
  for (const Ref<TD_CatchSearchPet>& pet : found->pets) {
    // The angle comes in hundredths of a degree: 9000 is 90 degrees and puts the marker at {-way,
    // 0}, while 0 puts it at {0, way}.
    float angle = float(pet->angle) / 100 * 3.14159265f / 180;
    // Scales a distance of 1000 to the radius: 500 lies 115 from the centre.
    float way = Get初始距离(pet->catchRate) / 1000 * kRadius;
    Node* item = objPetItemSeed->Copy(trsPets.Get());
    item->SetPosition({-std::sin(angle) * way, std::cos(angle) * way});
    // The marker gets its pet before it is made active.
    item->Get<PetOnRadarItem>()->Setting(pet);
    item->SetActive(true);
  }
}

float RadarLogic::triangleArea(Vec2 a, Vec2 b, Vec2 c) {
  // Half the cross product of two sides; the absolute value makes the order of the corners
  // irrelevant. (0,0), (4,0), (0,3) gives 6.
  return std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) * 0.5f;
}

bool RadarLogic::isINTriangle(Vec2 point, Vec2 a, Vec2 b, Vec2 c) {
  float parts = triangleArea(a, b, point) + triangleArea(a, point, c) + triangleArea(point, b, c);
  // A point inside splits the triangle into three parts that add up to its area, one outside gives
  // more. In the triangle (0,0), (4,0), (0,3) the point (1,1) gives 2 + 1.5 + 2.5 = 6, but (4,3)
  // gives 18. The tolerance grows with the area, as float rounding does.
  return std::abs(triangleArea(a, b, c) - parts) <= 0.02f + 1e-5f * parts;
}

void RadarLogic::Sweep() {
  // A full turn takes two seconds. The reach is far beyond the markers' radius of 230, so the
  // straight outer side of the swept triangle stays clear of them at ordinary frame rates.
  constexpr float kSpeed = -180, kReach = 1000;  // degrees a second
  auto edge = [&] {
    float angle = trsScan->Angle() * 3.14159265f / 180;
    return Vec2{std::cos(angle), std::sin(angle)} * kReach;
  };
  // The beam's end before and after the step spans a triangle with the centre. Testing against it
  // catches markers that lie between two frames' positions of the beam.
  Vec2 before = edge();
  trsScan->SetAngle(trsScan->Angle() + kSpeed * Clock::Delta());
  Vec2 after = edge();
  for (int i = trsPets->ChildCount() - 1; i >= 0; --i) {
    Node* pet = trsPets->Child(i);
    auto* item = pet->Get<PetOnRadarItem>();
    // What lies at the very centre is always below the beam.
    if (item->IsBright() || !isINTriangle(pet->Position(), {0, 0}, before, after)) continue;
    if (sound_扫描) GameUtil::PlaySound(sound_扫描);
    item->Done();
  }
  // Markers vanish through finished attempts, so an empty radar means that each pet has been
  // tried.
  if (trsPets->ChildCount() > 0) return;
  if (const Ref<TD_Catch>& found = MainData::role->myCatch; found && found->pets) found->pets.Clear();
  Hide();
}

// --- a pet ---

void PetOnRadarItem::Created() {
  // A marker is invisible until the beam first reaches it.
  image->colour.a = 0;
}

void PetOnRadarItem::Done() {
  image->colour.a = 1;
  Owner().SetScale(1);
}

void PetOnRadarItem::Frame() {
  // From full strength the marker fades out in 2.5 s. The beam is back after 2 s, when alpha is
  // down to 0.2 and the scale to 0.6. The lower bound keeps both from going negative.
  image->colour.a = std::max(0.f, image->colour.a - 0.4f * Clock::Delta());
  Owner().SetScale(std::max(0.f, Owner().Scale().x - 0.2f * Clock::Delta()));
}

void PetOnRadarItem::OnPointerClick(PointerEvent*) {
  if (!RadarLogic::instance) return;
  Ptr<PetOnRadarItem> self = this;
  // The callback runs after a catch or a miss but not when the player lets the pet go. Radar and
  // marker are tested separately, since either may have gone by then.
  RadarLogic::instance->petInfoView->Show(data, Owner().WorldPosition(), [self] {
    if (RadarLogic::instance) ++RadarLogic::instance->count;
    if (self) self->Owner().DestroyNow();
  });
}

void RadarFormListItem::Refresh() {
  petInfoUI->SetData(MainData::sd_allseeds()->pet_map().Get(data->pId));
}

void RadarFormListItem::FixedStep() {
  // The row may step before it has been given its data.
  if (!data) return;
  // Held at 0 once the end has passed, so the text does not show a negative time and the test
  // below hides the row.
  int left = std::max(0, data->endTime - MainData::ServerTimeInt());
  text->SetText(TimeUtil::GetTimeText_剩余n天_活动专用(left));
  if (left == 0) Owner().SetActive(false);
}

}  // namespace game
