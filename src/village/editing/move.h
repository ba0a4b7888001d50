// Moving a building of the player's own island, or a row of fences. It begins with the tap that opens the
// building's menu, and ends with the next tap elsewhere.
#pragma once

#include "village/editing/building_edit.h"

namespace game {

class Base_Upload;

class Effect_BuildingMove : public BuildingEdit {
  TYPE(Effect_BuildingMove, BuildingEdit)
  static Effect_BuildingMove* GetMover();  // none while nothing is moved
  static void Begin();                     // of the selected building
  static void MoveCancel(bool 斩立决);
  static void PutDown();  // what is moved: where it is, or back where it was. The menu closes
  // Takes the rails between it and its neighbours away.
  static void 拖动起始规范装饰物造型(BuildingLogic& building);

  bool BuildingMoveOk();  // false: it may not stand here, and nothing changed
  void BuildingMoveCancel(bool 斩立决);
  void End();  // leaves the building as it is
  bool IsWhereItWas() const;

  void Started() override { MyUpdate(); }
  void FixedStep() override { MyUpdate(); }

 private:
  void MyUpdate();
  void GotoMove();
  bool AllFit() const;
  std::vector<Ptr<BuildingLogic>> Moved() const;  // with the rest of its row
  void Send(const Ref<Base_Upload>& request);
  void SendRow();
  void SendOne(Vec2 cell);
  void 实时判断是否需要成排选择按钮();
  int oldDir = 0, startDir = 0;
  bool isSending = false;
};

}  // namespace game
