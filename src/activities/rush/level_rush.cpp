/*
 * Lists the level rewards with their rules and lets the player claim them. Started writes one line
 * of text per reward row, then Refresh hands the rows to the items. Each item derives its state
 * from the row and the player's level, counts down while it is running, and asks its window to
 * refresh when time is up. A successful claim changes the state locally and shows the pet.
 */
#include "activities/rush/level_rush.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "pets/getting/gacha_pet.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(LevelRush, "LevelRush")
REGISTER(LevelRushRewardListitem, "LevelRushRewardListitem")
SCREEN(LevelRush, [](const Argument&) { LevelRush::Show(); })

static String PetName(const SD_LevelRush& row) {
  Ref<SD_Pet> pet = row.pet();
  // A row without a pet gives an empty name, so the texts built from it still work.
  return pet ? GameUtil::GetStringWithColor(MainData::GetIdentifyName(pet->pId), pet->rare) : String("");
}

void LevelRush::Show() {
  UIManager::AddUI("UI/LevelRush/LevelRush", UIManager::PopHideViewType::上下浮动);
}

void LevelRush::RemoveUI() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void LevelRush::Started() {
  std::string text = Lng::GetText("UI.冲级活动规则_").str();
  for (auto [key, row] : MainData::sd_allseeds()->LevelRush()) {
    String line = Replace(Lng::GetText("UI.怪兽冲冲冲说明文"), "$0", key);
    // The template's places are, in order, the row's key, days, level, pet and diamonds.
    line = Replace(Replace(line, "$1", row->day), "$2", row->lv);
    String diamonds = Concat("<color=#157015FF>", row->diamond(), "</color>");
    text += Concat("\n", Replace(Replace(line, "$3", PetName(*row)), "$4", diamonds));
  }
  info->SetText(text);
  Refresh();
}

void LevelRush::Refresh() {
  for (int i = 0; i < items.Count(); ++i) {
    // Items count from 0 but rows from 1, so item 0 takes row 1. An item without a row keeps what
    // it had.
    if (Ref<SD_LevelRush> row = MainData::sd_allseeds()->LevelRush().Get(i + 1)) items[i]->SetData(row);
  }
}

// --- a reward ---

void LevelRushRewardListitem::SetData(const Ref<SD_LevelRush>& row) {
  data = row;
  // The time limit runs from registration: a row with 3 days ends three times kDay later.
  endTime = MainData::role->registerDate + row->day * kDay;
  petIconUI->SetData(row->pet());
  // The row's number is cast directly, so the order of State must match it as well as the
  // switcher's pages.
  state = State(row->type());
  // Reaching the level exactly is enough: at level 30 a running row for level 30 can be claimed.
  if (state == State::进行中 && MainData::role->level >= row->lv) state = State::可领取;
  ShowState();
}

void LevelRushRewardListitem::ShowState() {
  switcher->SetIdx(int(state));
  // The label is shared. While the reward is running, Frame writes the countdown into it;
  // otherwise it holds the pet's name.
  if (state != State::进行中) textTime->SetText(PetName(*data));
}

void LevelRushRewardListitem::Frame() {
  if (!data || state != State::进行中) return;
  int left = endTime - MainData::ServerTimeInt();
  textTime->SetText(TimeUtil::GetTimeText_剩余n天(left, Lng::GetText("UI.倒计时")));
  // Refreshes the whole window, which makes each item with a row work out its state again.
  if (left < 0) leveRush->Refresh();
}

void LevelRushRewardListitem::Btn_领取() {
  Ptr<LevelRushRewardListitem> self = this;
  auto taken = [self](GameCmdContext& ctx) {
    // The item may be gone when the reply comes. The pet is shown regardless, since the reward has
    // been granted.
    if (self) {
      self->state = State::已领取;
      self->ShowState();
    }
    GachaPet::Show(ctx, {});
  };
  Ask(New<UL_villagecp_user_getLvReward>(data->key()), taken);
}

}  // namespace game
