/*
 * Runs the map screen: it chooses between the real map and a still picture of the world, and
 * answers the buttons. Started sets up the map, then CreateMap or CloseMap shows one of the two
 * and asks who is near. SetGPSEnabled goes through the same pair when the setting changes. Both
 * kinds of search pass 定位中 and then MaySearch before they open.
 */
#include "worldmap/map_screen.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "data/player/catching.h"
#include "data/seeds/vip.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "social/friends/user_list.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "worldmap/place/location_service.h"
#include "worldmap/quick/auto_catch.h"
#include "worldmap/radar/history.h"
#include "worldmap/radar/radar.h"
#include "worldmap/radar/radar_level.h"
#include "worldmap/radar/search_cd.h"

namespace game {

REGISTER(SubScreen_Map, "SubScreen_Map")
SCREEN(SubScreen_Map, [](const Argument&) { SubScreen_Map::ShowAsync(); })

void SubScreen_Map::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/MapUI/MapUI_New", [](Node* panel) {
    if (panel) panel->SetName("MapUI_New");
  });
}

int SubScreen_Map::上行坐标lng() {
  // Longitude 121.5 is sent as 12150000; digits beyond the fifth decimal are cut off, not rounded.
  return RealMapUtil::LocationToServer(CustomLocationService::Position().x);
}
int SubScreen_Map::上行坐标lat() {
  return RealMapUtil::LocationToServer(CustomLocationService::Position().y);
}
bool SubScreen_Map::开启真实地图() {
  // A position other than 0, 0 is enough, so the real map can stay in use with GPS switched off.
  return MainData::gameSave()->开启GPS || 曾使用过Gps();
}

void SubScreen_Map::Started() {
  instance = this;
  radarInfoView->Owner().SetActive(false);
  GetInfo();
  // Init reads mapType, and both branches below need the provider it makes, so this order matters.
  realMap->mapType = MainData::role->InChina() ? RealMapProvider::AMap : RealMapProvider::GoogleMap;
  realMap->Init();
  if (开启真实地图())
    CreateMap();
  else
    CloseMap();
  btnLSTips->SetActive(MainData::gameSave()->MapBtnLSTips != 1);
  刷新冷却券();
}

void SubScreen_Map::Destroyed() {
  // A newer screen may already have put itself here, and its entry must stay.
  if (instance == this) instance = nullptr;
}

// A search that was left unfinished comes back.
void SubScreen_Map::GetInfo() {
  Ask(this, New<UL_villagecp_catch2_getInfo>(上行坐标lng(), 上行坐标lat()), [this] {
    if (RadarLogic::HasFinds()) RadarLogic::Show(this, {});
  });
}

void SubScreen_Map::CreateMap() {
  trs静态世界地图->SetActive(false);
  realMap->Owner().SetActive(true);
  // The map goes to the player first, because GetAroundUsers may ask for the area that its corners
  // show.
  Callback_复位();
  GetAroundUsers();
}

void SubScreen_Map::CloseMap() {
  realMap->Owner().SetActive(false);
  trs静态世界地图->SetActive(true);
  GetAroundUsers();
}

void SubScreen_Map::Callback_复位() {
  if (!开启真实地图()) return;
  realMap->SetZoom(defaultZoomLevel);
  realMap->SetLngLat(CustomLocationService::Position());
}

void SubScreen_Map::SetGPSEnabled(bool on) {
  GameSave& settings = *MainData::gameSave();
  if (settings.开启GPS != on) {
    // Has to be changed before 开启真实地图 is asked, which reads it. Switching off still leads to
    // CreateMap if a position is known.
    settings.开启GPS = on;
    if (开启真实地图()) {
      if (btnLSTips->IsActiveSelf()) settings.MapBtnLSTips = 1;
      btnLSTips->SetActive(false);
      CreateMap();
    } else {
      CloseMap();
    }
    settings.Save();
  }
  // A marker picks a random place or not just once, in its Started, by this setting. Markers made
  // under the old one are therefore dropped.
  ClearMarkers();
}

void SubScreen_Map::刷新冷却券() {
  int count = MainData::role->Get冷却券数量();
  obj_冷却券->SetActive(count > 0);
  if (count > 0) text_冷却券->SetText(GameUtil::多语言替换X张(Concat(count)));
}

// --- buttons ---

bool SubScreen_Map::定位中() {
  const auto& service = CustomLocationService::instance;
  bool isLooking = MainData::gameSave()->开启GPS && service && service->is正在定位();
  if (isLooking) InfoBox::Notice(Lng::GetText("UI.正在定位"));
  return isLooking;
}

bool SubScreen_Map::MaySearch() {
  // Without a catch there is no cooldown to wait for. During one, the player is asked about
  // clearing it and the search does not start.
  const Ref<TD_Catch>& found = MainData::role->myCatch;
  if (found && found->cdIsRed) {
    seachCDTime->询问清除CD();
    return false;
  }
  if (MainData::gameSave()->开启GPS) Callback_复位();
  return true;
}

void SubScreen_Map::Calblack_Btn_雷达扫描() {
  // The order keeps MaySearch from moving the map or asking about the cooldown while the position
  // is still being looked for.
  if (!定位中() && MaySearch()) RadarLogic::Show(this, [] {});
}

void SubScreen_Map::Calblack_Btn_自动捕捉() {
  if (定位中()) return;
  Ref<SD_VipPrivilege> privilege = MainData::role->GetVipPrivilege();
  if (!privilege) return;
  if (!privilege->允许一键捕捉怪兽())
    InfoBox::Notice(privilege->允许一键捕捉怪兽_未开启提示());
  else if (MaySearch())
    AutoCatchView::Show({});
}

void SubScreen_Map::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}
void SubScreen_Map::Btn_区域信息() {
  MapUI_History::Show(!RadarLogic::instance);
}
void SubScreen_Map::Callback_Btn_好友() {
  UserListBox::Show周围();
}
void SubScreen_Map::Calblack_Btn_怪兽空间() {
  OpenScreen("PetBag");
}
void SubScreen_Map::Calblack_Btn_雷达升级() {
  radarInfoView->Show({});
}

}  // namespace game
