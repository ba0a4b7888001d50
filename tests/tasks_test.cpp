// Tasks as the player meets them: offered, accepted, done.
#include "data/seeds/tasks.h"
#include "battle/fight_ui.h"
#include "data/player/building.h"
#include "data/player/daily_target.h"
#include "data/player/dungeon.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "dungeons/areas/dungeon_rows.h"
#include "dungeons/areas/task_goal.h"
#include "res/res2.h"
#include "tasks/model/achievement.h"
#include "tasks/model/guide_task.h"
#include "tasks/model/task.h"
#include "tasks/screens/achievement_box.h"
#include "tasks/screens/old_achievements.h"
#include "tasks/screens/task_box.h"
#include "tests/kit/fits.h"
#include "tests/kit/heads.h"
#include "tests/kit/island.h"
#include "tests/kit/screens.h"
#include "ui/lists/list_view.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

using namespace game;

namespace {

// Most tests here change the server's player first and then enter or reload, so that the client
// starts from the changed record.
class TasksTest : public kit::IslandTest {
 protected:
  TaskManager& Manager() { return *Me().TaskManager(); }
  // ADD_FAILURE notes the failure but doesn't stop the test, and the caller then gets an empty
  // Ref. Some tests call this just for that check.
  Ref<Task> Offered(int id) {
    for (const Ref<Task>& task : Manager().tasks_可接) {
      if (task->id == id) return task;
    }
    ADD_FAILURE() << "task " << id << " is not offered";
    return {};
  }
  // Gives one record of the server's player, to check what has really arrived there.
  BonDocument AtServer(const char* record) {
    BonDocument found;
    ChangePlayer([&](BonDocument player) { found = player.GetBonDocument(record); });
    return found;
  }
};

}  // namespace

TEST_F(TasksTest, FromTheOfferToTheReward) {
  EnterIsland();
  Offered(50002);
  OpenPanel<TaskBox>("TaskBox");
  SavePicture("task_box");
  EXPECT_TRUE(Sees("TaskBox/窗口/空/字"));
  Tap("可接");
  Wait(0.2f);
  SavePicture("task_box_offered");
  while (Offered(50002) != Manager().tasks_可接[0]) Manager().tasks_可接.RemoveAt(0);
  // The loop above has removed the offers before 50002, so its row comes first; the list needs a
  // moment to follow.
  Wait(0.2f);
  EXPECT_EQ(Reads("listView_可接任务"),
            "老岛长|清理五处树木和石头。 清理障碍 0/5|金币 300 经验 30 钻石 5|接受");
  Tap("领取");
  ReadDialogue();
  Wait(0.3f);
  SavePicture("task_accepted");
  // The flag stays down while the window of the accepted task is open, and closing that window
  // raises it again.
  EXPECT_FALSE(Manager().check已接Enable);  // nothing else begins meanwhile
  Tap("taskInfoUI_接受任务/好");
  Wait(0.3f);
  EXPECT_TRUE(Manager().check已接Enable);
  EXPECT_TRUE(TaskManager::Has(Manager().tasks_已接, 50002));
  // The client lists the task at once; the server's record follows with the answer.
  WaitForAnswer([&] { return AtServer("myMission")["runing"].AsBonArray().Count() == 1; });
  EXPECT_EQ(TextOf("MenuView/村庄/任务/数"), "1");

  int diamonds = Me().FBMoney;
  // One short of the five, so that the book shows a task in progress. The fifth is reported after
  // the book has closed and brings up the window of the finished task.
  Manager().Progress_RemoveObstacle(1001, 4);
  OpenPanel<TaskBox>("TaskBox");
  EXPECT_EQ(Reads("TaskBox"),
            "老岛长|清理五处树木和石头。 清理障碍 4/5|金币 300 经验 30 钻石 5|进行中|可接受|已完成|全部");
  Get<TaskBox>("TaskBox")->Close();
  Wait(0.5f);
  Manager().Progress_RemoveObstacle(1001, 1);
  WaitUntil([&] { return Sees("taskInfoUI_完成任务"); });
  Wait(0.3f);
  SavePicture("task_done");
  Tap("taskInfoUI_完成任务/好");
  ReadDialogue();
  // The reward is measured against the diamonds counted before, so the test doesn't depend on what
  // the player starts with.
  WaitForAnswer([&] { return Me().FBMoney == diamonds + 5; });
  EXPECT_TRUE(TaskManager::Has(Manager().tasks_历史, 50002));
  OpenPanel<TaskBox>("TaskBox")->Close();
  // Opening the book once is enough to take the mark of the new from every task, whichever page
  // was shown.
  for (const Ref<Task>& task : Manager().tasks) EXPECT_FALSE(task->isNew) << task->id;
  EXPECT_EQ(AtServer("myMission")["runing"].AsBonArray().Count(), 0);
}

// An island full of larger fields has no place for a small one.
TEST_F(TasksTest, NobodyIsAskedToRaiseAFieldThatHeHasNot) {
  ChangePlayer([](BonDocument player) { player.Set("level", 5); });
  EnterWith({Building(1, 4002, "10,10")});
  EXPECT_FALSE(TaskManager::Has(Manager().tasks_可接, 50001));
  // That another task is offered shows that offers were made at all, so the missing 50001 means
  // something.
  Offered(50006);
}

// As after midnight.
TEST_F(TasksTest, WhatANewIslandTakesAwayIsToldAgain) {
  EnterIsland();
  Ref<Task> task = Offered(50002);
  Manager().Task开始激活(task);
  ReadDialogue();
  // The first round loses the window of the accepted task, the second that of the finished one.
  // Each time the scene is loaded while the window is open, which destroys it.
  for (bool isDone : {false, true}) {
    if (isDone) Manager().Progress_RemoveObstacle(1001, 5);
    WaitUntil([&] { return TryFind("TaskMessageBox"); });
    Res2::LoadLevel("Scenes/Village.scene");
    // The flag is down while a task window is open. If it stayed down when the scene took the
    // window away, no task would be told or finished any more.
    WaitUntil([&] { return TryFind("MenuView") && Manager().check已接Enable; });
    EXPECT_TRUE(TaskManager::Has(Manager().tasks_已接, task->id));
  }
  WaitUntil([&] { return Sees("taskInfoUI_完成任务"); });
}

TEST_F(TasksTest, TheIslandReportsWhatHappens) {
  EnterIsland();
  Ref<Task> clear = Offered(50002);
  // Put among the accepted by hand, to spare the talk and the window.
  Manager().tasks_已接.Add(clear);
  MainData::sd_allseeds()->DailyTarget()->CreateDailyTaget();
  WaitForAnswer([&] { return bool(Me().myDailyTarget); });
  MainData::sd_allseeds()->DailyTarget()->Logic();
  int obstacle = 0;
  // The obstacle is looked up by kind and place, as its id is not fixed in the test. If nothing
  // stands there, the id stays 0 and the tap has no target.
  for (BuildingLogic* building : View().Buildings()) {
    if (building->Kind() == 1 && building->buildingInfo->GetGPos() == Vec2{15, 22})
      obstacle = building->buildingInfo->bId;
  }
  TapBuilding(obstacle);
  TapMenu("ccqtjz铲除其他建筑");
  WaitForAnswer([&] { return clear->finishConditions[0]->totalCount == 1; });
  TapBuilding(2001);  // full of gold
  TapBuilding(4001);  // ripe
  // Refers to the object that myDailyTarget holds now, so it mustn't be replaced before the wait
  // below ends.
  const auto& day = *Me().myDailyTarget;
  // The two taps, on the gold and on the ripe field, bring the 4 points together.
  WaitForAnswer([&] { return day.getCurTotalScore() == 4; });
}

TEST_F(TasksTest, TheWayToATaskAlsoEndsIt) {
  constexpr int kWhoAreYou = 50032;
  // The player already has a sex on record, which must not count as doing the task: only
  // confirming the form does.
  ChangePlayer([](BonDocument player) {
    for (auto [field, value] : {std::pair("level", 16), {"sex", int(SD_SexEnum::男)}})
      player.Set(field, value);
    player.Set("uAvatar", "103");
  });
  EnterIsland();
  Ref<Task> task = Offered(kWhoAreYou);
  // A task belongs to one list at a time, so accepting it by hand takes both steps.
  Manager().tasks_可接.Remove(task);
  Manager().tasks_已接.Add(task);
  task->AutoGoto();
  Wait(0.3f);
  // Opening the form is not enough.
  EXPECT_FALSE(task->IsDone());
  Tap("InputSex/窗口/定");
  WaitForAnswer([&] { return task->IsDone(); });
  EXPECT_EQ(Me().sex, SD_SexEnum::男) << "the form begins with what he has said before";
  EXPECT_EQ(kit::Drawn(Get<RoleHeadUI>("MenuView/名牌")), "103");
}

TEST_F(TasksTest, ALevelGainedAwayBringsItsTasksAtHome) {
  constexpr int kFromLevel16 = 50032;
  EnterIsland();
  // With the island inactive the check must not offer anything. The offer is only put off: it has
  // to come by itself when the island is active again, without another call from here.
  View().Owner().SetActive(false);
  Me().level = 16;
  Manager().TaskCheck已接();  // as at the end of a lesson
  EXPECT_FALSE(TaskManager::Has(Manager().tasks_可接, kFromLevel16));
  View().Owner().SetActive(true);
  WaitUntil([&] { return TaskManager::Has(Manager().tasks_可接, kFromLevel16); });
}

// The league's achievement counts the tiers of the ladder.
TEST_F(TasksTest, TheHighestTierBringsTheLastGradeOfTheLeague) {
  EnterIsland();
  // The tier count comes from the ladder's table and the last grade from the achievement's own, so
  // adding a tier to one alone fails here.
  int tiers = MainData::sd_allseeds()->ladder().Count();
  for (const auto& achievement : Manager().achievementTasks) {
    if (achievement->id != 61007) continue;
    auto last = TaskCondition::CreateAchievement(achievement->achievement, TaskCondition::diffMax);
    EXPECT_EQ(last->tagetCount, tiers);
  }
}

// The first four stages are won in lessons, and the road begins with the fifth.
class TheRoadTest : public TasksTest {
 protected:
  // Makes a newcomer who has finished the lessons up to lastLesson and won the stages from 30101
  // to lastWon, and gives the rows of area 301 as text: "+" for an open stage, "-" for a locked
  // one. "+-------" means that just the first of eight is open.
  std::string StagesAfter(int lastLesson, int lastWon) {
    isNewcomer = true;
    ChangePlayer([&](BonDocument player) {
      std::string finished;
      for (const auto& lesson : MainData::sd_allseeds()->Mission()->MissionGuide) {
        // The id is added before the loop is left, so lastLesson itself counts as finished. An id
        // that is not in the table would finish all lessons.
        finished += Concat(lesson->mId, ",");
        if (lesson->mId == lastLesson) break;
      }
      player.EnsureBonDocument("myMission").Set("finished", finished);
      BonArray won;
      for (int id = 30101; id <= lastWon; ++id) won.Add(BonDocument{{"DunId", id}, {"score", 1}});
      player.Set("myDungeon", BonDocument{{"Dun", won}});
    });
    Reload();
    // The offered tasks open their stages here as they would when told to the player; without it
    // the rows show just what the wins have opened.
    for (const Ref<Task>& task : Manager().tasks_可接) task->OpenDungeon(false);
    std::string open;
    for (const auto& row : RowsOfArea(301, 0)) open += row->isLock ? "-" : "+";
    return open;
  }
};

TEST_F(TheRoadTest, LeavesNoStageOut) {
  // One stage won, and the second still waits for its lesson.
  EXPECT_EQ(StagesAfter(60018, 30101), "+-------");
}
TEST_F(TheRoadTest, BeginsWhereTheLessonsEnd) {
  // Four are won and the fifth is open, so there is no gap between the lessons and the first task.
  EXPECT_EQ(StagesAfter(60026, 30104), "+++++---");
}

// Even for a player who has won no more than earlier tasks asked for.
class LeadersTest : public TasksTest {
 protected:
  // Gives score 1 at this difficulty to every stage in the table up to the given id, those of
  // earlier areas included.
  void WinUpTo(int last, int difficulty) {
    for (const auto& dungeon : MainData::sd_allseeds()->Dungeon()->dungeon) {
      if (dungeon->DunId <= last) Me().SetMyDungeonScores(dungeon->DunId, difficulty, 1);
    }
  }
  // Follows the conditions back to the first task and wins what each former task asked for, the
  // earliest first. It ends only because no task waits, directly or through others, for itself.
  void DoAllBefore(const Task& task) {
    task.activationConditions.ForEach<TaskCondition_Task>([&](auto& before) {
      for (const Ref<Task>& former : Manager().tasks) {
        if (former->id != before.taskID) continue;
        DoAllBefore(*former);
        former->finishConditions.ForEach<TaskCondition_Dungeon>(
            [this](auto& won) { WinUpTo(won.LastDungeonID(), won.diff); });
      }
    });
  }
};

TEST_F(LeadersTest, AreReachedStageByStage) {
  EnterIsland();
  int leaders = 0;
  for (const Ref<Task>& task : Manager().tasks) {
    for (const auto& condition : task->finishConditions) {
      auto* leader = dynamic_cast<TaskCondition_Dungeon*>(condition.Get());
      // Difficulty 0 is left out; the test is about the harder fights.
      if (!leader || leader->diff == 0) continue;
      ++leaders;
      // Each leader starts from an empty record, or the wins for the one before would open its
      // stages.
      Me().myDungeon = New<TD_Dungeon>();
      DoAllBefore(*task);
      int last = leader->LastDungeonID();
      // From the first stage of the area to the leader: for 30108, 30108 / 100 * 100 + 1 = 30101.
      // The way must lead to each stage in turn, and the next is asked for only after this one is
      // won.
      for (int next = last / 100 * 100 + 1; next <= last; ++next) {
        EXPECT_EQ(DungeonForTask(condition, 0), next) << task->id;
        Me().SetMyDungeonScores(next, leader->diff, 1);
      }
    }
  }
  // Without this count the test would also pass if no leader were found. It has to follow the task
  // table.
  EXPECT_EQ(leaders, 12);
}

TEST_F(TasksTest, WhatWasDoneIsRemembered) {
  ChangePlayer([](BonDocument player) {
    BonDocument mission = player.EnsureBonDocument("myMission");
    // Tasks are noted by id, achievements as id:grade. Of 61000 the grades 1 and 3 are noted, so
    // it goes on with 4 though 2 is missing. 61001 is over after 5 and stands at 6. 61002 has no
    // grade and starts at 1.
    mission.Set("finished",
                Concat(mission["finished"].AsString(), "50002,50007,51001,61000:1,61000:3,61001:5,61002"));
  });
  Reload();
  TaskManager& manager = Manager();
  EXPECT_TRUE(TaskManager::Has(manager.tasks_历史, 50007));
  // Neither comes from a task completed in this run: both must hold from the loaded record alone.
  EXPECT_TRUE(Me().Enable()->跑商()->Enabled());
  EXPECT_TRUE(Me().openFuBens().contains(30101));
  for (auto [id, diff, isOver] : {std::tuple{61000, 4, false}, {61001, 6, true}, {61002, 1, false}}) {
    EXPECT_EQ(TaskManager::Has(manager.achievementTasks_历史, id), isOver) << id;
    for (const auto& achievement : manager.achievementTasks) {
      if (achievement->id == id) {
        EXPECT_EQ(achievement->diff, diff) << id;
      }
    }
  }
  OpenPanel<TaskBox>("TaskBox");
  // The finished tasks are listed with the latest first, so each page must begin with a different
  // speaker.
  for (auto [page, first] : {std::pair<std::string, const char*>{"历史", "露露"}, {"所有", "农场奶奶"}}) {
    Press("TaskBox", page);
    SavePicture("task_box_" + page);
    EXPECT_EQ(Texts("TaskBox")[0], first) << "finished last, or asked first";
    for (const std::string& text : Texts("TaskBox")) {
      EXPECT_NE(text, "前往") << page << ": nobody is sent to what is finished, or not yet accepted";
      EXPECT_FALSE(page == "历史" && text.find("0/") != text.npos) << text;
    }
  }
}

TEST_F(TasksTest, TheNextLevelIsTheGoalWhenNothingIsOffered) {
  ChangePlayer([](BonDocument player) {
    String finished = player["myMission"]["finished"].AsString();
    // Marks every task up to 51024 as finished, so at level 30 nothing is left to offer and the
    // goal of level 31 takes its place.
    for (int id = 50001; id <= 51024; ++id) finished = Concat(finished, ",", id);
    player["myMission"].AsBonDocument().Set("finished", finished);
    player.Set("level", 30);
  });
  Reload();
  TaskManager& manager = Manager();
  // An ASSERT, as the next line reads the first entry.
  ASSERT_EQ(manager.tasks_已接.Count(), 1);
  EXPECT_EQ(manager.tasks_已接[0]->id, Task::kLevelGoal);
  OpenPanel<TaskBox>("TaskBox");
  SavePicture("task_level_goal");
  EXPECT_EQ(
      Reads("TaskBox"),
      "眼下没有新的任务。去黑暗传送门打副本，升到下一级再来吧！ 等级达到 31 级|进行中|可接受|已完成|全部");
  Me().level = 31;
  // Reaching the level takes the goal away with the next check; it isn't kept like a real task.
  manager.TaskCheck已接();
  EXPECT_EQ(manager.tasks_已接.Count(), 0);
}

// The server gives it all the same.
TEST_F(TasksTest, ARewardIsSeenInAFullBag) {
  ChangePlayer([](BonDocument player) {
    // No room at all and two things already in the bag, so it is more than full before the reward
    // comes.
    player.Set("stuffNumMax", 0);
    player.Set("myGiftStuff", BonDocument{{"811", 1}, {"812", 1}});
  });
  EnterIsland();
  TaskAction::Create("stuff:801,3")->Run([] {});
  EXPECT_EQ(Me().GetStuffCount(801), 3);
}

TEST_F(TasksTest, AchievementsAreTakenGradeByGrade) {
  EnterIsland();
  // Nine caravans are enough for the first grade, which asks for 1, and one short of the second,
  // which asks for 10.
  Manager().Progress_NewTrade(9);
  EXPECT_TRUE(Manager().hasNewAchievement);
  Ref<AchievementTask> trade;
  for (const auto& task : Manager().achievementTasks) {
    if (task->id == 61009) trade = task;
  }
  OpenPanel<AchievementBoxNew>("AchievementBoxNew");
  SavePicture("achievements");
  auto* list = Get<ListView>("成就列表");
  // The list must be brought to this entry first, as its row is needed below.
  list->ShowData(trade.Get());
  Wait(0.5f);
  // The row is kept over the Refresh further down, so the test relies on the list filling the same
  // row again for the same entry.
  Node* row = &list->GetItemByData(trade.Get())->Owner();
  int diamonds = Me().FBMoney;
  EXPECT_EQ(Reads("成就列表"),
            "联赛英雄|进入白银竞技场|奖励：5|0/2|领取|幸福一家|孵化1只怪兽|奖励：5|0/"
            "1|领取|行商天下|派出1支商队|奖励：5|9/1|领取|热情好客|接待1支商队|奖励：5|0/"
            "1|领取|宾至如归|商队被好友接待1次|奖励：5|0/1|领取");
  for (int grade : {1, 2}) {  // of 1 and of 10 caravans
    if (grade == 2) {
      // At 9 of 10 the button must not even ask the server. The tenth caravan then makes the grade
      // ready.
      ExpectNotAsked([&] { Tap(row->FindDeep("btn_领取")); });
      Manager().Progress_NewTrade(1);
      list->Refresh();
    }
    Tap(row->FindDeep("btn_领取"));
    WaitForAnswer([&] { return trade->diff == grade + 1; });
  }
  // 5 diamonds for the first grade and 10 for the second.
  EXPECT_EQ(Me().FBMoney, diamonds + 15);
  EXPECT_FALSE(trade->IsDone());
  // The third grade is not reached, so this tap changes nothing. The count stays at 10: it runs on
  // from grade to grade and doesn't begin again.
  Tap(row->FindDeep("btn_领取"));
  Wait(0.3f);
  SavePicture("achievements_taken");
  EXPECT_EQ(trade->diff, 3);
  EXPECT_EQ(trade->finishConditions[0]->totalCount, 10);
  kit::Fits().Look(*Panels());  // bars that are partly full
}

TEST_F(TasksTest, ThePlainListShowsWhatWaitsFirst) {
  EnterIsland();
  Manager().Progress_NewTrade(1);
  OpenPanel<AchievementBox>("AchievementBox");
  SavePicture("achievements_plain");
  // One caravan completes one achievement, which must have moved to the front of the list.
  auto* first = As<AchievementTask>(Get<ListView>("成就列表")->dataSource[0]);
  ASSERT_TRUE(first->is已达成);
  int closed = 0;
  AchievementDoneBox::Show(first, [&] { ++closed; });
  Wait(0.5f);
  SavePicture("achievement_done");
  // Two quick taps must close the window once, or whatever waits for it would go on twice.
  DoubleTap("AchievementDoneBox/关闭按钮");
  EXPECT_EQ(closed, 1);
  Wait(0.3f);
  Tap(Get<AchievementTaskListItem>("AchievementBox/窗口")->领取->Owner().Parent()->FindDeep("领取"));
  WaitForAnswer([&] { return first->diff == 2; });
}

// From the book to the map, through the talks around the last fight, home, and to the reward.
TEST_F(TasksTest, ADungeonTaskLeadsToItsReward) {
  constexpr int kLeader = 51002, kFight = 30108;
  ChangePlayer([](BonDocument player) {
    BonDocument mission = player["myMission"].AsBonDocument(), record;
    // 51001 counts as finished so that 51002 is offered, and the stages before 30108 are won so
    // that it can be entered. Level, mana and strong pets let the fight be won.
    mission.Set("finished", Concat(mission["finished"].AsString(), "51001,"));
    player.Set("level", 30);
    player.Set("mana", 100);
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 30);
    BonArray won;
    for (int id = 30101; id < kFight; ++id) won.Add(BonDocument{{"DunId", id}, {"score", 1}});
    record.Set("Dun", won);
    player.Set("myDungeon", record);
  });
  EnterIsland();
  Manager().Task开始激活(Offered(kLeader));
  ReadDialogue();
  Wait(0.3f);
  Tap("taskInfoUI_接受任务/好");
  Wait(0.3f);
  // The task asks for more than one stage. The others are reported by hand, which leaves the fight
  // at 30108 as the last thing to do.
  for (int id : {30106, 30107}) Manager().Progress_Dungeon(id, true, 0);
  OpenPanel<TaskBox>("TaskBox");
  Tap(In("TaskBox", "前往"));
  WaitForAnswer([&] { return TryFind("DunAreaNewUI"); });
  Wait(0.8f);
  SavePicture("task_dungeon");
  Tap(In("DunAreaNewUI", Concat(kFight))->FindDeep("Btn战斗"));
  WaitForAnswer([&] { return TryFind("Buzhen"); });
  Attack();
  // One talk comes before the fight and another after it. Each must be read through, or the battle
  // doesn't reach the state waited for next.
  ReadDialogue();
  auto& battle = *Get<FightUI>("FightUI");
  WaitUntil([&] { return battle.sm.curState == FightUI::State::战斗; });
  battle.OnSkipFightClick();
  // If the fight is lost there is no reward to wait for, so the test stops here.
  ASSERT_TRUE(battle.cfg->IsWin());
  ReadDialogue();
  WaitUntil([&] { return battle.sm.curState == FightUI::State::奖励; });
  Wait(0.6f);
  LeaveFight();
  // Counted after leaving the fight, so that gold won in it isn't taken for the 1500 of the task.
  int64_t gold = Me().money;
  WaitForAnswer([&] { return Sees("taskInfoUI_完成任务"); });
  Wait(0.3f);
  SavePicture("task_dungeon_done");
  Tap("taskInfoUI_完成任务/好");
  ReadDialogue();
  WaitForAnswer([&] { return Me().money == gold + 1500; });
  EXPECT_TRUE(TaskManager::Has(Manager().tasks_历史, kLeader));
}
