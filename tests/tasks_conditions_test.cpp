// What tasks ask for, and how they count it.
#include "data/player/building.h"
#include "data/player/gem.h"
#include "data/player/ladder.h"
#include "data/player/mission.h"
#include "data/player/pet.h"
#include "data/player/pet_gift.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "tasks/conditions/achievements.h"
#include "tasks/conditions/dungeons.h"
#include "tasks/conditions/live.h"
#include "tasks/model/achievement.h"
#include "tasks/model/guide_task.h"
#include "tasks/model/task.h"
#include "tests/kit/island.h"

using namespace game;
using ConditionType = TaskCondition::ConditionType;

namespace {

class ConditionTest : public kit::IslandTest {
 protected:
  // The maps are emptied after signing in, so the counts in these tests come only from what each
  // test adds.
  ConditionTest() {
    SignIn();
    Me().mybuildings = Map<int, Ref<TD_Building>>::NewEmpty();
    Me().mypets = Map<int, Ref<TD_Pet>>::NewEmpty();
  }
  // Gives an empty Ref when the script makes a condition of another class than T.
  template <class T = TaskCondition>
  Ref<T> Make(const char* script) {
    return dynamic_cast<T*>(TaskCondition::Create(script).Get());
  }
  // Ids run 1, 2, 3 in the order of the calls, which a test may rely on to remove a building. Add
  // them all before removing one, or the count gives an id that is still in use.
  void AddBuilding(int bId, int level, bool confirmed = true) {
    auto building = New<TD_Building>();
    building->mybId = Me().mybuildings.Count() + 1;
    building->bId = bId;
    building->bLevel = level;
    building->isConfirm = confirmed;
    Me().mybuildings.Set(building->mybId, building);
  }
  Ref<TD_Pet> AddPet(int pId, int level, int copies = 0) {
    auto pet = New<TD_Pet>();
    pet->mypId = Me().mypets.Count() + 1;
    pet->pId = pId;
    pet->pLevel = level;
    pet->petNum = copies;
    Me().mypets.Set(pet->mypId, pet);
    return pet;
  }
};

}  // namespace

TEST_F(ConditionTest, ScriptsNameTheirKind) {
  struct Case {
    const char* script;
    ConditionType kind;
  };
  // Kinds are told by the exact name, so "SMS" is known and "sms" is not. A bare number is a task,
  // though not any number: 100000 is unknown. Even unknown or empty text yields a condition that
  // can be asked for its type.
  for (const Case& each : std::initializer_list<Case>{{"SMS:3", ConditionType::SMS},
                                                      {"guild", ConditionType::NewGuild},
                                                      {"guild:1", ConditionType::NewGuild},
                                                      {"dungeon2:101", ConditionType::Dungeon},
                                                      {"lv:4", ConditionType::UserLevel},
                                                      {"resex", ConditionType::Resex},
                                                      {"1203", ConditionType::Task},
                                                      {"sms", ConditionType::Unknown},
                                                      {"100000", ConditionType::Unknown},
                                                      {"abc:1", ConditionType::Unknown},
                                                      {"", ConditionType::Unknown}}) {
    EXPECT_EQ(TaskCondition::Create(each.script)->Type(), each.kind) << each.script;
  }
}

TEST_F(ConditionTest, ReportsCountUpToTheTarget) {
  auto trade = Make<TaskCondition_Trade>("trade:3");
  // A report returns whether it changed anything. The target of 3 caps the count: 2, then 2 + 5
  // cut to 3, then no change.
  EXPECT_TRUE(trade->Trade(2));
  EXPECT_TRUE(trade->Trade(5));
  EXPECT_FALSE(trade->Trade(1));
  EXPECT_EQ(trade->totalCount, 3);
  // The ending |0 lets lost fights count; without it only victories do.
  auto everyFight = Make<TaskCondition_Arena>("arena:3|0"), victories = Make<TaskCondition_Arena>("arena:3");
  EXPECT_TRUE(everyFight->Arena(1, false));
  EXPECT_FALSE(victories->Arena(1, false));
  auto best = Make<TaskCondition_ArenaRank>("arenaranking:10");
  // A lower rank is better: 50 is progress, 60 is not, and 9 lies within the ten asked for.
  EXPECT_TRUE(best->ArenaRank(50));
  EXPECT_FALSE(best->ArenaRank(60));
  EXPECT_TRUE(best->ArenaRank(9));
  EXPECT_FALSE(best->ArenaRank(1));  // reached long ago
  EXPECT_TRUE(best->IsDone());
}

TEST_F(ConditionTest, DungeonsOneAfterTheOther) {
  auto road = Make<TaskCondition_Dungeon>("dungeon:101,102,103");
  EXPECT_FALSE(road->Dungeon(102, true, 1));  // another difficulty
  EXPECT_FALSE(road->Dungeon(101, false, 0));
  // Winning a later dungeon of the list passes over those before it: after 102 the current one is
  // 103, and 101 no longer counts.
  EXPECT_TRUE(road->Dungeon(102, true, 0));
  EXPECT_EQ(road->GetCurDungeonID(), 103);
  EXPECT_FALSE(road->Dungeon(101, true, 0));
  EXPECT_EQ(road->GetTagetDungeonID(101), 103);
  EXPECT_EQ(road->GetTagetDungeonID(7), -1);
  EXPECT_TRUE(road->Dungeon(103, true, 0));
  EXPECT_TRUE(road->IsDone());
  // Here |0 asks for defeats, so winning 102 does nothing and losing it completes the list.
  auto lost = Make<TaskCondition_Dungeon>("dungeon:101,102|0");
  EXPECT_FALSE(lost->Dungeon(102, true, 0));
  EXPECT_TRUE(lost->Dungeon(102, false, 0));
  EXPECT_TRUE(lost->IsDone());
}

TEST_F(ConditionTest, DaysInARow) {
  auto login = Make<TaskCondition_Login>("login:2");
  double today = MainData::fixTime;
  // Moves the clock to a number of days after the start of the test. The first login and a second
  // on the same day count 0, the next day 1. Day 2 is missed, so day 3 begins again at 0, and days
  // 4 and 5 bring the count to 2.
  auto loginOnDay = [&](int day) {
    MainData::fixTime = today + day * 86400;
    login->Login();
    return login->totalCount;
  };
  EXPECT_EQ(loginOnDay(0), 0);
  EXPECT_EQ(loginOnDay(0), 0);
  EXPECT_EQ(loginOnDay(1), 1);
  EXPECT_EQ(loginOnDay(3), 0);
  EXPECT_EQ(loginOnDay(4), 1);
  EXPECT_EQ(loginOnDay(5), 2);
  EXPECT_TRUE(login->IsDone());
}

TEST_F(ConditionTest, BuildingsAreCountedByKindAndLevel) {
  AddBuilding(4001, 1);
  AddBuilding(4001, 3);
  AddBuilding(4001, 0, false);
  AddBuilding(2001, 2);
  struct Case {
    const char* script;
    int count;
  };
  // The parts are kind, number and lowest level. Two buildings 4001 are confirmed, but without a
  // number the count stops at 1. With 5 wanted it is 2, and from level 2 upwards only one is left.
  // An empty kind takes in 2001 as well. For a habitat a single number is the amount, not the
  // kind.
  for (const Case& each : std::initializer_list<Case>{{"building:4001", 1},
                                                      {"building:4001|5", 2},
                                                      {"building:4001|5|2", 1},
                                                      {"building:|5|2", 2},
                                                      {"building:3001", 0},
                                                      {"habitat:5", 1},
                                                      {"habitat:|5|3", 0},
                                                      {"habitat:2001|5", 1}}) {
    EXPECT_EQ(Make<LiveCondition>(each.script)->GetCount(), each.count) << each.script;
  }
}

TEST_F(ConditionTest, PetsCountWithTheirCopies) {
  AddPet(10101, 4, 3);
  Ref<TD_Pet> strong = AddPet(10201, 10);
  // The first pet counts as its 3 copies, the second, with 0, still as one: 4 together. From level
  // 5 upwards only the second is left.
  EXPECT_EQ(Make<TaskCondition_Pet>("pet:9")->GetCount(), 4);
  EXPECT_EQ(Make<TaskCondition_Pet>("pet:|9|5")->GetCount(), 1);
  strong->petGift = Map<String, Ref<TD_PetGift>>::NewEmpty();
  for (const char* type : {"HP", "PG"}) {
    strong->petGift[type] = New<TD_PetGift>();
    strong->petGift[type]->Level = 10;
  }
  // The parts are pets, talents for each pet and the level of those talents. One pet has two
  // talents at level 10, so asking for a third talent or a second pet fails.
  EXPECT_TRUE(Make("petgift:1|2|10")->IsDone());
  EXPECT_FALSE(Make("petgift:1|3|10")->IsDone());
  EXPECT_FALSE(Make("petgift:2|2|10")->IsDone());
  EXPECT_FALSE(Make("petgift:0|0|11")->IsDone());  // one talent of one pet at least
}

TEST_F(ConditionTest, ClearedWhenNothingIsLeft) {
  auto clear = Make<TaskCondition_RemoveObstacle>("clear:1001|5");
  AddBuilding(1001, 1);
  AddBuilding(1002, 1);
  EXPECT_FALSE(clear->RemoveObstacle(1002, 1));
  // Progress is reported, yet the task stays open while a building 1001 stands. Once it is gone
  // the task is done, although only one of the five was cleared.
  EXPECT_TRUE(clear->RemoveObstacle(1001, 1));
  EXPECT_FALSE(clear->IsDone());
  Me().mybuildings.Remove(1);
  EXPECT_TRUE(clear->IsDone());
}

TEST_F(ConditionTest, AchievementsCarryTheirProgressOn) {
  auto row = New<SD_MissionAchievement>();
  row->condition1 = "trade:2";
  row->condition2 = "trade:4";
  row->condition5 = "trade:6";
  auto trade = Ref(dynamic_cast<TaskCondition_NewTrade*>(TaskCondition::CreateAchievement(row, 1).Get()));
  // The count isn't cut at the first grade's 2 but keeps the 3, which then counts towards the 4 of
  // grade 2. Grade 5 asks for 6, so 3 more reach the end and later reports change nothing.
  EXPECT_TRUE(trade->NewTrade(3));
  EXPECT_TRUE(trade->IsDone());
  trade->RefreshTagetCount(2);
  EXPECT_FALSE(trade->IsDone());
  EXPECT_EQ(trade->totalCount, 3);
  trade->RefreshTagetCount(5);
  EXPECT_TRUE(trade->NewTrade(3));
  EXPECT_FALSE(trade->NewTrade(1));  // the last grade is reached
  EXPECT_EQ(TaskCondition::CreateAchievement(row, 6)->Type(), ConditionType::Unknown);
}

// --- tasks made of them ---

TEST_F(ConditionTest, ATaskIsSavedOnceForEachChange) {
  SD_MissionMission row;
  row.mId = 50099;
  row.condition = "lv:1;trade:3";
  Task task(row);
  EXPECT_TRUE(task.GetSaveData().IsNone());
  // Tell passes the report to the conditions, and the task is only saved once changed is set from
  // its result. GetSaveData clears the mark, so a second call gives nothing.
  task.changed = task.finishConditions.Tell(&TaskCondition_Trade::Trade, 2);
  BonDocument saved = task.GetSaveData();
  EXPECT_TRUE(task.GetSaveData().IsNone());
  Task again(row);
  TD_MissionRunning record;
  record.mFile = saved.GetString("mFile");
  record.isView = saved.GetBoolean("isView");
  again.LoadFromData(record);
  EXPECT_EQ(again.finishConditions[1]->totalCount, 2);
  EXPECT_EQ(again.isNew, task.isNew);
  record.mFile = "broken";
  Task(row).LoadFromData(record);  // starts over
}

TEST_F(ConditionTest, FeaturesOpenAtTheStartOrAtTheEnd) {
  SD_MissionMission row;
  row.dialogEnd = "${501}再见";
  row.reward = "gold:100;bogus:3;exp:5";
  row.enable = "trade";
  Task atEnd(row);
  // The closing dialogue, the gold, the experience and the opening of the feature make four; the
  // unknown reward is left out.
  ASSERT_EQ(atEnd.finishActions.size(), 4u);
  EXPECT_EQ(atEnd.finishActions[0]->Type(), TaskAction::ActionType::对话);
  EXPECT_EQ(atEnd.finishActions[1]->Type(), TaskAction::ActionType::送金币);
  EXPECT_EQ(atEnd.GetTaskEnableString(), "trade");
  // With :0 the feature opens when the task starts, so it moves from the finishing actions to the
  // activation ones.
  row.enable = "trade:0";
  EXPECT_TRUE(Task(row).GetTaskEnableString().IsNone());
  EXPECT_EQ(Task(row).activationActions.size(), 1u);
}

TEST_F(ConditionTest, RewardsTellWhatTheyAre) {
  EXPECT_EQ(TaskAction::Create("Diamond:50")->GetShowText(), "钻石 50");
  // The grade picks from the list, counted from one: grade 1 gives 5 and grade 5 gives 80. A grade
  // beyond the list keeps the last amount.
  for (auto [grade, text] : {std::pair{1, "钻石 5"}, {5, "钻石 80"}, {6, "钻石 80"}}) {
    EXPECT_EQ(TaskAction::Create("diamond:5|10|20|40|80", grade)->GetShowText(), text);
  }
  // No action is made without an amount, nor for a grade with a list of only two amounts.
  EXPECT_FALSE(TaskAction::Create("gold"));
  EXPECT_FALSE(TaskAction::Create("gold:1|2", 1));
}
