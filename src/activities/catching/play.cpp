// A game on the board, from its first cell to what it brought.
#include <algorithm>

#include "activities/catching/screen.h"
#include "activities/minigames/countdown.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/text/number_text.h"
#include "core/time_util.h"
#include "data/seeds/all_seeds.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "pets/getting/gacha_pet.h"
#include "ui/dialogue.h"

namespace game {

using Logic = MiniGame001_Logic;
constexpr int kCells = Logic::xNum * Logic::xNum, kMiddle = 60;
constexpr int kReady = 3;  // seconds before the clock runs

// --- the board ---

void MiniGame001::游戏Enter() {
  constexpr int kBoard = 1;
  游戏剩余时间->SetText("");
  游戏剩余时间->Owner().SetActive(sm.curState == State::游戏);
  showDialogue = touchLock = false;
  miniGame001Pet->Owner().SetActive(true);
  miniGame001Pet->InitPet(monsertSeedId());
  DealBoard();
  // The completion comes with the figure's next step, so a resumed board with the monster at the
  // border ends there.
  setMonsterPoint(true);
  customAreaView->SetDataSource(itemList);
  ShowPage(kBoard);
  const char* title = sm.curState == State::游戏   ? "UI.第N关"
                      : sm.curState == State::练习 ? "UI.练习模式_第N关"
                                                   : "UI.教学模式";
  游戏难度->SetText(Replace(Lng::GetText(title), "$0", 当前游戏难度()));
  std::vector<int> cells;
  for (const auto& cell : itemList) cells.push_back(cell->mapData());
  // The logic has a board of its own, filled from the dealt cells; only then can CheckGameOver
  // tell whether the monster was fenced in from the start.
  logic.InitData(cells);
  CheckGameOver();
}

void MiniGame001::DealBoard() {
  itemList = List<Ref<MiniGame001ListItemData>>::NewEmpty();
  for (int i = 0; i < kCells; ++i) {
    auto cell = New<MiniGame001ListItemData>();
    cell->index = i;
    itemList.Add(cell);
  }
  itemList[kMiddle]->SetMapData(Logic::kMonster);
  monsertIndex = kMiddle;
  lastState = Logic::kFree;
  // Holds the clock until the board is ready: a resumed game and the lesson clear it at once, a
  // new ranked game after the countdown. In practice it stays set.
  gameIsOver = true;
  // Anything but 121 saved cells means there is no game to go on with, and a new one is dealt.
  if (sm.curState == State::游戏 && recordData().gameDatas.Count() == kCells) return ResumeBoard();
  recordData().curStep = 0;
  if (sm.curState == State::教学) return DealLesson();
  constexpr int kKinds[] = {Logic::kBlocked, Logic::kRed, Logic::kGreen};
  auto counts = StageNumbers(MainData::sd_allseeds()->catchCatDiff());
  for (size_t i = 0; i < std::min(counts.size(), std::size(kKinds)); ++i)
    Scatter(StageNumber(counts[i], 当前游戏难度()), kKinds[i]);
  // After the scattering, because BeginRanked saves the cells as they lie.
  if (sm.curState == State::游戏) BeginRanked();
}

void MiniGame001::DealLesson() {
  for (int i : {4,  5,  8,  9,  15, 22, 23, 24,  27,  33,  46,  50,  51,  59,  61, 70,
                71, 77, 81, 83, 94, 95, 96, 104, 105, 110, 111, 114, 117, 119, 120})
    itemList[i]->SetMapData(Logic::kBlocked);
  gameIsOver = false;
}

void MiniGame001::Scatter(int count, int value) {
  // Collected anew for each kind, so no kind lands on an earlier one or on the monster; with no
  // free cell left, the rest of the count is dropped.
  std::vector<MiniGame001ListItemData*> free;
  for (const auto& cell : itemList) {
    if (cell->mapData() == Logic::kFree) free.push_back(cell.Get());
  }
  for (; count > 0 && !free.empty(); --count) Random::Take(free)->SetMapData(value);
}

void MiniGame001::ResumeBoard() {
  const MiniGameRecordData& record = recordData();
  for (int i = 0; i < kCells; ++i) {
    itemList[i]->SetMapData(record.gameDatas[i]);
    if (record.gameDatas[i] == Logic::kMonster) monsertIndex = i;
  }
  // A record without a monster leaves monsertIndex at the middle, and it is put there.
  itemList[monsertIndex]->SetMapData(Logic::kMonster);
  // Time away counts too. Back one second after the deal, startTime still lies 2 ahead, and -2
  // becomes 0.
  当前时间 = float(std::max(0, MainData::ServerTimeInt() - record.startTime));
  gameIsOver = false;
}

void MiniGame001::BeginRanked() {
  当前时间 = 0;
  recordData().maxStage = 当前游戏难度();
  recordData().startTime = MainData::ServerTimeInt() + kReady;
  SaveGameData([self = Ptr<MiniGame001>(this)] {
    MiniGameReady::Show(kReady, [self] {
      if (self) self->gameIsOver = false;
    });
  });
}

void MiniGame001::SaveGameData(std::function<void()> completion) {
  constexpr int kAtOnce = 2;
  if (!IsRanked()) {
    // The completion runs here too, so callers need not ask whether the game is ranked.
    if (completion) completion();
    return;
  }
  auto cells = List<int>::NewEmpty();
  for (const auto& cell : itemList) cells.Add(cell->mapData());
  recordData().gameDatas = cells;
  KeepProgress(GD_Role::MySaveType::小游戏抓猫, recordData(), kAtOnce, std::move(completion));
}

// --- while it is played ---

void MiniGame001::游戏Update() {
  text_使用步数->SetText(Concat(recordData().curStep));
  if (sm.curState == State::教学) Guide();
  if (sm.curState != State::游戏 || gameIsOver) return;
  当前时间 += Clock::Delta();
  游戏剩余时间->SetText(TimeUtil::GetTimeText_HHMMSS(int(当前时间)));
}

// The lesson leads from cell to cell until none of its own is left.
void MiniGame001::Guide() {
  Node* next = nullptr;
  // The first free one is next. 60 is the monster's start and becomes free once it has left. At
  // first only 49 and 72 are open around it, so blocking 49 sends it to 72.
  for (int i : {49, 73, 93, 60, 72}) {
    if (!next && itemList[i]->mapData() == Logic::kFree) {
      ListViewItem* cell = customAreaView->GetItemByData(itemList[i].Get());
      next = cell ? &cell->Owner() : nullptr;
    }
  }
  if (gameIsOver || !next)
    guideMask = nullptr;
  else if (guideMask)
    guideMask->PointAt(touchLock ? nullptr : next);  // covered while the monster walks
  else
    guideMask = GuidePointer::Show();
}

void MiniGame001::Touch(MiniGame001ListItem* item) {
  auto* cell = static_cast<MiniGame001ListItemData*>(item->Data());
  if (!cell || touchLock || showDialogue) return;
  if (cell->mapData() == Logic::kFree) {
    Block(*cell);
    // Released when the figure arrives, or half a second after a catch.
    touchLock = true;
    if (monsterRun()) setMonsterPoint(false);
    SaveGameData({});
  } else if (cell->mapData() == Logic::kGreen) {
    // A green cell costs a step but no turn: the monster stays where it is.
    Block(*cell);
    SaveGameData([this] { CheckGameOver(); });
  }
}

void MiniGame001::Block(MiniGame001ListItemData& cell) {
  ++recordData().curStep;
  cell.isEditor = false;
  cell.SetMapData(Logic::kBlocked);
  logic.updateCost(cell.index);
}

bool MiniGame001::monsterRun() {
  if (logic.IsCaught()) {
    Catch();
    return false;
  }
  // Not null: without a free neighbour IsCaught has already returned true.
  const Logic::Location& best = *logic.getBestLocation();
  MiniGame001ListItemData &left = *itemList[monsertIndex], &entered = *itemList[best.Index()];
  left.isEditor = entered.isEditor = false;
  // Gives back what the monster covered. Stepping from a free cell onto a green one leaves 0
  // behind and keeps 5 in lastState, which returns with the next move.
  left.SetMapData(lastState);
  lastState = entered.mapData();
  entered.SetMapData(Logic::kMonster);
  monsertIndex = best.Index();
  logic.catAutoGo(best);
  return true;
}

void MiniGame001::setMonsterPoint(bool immediate) {
  miniGame001Pet->SetPetMove(places->PlaceOf(monsertIndex), [self = Ptr<MiniGame001>(this)] {
    if (!self) return;
    self->touchLock = false;
    self->CheckMonPos();
  });
  if (immediate) miniGame001Pet->MoveImmediate();
}

// --- the end ---

void MiniGame001::CheckGameOver() {
  if (logic.IsCaught()) Catch();
}

void MiniGame001::Catch() {
  isWin = touchLock = gameIsOver = true;
  GameUtil::RunDelay(0.5f, [self = Ptr<MiniGame001>(this)] {
    if (!self) return;
    self->touchLock = false;
    self->dialogue("MiniGame001.抓到啦");
  });
}

void MiniGame001::CheckMonPos() {
  if (!Logic::IsBorder(monsertIndex)) return;
  isWin = false;
  dialogue("MiniGame001.怪兽跑掉了");
}

void MiniGame001::dialogue(const char* text) {
  bool isPlaying = sm.curState == State::游戏 || !IsRanked();
  // A ranked game left during Catch's half second shows nothing; otherwise showDialogue lets the
  // first end through alone until the next 游戏Enter.
  if (!isPlaying || std::exchange(showDialogue, true)) return;
  gameIsOver = true;
  guideMask = nullptr;
  // The time is taken as the dialogue opens, so how long it stays open does not shift the reported
  // end.
  Dialogue::Show(Lng::GetText(text), [self = Ptr<MiniGame001>(this), now = MainData::ServerTimeInt()] {
    if (self) self->Finish(now);
  });
}

void MiniGame001::Finish(int overTime) {
  if (sm.curState == State::游戏) return Report(overTime);
  if (sm.curState == State::练习) {
    practiceLevel += isWin;
    recordData().EndStage();
  }
  sm.ChangeState(State::主界面);
}

void MiniGame001::Report(int overTime) {
  // A win in 12 steps on stage 3 begins with 1|12|, then come the end second, |3| and the time
  // played.
  std::string text = Concat(int(isWin), "|", recordData().curStep, "|", overTime, "|", 当前游戏难度(), "|");
  AppendNumberText(text, 当前时间);
  Ask(this, New<UL_villagecp_catchcat_end>(GameUtil::字符串加密(text)), [this](GameCmdContext& ctx) {
    constexpr int kWait = 1;
    // The record moves on only with the answer, and is then saved.
    isWin ? recordData().PassStage(当前时间) : recordData().EndStage();
    KeepProgress(GD_Role::MySaveType::小游戏抓猫, recordData(), kWait);
    auto goOn = [self = Ptr<MiniGame001>(this)] {
      if (self) self->sm.ChangeState(State::主界面);
    };
    // The cast gives both branches the type void. On a win goOn is handed to GachaPet::Show
    // instead of running here.
    isWin ? void(GachaPet::Show(ctx, goOn)) : goOn();
  });
}

}  // namespace game
