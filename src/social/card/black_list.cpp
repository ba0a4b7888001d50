/*
 * Lists the muted players and lets the player unmute them row by row. Each row sends its own
 * request and, once that is answered, takes its entry out of the form's list.
 */
#include "social/card/black_list.h"

#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(BlackListForm, "BlackListForm")
REGISTER(BlackListItem, "BlackListItem")

void BlackListForm::Show(std::function<void()> closed) {
  Node* panel = UIManager::AddUI("UI/UserCard/BlackList/BlackListForm", UIManager::PopHideViewType::上下浮动);
  panel->Get<BlackListForm>()->Setting(std::move(closed));
}

void BlackListForm::Setting(std::function<void()> closed) {
  Callback_Closed = std::move(closed);
  list = DataManager_UserCard::myBlackList();
  list.Ensure();
  listview->SetDataSource(list);
}

void BlackListForm::Frame() {
  // Checked every frame, so the hint appears as soon as the last row is removed, without the row
  // having to report it.
  text说明->Owner().SetActive(list.Count() == 0);
}

void BlackListForm::Close() {
  // The callback is taken out of the field before it runs, so a second Close does not call it
  // again.
  if (auto closed = std::exchange(Callback_Closed, {})) closed();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void BlackListItem::Refresh() {
  textName->SetText(ShownName(data->uName));
}

void BlackListItem::Callback_Btn_取消() {
  if (Input::IsDoubleTap()) return;  // the next row slides under the finger
  Ask(blackListForm.Get(), New<UL_villagecp_nameCard_delBlacklist>(data->uId),
      [form = blackListForm.Get(), entry = data] { form->list.Remove(entry); });
}

}  // namespace game
