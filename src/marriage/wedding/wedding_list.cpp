/*
 * Lists the weddings saved on the device and lets the player visit one or give a present. Enabled
 * loads the saved list and asks the server for a refresh, and the grid is filled when that is
 * answered. Taps on a cell come back to WeddingListUI, which passes them to GiveToPair or
 * WeddingUI.
 */
#include "marriage/wedding/wedding_list.h"

#include "core/main_data.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "marriage/marry_manager.h"
#include "marriage/wedding/wedding_ui.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(WeddingListUI, "WeddingListUI")
REGISTER(WeddingListItemUI, "WeddingListItemUI")
SCREEN(WeddingListUI, [](const Argument&) { WeddingListUI::Show(); })
NEWS(WeddingListUI, [] { return MainData::role->marryManger()->NeedShow婚礼列表小助手(); })

void WeddingListUI::Show() {
  UIManager::AddUI("UI/Marry/WeddingListUI", UIManager::PopHideViewType::上下浮动);
}

void WeddingListUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

// Loading the weddings again leaves out those that have ended.
void WeddingListUI::Enabled() {
  if (!MainData::role) return;
  WeddingSave* save = WeddingSave::Instance();
  save->Load(MainData::role->uId);
  // The list is taken after Load, which puts a new one into infos; taken earlier, it would still
  // hold the ended weddings.
  Ask(this, New<UL_user_couple_refreshWeddings>(),
      [this, weddings = save->infos](GameCmdContext&) { list->SetDataSource(weddings); });
}

void WeddingListUI::OnItem随礼(WeddingListItemUI* cell) {
  // The cell is passed as the widget, so it is refreshed only if it still exists when the answer
  // comes.
  if (cell->Wedding()) GiveToPair(cell, cell->Wedding(), [cell] { cell->Refresh(); });
}

void WeddingListUI::OnItem参加(WeddingListItemUI* cell) {
  if (cell->Wedding()) WeddingUI::Show(cell->Wedding()->cId);
}

void WeddingListItemUI::Refresh() {
  bg->SetImage(data->wSize);
  cs->SetIdx(data->wSize);
  desc->SetText(Concat(ShownName(data->uName1), "&", ShownName(data->uName2), "\n",
                       TimeUtil::GetDateText_HHMMSS(data->wsTime), "~",
                       TimeUtil::GetDateText_HHMMSS(data->weTime)));
  ShowGift();
}

void WeddingListItemUI::Enabled() {
  // A cell can be enabled before it has its wedding; Refresh then sets the button later.
  if (data) ShowGift();
}

void WeddingListItemUI::ShowGift() {
  int me = MainData::role->uId;
  // The pair can't give a present to themselves, and a guest gives only once.
  gift->SetActive(!data->gifted && me != data->uId1 && me != data->uId2);
}

}  // namespace game
