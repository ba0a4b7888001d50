// A convoy on its journey, the player's own or somebody else's.
#pragma once

#include <algorithm>

#include "core/bon/bon.h"
#include "core/game.h"
#include "engine/object/type.h"

namespace game {

class SD_EscortNPC;

class EscortInfo : public Object {
  TYPE(EscortInfo, Object)
  String name, uAvatar;
  int uId = 0, sId = 0, level = 0;
  int escortDateline = 0;  // when it arrives
  int NPCIndex = 0;        // its ship
  int robedTimes = 0;
  int food = 0, money = 0;
  float pri = AnywhereIn(0, 1);  // its height on the strip, 0 to 1

  static float AnywhereIn(int band, int bands);         // a height in one of `bands` equal bands
  static Ref<EscortInfo> Read(const BonValue& convoy);  // as the server writes it
  static String ShipName(int index);                    // "" for an unknown one
  Ref<SD_EscortNPC> EscortNPC() const;                  // none for an unknown ship
  int getEscortRemainTime(int now) const { return std::max(0, escortDateline - now); }
  float Travelled(double now) const;  // the part of the way, 0 to 1
  // What the player would win by robbing it.
  int 得到打劫成功获得金钱() const { return Gain(money); }
  int 得到打劫成功获得食物() const { return Gain(food); }

 private:
  int Gain(int load) const;
};

}  // namespace game
