/*
 * Lists the masters the server proposes and sends a request to the one the player picks. Show adds
 * the panel and calls Setting, which starts the search; its reply fills the shared
 * dataMasterSelector and then the list. A row passes its taps on to the form, which either reports
 * that the request was sent or, if the player has a master after the reply, moves on to StudyForm.
 */
#include "social/mentors/select_master.h"

#include "core/lng.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "social/mentors/study_form.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(SelectMasterForm, "SelectMasterForm")
REGISTER(SelectMasterFormListItem, "SelectMasterFormListItem")

void SelectMasterForm::Show() {
  Node* panel = UIManager::AddUI("UI/Mentorship/SelectMasterForm", UIManager::PopHideViewType::Alpha变换);
  panel->Get<SelectMasterForm>()->Setting();
}

void SelectMasterForm::Started() {
  DataManager_Mentorship::NoteShown();
}

void SelectMasterForm::Setting() {
  text拜师提示->SetText(GameUtil::AdjustOldTextWithColor(Lng::GetText("UI.拜师提示")));
  Ask(New<UL_villagecp_mentor_searchMaster>(),
      [self = Ptr<SelectMasterForm>(this)](GameCmdContext& ctx) {
        // The result is stored in the shared object first; the form may be closed before the reply
        // comes, so it is checked before its list is touched.
        auto& masters = DataManager_Mentorship::instance()->dataMasterSelector;
        masters = BonUtil::ToObj<List<Ref<GD_Role>>>(ctx.response["Master"]);
        // Guards against a reply that yields no list.
        masters.Ensure();
        if (self) self->listView->SetDataSource(masters);
      },
      {.on = On::AnyReply});
}

void SelectMasterForm::Callback_ItemClicked(const SelectMasterFormListItem* tapped) {
  // Every row is set, not just the tapped one, so the previous mark goes away.
  for (auto* row : listView->Owner().GetAllBelow<SelectMasterFormListItem>())
    row->trsBg->SetActive(row == tapped);
}

void SelectMasterForm::Callback_拜师Clicked(const GD_Role& master) {
  if (DataManager_Mentorship::Get当前的师傅()) return;
  Ask(this, New<UL_villagecp_mentor_baishi>(master.uId, master.serverId), [this] {
    // Still without a master after the reply, the request only waits for an answer, and the form
    // stays open for asking others.
    if (!DataManager_Mentorship::Get当前的师傅()) {
      InfoBox::Notice(Lng::GetText("Mentorship.拜师请求已发送"));
      return;
    }
    // With a master, offers from other masters can't be accepted any more.
    DataManager_Mentorship::SettleRequests();
    StudyForm::Show();
    Close();
  });
}

void SelectMasterForm::Callback_Btn_帮助() {
  MessageBox::Show(Lng::GetText("Main.帮助"), Lng::GetText("Mentorship.徒弟帮助"), [] {});
}

void SelectMasterForm::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void SelectMasterFormListItem::Refresh() {
  roleHeadUI->SetUrl(data->uAvatar);
  textName->SetText(ShownName(data->uName));
  textLevel->SetText(GameUtil::多语言替换级别X(Concat(data->level)));
  sexUI->Setting(int(data->sex));
}

void SelectMasterFormListItem::Clicked拜师() {
  btn->interactable = false;  // each is asked once
  slectMasterForm->Callback_拜师Clicked(*data);
}

}  // namespace game
