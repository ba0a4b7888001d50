/*
 * Polls the server's clock while the player's own home is shown, and carries the village over
 * midnight. `Frame` starts the routine `执行跨天`, which asks the server for the new day and, once it
 * agrees, moves `MainData::LoginDay` forward and sets `isOfYesterday`. From then on `Frame` waits
 * for an idle moment to ask for a new island. The handle `c` keeps a second routine from starting
 * while one runs.
 */
#include "village/village_ui.h"

#include <algorithm>

#include "core/calendar.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/random.h"
#include "core/root/static_root.h"
#include "core/updater.h"
#include "data/player/daily_target.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "net/response.h"
#include "res/res2.h"
#include "ui/panels/ui_manager.h"
#include "ui/root/goodbye.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(VillageUI, "VillageUI")
REGISTER(VillageUILoader, "VillageUILoader")

// On the day whose clock goes back, 24 hours end at eleven in the evening.
int64_t VillageUI::EndOfDay(int64_t midnight) {
  // On an ordinary day this sum already falls on the next date. On the day of 25 hours its local
  // midnight is still `midnight`, which is how that case is told apart.
  int64_t end = midnight + kDay;
  return TimeUtil::LocalMidnight(end) == midnight ? TimeUtil::NextLocalMidnight(midnight) : end;
}

// Loading the island would close whatever the player is writing or looking at. A menu or a notice counts,
// too.
static bool IsAnythingOpen(bool isMenuForgotten = false) {
  // The loader's own node lies under the same root and would otherwise count as an open panel for
  // good.
  return std::ranges::any_of(StaticRoot::Instance()->gameUIRoot()->Children(), [=](const Node* panel) {
    return panel->IsActive() && !panel->Get<VillageUILoader>() && !(isMenuForgotten && panel->Get<PopMenu>());
  });
}

void VillageUI::Frame() {
  constexpr float kPause = 2;
  // Nothing happens on a visit, when the role shown has another uId than the player's.
  if (IsRunning(c) || isLeaving || !role || !MainData::role || role->uId != MainData::role->uId) return;
  // The island is loaded again only while the player is idle at home.
  if (isOfYesterday && IsIdle()) {
    isOfYesterday = false;
    MainData::跨天状态 = MainData::跨天状态Enum::跨天状态_等待切换窗体;
    return;
  }
  if ((time += Clock::Delta()) < kPause) return;
  time = 0;
  int64_t now = MainData::ServerTimeInt(), end = EndOfDay(MainData::LoginDay);
  if (now <= end) return;
  // Not all players at the same second.
  int delay = int(end + 1 + Random::Below(59) - now);
  // `now` is already past `end`. If it is 30 seconds past and the draw is 10, the delay is -19 and
  // the routine doesn't wait.
  c = Updater::Instance()->proxy->StartRoutine(执行跨天(this, delay));
}

void VillageUI::Stop() {
  // The routine runs on the Updater's proxy, not on this component, so it has to be stopped by
  // hand when the village goes.
  if (IsRunning(c)) Updater::Instance()->proxy->StopRoutine(c);
  c = {};
}

namespace {

struct Refresh : Object {
  bool sending = true, good = false;
  int serverTime = 0;
};

Ref<Refresh> SendRefresh() {
  auto refresh = New<Refresh>();
  Ref<TD_DailyTarget> targets = MainData::role->myDailyTarget;
  if (targets) targets->AwaitDay();
  Ask(New<UL_manor_index_refreshByDay>(),
      [refresh, targets](GameCmdContext& ctx) {
        // Cleared for a refusal too, or the routine would go on waiting for this reply.
        refresh->sending = false;
        refresh->good = ctx.code == 0;
        if (!refresh->good) return;
        refresh->serverTime = ctx.responseData->serverTime;
        if (targets && MainData::role) targets->BeginDay();
      },
      {.on = On::AnyReply, .modal = false, .showsErrors = false});
  return refresh;
}

}  // namespace

bool VillageUI::IsBusy() {
  Node* panels = StaticRoot::Instance()->gameUIRoot();
  return !MainData::role || !MainData::role->TaskManager()->check已接Enable || panels->Find("MessageBox") ||
         panels->Find("Dialogue") || panels->Find("FightUI");
}

bool VillageUI::IsIdle() {
  return FarmWorldView::IsHomeShown() && !IsBusy() && !IsAnythingOpen();
}
bool VillageUI::IsAtRest() {
  return FarmWorldView::IsHomeShown() && !IsBusy() && !IsAnythingOpen(PopMenu::IsForgotten());
}

Routine VillageUI::执行跨天(Ptr<VillageUI> village, int delay) {
  if (delay > 0) co_await Seconds(float(delay));
  while (village && !village->Owner().IsActive()) co_await NextFrame();
  if (!village) co_return;
  Ptr<Node> panel = UIManager::AddUI("UI/WaittingUI/NewDay", UIManager::PopHideViewType::Alpha变换);
  co_await Seconds(1);
  for (int i = 0; i < 2; ++i) {
    Ref<Refresh> refresh = SendRefresh();
    while (refresh->sending) {
      if (!village) co_return;
      co_await NextFrame();
    }
    if (!refresh->good) continue;
    if (panel) UIManager::RemoveUI(panel.Get(), UIManager::PopHideViewType::Alpha变换);
    // Puts the end of the day ahead of the clock again; otherwise `Frame` would start another
    // change at its next check.
    MainData::LoginDay = TimeUtil::LocalMidnight(refresh->serverTime);
    MainData::role->SetTimesSendFlower(0);
    if (village) village->isOfYesterday = true;
    newDay();
    co_return;
  }
  // `LoginDay` is still the old one here, so without this `Frame` could begin the change again.
  if (village) village->isLeaving = true;
  LogOut();
}

void VillageUILoader::Enabled() {
  MainData::othersRole = nullptr;  // whatever ended the visit
  if (villageUI) return;
  Owner().SetParent(StaticRoot::Instance()->gameUIRoot());
  Owner().MoveToBack();
  Ref<Template> seed = Res2::Load<Template>("Village/VillageUI.prefab");
  // If the prefab doesn't load, this stays null and the next `Enabled` tries again.
  villageUI = seed ? seed->Copy(&Owner()) : nullptr;
}

}  // namespace game
