// An older form of the bag, with the crystals and expansion stones above it. Nothing opens it by itself.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

namespace game {

// Shows what things would bring; it sells nothing.
class PropSellForm : public Component {
  TYPE(PropSellForm, Component)
  FIELD(slider, Ptr<Slider>);
  FIELD(txtCurCount, Ptr<Text>);
  FIELD(txtTotalPrice, Ptr<Text>);
  int sid = 0;
  int count = 0;

  void Setting(int pid, int count);
  ACTION(Refresh价格);
  ACTION(Close);
  ACTION(Less);
  ACTION(More);
  void Frame() override;
};

class BagForm : public Component {
  TYPE(BagForm, Component)
  static constexpr const char* uiPath = "UI/BagUI/Bag";
  static inline Ptr<BagForm> instance;
  FIELD(trsLayout, Ptr<Node>);
  FIELD(txt魔晶, Ptr<Text>);
  FIELD(txt扩容石, Ptr<Text>);
  FIELD(trsSellForm, Ptr<PropSellForm>);

  static void Show();
  static void ShowSellForm(int pid, int count);
  void Setting();
  ACTION(Close);
  void Started() override { instance = this; }

 private:
  void AddCell(int sid, int count);
  void FitWindow();
};

class BagListItem : public Component {
  TYPE(BagListItem, Component)
  FIELD(icon, Ptr<Image>);
  FIELD(txtCount, Ptr<Text>);
  FIELD(trsLock, Ptr<Node>);
  int sid = 0;  // 0 for a free cell, -1 for the one that is sold
  int count = 0;
  void Setting(int sid, int count);
  ACTION(Clicked);
};

}  // namespace game
