// Small boxes that sell one thing in packs: horns for the chat, stones for refining, balls for catching.
#pragma once

#include <functional>

#include "ui/lists/list_view.h"

namespace engine {
class Text;
}

namespace game {

class ImageGroupUI;
class SD_Artifact900FBPrice;
class SD_CsChatHornPrice;
class SD_MonBall;

// The rows pass their clicks to this box, which does the buying and then redraws its list and
// count.
class BuyHornBox : public Component {
  TYPE(BuyHornBox, Component)
  FIELD(商品列表, Ptr<ListView>);
  FIELD(提示, Ptr<Text>);

  static void Show(std::function<void()> onClosed);
  void SetData(std::function<void()> onClosed);
  void Refresh();
  void Started() override { Refresh(); }
  // Called by a row with its own pack; returns before the player has answered the question.
  void 购买(const Ref<SD_CsChatHornPrice>& pack);
  ACTION(Close);

 private:
  // May be empty; Close tests it before calling.
  std::function<void()> onClosed;
};

// Only shows a pack. Its link to the box must be set, since a click uses it unchecked.
class BuyHornListItem : public ListRow<SD_CsChatHornPrice> {
  TYPE(BuyHornListItem, ListViewItem)
  FIELD(buyHornBox, Ptr<BuyHornBox>);
  FIELD(数量, Ptr<Text>);
  FIELD(价格, Ptr<Text>);
  void Refresh() override;
  ACTION(Clicked) { buyHornBox->购买(data); }
};

class BuyRefineStoneBox : public Component {
  TYPE(BuyRefineStoneBox, Component)
  FIELD(商品列表, Ptr<ListView>);
  FIELD(提示, Ptr<Text>);

  static void Show(std::function<void()> onClosed);
  void SetData(std::function<void()> onClosed);
  void Refresh();
  void Started() override { Refresh(); }
  ACTION(Close);

 private:
  std::function<void()> onClosed;
};

// Pairs a pack with its position, because a row has to know which picture to show and the pack
// alone doesn't say.
class BuyRefineItem : public Object {
  TYPE(BuyRefineItem, Object)
  BuyRefineItem() = default;
  BuyRefineItem(int index, Ref<SD_Artifact900FBPrice> pack)
      : index(index), artifact900FBPrice(std::move(pack)) {}
  int index = 0;
  Ref<SD_Artifact900FBPrice> artifact900FBPrice;
};

// Unlike the horn row, this one asks and sends by itself, and needs the box only for the redraw.
class BuyRefineListItem : public ListRow<BuyRefineItem> {
  TYPE(BuyRefineListItem, ListViewItem)
  FIELD(buyRefineStoneBox, Ptr<BuyRefineStoneBox>);
  FIELD(图标, Ptr<ImageGroupUI>);
  FIELD(数量, Ptr<Text>);
  FIELD(价格, Ptr<Text>);
  void Refresh() override;
  ACTION(Clicked);
};

// The count follows the player's record by itself.
class BuyMonballForm : public Component {
  TYPE(BuyMonballForm, Component)
  FIELD(num, Ptr<Text>);
  FIELD(商品列表, Ptr<ListView>);

  static void Show(std::function<void()> callback_Closed);
  // Has to run before the form is of use: it fills the list and takes the first count.
  void Setting(std::function<void()> callback_Closed);
  void InitUI();
  void Frame() override;
  ACTION(Hide);

 private:
  std::function<void()> callback_Closed;
  // Starts at a value no real count has, so the first comparison in Frame would also lead to a
  // redraw.
  int monNumBackup = -1;
};

// Has no link to the form, which finds the new count by itself.
class BuyMonballListItem : public ListRow<SD_MonBall> {
  TYPE(BuyMonballListItem, ListViewItem)
  FIELD(TxtInfo, Ptr<Text>);
  FIELD(TxtPrice, Ptr<Text>);
  void Refresh() override;
  ACTION(Clicked);
};

}  // namespace game
