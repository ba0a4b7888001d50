/*
 * Shows what each VIP level brings, one page per level, and lets the player take a level's reward.
 * Refresh gives the list the levels from 1 up, and each page looks up its own row by that number.
 * Taking a reward checks the level, asks the server, then changes the local role and collects
 * notices, which are shown in turn. The pages read the taken state from the role, so the role has
 * to be updated before a page is redrawn.
 */
#include "shop/payment/vip.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/updater.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/player/task_manager.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/in_turn.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(VipPrivilegeDescItemUI, "VipPrivilegeDescItemUI")
REGISTER(VipPrivilegeDescUI, "VipPrivilegeDescUI")

static int HighestLevel() {
  // Levels start at 1, so a table of 11 rows has 10 as its highest. The lower bound of 1 keeps the
  // range for std::clamp valid even with an empty table.
  return std::max(1, MainData::sd_allseeds()->VipPrivilege().Count() - 1);
}

// Without a level, the one above the player's.
SCREEN(VipPrivilegeDescUI, [](const Argument& level) {
  // A player at level 3 sees level 4. At the highest level, 10 of 10, the 11 is clamped back to
  // 10.
  int shown = level.IsNone() ? MainData::role->vipLevel + 1 : level.AsInt();
  VipPrivilegeDescUI::Show(std::clamp(shown, 1, HighestLevel()));
})

void VipPrivilegeDescUI::Show(int level) {
  if (Node* panel = UIManager::AddUI("UI/ShopUI/VipPrivilegeDescUI", UIManager::PopHideViewType::Alpha变换))
    panel->Get<VipPrivilegeDescUI>()->iniLv = level;
}

void VipPrivilegeDescUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void VipPrivilegeDescUI::Refresh() {
  // Without a role the panel stays empty.
  if (!MainData::role) return;
  auto levels = List<int>::NewEmpty();
  for (int level = 1; level <= HighestLevel(); ++level) levels.Add(level);
  list->SetDataSource(levels);
  // The list has its pages only after its own start.
  GameUtil::RunDelay(0.0001f, [self = Ptr<VipPrivilegeDescUI>(this)] {
    // Levels count from 1 and pages from 0, so level 4 is page 3. iniLv is read only here, after
    // the delay, which gives Show time to set it once the panel exists. The panel may have closed
    // meanwhile, hence the test.
    if (self) self->list->SetPage(std::min(self->iniLv, HighestLevel()) - 1, false);
  });
}

// --- a page ---

static Ref<SD_VipPrivilege> RowAt(int level) {
  return RowOf(MainData::sd_allseeds()->VipPrivilege_map(), level, "VIP level");
}

static String Lines(const String& text) {
  return GameUtil::替换回车(GameUtil::AdjustOldTextWithColor(text));
}

void VipPrivilegeDescItemUI::SetData(Object* value) {
  // Gives null for no value or one of another type. Level() is then 0 and the page keeps its old
  // texts.
  data = dynamic_cast<Boxed<int>*>(value);
  if (!data) return;
  const SD_VipPrivilege& row = *RowAt(Level());
  tLv->SetText(Concat(Level()));
  // The four marks stand for the row's numbers: gold, goods, mana and mine resets, filled in after
  // line breaks and colours are converted.
  String text = Replace(Replace(Lines(row.vipDesc), "$1", row.GoldTTimes), "$2", row.GoodsTTimes);
  t描述->SetText(Replace(Replace(text, "$3", row.ManaTTimes), "$4", row.resetMineTimes));
  t奖励->SetText(Lines(row.vipRewardDesc));
  Refresh();
}

void VipPrivilegeDescItemUI::Refresh() {
  // The second content is the taken state, the first the button.
  cs已领取->SetIdx(MainData::role->VipRewardGot(Level()) ? 1 : 0);
}

// --- the reward ---

using Notices = std::vector<std::function<void()>>;

// Adds the reward to the role right away but only collects the messages, so the counts are correct
// even while notices are still waiting. The caller must show what is returned.
static Notices Book(const TD_Reward& reward, GameCmdContext& reply) {
  Notices notices;
  GD_Role& player = *MainData::role;
  auto gain = [&](auto& count, int won, const char* text, InfoBox::Icon icon) {
    // Zero or less changes nothing and brings no notice.
    if (won < 1) return;
    count += won;
    // The text is finished now and copied in, because the notice runs after this function and its
    // locals are gone.
    notices.push_back([text = Replace(Lng::GetText(text), "$0", won), icon] {
      InfoBox::Show(text, 1, InfoBox::BgColor::黑, icon);
    });
  };
  gain(player.money, reward.Gold, "Main.获得M金币", InfoBox::Icon::金钱);
  gain(player.goodsNum, reward.Food, "Main.获得M食物", InfoBox::Icon::食物);
  gain(player.YueLi, reward.YueLi, "Main.获得M魔晶", InfoBox::Icon::信息);
  // Comes after the gain, when YueLi already holds the new total.
  if (reward.YueLi > 0) player.TaskManager()->Progress_Crystal();
  gain(player.monBallNum, reward.monBall, "Main.获得M精灵球", InfoBox::Icon::精灵球);
  if (reward.pId > 0)
    notices.push_back([reply = Ref<GameCmdContext>(&reply)] { OpenScreen("GachaPet", reply.Get()); });
  return notices;
}

void VipPrivilegeDescUI::On领取Vip奖励(VipPrivilegeDescItemUI* page) {
  int level = page->Level();
  // Stops before anything is sent and tells the player why.
  if (MainData::role->vipLevel < level) {
    InfoBox::Notice(Lng::GetText("Main.VIP等级不够"));
    return;
  }
  Ref<TD_Reward> reward = RowAt(level)->vipReward_EX();
  // The page may be gone by the time the answer comes; the reward is booked regardless and only
  // the redraw depends on it.
  Ptr<VipPrivilegeDescItemUI> shown = page;
  auto taken = [level, reward, shown](GameCmdContext& ctx) {
    MainData::role->SetMyVipRewardGot(level);
    Notices notices = Book(*reward, ctx);
    if (shown) shown->Refresh();
    // Runs on the Updater's proxy and not on this panel, so closing the panel doesn't cut the
    // notices off.
    Updater::Instance()->proxy->StartRoutine(ShowReward(notices));
  };
  Ask(New<UL_villagecp_vipreward_receive>(level), taken);
}

Routine VipPrivilegeDescUI::ShowReward(Notices notices) {
  return ShowInTurn(std::move(notices));
}

}  // namespace game
