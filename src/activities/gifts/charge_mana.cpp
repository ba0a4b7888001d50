/*
 * Offers free stamina when the server's rule says that it is due, and counts down to the next time
 * when it is not. Started fills the texts from the rule, Frame keeps the main text and the button
 * in step with it, and a click on the button sends the request.
 */
#include "activities/gifts/charge_mana.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/player_level.h"
#include "data/seeds/server_config.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(ChargeMana, "ChargeMana")
SCREEN(ChargeMana, [](const Argument&) { ChargeMana::Show(); })

using Way = UIManager::PopHideViewType;

static const Ref<SD_ManaSetting>& Rule() {
  return MainData::sd_allseeds2->manaSetting;
}

void ChargeMana::Show() {
  UIManager::AddUI("UI/ChargeMana/ChargeMana", Way::上下浮动);
}

void ChargeMana::Started() {
  // Kept apart from the widget, because Frame overwrites the widget's text with the countdown and
  // needs this one back later.
  mainText = Replace(uiControlTextPageMain->GetText(), "$0", Rule()->receiveNum);
  uiControlTextPage->SetText(
      Replace(Lng::GetText("ChargeMana.额外体力说明"), "$0", Rule()->receiveTime.Count()));
}

void ChargeMana::Frame() {
  bool isDue = Rule()->Has体力奖励();
  领取按钮->interactable = isDue;
  // Never below 0, so a time that has just passed shows as zero instead of a negative countdown.
  int left = std::max(0, Rule()->下次兑奖时间 - MainData::ServerTimeInt());
  uiControlTextPageMain->SetText(
      isDue ? mainText
            : Replace(Lng::GetText("ChargeMana.剩余时间模版"), "$0", TimeUtil::GetTimeText_HHMMSS(left)));
}

void ChargeMana::BtnGetMana() {
  constexpr int kMost = 199;
  // With 199 the claim still goes out; from 200 on it is refused here, without asking the server.
  if (MainData::role->mana > kMost) {
    InfoBox::Notice(Lng::GetText("UI.体力达到200及以上无法领取"));
    return;
  }
  Ask(New<UL_villagecp_user_manaReceive>(Rule()->receiveNum),
      [] { MainData::role->UpdateDailyTaget("manaFree", 1); });
}

void ChargeMana::BtnClose() {
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

}  // namespace game
