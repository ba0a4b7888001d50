// The window for a dungeon: its rewards, its fight, and sweeping it.
#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/dungeon.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "dungeons/formation/buzhen.h"
#include "dungeons/formation/dun_info.h"
#include "dungeons/formation/sweep_result.h"
#include "dungeons/runs/dungeon_run.h"
#include "hud/menu_view.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "village/island/farm_world_view.h"

namespace game {

void Buzhen::Init扫荡界面(const DungeonChoice& choice) {
  dungeon = choice;
  背景图->SetPicture(dungeon.sprite);
  curSceneType = GD_Role::SceneType::副本场景;
  副本星级->SetStar(dungeon.score);
  sd = MainData::sd_allseeds()->dunDungeon_map(dungeon.dunDiff).Get(dungeon.dunId);
  刷新阵型界面();
  布阵->SetActive(false);
  副本->SetActive(true);
  副本标题->SetText(sd->Name_EX());
  sweepTimes->SetMax(0);
  OfferSweeps();
}

// Stamina comes back while the window is open, and like a month card it can be bought. The number of runs
// rises with it only if stamina had limited it.
void Buzhen::OfferSweeps() {
  constexpr int kFullScore = 3;
  bool isWon = dungeon.score >= kFullScore || (dungeon.score > 0 && GD_Role::月卡时间内());
  // A player who opens the window without stamina may tap, and is told why nothing happens; after a sweep he
  // knows.
  int least = sweeped ? 1 : 0, wanted = std::max(dungeon.times, sweepTimes->value);
  for (Button* button : {button_扫荡.Get(), button_扫荡加.Get(), button_扫荡减.Get()})
    button->interactable = isWon && RunsLeft() >= least;
  bool isLimited = sweepTimes->value >= sweepTimes->max();
  sweepTimes->SetMax(std::max(least, RunsLeft()));
  if (isLimited) sweepTimes->value = std::min(wanted, sweepTimes->max());
}

// By the player's stamina.
int Buzhen::RunsLeft() const {
  return MainData::role->mana / std::max(1, sd->ManaCost(dungeon.dunDiff));
}

void Buzhen::OnFightClick() {
  if (已上阵个数() > MainData::role->可上阵个数()) {
    InfoBox::Notice(Lng::GetText("Buzhen.超出怪兽上限"));
    return;
  }
  SaveAndFight([self = Ptr<Buzhen>(this)] {
    if (!self || !MayRunDungeon(*self->sd, self->dungeon.dunDiff, FirstCheck::Bag)) return;
    self->战斗过后关闭布阵界面 = true;
    self->dungeon.on打副本();
  });
}

void Buzhen::On扫荡Click() {
  int times = sweepTimes->value;
  if (!MayRunDungeon(*sd, dungeon.dunDiff, FirstCheck::Bag) || times < 1) return;
  StayOpen();
  dungeon.times = times;
  String formation = MainData::role->GetFormation(GD_Role::SceneType::副本场景);
  Ask(this, New<UL_villagecp_dungeon_updatedun>(1, dungeon.dunId, times, formation, 0, dungeon.dunDiff),
      [this, times](GameCmdContext& ctx) { AfterSweep(ctx.response, times); });
}

void Buzhen::AfterSweep(const BonDocument& reply, int times) {
  sweeped = true;
  auto records = TakeDungeonRecords(reply);
  OfferSweeps();
  if (records.Count() > 0) {
    Buzhen_DunSweepResultUI::Show(Handler<>(this, &Buzhen::OnCloseClick), records);
  }
  TaskManager& tasks = *MainData::role->TaskManager();
  tasks.Progress_GiftStuff();
  tasks.Progress_Dungeon(dungeon.dunId, true, dungeon.dunDiff);
  for (auto [place, enemy] : sd->EnemyDatas()) tasks.Progress_Monster(dungeon.dunId, enemy->pId, times);
  tasks.TaskCheckProgress();
  CountForDailyTarget(dungeon.dunDiff, times);
}

void Buzhen::OnCloseClick() {
  if (!sweeped) return;
  if (dungeon.onClose有扫荡) dungeon.onClose有扫荡();
  FarmWorldView* village = FarmWorldView::instance.Get();
  if (auto* menu = village ? As<MenuView>(village->menuView.Get()) : nullptr) menu->UpdatePlayerLevelUp();
}

void Buzhen::Btn_扫荡关闭() {
  OnCloseClick();
  Leave();
}

void Buzhen::Btn_副本信息() {
  StayOpen();
  Buzhen_DunInfo::Show(dungeon.dunId, dungeon.dunDiff);
}

}  // namespace game
