/*
 * Merges the touch and joystick sources into one state that can be polled or listened to. Listen
 * forwards each source's events; the latest source to begin a move or charge owns it, and an end
 * from another source is ignored. Flags raised by events stay up until FixedTick clears them.
 */
#include "village/input/arpg_input.h"

#include "core/updater.h"
#include "village/input/joystick_source.h"
#include "village/input/touch_source.h"

namespace game {

ARPGInput2* ARPGInput2::Instance() {
  if (!instance) {
    instance = new ARPGInput2;
    Updater::Instance()->OnPostDestroy.Add([] { instance = nullptr; });
    // Tick goes ahead of the other handlers, so they see this frame's input. FixedTick goes after
    // them, so they can read the one-shot results before it clears them.
    constexpr int kFirst = (1 << 30) - 1, kLast = -(1 << 30);
    Updater::Instance()->OnPostUpdate.Add({instance.Get(), &ARPGInput2::Tick}, kFirst);
    Updater::Instance()->OnPostFixedUpdate.Add({instance.Get(), &ARPGInput2::FixedTick}, kLast);
    auto touch = New<ARPGInput_Touch>();
    auto joystick = New<ARPGInput_Joystick>();
    // The touch source must stay first: TouchInput casts the front entry without a test.
    instance->inputs = {touch, joystick};
    instance->Listen(touch.Get());
    instance->Listen(joystick.Get());
    joystick->onSkill.Add([](int skill) { instance->isSkills.insert(skill); });
  }
  return instance.Get();
}

ARPGInput_Touch* ARPGInput2::TouchInput() const {
  return static_cast<ARPGInput_Touch*>(inputs.front().Get());
}

// A touch source's events bring the finger; what counts here is the source.
template <class Source>
void ARPGInput2::Listen(Source* source) {
  source->onMoveBegin.Add([this, source](auto...) { MoveBegins(source); });
  source->onMoveMove.Add([this, source](auto...) {
    if (move == source) onMoveMove(source);
  });
  source->onMoveEnd.Add([this, source](auto...) { MoveEnds(source); });
  source->onAction.Add([this, source](auto...) {
    action = source;
    onAction(source);
  });
  source->onMouseDown.Add([this](auto...) { isMouseDown = true; });
  source->onRoll.Add([this, source](auto...) {
    roll = source;
    onRoll(source);
  });
  source->onChargeBegin.Add([this, source](auto...) { ChargeBegins(source); });
  source->onChargeEnd.Add([this, source](auto...) { ChargeEnds(source); });
}

void ARPGInput2::MoveBegins(IARPGInput* source) {
  if (move) onMoveEnd(move.Get());
  // Cancels an end from earlier in the same step; left set, it would make FixedTick drop the new
  // move.
  isMoveEnd = false;
  isMoveBegin = true;
  move = source;
  onMoveBegin(source);
}

void ARPGInput2::MoveEnds(IARPGInput* source) {
  if (move != source) return;
  // The source stays in move until FixedTick, so a fixed step can still see which move ended.
  isMoveEnd = true;
  onMoveEnd(source);
}

// A new charge takes the place of the one before, as a move does.
void ARPGInput2::ChargeBegins(IARPGInput* source) {
  // An ended charge also stays until FixedTick; the second test keeps its end from being told
  // twice.
  if (charge && !isChargeEnd) onChargeEnd(charge.Get());
  isChargeBegin = true;
  isChargeEnd = false;
  charge = source;
  onChargeBegin(source);
}

void ARPGInput2::ChargeEnds(IARPGInput* source) {
  if (charge != source) return;
  isChargeEnd = true;
  onChargeEnd(source);
}

void ARPGInput2::Tick() {
  for (auto& input : inputs) input->Tick();
}

void ARPGInput2::FixedTick() {
  for (auto& input : inputs) input->FixedTick();
  if (isMoveEnd) move = nullptr;
  if (isChargeEnd) charge = nullptr;
  isMoveBegin = isMoveEnd = isMouseDown = isChargeBegin = isChargeEnd = false;
  action = roll = nullptr;
  isSkills = std::exchange(nextSkills, {});
}

}  // namespace game
