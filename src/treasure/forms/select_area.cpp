/*
 * Lists the treasure maps the player's level allows, with the entries left and the wait before the
 * next one. Started fills the list, Frame keeps the counters fresh, and a row checks MayEnter
 * before it opens the board or starts a sweep. The countdown lives in the form: Frame writes it,
 * and MayEnter and the speed-up price read it.
 */
#include "treasure/forms/select_area.h"

#include <algorithm>

#include "battle/choose_formation.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/utf8.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/time_price.h"
#include "data/seeds/treasure.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/money_gate.h"
#include "treasure/board/screen.h"
#include "treasure/forms/sweep.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"

namespace game {

REGISTER(SelectArea, "SelectArea")
REGISTER(SelectAreaListItem, "SelectAreaListItem")

static DataManager_TreasureMap& Manager() {
  return *DataManager_TreasureMap::instance();
}

void SelectArea::Show() {
  FullWindowManager::Instence()->CreateAsync("UI/TreasureMap/SelectArea");
}

void SelectArea::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void SelectArea::Started() {
  auto maps = List<Ref<SD_TreasureMap>>::NewEmpty();
  for (const auto& map : MainData::sd_allseeds()->Treasure()->Map) {
    if (map->level <= MainData::role->level) maps.Add(map);
  }
  maps.Sort([](const auto& a, const auto& b) { return a->level > b->level; });
  seedListView->SetDataSource(maps);
}

void SelectArea::Frame() {
  if (!MainData::role) return;
  time冷却倒计时 = Manager().Get冷确倒计时();
  int left = Manager().Get剩余次数();
  // The wait is shown just while entries are left; with none, its end would not let the player in.
  bool isResting = time冷却倒计时 > 0 && left > 0;
  lable_冷却时间->Owner().SetActive(isResting);
  button_加速->SetActive(isResting);
  if (isResting) lable_冷却时间->SetText(TimeUtil::GetTimeText_HHMMSS(time冷却倒计时));
  免费提示->SetActive(GD_Role::月卡时间内());
  String count = Concat(left > 0 ? "<color=#00FF00FF>" : "<color=#FF0000FF>", left, "</color>");
  lable_剩余次数->SetText(Replace(Lng::GetText("TreasureMap.剩余次数"), "$0", count));
}

void SelectArea::Callback_Btn_加速() {
  auto clear = [] {
    Ask(New<UL_villagecp_treasure2_clearcd>(), [] {
      int cycle = MainData::sd_allseeds()->Treasure()->treasureCycle;
      // Get冷确倒计时 adds treasureCycle to this time and takes off the present, so the result is 0 and
      // the wait is over.
      Manager().SetDateline(MainData::ServerTimeInt() - cycle);
    });
  };
  if (GD_Role::月卡时间内()) return clear();
  int price = SD_TimeFBPrice::getTreasureTimeCost(time冷却倒计时);
  Action_GiveMeMoney::NaQuHua(clear, {}, price, 0, true, Lng::GetText("Main.加速"),
                              Replace(Lng::GetText("Main.清除冷却时间"), "$0", price));
}

// --- a map ---

// What the last chest holds follows "|" and two characters.
static String LastReward(std::string_view desc) {
  // "x|12gold" gives "gold"; without a bar the whole text is the reward.
  size_t bar = desc.find('|');
  if (bar == desc.npos) return desc;
  desc.remove_prefix(bar + 1);
  // Steps over whole UTF-8 characters, not bytes, as a common Chinese one takes three; a shorter
  // text just runs out.
  for (int i = 0; i < 2 && !desc.empty(); ++i)
    desc.remove_prefix(size_t(Utf8Step(desc.data(), desc.data() + desc.size())));
  return desc;
}

void SelectAreaListItem::Refresh() {
  iconGroup->SetImage(data->MapId - TreasureMap_MAPID_起始ID);
  txtName->SetText(data->Name);
  backIsPassed = Manager().GetMapState(data->MapId);
  txtReward->SetText(
      backIsPassed ? Concat("<color=#FF5200FF>", Lng::GetText("TreasureMap.通关奖今日已领取"), "</color>")
                   : LastReward(data->desc));
  trsBtnSweep->SetActive(Manager().sweepMapId().IndexOf(data->MapId) >= 0);
}

void SelectAreaListItem::FixedStep() {
  // The state can change while the list is open, for instance after a sweep; the row is redrawn
  // once per change, not at each step.
  if (data && Manager().GetMapState(data->MapId) != backIsPassed) Refresh();
}

bool SelectAreaListItem::MayEnter() {
  Manager().index选中关卡ID = data->MapId;
  // Missing entries are named before the wait, so the player is not told to wait for nothing.
  const char* fault = Manager().Get剩余次数() < 1 ? "TreasureMap.今日寻宝次数已到达上限"
                      : form->time冷却倒计时 > 0  ? "TreasureMap.还未到下次开启时间"
                                                  : nullptr;
  if (fault) InfoBox::Notice(Lng::GetText(fault));
  return !fault;
}

void SelectAreaListItem::But_OK() {
  if (!MayEnter()) return;
  Manager().RefreshItem();
  // A saved stage is taken up again at once; a new one needs a formation first.
  if (Manager().is本地存档可用()) return SubScreen_TreasureMap::Show藏宝图();
  ChooseFormation(GD_Role::SceneType::藏宝阁场景, [](auto) { SubScreen_TreasureMap::Show藏宝图(); });
}

void SelectAreaListItem::Btn_扫荡() {
  if (!MayEnter()) return;
  int kinds = Manager().Get关卡可获得道具最大种数(data->MapId);
  // Held by its own reference, as the row may show another map by the time the player answers.
  Ref<SD_TreasureMap> map = data;
  // A map without item rewards is swept without a question.
  if (kinds < 1) return SweepTreasureMap(map);
  String question = Replace(Replace(Lng::GetText("TreasureMap.扫荡提示"), "$0", map->Name), "$1", kinds);
  MessageBox::Show(Lng::GetText("TreasureMap.藏宝阁"), question, [map] { SweepTreasureMap(map); }, [] {});
}

}  // namespace game
