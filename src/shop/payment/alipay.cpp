/*
 * Sells a product through Alipay in three hops: Purchase has the accounts server sign the order,
 * Pay hands the signed text to the platform on a thread of its own, and Finish tells the store's
 * callback how it went. Between the last two the purchase waits in `running` under a number, and
 * the thread carries that number instead of the product and the spinner. Initialize must come
 * first, since the answers go through `callback`.
 */
#include "shop/payment/alipay.h"

#include <thread>

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/user_centre.h"
#include "platform/payment.h"
#include "ui/panels/ui_manager.h"

namespace game {

AlipayPurchasingModule& AlipayPurchasingModule::Instance() {
  static auto* instance = new AlipayPurchasingModule;
  return *instance;
}

void Alipay::RetrieveProducts(const List<Ref<Product>>& products) {
  // The descriptions are filled in on the spot, so the controller hears of them before this method
  // returns.
  for (const Ref<Product>& product : products) DescribeByCatalogue(*product);
  callback->OnProductsRetrieved();
}

void Alipay::Purchase(const Ref<Product>& product) {
  if (!product->availableToPurchase)
    return callback->OnPurchaseFailed(product, PurchaseFailure::ProductUnavailable, "未找到商品");
  Ptr<Node> waiting = UIManager::AddWaittingUI();
  const GD_Role& player = *MainData::role;
  String buyer = Concat(player.serverId, ",", player.uId, ",", player.level, ",", product->storeId);
  auto sign = New<UL_user_pay_getAlipaySign>(product->title, product->amount, buyer);
  // The handler looks at the code itself: a refusal must also take the spinner away and end in a
  // failure, or the buyer would be left waiting.
  Ask(sign,
      [this, product, waiting](GameCmdContext& ctx) {
        if (ctx.code == 0) return Pay(product, waiting, ctx.response["orderInfo"].AsString());
        if (waiting) UIManager::RemoveUI(waiting.Get());
        callback->OnPurchaseFailed(product, PurchaseFailure::SignatureInvalid, "获取商品签名错误");
      },
      {.to = Server::Accounts, .on = On::AnyReply, .modal = false});
}

void Alipay::Pay(const Ref<Product>& product, const Ptr<Node>& waiting, const String& order) {
  int number = ++lastNumber;
  running[number] = {product, waiting};
  std::thread([this, number, text = order.str()] {
    std::string result, error;
    try {
      result = platform::payWithAlipay(text);
    } catch (const std::exception& fault) {
      error = fault.what();
    }
    GameUtil::RunInMainThread([this, number, result, error] { Finish(number, result, error); });
  }).detach();
}

void Alipay::Finish(int number, const std::string& result, const std::string& error) {
  // `auto` copies the entry, so product and spinner stay valid after the erase.
  auto [product, waiting] = running[number];
  running.erase(number);
  if (waiting) UIManager::RemoveUI(waiting.Get());
  String trade = GetValue(result, "out_trade_no");
  bool isPaid = GetValue(result, "resultStatus") == "9000" && GetValue(result, "success") == "true";
  // The order matters: an exception leaves `result` empty too, and would otherwise be reported as
  // a missing answer. Success needs both marks of payment and a trade number.
  if (!error.empty())
    callback->OnPurchaseFailed(product, PurchaseFailure::Unknown, error);
  else if (result.empty())
    callback->OnPurchaseFailed(product, PurchaseFailure::PaymentDeclined, "未收到购买返回");
  else if (isPaid && !trade.IsNone())
    callback->OnPurchaseSucceeded(product, result, trade);
  else
    callback->OnPurchaseFailed(product, PurchaseFailure::PaymentDeclined, "购买失败");
}

String Alipay::GetValue(std::string_view result, std::string_view key) {
  // Keys match in any case, but the value is cut from the original text and keeps its own.
  size_t found = ToLower(result).find(ToLower(key));
  if (found == std::string_view::npos) return nullptr;
  size_t begin = result.find_first_of("{\"", found + 1);
  if (begin == std::string_view::npos) return nullptr;
  size_t end = result.find_first_of("}\"", begin + 1);
  if (end == std::string_view::npos) return nullptr;
  // For `success="true"` the quotes stand at 8 and 13, so 4 characters from place 9 are returned:
  // true.
  return result.substr(begin + 1, end - begin - 1);
}

}  // namespace game
