// The island: the player's own, or the one of somebody who is visited.
//
// It makes a building for each record, and answers what stands where. Buildings hang below one layer, named
// by their mybId; a building's icon and its timer carry the same name in their layers.
//
// A cell of the grid is a diamond of 80 by 40. Cell 0,0 is the top of the island; gx grows to the lower
// right, gy to the lower left. A building's node stands at the top corner of its first cell.
#pragma once

#include <vector>

#include "core/game.h"
#include "data/player/building.h"
#include "engine/input/input.h"
#include "engine/sound/sound.h"
#include "engine/tree/component.h"
#include "engine/tree/node.h"

namespace game {

struct ARPGTouch;
class ARPGInput_Touch;
class BuildingLogic;
class DragLayers;
class GD_Role;
class VillageHud;

// Which cells are free.
class CrashArray {
 public:
  static constexpr int kSide = 40;
  bool IsFree(int gx, int gy) const { return free_[size_t(gy) * kSide + size_t(gx)]; }
  void Take(int gx, int gy) {
    if (gx >= 0 && gy >= 0 && gx < kSide && gy < kSide) free_[size_t(gy) * kSide + size_t(gx)] = false;
  }

 private:
  std::vector<bool> free_ = std::vector<bool>(kSide * kSide, true);
};

class FarmWorldView : public Component {
  TYPE(FarmWorldView, Component)
  static constexpr int MAP_MAX_GH = 40, MAP_MAX_GV = 40;
  static constexpr int FARM_GRILD_WIDTH = 80, FARM_GRILD_HEIGHT = 40;
  static constexpr int WORLD_WIDTH = 3200, WORLD_HEIGHT = 1600;
  static constexpr float 最远视野距离 = 0.3f, 最近视野距离 = 2.4f;
  static constexpr int SuperBid = TD_Building::kNoBuilding;  // marks a building that is being placed

  FIELD(trsBuildingRoot, Ptr<Node>);
  FIELD(trsBuildingUp, Ptr<Node>);         // icons above buildings
  FIELD(trsBuildiingProgress, Ptr<Node>);  // timers
  FIELD(trsZengyi, Ptr<Node>);
  FIELD(trsTradeShip, Ptr<Node>);
  FIELD(trsEffect, Ptr<Node>);
  FIELD(trs岛图, Ptr<Node>);
  FIELD(trs河图, Ptr<Node>);
  FIELD(trs瀑布, Ptr<Node>);
  FIELD(trs云图, Ptr<Node>);
  FIELD(rectIslandArea, Ptr<Node>);
  FIELD(dragLayers, Ptr<DragLayers>);
  FIELD(dragArea, Ptr<Node>);  // beyond it a dragged building moves the island
  Ptr<VillageHud> menuView;    // none on a visit
  FIELD(audio_收钱, Ref<AudioClip>);
  FIELD(audio_种菜, Ref<AudioClip>);
  FIELD(audio_收菜, Ref<AudioClip>);
  FIELD(audio_经验, Ref<AudioClip>);

  static inline Ptr<FarmWorldView> instance;  // the one enabled last; after a visit the player's own again
  static inline bool AllowDragMap = true;     // off while a building has the finger
  static inline Ptr<Node> clickBuilding;      // tapped last
  int lastCropId = 0;                         // planted or harvested last
  float scaleRate = 1;
  bool isDraging = false;
  bool need排序建筑 = false;  // in the next fixed step

  // --- whose island ---
  static Ref<GD_Role> curRole();
  static bool IsMyHome();
  static bool IsHomeShown();  // the player's own island, with nothing over all of it
  static void ShowOthersFarm(int ownersid, int ownerid);
  static bool 是否有商队来访();  // a friend's caravan; defined in social/

  // --- buildings ---
  std::vector<BuildingLogic*> Buildings() const;  // in the order of their layer
  BuildingLogic* getBuildingItembyGpos(int gx, int gy, bool 以实际位置为准) const;
  BuildingLogic* getBuildingItembyMybid(int myBid) const;
  static BuildingLogic* OwnBuilding(int myBid);  // the player's, even during a visit
  static void RemoveSkin(int myBid, bool removeData);
  void InitSence();
  static void CreateAllHeadIcon();
  static void RemovedAllHeadIcon();
  static void Set显示隐藏岛特效(bool isShow);
  static void Set显示隐藏装饰物(bool isShow);

  // --- the grid ---
  static Vec2 GridToWorld(int gx, int gy);   // the cell's top corner, in the building layer
  static Vec2 WorldToGrid(Vec2 worldJJPos);  // x, and the distance below the island's upper edge
  static int PointToGrid(float pos, int gridSize);
  Vec2 WorldCenterToGrid(Vec2 worldPos) const;
  Vec2 WorldCenterToGridEx(Vec2 buildingWorldPos) const;  // of a building's node
  Vec2 CellInRow(const Node& member) const;               // the same, right beyond the upper edges, too
  static Vec2 Get天界之门格座标();                        // the cell below the gate to the sky
  static CrashArray MakeMapCrashArray(int myBid, const std::vector<int>& activatedLine, bool baseOnData);
  static bool CheckIsEmptySpace(const CrashArray& crashArray, int gridX, int gridY, const TD_Building& build);
  // From -999,-999 they start at the middle of the screen.
  static Vec2 就近找一块可放置空间(const TD_Building& build, int gx, int gy);
  static bool 就近查是否有放置空间(const TD_Building& build, int gx, int gy);
  static bool 就近查是否有放置空间Ex(const TD_Building& build, int gx, int gy);

  // --- rows of fences and decorations ---
  std::vector<Ptr<Node>> activatedLine;  // moves or turns together
  int lineDirect = 0;
  int NextDirect() { return lineDirect = (lineDirect + 1) % 4; }
  std::vector<Ptr<Node>> Get我的排(Vec2 gPos, Vec2 dir) const;
  std::vector<Ptr<Node>> Get我的排长(const Node* trsBuilding) const;  // a large piece is in it itself
  bool HasRow(const Node* trsBuilding) const;                         // of other pieces

  // --- fingers ---
  void OnMouse_Down(ARPGTouch* touch);
  void OnMouse_Drag(ARPGTouch* touch);
  void OnMouse_Up(ARPGTouch* touch);
  void StopDrag() { allowDraging = false; }  // until the next press
  // The last press stopped the gliding island: what was aimed at has moved on, so it taps and carries
  // nothing.
  bool HasCaught() const { return hasCaught; }
  void CameraSetCenter(int gx, int gy, std::function<void()> callback_end = {});
  void Do镜头跟随(int gx, int gy) { MoveCamera(gx, gy, scaleRate, {}); }  // at the present zoom
  void SetZoom(float rate, Vec2 around);  // that point of the screen stays where it is
  bool Is拖拽时鼠标接近屏幕边缘(Vec2 nowPos) const;

  void Enabled() override;
  void Started() override;
  void Frame() override;
  void FixedStep() override;
  void Disabled() override;
  void Destroyed() override;

 private:
  static inline Ptr<FarmWorldView> home;  // the player's own, even while switched off
  static inline Ref<GD_Role> host;        // of the visit that is on its way
  void ShowVisit();
  BuildingLogic* TappedBuilding(Vec2 nowPos) const;
  void MoveCamera(int gx, int gy, float toZoom, std::function<void()> callback_end);
  void ReportVisit();  // to the tasks
  void FollowSettings();
  void FollowShake();
  void FollowPinch();
  void StartNiehe();
  void Niehe();
  void Glide();

  Ref<ARPGInput_Touch> input;
  int isInit = 0;
  bool allowDraging = false, allowClicking = false, isNiehe = false, hasCaught = false;
  Vec2 posOnMouseDown;
  Vec2 speed;  // of a pan, in units a second; it runs out after the finger is gone
  bool backup画岛特效 = false, backup画装饰 = false;
  Input::Motion oldAcceleration;
  int oldTouchCount = 0;
  float oldDictanse = 0, oldScaleRate = 0;
};

}  // namespace game
