// Booking the wedding: how large, on which day, at what hour. The hall's bookings come from the server. An
// engaged couple may also part here.
#pragma once

#include "data/player/couple.h"
#include "engine/draw/text.h"
#include "engine/template/template.h"

namespace game {

class HallChoice;

class ReservationUI : public Component {
  TYPE(ReservationUI, Component)
  FIELD(date, Ptr<Text>);
  FIELD(time, Ptr<Text>);
  FIELD(desc, Ptr<Text>);
  FIELD(prices, List<Ptr<Text>>);  // small, medium, large
  FIELD(selectDateUI, Ref<Template>);
  FIELD(selectTimeUI, Ref<Template>);
  int wSize = 0;
  int selectedTime = 0;  // Unix time of the hour; 0 for none
  Ref<TD_WeddingTimes> wts;

  static void Show();
  ACTION(On小型婚礼选择, bool on) { Choose(on, 0); }
  ACTION(On中型婚礼选择, bool on) { Choose(on, 1); }
  ACTION(On大型婚礼选择, bool on) { Choose(on, 2); }
  void SetWeddingSize(int size);
  void RefreshDateTime(const Ref<TD_WeddingTimes>& bookings);
  ACTION(On选择日期Click) { Open(selectDateUI); }
  ACTION(On选择时间Click) { Open(selectedTime == 0 ? selectDateUI : selectTimeUI); }
  ACTION(On确定Click);
  ACTION(On分手Click);
  ACTION(OnClose);
  void Started() override;

 private:
  void Choose(bool on, int size) {
    if (on) SetWeddingSize(size);
  }
  void Open(const Ref<Template>& choice);
  void Reserve();
  void BreakUp();
};

}  // namespace game
