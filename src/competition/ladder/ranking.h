// Who stands where on the ladder.
#pragma once

#include "data/player/ladder.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

// Joins a player with his rank, which arrives as a map key beside his record.
class LadderTop : public Object {
  TYPE(LadderTop, Object)
  Ref<TD_LadderRank> ladderTop;
  // Counts from 1 for the plates; 0 until the answer is unpacked.
  int rank = 0;
};

class LadderInfomation : public Component {
  TYPE(LadderInfomation, Component)
  FIELD(pages, Ptr<ContentSwitcherUI>);
  static void Show();
  // `page` is an index for the switcher, not the `type` of a ranking.
  ACTION(ShowPage, int page) { pages->SetIdx(page); }
  ACTION(Btn_关闭);
};

// One of its rankings, asked for when it is first seen.
class LadderInfomationPage : public Component {
  TYPE(LadderInfomationPage, Component)
  enum { 本段位 = 1, 全部, 好友 };
  // Sent with the request to choose the ranking: 1 for the own tier, 2 for all, 3 for friends.
  FIELD_SET(type, 本段位, int);
  FIELD(listView, Ptr<ListView>);
  // Filled when the answer comes, then given to listView.
  List<Ref<LadderTop>> ladderTops;
  void Started() override;
};

class LadderInfomationPlayerListViewItem : public ListRow<LadderTop> {
  TYPE(LadderInfomationPlayerListViewItem, ListViewItem)
  FIELD(text_排名, Ptr<Text>);
  FIELD(image_头像, Ptr<RoleHeadUI>);
  FIELD(text_玩家等级, Ptr<Text>);
  FIELD(text_玩家名字, Ptr<Text>);
  FIELD(text_杯数, Ptr<Text>);
  FIELD(text_公会名字, Ptr<Text>);
  FIELD(text_攻击取胜, Ptr<Text>);
  FIELD(text_防守取胜, Ptr<Text>);
  FIELD(image_排名底板, Ptr<Image>);
  FIELD(sprite_排名底板, List<Ref<Sprite>>);  // of the first three
  void Refresh() override;
  ACTION(Clicked, Node* row);
};

}  // namespace game
