/*
 * Takes one proposal from the panel to the server. Show opens the panel and hands it the role, and
 * Started fills in the head, the prices and the invitation. A click on a ring checks the diamonds
 * and asks for consent, and only then does Send post the request; its reply closes the panel.
 */
#include "marriage/proposals/propose.h"

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(ProposeUI, "ProposeUI")

void ProposeUI::Show(const Ref<GD_Role>& role) {
  Node* panel = UIManager::AddUI("UI/Marry/ProposeUI", UIManager::PopHideViewType::上下浮动);
  // Started reads the role without a test, so it has to be set here, before the panel starts.
  panel->Get<ProposeUI>()->role = role;
}

void ProposeUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void ProposeUI::Started() {
  const List<int>& rings = MainData::sd_allseeds()->couple()->ringFBs;
  head->SetUrl(role->uAvatar);
  // The shorter list sets the limit, so neither is read past its end.
  for (int i = 0; i < prices.Count() && i < rings.Count(); ++i) prices[i]->SetText(Concat(rings[i]));
  邀请信息->SetText(Replace(Lng::GetText("UI.邀请M结为爱心伙伴"), "$0", ShownName(role->uName)));
}

void ProposeUI::On求婚Click(int ring) {
  int price = MainData::sd_allseeds()->couple()->ringFBs[ring];
  if (!MessageBox::Show满足钻石(price)) return;
  MessageBox::Show(
      Lng::GetText("UI.邀请结为爱心伙伴"),
      Replace(Lng::GetText("UI.花费N钻石邀请对方成为爱心伙伴"), "$0", price),
      [self = Ptr<ProposeUI>(this), ring] {
        // The panel may be gone by the time the box is answered.
        if (self) self->Send(ring);
      },
      [] {});
}

// If the player writes nothing, the usual words are sent.
void ProposeUI::Send(int ring) {
  const GD_Role& me = *MainData::role;
  String words = msg->GetText();
  if (words.IsEmpty()) {
    bool isMan = me.sex == SD_SexEnum::男;
    words = Replace(
        Lng::GetText(isMan ? "UI.M向你发出了结为爱心伙伴的请求" : "UI.M鼓足勇气向你发出了结为爱心伙伴的请求"),
        "$0", me.uName);
  }
  // The request counts rings from 1, the panel from 0: ring 0 is sent as 1.
  Ask(this, New<UL_user_couple_propose>(role->uId, words, ring + 1), [this](GameCmdContext&) {
    OnClose();
    InstructionManager_Message::HeartBeat();
  });
}

}  // namespace game
