/*
 * Fills the shop's page of resources and works out what a row costs, what it brings and how often
 * it can still be bought today. Refresh builds the list from the player's rights and the seed
 * tables, then scrolls to target; the rows draw themselves from their ShopResListItem. Prices,
 * amounts and limits are computed from MainData::role at each call, so they follow its counts
 * without being stored. A tap is passed on by kind to the buying methods, and stamina and gold
 * purchases gather in the row until it is destroyed.
 */
#include "shop/window/resources.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/rules/prices.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/server_config.h"
#include "data/seeds/social.h"
#include "data/seeds/vip.h"
#include "shop/payment/purchasing.h"
#include "ui/boxes/info_box.h"

namespace game {

REGISTER(ShopResListItem, "ShopResListItem")
REGISTER(ShopResView, "ShopResView")
REGISTER(ShopResItem, "ShopResItem")

using Type = ShopResListItem::ItemType;

// --- the list ---

void ShopResView::Add(Type type, int index, Ref<Object> data) {
  dataSource.Add(New<ShopResListItem>(type, index, std::move(data)));
}

void ShopResView::Refresh() {
  // Started does the first fill; from here on Enabled fills the list again each time the page
  // comes back.
  firstRef = false;
  dataSource = List<Ref<ShopResListItem>>::NewEmpty();
  GD_Role& player = *MainData::role;
  Add(Type::体力);
  if (player.Enable()->金币商人()->Enabled()) Add(Type::金币);
  Add(Type::粮食);
  // The index starts again at 0 for each kind, because a row uses it to pick the picture within
  // its kind.
  int index = 0;
  for (const Ref<SD_MonBall>& pack : MainData::sd_allseeds()->MonBall()) Add(Type::精灵球, index++, pack);
  index = 0;
  Ref<SD_VipPrivilege> rights = player.GetVipPrivilege();
  Ref<SD_Artifact> stones = MainData::sd_allseeds()->Artifacts();
  // Refining stones are listed only if the player's VIP rights allow buying them; without rights
  // or seed data the kind is left out.
  if (rights && rights->buyRefineStone && stones) {
    for (const auto& pack : stones->_900FBPrice) Add(Type::精炼石, index++, pack);
  }
  index = 0;
  if (Ref<SD_CsChat> chat = MainData::sd_allseeds()->cschat()) {
    for (const auto& pack : chat->hornPrices) Add(Type::小喇叭, index++, pack);
  }
  listView->SetDataSource(dataSource);
  ShowTarget();
}

// The second pack of the kind, so that the first one shows too.
void ShopResView::ShowTarget() {
  Ref<ShopResListItem> shown;
  int found = 0;
  for (const Ref<ShopResListItem>& item : dataSource) {
    // `found` goes on counting but `shown` stops at the second match: of four packs the second is
    // kept, of one the first, and of none it stays null.
    if (item->itemType == target && ++found <= 2) shown = item;
  }
  if (shown && target != Type::无) listView->ShowData(shown.Get());
  // The wish holds for one refresh; otherwise each return to the page would scroll there again.
  target = Type::无;
}

// --- what it costs ---

int ShopResItem::BuyManaNeedDiamond() {
  // Takes the count already bought today, so the result is the price of the next purchase, not of
  // the last.
  return ShopPrices::Mana(MainData::role->usedManaTTimes);
}
int ShopResItem::BuyGoldNeedDiamond() {
  return ShopPrices::Gold(MainData::role->usedGoldTTimes);
}
int ShopResItem::BuyGoodsNeedDiamond() {
  return ShopPrices::Gold(MainData::role->usedGoodsTTimes);
}

static int AmountAtLevel(const Ref<SD_GoldTrade>& rule) {
  int level = MainData::role->level;
  // Grows with the square of the level: with A = 100 and B = 2, level 10 gives 100 + 10 * 10 * 2 =
  // 300. Without a rule it is 0.
  return rule ? rule->A + level * level * rule->B : 0;
}
int ShopResItem::BuyGoldGetGold() {
  return AmountAtLevel(MainData::sd_allseeds2->goldTrade);
}
int ShopResItem::BuyGoodsGetGold() {
  return AmountAtLevel(MainData::sd_allseeds2->goodsTrade);
}

// The caller names the limit by a pointer to member, so one function serves all three kinds.
// Without VIP rights the limit is 0, which CanBuyToday refuses as used up.
int DailyLimit(int SD_VipPrivilege::* field) {
  Ref<SD_VipPrivilege> rights = MainData::role->GetVipPrivilege();
  return rights ? (*rights).*field : 0;
}
static String Left(int limit, int bought) {
  // What is left comes first, not what was bought: limit 10 with 3 bought gives "7/10".
  return Concat(limit - bought, "/", limit);
}
String ShopResItem::体力剩余购买次数() {
  return Left(DailyLimit(&SD_VipPrivilege::ManaTTimes), MainData::role->usedManaTTimes);
}
String ShopResItem::剩余金币购买次数() {
  return Left(DailyLimit(&SD_VipPrivilege::GoldTTimes), MainData::role->usedGoldTTimes);
}
String ShopResItem::剩余粮食购买次数() {
  return Left(DailyLimit(&SD_VipPrivilege::GoodsTTimes), MainData::role->usedGoodsTTimes);
}

bool CanBuyToday(int limit, int bought, int price) {
  // The limit is tested before the diamonds, so a player short of both hears about the limit. With
  // limit 5, a fifth purchase passes (5 - 4 = 1) and a sixth does not (5 - 5 = 0).
  const char* refusal = limit - bought < 1                ? "Main.今日次数已经用完"
                        : MainData::role->FBMoney < price ? "Main.钻石不够"
                                                          : nullptr;
  if (refusal) InfoBox::Notice(Lng::GetText(refusal));
  return !refusal;
}

// --- a row ---

ShopResItem::Pack ShopResItem::PackOf() const {
  // The type of the seed row decides, not itemType; a row without a pack gives zeros.
  Object* row = data->data.Get();
  if (auto* balls = As<SD_MonBall>(row)) return {balls->num, balls->FBPrice};
  if (auto* stones = As<SD_Artifact900FBPrice>(row)) return {stones->num, stones->FBPrice};
  if (auto* horns = As<SD_CsChatHornPrice>(row)) return {horns->num, horns->FBmoney};
  return {0, 0};
}

void ShopResItem::Refresh() {
  // Must come first: 月卡 is 6, and kNames has entries only for 0 to 5.
  if (data->itemType == Type::月卡) return ShowMonthCard();
  constexpr const char* kNames[] = {"Main.体力", "UI.金币",   "Main.食物",
                                    "UI.精灵球", "UI.精炼石", "UI.小喇叭"};
  switcherSelf->SetIdx(0);
  // The enum's value serves as index for the switcher, its children and kNames, so all must keep
  // the order of ItemType: 精炼石 is 4 and takes the fifth of each.
  switcher->SetIdx(int(data->itemType));
  switcher->Owner().Child(int(data->itemType))->Get<ImageGroupUI>()->SetImage(data->index);
  名称->SetText(Lng::GetText(kNames[int(data->itemType)]));
  ShowPrice();
}

void ShopResItem::ShowMonthCard() {
  auto* product = As<Product>(data->data.Get());
  switcherSelf->SetIdx(1);
  if (!product) return;
  月卡名称->SetText(product->title);
  月卡获得数量->SetText(product->description);
  月卡价格->SetText(product->price);
}

void ShopResItem::ShowPrice() {
  // The three daily kinds are worked out anew, so calling this after a purchase shows the next
  // price; the others read their pack.
  Pack pack = data->itemType == Type::体力   ? Pack{BuyManaGetMana, BuyManaNeedDiamond()}
              : data->itemType == Type::金币 ? Pack{BuyGoldGetGold(), BuyGoldNeedDiamond()}
              : data->itemType == Type::粮食 ? Pack{BuyGoodsGetGold(), BuyGoodsNeedDiamond()}
                                             : PackOf();
  获得数量->SetText(Concat("+", pack.num));
  价格->SetText(Concat(pack.price));
}

void ShopResItem::Destroyed() {
  // The row can be destroyed when no role is loaded any more, and then there is nobody to report
  // to.
  if (!MainData::role) return;
  if (manaDoCount > 0) MainData::role->UpdateDailyTaget("manaTrade", manaDoCount);
  if (moneyDoCount > 0) MainData::role->UpdateDailyTaget("goldTrade", moneyDoCount);
}

void ShopResItem::OnClicked() {
  switch (data->itemType) {
    case Type::体力:
      return BtnBuyMana();
    case Type::金币:
      return BtnBuyGold();
    case Type::粮食:
      return Btn_购买粮食();
    case Type::精灵球:
      return Btn_购买精灵球();
    case Type::精炼石:
      return Btn_购买精炼石();
    case Type::小喇叭:
      return Btn_购买小喇叭();
    case Type::月卡:
      return Btn_购买月卡();
    case Type::无:
      return;
  }
}

}  // namespace game
