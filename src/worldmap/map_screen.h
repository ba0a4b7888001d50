// The real world around the player: who is near, and the radar that finds wild pets.
#pragma once

#include "data/player/role.h"
#include "engine/draw/text.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/players/role_head.h"
#include "worldmap/map/real_map.h"

namespace game {

class MarkerNearestRole;
class RadarInfoView;
class SearchCDTime;

class SubScreen_Map : public FullScreenUI {
  TYPE(SubScreen_Map, FullScreenUI)
  static constexpr int defaultZoomLevel = 16;
  static inline Ptr<SubScreen_Map> instance;
  FIELD(markerContainer, Ptr<Node>);
  FIELD(markerPrefab, Ptr<Node>);
  FIELD(trs静态世界地图, Ptr<Node>);
  FIELD(realMap, Ptr<RealMap>);
  FIELD(trsIslocated, Ptr<Node>);
  FIELD(radarInfoView, Ptr<RadarInfoView>);
  FIELD(seachCDTime, Ptr<SearchCDTime>);
  FIELD(怪兽背包Trs, Ptr<Node>);
  FIELD(btnLSTips, Ptr<Node>);
  FIELD(obj_冷却券, Ptr<Node>);
  FIELD(text_冷却券, Ptr<Text>);

  static void ShowAsync();
  // Where the player is, as requests say it.
  static int 上行坐标lng();
  static int 上行坐标lat();
  static bool 曾使用过Gps() { return 上行坐标lng() != 0 || 上行坐标lat() != 0; }
  static bool 开启真实地图();

  void CreateMap();
  void CloseMap();
  ACTION(Callback_复位);  // to the player
  void GetAroundUsers();
  void SetGPSEnabled(bool on);
  void 刷新冷却券();
  bool 定位中();  // says so, when the place is still being looked for
  void UserClicked(Vec2 at);
  ACTION(Btn_关闭);
  ACTION(Btn_区域信息);
  ACTION(Callback_Btn_好友);
  ACTION(Calblack_Btn_怪兽空间);
  ACTION(Calblack_Btn_雷达升级);
  ACTION(Calblack_Btn_雷达扫描);
  ACTION(Calblack_Btn_自动捕捉);
  void Started() override;
  void Frame() override;
  void LateFrame() override;
  void Destroyed() override;

 private:
  void GetInfo();
  void SynDataSource(List<Ref<GD_Role>> users);
  void AddMarker(const Ref<GD_Role>& user);
  void ClearMarkers();
  void UpdateMarkersByGPS();
  void ScheduleRefresh();
  void SendPosition();
  bool MaySearch();

  std::vector<Ptr<MarkerNearestRole>> MarkerNearestRoleList;
  bool getNearBusy = false, isRefreshUserLocation = false;
  double time下一次获取周围用户时间 = 1e300;  // of the real-time clock
  Vec2 oldGPSPosition;
  int oldZoom = 0;
};

// A player on the map.
class MarkerNearestRole : public Component, public HandlesClick {
  TYPE(MarkerNearestRole, Component)
  FIELD(imgGroup, Ptr<ImageGroupUI>);
  FIELD(roleHead, Ptr<RoleHeadUI>);
  FIELD(subScreen_Map, Ptr<SubScreen_Map>);
  Ref<GD_Role> data;
  Vec2 position() const;  // degrees
  void Started() override;
  void OnPointerClick(PointerEvent* event) override;
};

}  // namespace game
