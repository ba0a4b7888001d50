/*
 * Sorts the players of a ranking and shows them in a list, one row each. A game's own panel opens
 * with its path and hands over its entries; Show orders them, and Refresh then writes a player
 * into a row.
 */
#include "activities/minigames/ranking.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(MiniGameRankData, "MiniGameRankData")
REGISTER(MiniGameRank, "MiniGameRank")
REGISTER(MiniGameRankListItem, "MiniGameRankListItem")

void MiniGameRank::Open(const char* path) {
  UIManager::AddUI(path, UIManager::PopHideViewType::Alpha变换);
}

void MiniGameRank::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void MiniGameRank::Show(const std::vector<Ref<MiniGameRankData>>& players) {
  auto rows = List<Ref<MiniGameRankData>>::NewEmpty();
  // Sorting works on this copy and leaves the caller's vector in its order.
  rows.Data() = players;
  rows.Sort([](const auto& a, const auto& b) {
    // Equal ranks are ordered by uId, so the result does not depend on the order in which the
    // entries came.
    return a->rank != b->rank ? a->rank < b->rank : a->role->uId < b->role->uId;
  });
  listView->SetDataSource(rows);
}

void MiniGameRankListItem::Refresh() {
  constexpr int kMedals = 3;
  groupUI->Owner().SetActive(data->rank <= kMedals);
  // Ranks 1 to 3 use pictures 0 to 2; for later ranks the group is hidden.
  groupUI->SetImage(data->rank - 1);
  roleHeadUI->SetUrl(data->role->uAvatar);
  text_uName->SetText(ShownName(data->role->uName));
  text_level->SetText(GameUtil::多语言替换X级(Concat(data->role->level)));
  text_rank->SetText(Concat(data->rank));
  // The stage to play next is one beyond the last one passed: 4 is shown as 3.
  Write(text_已过关卡, Replace(Lng::GetText("UI.第N关"), "$0", data->maxStage - 1));
  text_总步数->SetText(Concat(Lng::GetText("UI.总步数_"), data->totalStep, "     ",
                              Lng::GetText("UI.总耗时_"), TimeUtil::GetTimeText_活动耗时(data->totalTime)));
  bool isMe = data->role->uId == MainData::role->uId;
  // Sets the plain colour too, so that a row refreshed for another player loses the highlight.
  image_bg->colour = isMe ? GameUtil::Argb2Color(int(0xFFE1FFDB)) : Colour{};
}

void MiniGameRankListItem::Btn_头像(Node* rect) {
  GD_Role::Pop玩家菜单(data->role, rect);
}

}  // namespace game
