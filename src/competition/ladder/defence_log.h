// Who has attacked the player, and the way to pay them back.
#pragma once

#include "data/player/ladder.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

class Ladder;

// Gives a list row its report together with its place in the sorted list.
class LadderFighterData : public Object {
  TYPE(LadderFighterData, Object)
  Ref<TD_LadderReport> ladderReport;
  // Counted from 0, the newest report first.
  int index = 0;
};

class LadderRevenge : public Component {
  TYPE(LadderRevenge, Component)
  FIELD(listView, Ptr<ListView>);
  FIELD(空, Ptr<Node>);  // nobody has come yet
  // Replaced by a new list at each refresh, not changed in place.
  List<Ref<LadderFighterData>> ladderFighterDatas;
  void 刷新复仇数据源();
};

class LadderListItem : public ListRow<LadderFighterData> {
  TYPE(LadderListItem, ListViewItem)
  FIELD(image_敌方照片, Ptr<RoleHeadUI>);
  FIELD(text_敌方名字, Ptr<Text>);
  FIELD(text_敌方杯数, Ptr<Text>);
  FIELD(image_我方照片, Ptr<RoleHeadUI>);
  FIELD(text_我方名字, Ptr<Text>);
  FIELD(text_我方杯数, Ptr<Text>);
  FIELD(text_获得杯数, Ptr<Text>);
  FIELD(text_状态, Ptr<Text>);
  FIELD(obj_Btn挑战, Ptr<Node>);
  FIELD(text_战况, Ptr<Text>);
  FIELD(text_时间, Ptr<Text>);
  FIELD(itemSeed, Ptr<Node>);  // a pet's face
  FIELD(petsTrs敌方, Ptr<Node>);
  FIELD(petsTrs我方, Ptr<Node>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // 0 held, 1 lost
  // Asker for the revenge fight, and rebuilt once that fight opens.
  FIELD(ladderRevenge, Ptr<LadderRevenge>);
  // Decides whether a revenge may start: it knows the shield, the attacks left and the cooldown.
  FIELD(parent, Ptr<Ladder>);
  FIELD(sprite_背景, Ref<Sprite>);

  void Refresh() override;
  void try挑战();
  ACTION(Clicked);
  ACTION(Btn_Replay);
  ACTION(Btn_头像, Node* head);

 private:
  void ShowPets(const Ptr<Node>& row, const String& species);
  // Reads the report's result and revenge state; needs `data` to be set.
  void ShowRevenge();
  void 复仇上行();
};

}  // namespace game
