// A player's card: who it is, what can be done, and a board for messages.
#pragma once

#include <tuple>

#include "engine/draw/text.h"
#include "social/card/message_board.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/players/role_head.h"

namespace game {

// One line of the card, or one button: a component on a template of its own, or fixed in the panel. It reads
// the card that is shown.
class CardBar : public Component {
  TYPE(CardBar, Component)
  virtual void Refresh() {}
  void Started() override { Refresh(); }
};

// The head, or two of them for partners. On the player's own card it follows a new name and sex.
class RoleIconInCard : public Component {
  TYPE(RoleIconInCard, Component)
  FIELD(trsSingleIcon, Ptr<Node>);
  FIELD(trsDoubleIcon, Ptr<Node>);
  FIELD(single_RoleHeadUI, Ptr<RoleHeadUI>);
  FIELD(single_SexUI, Ptr<SexUI>);
  FIELD(double_Mine_RoleHeadUI, Ptr<RoleHeadUI>);
  FIELD(double_Mine_SexUI, Ptr<SexUI>);
  FIELD(double_Her_RoleHeadUI, Ptr<RoleHeadUI>);
  FIELD(double_Her_SexUI, Ptr<SexUI>);
  FIELD(textRoleName, Ptr<Text>);
  static inline Ptr<RoleIconInCard> instance;
  void Refresh();
  ACTION(Callback_Btn_换头像);
  ACTION(Callback_Btn_伴侣头像);
  void Created() override;
  void LateFrame() override;
};

class Page_UserCard_LeftView : public Component {
  TYPE(Page_UserCard_LeftView, Component)
  FIELD(listLeftBar, Ptr<ListViewNotFixed>);
  FIELD(roleIconInCard, Ptr<RoleIconInCard>);
  static Page_UserCard_LeftView* GetInstance();  // of the open card, or none
  void refreshTableView();
  static List<String> BarNames();
  static bool Is可以求婚();
  static bool Is有对像();
};

// Shows the bar that its data names.
class Page_UserCard_LeftViewItem : public ListViewItem {
  TYPE(Page_UserCard_LeftViewItem, ListViewItem)
  Object* Data() const override { return data.Get(); }
  void SetData(Object* value) override;

 private:
  Ref<Boxed<String>> data;
};

class UserCardUI : public Component {
  TYPE(UserCardUI, Component)
  static constexpr const char* _Name = "SubScreen_UserCardNew";
  FIELD(leftView, Ptr<Page_UserCard_LeftView>);
  FIELD(rightView, Ptr<Page_UserCard_RightView>);
  static inline Ptr<UserCardUI> instance;
  static void Show(int serverId, int userId);
  void Setting(int serverId, int userId);
  void RefreshViews();
  ACTION(Btn_关闭);
  void Created() override;
  void Started() override;
  void Frame() override;

 private:
  using State = std::tuple<int, int, int, String, String, bool>;
  State Current() const;  // of the player, and of what ties him to the card's owner
  int uid = 0, sid = 0;   // 0: the player's own card
  State drawn;
};

// Puts a copy of a bar's template into a row, which takes the bar's height.
Node* PlaceBar(ListViewItem& row, std::string_view path);

}  // namespace game
