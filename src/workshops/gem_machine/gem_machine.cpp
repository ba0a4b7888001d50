/*
 * Draws a gem for diamonds and turns a pointer until it rests on the gem won. The outcome is known
 * before the pointer moves: the reply sets lastGem, 指向 works out the speed that ends at that gem's
 * place, and Frame advances the turn until EndTurn announces the gem. An active Mask means that a
 * turn is under way. A click on a gem in the ring calls 指向 without a draw.
 */
#include "workshops/gem_machine/gem_machine.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/random.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/gems.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(GemMachine, "GemMachine")
REGISTER(GemMachineListItem, "GemMachineListItem")
SCREEN(GemMachine, [](const Argument&) { GemMachine::Show(); })

static TD_GemMachine& Record() {
  // Needs myGemMachine, which Show tests before it opens the panel.
  return *MainData::role->myGemMachine;
}

void GemMachine::Show() {
  if (MainData::role->myGemMachine)
    UIManager::AddUI("UI/Gem/GemMachine", UIManager::PopHideViewType::Alpha变换);
  else
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
}

void GemMachine::Close() {
  Btn_HideTooltip();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void GemMachine::Btn_HideTooltip() {
  if (lastTooltip) lastTooltip->Hide();
}

void GemMachineListItem::BtnClicked(Node* pos) {
  gemMachine->Btn_HideTooltip();
  gemMachine->lastTooltip =
      Tooltip::Show(data->TotalDes(), pos->WorldPosition(), Tooltip::PosStyle::Top, 1000, 3);
}

void GemMachine::Started() {
  Refresh();
  newDay.Add({this, &GemMachine::Refresh});
}

void GemMachine::Refresh() {
  const TD_GemMachine& record = Record();
  Ref<SD_GemMachine> tier = record.CurGemMachine();
  首次购买提示->SetActive(record.IsFirst());
  介绍->SetText(tier ? GameUtil::替换回车(tier->Desc) : String(""));
  离开提示->SetText(Replace(Lng::GetText("GemMachine.离开时间"), "$0", record.GetRemainDay()));
  今日次数->SetText(Replace(Lng::GetText("GemMachine.剩余次数"), "$0", record.GetRemainCount()));
  花费钻石->SetText(Concat(record.GetPrice()));
  // Placed only once: the Refresh after a draw must keep the order, or the pointer would be
  // heading for the wrong place.
  if (gems.Count() == 0) PlaceGems();
  宝石列表->SetDataSource(gems);
}

// In a new order each time.
void GemMachine::PlaceGems() {
  gems = Record().GetGems();
  Random::Shuffle(gems);
  for (int i = 0; i < gems.Count(); ++i) gems[i]->index = i;
}

void GemMachine::Button_开始_Clicked() {
  if (Record().GetRemainDay() < 1) {
    InfoBox::Notice(Lng::GetText("GemMachine.活动已过期"));
  } else if (Record().GetRemainCount() <= 0) {
    InfoBox::Notice(Lng::GetText("GemMachine.今日次数已用完"));
  } else if (MessageBox::Show满足钻石(Record().GetPrice())) {
    Ask(this, New<UL_villagecp_gem_luckyDraw>(), [this](GameCmdContext& ctx) {
      BonValue won = ctx.response["gem"];
      int kind = won["GemId"].AsInt();
      TD_GemMachine& record = Record();
      ++record.drawTimes;
      record.gems = record.IsFirst() ? String(Concat(kind)) : String(Concat(record.gems, ",", kind));
      // Set before 指向, which ends the turn at once if the gem isn't on the wheel and still has to
      // announce it.
      lastGem = MainData::role->MyGems_EX().Get(won["myGemId"].AsInt());
      指向(kind);
      Refresh();
    });
  }
}

// --- the pointer ---

constexpr double kTurn = 360, kAtLeast = 1944, kBrake = 300;

// The pointer turns a good five times, and comes to rest somewhere in the gem's part of the wheel.
void GemMachine::指向(int gemId) {
  int place = 0, count = gems.Count();
  while (place < count && gems[place]->GemId != gemId) ++place;
  if (place == count) return EndTurn();
  Mask->SetActive(true);
  // The least way is taken off first, then the rest back to the gem is measured. From angle 0,
  // with 8 gems and place 2, from is -1944 + 2160 = 216, to is 270 and way is 360 - 270 + 216 =
  // 306. Turning back 1944 + 306 = 2250 degrees ends at -2250, the same direction as 270.
  double from = curAngle - kAtLeast, to = place * 360 / count + 180;
  while (from < 0) from += kTurn;
  if (to >= kTurn) to -= kTurn;
  double way = from > to ? from - to : kTurn - to + from;
  // At most 0.32 of a gem's part to either side, so the pointer stays inside it: 14.4 of 45
  // degrees with 8 gems.
  double aside = (Random::Below(6401) - 3200) / 10000.0;
  角加速度 = kBrake;
  // Braking from speed v takes v * v / (2 * kBrake) degrees. For 2250 degrees that makes v about
  // 1162 a second, and the turn lasts about 3.9 seconds.
  角速度 = -std::sqrt(2 * kBrake * (kAtLeast + way - aside * kTurn / count));
  起始角度 = curAngle;
  起始时间 = tempTime = MainData::ServerTime();
  结束时间 = 起始时间 - 角速度 / 角加速度;
}

void GemMachine::Frame() {
  if (Mask->IsActiveSelf()) Turn();
  指针->SetAngle(float(std::fmod(curAngle, kTurn)));
  constexpr double kRadius = 140;
  const std::vector<Node*>& ring = 宝石列表->content->Children();
  for (size_t i = 0; i < ring.size(); ++i) {
    // Gem 0 sits at (0, -140); with 8 gems, gem 2 sits at (140, 0).
    double angle = (double(i) * kTurn / double(ring.size()) + 270) * std::numbers::pi / 180;
    ring[i]->SetLocalPosition({float(std::cos(angle) * kRadius), float(std::sin(angle) * kRadius)});
  }
}

void GemMachine::Turn() {
  // Capped at the end, because beyond it the same formula would turn the pointer forwards again.
  tempTime = std::min(tempTime + Clock::Delta(), 结束时间);
  double t = tempTime - 起始时间;
  curAngle = 起始角度 + t * 角速度 + t * t * 角加速度 / 2;
  if (tempTime >= 结束时间) EndTurn();
}

void GemMachine::EndTurn() {
  Mask->SetActive(false);
  if (!lastGem) return;  // the pointer was only tried out
  InfoBox::Notice(Concat(Lng::GetText("GemMachine.恭喜您获得了"),
                         GameUtil::AdjustOldTextWithColor(lastGem->NameWithColor())));
  // Cleared, so that a later turn without a draw announces nothing.
  lastGem = nullptr;
}

}  // namespace game
