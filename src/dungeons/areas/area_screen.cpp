/*
 * Shows one area's dungeons as three lists of rows, one for each difficulty, and hands the list
 * picked by dunDiff to the list view. Refresh builds the data and DropdownClick puts it on the
 * screen, so RefreshList calls them in that order. Being hidden marks the lists as stale, and
 * Enabled builds them again. Frame repaints the stars at intervals and rebuilds the lists when the
 * number of open dungeons has changed. Fights and sweeps come back through OnTask, which either
 * leads to the task's next dungeon or closes the screen.
 */
#include "dungeons/areas/area_screen.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/dungeon.h"
#include "data/player/guide_mission.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "dungeons/areas/task_goal.h"
#include "dungeons/runs/dungeon_fight.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "res/icons.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(DunAreaNewUI, "DunAreaNewUI")

constexpr float kSlide = 0.3f;
constexpr Vec2 kAside = {600, 0};

// --- opening and closing ---

DunAreaNewUI* DunAreaNewUI::Show(const Done& done, int areaId, int targetDunId, int preCalcTimes,
                                 Callback onComplete) {
  Node* panel = UIManager::AddUI(UI_PATH);
  auto* screen = panel ? panel->Get<DunAreaNewUI>() : nullptr;
  if (!screen) return nullptr;
  screen->areaId = areaId;
  screen->targetDunId = targetDunId;
  screen->preCalcTimes = preCalcTimes;
  screen->onComplete = std::move(onComplete);
  // The caller can set taskConditionDun here, which Refresh needs to find the target.
  if (done) done(screen);
  // Closing is barred for half a second, longer than the slide of 0.3 s, so the two tweens don't
  // meet. The screen may be gone by then, hence the test.
  GameUtil::RunDelay(0.5f, [self = Ptr<DunAreaNewUI>(screen)] {
    if (self) self->canBack = true;
  });
  return screen;
}

void DunAreaNewUI::Started() {
  Tween(&Owner(), kSlide).Position(kAside, Tween::From).Start();
  dropdown->SetOptions({Lng::GetText("UI.普通"), Lng::GetText("UI.精英"), Lng::GetText("UI.传奇")});
  Refresh();
  DropdownClick(dunDiff);
}

// The rows must be rebuilt before the scroll is asked for, because ScrollLater searches the
// current ones.
void DunAreaNewUI::Enabled() {
  if (std::exchange(needRefresh, false)) RefreshList();
  if (nextDunId > 0) ScrollLater(std::exchange(nextDunId, 0));
}

void DunAreaNewUI::Btn_关闭() {
  // The exchange lets one press through, so onComplete can't run twice during the slide. The panel
  // is removed when the slide has ended.
  if (!std::exchange(canBack, false)) return;
  if (onComplete) onComplete();
  Tween(&Owner(), kSlide)
      .Position(kAside)
      .Then([panel = Ptr<Node>(&Owner())] { UIManager::RemoveUI(panel.Get()); })
      .Start();
}

// --- the lists ---

static int OpenDungeons() {
  // A dungeon that moves from one set to the other leaves the sum as it was, and no rebuild
  // follows.
  return int(MainData::role->openFuBens().size() + MainData::role->preOpenFuBens().size());
}

void DunAreaNewUI::Refresh() {
  targetDunId = DungeonForTask(taskConditionDun, targetDunId);
  areaName->SetText(MainData::GetIdentifyName(areaId));
  bgSprite = ResLoad::LoadFightBg(areaId);
  openRecord = OpenDungeons();
  DungeonRows* lists[] = {&datas_普通副本, &datas_精英副本, &datas_传奇副本};
  for (int diff = 0; diff < int(std::size(lists)); ++diff) {
    *lists[diff] = RowsOfArea(areaId, diff);
    // The difficulties share dungeon ids, so the id alone would mark a row in more than one list.
    for (const auto& row : *lists[diff])
      row->isTarget = diff == targetDiff && row->dunSeed->DunId == targetDunId;
  }
}

void DunAreaNewUI::RefreshList() {
  Refresh();
  DropdownClick(dunDiff);
  listView_副本->Refresh();
}

const DungeonRows& DunAreaNewUI::Rows() const {
  return dunDiff == 2 ? datas_传奇副本 : dunDiff == 1 ? datas_精英副本 : datas_普通副本;
}

void DunAreaNewUI::DropdownClick(int idx) {
  // Only a change of difficulty jumps to the top; a refresh of the same list keeps the player's
  // place.
  if (dunDiff != idx) listView_副本->ShowStart();
  dunDiff = idx;
  dropdown->SetValue(idx);
  listView_副本->SetDataSource(Rows());
  timer = 99;  // the stars follow at once
}

void DunAreaNewUI::ShowDunDiff(int dunId, int diff) {
  if (diff != -1) {
    // Set at once, so that a list made before the next frame already has the right difficulty. The
    // scroll waits 3 frames against 1 for the switch, and thus finds the new rows.
    targetDiff = dunDiff = diff;
    GameUtil::RunNextFrame(1, [self = Ptr<DunAreaNewUI>(this), diff] {
      if (self) self->DropdownClick(diff);
    });
  }
  ScrollLater(dunId);
}

void DunAreaNewUI::ScrollLater(int dunId) {
  GameUtil::RunNextFrame(3, [self = Ptr<DunAreaNewUI>(this), dunId] {
    if (!self) return;
    // Enabled takes the id up again, since it rebuilds the rows that this scroll would find. An id
    // without a row, such as 0, scrolls nowhere.
    if (!self->IsActive()) self->nextDunId = dunId;  // the rows are made again then
    for (const auto& row : self->Rows()) {
      if (row->dunSeed->DunId == dunId) self->listView_副本->ShowData(row.Get());
    }
  });
}

void DunAreaNewUI::RefreshArea(int add) {
  if (!IsOpenArea(areaId + add)) return;
  areaId += add;
  listView_副本->ShowStart();
  RefreshList();
}

// --- stars ---

static const List<int>& TakenRewards(int diff) {
  // This is the role's own list, not a copy: the answer to a claim adds the area to it.
  GD_Role& me = *MainData::role;
  return diff == 0   ? me.MyDungeonStar3Rewards_PT_EX()
         : diff == 1 ? me.MyDungeonStar3Rewards_H_EX()
                     : me.MyDungeonStar3Rewards_M_EX();
}

Ref<SD_DunDiff> DunAreaNewUI::GetStar3Reward() const {
  return MainData::sd_allseeds()->Dungeon()->dunDiff[dunDiff];
}

void DunAreaNewUI::Frame() {
  // Passes on every ninth frame, when timer has counted from 0 to 8. Setting it to 99 makes the
  // next frame pass.
  if (!MainData::role || timer++ <= 7) return;
  timer = 0;
  ShowStars();
  if (openRecord != OpenDungeons()) RefreshList();
}

static int StarsInAll(const DungeonRows& rows) {
  return 3 * rows.Count();
}
static int StarsOf(const DungeonRows& rows) {
  int won = 0;
  for (const auto& row : rows) won += row->score;
  return won;
}

DunAreaNewUI::StarReward DunAreaNewUI::GetStarReward(int areaId, int diff) {
  // Taken is tested first, as the stars would still say Ready. An area of 10 dungeons needs 30
  // stars; 29 give NotYet.
  if (TakenRewards(diff).Contains(areaId)) return StarReward::Taken;
  DungeonRows rows = RowsOfArea(areaId, diff);
  return StarsOf(rows) >= StarsInAll(rows) ? StarReward::Ready : StarReward::NotYet;
}

void DunAreaNewUI::ShowStars() {
  stars->SetText(Concat(StarsOf(Rows()), "/", StarsInAll(Rows())));
  for (const auto& text : {starsReward, starsReward2}) text->SetText(Concat(GetStar3Reward()->star3Reward));
  // The children of reward must stand in the order of the StarReward values, because the value is
  // used as the child's index.
  int state = int(GetStarReward(areaId, dunDiff));
  for (int i = 0; i < reward->ChildCount(); ++i) reward->Child(i)->SetActive(i == state);
}

void DunAreaNewUI::On领体力不能领Click() {
  InfoBox::Notice(Lng::GetText("Fight.3星才可以领取"));
}
void DunAreaNewUI::On领取体力已领取() {
  InfoBox::Notice(Lng::GetText("UI.已领取"));
}

void DunAreaNewUI::On领体力可以领Click() {
  // Area and difficulty are captured, since the player may have moved on before the answer comes;
  // the claim is then still noted for the area it was made for.
  Ask(this, New<UL_villagecp_dungeon_star3Reward>(areaId, dunDiff),
      [this, area = areaId, diff = dunDiff](GameCmdContext&) {
        TakenRewards(diff).Add(area);
        timer = 99;
        InfoBox::Notice(Replace(Lng::GetText("Main.获得M钻石"), "$0", GetStar3Reward()->star3Reward));
      });
}

// --- fights ---

void DunAreaNewUI::On副本Click(DunAreaNewListItem* item) {
  preCalcTimes = RunsForTask(taskConditionDun, dunDiff, preCalcTimes);
  auto onTask = Handler<>(this, &DunAreaNewUI::OnTask);
  VisitDungeon({.row = static_cast<DunArearDunItemData*>(item->Data()),
                .background = bgSprite,
                .sweepTimes = preCalcTimes,
                .isOnTask = true,
                .swept = onTask,
                .won = onTask});
}

// The old target is cleared before RefreshList, whose Refresh fills in the task's next dungeon for
// the scroll below. With the goal done, this panel and the full window are closed without calling
// onComplete.
void DunAreaNewUI::OnTask() {
  targetDunId = 0;
  auto* goal = GoalOf(taskConditionDun);
  if (goal && goal->IsDone()) {
    UIManager::RemoveUI(&Owner());
    return FullWindowManager::Instence()->CloseImmediately();
  }
  RefreshList();
  if (goal) ScrollLater(targetDunId);
}

}  // namespace game
