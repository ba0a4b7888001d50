/*
 * Moves a number in steps between a minimum and a limit, for taps and for held buttons. The base
 * class does the sums and the repeating, and reaches the number through Current, Limit and Show of
 * its subclasses. A nonzero add means that a button is held.
 */
#include "ui/widgets/num_up_down.h"

#include <algorithm>

#include "core/lng.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "engine/draw/text.h"
#include "engine/widgets/input_field.h"
#include "ui/boxes/open_question.h"

namespace game {

REGISTER(NumStepper, "NumStepper")
REGISTER(NumUpDownUI, "NumUpDownUI")
REGISTER(NumUpDownInputUI, "NumUpDownInputUI")

// The lower bound holds when the bounds contradict each other.
static int Within(int64_t value, int low, int high) {
  return int(std::max<int64_t>(low, std::min<int64_t>(value, high)));
}

void NumStepper::Add(int times) {
  // Summed in 64 bits, so a step near the top of the int range cannot overflow before it is cut to
  // the bounds.
  Show(Within(Current() + int64_t(add) * times, min, Limit()));
}

Routine NumStepper::Repeat(Ptr<NumStepper> self) {
  self->Add(1);
  co_await Seconds(0.5f);
  // About five rounds add one step each, the next five two, and so on.
  for (float v = 0; self->add != 0 && !IsQuestionOpen(); v += 0.2f) {  // which asks about this number
    self->Add(int(v) + 1);
    co_await Seconds(0.1f);
  }
}

void NumStepper::Begin(int way) {
  // Ends a repeat that still runs, and must come before add is set because it resets it.
  OnUpDownUp();
  add = way;
  c = StartRoutine(Repeat(this));
}

void NumStepper::OnDownDown() {
  if (min < Current()) Begin(-step);
}
void NumStepper::OnUpDown() {
  if (Current() < Limit()) Begin(step);
}
void NumStepper::OnUpDownUp() {
  add = 0;
  StopRoutine(c);
}

void NumUpDownUI::Show(int number) {
  value = number;
  String shown = 显示文字();
  if (text && !(text->GetText() == shown)) text->SetText(shown);
}

void NumUpDownUI::Frame() {
  // Showing the number again in each frame applies a limit that SetMax has lowered.
  Show(value);
}

String NumUpDownUI::显示文字() {
  value = Within(value, min, max());
  if (!使用多语言替换文字) return Concat(前缀, value);
  return Replace(Lng::GetText(多语言替换文字), "$0",
                 String(Concat(" <color=#FBFF00FF>", value, "</color> ")));
}

void NumUpDownInputUI::Show(int number) {
  curValue = number;
  if (inputField) inputField->SetText(Concat(curValue));
}

void NumUpDownInputUI::Set理论上限(int limit) {
  _max = limit;
  Show(Within(curValue, min, limit));
}

void NumUpDownInputUI::InpitFieldEnd() {
  // Text that is no number counts as 0 and is then raised to the minimum.
  Show(Within(ParseInt(inputField->GetText()).value_or(0), min, 理论上限()));
}

}  // namespace game
