/*
 * Runs the exchange's window: what others offer, the player's own cells, and buying. Load asks the
 * server, and a good answer rebuilds both lists from myPetExchange. Frame counts down to the next
 * renewal and starts it through Load; the flag refresh is cleared before that and set by the
 * answer, which keeps renewals from overlapping. A purchase goes from the check of the diamonds
 * through a question to the request.
 */
#include "shop/market/monster_shop.h"

#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet_market.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "engine/widgets/toggle.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "platform/device.h"
#include "shop/window/shop_ui.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(MonsterShopItemData, "MonsterShopItemData")
REGISTER(MonsterShop, "MonsterShop")
REGISTER(MonsterShopMine, "MonsterShopMine")
REGISTER(MonsterShopOther, "MonsterShopOther")
REGISTER(MonsterShopListItem, "MonsterShopListItem")
SCREEN(MonsterShop, [](const Argument& showsOwn) {
  // True opens the window on the player's own sales.
  showsOwn.AsBool() ? MonsterShop::ShowAsyncByMessageUI() : MonsterShop::ShowAsync();
})

constexpr const char* kPanel = "UI/MonsterShop/MonsterShop";
constexpr int kPause = 5;  // seconds before a lost renewal is asked for again

// --- opening ---

void MonsterShop::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync(kPanel);
}

void MonsterShop::ShowAsyncByMessageUI() {
  // The window is made asynchronously, so its tab can only be chosen in this callback.
  FullWindowManager::Instence()->CreateAsync(kPanel,
                                             [](Node* window) { window->Get<MonsterShop>()->ShowMySells(); });
}

void MonsterShop::ShowMySells() {
  // The two lists are switched by direct calls as well, not left to the toggles.
  toggle_推荐商品->SetOn(false);
  toggle_我的寄售->SetOn(true);
  显示推荐商品(false);
  显示我的寄售(true);
}

void MonsterShop::Btn_购买钻石() {
  ShopUI::ShowAsync(ShopUI::ShopType::购买钻石);
}

void MonsterShop::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

// A renewal that gets lost leaves the offers.
void MonsterShop::Load(bool isRenewal) {
  MainData::gameSave()->交易所显示时间 = MainData::EndOfTodayInt();  // no more reminders today
  MainData::gameSave()->Save();
  Ref<TD_PetExchange> exchange = MainData::role->myPetExchange;
  Map<int, Ref<TD_PetExchangeSell>> offers;
  // The old offers are taken out before the request, so that they do not mix with those the answer
  // brings, and the handler keeps them in case it gets lost.
  if (exchange) offers = std::exchange(exchange->reSells, nullptr);
  auto loaded = [this, exchange, offers](GameCmdContext& ctx) {
    // Code 0 rebuilds the lists. Below 0 the old offers go back and the next try waits for kPause.
    // Above 0 refresh stays false, and Frame starts no further renewal.
    refresh = ctx.code <= 0;
    if (ctx.code < 0) {
      nextRenewal = MainData::ServerTimeInt() + kPause;
      if (exchange) exchange->reSells = offers;
    }
    if (ctx.code != 0) return;
    Refresh_推荐的拍卖品();
    Refresh_我的拍卖品();
  };
  // The handler deals with failures too, so it has to be called for any reply and not just a good
  // one.
  Ask(this, New<UL_villagecp_petExchange_getInfo>(platform::Device::Instance().id), loaded,
      {.on = On::AnyReply, .isPoll = isRenewal});
}

void MonsterShop::Frame() {
  if (!MainData::role) return;
  钻石->SetText(Concat(MainData::role->FBMoney));
  const Ref<TD_PetExchange>& exchange = MainData::role->myPetExchange;
  if (!exchange) return;
  // Fetched at 1000 with a cycle of 600, at server time 1450 there are 150 seconds left. Once the
  // time is over the text stays at zero.
  int left = exchange->rTime + MainData::sd_allseeds()->petExchange()->rCycle - MainData::ServerTimeInt();
  text_刷新时间->SetText(
      Concat(Lng::GetText("UI.距离刷新_"), TimeUtil::GetTimeText_HHMMSS(std::max(0, left))));
  // A renewal needs all three: the time is up, the last request has been answered, and the pause
  // after a lost one is over.
  if (left > 0 || !refresh || !IsDue(nextRenewal, kPause)) return;
  // Must be cleared before Load, or each frame until the answer would send another request.
  refresh = false;
  Load(true);
}

// --- lists ---

void MonsterShop::Refresh_推荐的拍卖品() {
  const Ref<TD_PetExchange>& exchange = MainData::role->myPetExchange;
  // Without offers in hand the rows on show stay; an empty set of them is different and brings up
  // the tip.
  if (!exchange || !exchange->reSells) return;
  auto offers = List<Ref<MonsterShopItemData>>::NewEmpty();
  for (auto [id, offer] : exchange->reSells) {
    auto row = New<MonsterShopItemData>();
    row->isEnabel = true;
    row->data = offer;
    row->idx = offers.Count();
    row->SetDirty(true);
    offers.Add(row);
  }
  gridPageView2_推荐的拍卖品->SetDataSource(offers);
  obj_Tips->SetActive(offers.Count() == 0);
}

void MonsterShop::Refresh_我的拍卖品() {
  const Ref<TD_PetExchange>& exchange = MainData::role->myPetExchange;
  if (!exchange) return;
  auto owned = Split(exchange->mySellIds.view(), ',');
  auto cells = List<Ref<MonsterShopItemData>>::NewEmpty();
  // With the ids "17,23" and 5 cells, the first two are owned, the third can be unlocked and the
  // last two are closed. Only the cell right after the owned ones is ever open to unlocking, so
  // they are gained in order.
  for (int i = 0; i < MainData::sd_allseeds()->petExchange()->cellMax; ++i) {
    auto row = New<MonsterShopItemData>();
    row->isMe = true;
    row->isEnabel = i < int(owned.size());
    row->可以解锁 = i == int(owned.size());
    // Only an owned cell gets data; an id that cannot be read is looked up as 0.
    if (row->isEnabel) row->data = exchange->mySells.Get(ParseInt(owned[size_t(i)]).value_or(0));
    row->idx = i;
    row->SetDirty(true);
    cells.Add(row);
  }
  gridPageView1_我的拍卖品->SetDataSource(cells);
}

// --- an offer ---

String PetsText(int pId, int count) {
  // Serves the questions for both buying and selling. The name takes the colour of the species'
  // rarity, and the space in front sets it off from the text it is put into.
  Ref<SD_Pet> species = RowOf(MainData::sd_allseeds()->pet_map(), pId, "pet of the exchange");
  return Concat(" ", GameUtil::GetStringWithColor(MainData::GetIdentifyName(pId), species->rare),
                GameUtil::GetStringWithColor(GameUtil::多语言替换X只(Concat(count)), 1));
}

int MonsterShopListItem::Total() const {
  // The price is for one pet: 3 at 20 make 60.
  return data->data->num * data->data->price;
}

void MonsterShopListItem::Refresh() {
  const TD_PetExchangeSell& offer = *data->data;
  // Kept for the two buttons that use the species, so Refresh must have run before either is
  // pressed.
  pet = GameUtil::GetDragonSeedBypId(offer.pId);
  petInfoUI->SetData(pet, 0);
  headUI->SetUrl(offer.uAvatar);
  roleName->SetText(ShownName(offer.uName));
  text_数量->SetText(Concat(Lng::GetText("UI.出售数量_"), GameUtil::多语言替换X只(Concat(offer.num))));
  text_总价->SetText(Concat(Total()));
  // The price and the notice take turns: an unsold offer shows its total, and any other status
  // shows the notice.
  bool isOnSale = offer.status == int(MonsterShopSelfListItem::SellState::未成交);
  text_总价->Owner().Parent()->SetActive(isOnSale);
  text_售出提示->Owner().SetActive(!isOnSale);
  bool isMine = offer.uId == MainData::role->uId || offer.tuId == MainData::role->uId;
  text_售出提示->SetText(Lng::GetText(isMine ? "UI.已购买" : "UI.已售出"));
}

void MonsterShopListItem::Btn_购买() {
  if (!MessageBox::Show满足钻石(Total())) return;
  const TD_PetExchangeSell& offer = *data->data;
  // The id is copied now, because a renewal may give this row another offer before the player
  // answers the question.
  auto buy = [sellId = offer.sellId, shop = parent] {
    auto bought = [shop](GameCmdContext& ctx) {
      // The window may have been closed by then; the bought pet is shown all the same.
      if (shop) shop->Refresh_推荐的拍卖品();
      OpenScreen("GachaPet", &ctx);
    };
    Ask(New<UL_villagecp_petExchange_buyPet>(sellId), bought);
  };
  String text =
      Replace(Lng::GetText("UI.交易所购买提醒"), "$0", GameUtil::GetStringWithColor(Concat(Total()), 1));
  MessageBox::Show(Lng::GetText("UI.购买"), Replace(text, "$1", PetsText(pet->pId, offer.num)), buy, [] {});
}

void MonsterShopListItem::Btn_头像() {
  // The menu takes a role, so one is put together from the server, id and name that the offer
  // carries.
  auto seller = New<GD_Role>();
  seller->serverId = data->data->sId;
  seller->uId = data->data->uId;
  seller->uName = data->data->uName;
  GD_Role::Pop玩家菜单(seller, &headUI->Owner());
}

void MonsterShopListItem::Btn_怪兽信息() {
  OpenScreen("IllustratedHandbookPetView", pet.Get());
}

}  // namespace game
