// The digits of the diamond machine. They start one by one, stop from right to left on an amount, and then
// the amount is counted into the player's purse:
//
//   group->Play();          // when the player pulls
//   group->Setting(1280);   // when the amount is known
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/draw/text.h"
#include "engine/object/collections.h"

namespace game {

class DiamondMachineNumberRollListItem : public Component {
  TYPE(DiamondMachineNumberRollListItem, Component)
  enum class RollType { 等待, 转动, 减速 };
  FIELD_SET(每格移动距离, -200, float);  // from a digit to the next; the strip moves down
  FIELD(strip, Ptr<Node>);
  RollType rollType = RollType::等待;
  float 转速 = 0;  // units a second
  int tagetNumber = 0;
  float length = 0, endLength = 0;  // gone, and to go, while it slows down
  std::function<void()> onComplete;

  void Play();
  void Stop(std::function<void()> onComplete);
  void Clear();
  void Frame() override;
  Node& rect() const { return *strip; }

 private:
  void MoveTo(float y);
  void SlowDown();
};

class DiamondMachineNumberRoll : public Component {
  TYPE(DiamondMachineNumberRoll, Component)
  FIELD(rollItems, List<Ptr<DiamondMachineNumberRollListItem>>);  // the highest digit first, like the next
  FIELD(结算, List<Ptr<Text>>);
  FIELD(数字, Ptr<Node>);  // while it rolls
  FIELD(结果, Ptr<Node>);  // while it is counted
  FIELD_SET(间隔时间, 0.1f, float);
  FIELD_SET(结果滞留时间, 0.5f, float);
  FIELD_SET(allTime, 3, float);  // of the counting
  std::function<void()> onComplete_显示获得钻石, onComplete_结算完成;
  int value = 0;
  bool 启动老虎机 = false, 开始结算 = false;
  int 滚动数字开始Index = 0, 滚动数字停止Index = 0;
  float time = 0;
  int curFBMoney = 0;  // before the counting

  void Play();
  void PlayAction();
  void Setting(int FBMoney);
  void Stop();
  void Clear();
  void 结算显示();
  void 显示结算数字(int number);
  void Frame() override;

 private:
  void Finish();
  bool isStopping = false;
};

}  // namespace game
