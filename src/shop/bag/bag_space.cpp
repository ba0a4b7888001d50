/*
 * Asks whether to buy a further cell and, after a yes, sends the purchase at the price named in
 * the question. The handlers of the question keep the action alive until it is answered. A no and
 * a lack of diamonds both end in the failure callback.
 */
#include "shop/bag/bag_space.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/items.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

// Grows by FBPriceSpan for each cell beyond the free ones, between FBPrice and FBPriceMax. With a
// price of 10, a span of 5, 20 free and 23 slots it is 10 + 5 * 3 = 25.
int Action_ExpandBagSpace::Price() {
  const SD_StuffKnapsack& rule = *MainData::sd_allseeds()->StuffKnapsack();
  int price = rule.FBPrice + rule.FBPriceSpan * (MainData::role->stuffNumMax - rule.freeNum);
  return price > rule.FBPriceMax ? rule.FBPriceMax : std::max(price, rule.FBPrice);
}

void Action_ExpandBagSpace::Ask(Callback buySuccess, Callback buyFaild) {
  auto action = New<Action_ExpandBagSpace>();
  action->callback_buySuccess = std::move(buySuccess);
  action->callback_buyFaild = std::move(buyFaild);
  instance = action.Get();
  int price = Price();
  MessageBox::Show(
      Lng::GetText("Bag.购买背包"), Replace(Lng::GetText("Bag.花钻买背包"), "$0", price),
      [action, price] {
        instance = nullptr;
        action->Buy(price);
      },
      [action] {
        instance = nullptr;
        if (action->callback_buyFaild) action->callback_buyFaild();
      });
}

void Action_ExpandBagSpace::Buy(int price) {
  if (MainData::role->FBMoney < price) {
    InfoBox::Notice(Lng::GetText("Main.钻石不够"));
    if (callback_buyFaild) callback_buyFaild();
    return;
  }
  auto bought = [next = callback_buySuccess] {
    if (next) next();
  };
  game::Ask(New<UL_villagecp_user_buyStuffKnapsack>(price), bought, {.otherwise = callback_buyFaild});
}

}  // namespace game
