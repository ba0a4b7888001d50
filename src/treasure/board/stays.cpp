// What happens to a player who stops on a cell.
#include "core/game_util.h"
#include "core/lng.h"
#include "data/seeds/treasure.h"
#include "treasure/board/effects.h"
#include "treasure/board/screen.h"
#include "treasure/forms/daily_box.h"
#include "ui/boxes/info_box.h"

namespace game {

static SubScreen_TreasureMap& Screen() {
  return *SubScreen_TreasureMap::instance;
}

void TreasureMapGrid_Start::ExecuteWhenStay() {
  CurStage().player.direct = DIRECT_NONE;
  InfoBox::Notice(Lng::GetText("TreasureMap.回到了起点"));
}

void TreasureMapGrid_Portal::ExecuteWhenStay() {
  TMEffect_Portal::Show({float(sendToGridX), float(sendToGridY)});
}

static void ShowWayOut() {
  // Held as a Ptr and tested in the callback, since the screen can go while the form is open.
  Ptr<SubScreen_TreasureMap> screen = SubScreen_TreasureMap::instance;
  screen->dailyBoxForm->ShowOutWay([screen] {
    if (screen) screen->Callback_带指令退出关卡();
  });
}

void TreasureMapGrid_OutWay::ExecuteWhenStay() {
  ShowWayOut();
}

void TreasureMapGrid_DayliyBox::ExecuteWhenStay() {
  auto& manager = *DataManager_TreasureMap::instance();
  int map = CurStage().seed->MapId;
  // An opened box only shows the way out, so it is not claimed from the server twice. ShowEnd
  // relies on this when it runs the cell again.
  if (manager.GetMapState(map)) return ShowWayOut();
  // Set before the server answers; StopFailed takes it back if the request fails.
  manager.SetMapState(map, true);
  Screen().InstructionGridMove();
}

void TreasureMapGrid_Fight::ExecuteWhenStay() {
  TMEffect_ShowFight::Show(type == TREASUREMAP_GRID_TYPE_BOSS   ? 3
                           : type == TREASUREMAP_GRID_TYPE_魔物 ? 2
                                                                : 1);
}

void TreasureMapGrid_Buff::ExecuteWhenStay() {
  CurStage().newBuff = New<TreasureMapBuff>(buffType, buffParam);
  InfoBox::Notice(GetBuffText(buffType, buffParam));
  TMEffect_ForeplayBuff::Show(buffType);
}

void TreasureMapGrid_Random::ExecuteWhenStay() {
  // A passing cell of the drawn kind, made just to run its stay. The player's onGrid remains the
  // random cell, so that one is reported to the server and switched off afterwards, and ShowReward
  // has to look at gridType.
  Ref<TreasureMapGrid> shown = CreateGrid(gridType, 1);
  shown->ownerMap = ownerMap;
  shown->ExecuteWhenStay();
}

// The server hears of pets that are well; on the screen they are when it has answered.
void TreasureMapGrid_Renew::ExecuteWhenStay() {
  GameUtil::PlaySound(Screen().sound_回血);
  // InstructionGridMove reads the pets into its request before it returns, so the healing must
  // come before it and SetBloodReback after it. The healing on the screen comes from
  // HttpCallback_走位.
  CurStage().SetBlood(100);
  Screen().InstructionGridMove();
  CurStage().SetBloodReback();
}

void TreasureMapGrid_Trap::ExecuteWhenStay() {
  TMEffect_Trap::Show();
}

void TreasureMapGrid_Box::ExecuteWhenStay() {
  TMEffect_ShowRewardBox::Show();
}

}  // namespace game
