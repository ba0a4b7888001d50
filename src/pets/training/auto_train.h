// Training that goes on by itself: it rolls in the page's mode, keeps what helps the chosen attributes, drops
// the rest, and rests a moment between rolls.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Button;
class Text;
class Toggle;
}  // namespace engine

namespace game {

class PetInfoPage_Train;

// Asks what to aim at. The page remembers the answers.
class AutoTrainSettingBox : public Component {
  TYPE(AutoTrainSettingBox, Component)
  FIELD(勾选_武力, Ptr<Toggle>);
  FIELD(勾选_绝技, Ptr<Toggle>);
  FIELD(勾选_法术, Ptr<Toggle>);
  FIELD(勾选_自动保存, Ptr<Toggle>);
  FIELD(提示, Ptr<Text>);
  FIELD(警告, Ptr<Node>);  // several aims take much longer

  static void Show(PetInfoPage_Train* page);
  void SetData(PetInfoPage_Train* page);
  ACTION(Refesh);
  ACTION(Button_确定_Clicked);
  ACTION(Close);

 private:
  int Aims() const;
  Ptr<PetInfoPage_Train> petInfoPage_Train;
};

// The loop, on a panel that keeps the player's fingers off everything but the stop button.
class AutoTrain : public Component {
  TYPE(AutoTrain, Component)
  enum class State { None, 等待培养, 正在培养, 休整 };
  FIELD(停止, Ptr<Button>);
  int 培养次数 = 0;
  State state = State::None;

  static AutoTrain* Show(PetInfoPage_Train* page);
  void SetData(PetInfoPage_Train* page);
  ACTION(Button_停止_Clicked);
  bool 目标达成() const;      // the offer helps
  bool 目标全部满级() const;  // nothing is left to gain
  void Close();
  void Frame() override;
  void FixedStep() override;

 private:
  void Train();
  void 休整();  // a roll has been answered
  void GoOn(bool isDone);
  Ptr<PetInfoPage_Train> petInfoPage_Train;
  int frameCount休整 = 0;
};

}  // namespace game
