// The daily lottery: nine cards face down. The player turns one, and the others show what they might have
// been.
#pragma once

#include <vector>

#include "core/state_machine.h"
#include "data/seeds/server_config.h"
#include "engine/object/collections.h"
#include "engine/widgets/selectable.h"
#include "ui/boxes/tooltip.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class FlopItem : public Component {
  TYPE(FlopItem, Component)
  FIELD(normalRoot, Ptr<Node>);  // the back
  FIELD(openRoot, Ptr<Node>);    // the face
  FIELD(type, Ptr<ImageGroupUI>);
  FIELD(num, Ptr<Text>);
  FIELD(toolPos, Ptr<Node>);
  const Ref<SD_DayLottery>& Data() const { return data; }
  void SetData(const Ref<SD_DayLottery>& prize);  // none turns it face down

 private:
  Ref<SD_DayLottery> data;
};

class FlopUI : public Component {
  TYPE(FlopUI, Component)
  enum class State { 等待摸奖, 全部显示, 显示结果, None };
  FIELD(list, Ptr<Node>);
  FIELD(itemSeed, Ptr<Node>);
  FIELD(leftTimesText, Ptr<Text>);
  FIELD(block, Ptr<Node>);
  FIELD(再, Ptr<Selectable>);  // answers once the cards lie open

  std::vector<Ptr<FlopItem>> items;
  Ptr<FlopItem> openItem;
  SimpleStateMachine<State> sm;
  bool isAuto = false;                       // all cards that are left are turned, one after the other
  std::vector<Ref<SD_DayLottery>> lotterys;  // what these will show

  static void Show();
  int LeftTimes() const { return leftTimes; }
  void SetLeftTimes(int times);
  bool Check() const;  // whether a draw is left; if not, tells the player
  void Started() override;
  void Destroyed() override;
  ACTION(OnItemClick, Node* card);
  ACTION(On再来一次);
  ACTION(On自动);
  ACTION(OnClose);

 private:
  void 等待摸奖_Enter();
  void 显示结果_Enter();
  void 全部显示_Enter();
  void CountLeft();
  void ShowTip();
  void ChangeLater(float seconds, State state);
  void Draw(int times, void (FlopUI::*drawn)());
  void ShowDrawn();
  void BeginAuto();

  int leftTimes = 0;
  Ptr<Tooltip> last;
};

}  // namespace game
