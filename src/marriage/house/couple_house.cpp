/*
 * Fills the couple's panel from the player's role and the couple record, and leads from there to
 * feeding, wedding and divorce. Started keeps the record in data, which Refresh and the buttons
 * then read. Adopting a pet and divorcing go through Ask, and the panel changes in the callback.
 */
#include "marriage/house/couple_house.h"

#include "chat/messages/message_manager.h"
#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "data/rules/couples.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "marriage/house/feeding.h"
#include "marriage/marry_manager.h"
#include "marriage/wedding/countdown.h"
#include "marriage/wedding/reservation.h"
#include "marriage/wedding/wedding_ui.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "res/icons.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(CoupleHouseUI, "CoupleHouseUI")
REGISTER(CoupleHousePetListItemUI, "CoupleHousePetListItemUI")

// --- opening ---

CoupleHouseUI* CoupleHouseUI::Show() {
  return UIManager::AddUI("UI/Couple/CoupleHouseUI", UIManager::PopHideViewType::Alpha变换)
      ->Get<CoupleHouseUI>();
}

void CoupleHouseUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void CoupleHouseUI::Started() {
  data = MainData::role->myCouple;
  // Refresh reads data without a check, so it runs only when there is a couple.
  if (data) Refresh();
}

// --- what it shows ---

void CoupleHouseUI::Refresh() {
  const Ref<GD_Role>& me = MainData::role;
  head1->SetRole(me);
  head2->SetUrl(data->uAvatar);
  uName1->SetText(ShownName(me->uName));
  uName2->SetText(ShownName(data->uName));
  loginTime1->SetText(GetDateStr(me->lastLogin));
  loginTime2->SetText(GetDateStr(data->lastLogin));
  wTime->SetText(Replace(Lng::GetText("Marry.纪念日"), "$0", TimeUtil::GetDateText_YYMMDD(data->cTime)));
  cLv->SetText(GameUtil::多语言替换X级(Concat(data->lv)));
  cExp->SetText(Concat(data->exp, "/", data->expMax));
  ShowShare(expMask, data->exp, data->expMax);
  petList->SetDataSource(MainData::sd_allseeds()->couplePet());
}

String CoupleHouseUI::GetDateStr(int time) {
  // Counts whole spans of kDay since the login, not calendar dates: 1.9 spans are cut to 1, which
  // reads as yesterday. A time ahead of the server's clock reads as today.
  int days = int((MainData::ServerTime() - time) / kDay);
  if (days > 1) return Concat(days, Lng::GetText("Arena.N天前"));
  return Lng::GetText(days == 1 ? "Main.昨天" : "Main.今天");
}

void ShowShare(const Ptr<Node>& bar, int held, int needed) {
  // Nothing needed counts as full, which also avoids dividing by zero. The width comes from the
  // parent, not from the bar's last width, so repeated calls don't add up: 30 of 120 in a parent
  // 200 wide gives 50.
  float part = needed > 0 ? Clamp(float(held) / float(needed), 0, 1) : 1;
  bar->SetSize({part * bar->Parent()->Size().x, bar->Size().y});
}

// --- pets ---

void CoupleHousePetListItemUI::SetData(Object* value) {
  data = As<SD_CouplePet>(value);
  if (!data) return;
  sprite->SetSprite(ResLoad::Load夫妻宝宝(data->Id), "stand");
  Refresh();
}

void CoupleHousePetListItemUI::Refresh() {
  enum { kLocked, kFree, kOwned };
  const GD_Role& me = *MainData::role;
  bool isOwned = me.myCouplePets.Has(data->Id);
  // Owning a pet comes before the level, so an owned one is never shown as locked. With reqLv 3, a
  // couple at 2 sees the lock and at 3 the free page.
  bool isLocked = !isOwned && (!me.myCouple || me.myCouple->lv < data->reqLv);
  btn->SetEnabled(isOwned);
  pages->SetIdx(isOwned ? kOwned : isLocked ? kLocked : kFree);
  if (isLocked) cLv->SetText(Replace(Lng::GetText("Marry.要求亲密等级"), "$0", data->reqLv));
}

void CoupleHouseUI::On宝宝点击(ListViewItem* row) {
  auto* kind = As<SD_CouplePet>(row->Data());
  if (!kind || data->lv < kind->reqLv) return;
  if (MainData::role->myCouplePets.Has(kind->Id)) {
    CouplePetFeedUI::Show(kind->Id);
    return OnClose();
  }
  Ask(row, New<UL_user_couple_getPet>(kind->Id),
      [row](GameCmdContext&) { static_cast<CoupleHousePetListItemUI*>(row)->Refresh(); });
}

// --- the wedding, and the end ---

void CoupleHouseUI::On婚礼() {
  using State = TD_WeddingStateEnum;
  // The countdown shows only while a booked wedding is still ahead: with wsTime 1000 it opens at
  // 999, and at 1000 the wedding itself does.
  if (data->wState == State::无)
    ReservationUI::Show();
  else if (data->wState == State::已预订 && MainData::ServerTimeInt() < data->wsTime)
    WeddingCountdownUI::Show();
  else
    WeddingUI::Show(data->cId);
  OnClose();
}

// Divorce is free once the partner has stayed away for days.
void CoupleHouseUI::On离婚() {
  bool isFree = MainData::ServerTime() - data->lastLogin >= CoupleRules::kForgotten * kDay;
  // This price is named in the question, then checked and sent by Divorce, so the player pays what
  // was shown even if the partner logs in meanwhile.
  int price = isFree ? 0 : MainData::sd_allseeds()->couple()->divorceFB;
  String text = Replace(Lng::GetText(isFree ? "Marry.免费离婚" : "Marry.花钻离婚"), "$0", price);
  MessageBox::Show(
      Lng::GetText("UI.解除爱心伙伴关系"), text,
      [self = Ptr<CoupleHouseUI>(this), price] {
        if (self) self->Divorce(price);
      },
      [] {});
}

void CoupleHouseUI::Divorce(int price) {
  if (MainData::role->FBMoney < price) return void(InfoBox::Refuse(Lng::GetText("Main.钻石不够")));
  Ask(this, New<UL_user_couple_divorce>(price), [this](GameCmdContext&) {
    MarryManger::KillCouple();
    OnClose();
    InstructionManager_Message::HeartBeat();
  });
}

}  // namespace game
