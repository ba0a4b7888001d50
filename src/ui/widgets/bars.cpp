/*
 * Keeps bars, sliders and tab badges in step with the numbers their owners hand in. Plain bars
 * turn a share into a width through SetWidth. The count slider and its two buttons meet in
 * ValueChanged, which settles on a whole number before it tells the listener. The experience bar
 * plays over time: SetValue splits the target into whole levels and a rest, Frame fills them one
 * after another, and Finish reports the end.
 */
#include "ui/widgets/bars.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/log.h"
#include "engine/tree/stage.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/toggle.h"

namespace game {

REGISTER(SliderSell, "SliderSell")
REGISTER(SliderExp, "SliderExp")
REGISTER(JinDuTiao, "JinDuTiao")
REGISTER(ExpUI, "ExpUI")
REGISTER(ScrollBarUI, "ScrollBarUI")
REGISTER(TabItem, "TabItem")

static void SetWidth(Node* node, float width) {
  if (node && node->Size().x != width) node->SetSize({width, node->Size().y});
}

// --- SliderSell ---

void SliderSell::Started() {
  slider->onChange.Add({this, &SliderSell::ValueChanged});
}

void SliderSell::SetData(int 最小值, int 最大值, std::function<void()> changed) {
  // The old listener goes first and the new one comes last, so the changes that the setup itself
  // raises reach neither.
  onValueChanged = nullptr;
  选中值 = minValue = 最小值;
  maxValue = 最大值;
  slider->minValue = float(最小值);
  slider->maxValue = float(最大值);
  slider->SetValue(float(选中值));
  textExCount->SetText(Concat(选中值));
  onValueChanged = std::move(changed);
}

void SliderSell::ValueChanged(float value) {
  if (showing) return;  // raised by the slider that follows below
  // The fraction is cut off, so 3.9 gives 3, and the slider is then moved back onto that whole
  // number.
  选中值 = int(value);
  textExCount->SetText(Concat(选中值));
  showing = true;
  slider->SetValue(float(选中值));
  showing = false;
  if (onValueChanged) onValueChanged();
}

void SliderSell::BtnLeft() {
  // std::clamp needs a low bound that is not above the high one. With 1 and 0 as bounds, the inner
  // max keeps the count at 1.
  ValueChanged(float(std::clamp(选中值 - 1, minValue, std::max(minValue, maxValue))));
}
void SliderSell::BtnRight() {
  ValueChanged(float(std::clamp(选中值 + 1, minValue, std::max(minValue, maxValue))));
}

// --- SliderExp ---

void SliderExp::Created() {
  for (auto& image : {slider, back, front}) {
    if (image) image->fillAmount = 0;
  }
}

void SliderExp::SetInitValue(float value) {
  slider->fillAmount = value;
}

void SliderExp::SetFutureValue(float value, std::function<void()> done) {
  futureValue = value;
  onComplete = std::move(done);
  if (value < slider->fillAmount) return LogError("经验值低于当前经验");
  // A target of 2.3 fills back completely and front to 0.3; a target of 0.7 shows in back alone.
  back->fillAmount = std::min(value, 1.f);
  if (value > 1) front->fillAmount = value - std::floor(value);
}

void SliderExp::SetValue(float value) {
  _int = int(value);
  _dec = value - float(_int);
  isNew = true;
  val = slider->fillAmount;
  // Frame derives the fill from time * speedA, so time starts where the present fill would have
  // been reached. A bar at 0.5 goes on from there instead of jumping to empty.
  time = speedA > 0 ? val / speedA : 0;
}

void SliderExp::Finish() {
  // Cleared before the listener runs, so a listener that calls SetValue starts a new play which
  // stays running.
  isNew = false;
  if (auto done = onComplete) done();
}

void SliderExp::Frame() {
  if (!isNew) return;
  time += Clock::Delta();
  if (_int >= 1) {
    val = std::min(time * speedA, 1.f);
    slider->fillAmount = val;
    if (val < 1) return;
    // A full level empties the bar and starts the next one from zero: 2.3 fills twice, then goes
    // on to 0.3.
    val = time = 0;
    --_int;
  } else if (_int == 0) {
    back->fillAmount = front->fillAmount = 0;
    if (val >= _dec) return Finish();
    // The speed scales with the rest, so after a full level this part takes about 1 / speedB
    // seconds, 2.5 at 0.4, whatever its length.
    val = _dec * time * speedB;
    slider->fillAmount = val;
  }
}

void SliderExp::Stop() {
  if (!isNew) return;
  back->fillAmount = front->fillAmount = 0;
  slider->fillAmount = _dec;
  Finish();
}

// --- bars ---

void JinDuTiao::SetCurValue(float value) {
  if (!fullRect) fullRect = Owner().FindDeep("FullRect");
  value = Clamp(value, 0, 1);
  // The least width wins: with a full width of 200 and a least width of 20, a value of 0.05 gives
  // 20 and not 10.
  SetWidth(rectBar.Get(), std::max(value * (fullRect ? fullRect->Size().x : 0), width进度条最小宽度));
  if (!textValue) return;
  textValue->Owner().SetActive(true);
  int shown = int(std::max(value * float(valueMax), float(valueMin)));
  textValue->SetText(Concat(shown, "/", valueMax));
}

void JinDuTiao::SettingVlaueClamp(int least, int most) {
  valueMin = least;
  valueMax = most;
}

void JinDuTiao::满值并隐藏文字() {
  SetCurValue(1);
  // Must follow SetCurValue, which switches the text on again.
  if (textValue) textValue->Owner().SetActive(false);
}

void ExpUI::SetExp(int exp, int max) {
  if (tExp) tExp->SetText(Concat(exp, "/", max));
  float part = max == 0 ? 0 : Clamp(float(exp) / float(max), 0, 1);
  if (Node* full = rtMask->Parent()) SetWidth(rtMask.Get(), part * full->Size().x);
}

void ScrollBarUI::SetValue(float part) {
  value = Clamp(part, 0, 1);
}

void ScrollBarUI::Frame() {
  // The share applies to the room above the least width: 20 in an area of 120 gives 70 at one
  // half. Doing it in each frame follows a resized area.
  SetWidth(bar.Get(), float(widthMin) + value * (area->Size().x - float(widthMin)));
}

// --- TabItem ---

void TabItem::Started() {
  auto* toggle = Get<Toggle>();
  if (!toggle) return;
  // Applied once by hand, as the listener added below hears later changes and not the state at the
  // start.
  SetOn(toggle->IsOn());
  toggle->onChange.Add({this, &TabItem::SetOn});
}

void TabItem::SetOn(bool isOn) {
  auto* toggle = Get<Toggle>();
  if (toggle && toggle->target) toggle->target->colour.a = isOn ? 0 : 1;  // hidden, and still touchable
}

void TabItem::ShowNew(int number) {
  if (新) 新->SetActive(true);
  if (新数量) 新数量->SetText(Concat(number));
}
void TabItem::HideNew() {
  if (新) 新->SetActive(false);
}
void TabItem::SetNew(int number) {
  number < 1 ? HideNew() : ShowNew(number);
}

}  // namespace game
