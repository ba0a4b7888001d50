#include "social/card/flowers.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/card/user_card.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(Bar_FlowerShow, "Bar_FlowerShow")
REGISTER(SendFlowerBarForm, "SendFlowerBarForm")

static constexpr auto kFloat = UIManager::PopHideViewType::上下浮动;

static DataManager_UserCard& Card() {
  return *DataManager_UserCard::instance();
}

static void RefreshCard() {
  if (auto* left = Page_UserCard_LeftView::GetInstance()) left->refreshTableView();
}

// --- the bar of the card ---

void Bar_FlowerShow::Refresh() {
  oldValue = Card().myFlowers();
  text花数->SetText(Concat(oldValue));
  Ref<SD_VipPrivilege> privilege = MainData::role->GetVipPrivilege();
  trsBtn->SetActive(!Card().ItsMe() && privilege && privilege->sendFlower);
}

void Bar_FlowerShow::Frame() {
  if (Card().myFlowers() != oldValue) Refresh();
}

void Bar_FlowerShow::Callback_Btn_送花() {
  SendFlowerBarForm::Show(RefreshCard);
}
void Bar_FlowerShow::Callback_Btn_收花记录() {
  FlowerLogForm::Show(false);
}

// --- sending ---

void SendFlowerBarForm::Show(std::function<void()> closed) {
  Node* panel = UIManager::AddUI("UI/UserCard/SendFlowerForm/SendFlowerBarForm", kFloat);
  panel->Get<SendFlowerBarForm>()->Setting(std::move(closed));
}

void SendFlowerBarForm::Setting(std::function<void()> closed) {
  Callback_Closed = std::move(closed);
  text模版I = Replace(Lng::GetText("UserCard.送花TEXT"), "$0", ShownName(Card().gameUser()->uName));
  text模版II = Lng::GetText("UserCard.送花TEXTII");
  trackBar->minValue = 1;
  trackBar->maxValue = count可送最大数量;
  SetFlowerCountBar(1);
  Callback_OnSliderChanged();
  newDay.Add({this, &SendFlowerBarForm::Callback_OnSliderChanged});  // the first ones are cheap again
}

void SendFlowerBarForm::Callback_OnSliderChanged() {
  int n = Count(), mana = DataManager_UserCard::senderRewardMana() * n;
  String price = Concat(DataManager_UserCard::GetCurFlowerPrice(n));
  lableTextI->SetText(Replace(Replace(text模版I, "$1", n), "$2", price));
  lableTextII->SetText(
      Replace(Replace(text模版II, "$3", mana), "$4", DataManager_UserCard::goterRewardReputation() * n));
  lableValue->SetText(Concat(n));
}

void SendFlowerBarForm::Callback_Btn_确实() {
  constexpr int kLast = 2147483647;
  int n = Count(), before = MainData::role->mana;
  if (n < 1 || !MessageBox::Show满足钻石(DataManager_UserCard::GetCurFlowerPrice(n))) return;
  Ref<GD_Role> user = Card().gameUser();
  auto sent = [self = Ptr<SendFlowerBarForm>(this), n, before](GameCmdContext& ctx) {
    GD_Role& me = *MainData::role;
    me.SetTimesSendFlower(me.timesSendFlower() + n);
    BonValue flowers = ctx.response["otherNameCard"]["myflower"]["flower"];
    if (flowers) Card().SetMyFlowers(flowers.AsInt());
    InfoBox::Notice(Replace(Lng::GetText("User.获得体力"), "$0", me.mana - before));
    if (self) self->Close();
    RefreshCard();
  };
  Ask(New<UL_villagecp_nameCard_sendFlower>(user->serverId, user->uId, n, kLast), sent, {.uId = user->uId});
}

void SendFlowerBarForm::Close() {
  if (auto closed = std::exchange(Callback_Closed, {})) closed();
  UIManager::RemoveUI(&Owner(), kFloat);
}

}  // namespace game
