/*
 * Lists the proposals made to the player and brings the answer to one back to the list. A row
 * opens BeProposeInfoUI with its proposal and a closing callback. Agreeing or refusing sends a
 * request, and its reply settles the system message, closes the detail and runs the callback:
 * after a yes the list closes, after a no it loads again. Rows also depend on whether the player
 * has a partner, which Frame watches.
 */
#include "marriage/proposals/received.h"

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "marriage/marry_manager.h"
#include "marriage/proposals/sent.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(BeProposeHistoryUI, "BeProposeHistoryUI")
REGISTER(BeProposeHistoryItemUI, "BeProposeHistoryItemUI")
REGISTER(BeProposeInfoUI, "BeProposeInfoUI")
SCREEN(BeProposeHistoryUI, [](const Argument&) { BeProposeHistoryUI::Show(); })

// --- the list ---

void BeProposeHistoryUI::Show() {
  UIManager::AddUI("UI/Marry/BeProposeHistoryUI", UIManager::PopHideViewType::上下浮动);
}

void BeProposeHistoryUI::OnClose() {
  CloseProposals(*this);
}

void BeProposeHistoryUI::Started() {
  if (!MainData::role) return;
  // Opening the list counts as having seen the proposals, whatever the request brings.
  MainData::role->marryManger()->hasNewBePropose = false;
  Refresh();
}

// The player's own proposal may be accepted meanwhile.
void BeProposeHistoryUI::Frame() {
  bool now = MainData::role && MainData::role->HasCouple();
  // The exchange stores the new state and gives back the old one, so the rows are redrawn only in
  // a frame where it changes. As hasPartner starts as false, a player who already has a partner
  // causes one redraw in the first frame.
  if (std::exchange(hasPartner, now) != now) list->Refresh();
}

void BeProposeHistoryUI::Refresh() {
  Ask(this, New<UL_user_couple_getBePropose>(),
      [this](GameCmdContext& ctx) { ShowProposals(*list, *空, ctx.response["myBeProposes"]); });
}

void BeProposeHistoryUI::OnItem查看Click(ListViewItem* row) {
  using Code = BeProposeInfoUI::CallbakCode;
  Node* panel = UIManager::AddUI(*info, UIManager::PopHideViewType::Alpha变换);
  auto* detail = panel->Get<BeProposeInfoUI>();
  detail->SetData(As<TD_Propose>(row->Data()));
  detail->closeCallbak = [self = Ptr<BeProposeHistoryUI>(this)](Code code) {
    if (code == Code::同意)
      MessageBox::Show(Lng::GetText("UI.信息"), Lng::GetText("UI.恭喜你们结成爱心伙伴"), [] {});
    // The congratulation above needs no list and appears even if the list has gone; the steps
    // below work on it.
    if (!self) return;
    if (code == Code::同意) self->OnClose();
    if (code == Code::拒绝) self->Refresh();
  };
}

void BeProposeHistoryUI::OnItem头像Click(ListViewItem* row) {
  if (auto* proposal = As<TD_Propose>(row->Data())) UserCardUI::Show(proposal->sId1, proposal->uId1);
}

void BeProposeHistoryItemUI::Refresh() {
  using State = TD_ProposeStateEnum;
  State answer = data->state;
  // Only this local copy changes, not the record. An open proposal thus loses its button once the
  // player has a partner.
  if (answer == State::未处理 && MainData::role->HasCouple()) answer = State::已婚;  // there is a partner now
  bool isOpen = answer == State::未处理;
  head->SetUrl(data->uAvatar1);
  time->SetText(TimeUtil::GetDateText_YYMMDD(data->time));
  info->SetText(Replace(Lng::GetText("UI.M向你发出了结为爱心伙伴的请求"), "$0", ShownName(data->uName1)));
  btn查看->SetActive(isOpen);
  state->Owner().SetActive(!isOpen);
  if (answer == State::已婚) state->SetText(Lng::GetText("UI.对方已有爱心伙伴"));
  if (answer == State::拒绝) state->SetText(Lng::GetText("UI.你被拒绝了"));
}

// --- one of them ---

void BeProposeInfoUI::SetData(const Ref<TD_Propose>& proposal) {
  data = proposal;
  if (!data) return;
  head->SetUrl(data->uAvatar1);
  uName->SetText(ShownName(data->uName1));
  msg->SetText(data->msg);
}

void BeProposeInfoUI::On同意Click() {
  if (data) Answer(New<UL_user_couple_agree>(data->Id), CallbakCode::同意);
}

void BeProposeInfoUI::On拒绝Click() {
  if (data) Answer(New<UL_user_couple_refuse>(data->Id), CallbakCode::拒绝);
}

void BeProposeInfoUI::Answer(Ref<Base_Upload> request, CallbakCode code) {
  Ask(this, request, [this, code](GameCmdContext&) {
    // The proposal's Id is needed here, so the message is settled before Close removes the panel.
    MainData::role->MessageManager()->systemMessageManager->Settle(SystemMessageType::爱心伙伴邀请通知,
                                                                   data->Id);
    Close(code);
    InstructionManager_Message::HeartBeat();
  });
}

void BeProposeInfoUI::Close(CallbakCode code) {
  // The callback is copied into the lambda, so that it does not depend on the panel still being
  // there.
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f, [call = closeCallbak, code] {
    if (call) call(code);
  });
}

}  // namespace game
