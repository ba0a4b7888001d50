/*
 * Lets the player choose the size and the time of the wedding, then book it or break off the
 * engagement. Open hands selectedTime to a HallChoice panel, whose callback brings back the time
 * together with the bookings fetched there. On确定Click checks the time, the price and the bookings
 * before it asks for confirmation, and only Reserve sends the booking.
 */
#include "marriage/wedding/reservation.h"

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "marriage/marry_manager.h"
#include "marriage/wedding/hall_choice.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(ReservationUI, "ReservationUI")

// --- opening ---

void ReservationUI::Show() {
  UIManager::AddUI("UI/Marry/ReservationUI", UIManager::PopHideViewType::上下浮动);
}

void ReservationUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void ReservationUI::Started() {
  if (!MainData::role) return;
  const List<int>& costs = MainData::sd_allseeds()->couple()->weddingFBs;
  // Stops at the shorter of the two lists, so a missing price or label is skipped.
  for (int i = 0; i < prices.Count() && i < costs.Count(); ++i) prices[i]->SetText(Concat(costs[i]));
  SetWeddingSize(0);
}

// --- choosing ---

void ReservationUI::SetWeddingSize(int size) {
  constexpr const char* kGuests[] = {"Marry.双方好友参加", "Marry.本服参加", "Marry.全服参加"};
  // The size is also the index into the prices and the names of the weddings, so those lists must
  // keep the same order, from 0 for small to 2 for large.
  wSize = size;
  if (size >= 0 && size < 3) desc->SetText(Lng::GetText(kGuests[size]));
}

void ReservationUI::Open(const Ref<Template>& choice) {
  auto* panel = UIManager::AddUI(*choice, UIManager::PopHideViewType::上下浮动)->Get<HallChoice>();
  panel->selectedTime = selectedTime;
  panel->callback = [self = Ptr<ReservationUI>(this), panel = Ptr<HallChoice>(panel)] {
    // Either panel may be gone when the callback runs, so both are held as Ptr and tested.
    if (!self || !panel) return;
    self->selectedTime = panel->selectedTime;
    self->RefreshDateTime(panel->wts);
  };
}

void ReservationUI::RefreshDateTime(const Ref<TD_WeddingTimes>& bookings) {
  // Null if the panel was closed before its bookings came. The texts then stay as they were, and
  // On确定Click refuses until a panel has loaded them again.
  wts = bookings;
  if (!wts || selectedTime == 0) return;
  date->SetText(TimeUtil::GetDateText_MM月DD日(selectedTime));
  String full = wts->IsBusy(selectedTime) ? Lng::GetText("Marry.满") : "";
  time->SetText(Concat(TimeUtil::GetDateText_HHMM(selectedTime), full));
}

// --- deciding ---

void ReservationUI::On确定Click() {
  const SD_Couple& rules = *MainData::sd_allseeds()->couple();
  auto refuse = [](const char* title, const char* text) {
    MessageBox::Show(Lng::GetText(title), Lng::GetText(text), [] {});
  };
  // Comes first because the check for a busy hour needs both the time and the bookings.
  if (selectedTime == 0 || !wts) return refuse("UI.预订婚礼", "Marry.提示选择时间");
  int price = rules.weddingFBs[wSize];
  if (MainData::role->FBMoney < price) return refuse("UI.预订婚礼", "Main.钻石不够");
  if (wts->IsBusy(selectedTime)) return refuse("Marry.选择时间", "Marry.时间已经被预定");
  DateTime local = TimeUtil::ToLocal(selectedTime);
  String question = Replace(Lng::GetText("Marry.询问确定婚礼"), "$0", price);
  // Day and hour are local, as the panels showed them: a wedding on the 5th at 15:00 fills in 5
  // and 15.
  question = Replace(Replace(question, "$1", local.day), "$2", local.hour);
  MessageBox::Show(Lng::GetText("Marry.最终确认"), Replace(question, "$3", rules.weddingNames[wSize]),
                   Handler<>(this, &ReservationUI::Reserve), [] {});
}

void ReservationUI::Reserve() {
  // Sends the values as they stand when the player confirms. The panel closes from the answer and
  // not from the tap.
  Ask(this, New<UL_user_couple_reserveWedding>(selectedTime, wSize), [this](GameCmdContext&) {
    MessageBox::Show(Lng::GetText("UI.信息"), Lng::GetText("Marry.预订成功"), [] {});
    OnClose();
  });
}

void ReservationUI::On分手Click() {
  MessageBox::Show(Lng::GetText("Marry.最终确认"), Lng::GetText("Marry.是否要解除订婚"),
                   Handler<>(this, &ReservationUI::BreakUp), [] {});
}

void ReservationUI::BreakUp() {
  // The couple is dealt with on the device only from the answer's handler, so a tap alone changes
  // nothing here.
  Ask(this, New<UL_user_couple_rmEngagement>(), [this](GameCmdContext&) {
    MarryManger::KillCouple();
    OnClose();
    InstructionManager_Message::HeartBeat();
  });
}

}  // namespace game
