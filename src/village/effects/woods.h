// An island with many trees comes alive: groups of them sway, and small monsters peek out from behind. Tapped
// often, a tree lets its birds go.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/draw/figure.h"
#include "engine/tree/node.h"

namespace game {

class Effect_ShakeTree : public Component {
  TYPE(Effect_ShakeTree, Component)
  static std::vector<Node*> Trees();
  static Node* PickTree();  // none on a bare island
  void Started() override;
  void Frame() override;

 private:
  void LetMonstersIn();
  void Make障碍树晃动效果();
  double nextMakeTime = 0;
  bool areMonstersIn = false;
};

class Effect_RuningMonster : public Component {
  TYPE(Effect_RuningMonster, Component)
  static void Show();
  void LateFrame() override;

 private:
  enum class State { None = -1, 从树后走出来, 卖个萌, 再走回去 };
  void Enter(State next);
  State curState = State::None;
  Ptr<Node> trsCurTree;
  double stateStartTime = 0;
};

struct Effect_BirdFlyAway {
  static void Show(Vec2 start, Vec2 end);  // in the effect layer
};

}  // namespace game
