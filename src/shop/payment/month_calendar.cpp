/*
 * Shows the month card as a list of days and lets the player take today's gift or buy more time.
 * When opened it either draws the card as known or first asks about the card and then the
 * catalogue, one after the other. Refresh works everything out from the role's card and the
 * server's time, so the same method serves the opening, a taken gift and a new day.
 */
#include "shop/payment/month_calendar.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/text_util.h"
#include "data/days.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/rules/month_card.h"
#include "data/seeds/server_config.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "platform/device.h"
#include "shop/payment/month_card.h"
#include "ui/boxes/info_box.h"
#include "ui/screens.h"

namespace game {

REGISTER(MoonCardDayItemData, "MoonCardDayItemData")
REGISTER(MoonCardDayItemUI, "MoonCardDayItemUI")
REGISTER(MoonCardUI, "MoonCardUI")
SCREEN(MoonCardUI, [](const Argument& isKnown) { MoonCardUI::Show(isKnown.AsBool()); })

using Way = UIManager::PopHideViewType;

using MonthCardRules::kDays;

// --- opening ---

MoonCardUI* MoonCardUI::Show(bool isMenuView) {
  Node* panel = UIManager::AddUI(UI_PATH, Way::Alpha变换);
  if (!panel) return nullptr;
  auto* calendar = panel->Get<MoonCardUI>();
  // Has to be set before Started runs, since Load chooses its way by it.
  calendar->isMenuView = isMenuView;
  return calendar;
}

void MoonCardUI::OnClose() {
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

void MoonCardUI::Started() {
  Load();
  newDay.Add({this, &MoonCardUI::Refresh});
}

void MoonCardUI::Load() {
  if (!MainData::role) return;
  if (isMenuView) return ShowCard();
  Ptr<MoonCardUI> self = this;
  AskForMonthCard([self](GameCmdContext& ctx) {
    // A positive code ends the opening here: ShowCard isn't reached.
    if (ctx.code <= 0 && self) self->SendGetInfoGSHttp();
  });
}

void MoonCardUI::SendGetInfoGSHttp() {
  Ptr<MoonCardUI> self = this;
  auto loaded = [self](GameCmdContext& ctx) {
    TakeCatalogue(ctx);
    if (self) self->ShowCard();
  };
  Ask(New<UL_villagecp_mcard_getInfo>(MainData::payBP, platform::Device::kBundleId), loaded);
}

void MoonCardUI::ShowCard() {
  go操作->SetActive(true);
  Refresh();
}

// --- days ---

void MoonCardUI::Refresh() {
  TD_MoonCard& card = *MainData::role->mymcard_EX();
  int now = MainData::ServerTimeInt();
  // A gift can be taken while the card is valid, unless the loop below finds today's already
  // marked.
  bool isValid = card.Is有效(), canTake = isValid;
  listDatas = List<Ref<MoonCardDayItemData>>::NewEmpty();
  // `card` is the role's own object, so these empty marks are stored there, not just used for
  // drawing. A '1' at a place means that day's gift was taken.
  if (isValid && card.days.IsEmpty()) card.days = std::string(kDays, '0');
  int count = isValid ? int(card.days.size()) : kDays;
  // By the noons of its first and last day: its midnights are given in today's zone.
  int today = LocalDaysBetween(card.startTime + kDay / 2, now),
      left = LocalDaysBetween(now, card.endTime - kDay / 2) + 1;
  // Both `i` and `today` count from 0. On the card's third day `today` is 2: items 0 and 1 have
  // passed, and a '1' at place 2 turns the button off. On the last day `left` is 0 + 1 = 1.
  // Without a valid card the dates have no effect on what is shown.
  for (int i = 0; i < count; ++i) {
    bool got = isValid && card.days.view()[size_t(i)] == '1';
    if (got && i == today) canTake = false;
    listDatas.Add(New<MoonCardDayItemData>(i + 1, got, isValid && i < today));
  }
  text_剩余天数->SetText(isValid ? Replace(Lng::GetText("UI.兽神勋章剩余N天"), "$0", left) : String(""));
  bt领取->interactable = canTake;
  list->SetDataSource(listDatas);
}

void MoonCardDayItemUI::SetData(Object* value) {
  // Comes first because the next line reads `data`, which is none for a cell without a day.
  ListRow::SetData(value);
  go空有->SetActive(bool(data));
}

void MoonCardDayItemUI::Refresh() {
  tDay->SetText(Replace(Lng::GetText("UI.第N天"), "$0", data->day));
  go已领取->SetActive(data->got);
  // `future` is true for days gone by, so those are the ones that can't be selected.
  sel->interactable = !data->future;
}

// --- actions ---

void MoonCardUI::On领取() {
  Ptr<MoonCardUI> self = this;
  auto taken = [self] {
    if (self) self->Refresh();
    // Outside the test of `self`: the daily goal counts even if the panel was closed meanwhile.
    MainData::role->UpdateDailyTaget("mcard", 1);
  };
  Ask(New<UL_villagecp_mcard_getReward>(), taken);
}

void MoonCardUI::On购买() {
  constexpr int kMostDays = 150;
  if (MainData::sd_allseeds2->pay_充值功能尚未开启()) {
    InfoBox::Notice(Lng::GetText("UI.充值功能尚未开启"));
  } else if (MainData::role->mymcard_EX()->Is有效() && MonthCardDaysLeft() >= kMostDays) {
    InfoBox::Notice("兽神勋章有效时间不能超过180天！");
  } else {
    // The calendar closes for good: the empty callback means nothing brings it back after the
    // purchase.
    OnClose();
    MoonCardBuyNewUI::Show({});
  }
}

}  // namespace game
