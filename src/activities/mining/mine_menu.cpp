/*
 * Redraws the mine's labels from current data in each frame and turns button presses into a map
 * reset or the mining of all ores. A reset passes a quota check and a confirmation form, and
 * BtnResetOk then changes the map. Mining everything goes through a chain of checks, any of which
 * can end it, before StartAutoMine hands over to the view. When the view reports completion,
 * isAutoMine is set, and Frame then hides what a single dig would cost.
 */
#include "activities/mining/mine_menu.h"

#include "activities/mining/mine_manager.h"
#include "activities/mining/mine_view.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/rules/mine.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/vip.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(MineMenuView, "MineMenuView")

using Way = UIManager::PopHideViewType;

static DataManager_Mine& Mine() {
  return *DataManager_Mine::instance();
}

void MineMenuView::Started() {
  trsHelpForm->SetActive(false);
  禁止操作->SetActive(false);
  trsResetForm->SetActive(false);
  RefreshReset();
}

// Diamonds bought meanwhile may have raised the VIP level.
void MineMenuView::Enabled() {
  // From this VIP level the plain button is shown. Below it the button with the cost hint appears
  // instead, provided the privilege allows automatic mining, so the two are never visible
  // together. Without a privilege record both stay hidden.
  constexpr int kFreeLevel = 10;
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  bool isHigh = vip && vip->vipLevel >= kFreeLevel;
  trsResetBtn->SetActive(vip && vip->resetMineTimes > 0);
  trsButAutoMine->SetActive(isHigh);
  trsButAutoMine_花费提示->SetActive(vip && !isHigh && vip->允许自动挖矿());
}

void MineMenuView::Frame() {
  const Ref<TD_Mine>& record = MainData::role->myMine;
  trsDouble->SetActive(record && record->isDouble);
  // Until the view has created its map, left equals kinds, so the label starts at zero found. With
  // 10 kinds and 7 left it reads 3/10.
  int kinds = Mine().Get每图矿产种数(), left = view->mapData ? view->mapData->Get剩余矿格数() : kinds;
  txtMineCount->SetText(
      Replace(Lng::GetText("Mine.矿藏数量"), "$0", String(Concat(kinds - left, "/", kinds))));
  // With 5 free digs and 3 done, freeLeft is 2 and the label reads 2/5. After the fifth it is 0,
  // isPaid becomes true and the price takes the label's place.
  int free = Mine().Get每图免费挖矿次数(), freeLeft = free - Mine().Get_本图已挖矿次数();
  bool isPaid = freeLeft < 1;
  镐->SetActive(!isAutoMine);
  obj_花费->SetActive(isPaid && !isAutoMine);
  txtFreeTimes->Owner().SetActive(!isPaid && !isAutoMine);
  if (isPaid)
    txtFBMoney->SetText(Concat(Mine().GetBuyMineTimesFBPrice()));
  else
    txtFreeTimes->SetText(
        Replace(Lng::GetText("Mine.免费挖掘次数"), "$0", String(Concat(freeLeft, "/", free))));
  int resets = Mine().Get本日可重置次数();
  // Hides the whole group around the label, not just the number, once no reset is left today.
  txtRestTimes->Owner().Parent()->SetActive(resets > 0);
  txtRestTimes->SetText(Concat(resets));
}

void MineMenuView::BtnClose() {
  FullWindowManager::Instence()->Back();
}

void MineMenuView::BtnHelp() {
  OpenScreen("MiniGame002", true);  // to practise
}

void MineMenuView::BtnHelpClose() {
  UIManager::HideView(trsHelpForm.Get(), Way::缩放变换小变大);
}

void MineMenuView::BtnBag() {
  OpenScreen("BagUI");
}

// --- a new map ---

static String ResetText() {
  String text = Replace(Lng::GetText("Mine.重置说明"), "$0", Mine().Get_刷图价格());
  return Replace(text, "$1", Mine().Get本日可重置次数());
}

void MineMenuView::RefreshReset() {
  txtRestInfo->SetText(GameUtil::AdjustOldTextWithColor(ResetText()));
}

void MineMenuView::RefreshReset枯竭版() {
  // Uses the same label as RefreshReset, with the notice of exhaustion put before the usual price
  // and quota.
  txtRestInfo->SetText(
      GameUtil::AdjustOldTextWithColor(Concat(Lng::GetText("Mine.矿藏已枯竭内容"), "\n", ResetText())));
}

void MineMenuView::枯竭重置() {
  if (!Mine().Is本日还可重置()) {
    InfoBox::Notice(Lng::GetText("Mine.矿藏枯竭"));
    return;
  }
  RefreshReset枯竭版();
  UIManager::PopView(trsResetForm.Get(), Way::缩放变换小变大);
}

// The text is written anew before the form opens, because 枯竭重置 shares the form and may have left
// its longer text there.
void MineMenuView::BtnReset() {
  if (!Mine().Is本日还可重置()) {
    InfoBox::Notice(Lng::GetText("Mine.今日重置次数已满"));
    return;
  }
  RefreshReset();
  UIManager::PopView(trsResetForm.Get(), Way::缩放变换小变大);
}

void MineMenuView::BtnResetCancle() {
  UIManager::HideView(trsResetForm.Get(), Way::缩放变换小变大);
}

void MineMenuView::BtnResetOk() {
  // The quota is checked again here, since the form may have stayed open after BtnReset checked
  // it.
  if (!Mine().Is本日还可重置()) {
    InfoBox::Notice(Lng::GetText("Mine.今日重置次数已满"));
    return;
  }
  isAutoMine = false;
  if (!MessageBox::Show满足钻石(Mine().GetResetMapFBPrice())) return;
  view->mapData->Reset();
  trsResetForm->SetActive(false);
}

// --- all ores at once ---

void MineMenuView::BtnAutoMine() {
  // An ore that flies up has been dug already, but is still on the map.
  if (Mine().is正在挖矿动画 || view->trsEffectRoot->ChildCount() > 0) return;
  // The day has changed, so the counters held here are outdated. The press only refreshes them,
  // and the player has to press again.
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  if (!vip || !vip->允许自动挖矿()) {
    InfoBox::Notice(vip ? vip->允许自动挖矿_未开启提示() : Lng::GetText("Main.VIP等级不够"));
    return;
  }
  if (view->mapData->Get剩余矿格数() < 1) return view->ShowMsg矿藏枯竭();
  // Players from this level on skip both the price and the questions.
  if (MainData::role->level >= MineRules::kQuickIsFreeFrom) return StartAutoMine();
  int price = MainData::sd_allseeds()->Mine()->quickMineFB;
  if (!MessageBox::Show满足钻石(price)) return;
  auto start = Handler<>(this, &MineMenuView::StartAutoMine);
  // The question is wrapped in a function so that it appears only when the diamond confirmation
  // calls it. Mining starts from the answer to this second box, not from the first.
  auto ask = [start, price] {
    String text = Replace(Lng::GetText("Mine.自动挖矿询问"), "$0", price);
    MessageBox::Show(Lng::GetText("Mine.挖掘矿石"), text, start, {});
  };
  MessageBox::Show花费钻石确认(price, ask, {});
}

void MineMenuView::StartAutoMine() {
  // The view may finish after this menu has gone, so the callback tests the pointer before it sets
  // the flag.
  Ptr<MineMenuView> self = this;
  view->Try自动挖矿([self] {
    if (self) self->isAutoMine = true;
  });
}

}  // namespace game
