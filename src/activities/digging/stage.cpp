// A stage of the treasure digging, from its board to the last treasure.
#include <algorithm>

#include "activities/digging/screen.h"
#include "activities/minigames/countdown.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/time_util.h"
#include "data/player/treasure_reward.h"
#include "data/rules/events.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/dialogue.h"

namespace game {

constexpr auto kSave = GD_Role::MySaveType::小游戏挖矿;
using EventRules::kStages;

// Practice counts its stages in practiceLevel, apart from the record's maxStage, so practising
// never moves the real stage.
int MiniGame002::当前游戏难度() {
  return sm.curState == State::练习 ? practiceLevel : recordData().maxStage;
}

// --- the board ---

void MiniGame002::游戏Enter() {
  constexpr int kBoard = 1;
  // Digging stays locked until the board is ready: Resume unlocks it at once, DealBoard after the
  // countdown.
  gameIsOver = true;
  showDialogue = false;
  ShowPage(kBoard);
  bool isPractice = sm.curState == State::练习;
  const char* title = !isPractice ? "UI.第N关" : 挖矿教学 ? "UI.教学模式" : "UI.练习模式_第N关";
  游戏难度->SetText(Replace(Lng::GetText(title), "$0", 当前游戏难度()));
  text_游戏时间->SetText("");
  text_游戏时间->Owner().SetActive(!挖矿教学);
  // A kept board with fewer cells than the stage's rules ask for is not resumed; a new one is
  // dealt in its place.
  bool isWhole = recordData().HasBoard() && recordData().gameDatas.Count() >= StageRules().cells;
  isWhole ? Resume() : DealBoard();
  // Found treasures count towards the total too, so a resumed board with 2 of 5 left still reads
  // 2/5.
  当前图总矿数 = int(
      std::ranges::count_if(logicData, [](int cell) { return cell == kTreasure || cell == kFoundTreasure; }));
  map->CrateMap(logicData);
  刷新剩余宝藏数量();
  // A board may have been saved with its last treasure found but the stage not yet passed. This
  // check ends such a stage on entry; otherwise nothing would be left to dig and nothing would
  // finish it.
  CheckEnd();
}

void MiniGame002::Resume() {
  logicData = recordData().gameDatas.Data();
  // The time runs on while the window is closed. startTime lies a few seconds ahead during the
  // countdown, hence the floor of 0.
  当前时间 = float(std::max(0, MainData::ServerTimeInt() - recordData().startTime));
  gameIsOver = false;
}

MiniGame002::Rules MiniGame002::StageRules() {
  const Ref<SD_ActMine>& rules = MainData::sd_allseeds()->actMine();
  auto numbers = StageNumbers(rules ? rules->diff : String(""));
  // Makes sure that both numbers exist, as a missing setting gives fewer and the next line reads
  // two.
  numbers.resize(2);
  return {StageNumber(numbers[0], 当前游戏难度()), StageNumber(numbers[1], 当前游戏难度())};
}

void MiniGame002::DealBoard() {
  constexpr int kReady = 3;  // seconds before the clock runs
  logicData = HideTreasures(StageRules().treasures, StageRules().cells);
  // These distances belong to the old board; left in place, RestoreNumber would show them on the
  // new one.
  recordData().gameDatasNumDic = nullptr;
  recordData().curStep = 0;
  当前时间 = 0;
  // Practice starts at once and keeps nothing. A real stage stays locked, is saved with a start 3
  // seconds ahead, and begins its countdown from the save's success callback.
  gameIsOver = sm.curState == State::游戏;
  if (!gameIsOver) return;
  recordData().startTime = MainData::ServerTimeInt() + kReady;
  SaveGameData([self = Ptr<MiniGame002>(this)] {
    MiniGameReady::Show(kReady, [self] {
      if (self) self->gameIsOver = false;
    });
  });
}

void MiniGame002::SaveGameData(Callback onSuccess) {
  constexpr int kAtOnce = 2;
  // The record gets its own copy of the cells, so digging changes logicData alone until the next
  // save.
  auto cells = List<int>::NewEmpty();
  cells.Data() = logicData;
  recordData().gameDatas = cells;
  KeepProgress(kSave, recordData(), kAtOnce, std::move(onSuccess));
}

void MiniGame002::刷新剩余宝藏数量() {
  剩余宝藏数量 = int(std::ranges::count(logicData, kTreasure));
}

void MiniGame002::RestoreNumber(MiniGame002_MapItem& cell) {
  // Cells are numbered from 1 but the distances are kept from 0: cell 7 looks up key 6. A cell
  // without an entry is left as it is.
  if (int* distance = recordData().gameDatasNumDic.Find(cell.num - 1)) cell.ShowNum(*distance, false, 1);
}

void MiniGame002::游戏Update() {
  String treasures = Concat(Lng::GetText("UI.剩余宝藏_"), 剩余宝藏数量, "/", 当前图总矿数);
  bool isRanked = sm.curState == State::游戏;
  text_游戏中信息->SetText(
      isRanked ? String(Concat(treasures, "\n", Lng::GetText("UI.总步数_"), recordData().totalStep))
               : treasures);
  // The texts above are still refreshed after the end; just the clock stops. A lesson has no
  // clock.
  if (gameIsOver || 挖矿教学) return;
  当前时间 += Clock::Delta();
  text_游戏时间->SetText(TimeUtil::GetTimeText_HHMMSS(int(当前时间)));
}

// --- digging ---

void MiniGame002::Btn_Click(Node* button) {
  auto* cell = button->GetAbove<MiniGame002_MapItem>();
  if (gameIsOver || map->IsPinched()) return;
  if (last) last->Hide();
  Dig(*cell);
  if (sm.curState == State::练习 && cell->state == kCovered)
    辅助模式(cell->num, Get最近宝藏距离(logicData, cell->num));
}

// Only a covered cell costs a step. Tapping a dug empty cell shows its number again, and tapping a
// found treasure does nothing. curStep starts again with each dealt board, while totalStep is not
// reset there.
void MiniGame002::Dig(MiniGame002_MapItem& cell) {
  int& state = logicData[size_t(cell.num) - 1];
  if (state == kDugEmpty) return RestoreNumber(cell);
  if (state == kFoundTreasure) return;
  ++recordData().totalStep;
  ++recordData().curStep;
  cell.Effect_开始挖矿();
  state == kTreasure ? DigTreasure(cell) : DigEmpty(cell);
}

void MiniGame002::DigTreasure(MiniGame002_MapItem& cell) {
  logicData[size_t(cell.num) - 1] = kFoundTreasure;
  if (sm.curState == State::练习) return cell.Effect_结束挖矿_挖中(nullptr, [this] { CheckEnd(); });
  // The last treasure locks the board before the save and the report are answered. That also stops
  // the clock, so the reported seconds do not grow while waiting.
  gameIsOver = std::ranges::count(logicData, kTreasure) == 0;
  SaveGameData([this, &cell] { ReportTreasure(cell); });
}

// The reward is the player's once the server answers, even if the window is closed by then.
static void TakeTreasure(const BonDocument& reply) {
  GD_Role::AddChangeExp(reply);
  TreasureMapRewardMember won;
  if (won.Construct2(reply["reward"].AsString()) && won.isProp())
    MainData::role->GainStuff(won.getItemID(), won.num);
}

// "stage|steps|seconds|now"
void MiniGame002::ReportTreasure(MiniGame002_MapItem& cell) {
  const MiniGame002RecordData& record = recordData();
  // The running stage's seconds are added here because the record gets them through PassStage,
  // which dialogue calls after the last report.
  String text = Concat(record.maxStage, "|", record.totalStep, "|", record.总时间() + int(当前时间), "|",
                       MainData::ServerTimeInt());
  auto answered = [self = Ptr<MiniGame002>(this),
                   item = Ptr<MiniGame002_MapItem>(&cell)](GameCmdContext& ctx) {
    if (ctx.code == 0) TakeTreasure(ctx.response);
    if (!self || !item) return;
    // The treasure counts as found even if the server did not accept the report.
    BonDocument nothing;
    // The effect is handed ctx, so a refused report's reply is emptied first and cannot be taken
    // for a reward.
    if (ctx.code != 0) ctx.response = nothing;
    item->Effect_结束挖矿_挖中(&ctx, [self] {
      if (self) self->CheckEnd();
    });
  };
  Ask(New<UL_villagecp_actMine_digUp>(GameUtil::字符串加密(text)), answered,
      {.on = On::AnyReply, .modal = false});
}

void MiniGame002::DigEmpty(MiniGame002_MapItem& cell) {
  logicData[size_t(cell.num) - 1] = kDugEmpty;
  int distance = Get最近宝藏距离(logicData, cell.num);
  // Stored before the save below, so that the distance is kept together with the dug cell.
  recordData().gameDatasNumDic.Ensure().Set(cell.num - 1, distance);
  auto end = [&cell, distance] {
    cell.Effect_结束挖矿_未中([&cell, distance] { cell.ShowNum(distance, true, 1); });
  };
  sm.curState == State::练习 ? end() : SaveGameData(end);
}

// In practice, the cells around an empty one tell where the next treasure can be.
void MiniGame002::辅助模式(int curNum, int len) {
  // Distance is the larger of the row and column gaps, so equal distances form a square ring. On a
  // board 5 wide, cell 8 is row 1, column 2; with len 2, the nine cells around and including it
  // are marked as too near, and the ring of cells two away as possible.
  int side = map->地图长度, row = (curNum - 1) / side, column = (curNum - 1) % side;
  std::vector<MiniGame002_MapItem*> possible;
  for (int i = 0; i < side * side; ++i) {
    int distance = std::max(std::abs(i / side - row), std::abs(i % side - column));
    if (distance < len) map->At(i + 1).Show教学();
    if (distance == len) possible.push_back(&map->At(i + 1));
  }
  for (MiniGame002_MapItem* cell : possible) cell->Show教学2();
}

// --- the end ---

void MiniGame002::CheckEnd() {
  刷新剩余宝藏数量();
  if (本关卡完成()) dialogue();
}

void MiniGame002::dialogue() {
  constexpr int kWait = 1;
  // If the last two treasures are dug quickly, both effects end with none left and both call this.
  // The flag lets the first through; 游戏Enter clears it for the next board.
  if (std::exchange(showDialogue, true)) return;
  gameIsOver = true;
  Ptr<MiniGame002> self = this;
  if (挖矿教学) {
    Dialogue::Show(Lng::GetText("UI.挖矿教学完成提示"), Handler<>(this, &MiniGame002::Btn_关闭));
    return;
  }
  String text = Replace(Lng::GetText("UI.挖矿成功过关对话提示"), "$0", recordData().curStep);
  text = Replace(text, "$1", TimeUtil::GetTimeText_HHMMSS(int(当前时间)));
  if (sm.curState == State::游戏) {
    recordData().PassStage(当前时间);
    recordData().gameDatasNumDic = nullptr;
    KeepProgress(kSave, recordData(), kWait);
  }
  Dialogue::Show(text, [self] {
    if (!self) return;
    // Practice goes round: after the last stage comes stage 1. curState is read here first, since
    // ChangeState replaces it.
    if (self->sm.curState == State::练习) self->practiceLevel = self->practiceLevel % kStages + 1;
    self->sm.ChangeState(State::主界面);
  });
}

}  // namespace game
