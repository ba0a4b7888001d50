/*
 * Runs two small panels on the price, amount and limit functions that ShopResItem shares with the
 * shop. A press checks the day's limit and the diamonds and sends the request; a successful reply
 * raises doCount and redraws the text. The number left is not kept here but read from
 * MainData::role at each redraw. The close button hands doCount to the day's targets as one sum,
 * then removes the panel.
 */
#include "shop/window/daily_exchange.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/vip.h"
#include "engine/draw/text.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/window/resources.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(DailyMana, "DailyMana")
REGISTER(DailyTreasury, "DailyTreasury")
SCREEN(DailyMana, [](const Argument&) { DailyMana::Show(); })
SCREEN(DailyTreasury, [](const Argument&) { DailyTreasury::Show(); })

using Way = UIManager::PopHideViewType;

// Fills three places in the text: with price 20, amount 50 and 3 left, "$0" becomes 20, "$1"
// becomes 50 and "$2" becomes 3.
static String Describe(const char* text, int price, int amount, int left) {
  String filled = Replace(Replace(Lng::GetText(text), "$0", price), "$1", amount);
  return GameUtil::AdjustOldTextWithColor(Replace(filled, "$2", left));
}

static void Report(const char* target, int count) {
  if (count > 0) MainData::role->UpdateDailyTaget(target, count);
}

// Counts what was bought, and shows the next price.
template <class Panel>
static GameCmdContext::Callback Count(Panel* panel) {
  // The reply may come after the panel is gone; the Ptr is null by then, where the plain pointer
  // would dangle.
  Ptr<Panel> self = panel;
  return [self](GameCmdContext& ctx) {
    // The callback is asked for on any reply, so a refusal arrives here too, with a code other
    // than 0.
    if (ctx.code != 0 || !self) return;
    ++self->doCount;
    self->UpdateView();
  };
}

// --- stamina ---

static int ManaLimit() {
  return DailyLimit(&SD_VipPrivilege::ManaTTimes);
}

DailyMana* DailyMana::Show() {
  Node* panel = UIManager::AddUI("UI/DailyMana/DailyMana", Way::Alpha变换);
  return panel ? panel->Get<DailyMana>() : nullptr;
}

void DailyMana::Started() {
  newDay.Add({this, &DailyMana::UpdateView});
}

void DailyMana::UpdateView() {
  uiControlTextPage提示->SetText(Describe("DailyMana.描述", ShopResItem::BuyManaNeedDiamond(),
                                          ShopResItem::BuyManaGetMana,
                                          ManaLimit() - MainData::role->usedManaTTimes));
}

void DailyMana::BtnBuyMana() {
  // The second tap of a quick pair is dropped, since no question stands between a press and the
  // purchase.
  if (Input::IsDoubleTap()) return;
  int price = ShopResItem::BuyManaNeedDiamond();
  if (!CanBuyToday(ManaLimit(), MainData::role->usedManaTTimes, price)) return;
  Ask(New<UL_villagecp_user_manaTrade>(ShopResItem::BuyManaGetMana, price), Count(this),
      {.on = On::AnyReply});
}

void DailyMana::BtnCloseView() {
  Report("manaTrade", doCount);
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

// --- gold ---

static int GoldLimit() {
  return DailyLimit(&SD_VipPrivilege::GoldTTimes);
}

void DailyTreasury::Show() {
  UIManager::AddUI("UI/DailyTreasury/DailyTreasury", Way::上下浮动);
}

void DailyTreasury::Started() {
  newDay.Add({this, &DailyTreasury::UpdateView});
}

void DailyTreasury::UpdateView() {
  uiControlTextPage提示->SetText(Describe("DailyTreasury.描述", ShopResItem::BuyGoldNeedDiamond(),
                                          ShopResItem::BuyGoldGetGold(),
                                          GoldLimit() - MainData::role->usedGoldTTimes));
}

void DailyTreasury::BtnBuyGold() {
  if (Input::IsDoubleTap()) return;
  // Read once, so that the price checked is also the price sent, together with the gold it brings.
  int price = ShopResItem::BuyGoldNeedDiamond(), gold = ShopResItem::BuyGoldGetGold();
  if (!CanBuyToday(GoldLimit(), MainData::role->usedGoldTTimes, price)) return;
  Ask(New<UL_villagecp_user_goldTrade>(gold, price), Count(this), {.on = On::AnyReply});
}

void DailyTreasury::BtnCloseView() {
  Report("goldTrade", doCount);
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

}  // namespace game
