/*
 * Checks a price against what the player owns and goes on if it is enough. Gold comes first: a
 * price with gold never looks at its diamonds, and one with neither goes on at once.
 */
#include "village/buildings/payment.h"

#include "data/seeds/time_price.h"
#include "ui/boxes/message_box.h"

namespace game {

void Pay(const Price& price, std::function<void()> then) {
  if (price.gold >= 1) {
    if (MessageBox::Show满足金币(price.gold)) then();
  } else if (price.diamonds < 1) {
    then();
  } else if (price.text.IsEmpty()) {
    if (MessageBox::Show满足钻石(price.diamonds)) then();
  } else {
    // Diamonds are checked when the player agrees, not when the question opens.
    auto check = [diamonds = price.diamonds, then] {
      if (MessageBox::Show满足钻石(diamonds)) then();
    };
    MessageBox::Show(price.title, price.text, check, [] {});
  }
}

int BuildTimeCost(int seconds) {
  return SD_TimeFBPrice::getTimeCost(seconds, SD_TimeFBPrice::GetTimeFBPrice("build"));
}

}  // namespace game
