// A habitat of the highest level can still hold more gold, for expansion stones.
#pragma once

#include "village/forms/habitat_options.h"

namespace game {

class HabitatNewExtForm : public Component {
  TYPE(HabitatNewExtForm, Component)
  FIELD(mainForm, Ptr<HabitatOptionForm>);
  FIELD(rect建筑, Ptr<Node>);
  FIELD(钻石花费, Ptr<Text>);
  FIELD(金币容量, Ptr<Text>);
  FIELD(扩容花费, Ptr<Text>);
  FIELD(普通扩容有几率增加, Ptr<Text>);
  FIELD(精工扩容有几率增加, Ptr<Text>);
  void Show();
  ACTION(Hide);
  ACTION(Callback_Btn_普通扩容) { Do扩容(false); }
  ACTION(Callback_Btn_精品扩容) { Do扩容(true); }

 private:
  void RefreshView();
  void Do扩容(bool withDiamonds);
};

}  // namespace game
