// The event in which treasures are dug up: nine stages in a row, on larger and larger boards. It can be
// practised; the mine teaches with it.
//
// The client lays out the boards. What is dug is kept as the player's own at once, and each treasure is
// reported to the server, which rewards it.
#pragma once

#include "activities/digging/board.h"
#include "activities/minigames/progress.h"
#include "activities/minigames/stage_row.h"
#include "core/state_machine.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/custom_area_view.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class MiniGame002RecordData : public MiniGameRecordData {
  TYPE(MiniGame002RecordData, MiniGameRecordData)
  FIELD(gameDatasNumDic, Map<int, int>);  // what dug empty cells say, by index
};

class MiniGame002PointsListItem : public MiniGamePointsListItem {
  TYPE(MiniGame002PointsListItem, MiniGamePointsListItem)
  FIELD(obj_铲子, Ptr<Node>);
  FIELD(miniGame002, Ptr<MiniGame002>);

 protected:
  void ShowCurrent(bool isCurrent) override { obj_铲子->SetActive(isCurrent); }
  void Play() override;
};

class MiniGame002 : public FullScreenUI {
  TYPE(MiniGame002, FullScreenUI)
  using Callback = std::function<void()>;
  enum class State { None, 主界面, 游戏, 练习 };
  FIELD(switecherState, Ptr<ContentSwitcherUI>);  // the main page, the board, and what is seen before
  FIELD(block, Ptr<Node>);
  // The main page.
  FIELD(customAreaView_关卡, Ptr<CustomAreaView>);
  FIELD(text_总步数, Ptr<Text>);
  FIELD(text_活动公告, Ptr<Text>);
  FIELD(活动说明面板, Ptr<Node>);
  FIELD(obj_重置按钮, Ptr<Node>);
  // The board.
  FIELD(map, Ptr<MiniGame002_Map>);
  FIELD(游戏难度, Ptr<Text>);
  FIELD(text_游戏时间, Ptr<Text>);
  FIELD(text_游戏中信息, Ptr<Text>);
  FIELD(obj_帮助界面, Ptr<Node>);
  FIELD(trs_背包, Ptr<Node>);
  FIELD(trs_宝箱数量, Ptr<Node>);

  SimpleStateMachine<State> sm;
  std::vector<int> logicData;  // the board's cells
  int 剩余宝藏数量 = 0, 当前图总矿数 = 0;
  float 当前时间 = 0;  // seconds that this stage took
  bool gameIsOver = true;

  static void ShowAsync();
  static void ShowAsync练习模式();
  void Init();
  void Init练习模式();
  MiniGame002RecordData& recordData();
  int 当前游戏难度();  // the stage
  bool 本关卡完成() const { return 剩余宝藏数量 == 0; }
  void 刷新剩余宝藏数量();
  void RestoreNumber(MiniGame002_MapItem& cell);
  void ShowTip(const String& text, const Node& place, float seconds);

  void Frame() override { sm.Update(); }

  ACTION(Btn_关闭);
  ACTION(Btn_开始);
  ACTION(Btn_练习模式);
  ACTION(Btn_游戏界面返回主界面);
  ACTION(Btn_重置);
  ACTION(Btn_排行榜);
  ACTION(Btn_背包);
  ACTION(Btn_开启帮助);
  ACTION(Btn_关闭帮助);
  ACTION(Btn_活动说明);
  ACTION(Btn_活动说明关闭);
  ACTION(Btn_Click, Node* button);  // of a cell

 private:
  void Prepare();
  void ShowPage(int page);
  void 主界面Enter();
  void Reset();

  void 游戏Enter();
  struct Rules {
    int treasures, cells;
  };
  Rules StageRules();
  void Resume();
  void DealBoard();
  void 游戏Update();
  void Dig(MiniGame002_MapItem& cell);
  void DigTreasure(MiniGame002_MapItem& cell);
  void DigEmpty(MiniGame002_MapItem& cell);
  void ReportTreasure(MiniGame002_MapItem& cell);
  void 辅助模式(int curNum, int len);
  void CheckEnd();
  void dialogue();
  void SaveGameData(Callback onSuccess);

  Ref<MiniGame002RecordData> _recordData, _practiceRecordData;
  int practiceLevel = 1;
  bool 挖矿教学 = false;  // opened by the mine, and closed when it is over
  bool showDialogue = false, init活动说明 = false;
  Ptr<Tooltip> last;
};

}  // namespace game
