// What happens on a cell of the mine while the player digs. Each effect ends itself, and then calls back.
#pragma once

#include <functional>

#include "activities/mining/mine_map.h"
#include "engine/tree/node.h"

namespace game {

class QVSprite;

// The shovel works until the server has answered, and at least for a second.
class MineEffect_SendExcavateInstruction : public Component {
  TYPE(MineEffect_SendExcavateInstruction, Component)
  static void Show(std::function<void()> callback_removed, const Ref<MineMapGrid>& grid);
  void Frame() override;

 private:
  void Send();
  void GiveUp();
  std::function<void()> callback_removed;
  Ref<MineMapGrid> grid;
  int timer = 0;  // frames
};

// An ore comes up and flies into the bag.
class MineEffect_ShowMine : public Component {
  TYPE(MineEffect_ShowMine, Component)
  static void Show(int MineID, const Ref<MineMapGrid>& grid, std::function<void()> callback_removed);

 private:
  void Rise();
  void FlyAway();
  std::function<void()> callback_removed;
};

class MineEffect_SpriteAnimation : public Component {
  TYPE(MineEffect_SpriteAnimation, Component)
  static constexpr int MINEWORLD_SPRITE_ANI_透明点 = 1, MINEWORLD_SPRITE_ANI_未知地 = 2,
                       MINEWORLD_SPRITE_ANI_已挖空坑 = 3, MINEWORLD_SPRITE_ANI_已挖空坑无牌 = 4,
                       MINEWORLD_SPRITE_ANI_铲子 = 5, MINEWORLD_SPRITE_ANI_宝箱 = 6,
                       MINEWORLD_SPRITE_ANI_现宝闪光 = 7;
  static void Show(std::function<void()> callback_removed, int animationIndex, const Ref<MineMapGrid>& grid);
  void Finish();

 private:
  std::function<void()> callback_removed;
};

}  // namespace game
