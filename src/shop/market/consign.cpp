/*
 * Offers spare copies of a pet in one cell of the exchange. Enabled lists the pets that have
 * copies to spare and picks the first; every choice goes through SetCurPet to Refresh, which sets
 * the limits and the price anew. Btn_寄售 asks for a yes and Offer sends the request. The cell's
 * number and onComplete must be set before Offer, which copies both.
 */
#include "shop/market/consign.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet_market.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "platform/device.h"
#include "shop/market/monster_shop.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/num_up_down.h"

namespace game {

REGISTER(MonsterShopSellUI, "MonsterShopSellUI")
REGISTER(MonsterShopSellListItem, "MonsterShopSellListItem")

static int NumberIn(const NumUpDownInputUI& input) {
  // Text that cannot be read as a number counts as 0, so the total can be shown while a field is
  // being edited.
  return ParseInt(input.inputField->GetText().view()).value_or(0);
}
int MonsterShopSellUI::出售数量() const {
  return NumberIn(*input数量);
}
int MonsterShopSellUI::出售单价() const {
  return NumberIn(*input单价);
}

// --- choosing ---

void MonsterShopSellUI::Enabled() {
  const SD_PetExchange& rules = *MainData::sd_allseeds()->petExchange();
  text_tips->SetText(Replace(Replace(Lng::GetText("UI.交易所寄售规则说明"), "$0", rules.commission), "$1",
                             rules.sellCycle / kHour));
  input数量->min = 1;
  auto spare = List<Ref<TD_Pet>>::NewEmpty();
  for (const Ref<TD_Pet>& pet : MainData::role->我的怪兽Sorted(false)) {
    if (pet->petNum > 0) spare.Add(pet);
  }
  // With nothing to spare, a list shown earlier stays; the empty one is set only if the grid has
  // no source yet.
  if (spare.Count() > 0 || gridpageview->GetDataSource().IsNone()) gridpageview->SetDataSource(spare);
  SetCurPet(spare.Count() > 0 ? spare[0] : _curPet);
  // Comes after SetCurPet, whose Refresh sets the same button by the chosen pet, and also covers
  // the case of no pet, where Refresh is not called.
  button_上架->interactable = spare.Count() > 0;
  if (spare.Count() == 0) InfoBox::Notice(Lng::GetText("UI.没有多余的怪兽"));
  gridpageview->Refresh();
}

// A null pet hides the details and skips Refresh, which uses the pet without a test.
void MonsterShopSellUI::SetCurPet(const Ref<TD_Pet>& pet) {
  _curPet = pet;
  petInfoUI->Owner().SetActive(bool(pet));
  if (pet) Refresh();
}

void MonsterShopSellUI::Btn_ClickPet(MonsterShopSellListItem* entry) {
  SetCurPet(As<TD_Pet>(entry->Data()));
}

// The row for the rarity; if there are several, the one for the stage of growth.
int LeastPrice(const SD_Pet& species) {
  // With rows for ages 1 and 2 at 50 and 80, a species of age 2 gets 80 and one of age 5 the first
  // row's 50. A single row holds for every age, and no row gives 0.
  int rows = 0, first = 0, same = -1;
  for (const auto& row : MainData::sd_allseeds()->petExchange()->petPrice) {
    if (row->rare != species.rare) continue;
    if (rows++ == 0) first = row->priceMin;
    if (same < 0 && row->age == species.age) same = row->priceMin;
  }
  return rows > 1 && same >= 0 ? same : first;
}

void MonsterShopSellUI::Refresh() {
  constexpr int kMost = 99, kHighestPrice = 9999999;
  petInfoUI->SetPet(_curPet);
  text持有数量->SetText(
      Replace(Lng::GetText("UI.持有数量_M只"), "$0", MainData::role->getMyPetCountByPID(_curPet->pId)));
  button_上架->interactable = _curPet->petNum > 0;
  input数量->Set理论上限(std::min(_curPet->petNum, kMost));
  // Each choice puts the price back to the least allowed, so one typed for another pet is not
  // carried over.
  input单价->min = input单价->curValue = LeastPrice(*_curPet->Seed());
  input单价->Set理论上限(kHighestPrice);
}

void MonsterShopSellUI::Frame() {
  text总价->SetText(Concat(Lng::GetText("UI.出售总价_"), 出售总价(), Lng::GetText("Main.钻石")));
}

// --- selling ---

void MonsterShopSellUI::Btn_寄售() {
  if (!_curPet) return;
  String text =
      Replace(Lng::GetText("UI.交易所寄售提醒"), "$0", GameUtil::GetStringWithColor(Concat(出售总价()), 1));
  MessageBox::Show(Lng::GetText("UI.寄售"), Replace(text, "$1", PetsText(_curPet->pId, 出售数量())),
                   Handler<>(this, &MonsterShopSellUI::Offer), [] {});
}

void MonsterShopSellUI::Offer() {
  // The window closes without waiting for the answer, so the cell and the callback are copied. For
  // cell 2 and the ids "17,23" it looks up offer 23; a cell outside the list or an unknown offer
  // calls nothing.
  auto offered = [cell = 货柜编号, done = onComplete] {
    const TD_PetExchange& exchange = *MainData::role->myPetExchange;
    auto ids = Split(exchange.mySellIds.view(), ',');
    if (cell < 1 || size_t(cell) > ids.size()) return;
    Ref<TD_PetExchangeSell> offer = exchange.mySells.Get(ParseInt(ids[size_t(cell) - 1]).value_or(0));
    if (offer && done) done(offer);
  };
  Ask(New<UL_villagecp_petExchange_sellPet>(货柜编号, _curPet->mypId, 出售数量(), 出售单价(),
                                            platform::Device::Instance().id),
      offered);
  Btn_关闭();
}

void MonsterShopSellUI::Btn_怪兽信息() {
  if (_curPet) OpenScreen("IllustratedHandbookPetView", _curPet->Seed().Get());
}

void MonsterShopSellUI::Btn_关闭() {
  UIManager::HideView(&Owner(), UIManager::PopHideViewType::上下浮动);
}

}  // namespace game
