// A turn: the dice, the walk, and where it ends.
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/vip.h"
#include "shop/bag/bag_space.h"
#include "treasure/board/board_view.h"
#include "treasure/board/effects.h"
#include "treasure/board/screen.h"
#include "treasure/forms/direction.h"
#include "treasure/forms/remote_dice.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

// Column and row, not a place in the world: TMEffect_ToScreenCenter converts them itself.
static Vec2 PlayersCell() {
  const TreasureMapGrid& grid = *CurStage().player.onGrid;
  return {float(grid.gridX), float(grid.gridY)};
}

// Throws, or takes the chosen number, once the board is centred on the player.
static void ThrowAndWalk(Ptr<SubScreen_TreasureMap> screen, int number) {
  auto walk = [screen](int steps) {
    if (screen) screen->TryWalk(steps);
  };
  // The number passes through the centring untouched: -1 is still -1 when the die gets it and
  // draws, while a chosen 4 stays 4.
  TMEffect_ToScreenCenter::Show([walk](int n) { TMEffect_ThrowDice::Show(walk, n); }, PlayersCell(), number);
}

void SubScreen_TreasureMap::Btn_Go() {
  constexpr int kByChance = -1;
  if (!tryOperation()) return;
  // Asked before the throw, because a stop may bring items into the bag.
  if (MainData::role->isStuffFull()) return Action_ExpandBagSpace::Ask({}, {});
  ThrowAndWalk(this, kByChance);
}

void SubScreen_TreasureMap::Btn_RemoteDice() {
  if (!tryOperation()) return;
  Ptr<SubScreen_TreasureMap> self = this;
  remoteDiceForm->Show([self](int chosen) {
    // The item is spent when a number is chosen, not when the form opens. Choices count from 0, so
    // choice 3 walks 4 cells.
    DataManager_TreasureMap::instance()->UseItem(TreasureMap_item_id_遥控色子);
    ThrowAndWalk(self, chosen + 1);
  });
}

void SubScreen_TreasureMap::TryWalk(int steps) {
  auto ways = CurStage().GetNextDirect();
  // Relies on at least one way. A single one is walked without asking; from two on the player
  // chooses, on a rush too.
  if (ways.size() < 2) return Walk(ways[0], steps);
  Ptr<SubScreen_TreasureMap> self = this;
  SelectDirect::Show(
      [self](int steps) {
        auto walk = [self](int steps) {
          // The choice hands over just the steps, so the way is read from the player's direction
          // once the board is centred.
          if (self) self->Walk(CurStage().GetNextGridByDirect(CurStage().player.direct), steps);
        };
        TMEffect_ToScreenCenter::Show(walk, PlayersCell(), steps);
      },
      ways, steps);
}

void SubScreen_TreasureMap::Walk(const TreasureMapNextGridInfo& next, int steps) {
  // With no cell ahead the turn stops here, without WalkEnded.
  if (!next.grid) return;
  Ptr<SubScreen_TreasureMap> self = this;
  auto follow = [self] {
    const TreasureMapPlayerInfo& player = CurStage().player;
    // The board takes the opposite of the player's position, (-120, -40) for (120, 40), which
    // keeps the player in the middle.
    if (self) self->world->Owner().SetPosition({-float(player.x), -float(player.y)});
  };
  auto ended = [self](int stepsLeft) {
    if (!self) return;
    // With 3 steps, this is called with 2, 1 and 0. At 0 the cell is stopped on without
    // ExecuteWhenPass being asked; before that, a true from it ends the walk early.
    if (stepsLeft > 0 && !CurStage().player.onGrid->ExecuteWhenPass())
      self->TryWalk(stepsLeft);
    else
      self->WalkEnded();
  };
  TMEffect_Walk::Show(ended, follow, steps, next);
}

void SubScreen_TreasureMap::WalkEnded() {
  // Held here because the stay may change where the player is; the count must go to the cell that
  // was stopped on. An inactive cell does nothing but is still counted.
  Ref<TreasureMapGrid> grid = CurStage().player.onGrid;
  if (grid->IsActive()) grid->ExecuteWhenStay();
  ++grid->stayTimes;
}

// --- straight on ---

void SubScreen_TreasureMap::Btn_Rush() {
  if (HasEffect()) return;
  MessageBox::Show(Lng::GetText("TreasureMap.一往直前"), Lng::GetText("TreasureMap.一往直前内容"),
                   Handler<>(this, &SubScreen_TreasureMap::开始一往直前), [] {});
}

void SubScreen_TreasureMap::开始一往直前() {
  Ref<SD_VipPrivilege> privilege = MainData::role->GetVipPrivilege();
  // Setting the flag is enough: LateFrame calls Rush as soon as nothing else is going on.
  if (privilege && privilege->允许藏宝阁一往直前())
    CurStage().onRush = true;
  else if (privilege)
    InfoBox::Notice(privilege->允许藏宝阁一往直前_未开启提示());
}

void SubScreen_TreasureMap::Rush() {
  if (MainData::role->isStuffFull()) {
    auto stop = [] {
      if (DataManager_TreasureMap::instance()->curMapData) CurStage().onRush = false;
    };
    // LateFrame can come back here in the next frame while the question is open, so it is asked
    // only if none is there.
    if (!Action_ExpandBagSpace::instance) Action_ExpandBagSpace::Ask({}, stop);
    return;
  }
  // A rush throws no die: it goes one cell at a time, so each cell is a stop.
  TMEffect_ToScreenCenter::Show(Handler<int>(this, &SubScreen_TreasureMap::TryWalk), PlayersCell(), 1);
}

}  // namespace game
