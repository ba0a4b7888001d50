// What the screens that sell for real money share.
#pragma once

#include "shop/payment/iap_manager.h"
#include "ui/panels/ui_manager.h"

namespace game {

class GameCmdContext;
class SD_Product;

// The spinner while a purchase begins; one for each screen.
class BriefWait {
 public:
  void Show(float seconds);  // 0: until Hide
  void Hide();

 private:
  Ptr<Node> node;
};

Ref<SD_Product> SeedOf(const Product& product);
// Listens from now on; a screen that is opened again still hears everything once.
void ListenToPurchases(PurchaseListener* screen);
bool IsMonthCard(const Product& product);
Ref<Product> FindMonthCard(const StoreController& controller);  // none while it is not on sale
bool IsGuest();                                                 // a guest may not buy, and is told so
void TellNotPaid(PurchaseFailure reason);
void TakeCatalogue(GameCmdContext& reply);  // "paylist", when it lists anything

void AskForMonthCard(std::function<void(GameCmdContext&)> answered);  // asks about the player's card

}  // namespace game
