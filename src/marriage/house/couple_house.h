// The couple at home: the two, how close they are, and the pets that they may raise.
#pragma once

#include "data/player/couple.h"
#include "data/seeds/pet_hunt.h"
#include "engine/widgets/button.h"
#include "ui/lists/list_view.h"
#include "ui/pets/pet_figure.h"
#include "ui/players/role_head.h"

namespace game {

class CoupleHouseUI : public Component {
  TYPE(CoupleHouseUI, Component)
  FIELD(content, Ptr<Node>);
  FIELD(head1, Ptr<RoleHeadUI>);
  FIELD(head2, Ptr<RoleHeadUI>);
  FIELD(uName1, Ptr<Text>);
  FIELD(uName2, Ptr<Text>);
  FIELD(loginTime1, Ptr<Text>);
  FIELD(loginTime2, Ptr<Text>);
  FIELD(wTime, Ptr<Text>);
  FIELD(cLv, Ptr<Text>);
  FIELD(cExp, Ptr<Text>);
  FIELD(expMask, Ptr<Node>);
  FIELD(petList, Ptr<ListView>);
  Ref<TD_Couple> data;

  static CoupleHouseUI* Show();
  void Refresh();
  static String GetDateStr(int time);  // today, yesterday, or how many days ago
  ACTION(On宝宝点击, ListViewItem* row);
  ACTION(On离婚);
  ACTION(On婚礼);  // to book it, to await it, to see it
  ACTION(OnClose);
  void Started() override;

 private:
  void Divorce(int price);
};

class CoupleHousePetListItemUI : public ListRow<SD_CouplePet> {
  TYPE(CoupleHousePetListItemUI, ListViewItem)
  FIELD(sprite, Ptr<SpriteShowerUI>);
  FIELD(pages, Ptr<ContentSwitcherUI>);  // locked, to be adopted, the couple's own
  FIELD(cLv, Ptr<Text>);
  FIELD(btn, Ptr<Button>);
  void SetData(Object* value) override;
  void Refresh() override;
};

// A bar inside its parent: full when nothing more is needed.
void ShowShare(const Ptr<Node>& bar, int held, int needed);

}  // namespace game
