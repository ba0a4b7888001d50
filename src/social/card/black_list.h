// Whom the player has muted.
#pragma once

#include <functional>

#include "engine/draw/text.h"
#include "social/card/user_card.h"
#include "ui/lists/list_view.h"

namespace game {

class BlackListForm : public Component {
  TYPE(BlackListForm, Component)
  FIELD(text说明, Ptr<Text>);
  FIELD(listview, Ptr<ListView>);
  List<Ref<UserCardChatBalckData>> list;  // as it was when the form opened, without those unmuted since
  static void Show(std::function<void()> closed);
  void Setting(std::function<void()> closed);
  ACTION(Close);
  void Frame() override;

 private:
  std::function<void()> Callback_Closed;
};

class BlackListItem : public ListRow<UserCardChatBalckData> {
  TYPE(BlackListItem, ListViewItem)
  FIELD(blackListForm, Ptr<BlackListForm>);
  FIELD(textName, Ptr<Text>);
  void Refresh() override;
  ACTION(Callback_Btn_取消);
};

}  // namespace game
