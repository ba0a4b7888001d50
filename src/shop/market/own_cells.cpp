// The player's own cells of the exchange.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet_market.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/market/consign.h"
#include "shop/market/monster_shop.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

// A row here shows one cell of the player's own as locked, empty or on offer, and lets the player
// fill it, buy a further one, or clear it after a sale or a timeout. Refresh picks the look from
// isEnabel and the offer's sellId. Frame keeps it current: it counts down while the offer waits
// and redraws once the status has changed. The buttons that alter a cell either change the row's
// offer and call Refresh, or have the shop refresh its list.
REGISTER(MonsterShopSelfListItem, "MonsterShopSelfListItem")

enum Cell { kOffer, kEmpty, kLocked };
enum Buttons { kTakeDiamonds, kWaiting, kTakeBack };

void MonsterShopSelfListItem::Refresh() {
  const Ref<TD_PetExchangeSell>& offer = data->data;
  if (!data->isEnabel) {
    switcher_出售状态->SetIdx(kLocked);
    switcher->SetIdx(data->可以解锁 ? 1 : 0);
  } else if (!offer || offer->sellId < 1) {
    switcher_出售状态->SetIdx(kEmpty);
  } else {
    switcher_出售状态->SetIdx(kOffer);
    text_价格->SetText(
        Concat(Lng::GetText("UI.出售总价_"), offer->num * offer->price, Lng::GetText("Main.钻石")));
    text_数量->SetText(Concat(Lng::GetText("UI.出售数量_"), GameUtil::多语言替换X只(Concat(offer->num))));
    text_剩余->SetText(offer->left > 0 ? Replace(Lng::GetText("UI.寄售剩余_N只"), "$0", offer->left) : "");
    petInfoUI->SetData(RowOf(MainData::sd_allseeds()->pet_map(), offer->pId, "pet of the exchange"), 0);
    // Frame compares the live status with this copy, so a sale is drawn once and not again on the
    // frames after it.
    shownState_ = offer->status;
    if (offer->status == int(SellState::已成交)) switcher_按钮状态->SetIdx(kTakeDiamonds);
    if (IsWaiting()) CountDown();
  }
}

// The sellId has to be tested as well, because Emptied leaves the offer object in place with its
// old status.
bool MonsterShopSelfListItem::IsWaiting() const {
  return data && data->data && data->data->sellId > 0 && data->data->status == int(SellState::未成交);
}

// Another player may buy the offer meanwhile.
void MonsterShopSelfListItem::Frame() {
  if (IsWaiting()) return CountDown();
  bool isSold = data && data->data && data->data->sellId > 0 && data->data->status != shownState_;
  if (isSold) Refresh();
}

void MonsterShopSelfListItem::CountDown() {
  // With sTime 1000 and a sellCycle of 600, 200 seconds are left at 1400. At 1600 the timer still
  // shows zero, and from 1601 on the pets can be taken back.
  int left =
      data->data->sTime + MainData::sd_allseeds()->petExchange()->sellCycle - MainData::ServerTimeInt();
  switcher_按钮状态->SetIdx(left < 0 ? kTakeBack : kWaiting);
  if (left >= 0)
    text_申请取回倒计时->SetText(
        Concat(Lng::GetText("UI.申请取回倒计时_"), TimeUtil::GetTimeText_HHMMSS(left)));
}

void MonsterShopSelfListItem::获取新商品(const Ref<TD_PetExchangeSell>& offer) {
  data->data = offer;
  Refresh();
}

void MonsterShopSelfListItem::Btn_添加商品() {
  // The handler is set before the view opens, so that the finished offer lands in this row.
  sellView->onComplete = Handler<const Ref<TD_PetExchangeSell>&>(this, &MonsterShopSelfListItem::获取新商品);
  sellView->货柜编号 = data->idx + 1;
  UIManager::PopView(&sellView->Owner(), UIManager::PopHideViewType::上下浮动);
}

void MonsterShopSelfListItem::Btn_购买货柜() {
  const SD_PetExchange_CellPrice& rule = *MainData::sd_allseeds()->petExchange()->cellPrice;
  size_t owned = Split(MainData::role->myPetExchange->mySellIds.view(), ',').size();
  const int prices[] = {rule.cell3, rule.cell4, rule.cell5, rule.cell6};
  // Two owned cells lead to prices[0], which is cell3, and five lead to prices[3], which is cell6.
  // The range test keeps the index inside the table.
  int price = owned >= 2 && owned <= 5 ? prices[owned - 2] : 0;
  auto buy = [price, shop = parent] {
    if (!MessageBox::Show满足钻石(price)) return;
    // The panel may be gone when the answer arrives, hence the test of shop.
    auto bought = [shop] {
      if (shop) shop->Refresh_我的拍卖品();
    };
    Ask(New<UL_villagecp_petExchange_buyCell>(), bought);
  };
  MessageBox::Show花费钻石确认(price, buy, [] {});
}

void MonsterShopSelfListItem::Emptied() {
  // An id below one makes Refresh show the empty cell and stops the countdown in Frame.
  data->data->sellId = -1;
  Refresh();
}

void MonsterShopSelfListItem::Btn_领取钻石() {
  Ask(this, New<UL_villagecp_petExchange_finishSell>(data->data->sellId), [this] { Emptied(); });
}

void MonsterShopSelfListItem::Btn_取回商品_交易时间到() {
  Ask(this, New<UL_villagecp_petExchange_cancelSell>(data->data->sellId), [this] { Emptied(); });
}

void MonsterShopSelfListItem::Btn_怪兽信息() {
  OpenScreen("IllustratedHandbookPetView",
             RowOf(MainData::sd_allseeds()->pet_map(), data->data->pId, "pet of the exchange").Get());
}

}  // namespace game
