/*
 * Lets the player look at the ships, pay to call the last one in the list, and set out. The ship
 * that waits is the NPCId in the player's record; Refresh marks it in the list and shows its time
 * and yield. Calling a ship refreshes the box, while setting out closes it and so runs the
 * callback given to Show. One tooltip at a time is kept in lastToolTip, and each action hides it
 * first.
 */
#include "competition/escort/select_box.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/logic_screen.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/vip.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "worldmap/map_screen.h"

namespace game {

REGISTER(EscortSelectBox, "EscortSelectBox")
REGISTER(EscorterListItem, "EscorterListItem")

static constexpr auto kFloat = UIManager::PopHideViewType::上下浮动;

void EscortSelectBox::Show(std::function<void()> closed) {
  Node* panel = UIManager::AddUI("UI/Escort/EscortSelectBox", kFloat, 0.2f);
  if (panel) panel->Get<EscortSelectBox>()->onClosed = std::move(closed);
}

void EscortSelectBox::Close() {
  if (auto closed = std::exchange(onClosed, {})) closed();
  HideTip();
  UIManager::RemoveUI(&Owner(), kFloat, 0.2f);
}

void EscortSelectBox::HideTip() {
  // The tip is not part of the panel's own tree as far as this box tracks it, so Close has to hide
  // it too, or it could outlast the box.
  if (lastToolTip) lastToolTip->Hide();
  lastToolTip = nullptr;
}

void EscortSelectBox::ShowTip(const String& text, Node* beside) {
  HideTip();
  float width = float(LogicScreen::width()) / 2;
  lastToolTip = Tooltip::Show(text, beside->WorldRect().Centre(), Tooltip::PosStyle::Top, width, 3);
}

// A text with the gold and the food that the player's ship would bring.
static String Load(const char* key, const SD_EscortNPC& ship, const char* before = "") {
  // Yields grow with the player's level: a baseMoney of 120 at level 50 gives 6000. The text in
  // before goes in front of both amounts.
  int level = MainData::role->level;
  String text = Replace(Lng::GetText(key), "$0", String(Concat(before, ship.baseMoney * level)));
  return Replace(text, "$1", String(Concat(before, ship.baseFood * level)));
}

void EscortSelectBox::Refresh() {
  HideTip();
  Ref<SD_EscortNPC> ship = MainData::sd_allseeds()->EscortNPC_map().Get(MainData::role->myEscort->NPCId);
  const SD_Escort& rules = *MainData::sd_allseeds()->escort();
  镖师列表->SetDataSource(rules.NPC);
  镖师列表->Refresh();
  召唤巨舰花费->SetText(Concat(rules.MaxNPCFBPrice));
  // With no known ship waiting, the list and the price are still brought up to date, but time and
  // yield keep their former texts.
  if (!ship) return;
  押镖时间->SetText(TimeUtil::GetTimeText_HHMMSS(ship->duration));
  押镖收益->SetText(Load("Escort.护送奖励2", *ship));
}

void EscortSelectBox::Button_召唤巨舰_Clicked() {
  HideTip();
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  // The privilege is checked before the diamonds, so a player who may not call the ship is told
  // that and not asked to buy any.
  Ref<SD_VipPrivilege> privilege = MainData::role->GetVipPrivilege();
  if (!privilege->允许直接顶级押镖()) {
    InfoBox::Notice(privilege->允许直接顶级押镖_未开启提示());
    return;
  }
  const SD_Escort& rules = *MainData::sd_allseeds()->escort();
  int price = rules.MaxNPCFBPrice;
  if (!MessageBox::Show满足钻石(price)) return;
  // The ship named in the question is the last in the rules' list, so that list must not be empty.
  String ship = EscortInfo::ShipName(rules.NPC[rules.NPC.Count() - 1]->Index());
  String question = Replace(Replace(Lng::GetText("Escort.召唤使者询问"), "$0", price), "$1", ship);
  auto call = [self = Ptr<EscortSelectBox>(this)] {
    if (self)
      Ask(self.Get(), New<UL_villagecp_escort_refreshNPC>(1), [self](GameCmdContext&) { self->Refresh(); });
  };
  MessageBox::Show(Replace(Lng::GetText("Escort.召唤使者"), "$0", ship), question, call, [] {});
}

void EscortSelectBox::Button_开始护送_Clicked() {
  if (Input::IsDoubleTap(0.5f)) return;  // the first one opened the box, and no ship was looked at
  HideTip();
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  int lng = SubScreen_Map::上行坐标lng(), lat = SubScreen_Map::上行坐标lat();
  // The position is read at the press and sent along. In the answer, Close runs the callback, for
  // the convoy screen its Refresh; me refers to the role and not to the box, so the lines after
  // Close may still use it.
  Ask(this, New<UL_villagecp_escort_escort>(lng, lat), [this](GameCmdContext&) {
    GD_Role& me = *MainData::role;
    ++me.myEscort->escortTimes;
    Close();
    me.UpdateDailyTaget("escort", 1);
    me.TaskManager()->Progress_NewEscort(1);
  });
}

// --- a ship ---

void EscorterListItem::Refresh() {
  // A ship goes by two numbers here: Id picks the picture, while Index picks the name and is what
  // NPCId is compared with.
  escorterShower->SetEscorterId(data->Id);
  escorterName->SetText(EscortInfo::ShipName(data->Index()));
  bool waits = MainData::role->myEscort->NPCId == data->Index();
  选中框->SetActive(waits);
  未选中框->SetActive(!waits);
}

void EscorterListItem::Clicked(Node* row) {
  // The line break goes before each amount, so gold and food start on lines of their own. The row
  // is passed on so that the tip appears at its centre.
  parent->ShowTip(Load("Escort.押镖奖励2", *data, "\n"), row);
}

}  // namespace game
