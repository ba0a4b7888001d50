/*
 * Asks the player in a message box whether to buy and answers under the handler name OnPayResult.
 * This happens only while Urls::IsOwnMachine() holds; other orders go to DesktopChannelSdk.
 */
#include "login/channel/test_store.h"

#include <cstdio>

#include "core/lng.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "login/channel/sdk_records.h"
#include "net/urls.h"
#include "ui/boxes/message_box.h"

namespace game {

// Null stands for no answer at all: pay then calls nothing, and the buyer's callback stays
// waiting.
static const char* AnswerOf(TestStore::Outcome outcome) {
  switch (outcome) {
    case TestStore::Outcome::Paid:
      return "10";
    case TestStore::Outcome::Failed:
      return "failed";
    case TestStore::Outcome::Cancelled:
      return "cancelled";
    case TestStore::Outcome::Lost:
      break;
  }
  return nullptr;
}

void TestStore::pay(const std::string& json) {
  if (!Urls::IsOwnMachine()) return DesktopChannelSdk::pay(json);
  auto order = BonUtil::ToObj<Ref<U8PayParams>>(BonDocument::FromJsonString(json));
  auto end = [answer = answer_](Outcome how) {
    if (const char* text = AnswerOf(how)) answer("OnPayResult", text);
  };
  char price[32];
  std::snprintf(price, sizeof price, "%.2f", double(order->price));
  String question = Replace(Lng::GetText("UI.测试商店询问"), "$0", order->productName);
  question = Replace(Replace(question, "$1", order->productDesc), "$2", price);
  // `end` owns a copy of the answer function, so the box doesn't need the store. The outcome is
  // read when the player agrees, not when the box opens.
  MessageBox::Show(
      Lng::GetText("UI.测试商店"), question, [end] { end(outcome); }, [end] { end(Outcome::Cancelled); });
}

}  // namespace game
