// Potions for the pets, and the ways out of a stage.
#include "core/lng.h"
#include "core/text_util.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/money_gate.h"
#include "treasure/board/effects.h"
#include "treasure/board/screen.h"
#include "treasure/forms/direction.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

static DataManager_TreasureMap& Manager() {
  return *DataManager_TreasureMap::instance();
}

void SubScreen_TreasureMap::Btn_HP() {
  if (!tryOperation()) return;
  bool isHurt = false;
  // A pet with no health left differs from its maximum as well, so it counts as hurt.
  for (const auto& pet : CurStage().petInfos) isHurt |= pet->hp != pet->hpMax;
  if (!isHurt) {
    InfoBox::Notice(Lng::GetText("TreasureMap.全体成员生命全满"));
    return;
  }
  // One in stock is used without a question; the purchase is offered only when there is none.
  if (Manager().GetItemLeftTimes(TreasureMap_item_id_生命全满) > 0) return User生命全满药水();
  int price = Manager().GetPrice(TreasureMap_item_id_生命全满);
  Ptr<SubScreen_TreasureMap> self = this;
  Action_GiveMeMoney::NaQuHua(
      [self] {
        // The screen may be gone by the time the purchase is settled, hence the check. The server
        // has its own numbering: 1 for this potion, 0 for the revival.
        if (self) self->BuyAndUse(TreasureMap_item_id_生命全满, 1, &SubScreen_TreasureMap::User生命全满药水);
      },
      {}, price, 0, true, Lng::GetText("TreasureMap.神奇药水"),
      Replace(Lng::GetText("TreasureMap.神奇药水内容"), "$0", price));
}

void SubScreen_TreasureMap::User生命全满药水() {
  TMEffect_ForeplayHP::Show();
  Manager().UseItem(TreasureMap_item_id_生命全满);
  InfoBox::Notice(Lng::GetText("TreasureMap.恢复所有怪兽体力到全满"));
}

// The server hears of the pets as they will be; on the screen they heal once it has agreed.
void SubScreen_TreasureMap::BuyAndUse(int item, int serverIndex, void (SubScreen_TreasureMap::*use)()) {
  TreasureMap& stage = CurStage();
  // The order matters: the request takes the pets' state between the two SetBlood calls. Built
  // after SetBloodReback, it would carry the state from before the potion.
  stage.SetBlood(100);
  auto request = New<UL_villagecp_treasure2_useItem>(serverIndex, stage.GetPetsInfo());
  stage.SetBloodReback();
  auto agreed = [this, item, use] {
    // The item goes into stock first, since both functions passed as use take it out again through
    // UseItem.
    Manager().AddItem(item);
    (this->*use)();
  };
  // After a refusal ShowEnd brings the lost form back if all pets are dead, so the player still
  // has a choice.
  Ask(this, request, agreed, {.otherwise = [this] { ShowEnd(); }});
}

void SubScreen_TreasureMap::Callback_购买并使用全体复活() {
  Ptr<SubScreen_TreasureMap> self = this;
  Action_GiveMeMoney::NaQuHua(
      [self] {
        if (self) self->BuyAndUse(TreasureMap_item_id_全体复活, 0, &SubScreen_TreasureMap::User全体复活药水);
      },
      {}, Manager().GetPrice(TreasureMap_item_id_全体复活), 0, false);
}

void SubScreen_TreasureMap::User全体复活药水() {
  Callback_使用全体复活();
  InfoBox::Notice(Lng::GetText("TreasureMap.濒死复活"));
}

// --- out ---

void SubScreen_TreasureMap::Callback_Btn_回家() {
  // The rush ends even if the question below is not asked yet, so no further step starts by
  // itself.
  if (Manager().curMapData) CurStage().onRush = false;
  // An open choice of direction counts as an effect too, but it waits for the player, so leaving
  // stays possible.
  if (HasEffect() && !trsEffect->GetBelow<SelectDirect>()) return;  // the step under way ends first
  MessageBox::Show(Lng::GetText("TreasureMap.退出关卡"), Lng::GetText("TreasureMap.是否退出本关冒险"),
                   Handler<>(this, &SubScreen_TreasureMap::Callback_带指令退出关卡), [] {});
}

void SubScreen_TreasureMap::Callback_带指令退出关卡() {
  // The stage is torn down only when the server has agreed; otherwise it stays as it is.
  Ask(this, New<UL_villagecp_treasure2_exit>(), [this] { do退出游戏(); },
      {.otherwise = [this] { ShowEnd(); }});
}

void SubScreen_TreasureMap::do退出游戏() {
  // Makes LateFrame return early from now on, before it looks at the stage.
  isExited = true;
  Tween::StopTag(DataManager_TreasureMap::goTweenTag);  // nothing goes on without a board
  Manager().Clear地图本地存档();
  // Both the save and the stage in memory must go. BuildStage would take up either of them at the
  // next opening, instead of making a new stage.
  Manager().curMapData = nullptr;
  FullWindowManager::Instence()->Back();
}

void SubScreen_TreasureMap::Callback_Btn_背包() {
  OpenScreen("BagUI");
}

}  // namespace game
