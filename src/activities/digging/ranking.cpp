/*
 * Empties the role's digging ranking when the window starts, then asks the server and fills the
 * list from the role's event once the reply is in.
 */
#include "activities/digging/ranking.h"

#include "core/main_data.h"
#include "data/player/side_game.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"

namespace game {

REGISTER(MiniGame002_Rank, "MiniGame002_Rank")

void MiniGame002_Rank::Started() {
  Ref<TD_ActMine>& event = MainData::role->myActMine;
  if (event) event->ranking = List<Ref<TD_ActMineRanking>>::NewEmpty();
  Ask(this, New<UL_villagecp_actMine_showRanking>(), [this](GameCmdContext&) {
    if (MainData::role->myActMine) Fill(MainData::role->myActMine->ranking);
  });
}

}  // namespace game
