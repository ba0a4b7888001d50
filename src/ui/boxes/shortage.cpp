// Boxes for players who cannot pay: each offers the way to the shop.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/vip.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"

namespace game {

// The page numbers that OpenScreen hands to the ShopUI.
enum ShopPage { 购买金币 = 6, 购买钻石 = 7 };

// The missing amount replaces $0 in the text. Saying no only closes the box.
static void OfferShop(const char* title, const char* text, int64_t missing, int page) {
  MessageBox::Show(
      Lng::GetText(title), Replace(Lng::GetText(text), "$0", missing), [page] { OpenScreen("ShopUI", page); },
      [] {});
}

bool MessageBox::Show满足钻石(int needFBMoney) {
  int missing = needFBMoney - MainData::role->FBMoney;
  // Having exactly enough will do: 100 needed and 100 owned leave 0 missing, while 70 owned leave
  // 30.
  if (missing < 1) return true;
  OfferShop("UI.钻石不足", "UI.钻石不足提示", missing, 购买钻石);
  return false;
}

bool MessageBox::Show满足金币(int needMoney) {
  const GD_Role& player = *MainData::role;
  // Widened first, so that the subtraction isn't done in int.
  int64_t missing = int64_t(needMoney) - player.money;
  if (missing <= 0) return true;
  if (!MainData::role->Enable()->金币商人()->Enabled()) {
    InfoBox::Notice(Replace(Lng::GetText("UI.金币不足缺少M金币"), "$0", missing));
    return false;
  }
  Ref<SD_VipPrivilege> vip = player.GetVipPrivilege();
  // The shop is offered only while the privilege has purchases left: with 5 allowed, 3 used still
  // lead there, 5 used bring just the notice.
  if (vip && player.usedGoldTTimes < vip->GoldTTimes)
    OfferShop("UI.金币不足", "UI.金币不足提示", missing, 购买金币);
  else
    InfoBox::Notice(Lng::GetText("Main.金币不够"));
  return false;
}

}  // namespace game
