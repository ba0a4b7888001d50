/*
 * Builds the main screen's menu and keeps it current. Created and Started set it up once; after
 * that Frame does the regular work: level-ups, stamina, tasks, events, badges and texts, mostly in
 * every ninth frame. LateFrame fits the row of shortcuts to its space. Many widgets are optional
 * and are tested before use, and the parts that belong to the village are refreshed only while
 * 村庄专用 is active.
 */
#include "hud/menu_view.h"

#include <cmath>

#include "chat/messages/message_manager.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/player/daily_target.h"
#include "data/player/enable.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/player_level.h"
#include "data/seeds/server_config.h"
#include "data/seeds/social.h"
#include "engine/log.h"
#include "engine/tween/tween.h"
#include "hud/activity_list.h"
#include "hud/level_up.h"
#include "hud/notices.h"
#include "hud/shortcuts.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/payment/receipts.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(MenuView, "MenuView")
SCREEN(MenuView, [](const Argument& parent) { MenuView::Show(As<Node>(parent.AsObject()), true); })

MenuView* MenuView::Show(Node* trsParent, bool 去村庄) {
  // A menu that already hangs under this parent is only shown again. The result is then null, as
  // it is when no panel could be made, and 去村庄 is not applied.
  if (Node* old = trsParent ? trsParent->Find("MenuView") : nullptr) {
    old->SetActive(true);
    return nullptr;
  }
  Node* panel = UIManager::AddUI("UI/MenuView/MenuView");
  if (!panel) return nullptr;
  panel->SetName("MenuView");
  if (trsParent) panel->SetParent(trsParent);
  auto* menu = panel->Get<MenuView>();
  ShowPart(menu->村庄专用, 去村庄);
  if (FarmWorldView::instance) FarmWorldView::instance->menuView = menu;
  return menu;
}

void MenuView::Created() {
  // The events are shared by all menus. They are cleared here, before Started adds the souvenirs,
  // which would otherwise be lost again.
  Activities::Clear();
  // The level at the start is the baseline, so a new menu does not celebrate levels reached
  // earlier.
  if (MainData::role) oldPlayerLevel = MainData::role->level;
}

void MenuView::Started() {
  GD_Role& player = *MainData::role;
  if (头像) 头像->SetRole(MainData::role);
  if (小助手列表) 小助手列表->autoSizeMaxSize = int(小助手列表->Owner().Parent()->Size().x);
  if (player.myDailyTarget) player.myDailyTarget->InitLoad();
  if (npc列表) npc列表->SetDataSource(player.TaskManager()->tasks_可接);
  // Between the rows the finger meets the island.
  for (const Ptr<ListView>& list : {小助手列表, 活动列表, npc列表}) {
    if (list) list->scrollRect->Get<Graphic>()->touchable = false;
  }
  Refresh节日纪念品发送();
  UpdateShopTips();
  // The exchange returns the old flag, so the repair runs once for the whole program and not for
  // each menu.
  if (!std::exchange(TD_Pet::hasFixdPetOnce, true)) TD_Pet::FixPetOnce();
  if (player.显示公告) {
    // The flag is lowered first, so a menu made later does not repeat the notices and the delivery
    // of receipts.
    player.显示公告 = false;
    NoticeUI::Show();
    Tell(New<UL_villagecp_pay_finishpay>("", 0.f, "", "", MainData::payBP));
    DeliverKeptReceipts();
  }
}

void MenuView::Frame() {
  constexpr int kPause = 9;
  if (!MainData::role) return;
  bool isInVillage = 村庄专用 && 村庄专用->IsActive();
  auto messages = MainData::role->MessageManager();
  // The running message moves in every frame, so it stands before the pause that holds back the
  // rest.
  if (isInVillage && 滚动消息) messages->scrollMessageManager->Update(*滚动消息);
  if (updateTick >= 1) {
    --updateTick;
    return;
  }
  // Setting 8 skips the next eight frames, so the work below is done in every ninth.
  updateTick = kPause - 1;
  UpdatePlayerLevelUp();
  GrowStamina();
  MainData::role->TaskManager()->TaskCheck已接();
  if (isInVillage) {
    Shortcuts::Refresh(小助手列表.Get());
    Refresh自定义按钮();
    Activities::Refresh(活动列表.Get());
    ShowNews();
  }
  WriteTexts();
}

// --- the game's own clock ---

void MenuView::UpdatePlayerLevelUp() {
  int level = MainData::role->level;
  // 0 means that no level has been seen yet. A jump from 3 to 5 is celebrated once.
  if (oldPlayerLevel > 0 && oldPlayerLevel < level) {
    LogInfo("升级了～～～～～～～～～", oldPlayerLevel, "=>", level);
    PlayerLevelUp::Show();
    UpdateShopTips();
  }
  oldPlayerLevel = level;
}

void MenuView::GrowStamina() {
  GD_Role& player = *MainData::role;
  const Ref<SD_ManaSetting>& rule = MainData::sd_allseeds2->manaSetting;
  if (!rule || rule->spaceTime < 1) return;
  // Counts whole intervals only. With one of 300 s and 650 s gone by, times is 2.
  int now = MainData::ServerTimeInt(), times = (now - player.manaLastGetDate) / rule->spaceTime;
  if (times < 1 || rule->addNum < 1) return;
  if (player.mana < player.manaMax) {
    // The product is formed in 64 bits, so a long absence cannot overflow it before the maximum
    // cuts it down.
    player.mana = int(std::min<int64_t>(player.mana + int64_t(times) * rule->addNum, player.manaMax));
  }
  // Moves on by whole intervals, 600 s in that example, so the remaining 50 s count towards the
  // next one. It moves at full stamina too; otherwise the waiting time would be paid out as soon
  // as some is spent.
  player.manaLastGetDate += times * rule->spaceTime;
  Tell(New<UL_villagecp_user_manaFree>(), {.isPoll = true});
}

// --- what it shows ---

void MenuView::WriteTexts() {
  const GD_Role& player = *MainData::role;
  Write(昵称, ShownName(player.uName));
  Write(等级, player.level);
  // A negative balance is shown as 0.
  Write(金币, GameUtil::BigNumberToString(std::max<int64_t>(0, player.money)));
  Write(食物, GameUtil::BigNumberToString(player.goodsNum));
  Write(钻石, GameUtil::BigNumberToString(player.FBMoney));
  Write(体力, GameUtil::BigNumberToString(player.mana));
  constexpr int kLow = 5;
  const Ref<SD_ManaSetting>& rule = MainData::sd_allseeds2->manaSetting;
  // The time until the next interval is complete: with 300 s between gains and 50 s gone, 250
  // remain. It is shown only while stamina is below 5.
  int left = rule ? rule->spaceTime + player.manaLastGetDate - MainData::ServerTimeInt() : 0;
  Write(体力倒计时, player.mana < kLow ? TimeUtil::GetTimeText_HHMMSS(std::max(0, left)) : "");
  Ref<SD_UserUpLevel> curve = MainData::sd_allseeds()->UserUpLevel();
  // Without a curve the need is 0, which leaves the bar empty and avoids a division by zero.
  int needed = curve ? curve->getNewUpLevelExp(player.level) : 0;
  if (经验) 经验->fillAmount = needed > 0 ? Clamp(float(player.levelExp) / float(needed), 0, 1) : 0;
  Write(经验值, player.levelExp);
}

void MenuView::ShowNews() {
  ShowPart(newIconOf消息, MainData::role->MessageManager()->GetNewCount() > 0);
  const TaskManager& tasks = *MainData::role->TaskManager();
  ShowPart(任务光圈特效, tasks.tasks_可接.Count() > 0);
  if (!newCountOf任务) return;
  // The number's parent is switched, so the whole badge disappears at 0 and not just its text.
  newCountOf任务->Owner().Parent()->SetActive(tasks.tasks_已接.Count() > 0);
  newCountOf任务->SetText(Concat(tasks.tasks_已接.Count()));
}

void MenuView::UpdateShopTips() {
  if (!修建提示数量 || !MainData::role) return;
  int count = BuildingManager::Get可以修建巢穴数量() + BuildingManager::Get可以修建建筑数量();
  修建提示数量->Owner().Parent()->SetActive(count > 0);
  修建提示数量->SetText(Concat(count));
}

void MenuView::Refresh节日纪念品发送() {
  Activities::RefreshSouvenirs();
}

// The day's record may come from the server at any time.
void MenuView::Refresh每日目标() {
  GD_Role& player = *MainData::role;
  bool isOpen = player.Enable()->每日目标()->Enabled();
  ShowPart(obj_每日目标, isOpen);
  if (!isOpen) return;
  // If no record has come yet, an empty one for this player, dated now, takes its place so that
  // InitLoad and the news check have something to work on.
  if (!player.myDailyTarget) {
    player.myDailyTarget = New<TD_DailyTarget>();
    player.myDailyTarget->uId = player.uId;
    player.myDailyTarget->dateline = MainData::ServerTimeInt();
  }
  player.myDailyTarget->InitLoad();
  ShowPart(小助手光圈提示, HasNews("DailyTarget"));
}

void MenuView::Refresh自定义按钮() {
  GD_Role& player = *MainData::role;
  SD_AllSeeds2& config = *MainData::sd_allseeds2;
  Refresh每日目标();
  Ref<SD_Guild> guild = MainData::sd_allseeds()->guild();
  // The guild button appears only when the guild rules are loaded and the player has the level
  // they ask for.
  ShowPart(obj_公会按钮, guild && player.level >= guild->reqLv);
  ShowPart(obj_玩家加成_祝福, HasNews("WorshipBlessing"));
  int now = MainData::ServerTimeInt();
  auto runs = [now](const ActivityTimeInfo& window) {
    return window.startTime <= now && now < window.endTime;
  };
  ShowPart(obj_玩家加成_糖果掉落, runs(config.activityTimeInfo_糖果活动()));
  ShowPart(obj_玩家加成_双倍经验, runs(config.activityTimeInfo_副本经验活动()));
}

void MenuView::LateFrame() {
  if (MainData::role && 小助手列表 && 村庄专用 && 村庄专用->IsActive()) 修正小助手框体坐标();
}

// A row that is too long for its place shows only whole icons, even after a drag.
void MenuView::修正小助手框体坐标() {
  ListView& list = *小助手列表;
  Node& rows = list.layoutGroup->Owner();
  float space = list.Owner().Parent()->Size().x, width = rows.Size().x;  // the window may change its shape
  list.autoSizeMaxSize = int(space);
  // One comparison decides both: the row scrolls, and moves by whole icons, only if it is wider
  // than its space.
  list.scrollRect->horizontal = list.开启小助手按格走 = width > space;
  if (width > space) {
    float spacing = list.layoutGroup->spacing, step = list.itemSeed->Size().x + spacing;
    // Icons of 90 with gaps of 10 make a step of 100. A space of 350 holds three steps, less the
    // last gap, so the row is cut to 290.
    width = std::trunc(space / step) * step - spacing;
  } else {
    // A row that fits again goes back to its start, since an earlier drag may have left it
    // shifted.
    rows.SetPosition({0, 0});
  }
  list.Owner().SetSize({width, list.Owner().Size().y});
  // Icons fade only at an end beyond which there are more.
  constexpr float kAway = 100;
  Rect view = list.Owner().WorldRect(), all = rows.WorldRect();
  // The cover sits on the edge while icons are hidden beyond it and stands 100 aside otherwise.
  // The tolerance of 1 keeps rounding from passing for a hidden icon.
  左缘->SetWorldPosition({view.x - (all.x < view.x - 1 ? 0 : kAway), view.y});
  右缘->SetWorldPosition({view.Right() + (all.Right() > view.Right() + 1 ? 0 : kAway), view.y});
}

// The right bar leaves to the right, the lower one downwards, with the button that stands on it.
void MenuView::SlideBars(bool away) {
  constexpr float kSeconds = 0.2f, kWidth = 110, kHeight = 200;
  if (!自定义按钮右 || !自定义按钮左) return;
  // The resting places are taken once, with a zero vector meaning not yet. Targets are reckoned
  // from them, so repeated or interrupted slides do not add up.
  if (v3初始右 == Vec2()) v3初始右 = 自定义按钮右->Position();
  if (v3初始左 == Vec2()) v3初始左 = 自定义按钮左->Position();
  // A slide still under way is stopped first, or it would go on pulling the bar towards its old
  // target.
  Tween::StopAllOf(自定义按钮右.Get());
  Tween::StopAllOf(自定义按钮左.Get());
  Tween(自定义按钮右.Get(), kSeconds).Position(v3初始右 + Vec2{away ? kWidth : 0, 0}).Start();
  Tween(自定义按钮左.Get(), kSeconds).Position(v3初始左 - Vec2{0, away ? kHeight : 0}).Start();
}

}  // namespace game
