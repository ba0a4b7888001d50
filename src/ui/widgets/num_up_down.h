// Steppers for a count: minus, plus and the number. Holding a button repeats, faster and faster. The buttons'
// "down" and "up" are bound to OnDownDown or OnUpDown, and to OnUpDownUp.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace game {

class NumStepper : public Component {
  TYPE(NumStepper, Component)
  FIELD(min, int);
  FIELD_SET(step, 1, int);
  ACTION(OnDownDown);
  ACTION(OnUpDown);
  ACTION(OnUpDownUp);

 protected:
  virtual int Current() const = 0;
  virtual int Limit() const = 0;
  virtual void Show(int value) = 0;
  void Add(int times);  // this many steps, within the bounds

 private:
  static Routine Repeat(Ptr<NumStepper> self);
  void Begin(int step);
  int add = 0;
  RoutineHandle c;
};

// Up to 100.
class NumUpDownUI : public NumStepper {
  TYPE(NumUpDownUI, NumStepper)
  static constexpr int maxValue = 100;
  FIELD(前缀, String);
  FIELD(text, Ptr<Text>);
  FIELD_SET(_max, 100, int);
  FIELD(value, int);
  FIELD(使用多语言替换文字, bool);
  FIELD_SET(多语言替换文字, "$0", String);

  int max() const { return std::min(_max, maxValue); }
  void SetMax(int limit) { _max = limit; }
  String 显示文字();
  void Frame() override;

 protected:
  int Current() const override { return value; }
  int Limit() const override { return max(); }
  void Show(int number) override;
};

// Up to 2,147,483,646, and the player can type the number.
class NumUpDownInputUI : public NumStepper {
  TYPE(NumUpDownInputUI, NumStepper)
  static constexpr int kCap = 2147483646;
  FIELD(inputField, Ptr<InputField>);
  FIELD_SET(_max, 100, int);
  FIELD(curValue, int);

  int 理论上限() const { return std::min(_max, kCap); }
  void Set理论上限(int limit);
  ACTION(InpitFieldEnd);
  ACTION(InpitFieldChange) {}

 protected:
  int Current() const override { return curValue; }
  int Limit() const override { return 理论上限(); }
  void Show(int number) override;
};

}  // namespace game
