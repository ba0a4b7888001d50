/*
 * Rolls a row of digits, stops them on an amount and counts that into the player's diamonds.
 * `Play` starts the rollers one after another, and `Setting` gives the amount, whether or not the
 * last has started. `Stop` then brakes them from the last to the first, each one's end calling it
 * again, and leads to `结算显示`. From there `Frame` runs the count until `Finish`, after which `Play`
 * can start anew.
 */
#include "workshops/diamond_machine/rollers.h"

#include <cmath>

#include "core/main_data.h"
#include "core/random.h"
#include "data/player/role.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "net/request.h"

namespace game {

REGISTER(DiamondMachineNumberRollListItem, "DiamondMachineNumberRollListItem")
REGISTER(DiamondMachineNumberRoll, "DiamondMachineNumberRoll")

// --- a digit ---

static float AnySpeed() {
  return Random::Real(2000.f, 3000.f);
}

void DiamondMachineNumberRollListItem::Play() {
  rollType = RollType::转动;
  转速 = AnySpeed();
}

// The strip lands on its digit after exactly `endLength`.
void DiamondMachineNumberRollListItem::Stop(std::function<void()> done) {
  if (done) onComplete = std::move(done);
  if (转速 <= 0) 转速 = AnySpeed();
  rollType = RollType::减速;
  MoveTo(-2 * 每格移动距离);
  // The arithmetic takes 每格移动距离 as negative. If it were -100 and the digit 3, the strip would be
  // set at 200, travel 300 + 200 = 500 and end at -300, the place of the 3.
  endLength = std::abs(float(tagetNumber) * 每格移动距离) - 2 * 每格移动距离;
  length = 0;
}

void DiamondMachineNumberRollListItem::Clear() {
  rollType = RollType::等待;
  MoveTo(0);
}

void DiamondMachineNumberRollListItem::MoveTo(float y) {
  constexpr int kDigits = 10;
  // Ten cells down the strip starts over at 0, so it can roll without end.
  if (y <= kDigits * 每格移动距离) y = 0;
  rect().SetPosition({rect().Position().x, y});
}

void DiamondMachineNumberRollListItem::Frame() {
  if (rollType == RollType::转动) MoveTo(rect().Position().y - 转速 * Clock::Delta());
  if (rollType == RollType::减速) SlowDown();
}

void DiamondMachineNumberRollListItem::SlowDown() {
  constexpr float kFull = 0.2f, kSlowest = 0.1f;
  if (length >= endLength) {
    rollType = RollType::等待;
    // The last step may overshoot, so the strip is set on its exact place.
    MoveTo(每格移动距离 * float(tagetNumber));
    if (onComplete) onComplete();
    return;
  }
  // Full speed for the first fifth of the way, 0.7 of it halfway and about 0.2 near the end; it
  // doesn't fall to zero, or the strip would not arrive.
  float step = Clamp(1 - length / endLength + kFull, kSlowest, 1) * 转速 * Clock::Delta();
  length += step;
  MoveTo(rect().Position().y - step);
}

// --- all of them ---

void DiamondMachineNumberRoll::Play() {
  if (启动老虎机) return;
  启动老虎机 = true;
  isStopping = false;
  value = 0;
  数字->SetActive(true);
  结果->SetActive(false);
  滚动数字开始Index = 0;
  PlayAction();
}

void DiamondMachineNumberRoll::PlayAction() {
  if (滚动数字开始Index >= rollItems.Count()) {
    if (isStopping) Stop();
    return;
  }
  Tween(rollItems[滚动数字开始Index].Get(), 间隔时间)
      .Then([self = Ptr<DiamondMachineNumberRoll>(this)] {
        self->rollItems[self->滚动数字开始Index++]->Play();
        self->PlayAction();
      })
      .Start();
}

void DiamondMachineNumberRoll::Setting(int amount) {
  // An amount of 305 on four rollers gives 0, 3, 0, 5; digits beyond the row are dropped.
  for (int i = rollItems.Count() - 1; i >= 0; --i, amount /= 10) rollItems[i]->tagetNumber = amount % 10;
  滚动数字停止Index = rollItems.Count() - 1;
  // `PlayAction` reads this and calls `Stop` itself once the last roller has started.
  isStopping = true;
  bool isStarting = 启动老虎机 && 滚动数字开始Index < rollItems.Count();  // the last one to start goes on
  if (!isStarting) Stop();
}

void DiamondMachineNumberRoll::Stop() {
  Ptr<DiamondMachineNumberRoll> self = this;
  if (滚动数字停止Index >= 0) return rollItems[滚动数字停止Index--]->Stop([self] { self->Stop(); });
  Tween(this, 结果滞留时间).Then([self] { self->结算显示(); }).Start();
}

void DiamondMachineNumberRoll::Clear() {
  结果->SetActive(false);
  数字->SetActive(true);
  for (const auto& roller : rollItems) roller->Clear();
}

// --- counting ---

void DiamondMachineNumberRoll::结算显示() {
  结果->SetActive(true);
  数字->SetActive(false);
  curFBMoney = MainData::role->FBMoney;
  int amount = 0;
  // Needs at least as many rollers as 结算 has texts.
  for (int i = 0; i < 结算.Count(); ++i) amount = amount * 10 + rollItems[i]->tagetNumber;
  value += amount;
  显示结算数字(value);
  开始结算 = true;
  if (onComplete_显示获得钻石) onComplete_显示获得钻石();
}

void DiamondMachineNumberRoll::显示结算数字(int number) {
  // The two always add up to the same sum. With 100 diamonds and 50 won, the number shown falls
  // from 50 through 25 to 0 while FBMoney rises from 100 through 125 to 150.
  MainData::role->FBMoney = curFBMoney + value - number;
  for (int i = 结算.Count() - 1; i >= 0; --i, number /= 10) 结算[i]->SetText(Concat(number % 10));
}

void DiamondMachineNumberRoll::Frame() {
  if (!开始结算) return;
  time += Clock::Delta();
  float part = allTime > 0 ? Clamp(time / allTime, 0, 1) : 1;
  if (part >= 1) return Finish();
  显示结算数字(int((1 - part) * float(value)));
}

void DiamondMachineNumberRoll::Finish() {
  显示结算数字(0);
  time = 0;
  // Cleared before the last callback, so that one may call `Play` at once.
  开始结算 = 启动老虎机 = false;
  if (onComplete_显示获得钻石) Clear();
  if (onComplete_结算完成) onComplete_结算完成();
}

}  // namespace game
