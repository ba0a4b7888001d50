/*
 * Runs the life of an island view: whose island it shows, which buildings stand on it and which
 * settings it follows. A visit starts with a request, whose answer sets the role that curRole
 * gives and opens the window. Enabled takes over instance and the touches, Started sets the zoom,
 * and the first FixedStep makes the buildings. Static methods that change nodes, such as
 * RemoveSkin, work on instance, the view enabled last, while home keeps the player's own.
 * Destroyed hands instance back to home and ends the visit.
 */
#include "village/island/farm_world_view.h"

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/save/game_save.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/buildings.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "net/response.h"
#include "res/res2.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/farm.h"
#include "village/buildings/influence.h"
#include "village/editing/create.h"
#include "village/editing/level_up.h"
#include "village/hud.h"
#include "village/input/touch_source.h"
#include "village/island/drag_layers.h"
#include "village/island/render_queue.h"
#include "village/menu/pop_menu.h"
#include "village/village_ui.h"

namespace game {

REGISTER(FarmWorldView, "FarmWorldView")

// --- whose island ---

Ref<GD_Role> FarmWorldView::curRole() {
  return MainData::othersRole ? MainData::othersRole : MainData::role;
}

bool FarmWorldView::IsMyHome() {
  return curRole()->uId == MainData::role->uId;
}

bool FarmWorldView::IsHomeShown() {
  return home && home->IsActive();
}

// Nothing changes until the answer arrives: the island on show stays, and so does its role.
void FarmWorldView::ShowOthersFarm(int ownersid, int ownerid) {
  const Ref<GD_Role>& shown = MainData::othersRole;
  if (shown && shown->serverId == ownersid && shown->uId == ownerid) return;
  if (ownerid == MainData::role->uId) return void(Res2::LoadLevel("Scenes/Village.scene"));  // that is home
  Ask(New<UL_manor_index_friend>(ownersid, ownerid),
      [ownerid](GameCmdContext& ctx) {
        PopMenu::Hide(false);  // it belongs to the island that is left
        Ref<GD_Role> known = MainData::role->MyFriends_Ex().Get(ownerid);
        // The player's own record of a friend is preferred to the one in the answer. The role is
        // also kept in host, from which Enabled can set it again.
        MainData::othersRole = host = known ? known : ctx.responseData->fRole;
        Ptr<Node> waiting = UIManager::AddWaittingUI();
        // Kept by the window's request alone: the window may be closed before the island is there.
        std::shared_ptr<void> uncover(nullptr, [waiting](void*) { UIManager::RemoveUI(waiting.Get()); });
        // A shared pointer made from null with a deleter still runs that deleter when its last
        // copy goes. The callback holds a copy, so the waiting picture stays until the request
        // lets go of the callback, whether or not it was called.
        FullWindowManager::Instence()->CreateAsync("Village/VillageUI", [uncover](Node*) {});
      },
      {.uId = ownerid});
}

// --- a life ---

void FarmWorldView::Enabled() {
  instance = this;
  // Only the player's own island hangs below a VillageUILoader; this decides which view becomes
  // home.
  bool isOwn = Owner().GetAbove<VillageUILoader>();
  if (isOwn) home = this;
  if (!isOwn && host)
    MainData::othersRole = std::exchange(host, nullptr);  // the player may have gone home first
  // Each time the view is switched on, the next fixed step goes through the buildings again, so
  // records added meanwhile get their nodes.
  isInit = 0;
  dragLayers->dragAllow = true;  // a lesson may have ended on another island; one that goes on says so again
  dragLayers->ring = {};
  if (auto* village = Owner().GetAbove<VillageUI>()) village->role = curRole();
  // The source is kept so that Disabled can take the same three handlers off the same object.
  input = ARPGInput2::Instance()->TouchInput();
  input->onTouchBegin.Add({this, &FarmWorldView::OnMouse_Down});
  input->onTouchMove.Add({this, &FarmWorldView::OnMouse_Drag});
  input->onTouchEnd.Add({this, &FarmWorldView::OnMouse_Up});
  ReportVisit();
}

void FarmWorldView::ReportVisit() {
  const Ref<TaskManager>& tasks = MainData::role->TaskManager();
  tasks->Progress_Play();
  tasks->Progress_Login();
  tasks->Progress_Tollvane();
  const String& avatar = MainData::role->uAvatar;  // a picture of the player's own has an address
  if (!avatar.IsNone() && ToLower(avatar).starts_with("http")) tasks->Progress_Avatar();
  tasks->AchievementTaskCheck已接();
}

void FarmWorldView::Disabled() {
  speed = {};
  // If another view has been enabled in the meantime, instance points to it, and what is being
  // built or raised is left alone.
  if (instance == this && (Effect_BuildingCreate::GetCreator() || Effect_BuildingLvUp::GetLevelup())) {
    PopMenu::Hide(true);
    Effect_BuildingCreate::CreateCancel(true);
    Effect_BuildingLvUp::LevelupCancel(true);
  }
  input->onTouchBegin.Remove({this, &FarmWorldView::OnMouse_Down});
  input->onTouchMove.Remove({this, &FarmWorldView::OnMouse_Drag});
  input->onTouchEnd.Remove({this, &FarmWorldView::OnMouse_Up});
}

void FarmWorldView::Started() {
  constexpr float kAtHome = 1.2f, kOnAVisit = 0.5f;
  // The member is set along with the layers' scale, because the grid's arithmetic and the pinch
  // both read scaleRate.
  scaleRate = IsMyHome() ? kAtHome : kOnAVisit;
  dragLayers->SetZoom(scaleRate);
  // The first frame applies both.
  backup画岛特效 = !MainData::gameSave()->小岛特效();
  // Each copy starts as the opposite of its setting, so FollowSettings finds a difference and
  // applies the setting even if the player never changes it.
  backup画装饰 = !MainData::gameSave()->renderOrnamental;
  if (!IsMyHome()) return ShowVisit();
  FullWindowManager::Instence()->Clear();
  if (HasScreen("MenuView")) OpenScreen("MenuView", Argument(Owner().Parent()));
}

// One visit at a time: the last one, even if the player set out twice.
void FarmWorldView::ShowVisit() {
  // Closes the village windows of other visits but spares the player's own and the one this view
  // lies in. A village window without a role counts as a visit.
  FullWindowManager::Instence()->RemoveAll([](Node* window) {
    auto* village = window->Get<VillageUI>();
    bool isMine = village && village->role && village->role->uId == MainData::role->uId;
    return village && !isMine && !instance->Owner().IsBelow(window);
  });
  if (HasScreen("MneuViewUserHome")) OpenScreen("MneuViewUserHome");
}

void FarmWorldView::Destroyed() {
  // This has to be worked out before home is cleared below, or the player's own island would pass
  // for a visited one. If a later visit has already taken instance, its role stays.
  bool wasVisited = instance == this && home != this;
  if (wasVisited) MainData::othersRole = nullptr;  // no matter what closed the window
  if (home == this) home = nullptr;
  if (instance == this) instance = home;  // which lies switched off below a map or a list
}

void FarmWorldView::Frame() {
  FollowSettings();
  FollowShake();
  FollowPinch();
  Glide();
}

void FarmWorldView::FollowSettings() {
  const GameSave& save = *MainData::gameSave();
  if (save.小岛特效() != backup画岛特效) {
    backup画岛特效 = save.小岛特效();
    Set显示隐藏岛特效(backup画岛特效);
  }
  // Without buildings there would be nothing to show or hide, yet the copy would count as applied.
  // So the change waits until InitSence has made some.
  if (trsBuildingRoot->ChildCount() > 0 && save.renderOrnamental != backup画装饰) {
    backup画装饰 = save.renderOrnamental;
    Set显示隐藏装饰物(backup画装饰);
  }
}

void FarmWorldView::FollowShake() {
  constexpr float kHard = 2;  // g
  Input::Motion now = Input::Acceleration(), old = std::exchange(oldAcceleration, now);
  float x = now.x - old.x, y = now.y - old.y, z = now.z - old.z;
  // What counts is the change between two frames, not the pull of gravity itself. Comparing
  // squares spares the root: a change of 1.5, 1.5, 0 gives 4.5, which is above 4 and harvests.
  if (menuView && IsMyHome() && x * x + y * y + z * z > kHard * kHard) menuView->Button_一键收获_Clicked();
}

void FarmWorldView::FixedStep() {
  if (isInit == 0) {
    isInit = 1;
    InitSence();
    CreateAllHeadIcon();
  } else if (isInit == 1) {
    // The second step asks for the sorting, so that it covers the buildings the first one made.
    isInit = 2;
    need排序建筑 = true;
  }
  // The exchange clears the request as it reads it, so many requests before one step cost a single
  // sorting.
  if (std::exchange(need排序建筑, false)) RenderQueueSetting::RefreshrRenderQueue(true);
}

// --- buildings ---

void FarmWorldView::InitSence() {
  for (auto [id, build] : curRole()->MyBuildings_EX()) {
    build->tempbuilding = 0;  // whoever waited for it has gone
    // A building that already has its node gets only a new skin; one is created just for records
    // without a node of that name, so running this again makes no doubles.
    Node* known = trsBuildingRoot->Find(Concat(build->mybId));
    auto* building = known ? known->Get<BuildingLogic>() : nullptr;
    if (building) building->CreateSkin(false);  // whoever lives there may look different now
    if (!known) BuildingLogic::CreateSkin3D(build, false);
  }
  Influmybuilding::refreshAllDenRate(false);
}

// The list is a copy, so a loop over it survives changes to the layer, but its pointers hold only
// as long as the nodes live.
std::vector<BuildingLogic*> FarmWorldView::Buildings() const {
  std::vector<BuildingLogic*> found;
  for (Node* child : trsBuildingRoot->Children()) {
    if (auto* building = child->Get<BuildingLogic>()) found.push_back(building);
  }
  return found;
}

// If two buildings cover the cell, the first in the layer's order wins; a free cell gives null.
BuildingLogic* FarmWorldView::getBuildingItembyGpos(int gx, int gy, bool 以实际位置为准) const {
  for (BuildingLogic* building : Buildings()) {
    if (building->GetGridRect(以实际位置为准).Contains({float(gx), float(gy)})) return building;
  }
  return nullptr;
}

BuildingLogic* FarmWorldView::getBuildingItembyMybid(int myBid) const {
  for (BuildingLogic* building : Buildings()) {
    if (building->buildingInfo->mybId == myBid) return building;
  }
  return nullptr;
}

// Searches home instead of instance, and gives null while there is no home view.
BuildingLogic* FarmWorldView::OwnBuilding(int myBid) {
  return home ? home->getBuildingItembyMybid(myBid) : nullptr;
}

void FarmWorldView::RemoveSkin(int myBid, bool removeData) {
  String name = Concat(myBid);
  // Building, icon and timer share the name, so one search in each layer finds them all; a layer
  // without that node is skipped.
  for (auto& layer : {instance->trsBuildiingProgress, instance->trsBuildingUp, instance->trsBuildingRoot}) {
    if (Node* node = layer->Find(name)) node->DestroyNow();
  }
  if (removeData) curRole()->mybuildings.Remove(myBid);
}

void FarmWorldView::CreateAllHeadIcon() {
  for (BuildingLogic* building : instance->Buildings()) building->MakeHeadIcon();
}

// Takes the first child until none is left, which relies on DestroyNow removing it from the layer
// at once.
void FarmWorldView::RemovedAllHeadIcon() {
  while (instance->trsBuildingUp->ChildCount() > 0) instance->trsBuildingUp->Child(0)->DestroyNow();
}

void FarmWorldView::Set显示隐藏岛特效(bool isShow) {
  for (auto& scenery : {instance->trs河图, instance->trs瀑布, instance->trs云图}) {
    if (scenery) scenery->SetActive(isShow);
  }
  for (BuildingLogic* building : instance->Buildings()) {
    if (Node* effect = building->trsEffect()) effect->SetActive(isShow);
    // Fields have effects of their own besides the common effect node.
    if (auto* field = As<BuildingLogic_Farm>(building)) field->Set岛特效(isShow);
  }
}

void FarmWorldView::Set显示隐藏装饰物(bool isShow) {
  for (BuildingLogic* building : instance->Buildings()) building->ShowDetail(isShow);
}

}  // namespace game
