// How the traffic with the servers shows itself to the player.
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "net/commands.h"
#include "net/http_client.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

void HttpClient::ShowWaiting() {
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

void GameExecute::Exec(GameCmdContext& ctx, CMD_ShowMsg& cmd) {
  if (ctx.dontShowError) return;
  if (ctx.code < 0) {
    MainData::isError = true;
    MessageBox::Show(Lng::GetText("UI.错误"), cmd.msg, [] { GameUtil::LoadScene("Scenes/Login.scene"); });
  } else {
    MessageBox::Show(Lng::GetText("UI.信息"), cmd.msg, MessageBox::Callback());
  }
}

}  // namespace game
