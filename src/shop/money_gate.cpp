/*
 * Lets an action go ahead once its price in gold or diamonds has been dealt with, asking the
 * player first where wanted. Nothing is deducted here: the callbacks do the actual spending.
 */
#include "shop/money_gate.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"

namespace game {

// A gold price wins over a diamond price, and then neither ask nor the texts matter. onCancel is
// passed on just to the box with its own title and text; the other ways out don't call it.
void Action_GiveMeMoney::NaQuHua(Callback onOk, Callback onCancel, int needFBMoney, int needMoney, bool ask,
                                 const String& msgTitle, const String& msgContext, const String& yesText,
                                 const String& noText) {
  if (needFBMoney == 0 && needMoney == 0) return onOk();
  if (needMoney >= 1) {
    if (MessageBox::Show满足金币(needMoney)) onOk();
  } else if (needFBMoney < 1) {
    // A negative price ends here without either callback.
    return;
  } else if (!ask) {
    onOk();
  } else if (msgTitle.IsEmpty() || msgContext.IsEmpty()) {
    if (MessageBox::Show满足钻石(needFBMoney)) onOk();
  } else {
    // What the player has when answering counts.
    auto pay = [needFBMoney, onOk] {
      constexpr int kDiamonds = 7;
      if (MainData::role->FBMoney < needFBMoney)
        OpenScreen("ShopUI", kDiamonds);
      else
        onOk();
    };
    MessageBox::Show(msgTitle, msgContext, pay, onCancel, yesText, noText);
  }
}

void Action_SpendFB::花钻石(const String& title, const String& text, int fb, std::function<void()> ok) {
  // The balance is read when the player agrees, not when the box opens. With a price of 50, a
  // balance of 50 is enough and 49 brings the notice. An empty ok is allowed.
  auto pay = [fb, ok] {
    if (MainData::role->FBMoney < fb)
      InfoBox::Notice(Lng::GetText("Main.钻石不够"));
    else if (ok)
      ok();
  };
  MessageBox::Show(title, text, pay, [] {});
}

}  // namespace game
