/*
 * Fills a grid with the days or the hours for a wedding and hands back the one tapped. Each panel
 * fetches the hall's bookings first and builds its cells only when they have come. A tap changes
 * selectedTime and closes the panel, and the opener's callback then reads selectedTime and wts.
 * The hours need a day, so selectedTime must be set before ReservationTimeUI starts.
 */
#include "marriage/wedding/hall_choice.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/time_util.h"
#include "data/rules/couples.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(ReservationDateTimeItemData, "ReservationDateTimeItemData")
REGISTER(HallChoice, "HallChoice")
REGISTER(ReservationDateUI, "ReservationDateUI")
REGISTER(ReservationTimeUI, "ReservationTimeUI")
REGISTER(HallItem, "HallItem")
REGISTER(ReservationDateItemUI, "ReservationDateItemUI")
REGISTER(ReservationTimeItemUI, "ReservationTimeItemUI")

// --- both panels ---

void HallChoice::Fetch(std::function<void()> show) {
  if (!MainData::role) return;
  Ask(this, New<UL_user_couple_getWeddingTimes>(), [this, show](GameCmdContext& ctx) {
    BonDocument bookings = ctx.response["weddingTimes"].AsBonDocument();
    // Without bookings no cells are built and wts stays null, which tells the opener that nothing
    // was loaded.
    if (bookings.IsNone()) return;
    wts = New<TD_WeddingTimes>();
    wts->FromBon(bookings);
    show();
  });
}

// Cell i stands for first + i * step, so with a step of kHour cell 2 is two hours after the first.
// The busy mark reads wts, which Fetch has filled by then.
void HallChoice::Show(int cells, int first, int step, const std::function<bool(int)>& isSelected,
                      bool showsBusy) {
  auto all = List<Ref<ReservationDateTimeItemData>>::NewEmpty();
  for (int i = 0; i < cells; ++i) {
    int at = first + i * step;
    all.Add(New<ReservationDateTimeItemData>(i, at, isSelected(at), showsBusy && wts->IsBusy(at)));
  }
  grid->SetDataSource(all);
}

void HallChoice::OnClose() {
  // Runs before the removal, because the callback still reads this panel. It also runs when the
  // player closes without choosing.
  if (callback) callback();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

// --- days ---

void ReservationDateUI::Started() {
  constexpr int kDays = 7;
  Fetch([this] {
    int chosen = MainData::StartOfDateInt(selectedTime);
    Show(kDays, wts->sTime, kDay, [chosen](int at) { return MainData::StartOfDateInt(at) == chosen; }, false);
  });
}

void ReservationDateUI::On选择日期(ListViewItem* cell) {
  auto* day = As<ReservationDateTimeItemData>(cell->Data());
  if (!day) return;
  int hour = selectedTime != 0 ? TimeUtil::ToLocal(selectedTime).hour : CoupleRules::kFirstWedding;
  selectedTime = MainData::StartOfDateInt(day->dateTime) + hour * kHour;
  // If the clocks went forward that night, midnight plus 15 hours reads 16:00; 15 - 16 takes one
  // hour off and gives 15:00 again.
  selectedTime += (hour - TimeUtil::ToLocal(selectedTime).hour) * kHour;  // on a day when the clocks change
  OnClose();
}

void ReservationDateItemUI::Write() {
  date->SetText(TimeUtil::GetDateText_MM月DD日(data->dateTime));
}

// --- hours ---

void ReservationTimeUI::Started() {
  // Both ends count: hours from 10 to 20 would make 11 cells.
  constexpr int kHours = CoupleRules::kLastWedding - CoupleRules::kFirstWedding + 1;
  if (selectedTime == 0) return;
  Fetch([this] {
    int first = MainData::StartOfDateInt(selectedTime) + CoupleRules::kFirstWedding * kHour;
    Show(kHours, first, kHour, [this](int at) { return at == selectedTime; }, true);
  });
}

void ReservationTimeUI::On选择时间(ListViewItem* cell) {
  auto* hour = As<ReservationDateTimeItemData>(cell->Data());
  if (!hour) return;
  selectedTime = hour->dateTime;
  OnClose();
}

void ReservationTimeItemUI::Write() {
  time->SetText(data->busy ? Lng::GetText("Marry.满2") : TimeUtil::GetDateText_HHMM(data->dateTime));
}

// --- a cell ---

void HallItem::Refresh() {
  bgs->SetIdx(data->selected ? 2 : data->idx % 2);
  Write();
}

}  // namespace game
