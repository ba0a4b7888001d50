// The days of the month card, and which gifts were taken.
#pragma once

#include "ui/lists/grid_page_view.h"

namespace engine {
class Button;
}

namespace game {

class MoonCardDayItemData : public Object {
  TYPE(MoonCardDayItemData, Object)
  MoonCardDayItemData() = default;
  MoonCardDayItemData(int day, bool got, bool future) : day(day), got(got), future(future) {}
  int day = 0;  // from 1
  bool got = false;
  bool future = false;  // its date has passed: nothing can be done about it
};

class MoonCardDayItemUI : public ListRow<MoonCardDayItemData> {
  TYPE(MoonCardDayItemUI, ListViewItem)
  FIELD(go空有, Ptr<Node>);
  FIELD(tDay, Ptr<Text>);
  FIELD(go已领取, Ptr<Node>);
  FIELD(sel, Ptr<Selectable>);
  void SetData(Object* value) override;
  void Refresh() override;
};

class MoonCardUI : public Component {
  TYPE(MoonCardUI, Component)
  static constexpr const char* UI_PATH = "UI/MoonCard/MoonCardUI";
  FIELD(list, Ptr<GridPageView>);
  FIELD(go操作, Ptr<Node>);
  FIELD(bt领取, Ptr<Button>);
  FIELD(text_剩余天数, Ptr<Text>);
  List<Ref<MoonCardDayItemData>> listDatas;

  static MoonCardUI* Show(bool isMenuView);  // true: shows the card as it is known, without asking
  void Started() override;
  void SendGetInfoGSHttp();
  void Refresh();
  ACTION(OnClose);
  ACTION(On领取);
  ACTION(On购买);

 private:
  void Load();
  void ShowCard();
  bool isMenuView = false;
};

}  // namespace game
