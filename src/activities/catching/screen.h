// The event in which a monster is fenced in: nine stages in a row, each with a pet to win. A lost stage costs
// an attempt. It can be practised, and there is a lesson.
//
// The server knows the stages and the attempts; the board of an unfinished stage is kept as the player's own.
#pragma once

#include <memory>

#include "activities/catching/cells.h"
#include "activities/catching/mind.h"
#include "activities/minigames/places.h"
#include "activities/minigames/progress.h"
#include "activities/minigames/stage_row.h"
#include "core/state_machine.h"
#include "ui/guide_pointer.h"
#include "ui/lists/custom_area_view.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class GameCmdContext;
class PetShower2;
class TD_CatchCat;

class MiniGame001PointsData : public MiniGamePointsData {
  TYPE(MiniGame001PointsData, MiniGamePointsData)
  int pid = 0;  // the pet to win
  int num = 0;
};

class MiniGame001PointsListItem : public MiniGamePointsListItem {
  TYPE(MiniGame001PointsListItem, MiniGamePointsListItem)
  FIELD(petShower, Ptr<PetShower2>);
  FIELD(miniGame001, Ptr<MiniGame001>);

 protected:
  void ShowCurrent(bool isCurrent) override;
  void Play() override;
};

class MiniGame001 : public FullScreenUI {
  TYPE(MiniGame001, FullScreenUI)
  enum class State { None, 主界面, 游戏, 练习, 教学 };
  FIELD(switecherState, Ptr<ContentSwitcherUI>);  // the main page, the board, and what is seen before
  FIELD(block, Ptr<Node>);
  // The main page.
  FIELD(customAreaView_关卡, Ptr<CustomAreaView>);
  FIELD(text_复活次数, Ptr<Text>);
  FIELD(text_总步数, Ptr<Text>);
  FIELD(text_活动公告, Ptr<Text>);
  FIELD(活动说明面板, Ptr<Node>);
  FIELD(obj_购买按钮, Ptr<Node>);
  // The board.
  FIELD(customAreaView, Ptr<CustomAreaView>);
  FIELD(places, Ptr<GridPlaces>);
  FIELD(miniGame001Pet, Ptr<MiniGame001Pet>);
  FIELD(游戏难度, Ptr<Text>);
  FIELD(游戏剩余时间, Ptr<Text>);
  FIELD(text_使用步数, Ptr<Text>);

  SimpleStateMachine<State> sm;
  List<Ref<MiniGame001ListItemData>> itemList;
  int monsertIndex = 0;     // the monster's cell
  float 当前时间 = 0;       // seconds that this stage took
  bool gameIsOver = false;  // the clock is stopped

  static void ShowAsync();
  MiniGameRecordData& recordData();
  int 当前游戏难度() const;  // the stage
  int monsertSeedId() const;
  void Shake();

  void Started() override;
  void Frame() override;
  void Destroyed() override { guideMask = nullptr; }

  ACTION(Btn_关闭);
  ACTION(Btn_开始);
  ACTION(Btn_练习);
  ACTION(Btn_教学);
  ACTION(Btn_排行榜);
  ACTION(Btn_复活);
  ACTION(Btn_活动说明);
  ACTION(Btn_活动说明关闭);
  ACTION(Btn_放弃关卡);
  ACTION(Touch, MiniGame001ListItem* cell);

 private:
  bool IsRanked() const { return sm.curState != State::练习 && sm.curState != State::教学; }
  void ShowPage(int page);
  void 主界面Enter();
  void ShowAttempts();

  void 游戏Enter();
  void DealBoard();
  void DealLesson();
  void Scatter(int count, int value);
  void ResumeBoard();
  void BeginRanked();
  void 游戏Update();
  void Guide();

  void Block(MiniGame001ListItemData& cell);
  bool monsterRun();  // false: it cannot get away
  void setMonsterPoint(bool immediate);
  void CheckGameOver();
  void Catch();
  void CheckMonPos();
  void dialogue(const char* text);
  void Finish(int overTime);
  void Report(int overTime);
  void SaveGameData(std::function<void()> completion);

  Ref<MiniGameRecordData> _recordData, _practiceRecordData;
  MiniGame001_Logic logic;
  int practiceLevel = 1;
  int lastState = 0;  // what lies below the monster
  bool isWin = false, touchLock = false, showDialogue = false, init活动说明 = false;
  std::unique_ptr<GuidePointer> guideMask;
};

}  // namespace game
