// Convoys: the player's own ship carries money and food to another port, and others sail by that can be
// robbed.
#pragma once

#include "competition/escort/convoy.h"
#include "ui/lists/custom_area_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/players/role_head.h"

namespace game {

class Escort : public FullScreenUI {
  TYPE(Escort, FullScreenUI)
  FIELD(护送加速, Ptr<Node>);
  FIELD(押镖剩余时间, Ptr<Text>);
  FIELD(押镖剩余次数, Ptr<Text>);
  FIELD(劫镖加速, Ptr<Node>);
  FIELD(劫镖剩余时间, Ptr<Text>);
  FIELD(劫镖剩余次数, Ptr<Text>);
  FIELD(护送, Ptr<Node>);
  FIELD(护送列表, Ptr<CustomAreaView>);
  FIELD(mapRoot, Ptr<Node>);
  List<Ref<EscortInfo>> escortInfos = List<Ref<EscortInfo>>::NewEmpty();

  static void ShowAsync();
  void Started() override;
  void Frame() override;
  void Refresh();
  ACTION(Btn_关闭);
  ACTION(Button_护送加速_Clicked);
  ACTION(Button_劫镖加速_Clicked);
  ACTION(Button_护送_Clicked);

 private:
  void PlaceMap();
  void TakeConvoys(const BonArray& convoys);
  void ShowOwnConvoy();
  void ShowRobbery();
  void LandArrived();
};

// A ship on the strip.
class EscorterShower;
class EscortListItem : public ListRow<EscortInfo> {
  TYPE(EscortListItem, ListViewItem)
  FIELD(escorterShower, Ptr<EscorterShower>);
  FIELD(text_Name, Ptr<Text>);
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // 0 somebody else's, 1 the player's own
  void Refresh() override;
  void Frame() override;
  ACTION(Clicked);
};

// A ship's picture, as its only child.
class EscorterShower : public Component {
  TYPE(EscorterShower, Component)
  void SetEscorterId(int id);
};

// At the end of the player's journey.
class EscortRewardBox : public Component {
  TYPE(EscortRewardBox, Component)
  FIELD(信息, Ptr<Text>);
  FIELD(船, Ptr<EscorterShower>);
  std::function<void()> onClosed;
  static void Show(std::function<void()> onClosed);
  void Started() override;
  ACTION(Close);
  ACTION(Button_领取奖励_Clicked);
};

}  // namespace game
