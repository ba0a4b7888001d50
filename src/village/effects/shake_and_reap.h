// Collects everything that is ready, in one go: the visitors' balloons, the crops, the gold. A shake of the
// phone, a quick back and forth of the finger or a button starts it, for those who have the privilege.
#pragma once

#include <functional>
#include <vector>

#include "core/game.h"
#include "engine/tree/component.h"
#include "village/input/touch_source.h"

namespace game {

class Effect_ShakeAndReap : public Component {
  TYPE(Effect_ShakeAndReap, Component)
  static constexpr int MIN_巢穴摇摇金钱最少值 = 20;
  static inline bool isBusy = false;
  static void Show(std::function<void()> callback_end);
  void Frame() override;
  void Destroyed() override { isBusy = false; }

 private:
  enum Stage { 飞艇或宝箱, 收菜, 巢穴, 等待指令发送完毕 };
  void Go(Stage next) { stage = next, entered = false; }
  void Reap();
  void Collect();
  std::function<void()> callback_end;
  Stage stage = 飞艇或宝箱;
  bool entered = false;
  int timer = 0;
};

// Watches the finger that pans the player's own island for three quick turns.
class DragTurn : public Component {
  TYPE(DragTurn, Component)
  static constexpr size_t 甩一甩及格次数 = 3;
  static constexpr double 甩一甩及格时间 = 0.5;
  void Enabled() override;
  void Disabled() override;
  void OnMouse_Down(ARPGTouch* touch);
  void OnMouse_Drag(ARPGTouch* touch);
  void OnMouse_Up(ARPGTouch* touch);

 private:
  static constexpr int errorID = -100;
  Ref<ARPGInput_Touch> input;
  int workFingerID = errorID;
  Vec2 lastDir, curDir;
  std::vector<double> turns;  // when it turned
};

}  // namespace game
