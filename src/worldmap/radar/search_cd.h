// How long the radar rests, and how to wake it.
#pragma once

#include <functional>

#include "core/game.h"

#include "engine/draw/text.h"
#include "engine/widgets/toggle.h"

namespace game {

class SearchCDTime : public Component {
  TYPE(SearchCDTime, Component)
  FIELD(Txt_CDTime, Ptr<Text>);
  FIELD(But_ClearCD, Ptr<Node>);
  FIELD(免费清除冷却时间, Ptr<Node>);
  static int 免费冷却时间();
  static int GetLeftCDSecond();
  static bool CanSearch();  // it may, or the player can wake it
  ACTION(询问清除CD);
  enum Way { Free, Diamonds, Coupon };
  static void 清除CD(int type);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  void Frame() override;
};

// Diamonds or a coupon.
class MapUI_MessageBox : public Component {
  TYPE(MapUI_MessageBox, Component)
  static constexpr const char* UIPATH = "UI/MapUI/MapUI_MessageBox";
  using Action = std::function<void()>;
  FIELD(toggle_钻石, Ptr<Toggle>);
  FIELD(toggle_冷却券, Ptr<Toggle>);
  FIELD(title, Ptr<Text>);
  FIELD(text钻石, Ptr<Text>);
  FIELD(text冷却券, Ptr<Text>);
  Action 钻石清除冷却时间, 冷却券清除冷却时间;
  static Node* Show(Action 钻石清除冷却时间, int 钻石花费, Action 冷却券清除冷却时间);
  void SetData(Action 钻石清除冷却时间, int 钻石花费, Action 冷却券清除冷却时间);
  ACTION(Btn_OK);
  ACTION(Btn_关闭);
};

}  // namespace game
