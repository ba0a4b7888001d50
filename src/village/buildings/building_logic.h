// What sits on every building of the island and makes it live: being built, waiting for the player's tap, at
// work, being upgraded. The server owns all times and outcomes; records change under the building.
//
// Each kind derives its own; the table in building_objects.cpp says which.
#pragma once

#include "core/game.h"
#include "data/player/building.h"
#include "engine/tree/component.h"
#include "engine/tree/node.h"

namespace game {

class GameCmdContext;
class HeadIconButton;
class PopMenuButton;

class BuildingLogic : public Component {
  TYPE(BuildingLogic, Component)
  enum BuildingBaseState {
    Base_STATE_Minus1 = -1,
    Base_STATE_选址中 = 0,
    Base_STATE_修建时间槽 = 3,
    Base_STATE_等待确认 = 6,
    Base_STATE_指令确认 = 7,
    Base_STATE_业务逻辑 = 8,
    Base_STATE_固定时间后拆除 = 9,
    Base_STATE_等待指令拆除 = 10,
    Base_STATE_升级时间槽 = 16,
    Base_STATE_等待升级确认 = 17,
    Base_STATE_指令升级确认 = 18
  };

  Ref<TD_Building> buildingInfo;  // the player's own record
  BuildingBaseState curState = Base_STATE_选址中;
  BuildingBaseState nextState = Base_STATE_选址中;
  int timer = 0;  // frames in this state
  bool isOnTheGround = true;

  // --- what kinds differ in ---
  virtual bool initBuildingState();  // true when it is confirmed
  virtual void MyUpdate();
  virtual void PopMenuOnClosedEvenHandler() { MakeHeadIcon(); }
  virtual void RefreshSkinWhenEditting() {}
  virtual void MyOnPointerClick();
  virtual void MakeHeadIcon();
  virtual void CreateSkin(bool allowCollider) {}
  virtual void ShowDetail(bool isShow) {}  // of decorations

  // --- objects ---
  static Node* CreateModel(const TD_Building& build, Node* parent);  // its looks alone
  static Node* CreateSkin3D(const Ref<TD_Building>& buildingInfo, bool allowCollider);
  static BuildingLogic* AddBuildingLogic(Node* node, const Ref<TD_Building>& buildingInfo);
  static void BuildingGoDie(Node* trs);  // a copy fades away
  Node* trsContent() const { return Owner().Find("content"); }
  Node* trsSkin() const { return Owner().Find("content/skin"); }
  Node* trsEffect() const { return trsSkin() ? trsSkin()->FindDeep("Effect") : nullptr; }
  Node* Get教学点击块();  // what the guide points at
  Rect GetSeenRect();     // its ground and its pictures
  Rect GetGridRect(bool 以实际位置为准) const;
  bool IsPictureAt(Vec2 world) const;
  void SkinUp() { isOnTheGround = false; }
  void SkinDown() { isOnTheGround = true; }

  // --- questions ---
  int Kind() const;  // a BuildingType
  bool IsBusinessState() const { return curState == Base_STATE_业务逻辑; }
  static bool IsBuildingLeveluping(const TD_Building& build);
  static bool IsShowLvUp(const TD_Building& build);

  // --- its menu and its icon ---
  bool _GetPopMenuLookAtMe() const;  // the open menu is this building's
  using Buttons = std::vector<Ref<PopMenuButton>>;
  void _OnMouseUp_PopMenu(Buttons datasource, bool closeWhenSpaceClicked, bool isEditing);
  void _KillHeadIcon();
  void _MakeHeadIcon(Ref<HeadIconButton> button);
  void _OnMouseUp_CameraTo();
  void Do建筑选中时被再次点击();  // puts it down where it is

  // Offers to end a wait: a short one for free, others for diamonds.
  void TryJiasu(int needFBMoney, bool isPlant);

  void Started() override { initBuildingState(); }
  void Frame() override { MyUpdate(); }

 protected:
  void Select();          // as the building tapped last
  void TryToBianji();     // from now on it can be moved
  void RefreshSpeedUp();  // in the open menu: the time left and its price

 private:
  void EnterState();
  void UpdateState();
  void Confirm();
  void OnConfirmed(GameCmdContext& ctx, bool isNew);
  void SendAcceleration(int remaining, bool isPlant);
};

}  // namespace game
