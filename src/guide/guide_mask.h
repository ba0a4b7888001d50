// Covers the screen but for one control, and marks it; or shows the way from one to another, for a drag.
// What is dark cannot be touched. While something lies over the control, nothing is dark, nor while the mask
// only shows the way.
#pragma once

#include "engine/draw/groups.h"
#include "engine/tree/node.h"
#include "engine/widgets/scroll_view.h"

namespace game {
using namespace engine;

class GuideMask : public Component {
  TYPE(GuideMask, Component)
  FIELD(上, Ptr<Node>);  // the covers
  FIELD(下, Ptr<Node>);
  FIELD(左, Ptr<Node>);
  FIELD(右, Ptr<Node>);
  FIELD(TaskEffectCircle, Ptr<Node>);
  FIELD(TaskEffectArrow, Ptr<Node>);
  FIELD(cg, Ptr<CanvasGroup>);
  Ptr<Node> hole;                  // the control; none when all is covered, or nothing is
  Ptr<Node> arrowStart, arrowEnd;  // while a drag is shown
  Ptr<ScrollView> heldList;        // that the control lies in: a swipe would take it away

  static GuideMask* Show();     // covers all
  void SetHole(Node* control);  // none covers all
  void SetHole(Node* control, Node* from, Node* to);
  Rect HoleArea() const;  // of a building all that is seen, though the ring lies on its ground
  void FullScreen();      // covers all
  void Clear();           // covers nothing
  void SetBlocksRaycasts(bool blocks) { cg->blocksTouches = blocks; }  // otherwise it only shows the way
  // Other things may lie over the control. For the ring a building's icon doesn't count.
  bool IsHoleMet(Vec2 finger, bool looksThroughIcons) const;
  bool IsCovering() const { return 上->IsActive(); }
  bool IsHoleOnScreen() const;  // a building may lie beyond the edge
  void Destroyed() override;
  void FixedStep() override;
  void LateFrame() override;

 private:
  void Cover(const Rect& open);
  void Uncover();
  void Follow();  // a control may move
  void HoldIsland(bool isHeld, const Rect& ring = {});
  void HoldList(bool isHeld);
  int unmet = 0;       // fixed steps
  float arrowWay = 0;  // 0 to 1
};

// Points at the marked control from the side that has room.
class GuideMaskHandAnim : public Component {
  TYPE(GuideMaskHandAnim, Component)
  void LateFrame() override;
};

}  // namespace game
