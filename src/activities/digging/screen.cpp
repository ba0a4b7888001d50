/*
 * Runs the window of the treasure digging, either as the event with its main page or as a lesson
 * that goes straight to the practice board. Both ways in call Prepare first, which registers the
 * states, and then change state. Progress on the main page comes from the saved record rather than
 * from the server's event, and recordData() picks the saved or the practice record by the current
 * state. A reset passes through the server, the save and the record before the page is built
 * again.
 */
#include "activities/digging/screen.h"

#include "activities/digging/ranking.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/side_game.h"
#include "data/rules/events.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/client_saves.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(MiniGame002RecordData, "MiniGame002RecordData")
REGISTER(MiniGame002PointsListItem, "MiniGame002PointsListItem")
REGISTER(MiniGame002, "MiniGame002")
SCREEN(MiniGame002, [](const Argument& isLesson) {
  isLesson.AsBool() ? MiniGame002::ShowAsync练习模式() : MiniGame002::ShowAsync();
})

using Way = UIManager::PopHideViewType;
using EventRules::kStages;

void MiniGame002PointsListItem::Play() {
  // The row's level is not passed on; Btn_开始 goes by the record's maxStage.
  miniGame002->Btn_开始();
}

// --- opening ---

static void Open(void (MiniGame002::*init)()) {
  FullWindowManager::Instence()->CreateAsync("UI/MiniGame002/MiniGame002",
                                             [init](Node* window) { (window->Get<MiniGame002>()->*init)(); });
}
void MiniGame002::ShowAsync() {
  Open(&MiniGame002::Init);
}
void MiniGame002::ShowAsync练习模式() {
  Open(&MiniGame002::Init练习模式);
}

void MiniGame002::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void MiniGame002::Prepare() {
  constexpr int kInitial = 2;
  const Ref<SD_ActMine>& rules = MainData::sd_allseeds()->actMine();
  // Without rules the notice is left blank.
  text_活动公告->SetText(GameUtil::替换回车(rules ? rules->desc : String("")));
  switecherState->SetIdx(kInitial);
  sm.Register(State::主界面, [this] { 主界面Enter(); });
  for (State state : {State::游戏, State::练习})
    sm.Register(state, [this] { 游戏Enter(); }, {}, [this] { 游戏Update(); });
}

void MiniGame002::Init() {
  Prepare();
  // The main page waits for the reply; until then the initial page stays up.
  Ask(this, New<UL_villagecp_actMine_getInfo>(), [this](GameCmdContext&) { sm.ChangeState(State::主界面); });
}

void MiniGame002::Init练习模式() {
  // Makes the board's back button close the window, as this way in has no main page behind it.
  挖矿教学 = true;
  Prepare();
  sm.ChangeState(State::练习);
}

void MiniGame002::ShowPage(int page) {
  switecherState->SetIdx(page);
  UIManager::PopView(switecherState->Owner().Child(page), Way::Alpha变换);
}

void MiniGame002::ShowTip(const String& text, const Node& place, float seconds) {
  // Hides the previous tip first, so that tips from quick digs do not pile up.
  if (last) last->Hide();
  last = Tooltip::Show(text, place.WorldPosition(), Tooltip::PosStyle::Top, 1000, seconds);
}

MiniGame002RecordData& MiniGame002::recordData() {
  bool isPractice = sm.curState == State::练习;
  Ref<MiniGame002RecordData>& record = isPractice ? _practiceRecordData : _recordData;
  // Loaded on first use and then kept, so changes to the saved data go unseen until Reset drops
  // the record. A practice record starts out new and is not loaded.
  if (!record) {
    record = New<MiniGame002RecordData>();
    if (!isPractice)
      LoadProgress(GD_Role::MySaveType::小游戏挖矿, MainData::sd_allseeds2->activityTimeInfo_挖矿(), *record);
  }
  return *record;
}

// --- the main page ---

void MiniGame002::主界面Enter() {
  using Passed = MiniGamePointsData::State;
  const MiniGame002RecordData& record = recordData();
  // The notes open by themselves while the record is at stage 1, and once per window.
  if (record.maxStage == 1 && !std::exchange(init活动说明, true)) Btn_活动说明();
  ShowPage(0);
  auto rows = List<Ref<MiniGamePointsData>>::NewEmpty();
  for (int level = 1; level <= kStages; ++level) {
    auto row = New<MiniGamePointsData>();
    row->level = level;
    // With maxStage 3, levels 1 and 2 are passed, 3 is being played and the rest are locked. Once
    // maxStage is kStages + 1, all of them are passed.
    row->state = level < record.maxStage    ? Passed::已打过
                 : level == record.maxStage ? Passed::正在打
                                            : Passed::未解锁;
    // Levels count from 1 and the lists from 0; a level the record has no entry for keeps the
    // row's default.
    if (level <= record.times.Count()) row->time = record.times[level - 1];
    if (level <= record.steps.Count()) row->step = record.steps[level - 1];
    rows.Add(row);
  }
  customAreaView_关卡->SetDataSource(rows);
  text_总步数->SetText(Concat(Lng::GetText("UI.总步数_"), record.totalStep, "\n", Lng::GetText("UI.总耗时_"),
                              TimeUtil::GetTimeText_HHMMSS(record.总时间())));
  // Offered once the last stage is won, the same condition under which Btn_开始 refuses to start.
  obj_重置按钮->SetActive(record.maxStage > kStages);
}

void MiniGame002::Btn_开始() {
  if (Input::IsDoubleTap(0.5f)) return;  // the first one ended the dialogue of another stage
  if (recordData().maxStage > kStages)
    InfoBox::Notice(Lng::GetText("UI.已通关"));
  else
    sm.ChangeState(State::游戏);
}
void MiniGame002::Btn_练习模式() {
  sm.ChangeState(State::练习);
}
void MiniGame002::Btn_游戏界面返回主界面() {
  挖矿教学 ? Btn_关闭() : sm.ChangeState(State::主界面);
}

void MiniGame002::Btn_重置() {
  const Ref<SD_ActMine>& rules = MainData::sd_allseeds()->actMine();
  int price = rules ? rules->rDiamond : 0;
  auto reset = [self = Ptr<MiniGame002>(this), price] {
    // Runs on confirmation, when the window may already be closed. The diamonds are checked here,
    // just before the request, and not when the box opens.
    if (self && MessageBox::Show满足钻石(price))
      Ask(self.Get(), New<UL_villagecp_actMine_reset>(), [self](GameCmdContext&) { self->Reset(); });
  };
  MessageBox::Show(Lng::GetText("UI.重置"), Replace(Lng::GetText("UI.挖矿活动重置提醒"), "$0", price), reset,
                   {});
}

void MiniGame002::Reset() {
  constexpr int kWait = 1;
  客户端保存数据(GD_Role::MySaveType::小游戏挖矿, "", kWait, [self = Ptr<MiniGame002>(this)] {
    if (!self) return;
    // Dropped once the save has gone through; reading it again earlier could bring the old
    // progress back. It has to be gone before the state changes, because 主界面Enter calls
    // recordData(), which loads only when there is no record.
    self->_recordData = nullptr;
    self->sm.ChangeState(State::主界面);
  });
}

void MiniGame002::Btn_排行榜() {
  const Ref<TD_ActMine>& event = MainData::role->myActMine;
  // The role may have no event yet, which counts as not having taken part.
  if (event && event->isEntry == 1)
    MiniGame002_Rank::Show();
  else
    InfoBox::Notice(Lng::GetText("UI.需要参加本次活动才能打开排行榜"));
}

void MiniGame002::Btn_背包() {
  OpenScreen("BagUI");
}
void MiniGame002::Btn_开启帮助() {
  UIManager::PopView(obj_帮助界面.Get(), Way::上下浮动);
}
void MiniGame002::Btn_关闭帮助() {
  UIManager::HideView(obj_帮助界面.Get(), Way::上下浮动);
}
void MiniGame002::Btn_活动说明() {
  UIManager::PopView(活动说明面板.Get(), Way::上下浮动);
}
void MiniGame002::Btn_活动说明关闭() {
  UIManager::HideView(活动说明面板.Get(), Way::上下浮动);
}

}  // namespace game
