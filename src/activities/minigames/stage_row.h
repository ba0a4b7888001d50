// A stage of a mini-game on its main page: passed, the one to play, or locked.
#pragma once

#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "ui/lists/list_view.h"

namespace game {

class MiniGamePointsData : public Object {
  TYPE(MiniGamePointsData, Object)
  enum class State { 已打过, 正在打, 未解锁 };
  int level = 0;  // from 1
  State state = State::未解锁;
  int time = 0, step = 0;
};

// The rows pop up one after the other whenever the page appears.
class MiniGamePointsListItem : public ListRow<MiniGamePointsData> {
  TYPE(MiniGamePointsListItem, ListViewItem)
  FIELD(text_关卡, Ptr<Text>);
  FIELD(text_步数, Ptr<Text>);
  FIELD(text_使用时间, Ptr<Text>);
  FIELD(obj_锁, Ptr<Node>);
  FIELD(btn_按钮, Ptr<Button>);
  FIELD(obj_已过关, Ptr<Node>);
  FIELD(obj_正在通关, Ptr<Node>);  // behind all that are not passed
  void Refresh() override;
  void Enabled() override { playAnim = bool(data); }
  void LateFrame() override;
  ACTION(Btn_Click);

 protected:
  virtual void ShowCurrent(bool isCurrent) = 0;  // what waits at the stage to play
  virtual void Play() = 0;

 private:
  bool playAnim = false;
  TweenHandle chain;
};

}  // namespace game
