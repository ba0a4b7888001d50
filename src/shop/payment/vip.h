// What each VIP level brings, a page for each, and its reward, to be taken once.
#pragma once

#include "ui/lists/grid_page_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class VipPrivilegeDescItemUI : public ListViewItem {
  TYPE(VipPrivilegeDescItemUI, ListViewItem)
  FIELD(tLv, Ptr<Text>);
  FIELD(t描述, Ptr<Text>);
  FIELD(cs已领取, Ptr<ContentSwitcherUI>);  // the button, or "taken"
  FIELD(t奖励, Ptr<Text>);
  int Level() const { return data ? data->value : 0; }
  Object* Data() const override { return data.Get(); }
  void SetData(Object* value) override;
  void Refresh();

 private:
  Ref<Boxed<int>> data;
};

class VipPrivilegeDescUI : public Component {
  TYPE(VipPrivilegeDescUI, Component)
  FIELD(list, Ptr<GridPageView>);
  int iniLv = 1;  // shown first

  static void Show(int level);
  void Started() override { Refresh(); }
  void Refresh();
  ACTION(OnClose);
  ACTION(On领取Vip奖励, VipPrivilegeDescItemUI* page);
  static Routine ShowReward(std::vector<std::function<void()>> notices);  // goes on when the panel is closed
};

}  // namespace game
