/*
 * Makes sure a payment reaches the game server even if the game stops in between. Each receipt is
 * saved under the player's id before it is sent and removed when the answer arrives.
 * DeliverReceipt does this for a new purchase; DeliverKeptReceipts sends again whatever is still
 * saved. Both go through Send, so removal works the same way for each.
 */
#include "shop/payment/receipts.h"

#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "platform/device.h"
#include "shop/payment/buyer.h"

namespace game {

// Holds what a request needs, so that a later session can rebuild it without the Product.
class PaidReceipt : public Base_Data {
  TYPE(PaidReceipt, Base_Data)
  FIELD(receipt, String);
  FIELD(currency, String);
  FIELD(amount, float);
  // Settled at purchase time and saved, because it picks the request and the product is gone after
  // a restart.
  FIELD(isMonthCard, bool);
};

REGISTER(PaidReceipt, "PaidReceipt")

using Receipts = List<Ref<PaidReceipt>>;
static constexpr const char* kFile = "PaidReceipts";

static Receipts Kept(int uId) {
  auto kept = SaveData::LoadObjPersistent<Receipts>(uId, kFile);
  // Nothing saved gives an empty list, so callers can loop and add without a check.
  return kept ? kept : Receipts::NewEmpty();
}

static void Keep(int uId, const Ref<PaidReceipt>& paid) {
  Receipts kept = Kept(uId);
  kept.Add(paid);
  SaveData::SaveObjPersistent(uId, kFile, kept);
}

static void Forget(int uId, const String& receipt) {
  // Collects the others in a new list instead of removing in place; a loop over an earlier loaded
  // list isn't disturbed. With A and B saved, forgetting A writes B back, and forgetting B then
  // deletes the file.
  auto left = Receipts::NewEmpty();
  for (const Ref<PaidReceipt>& paid : Kept(uId)) {
    if (paid->receipt != receipt) left.Add(paid);
  }
  if (left.Count() == 0)
    SaveData::DeleteObjPersistent(uId, kFile);
  else
    SaveData::SaveObjPersistent(uId, kFile, left);
}

static Ref<Base_Upload> RequestFor(const PaidReceipt& paid) {
  const char* bid = platform::Device::kBundleId;
  if (paid.isMonthCard)
    return New<UL_villagecp_mcard_buyMonth>(MainData::payBP, paid.receipt, int(paid.amount), paid.currency,
                                            bid);
  return New<UL_villagecp_pay_finishpay>(paid.receipt, paid.amount, paid.currency, bid, MainData::payBP);
}

static void Send(const Ref<PaidReceipt>& paid, std::function<void()> booked, const Asking& how) {
  // The player's id is taken when sending, not when the answer comes, so the receipt is removed
  // from the right player's file even if another has logged in since.
  auto answered = [paid, booked, uId = MainData::role->uId] {
    Forget(uId, paid->receipt);
    // Kept receipts are sent without a callback, hence the test.
    if (booked) booked();
  };
  Ask(RequestFor(*paid), answered, how);
}

void DeliverReceipt(const Ref<Product>& product, std::function<void()> booked) {
  auto paid = New<PaidReceipt>();
  paid->receipt = product->receipt;
  paid->currency = product->currency;
  paid->amount = product->amount;
  paid->isMonthCard = IsMonthCard(*product);
  // Has to come before Send: if the game ends before the answer, the receipt is still there for
  // the next login.
  Keep(MainData::role->uId, paid);
  Send(paid, std::move(booked), {});
}

// A receipt that is refused at every login must not alarm the player each time.
void DeliverKeptReceipts() {
  for (const Ref<PaidReceipt>& paid : Kept(MainData::role->uId))
    Send(paid, {}, {.modal = false, .showsErrors = false});
}

}  // namespace game
