/*
 * Shows one of four end pages of a stage and hands the player's answer back to the caller. The
 * Show methods go through Open, which stores the callback for closing and switches the pages; the
 * two buttons take a callback out, close the form and then run it.
 */
#include "treasure/forms/daily_box.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/treasure.h"
#include "engine/input/input.h"
#include "treasure/board/screen.h"
#include "ui/boxes/message_box.h"

namespace game {

REGISTER(DailyBoxForm, "DailyBoxForm")

void DailyBoxForm::Open(const Ptr<Node>& page, Action closed) {
  callback_closed = std::move(closed);
  // Drops the revive callbacks of an earlier loss; ShowLost must therefore set its own after this
  // call.
  callBack_reLive = callBack_buyRelive = nullptr;
  for (auto& each : {trs完美通关, trs战斗胜利, trs战斗失败, trs副本出口}) each->SetActive(each == page);
  Owner().SetActive(true);
}

// Lists the rewards of the player's cell, such as "A+5  B+2"; a cell without a reward row gives an
// empty text.
static String Found() {
  Ref<SD_TreasureReward> seed = CurStage().player.onGrid->RewardSeed();
  std::string text;
  if (!seed) return text;
  for (const auto& entry : seed->rewardlist()) {
    text += Concat(text.empty() ? "" : "  ", entry->GetName(), "+", entry->num);
  }
  return text;
}

void DailyBoxForm::Show完美通关(Action closed) {
  Open(trs完美通关, std::move(closed));
  text_完美通关_Label->SetText(Found());
}

void DailyBoxForm::Show副本战斗胜利(Action closed) {
  Open(trs战斗胜利, std::move(closed));
  text_战斗胜利_Label->SetText(Found());
}

void DailyBoxForm::ShowLost(Action closed, Action reLive, Action buyRelive) {
  Open(trs战斗失败, std::move(closed));
  callBack_reLive = std::move(reLive);
  callBack_buyRelive = std::move(buyRelive);
  int price = DataManager_TreasureMap::instance()->GetPrice(TreasureMap_item_id_全体复活);
  text_战斗失败_Label->SetText(Replace(Lng::GetText("TreasureMap.藏宝图闯关失败"), "$0", price));
}

void DailyBoxForm::Callback_Btn_确定() {
  if (Input::IsDoubleTap(0.5f)) return;  // the first tap closed what lay above
  // Copied first, since Close clears the member; run last, so that it may open this form again
  // without being wiped.
  Action closed = callback_closed;
  Close();
  if (closed) closed();
}

void DailyBoxForm::Callback_Btn_复活() {
  if (Input::IsDoubleTap(0.5f)) return;
  auto& manager = *DataManager_TreasureMap::instance();
  // A revival in stock goes before diamonds; with none left, the price must be met or the form
  // stays open.
  bool isFree = manager.GetItemLeftTimes(TreasureMap_item_id_全体复活) > 0;
  if (!isFree && !MessageBox::Show满足钻石(manager.GetPrice(TreasureMap_item_id_全体复活))) return;
  Action revive = isFree ? callBack_reLive : callBack_buyRelive;
  if (!revive) return;
  Close();
  revive();
}

void DailyBoxForm::Close() {
  Owner().SetActive(false);
  callback_closed = callBack_reLive = callBack_buyRelive = nullptr;
}

}  // namespace game
