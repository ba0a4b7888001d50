// Who is near on the map, and telling the world server where the player is.
#include "core/main_data.h"
#include "core/random.h"
#include "core/save/game_save.h"
#include "data/seeds/server_config.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "net/account_records.h"
#include "net/ask.h"
#include "net/request.h"
#include "net/requests/world.h"
#include "net/response.h"
#include "social/friends/user_list.h"
#include "worldmap/map_screen.h"
#include "worldmap/place/location_service.h"

namespace game {

REGISTER(MarkerNearestRole, "MarkerNearestRole")

namespace {

// The markers lie on the map: what they don't take themselves moves it.
class MarkerLayer : public Component, public HandlesDrag, public HandlesScroll {
  TYPE(MarkerLayer, Component)
  FIELD(realMap, Ptr<RealMap>);
  void OnBeginDrag(PointerEvent* event) override { Pass(event, &RealMap::OnBeginDrag); }
  void OnDrag(PointerEvent* event) override { Pass(event, &RealMap::OnDrag); }
  void OnEndDrag(PointerEvent* event) override { Pass(event, &RealMap::OnEndDrag); }
  void OnScroll(PointerEvent* event) override { Pass(event, &RealMap::OnScroll); }

 private:
  void Pass(PointerEvent* event, void (RealMap::*to)(PointerEvent*)) {
    // While the still picture is shown the real map is inactive, and gestures on the marker layer
    // are dropped.
    if (realMap->IsActive()) (realMap.Get()->*to)(event);
  }
};

REGISTER(MarkerLayer, "MarkerLayer")

}  // namespace

// --- asking ---

static Ref<RE_MapArean> Area(const RealMap& map) {
  constexpr float kScale = RealMapUtil::COORDINATE_SCATE_RAT;
  Vec2 leftTop = map.GetLeftTopLngLat(), rightBottom = map.GetRightBottomLngLat();
  // The corners go out as latitude, then longitude, in hundred-thousandths of a degree: 31.25
  // north, 121.5 east is 3125000 and 12150000. Their order is north-west, north-east, south-west,
  // south-east.
  auto corner = [](float lat, float lng) { return Concat(double(lat * kScale), ",", double(lng * kScale)); };
  auto area = New<RE_MapArean>();
  area->a = corner(leftTop.y, leftTop.x);
  area->b = corner(leftTop.y, rightBottom.x);
  area->c = corner(rightBottom.y, leftTop.x);
  area->d = corner(rightBottom.y, rightBottom.x);
  return area;
}

void SubScreen_Map::GetAroundUsers() {
  const GD_Role& player = *MainData::role;
  bool isOn = MainData::gameSave()->开启GPS;
  Ref<Base_Upload> request;
  // With GPS on, the area in view is asked about, quietly in the background; otherwise the
  // player's stored position is used, and the request is modal.
  if (isOn)
    request = New<UL_user_friend_nearest>(Area(*realMap));
  else
    request = New<UL_user_friend_nearestNoMap>(Concat(player.lat, ",", player.lng));
  getNearBusy = isOn;
  Ask(this, request,
      [this](GameCmdContext& ctx) {
        // Cleared before the code is looked at, so that a failed reply does not block
        // ScheduleRefresh for good.
        getNearBusy = false;
        if (ctx.code == 0) SynDataSource(ctx.responseData->nearestUser);
      },
      {.to = Server::World, .on = On::AnyReply, .modal = !isOn, .isPoll = isOn});
}

void SubScreen_Map::Frame() {
  bool isOn = MainData::gameSave()->开启GPS;
  const auto& service = CustomLocationService::instance;
  trsIslocated->SetActive(isOn && service && service->is正在定位());
  // While a finger is down nothing is scheduled or asked, so a long drag leads to a single request
  // after it ends.
  if (isOn && realMap->Owner().IsActiveSelf() && !Input::IsPointerHeld()) ScheduleRefresh();
}

void SubScreen_Map::ScheduleRefresh() {
  constexpr double kFar = 1, kPause = 1;  // kilometres, seconds
  Vec2 centre = realMap->GetLngLat();
  bool hasMoved =
      centre != oldGPSPosition && RealMapUtil::DistanceBetweenPointsD(oldGPSPosition, centre) > kFar;
  // A new zoom or a move of more than a kilometre sets the request for one second later, and
  // another change within that second puts it off again. During a running request the old values
  // stay as they are, so the change is noticed after the reply.
  if (!getNearBusy && (realMap->zoom() != oldZoom || hasMoved)) {
    time下一次获取周围用户时间 = Clock::RealTime() + kPause;
    oldGPSPosition = centre;
    oldZoom = realMap->zoom();
  }
  if (Clock::RealTime() <= time下一次获取周围用户时间) return;
  // A time that is never reached: nothing is due until the next change.
  time下一次获取周围用户时间 = 1e300;
  GetAroundUsers();
}

// --- telling ---

void SubScreen_Map::LateFrame() {
  const auto& service = CustomLocationService::instance;
  if (MainData::gameSave()->开启GPS && service && service->IsLocationEnable()) SendPosition();
  // A drag or pinch changes the map's centre and stretch without touching the markers, so they are
  // placed anew each frame.
  if (开启真实地图()) UpdateMarkersByGPS();
}

void SubScreen_Map::SendPosition() {
  constexpr double kStep = 0.01, kJump = 1;  // kilometres
  GD_Role& player = *MainData::role;
  Vec2 stored{RealMapUtil::ServerToLocation(player.lng), RealMapUtil::ServerToLocation(player.lat)};
  Vec2 now = CustomLocationService::Position();
  double way = RealMapUtil::DistanceBetweenPointsD(stored, now);
  // Steps of up to 10 metres are not reported, which also swallows the metre or so lost by storing
  // whole hundred-thousandths. The flag allows one report at a time.
  if (way <= kStep || isRefreshUserLocation) return;
  isRefreshUserLocation = true;
  // Stored before the reply, so the next distance is measured from the place being reported.
  player.lng = RealMapUtil::LocationToServer(now.x);
  player.lat = RealMapUtil::LocationToServer(now.y);
  Ask(this,
      New<UL_user_base_updateBaseInfo>(nullptr, SD_SexEnum(0), nullptr, Concat(player.lng),
                                       Concat(player.lat), 0),
      [this, now, way] {
        // The role may be gone by the time the reply comes.
        if (!MainData::role) return;
        isRefreshUserLocation = false;
        // way was measured before the stored position changed. Small steps leave the map where the
        // player has dragged it; a jump of over a kilometre takes it along.
        if (way > kJump) realMap->SetLngLat(now);
        MainData::role->lng = RealMapUtil::LocationToServer(now.x);
        MainData::role->lat = RealMapUtil::LocationToServer(now.y);
      },
      {.to = Server::World, .on = On::AnyReply, .modal = false, .isPoll = true});
}

// --- markers ---

void SubScreen_Map::ClearMarkers() {
  for (auto& marker : MarkerNearestRoleList) {
    if (marker) marker->Owner().DestroyNow();
  }
  MarkerNearestRoleList.clear();
}

void SubScreen_Map::SynDataSource(List<Ref<GD_Role>> users) {
  users.Ensure();
  if (users.Count() == 0) ClearMarkers();
  // The player's own role is added to a copy, so the list of the reply stays as it came.
  users = users.Copy();
  users.Add(MainData::role);
  auto isShown = [](const auto& marker, int uId) { return marker && marker->data->uId == uId; };
  // Markers are matched by uId and kept where possible. With 1, 2 and 3 shown, the player being 1,
  // a reply of 2 and 4 removes 3 and adds 4.
  std::erase_if(MarkerNearestRoleList, [&](auto& marker) {
    for (const Ref<GD_Role>& user : users) {
      if (isShown(marker, user->uId)) return false;
    }
    if (marker) marker->Owner().DestroyNow();
    return true;
  });
  for (const Ref<GD_Role>& user : users) {
    // Looks at the markers just added as well, so someone listed twice, such as the player, gets
    // one marker.
    bool known = std::any_of(MarkerNearestRoleList.begin(), MarkerNearestRoleList.end(),
                             [&](auto& marker) { return isShown(marker, user->uId); });
    if (!known) AddMarker(user);
  }
  if (开启真实地图()) UpdateMarkersByGPS();
}

void SubScreen_Map::AddMarker(const Ref<GD_Role>& user) {
  Node* node = markerPrefab->Copy(markerContainer.Get());
  auto* marker = node->Get<MarkerNearestRole>();
  // Filled in before the node is made active, because Started reads data.
  marker->data = user;
  marker->subScreen_Map = this;
  node->SetName(Concat(user->uId));
  MarkerNearestRoleList.push_back(marker);
  node->SetActive(true);
}

void SubScreen_Map::UpdateMarkersByGPS() {
  for (auto& marker : MarkerNearestRoleList) {
    if (marker) marker->Owner().SetPosition(realMap->LngLatToMapPos(marker->position()));
  }
}

void SubScreen_Map::UserClicked(Vec2 at) {
  auto found = List<Ref<GD_Role>>::NewEmpty();
  for (auto& marker : MarkerNearestRoleList) {
    // Markers can overlap, so all those under the point are gathered into one list. The player's
    // own is left out, and if nothing remains no box opens.
    if (marker && marker->data != MainData::role && marker->Owner().WorldRect().Contains(at))
      found.Add(marker->data);
  }
  if (found.Count() > 0) UserListBox::Show(found);
}

Vec2 MarkerNearestRole::position() const {
  return {RealMapUtil::ServerToLocation(data->lng), RealMapUtil::ServerToLocation(data->lat)};
}

// With positioning off, other players stand at random places.
void MarkerNearestRole::Started() {
  if (!MainData::gameSave()->开启GPS) {
    Vec2 area = Owner().Parent()->Size();
    auto anywhere = [](float length) { return Random::Real(-0.5f, 0.5f) * length; };
    bool isOwn = data == MainData::role;
    // For an area 600 wide, x falls between -300 and 300; the player stands in the middle. These
    // places last only on the still picture, since UpdateMarkersByGPS overwrites them when the
    // real map is in use.
    Owner().SetPosition(isOwn ? Vec2{} : Vec2{anywhere(area.x), anywhere(area.y)});
  }
  imgGroup->SetImage(int(data->sex));
  roleHead->SetUrl(data->uAvatar);
}

void MarkerNearestRole::OnPointerClick(PointerEvent* event) {
  // Hands on the point instead of its own role, so that the screen can find the other markers
  // beneath it.
  subScreen_Map->UserClicked(event->World());
}

}  // namespace game
