/*
 * Asks the server for its notices and opens a window with those that are valid at that moment.
 * Show sends the request, ValidNow filters and sorts the answer, and ShowAtRest waits frame by
 * frame until the village is quiet before it opens the panel. While the window exists, the task
 * manager's check is switched off; Destroyed switches it on again.
 */
#include "hud/notices.h"

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/updater.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"
#include "village/island/farm_world_view.h"
#include "village/village_ui.h"

namespace game {

REGISTER(NoticeUI, "NoticeUI")
REGISTER(NoticeListItemUI, "NoticeListItemUI")
REGISTER(NewIcon, "NewIcon")

void NewIcon::Created() {
  // Exactly one of the two is active, whichever the region is.
  中文->SetActive(GameUtil::中国内地());
  英文->SetActive(!GameUtil::中国内地());
}

static List<Ref<TD_Notice>> ValidNow(const BonDocument& byId) {
  auto notices = List<Ref<TD_Notice>>::NewEmpty();
  int now = MainData::ServerTimeInt();
  for (const BonElement& each : byId) {
    auto notice = New<TD_Notice>();
    notice->FromBon(each.value.AsBonDocument());
    // The end is outside: a notice from 100 to 200 is kept at 100 and dropped at 200.
    if (notice->startTime <= now && now < notice->endTime) notices.Add(notice);
  }
  notices.Sort([](const auto& a, const auto& b) {
    // The id settles equal indexes, so the order doesn't depend on how the server sent them.
    return a->mIndex != b->mIndex ? a->mIndex < b->mIndex : a->mId < b->mId;
  });
  return notices;
}

// No lesson runs or begins below the notice.
Routine NoticeUI::ShowAtRest(List<Ref<TD_Notice>> notices) {
  // The wait may outlast a login. If the role has been replaced meanwhile, nothing is shown.
  Ref<GD_Role> reader = MainData::role;
  auto isAtRest = [] { return FarmWorldView::IsHomeShown() && !VillageUI::IsBusy(); };
  while (reader == MainData::role && !isAtRest()) co_await NextFrame();
  if (reader != MainData::role) co_return;
  Node* panel = UIManager::AddUI(UI_PATH, UIManager::PopHideViewType::Alpha变换);
  if (!panel) co_return;
  auto* window = panel->Get<NoticeUI>();
  window->tasks = reader->TaskManager();
  // Has to be undone by Destroyed, which is why the window keeps the manager itself and not the
  // role.
  window->tasks->check已接Enable = false;
  window->list->SetDataSource(notices);
}

void NoticeUI::Show() {
  Ask(New<UL_villagecp_notice_getAllNotice>(MainData::role->serverId, MainData::lang),
      [](GameCmdContext& ctx) {
        auto notices = ValidNow(ctx.response.GetBonDocument("notice"));
        if (notices.Count() > 0) Updater::Instance()->proxy->StartRoutine(ShowAtRest(notices));
      },
      {.modal = false});
}

void NoticeUI::Destroyed() {
  // Empty when the panel goes before ShowAtRest has filled it in.
  if (tasks) tasks->check已接Enable = true;
}

void NoticeUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void NoticeListItemUI::Refresh() {
  constexpr float kAround = 64;
  title->SetText(data->mSubject);
  text->SetText(data->mContext);
  // Measured after the text is set: a text 200 high gives a row of 264.
  Owner().SetSize({Owner().Size().x, text->PreferredHeight() + kAround});
}

}  // namespace game
