/*
 * Runs the window of the catching event: lists the stages, decides whether one may be started and
 * moves a state machine between the main page and the board. Stage, attempts and total steps come
 * from the event on the role; times, steps per stage and an unfinished board come from a saved
 * record. The three board states share their handlers, and the current state decides which record
 * and which stage they work on.
 */
#include "activities/catching/screen.h"

#include "activities/catching/ranking.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/catching.h"
#include "data/rules/events.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/server_config.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/effects/tweens.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/pets/pet_figure.h"
#include "ui/screens.h"

namespace game {

REGISTER(MiniGame001PointsData, "MiniGame001PointsData")
REGISTER(MiniGame001PointsListItem, "MiniGame001PointsListItem")
REGISTER(MiniGame001, "MiniGame001")
SCREEN(MiniGame001, [](const Argument&) { MiniGame001::ShowAsync(); })

using Way = UIManager::PopHideViewType;

// A role without an event gets an empty one, so callers can read its fields without a null check.
// It is stored on the role, and writes through the reference stay there.
static TD_CatchCat& Event() {
  Ref<TD_CatchCat>& event = MainData::role->myCatchCat;
  if (!event) event = New<TD_CatchCat>();
  return *event;
}

// --- a stage of the list ---

void MiniGame001PointsListItem::ShowCurrent(bool isCurrent) {
  petShower->Owner().SetActive(isCurrent);
  // The cast holds because 主界面Enter fills the list with MiniGame001PointsData rows.
  if (isCurrent) petShower->SetPetSeedId(static_cast<MiniGame001PointsData&>(*data).pid, "stand");
}

// The row's own level is not passed on: Btn_开始 works with the stage the event is at.
void MiniGame001PointsListItem::Play() {
  miniGame001->Btn_开始();
}

// --- opening ---

void MiniGame001::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/MiniGame001/MiniGame001");
}

void MiniGame001::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void MiniGame001::Started() {
  constexpr int kInitial = 2;
  text_活动公告->SetText(GameUtil::替换回车(MainData::sd_allseeds()->catchCatDesc()));
  switecherState->SetIdx(kInitial);
  auto board = [this] { 游戏Enter(); };
  auto play = [this] { 游戏Update(); };
  sm.Register(State::主界面, [this] { 主界面Enter(); });
  for (State state : {State::游戏, State::练习, State::教学}) sm.Register(state, board, {}, play);
  sm.ChangeState(State::None);
  // 主界面Enter reads stage, pets and attempts from the event, so it waits for the reply; until then
  // the initial page stays up.
  Ask(this, New<UL_villagecp_catchcat_getInfo>(), [this](GameCmdContext&) { sm.ChangeState(State::主界面); });
}

void MiniGame001::Frame() {
  sm.Update();
  block->SetActive(touchLock);
}

void MiniGame001::ShowPage(int page) {
  switecherState->SetIdx(page);
  UIManager::PopView(switecherState->Owner().Child(page), Way::Alpha变换);
}

void MiniGame001::Shake() {
  fadeShake(&customAreaView->Owner(), 0.2f, {.magnitude = {0, 10}}).Start();
}

// --- what is known of the event ---

MiniGameRecordData& MiniGame001::recordData() {
  // Practice and lesson use a record of their own, which keeps their boards out of the ranked
  // progress. The main page counts as ranked and so shows the saved record.
  Ref<MiniGameRecordData>& record = IsRanked() ? _recordData : _practiceRecordData;
  if (!record) {
    record = New<MiniGameRecordData>();
    if (IsRanked())
      LoadProgress(GD_Role::MySaveType::小游戏抓猫, MainData::sd_allseeds2->activityTimeInfo_抓猫(), *record);
  }
  return *record;
}

int MiniGame001::当前游戏难度() const {
  return sm.curState == State::练习 ? practiceLevel : Event().maxStage;
}

// "10101,1|10203,1": the pet of each stage, and how many of it.
static std::vector<std::vector<int>> Stages() {
  return Event().pets.IsEmpty() ? std::vector<std::vector<int>>() : StageNumbers(Event().pets);
}

int MiniGame001::monsertSeedId() const {
  auto stages = Stages();
  if (stages.empty()) return 0;
  // maxStage can lie past the end of the list: with nine pets and maxStage 10 the clamp gives 9.
  // The lower bound keeps stage - 1 from going below zero. Outside 游戏 the pet of the first stage
  // is used.
  size_t stage = sm.curState == State::游戏 ? size_t(std::clamp(Event().maxStage, 1, int(stages.size()))) : 1;
  return StageNumber(stages[stage - 1], 1);
}

// --- the main page ---

void MiniGame001::主界面Enter() {
  using Passed = MiniGamePointsData::State;
  int current = Event().maxStage;
  // The notes open by themselves for a player on stage 1, once per window: exchange sets the flag
  // as it tests it.
  if (current == 1 && !std::exchange(init活动说明, true)) Btn_活动说明();
  touchLock = false;
  guideMask = nullptr;
  miniGame001Pet->Owner().SetActive(false);
  ShowPage(0);
  auto rows = List<Ref<MiniGame001PointsData>>::NewEmpty();
  const MiniGameRecordData& record = recordData();
  for (const std::vector<int>& stage : Stages()) {
    auto row = New<MiniGame001PointsData>();
    // Taken before the row is added, so it is the zero-based index: the third row has place 2,
    // level 3 and reads times[2].
    int place = rows.Count();
    row->level = place + 1;
    row->pid = StageNumber(stage, 1);
    row->num = StageNumber(stage, 2);
    // With maxStage 3, rows 1 and 2 are passed, row 3 is being played and the rest are locked.
    row->state = row->level < current    ? Passed::已打过
                 : row->level == current ? Passed::正在打
                                         : Passed::未解锁;
    if (place < record.times.Count()) row->time = record.times[place];
    if (place < record.steps.Count()) row->step = record.steps[place];
    rows.Add(row);
  }
  customAreaView_关卡->SetDataSource(rows);
  int steps = Event().totalStep;
  text_总步数->Owner().SetActive(steps > 0);
  text_总步数->SetText(Concat(Lng::GetText("UI.总步数_"), steps, "\n", Lng::GetText("UI.总耗时_"),
                              TimeUtil::GetTimeText_HHMMSS(record.总时间())));
  ShowAttempts();
}

void MiniGame001::ShowAttempts() {
  bool isDone = Event().maxStage > EventRules::kStages;
  text_复活次数->SetText(isDone ? Lng::GetText("UI.已通关")
                                : String(Concat(Lng::GetText("UI.剩余复活次数_"), Event().rebornTimes)));
  obj_购买按钮->SetActive(Event().rebornTimes == 0 && !isDone);
}

void MiniGame001::Btn_开始() {
  if (Input::IsDoubleTap(0.5f)) return;  // the first one ended the dialogue of another stage
  // The record may still hold the board of a stage that was won.
  if (recordData().maxStage != Event().maxStage) recordData().EndStage();
  // A kept board goes on without asking the server, even with no attempt left. This check has to
  // follow the clearing above, or the board of a won stage would be resumed.
  if (recordData().HasBoard()) return sm.ChangeState(State::游戏);
  if (Event().maxStage > int(Stages().size())) {
    InfoBox::Notice(Lng::GetText("UI.已通关"));
  } else if (Event().rebornTimes > 0) {
    Ask(this, New<UL_villagecp_catchcat_start>(), [this](GameCmdContext&) { sm.ChangeState(State::游戏); });
  } else {
    InfoBox::Notice(Lng::GetText("UI.剩余复活次数不足"));
  }
}

void MiniGame001::Btn_练习() {
  sm.ChangeState(State::练习);
}
void MiniGame001::Btn_教学() {
  sm.ChangeState(State::教学);
}
// The board is kept, and the next start goes on with it.
void MiniGame001::Btn_放弃关卡() {
  sm.ChangeState(State::主界面);
}

void MiniGame001::Btn_排行榜() {
  if (Event().isEntry == 1)
    MiniGame001_Rank::Show();
  else
    InfoBox::Notice(Lng::GetText("UI.需要参加本次活动才能打开排行榜"));
}

void MiniGame001::Btn_复活() {
  Ref<SD_CatchCat> row = MainData::sd_allseeds()->catchCat().Get(Event().maxStage);
  if (!row || !MessageBox::Show满足钻石(row->buyTimesPrice)) return;
  auto buy = [self = Ptr<MiniGame001>(this)] {
    // The window may be gone by the time the purchase is confirmed.
    if (!self) return;
    Ask(self.Get(), New<UL_villagecp_catchcat_buyTimes>(), [self](GameCmdContext&) { self->ShowAttempts(); });
  };
  MessageBox::Show花费钻石确认(row->buyTimesPrice, buy, {});
}

void MiniGame001::Btn_活动说明() {
  UIManager::PopView(活动说明面板.Get(), Way::上下浮动);
}
void MiniGame001::Btn_活动说明关闭() {
  UIManager::HideView(活动说明面板.Get(), Way::上下浮动);
}

}  // namespace game
