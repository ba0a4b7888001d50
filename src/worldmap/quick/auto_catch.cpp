/*
 * Lets the player order several searches with one request and opens the result panel when the
 * answer comes. Setting fills the controls from the saved settings, Frame keeps the limit of
 * numTimes in step with the remaining wait, and But_Go sends the number and the two ball choices.
 * Hide writes the choices back to the save, so closing must go through it for them to be kept.
 */
#include "worldmap/quick/auto_catch.h"

#include <algorithm>

#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "worldmap/map_screen.h"
#include "worldmap/radar/search_cd.h"

namespace game {

REGISTER(AutoCatchView, "AutoCatchView")

constexpr auto kFloating = UIManager::PopHideViewType::上下浮动;

void AutoCatchView::Show(std::function<void()> callback_Closed) {
  Node* panel = UIManager::AddUI("UI/MapUI/AutoCatchFrom", kFloating);
  if (panel) panel->Get<AutoCatchView>()->Setting(std::move(callback_Closed));
}

void AutoCatchView::Setting(std::function<void()> onClosed) {
  callback_Closed = std::move(onClosed);
  Owner().SetActive(true);
  InitUI();
}

void AutoCatchView::InitUI() {
  const GameSave& settings = *MainData::gameSave();
  trsTogAutoCatch->SetOn(settings.auto怪兽球抓新怪);
  trsTogAutoCatchLevel->SetOn(settings.auto怪兽球抓级别怪);
  SettingScanTimes();
  // SettingScanTimes has to run first, because the saved number is clamped to the min and max it
  // sets.
  numTimes->value = std::max(numTimes->min, std::min(settings.auto抓怪次数, numTimes->max()));
}

// Each search adds to the wait; one may begin while the wait is not too long.
int AutoCatchView::MostSearches(int left, int timeMax, int time) {
  if (left > timeMax) return 0;
  // With left 50, timeMax 120 and time 30 this gives 70 / 30 + 1 = 3: searches begin at waits of
  // 50, 80 and 110, and the next would begin at 140. A time of 0 adds no wait, so the widget's own
  // maximum is the limit.
  return time > 0 ? (timeMax - left) / time + 1 : NumUpDownUI::maxValue;
}

void AutoCatchView::SettingScanTimes() {
  Ref<SD_PetCatch> rule = MainData::sd_allseeds()->PetCatch();
  int most = MostSearches(SearchCDTime::GetLeftCDSecond(), rule->TimeMax, rule->Time);
  // When no search is possible min becomes 0 as well, so the number can fall to 0 and 开始自动捕捉 sends
  // nothing.
  numTimes->min = std::min(1, most);
  numTimes->SetMax(most);
  // This lowers the number when the limit shrinks but does not raise it when the limit grows.
  numTimes->value = std::min(numTimes->value, numTimes->max());
}

void AutoCatchView::Frame() {
  if (!MainData::role) return;
  textBallNum->SetText(GameUtil::多语言替换X个(Concat(MainData::role->monBallNum)));
  SettingScanTimes();
}

void AutoCatchView::ToggleChangeA(bool isOn) {
  // The two choices exclude each other. Reacting to switching on alone lets both be off and keeps
  // them from setting each other off in a circle.
  if (isOn) trsTogAutoCatchLevel->SetOn(false);
}
void AutoCatchView::ToggleChangeB(bool isOn) {
  if (isOn) trsTogAutoCatch->SetOn(false);
}

void AutoCatchView::But_Go() {
  if (MainData::gameSave()->开启GPS && SubScreen_Map::instance) SubScreen_Map::instance->Callback_复位();
  开始自动捕捉();
}

void AutoCatchView::开始自动捕捉() {
  int times = numTimes->value;
  if (times <= 0) return;
  const GD_Role& player = *MainData::role;
  Ptr<AutoCatchView> self = this;
  Ask(New<UL_villagecp_catch2_fastcatch>(times, trsTogAutoCatchLevel->isOn, 0, trsTogAutoCatch->isOn,
                                         player.lat, player.lng),
      [self, times] {
        // The role is updated even if the panel has gone by now, which is why times was copied;
        // hiding alone needs self.
        MainData::role->UpdateDailyTaget("catchPet", times);
        MainData::role->TaskManager()->Progress_NewPetOnce();
        if (self) self->Hide();
        AutoCatchResultView::Show({});
      });
}

void AutoCatchView::Btn_购买精灵球() {
  constexpr int kBalls = 1;  // the shop's page
  OpenScreen("ShopUI", kBalls);
}

void AutoCatchView::Hide() {
  GameSave& settings = *MainData::gameSave();
  settings.auto怪兽球抓新怪 = trsTogAutoCatch->isOn;
  settings.auto怪兽球抓级别怪 = trsTogAutoCatchLevel->isOn;
  settings.auto抓怪次数 = numTimes->value;
  settings.Save();
  // Runs after the settings are saved and before the panel is removed.
  if (callback_Closed) callback_Closed();
  UIManager::RemoveUI(&Owner(), kFloating);
}

}  // namespace game
