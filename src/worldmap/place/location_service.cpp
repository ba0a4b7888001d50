/*
 * Answers where the player is and drives the device's location provider through a small state
 * machine. Frame compares the saved switch with the value it last acted on, turns a change into
 * nextState, enters that state, then lets Watch poll the provider, which may set the state for the
 * following frame. Device coordinates are used while the state is LS_State_定位中 and the switch is
 * on; otherwise the ones stored in the role serve. ButtonGPS shows the switch and passes a change
 * on to the map screen and the service.
 */
#include "worldmap/place/location_service.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text/number_text.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "engine/tree/stage.h"
#include "platform/location.h"
#include "ui/boxes/message_box.h"
#include "worldmap/map/geometry.h"
#include "worldmap/map_screen.h"

namespace game {

REGISTER(CustomLocationService, "CustomLocationService")
REGISTER(ButtonGPS, "ButtonGPS")

using Provider = platform::LocationProvider;

void LocationManagerX::Start() {
  Provider::Instance().startLocation();
}
void LocationManagerX::Stop() {
  Provider::Instance().stopLocation();
}
int LocationManagerX::Status() {
  return Provider::Instance().getStatus();
}
LngLat LocationManagerX::LastLocation() {
  return Parse(Provider::Instance().getLocation());
}

// Longitude comes first, then latitude. The value starts at 0, so a missing part stays 0: "12.5"
// gives {12.5, 0}.
LngLat LocationManagerX::Parse(std::string_view text) {
  auto parts = Split(text, ',');
  auto number = [&](size_t i) {
    float value = 0;
    if (parts.size() > i) ParseNumber(Trim(parts[i]), value);
    return value;
  };
  return {number(0), number(1)};
}

// --- the service ---

static Vec2 Stored() {
  // The role must be loaded before this is called. It holds coordinates in the server's form, so
  // both are converted.
  const GD_Role& player = *MainData::role;
  return {RealMapUtil::ServerToLocation(player.lng), RealMapUtil::ServerToLocation(player.lat)};
}

Vec2 CustomLocationService::Position() {
  return instance ? instance->position() : Stored();
}

Vec2 CustomLocationService::position() const {
  // Both tests are needed: curState changes in Frame, so the switch may already be off while the
  // state is still LS_State_定位中.
  if (!IsLocationEnable() || !MainData::gameSave()->开启GPS) return Stored();
  LngLat last = LocationManagerX::LastLocation();
  return {last.lng, last.lat};
}

void CustomLocationService::Created() {
  instance = this;
}

void CustomLocationService::Started() {
  开启GPSBackup = !MainData::gameSave()->开启GPS;  // so that the first frame does as the switch says
}

void CustomLocationService::Destroyed() {
  LocationManagerX::Stop();
  // A newer service may have put itself here in Created, and its pointer must survive the end of
  // this one.
  if (instance == this) instance = nullptr;
}

void CustomLocationService::Frame() {
  bool isOn = MainData::gameSave()->开启GPS;
  if (isOn != 开启GPSBackup) {
    开启GPSBackup = isOn;
    nextState = isOn ? LS_State_定位初始化 : LS_State_无定位;
    // Switching off rearms the hint, so GiveUp can show it once more after the next switching on.
    if (!isOn) 地图GPS提示过 = false;
  }
  // nextState is emptied before Enter runs, so a state set during Enter or Watch is kept for the
  // next frame.
  if (nextState != -1) Enter(std::exchange(nextState, -1));
  Watch();
}

void CustomLocationService::Enter(int state) {
  curState = state;
  timer = float(Clock::Time());
  // A fresh attempt stops the provider before starting it, so a retry begins anew.
  if (state == LS_State_无定位 || state == LS_State_定位初始化) LocationManagerX::Stop();
  if (state == LS_State_定位初始化) LocationManagerX::Start();
  if (state != LS_State_选择重新定位) return;
  // The answer may come after the service is gone, so the retry tests self first.
  Ptr<CustomLocationService> self = this;
  MessageBox::Show(
      Lng::GetText("Main.提示"), Lng::GetText("Map.定位失败询问"),
      [self] {
        if (self) self->nextState = LS_State_定位初始化;
      },
      Handler<>(this, &CustomLocationService::GiveUp));
}

static void Tell(const char* key) {
  MessageBox::Show(Lng::GetText("Main.提示"), Lng::GetText(key), [] {});
}

void CustomLocationService::Watch() {
  int status = LocationManagerX::Status();
  // A provider that drops out of Running is started again through the initial state, with a new
  // timer.
  if (curState == LS_State_定位中 && status != Provider::Running) nextState = LS_State_定位初始化;
  if (curState != LS_State_定位初始化) return;
  // The timer was set on entering the state: entered at 100 s and still initialising at 120.5 s is
  // late, at exactly 120 s it is not.
  bool isLate = status == Provider::Initialising && float(Clock::Time()) - timer > float(maxWait);
  if (isLate || status == Provider::Stopped) {
    nextState = LS_State_选择重新定位;
  } else if (status == Provider::Running) {
    nextState = LS_State_定位中;
    if (is教学) Tell("UI.定位成功确认提示");
  } else if (status == Provider::Failed) {
    GiveUp();
  }
}

// Shows at most one message. A lesson uses up its flag and its own text and leaves the ordinary
// hint unspent; outside a lesson the hint appears once until the switch goes off.
void CustomLocationService::GiveUp() {
  nextState = LS_State_无定位;
  if (std::exchange(is教学, false)) return Tell("Map.GPS教学提示");
  if (!std::exchange(地图GPS提示过, true)) Tell("Map.GPS提示");
}

// --- the switch ---

void ButtonGPS::SetIsOpen(bool open) {
  isOpen = open;
  trsBtn开启->SetActive(!open);
  trsBtn关闭->SetActive(open);
}

void ButtonGPS::Started() {
  SetIsOpen(MainData::gameSave()->开启GPS);
}

void ButtonGPS::Switch(bool on) {
  SetIsOpen(on);
  if (SubScreen_Map::instance) SubScreen_Map::instance->SetGPSEnabled(on);
  // Takes the service out of LS_State_无定位. Otherwise ButtonGPS::Frame could read the old state as
  // a failure and switch off again before the service has tried.
  if (CustomLocationService::instance) CustomLocationService::instance->Init();
}

void ButtonGPS::Frame() {
  const auto& service = CustomLocationService::instance;
  // Switch clears isOpen, so this does not repeat on the next frame.
  if (service && isOpen && service->is定位失败() && !SubScreen_Map::曾使用过Gps()) Switch(false);
}

}  // namespace game
