// Sliders and bars that show counts, progress and experience.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Graphic;
class Image;
class Slider;
class Text;
class Toggle;
}  // namespace engine

namespace game {

// A count to choose, with buttons at both ends.
class SliderSell : public Component {
  TYPE(SliderSell, Component)
  FIELD(textExCount, Ptr<Text>);
  FIELD(slider, Ptr<Slider>);
  int 选中值 = 0, minValue = 0, maxValue = 0;
  std::function<void()> onValueChanged;

  void SetData(int 最小值, int 最大值, std::function<void()> onValueChanged);
  void ValueChanged(float value);
  ACTION(BtnLeft);
  ACTION(BtnRight);
  void Started() override;

 private:
  bool showing = false;
};

// An experience bar that fills up across levels. Values are in levels: 2.3 is two levels up and 0.3 of the
// next.
class SliderExp : public Component {
  TYPE(SliderExp, Component)
  FIELD(slider, Ptr<Image>);
  FIELD(back, Ptr<Image>);   // previews the gain in this level
  FIELD(front, Ptr<Image>);  // and in the last one
  FIELD_SET(speedA, 1, float);
  FIELD_SET(speedB, 0.4f, float);

  void SetInitValue(float value);
  void SetFutureValue(float value, std::function<void()> onComplete);
  void PlayFutureValue() { SetValue(futureValue); }
  void SetValue(float value);
  void Stop();

  void Created() override;
  void Frame() override;

 private:
  void Finish();
  std::function<void()> onComplete;
  int _int = 0;
  float _dec = 0, val = 0, futureValue = 0, time = 0;
  bool isNew = false;
};

// Progress with a least width, and the numbers behind it.
class JinDuTiao : public Component {
  TYPE(JinDuTiao, Component)
  FIELD(width进度条最小宽度, float);
  FIELD(rectBar, Ptr<Node>);
  FIELD(fullRect, Ptr<Node>);
  FIELD(textValue, Ptr<Text>);
  int valueMax = 0, valueMin = 0;

  void SetCurValue(float value);
  void SettingVlaueClamp(int valueMin, int valueMax);
  void 满值并隐藏文字();
};

class ExpUI : public Component {
  TYPE(ExpUI, Component)
  FIELD(rtMask, Ptr<Node>);
  FIELD(tExp, Ptr<Text>);
  void SetExp(int exp, int max);
};

class ScrollBarUI : public Component {
  TYPE(ScrollBarUI, Component)
  FIELD(area, Ptr<Node>);
  FIELD(bar, Ptr<Node>);
  FIELD_SET(widthMin, 20, int);
  FIELD_SET(value, 1, float);
  float Value() const { return value; }
  void SetValue(float value);
  void Frame() override;
};

// A tab whose plain look hides while it is on, with a badge for new things.
class TabItem : public Component {
  TYPE(TabItem, Component)
  FIELD(新, Ptr<Node>);
  FIELD(新数量, Ptr<Text>);
  ACTION(SetOn, bool isOn);
  void ShowNew(int number);
  void HideNew();
  void SetNew(int number);
  void Started() override;
};

}  // namespace game
