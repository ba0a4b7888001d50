// How the traffic with the servers shows itself to the player.
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "engine/draw/text.h"
#include "net/commands.h"
#include "net/http_client.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

void HttpClient::ShowWaiting() {
  if (waitingUI)
    waitingUI->MoveToFront();  // a panel may have opened above it
  else
    waitingUI = UIManager::AddWaittingUI();
}

void HttpClient::HideWaiting(bool atOnce) {
  if (!waitingUI) return;
  if (atOnce) {
    waitingUI->DestroyNow();
  } else {
    UIManager::RemoveUI(waitingUI.Get(), UIManager::PopHideViewType::无变换, 0.2f);
  }
  waitingUI = nullptr;
}

// A screen asks several things at once; when all are refused for one reason, the player is told once.
static void Tell(const String& text) {
  static Ptr<MessageBox> unread;
  if (unread && unread->msg->GetText() == text) return;
  Node* box = MessageBox::Show(Lng::GetText("UI.信息"), text, [] { unread = nullptr; });
  unread = box ? box->Get<MessageBox>() : nullptr;
}

void GameExecute::Exec(GameCmdContext& ctx, CMD_ShowMsg& cmd) {
  if (ctx.dontShowError) return;
  if (ctx.code < 0) {
    if (std::exchange(MainData::isError, true)) return;  // one way back is enough
    Node* box =
        MessageBox::Show(Lng::GetText("UI.错误"), cmd.msg, [] { GameUtil::LoadScene("Scenes/Login.scene"); });
    if (box) box->Get<MessageBox>()->isFatal = true;
  } else {
    Tell(cmd.msg);
  }
}

}  // namespace game
