// A slot machine for diamonds, with what others have won. No feature opens it yet: whoever builds one fills
// historyInfos and drives the rollers.
#pragma once

#include "data/player/side_game.h"
#include "ui/lists/list_view.h"
#include "workshops/diamond_machine/rollers.h"

namespace game {

class DiamondMachine : public Component {
  TYPE(DiamondMachine, Component)
  FIELD(diamondMachineNumberRollSeed, Ptr<Node>);
  FIELD(trs_seedParent, Ptr<Node>);
  FIELD(text_消费提示, Ptr<Text>);
  FIELD(obj_消费提示, Ptr<Node>);
  FIELD(text_内容_INFO, Ptr<Text>);
  FIELD(listView, Ptr<ListView>);
  FIELD(defaultText_Info, Ptr<Text>);
  Ptr<DiamondMachineNumberRoll> diamondMachineNumberRoll;
  List<Ref<TD_CaiShenHistory>> historyInfos = List<Ref<TD_CaiShenHistory>>::NewEmpty();

  static void Show();
  void Started() override;
  void Frame() override;
  ACTION(Close);
};

class DiamondMachineListItem : public ListRow<TD_CaiShenHistory> {
  TYPE(DiamondMachineListItem, ListViewItem)
  FIELD(text_Info, Ptr<Text>);
  void Refresh() override { text_Info->SetText(GetShowText()); }
  String GetShowText() const;
};

}  // namespace game
