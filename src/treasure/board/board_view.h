// The board on the screen: a diamond of tiles that moves under the player's marker and the finger.
#pragma once

#include "engine/draw/image.h"
#include "engine/input/pointer.h"
#include "engine/tween/tween.h"
#include "treasure/model/stage.h"
#include "ui/players/role_head.h"

namespace game {

class TreasuereMapTile;

class TreasureMapWorld : public Component, public HandlesDrag {
  TYPE(TreasureMapWorld, Component)
  FIELD(trsTiles, Ptr<Node>);
  FIELD(tileSeed, Ptr<TreasuereMapTile>);
  void Build();
  void Frame() override;
  void OnBeginDrag(PointerEvent*) override {}
  void OnDrag(PointerEvent* event) override;
  void OnEndDrag(PointerEvent* event) override;
};

class TreasuereMapTile : public Component {
  TYPE(TreasuereMapTile, Component)
  FIELD(road, Ptr<Image>);
  FIELD(objItme, Ptr<Image>);  // what lies there, until it is used
  Ref<TreasureMapGrid> data;
  void Setting(const Ref<TreasureMapGrid>& grid, Vec2 place);
  void Frame() override;

 private:
  Vec2 tandartPos;
};

// The player's marker.
class TreasuereMapPlayer : public Component {
  TYPE(TreasuereMapPlayer, Component)
  FIELD(trsWorld, Ptr<Node>);
  FIELD(trsSuperDefense, Ptr<Image>);  // no trap harms
  FIELD(head, Ptr<RoleHeadUI>);
  void Started() override;
  void LateFrame() override;

 private:
  void ShowDefense(bool shown);
  TweenHandle glow;
};

}  // namespace game
