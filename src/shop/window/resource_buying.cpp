// What a tap on a row of the shop's page of resources does.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "shop/window/resources.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"

namespace game {

// --- limited per day ---

static String Question(const String& text, int price, int count) {
  // With price 20 and count 50, "消费$0钻石购买$1体力" reads "消费20钻石购买50体力".
  return Replace(Replace(text, "$0", price), "$1", count);
}

// Puts the purchases left on a line below the question, such as "7/10" after 3 of 10. Nothing is
// sent until `buy` runs.
static void AskDaily(const char* title, const String& question, const String& left,
                     std::function<void()> buy) {
  MessageBox::Show(
      Lng::GetText(title), Concat(question, "\n", Lng::GetText("UI.剩余次数_"), left), std::move(buy), [] {},
      nullptr, nullptr, true, "");
}

// A row reports to the day's targets when it is destroyed; later answers report at once.
void ShopResItem::Count(const Ptr<ShopResItem>& row, int ShopResItem::* count, const char* target) {
  // The row handed over its own counts in Destroyed, so with the row gone this purchase has to
  // report itself.
  if (!row) return MainData::role->UpdateDailyTaget(target, 1);
  ++(row.Get()->*count);
  // The next price depends on how many were bought today, so the row must be drawn again.
  row->ShowPrice();
}

void ShopResItem::BtnBuyMana() {
  // The price is captured by value below, so the request names the one the question showed,
  // however long the box stays open.
  int price = BuyManaNeedDiamond();
  if (!CanBuyToday(DailyLimit(&SD_VipPrivilege::ManaTTimes), MainData::role->usedManaTTimes, price)) return;
  // The box and the request can outlast the row, so the callback holds a Ptr and Count copes with
  // a null one.
  Ptr<ShopResItem> self = this;
  auto bought = [self] { Count(self, &ShopResItem::manaDoCount, "manaTrade"); };
  AskDaily("UI.购买体力", Question("消费$0钻石购买$1体力，是否继续？", price, BuyManaGetMana),
           体力剩余购买次数(),
           [price, bought] { Ask(New<UL_villagecp_user_manaTrade>(BuyManaGetMana, price), bought); });
}

void ShopResItem::BtnBuyGold() {
  // The gold depends on the player's level, so it too is read once, for the question and the
  // request alike.
  int price = BuyGoldNeedDiamond(), gold = BuyGoldGetGold();
  if (!CanBuyToday(DailyLimit(&SD_VipPrivilege::GoldTTimes), MainData::role->usedGoldTTimes, price)) return;
  Ptr<ShopResItem> self = this;
  auto bought = [self] { Count(self, &ShopResItem::moneyDoCount, "goldTrade"); };
  AskDaily("UI.购买金币", Question(Lng::GetText("UI.商城购买金币描述"), price, gold), 剩余金币购买次数(),
           [price, gold, bought] { Ask(New<UL_villagecp_user_goldTrade>(gold, price), bought); });
}

void ShopResItem::Btn_购买粮食() {
  int price = BuyGoodsNeedDiamond();
  if (!CanBuyToday(DailyLimit(&SD_VipPrivilege::GoodsTTimes), MainData::role->usedGoodsTTimes, price)) return;
  Ptr<ShopResItem> self = this;
  auto bought = [self] { self->ShowPrice(); };
  // Unlike stamina and gold, food reports no daily target, and its request names neither price nor
  // amount.
  AskDaily("UI.购买粮食", Question(Lng::GetText("UI.商城购买粮食描述"), price, BuyGoodsGetGold()),
           剩余粮食购买次数(),
           [self, bought] { Ask(self.Get(), New<UL_villagecp_user_goodsTrade>(), bought); });
}

// --- in packs ---

static void AskPack(const char* title, const char* text, int price, int count, const Ref<Base_Upload>& ask) {
  // Packs have no daily limit, so only the diamonds are checked; having exactly the price is
  // enough. The caller has already built `ask`, but it is sent only from `buy`.
  if (MainData::role->FBMoney < price) {
    InfoBox::Notice(Lng::GetText("Main.钻石不够"));
    return;
  }
  // Nothing is redrawn afterwards: a pack's price comes from its seed row and does not rise with
  // purchases.
  auto buy = [ask] { Ask(ask, [] {}); };
  MessageBox::Show(Lng::GetText(title), Question(Lng::GetText(text), price, count), buy, [] {});
}

void ShopResItem::Btn_购买精灵球() {
  // The names bind by position, so they must follow the order of the fields in Pack: num, then
  // price.
  auto [num, price] = PackOf();
  AskPack("BuyMonball.购买精灵球", "BuyMonball.购买精灵球询问", price, num,
          New<UL_villagecp_user_monBall>(num));
}
void ShopResItem::Btn_购买精炼石() {
  auto [num, price] = PackOf();
  AskPack("Refine.购买精炼石", "Refine.是否花钻买石", price, num,
          New<UL_villagecp_artifacts2_buyRefineStone>(num));
}
void ShopResItem::Btn_购买小喇叭() {
  auto [num, price] = PackOf();
  AskPack("ChatChannel.购买小喇叭", "ChatChannel.花钻买小喇叭", price, num,
          New<UL_villagecp_chat_buyHorn>(num));
}

void ShopResItem::Btn_购买月卡() {
  OpenScreen("MoonCardBuyNewUI");
}

}  // namespace game
