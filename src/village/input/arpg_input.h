// The player's input in the worlds: fingers, the mouse as one of them, keys and pads, as one set of results.
//
//   ARPGInput2::Instance()->TouchInput()->onTouchBegin.Add({this, &FarmWorldView::OnMouse_Down});
//
// Events come once a frame, after the components' own work. One-shot results stay readable until the end of
// the next fixed step.
#pragma once

#include <set>
#include <vector>

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/object/handler.h"

namespace game {

class IARPGInput : public Object {
 public:
  virtual void Tick() = 0;  // once a frame
  virtual void FixedTick() {}
  virtual Vec2 GetMoveVector() const = 0;  // of length 1, or 0,0
  virtual Vec2 GetRollVector() const = 0;
  virtual float GetMoveIntensity() const = 0;
  virtual float GetChargeTime() const = 0;
};

class ARPGInput_Touch;

class ARPGInput2 : public Object {
 public:
  static constexpr float chargeBeginTime = 0.5f;  // seconds of holding
  static ARPGInput2* Instance();
  ARPGInput_Touch* TouchInput() const;

  using SourceEvent = Event<IARPGInput*>;
  SourceEvent onMoveBegin, onMoveMove, onMoveEnd, onAction, onRoll, onChargeBegin, onChargeEnd;

  bool IsMove() const { return bool(move); }
  bool IsMoveBegin() const { return isMoveBegin; }
  bool IsMoveEnd() const { return isMoveEnd; }
  IARPGInput* GetMove() const { return move.Get(); }
  Vec2 GetMoveVector() const { return move ? move->GetMoveVector() : Vec2(); }
  float GetMoveIntensity() const { return move ? move->GetMoveIntensity() : 0; }
  bool IsMouseDown() const { return isMouseDown; }
  bool IsAction() const { return bool(action); }
  IARPGInput* GetAction() const { return action.Get(); }
  bool IsRoll() const { return bool(roll); }
  Vec2 GetRollVector() const { return roll ? roll->GetRollVector() : Vec2(); }
  IARPGInput* GetRoll() const { return roll.Get(); }
  bool IsSkill(int idx) const { return isSkills.contains(idx); }
  bool IsCharging() const { return bool(charge); }
  bool IsChargeBegin() const { return isChargeBegin; }
  bool IsChargeEnd() const { return isChargeEnd; }
  float GetChargeTime() const { return charge ? charge->GetChargeTime() : 0; }
  void SetSkill(int idx) { nextSkills.insert(idx); }  // readable from the next fixed step on

  void Tick();
  void FixedTick();

 private:
  ARPGInput2() = default;
  template <class Source>
  void Listen(Source* source);
  void MoveBegins(IARPGInput* source);
  void MoveEnds(IARPGInput* source);
  void ChargeBegins(IARPGInput* source);
  void ChargeEnds(IARPGInput* source);

  static inline Ref<ARPGInput2> instance;
  std::vector<Ref<IARPGInput>> inputs;
  bool isMoveBegin = false, isMoveEnd = false, isChargeBegin = false, isChargeEnd = false,
       isMouseDown = false;
  Ref<IARPGInput> move, action, roll, charge;
  std::set<int> isSkills, nextSkills;
};

}  // namespace game
