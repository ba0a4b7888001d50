// What a sweep has brought: its runs, one after the other.
#pragma once

#include <functional>

#include "data/player/dungeon.h"
#include "engine/draw/text.h"
#include "engine/tween/tween.h"
#include "engine/widgets/scroll_view.h"

namespace game {

class Buzhen_DunSweepResultUI : public Component {
  TYPE(Buzhen_DunSweepResultUI, Component)
  using Records = List<Ref<TD_DunFightRecord>>;
  FIELD(sweepResult, Ptr<ScrollView>);
  FIELD(sweepResultItem, Ptr<Node>);
  FIELD(扫荡阻挡块, Ptr<Node>);
  FIELD(扫荡中提示, Ptr<Text>);

  static Buzhen_DunSweepResultUI* Show(std::function<void()> onComplete, const Records& records);
  ACTION(Btn_关闭);
  void Started() override;

 private:
  static Routine AddResult(Ptr<Buzhen_DunSweepResultUI> self);
  void AddRun(int index);
  std::function<void()> onComplete;  // once it is closed
  Records records;
  float height = 0;  // of the runs shown
  TweenHandle scroll;
};

class Buzhen_DunSweepResultItemUI : public Component {
  TYPE(Buzhen_DunSweepResultItemUI, Component)
  FIELD(title, Ptr<Text>);
  FIELD(info, Ptr<Text>);  // what raised the experience
  FIELD(itemSeed, Ptr<Node>);
  FIELD(itemParent, Ptr<Node>);
  FIELD(经验, Ptr<Text>);
  FIELD(金币, Ptr<Text>);
  FIELD(魔晶, Ptr<Text>);
  FIELD(粮食, Ptr<Text>);
  FIELD(content, Ptr<Node>);
  void SetData(int idx, const TD_DunFightRecord& record);  // idx counts from 1
};

// The same as plain text, in a row that grows with it.
class DunSweepResultItemUI : public Component {
  TYPE(DunSweepResultItemUI, Component)
  FIELD(result, Ptr<Text>);
  void SetData(int idx, const TD_DunFightRecord& record);
};

}  // namespace game
