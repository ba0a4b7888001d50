// How a stage ends: all found, won, lost, or just the way out.
#pragma once

#include <functional>

#include "core/game.h"

#include "engine/draw/text.h"
#include "engine/tree/node.h"

namespace game {

// One page is active at a time, and the callbacks belong to that showing alone.
class DailyBoxForm : public Component {
  TYPE(DailyBoxForm, Component)
  using Action = std::function<void()>;
  FIELD(trs完美通关, Ptr<Node>);
  FIELD(trs战斗胜利, Ptr<Node>);
  FIELD(trs战斗失败, Ptr<Node>);
  FIELD(trs副本出口, Ptr<Node>);
  FIELD(text_完美通关_Label, Ptr<Text>);
  FIELD(text_战斗胜利_Label, Ptr<Text>);
  FIELD(text_战斗失败_Label, Ptr<Text>);

  void Show完美通关(Action closed);
  void Show副本战斗胜利(Action closed);
  // reLive is run when a revival is in stock, buyRelive when it must be paid for; an empty one
  // leaves the form open.
  void ShowLost(Action closed, Action reLive, Action buyRelive);
  void ShowOutWay(Action closed) { Open(trs副本出口, std::move(closed)); }
  ACTION(Callback_Btn_确定);
  ACTION(Callback_Btn_复活);
  // Hides the form without running closed.
  ACTION(Close);

 private:
  void Open(const Ptr<Node>& page, Action closed);
  Action callback_closed, callBack_reLive, callBack_buyRelive;
};

}  // namespace game
