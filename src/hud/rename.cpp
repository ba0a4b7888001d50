/*
 * Runs the two dialogs that change who the player is. Both send the choice to the server, and on
 * its answer fit the head to the sex, tell the chat and report progress to the tasks.
 * ChangeNameSex changes the role only when the answer is there; InputSex changes it at once and
 * keeps the last confirmed sex in `known`, from which Close restores it.
 */
#include "hud/rename.h"

#include "chat/im/im.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/rules/heads.h"
#include "data/seeds/server_config.h"
#include "data/seeds/social.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(ChangeNameSex, "ChangeNameSex")
REGISTER(InputSex, "InputSex")
SCREEN(ChangeNameSex, [](const Argument&) { ChangeNameSex::Show({}); })
SCREEN(InputSex, [](const Argument&) { InputSex::Show({}); })

static constexpr auto kMove = UIManager::PopHideViewType::上下浮动;

void ChangeNameSex::Show(std::function<void()> closed) {
  if (Node* panel = UIManager::AddUI("UI/ChangeNameSex/ChangeNameSex", kMove))
    panel->Get<ChangeNameSex>()->Callback_Closed = std::move(closed);
}

void ChangeNameSex::Started() {
  toggle_女->SetOn(MainData::role->sex == SD_SexEnum::女);
  toggle_男->SetOn(MainData::role->sex == SD_SexEnum::男);
}

// The answer about the sex may have brought the head already, but the widgets that show it haven't been told.
static void FitAvatar(SD_SexEnum sex) {
  // The role is held through the request, so the event reaches the player who asked even if
  // another has logged in since.
  Ref<GD_Role> player = MainData::role;
  String fitting = HeadRules::Fitting(player->uAvatar, sex);
  // With the head already right there is nothing to send, but the event still has to be fired.
  if (fitting == player->uAvatar) return player->FireOnHeadChange();
  player->uAvatar = fitting;
  Ask(New<UL_villagecp_user_changeAvatar>(player->uAvatar), [player] { player->FireOnHeadChange(); });
}

void ChangeNameSex::Callback_Btn_确实() {
  if (MainData::role->Get改名卡数量() < 1) {
    InfoBox::Notice(Lng::GetText("UI.您没有驯兽师登记卡"));
    return;
  }
  String name = label内容->GetText();
  if (!GameUtil::Is合法用户名(name)) return;
  // Neither toggle need be on, and without this check the choice would fall to the male one.
  if (!toggle_女->IsOn() && !toggle_男->IsOn()) {
    InfoBox::Notice(Lng::GetText("Login.请选择性别"));
    return;
  }
  SD_SexEnum sex = toggle_女->IsOn() ? SD_SexEnum::女 : SD_SexEnum::男;
  // The dialog may be closed before the answer comes. The role is updated all the same; only
  // closing depends on `self`.
  Ptr<ChangeNameSex> self = this;
  Ask(New<UL_villagecp_user_changeUserName>(name, int(sex), SD_AllSeeds2::改名卡Id),
      [self](GameCmdContext& ctx) {
        GD_Role& player = *MainData::role;
        if (String changed = ctx.response.GetString("uName"); !changed.IsEmpty()) player.uName = changed;
        player.sex = SD_SexEnum(ctx.response.GetInt("sex"));
        FitAvatar(player.sex);
        // After FitAvatar, which has already put the new head into the role, so the chat gets name
        // and head together.
        IM::Instance()->UpdateInfo(player.uName, player.uAvatar);
        player.TaskManager()->Progress_Rename();
        player.TaskManager()->Progress_Resex();
        if (self) self->Close();
      });
}

void ChangeNameSex::Close() {
  // Emptied before the call, so a second Close, even from within the callback, doesn't run it
  // again.
  if (auto closed = std::exchange(Callback_Closed, {})) closed();
  UIManager::RemoveUI(&Owner(), kMove);
}

// --- the sex alone ---

void InputSex::Show(std::function<void()> closed) {
  if (Node* panel = UIManager::AddUI("UI/InputSex/InputSex", kMove))
    panel->Get<InputSex>()->callBack_closed = std::move(closed);
}

void InputSex::Started() {
  known = MainData::role->sex;
  if (known == SD_SexEnum::男) toggle_男->SetOn(true);
}

void InputSex::Btn_确定() {
  GD_Role& player = *MainData::role;
  player.sex = toggle_女->IsOn() ? SD_SexEnum::女 : SD_SexEnum::男;
  Ask(this,
      New<UL_user_base_updateBaseInfo>(nullptr, player.sex, nullptr, Concat(player.lng), Concat(player.lat),
                                       0),
      [this] {
        const GD_Role& player = *MainData::role;
        // Has to come before Dispose, whose Close would otherwise put the old sex back.
        known = player.sex;
        FitAvatar(player.sex);
        IM::Instance()->UpdateInfo(player.uName, player.uAvatar);
        Dispose();
      },
      {.to = Server::World});
}

void InputSex::Dispose() {
  MainData::role->TaskManager()->Progress_Resex();
  Close();
}

void InputSex::Close() {
  MainData::role->sex = known;  // the server may have refused the new one
  UIManager::RemoveUI(&Owner(), kMove);
}

void InputSex::Destroyed() {
  // Called here and not in Close, so it runs however the panel goes.
  if (callBack_closed) callBack_closed();
}

}  // namespace game
