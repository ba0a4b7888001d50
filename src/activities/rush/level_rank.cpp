/*
 * Opens the ranking window, requests the list from the server and shows it sorted by rank. The
 * reply is read from the role's myActRushLv rather than from a parameter, so ShowRanking must run
 * after the request has completed. Each list row then fills itself from its entry, and a tap on a
 * head opens the menu for that player. Closing the window drops the stored ranking.
 */
#include "activities/rush/level_rank.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(LevelRankUI, "LevelRankUI")
REGISTER(LevelRankListItem, "LevelRankListItem")
SCREEN(LevelRankUI, [](const Argument&) { LevelRankUI::Show(); })

using Way = UIManager::PopHideViewType;

void LevelRankUI::Show() {
  UIManager::AddUI("UI/LevelRankUI/LevelRankUI", Way::上下浮动);
}

void LevelRankUI::Started() {
  const Ref<SD_ActRushLv>& rule = MainData::sd_allseeds2->actRushLv;
  text_Desc->SetText(rule ? rule->desc : String(""));
  // Cleared before the request, and it stays empty if the player is not in the ranking.
  text_我的排行->SetText("");
  Ask(this, New<UL_villagecp_actRushLv_showRanking>(), [this] { ShowRanking(); });
}

void LevelRankUI::ShowRanking() {
  const Ref<TD_ActRushLv>& event = MainData::role->myActRushLv;
  // The player may have no event record, or one without a ranking; the list is then left without
  // data.
  if (!event || event->ranking.IsNone()) return;
  // Sorts the stored list itself, which is also what the list view receives.
  event->ranking.Sort([](const auto& a, const auto& b) { return a->rank < b->rank; });
  for (const Ref<TD_ActRushLvRanking>& entry : event->ranking) {
    if (entry->uId == MainData::role->uId)
      text_我的排行->SetText(Replace("我的排行榜: 第$0名", "$0", entry->rank));
  }
  listView->SetDataSource(event->ranking);
}

void LevelRankUI::Btn_关闭() {
  // Only the ranking is released; the event record stays with the role.
  if (const Ref<TD_ActRushLv>& event = MainData::role->myActRushLv) event->ranking = nullptr;
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

void LevelRankUI::Btn_帮助() {
  UIManager::PopView(obj_帮助.Get(), Way::Alpha变换);
}

void LevelRankUI::Btn_关闭帮助() {
  UIManager::HideView(obj_帮助.Get(), Way::Alpha变换);
}

// --- a player ---

void LevelRankListItem::Refresh() {
  text_昵称->SetText(ShownName(data->uName));
  text_排行->SetText(Concat(data->rank));
  text_时间->SetText(TimeUtil::GetDateText_YYMMDD_HHMMSS(data->lvTime));
  text_等级->SetText(Concat(data->lv));
  roleHeadUI_头像->SetUrl(data->uAvatar);
  // Both cases set a colour, so a row refreshed with another player's entry loses the highlight.
  imageBG->colour = data->uId == MainData::role->uId ? color : Colour{};
}

void LevelRankListItem::Btn_头像点击(Node* head) {
  if (data->uId == MainData::role->uId) return;
  auto user = New<GD_Role>();
  // The menu expects a role, so a temporary one is built from the entry. Only these five fields
  // are filled; the rest keep their defaults.
  user->uId = data->uId;
  user->uName = data->uName;
  user->serverId = data->sId;
  user->uAvatar = data->uAvatar;
  user->level = data->lv;
  GD_Role::Pop玩家菜单(user, head);
}

}  // namespace game
