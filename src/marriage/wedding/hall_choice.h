// The days and the hours at which the wedding hall can be had: one panel for each.
#pragma once

#include <functional>

#include "data/player/couple.h"
#include "ui/lists/grid_page_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// A cell.
class ReservationDateTimeItemData : public Object {
  TYPE(ReservationDateTimeItemData, Object)
  int idx = 0;
  int dateTime = 0;  // Unix time of the day or the hour
  bool selected = false, busy = false;
  ReservationDateTimeItemData() = default;
  ReservationDateTimeItemData(int idx, int dateTime, bool selected, bool busy)
      : idx(idx), dateTime(dateTime), selected(selected), busy(busy) {}
};

class HallChoice : public Component {
  TYPE(HallChoice, Component)
  FIELD(grid, Ptr<GridPageView>);
  int selectedTime = 0;
  std::function<void()> callback;  // when it closes
  Ref<TD_WeddingTimes> wts;        // what the server said
  ACTION(OnClose);

 protected:
  void Fetch(std::function<void()> show);
  void Show(int cells, int first, int step, const std::function<bool(int)>& isSelected, bool showsBusy);
};

class ReservationDateUI : public HallChoice {
  TYPE(ReservationDateUI, HallChoice)
  ACTION(On选择日期, ListViewItem* cell);
  void Started() override;
};

class ReservationTimeUI : public HallChoice {
  TYPE(ReservationTimeUI, HallChoice)
  ACTION(On选择时间, ListViewItem* cell);
  void Started() override;
};

class HallItem : public ListRow<ReservationDateTimeItemData> {
  TYPE(HallItem, ListViewItem)
  FIELD(bgs, Ptr<ContentSwitcherUI>);  // two alternating grounds, and the one of the choice
  void Refresh() override;

 protected:
  virtual void Write() {}
};

class ReservationDateItemUI : public HallItem {
  TYPE(ReservationDateItemUI, HallItem)
  FIELD(date, Ptr<Text>);

 protected:
  void Write() override;
};

class ReservationTimeItemUI : public HallItem {
  TYPE(ReservationTimeItemUI, HallItem)
  FIELD(time, Ptr<Text>);

 protected:
  void Write() override;
};

}  // namespace game
