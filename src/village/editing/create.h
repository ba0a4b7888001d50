// Placing a new building: a preview of it stands on the nearest free place until the player confirms.
// Decorations come in a chain, each next one offered beside the last.
#pragma once

#include "village/editing/building_edit.h"

namespace game {

class GameCmdContext;

// Checks the price, looks for a place, checks the limits, and begins. From -999,-999 it looks around the
// middle of the screen.
struct Action_Build {
  static void Build(const Ref<SD_Building>& seed, int gx, int gy);
};

class Effect_BuildingCreate : public BuildingEdit {
  TYPE(Effect_BuildingCreate, BuildingEdit)
  static Effect_BuildingCreate* Show(const Ref<SD_Building>& seed, int gx, int gy);
  static Effect_BuildingCreate* GetCreator();
  static void CreateCancel(bool 斩立决);  // true: even one awaiting its answer, since the island is going

  // False: it may not stand here. The callback runs once it is built.
  bool BuildingCreateOk(std::function<void()> callback_CreateOk);
  void BuildingCreateCancel(bool 斩立决);
  void FixedStep() override;

 private:
  void GotoBuildingCreate(const Ref<SD_Building>& row, int gx, int gy);
  void HttpCallback_Create(GameCmdContext& ctx);
  void OfferNext(GameCmdContext& ctx);
  void Clear();
  Ref<SD_Building> seed;
  std::function<void()> callback_CreateOk;
  Vec2 createGrid;
  static inline std::vector<Vec2> _list装饰物修建历史;  // the last two of a chain
};

}  // namespace game
