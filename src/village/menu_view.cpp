/*
 * Copies the player's record into the texts and the experience bar once every nine frames.
 */
#include "village/menu_view.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/player_level.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"

namespace game {

REGISTER(MenuView, "MenuView")

void MenuView::Frame() {
  constexpr int kPause = 9;
  // After a refresh the count runs from 8 to 0, so eight frames are skipped. While there is no
  // role it falls below zero, so one that arrives later is shown at once.
  if (updateTick-- > 0 || !MainData::role) return;
  updateTick = kPause - 1;
  const GD_Role& player = *MainData::role;
  Ref<SD_UserUpLevel> curve = MainData::sd_allseeds()->UserUpLevel();
  int needed = curve ? curve->getNewUpLevelExp(player.level) : 0;
  等级->SetText(Concat(player.level));
  // 30 of 120 fills a quarter. A missing curve gives 0 needed, which leaves the bar empty instead
  // of dividing by zero.
  经验->fillAmount = needed > 0 ? Clamp(float(player.levelExp) / float(needed), 0, 1) : 0;
  经验值->SetText(Concat(player.levelExp, "/", needed));
  昵称->SetText(player.uName.IsEmpty() ? Lng::GetText("Login.未取名") : player.uName);
  金币->SetText(GameUtil::BigNumberToString(player.money));
  食物->SetText(GameUtil::BigNumberToString(player.goodsNum));
  钻石->SetText(GameUtil::BigNumberToString(player.FBMoney));
  体力->SetText(Concat(player.mana));
}

}  // namespace game
