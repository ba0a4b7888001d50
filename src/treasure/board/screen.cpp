/*
 * Sets up the board when its window opens and decides in each frame whether the player may act.
 * The stage belongs to the manager and outlives the window, so opening takes up the one in memory,
 * then a usable save, and only then makes a new one. A stage without a save is written and
 * announced to the server before the board is built. From then on LateFrame asks tryOperation,
 * shows the go button when the player is free, and on a rush starts the next step itself.
 */
#include "treasure/board/screen.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/treasure.h"
#include "dungeons/formation/buzhen.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "treasure/board/board_view.h"
#include "treasure/board/effects.h"
#include "treasure/forms/daily_box.h"
#include "treasure/forms/remote_dice.h"
#include "treasure/forms/reward_pick.h"
#include "ui/effects/animations.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(SubScreen_TreasureMap, "SubScreen_TreasureMap")

static DataManager_TreasureMap& Manager() {
  return *DataManager_TreasureMap::instance();
}

// Needs a stage: curMapData is null after the player has left or when building failed. Callbacks
// that can arrive later have to test it first.
TreasureMap& CurStage() {
  return *Manager().curMapData;
}

void SubScreen_TreasureMap::Show藏宝图() {
  FullWindowManager::Instence()->CreateAsync(UIPATH);
}

void SubScreen_TreasureMap::Started() {
  constexpr int kRushFrom = 40;
  // Set before the rest, because the cells and effects that ShowEnd may start reach the screen
  // through it.
  instance = this;
  FullWindowManager::Instence()->RemoveAll(TypeOf<Buzhen>());
  selectRewardForm->Owner().SetActive(false);
  remoteDiceForm->Owner().SetActive(false);
  dailyBoxForm->Owner().SetActive(false);
  // On failure curMapData is null, so nothing below may run.
  if (!BuildStage()) return FullWindowManager::Instence()->Back();
  trsBtnRush->SetActive(MainData::role->level >= kRushFrom);
  listViewPets->SetDataSource(CurStage().petInfos);
  listViewBuff->SetDataSource(CurStage().buffList);
  // Four backgrounds take turns: map 6 gets background_2.
  trsBackground->SetPicture(
      Load<Sprite>(Concat("UI/TreasureMap/background_", CurStage().seed->MapId % 4, ".png")));
  // A stage just created has no save yet, which tells it from one that was entered earlier.
  if (!Manager().is本地存档可用()) EnterStage();
  world->Build();
  // A stage may have been closed when it was already over, with all pets dead or on the way out;
  // its form is shown again.
  ShowEnd();
}

// A save that cannot be read is given up: the player is not locked out by it.
bool SubScreen_TreasureMap::BuildStage() {
  DataManager_TreasureMap& manager = Manager();
  if (manager.curMapData) {  // the board was closed by another window, such as the shop
    manager.SetPlayerOnCurGrid();
    return true;
  }
  bool isBuilt = Guard("treasure map", [&] {
    if (manager.is本地存档可用()) {
      manager.CreateMapWithFile();
      manager.SetPlayerOnCurGrid();
    } else {
      manager.CreateMap(manager.index选中关卡ID);
    }
  });
  // A map left here half made would be taken as good by the first branch at the next opening.
  if (!isBuilt) manager.curMapData = nullptr, manager.Clear地图本地存档();
  return isBuilt;
}

void SubScreen_TreasureMap::EnterStage() {
  TreasureMap& stage = CurStage();
  // Saved before the request, which carries the file. A refusal clears the save again through
  // do退出游戏.
  String file = stage.Save地图本地存档();
  String formation = MainData::role->GetFormation(GD_Role::SceneType::藏宝阁场景);
  Ptr<SubScreen_TreasureMap> self = this;
  auto refused = [self] {
    if (self) self->do退出游戏();  // the server knows of no such stage
  };
  Ask(New<UL_villagecp_treasure2_enter>(stage.seed->MapId, file, DataManager_TreasureMap::GAME_VER,
                                        formation),
      [] {
        const Ref<TD_Treasure>& record = MainData::role->myTreasure;
        if (!record) return;
        record->enterDateline = MainData::ServerTimeInt();
        ++record->enterTimes;
      },
      {.otherwise = refused});
}

void SubScreen_TreasureMap::Destroyed() {
  // A newer screen may have taken over already; its instance and its rush must be left alone.
  if (instance != this) return;
  instance = nullptr;
  if (!MainData::role || !Manager().curMapData) return;
  CurStage().onRush = false;
}

// --- each frame ---

bool SubScreen_TreasureMap::HasEffect() const {
  // Effects come in two forms: copied seeds are children of the layer, as the die is, while a walk
  // is a component on the layer itself.
  return trsEffect->ChildCount() > 0 || trsEffect->Get<IAnimationEffect>();
}

bool SubScreen_TreasureMap::tryOperation() const {
  bool hasForm = selectRewardForm->Owner().IsActiveSelf() || remoteDiceForm->Owner().IsActiveSelf() ||
                 dailyBoxForm->Owner().IsActiveSelf();
  return !HasEffect() && !hasForm && !Stage::Find("WaittingUI") &&
         !Tween::IsTagRunning(DataManager_TreasureMap::goTweenTag);
}

void SubScreen_TreasureMap::LateFrame() {
  if (isExited || !MainData::role || !Manager().curMapData) return;
  if (isDebug) TakeDebugKeys();
  ShowMessage();
  bool free = tryOperation(), onRush = CurStage().onRush;
  // The layer's image catches touches just as long as an effect is there.
  if (auto* shield = trsEffect->Get<Image>()) shield->touchable = HasEffect();
  buttonGo->Owner().SetActive(free && !onRush);
  // This drives the rush: a step begins only when the last one, with its forms and requests, is
  // done.
  if (onRush && free) Rush();
}

void SubScreen_TreasureMap::TakeDebugKeys() {
  if (Input::KeyWentUp('e')) TMEffect_ForeplayHP::Show();
  if (Input::KeyWentUp('p')) OpenScreen("PetBag");
}

void SubScreen_TreasureMap::ShowMessage() {
  const String& message = CurStage().text_消息;
  bool shown = !message.IsNone() && !CurStage().onRush;
  trsFrame消息->SetActive(shown);
  if (shown) lable消息内容->SetText(message);
}

}  // namespace game
