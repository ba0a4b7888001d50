/*
 * Shows the ladder's rankings in a window with pages. A page asks the server for its own kind when
 * it starts, pairs each rank with its player and hands the pairs to its list, whose rows then draw
 * themselves. A click on a row opens the menu for that rival.
 */
#include "competition/ladder/ranking.h"

#include "competition/rival_menu.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(LadderTop, "LadderTop")
REGISTER(LadderInfomation, "LadderInfomation")
REGISTER(LadderInfomationPage, "LadderInfomationPage")
REGISTER(LadderInfomationPlayerListViewItem, "LadderInfomationPlayerListViewItem")

void LadderInfomation::Show() {
  UIManager::AddUI("UI/Ladder/LadderInfomation", UIManager::PopHideViewType::Alpha变换, 0.2f);
}
void LadderInfomation::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

void LadderInfomationPage::Started() {
  Ask(this, New<UL_villagecp_ladder_showRanking>(type), [this](GameCmdContext& ctx) {
    auto ranking = BonUtil::ToObj<Map<int, Ref<TD_LadderRank>>>(ctx.response["showRanking"]);
    // Without a ranking in the answer the list is left as it was.
    if (ranking.IsNone()) return;
    ladderTops = List<Ref<LadderTop>>::NewEmpty();
    for (const auto& [rank, player] : ranking) {
      auto row = New<LadderTop>();
      row->ladderTop = player;
      row->rank = rank;
      ladderTops.Add(row);
      // Only the ranking of the own tier may update the rank in the player's record; a rank among
      // all players or friends means something else.
      bool isOwn = type == 本段位 && player->uId == MainData::role->uId;
      if (isOwn) MainData::role->myLadder->myLeagueNo = rank;
    }
    listView->SetDataSource(ladderTops);
  });
}

void LadderInfomationPlayerListViewItem::Refresh() {
  const TD_LadderRank& player = *data->ladderTop;
  text_排名->SetText(Concat(data->rank));
  image_头像->SetUrl(player.uAvatar);
  text_玩家等级->SetText(GameUtil::多语言替换X级(Concat(player.lv)));
  text_玩家名字->SetText(ShownName(player.uName));
  text_杯数->SetText(Concat(player.cup));
  text_防守取胜->SetText(Replace(Lng::GetText("Ladder.防御取胜"), "$0", player.leagueDTimes));
  text_攻击取胜->SetText(Replace(Lng::GetText("Ladder.攻击取胜"), "$0", player.leagueATimes));
  // Ranks start at 1 and pictures at 0: with three pictures, rank 3 takes the last and rank 4 has
  // none. The plate is switched on as well as off, so an earlier state does not stay.
  bool hasPlate = data->rank >= 1 && data->rank <= sprite_排名底板.Count();
  image_排名底板->Owner().SetActive(hasPlate);
  if (hasPlate) image_排名底板->SetPicture(sprite_排名底板[data->rank - 1]);
  text_公会名字->SetText("");
}

void LadderInfomationPlayerListViewItem::Clicked(Node* row) {
  const TD_LadderRank& player = *data->ladderTop;
  ShowRivalMenu({player.uId, player.sId, player.uName, player.uAvatar, player.lv}, row);
}

}  // namespace game
