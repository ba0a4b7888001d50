/*
 * Shows the player's own proposals and holds what the sent and the received list share. Each list
 * asks for its own array and passes it to ShowProposals, which reads, sorts and displays it; the
 * rows then fill themselves from their records. Closing goes through CloseProposals, since a list
 * may stand alone or inside the window with both.
 */
#include "marriage/proposals/sent.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(ProposeHistoryUI, "ProposeHistoryUI")
REGISTER(ProposeHistoryItemUI, "ProposeHistoryItemUI")
REGISTER(ProposeAllHistoryUI, "ProposeAllHistoryUI")

// --- both lists ---

List<Ref<TD_Propose>> ReadProposals(const BonValue& array) {
  auto proposals = List<Ref<TD_Propose>>::NewEmpty();
  for (const BonValue& each : array.AsBonArray()) {
    auto proposal = New<TD_Propose>();
    proposal->FromBon(each.AsBonDocument());
    proposals.Add(proposal);
  }
  // The order goes by Id, not by the time that the rows show: 12 comes before 9.
  proposals.Sort([](const auto& a, const auto& b) { return a->Id > b->Id; });
  return proposals;
}

void ShowProposals(ListView& list, Node& none, const BonValue& array) {
  auto proposals = ReadProposals(array);
  // An empty result is set, too, so that rows from an earlier reply do not stay.
  list.SetDataSource(proposals);
  none.SetActive(proposals.Count() == 0);
}

void CloseProposals(Component& list) {
  // Inside ProposeAllHistoryUI the whole window is removed, not just the page; a list opened by
  // itself removes its own panel.
  auto* window = list.Owner().GetAbove<ProposeAllHistoryUI>();
  UIManager::RemoveUI(window ? &window->Owner() : &list.Owner(), UIManager::PopHideViewType::上下浮动);
}

void ProposeAllHistoryUI::Show() {
  UIManager::AddUI("UI/Marry/ProposeAllHistoryUI", UIManager::PopHideViewType::上下浮动);
}

void ProposeAllHistoryUI::Btn_关闭() {
  CloseProposals(*this);
}

// --- the sent ones ---

void ProposeHistoryUI::Show() {
  UIManager::AddUI("UI/Marry/ProposeHistoryUI", UIManager::PopHideViewType::上下浮动);
}

void ProposeHistoryUI::OnClose() {
  CloseProposals(*this);
}

void ProposeHistoryUI::Started() {
  if (!MainData::role) return;
  Ask(this, New<UL_user_couple_getMyPropose>(),
      [this](GameCmdContext& ctx) { ShowProposals(*list, *空, ctx.response["myProposes"]); });
}

void ProposeHistoryItemUI::Refresh() {
  using State = TD_ProposeStateEnum;
  // These rows show the second player, who was asked; the received ones show the first.
  head->SetUrl(data->uAvatar2);
  time->SetText(TimeUtil::GetDateText_YYMMDD(data->time));
  info->SetText(Replace(Lng::GetText("UI.你向M发出了结为爱心伙伴的请求"), "$0", ShownName(data->uName2)));
  state->SetText(Lng::GetText(data->state == State::拒绝   ? "UI.你被拒绝了"
                              : data->state == State::已婚 ? "UI.对方已有爱心伙伴"
                                                           : "UI.对方正在考虑"));
}

}  // namespace game
