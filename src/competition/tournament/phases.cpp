// Which screen of a tournament is open now.
#include "competition/tournament/enroll.h"
#include "competition/tournament/finals.h"
#include "competition/tournament/mass.h"
#include "net/ask.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

SCREEN(MasterFight, [](const Argument&) { TD_MasterFight::Show(); })
SCREEN(NewFight, [](const Argument&) { TD_NewFight::Show(); })

template <class Kind>
void OpenTournament(std::string_view phase) {
  auto help = [] { MessageBox::Show(Lng::GetText("Main.帮助"), Kind::Table()->Desc, {}); };
  String path = Concat("UI/", Kind::kName, "/", Kind::kName, "_", phase);
  FullWindowManager::Instence()->Create(path, false, help, true);
}
template void OpenTournament<MasterFight>(std::string_view);
template void OpenTournament<NewFight>(std::string_view);

// A schedule that is over is asked for again, once: for a player who may not enter there is no next one yet.
template <class Kind>
static void ShowPhase(bool mayAsk) {
  const auto& mine = Kind::Mine();
  if (!Kind::Table() || !Kind::Table()->isOpen) return;
  int now = MainData::ServerTimeInt();
  if (mine && (now < mine->time_下一届报名开始() || !mayAsk)) {
    if (now < mine->time_mass_海选准备()) return TournamentEnroll<Kind>::Show();
    if (now < mine->time_mass_海选结束()) return TournamentMass<Kind>::Show();
    return TournamentFinals<Kind>::Show();
  }
  if (!mayAsk) return;
  Ask(Kind::AskTimes(), [] { ShowPhase<Kind>(false); });
}

void TD_MasterFight::Show() {
  ShowPhase<MasterFight>(true);
}
void TD_NewFight::Show() {
  ShowPhase<NewFight>(true);
}

}  // namespace game
