// The slot machine for diamonds, driven as a feature would drive it.
#include "workshops/diamond_machine/diamond_machine.h"

#include <cmath>

#include "core/main_data.h"
#include "data/player/role.h"
#include "engine/tree/stage.h"
#include "kit/kit.h"

namespace game {
namespace {

// Opens the machine through its own Show and finds it on the stage. The role must exist first,
// since the winnings are counted into its FBMoney.
class DiamondMachineTest : public kit::ScreenTest {
 protected:
  DiamondMachineTest() {
    MainData::role = New<GD_Role>();
    MainData::role->FBMoney = 100;
    DiamondMachine::Show();
    Wait(0.3f);
    machine = Stage::Find("StaticRoot/GameUI/DiamondMachine")->Get<DiamondMachine>();
    rollers = machine->diamondMachineNumberRoll.Get();
  }
  // The role is global and would otherwise be carried into the next test.
  ~DiamondMachineTest() override { MainData::role = nullptr; }
  std::string Shown() {
    std::string digits;
    for (const auto& roller : rollers->rollItems)
      digits += Concat(int(std::lround(roller->rect().Position().y / roller->每格移动距离)));
    return digits;
  }
  DiamondMachine* machine;
  DiamondMachineNumberRoll* rollers;
};

TEST_F(DiamondMachineTest, RollersLandOnTheAmountAndItIsCounted) {
  auto winner = New<TD_CaiShenHistory>();
  winner->uName = "小明";
  winner->FBReward = 888;
  machine->historyInfos.Add(winner);
  bool isShown = false, isDone = false;
  rollers->onComplete_显示获得钻石 = [&] { isShown = true; };
  rollers->onComplete_结算完成 = [&] { isDone = true; };
  using Roll = DiamondMachineNumberRollListItem::RollType;
  // There are six rollers, so a short amount is filled with zeros and a long one keeps its last
  // six digits. What is paid follows the rollers: 34567890 adds 567890.
  for (auto [amount, digits] : {std::pair{1280, "001280"}, {34567890, "567890"}}) {
    int before = MainData::role->FBMoney;
    isShown = isDone = false;
    rollers->Play();
    // Long enough for the first roller to turn and too short for the sixth.
    Wait(0.15f);
    EXPECT_EQ(rollers->rollItems[0]->rollType, Roll::转动);
    EXPECT_EQ(rollers->rollItems[5]->rollType, Roll::等待) << "one after the other";
    rollers->Setting(amount);
    Wait(1);
    SavePicture("diamond_machine");
    rollers->Play();  // does nothing
    WaitUntil([&] { return isShown; }, 30);
    EXPECT_EQ(Shown(), digits);
    Wait(1);
    SavePicture("diamond_machine_counting");
    // The money grows while it is counted, so it is above the old sum before onComplete_结算完成
    // comes; the exact sum is checked after that.
    EXPECT_GT(MainData::role->FBMoney, before);
    WaitUntil([&] { return isDone; });
    EXPECT_EQ(MainData::role->FBMoney - before, std::stoi(digits));
    EXPECT_FALSE(rollers->启动老虎机);
  }
}

}  // namespace
}  // namespace game
