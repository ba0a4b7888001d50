/*
 * Makes a turn step from its number, and looks up the board's screen by its node's name.
 */
#include "treasure/board/turn_steps.h"

#include "engine/tree/stage.h"
#include "treasure/board/screen.h"

namespace game {

// A row added or lost after number 13 moves the last one off 48 and stops the build.
static_assert(SubScreen_TreasureMap_CallBack::SubScreen_TreasureMap_CallBack_直接退出关卡 == 48);

Ref<SubScreen_TreasureMap_CallBack> SubScreen_TreasureMap_CallBack::Construct(int type) {
  auto step = New<SubScreen_TreasureMap_CallBack>();
  step->type = type;
  return step;
}

SubScreen_TreasureMap* SubScreen_TreasureMap_CallBack::GetSubscreen() {
  Node* window = Stage::Find("SubScreen_TreasureMap");
  return window ? window->Get<SubScreen_TreasureMap>() : nullptr;
}

}  // namespace game
