// Who is ahead in levels.
#pragma once

#include "data/player/side_game.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

// Started sends the request for the ranking, and the list stays unfilled until the reply has
// arrived.
class LevelRankUI : public Component {
  TYPE(LevelRankUI, Component)
  FIELD(listView, Ptr<ListView>);
  // Empty unless the ranking contains the player's own uId.
  FIELD(text_我的排行, Ptr<Text>);
  FIELD(text_Desc, Ptr<Text>);
  FIELD(obj_帮助, Ptr<Node>);
  static void Show();
  void Started() override;
  ACTION(Btn_关闭);
  ACTION(Btn_帮助);
  ACTION(Btn_关闭帮助);

 private:
  // Needs the reply to be stored in the role already.
  void ShowRanking();
};

// Draws one entry of the ranking, compared with the player's uId for highlight and menu.
class LevelRankListItem : public ListRow<TD_ActRushLvRanking> {
  TYPE(LevelRankListItem, ListViewItem)
  FIELD(text_排行, Ptr<Text>);
  FIELD(text_昵称, Ptr<Text>);
  FIELD(roleHeadUI_头像, Ptr<RoleHeadUI>);
  FIELD(text_时间, Ptr<Text>);
  FIELD(text_等级, Ptr<Text>);
  FIELD(color, Colour);  // of the player's own row
  FIELD(imageBG, Ptr<Image>);
  void Refresh() override;
  // The menu opens at this node, except on the player's own row.
  ACTION(Btn_头像点击, Node* head);
};

}  // namespace game
