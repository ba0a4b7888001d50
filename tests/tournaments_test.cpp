// The daily tournaments, through one day.
#include "competition/tournament/enroll.h"
#include "competition/tournament/finals.h"
#include "competition/tournament/mass.h"
#include "core/time_util.h"
#include "kit/contest.h"

namespace game {
namespace {

using server::BonDocument;
using server::TurnClock;

constexpr int kHour = 3600;

class TournamentsTest : public kit::ContestTest {
 protected:
  // The next day, so many seconds after midnight.
  int Until(int seconds) {
    return int(TimeUtil::NextLocalMidnight(int(std::time(nullptr)))) + seconds - int(std::time(nullptr));
  }
  TD_MasterFight& Cup() { return *Me().MasterFight; }
  template <class Screen>
  Screen& OpenCup(const char* door, const char* window) {
    Reload();
    OpenScreen(door);
    WaitForAnswer([&] { return TryFind(window) && TryFind(window)->IsActive(); });
    Wait(1.6f);
    WaitForServer();
    return *Get<Screen>(window);
  }
};

TEST_F(TournamentsTest, FromEnrolmentToTheChampion) {
  TurnClock day(Until(9 * kHour));
  SignInAt(25);
  auto& enrol = OpenCup<MasterFight_Enroll>("MasterFight", "MasterFight_Enroll");
  EXPECT_TRUE(enrol.button报名->interactable);
  SavePicture("cup_enrol");
  int diamonds = Me().FBMoney;
  Press("MasterFight_Enroll", "button报名");
  WaitForServer();
  EXPECT_TRUE(Cup().Enrolled);
  EXPECT_EQ(Me().FBMoney, diamonds + 10);
  SavePicture("cup_enrolled");
  Press("MessageBox", "b_ok");
  Wait(0.4f);
  EXPECT_FALSE(enrol.button报名->interactable);
}

}  // namespace
}  // namespace game
