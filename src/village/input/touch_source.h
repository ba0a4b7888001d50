// Follows two fingers, or the mouse as one, and tells what each does: a move, a tap, a flick, a long press.
//
// Positions are logical pixels from the screen's centre. A finger that goes down on a widget is never
// followed.
#pragma once

#include <map>

#include "village/input/arpg_input.h"

namespace game {

struct ARPGTouch : Object {
  enum class Type { unkown, move, action, dash, charge };
  ARPGTouch(int finger, Vec2 rawPosition);
  static Vec2 TransPos(Vec2 raw);  // from the lower left corner to the centre
  void SetNewRawPos(Vec2 raw);

  int id;
  Type type = Type::unkown;
  Vec2 downPos, lastFixedPos;
  Vec2 lastPos;  // before the latest change; the same as nowPos while it stands still
  Vec2 nowPos;
  Vec2 rawPos;  // from the lower left corner
  double startTime;
};

class ARPGInput_Touch : public IARPGInput {
 public:
  static constexpr size_t MAX_TOUCH = 2;
  static constexpr int SIM_FINGER_ID = -1;  // the mouse
  static constexpr float dashTime = 0.3f, dashThreshold = 100, moveThreshold = 15, actionTime = 0.49f,
                         actionThreshold = 14.9f;

  using TouchEvent = Event<ARPGTouch*>;
  TouchEvent onTouchBegin, onTouchMove, onTouchEnd, onMoveBegin, onMoveMove, onMoveEnd, onAction, onRoll,
      onMouseDown, onChargeBegin, onChargeEnd;

  int TouchCount() const { return int(allTouchs.size()); }
  std::vector<Ref<ARPGTouch>> Touchs() const;
  void EndAll();

  void Tick() override;
  void FixedTick() override;
  Vec2 GetMoveVector() const override { return Way(move); }
  Vec2 GetRollVector() const override { return Way(roll); }
  float GetMoveIntensity() const override { return move ? (move->nowPos - move->downPos).Length() : 0; }
  float GetChargeTime() const override;

 private:
  static Vec2 Way(const Ref<ARPGTouch>& touch);
  ARPGTouch* Followed(int id);
  void PollMouse();
  void PollFingers();
  void Begin(int id, Vec2 position);
  void MoveTo(int id, Vec2 position);
  void End(Ref<ARPGTouch> touch);
  void CheckHold(ARPGTouch& touch);

  std::map<int, Ref<ARPGTouch>> allTouchs;
  Ref<ARPGTouch> action, move, roll, charge;
  std::set<int> processed;
};

}  // namespace game
