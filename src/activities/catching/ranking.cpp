/*
 * Empties the role's catching ranking when the window starts, then asks the server and fills the
 * list from the role's event once the reply is in.
 */
#include "activities/catching/ranking.h"

#include "core/main_data.h"
#include "data/player/catching.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"

namespace game {

REGISTER(MiniGame001_Rank, "MiniGame001_Rank")

void MiniGame001_Rank::Started() {
  Ref<TD_CatchCat>& event = MainData::role->myCatchCat;
  if (event) event->ranking = List<Ref<TD_CatchCatRanking>>::NewEmpty();
  Ask(this, New<UL_villagecp_catchcat_showRanking>(), [this](GameCmdContext&) {
    if (MainData::role->myCatchCat) Fill(MainData::role->myCatchCat->ranking);
  });
}

}  // namespace game
