/*
 * Runs the card lottery as a loop of states: waiting for a draw, showing the result, showing all
 * cards, and waiting again. A click draws one prize from the server for the clicked card. The
 * automatic mode fetches all remaining draws in one request, queues them in lotterys and lets
 * timed state changes turn one card per round. The role's lottery list carries the prizes: Draw
 * empties it before asking, and the callback reads it.
 */
#include "activities/gifts/flop.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/random.h"
#include "data/player/role.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(FlopItem, "FlopItem")
REGISTER(FlopUI, "FlopUI")
SCREEN(FlopUI, [](const Argument&) { FlopUI::Show(); })

constexpr float kPause = 1 / 3.f, kGlance = 1 / 6.f;

static void Refuse(const char* text) {
  InfoBox::Refuse(Lng::GetText(text));
}

// --- a card ---

void FlopItem::SetData(const Ref<SD_DayLottery>& prize) {
  data = prize;
  normalRoot->SetActive(!data);
  openRoot->SetActive(bool(data));
  if (!data) return;
  type->SetImage(data->GetInfluenceType());
  num->SetText(Concat(data->num));
}

// --- opening ---

void FlopUI::Show() {
  UIManager::AddUI("UI/Flop/FlopUI", UIManager::PopHideViewType::上下浮动);
}

void FlopUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void FlopUI::Started() {
  constexpr int kCards = 9;
  MainData::role->lottery = List<Ref<SD_DayLottery>>::NewEmpty();
  CountLeft();
  // Counts again when the day changes while the panel is open.
  newDay.Add({this, &FlopUI::CountLeft});
  for (int i = 0; i < kCards; ++i) {
    Node* card = itemSeed->Copy(list.Get());
    card->SetActive(true);
    items.push_back(card->Get<FlopItem>());
  }
  sm.Register(State::等待摸奖, [this] { 等待摸奖_Enter(); });
  sm.Register(State::显示结果, [this] { 显示结果_Enter(); });
  sm.Register(State::全部显示, [this] { 全部显示_Enter(); });
  // Registered without an action of its own.
  sm.Register(State::None);
  sm.ChangeState(State::等待摸奖);
}

void FlopUI::Destroyed() {
  // The role may already be gone when the panel is destroyed, hence the check.
  if (MainData::role) MainData::role->lottery = List<Ref<SD_DayLottery>>::NewEmpty();
  if (last) last->Hide();
}

// Draws whose cards are not turned yet still count as left.
void FlopUI::CountLeft() {
  const GD_Role& me = *MainData::role;
  Ref<SD_VipPrivilege> vip = me.GetVipPrivilege();
  // With an allowance of 5, all 5 used and 3 prizes still queued, the player sees 3 left. Without
  // a VIP entry the allowance is 0.
  SetLeftTimes((vip ? vip->DayLTimes : 0) - me.usedDayLTimes + int(lotterys.size()));
}

void FlopUI::SetLeftTimes(int times) {
  leftTimes = std::max(0, times);
  leftTimesText->SetText(Concat(leftTimes));
}

bool FlopUI::Check() const {
  if (leftTimes > 0) return true;
  Refuse("DailyTarget.今日机会已用完");
  return false;
}

// --- the states ---

void FlopUI::ChangeLater(float seconds, State state) {
  // The panel can be closed during the delay, so the callback checks the pointer before it touches
  // the state machine.
  Ptr<FlopUI> self = this;
  GameUtil::RunDelay(seconds, [self, state] {
    if (self) self->sm.ChangeState(state);
  });
}

void FlopUI::等待摸奖_Enter() {
  for (const Ptr<FlopItem>& card : items) card->SetData(nullptr);
  再->interactable = false;
  // The automatic round goes on while prizes are queued. Once they run out, the lines below end
  // the mode and take the block away.
  if (isAuto && !lotterys.empty()) return ChangeLater(kPause, State::显示结果);
  isAuto = false;
  block->SetActive(false);
}

void FlopUI::显示结果_Enter() {
  // Only the automatic mode picks a card and takes a prize from the queue here. After a click,
  // ShowDrawn has already done both the card and the count before changing the state.
  if (isAuto) {
    openItem = Random::Pick(items);
    openItem->SetData(lotterys.front());
    lotterys.erase(lotterys.begin());
    SetLeftTimes(leftTimes - 1);
  }
  ShowTip();
  ChangeLater(kGlance, State::全部显示);
}

void FlopUI::全部显示_Enter() {
  const List<Ref<SD_DayLottery>>& prizes = MainData::sd_allseeds2->DayLottery;
  for (const Ptr<FlopItem>& card : items) {
    // The drawn card keeps its real prize; the others get random entries of the prize table,
    // purely for show.
    if (card != openItem && prizes.Count() > 0) card->SetData(Random::Pick(prizes));
  }
  再->interactable = true;
  if (isAuto) ChangeLater(kGlance, State::等待摸奖);
}

void FlopUI::ShowTip() {
  constexpr const char* kTexts[] = {"Main.获得M金币", "Main.获得M食物", "Main.获得M钻石", "Main.获得M精灵球",
                                    "Main.获得M声望"};
  if (last) last->Hide();
  // Serves as an index into kTexts, so the texts must stay in the order of the influence types. A
  // negative kind has no text and shows no tip.
  int kind = openItem->Data()->GetInfluenceType();
  if (kind < 0) return;
  String amount = Concat("<color=#00FF00FF>", openItem->Data()->num, "</color>");
  last = Tooltip::Show(Replace(Lng::GetText(kTexts[kind]), "$0", amount), openItem->toolPos->WorldPosition(),
                       Tooltip::PosStyle::Top, 600, 2);
}

// --- the player's turn ---

void FlopUI::Draw(int times, void (FlopUI::*drawn)()) {
  // Emptied first, so that the callback cannot take the prizes of an earlier draw for new ones.
  MainData::role->lottery = List<Ref<SD_DayLottery>>::NewEmpty();
  Ask(this, New<UL_villagecp_daylottery_lottery>(times), [this, drawn] { (this->*drawn)(); });
}

void FlopUI::OnItemClick(Node* card) {
  if (isAuto) return;
  // With all cards open, a click only turns them face down again; the next click draws.
  if (sm.curState == State::全部显示) return On再来一次();
  if (sm.curState != State::等待摸奖 || !Check()) return;
  // Remembered before the request, because ShowDrawn puts the prize on this card when the reply
  // comes.
  openItem = card->GetAbove<FlopItem>();
  Draw(1, &FlopUI::ShowDrawn);
}

void FlopUI::ShowDrawn() {
  const List<Ref<SD_DayLottery>>& drawn = MainData::role->lottery;
  // Without a prize the state and the count stay as they are, and the player can click again.
  if (drawn.Count() == 0) return;
  SetLeftTimes(leftTimes - 1);
  openItem->SetData(drawn[0]);
  sm.ChangeState(State::显示结果);
}

void FlopUI::On再来一次() {
  if (!isAuto && sm.curState == State::全部显示 && Check()) sm.ChangeState(State::等待摸奖);
}

void FlopUI::On自动() {
  if (isAuto || sm.curState == State::显示结果 || !Check()) return;
  // Turns open cards face down first; it does nothing in the waiting state. isAuto must still be
  // false here, or the call would be ignored.
  On再来一次();
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  if (!vip || !vip->autoDayL) return Refuse("Main.VIP等级不够");
  Draw(leftTimes, &FlopUI::BeginAuto);
}

void FlopUI::BeginAuto() {
  isAuto = true;
  block->SetActive(true);
  lotterys = MainData::role->lottery.Data();
  sm.ChangeState(lotterys.empty() ? State::等待摸奖 : State::显示结果);
}

}  // namespace game
