// Placing a building for its next level, which may need more room. Its record describes that level meanwhile.
#pragma once

#include "village/editing/building_edit.h"

namespace game {

class GameCmdContext;

class Effect_BuildingLvUp : public BuildingEdit {
  TYPE(Effect_BuildingLvUp, BuildingEdit)
  static Effect_BuildingLvUp* GetLevelup();
  static void Begin();  // of the selected building; ends a move at once
  static void LevelupCancel(bool 斩立决);

  bool BuildingLvUpOk(std::function<void()> callback_LvUpOk);  // false: it may not stand here
  void BuildingLvUpCancel(bool 斩立决);                        // true: without making its usual look again

  void Started() override;
  void FixedStep() override { MyUpdate(); }

 private:
  String MissingNeed() const;
  void MyUpdate();
  void GotoBuildingLvUp();
  void Send(Vec2 cell);
  void HttpCallback_upLevel(GameCmdContext& ctx);
  String oldGPos;
};

}  // namespace game
