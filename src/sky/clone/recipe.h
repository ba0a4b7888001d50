// What the clone house needs for a pet: two parents that the player owns, two materials, and gold.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_DragonClone;

class SkyCloneData : public Object {
  TYPE(SkyCloneData, Object)
  SkyCloneData() = default;
  explicit SkyCloneData(const SD_DragonClone& row);

  int pId = 0, pId1 = 0, pId2 = 0;
  int gId1 = 0, gCount1 = 0, gId2 = 0, gCount2 = 0;
  int Gold = 0;  // in units of 10000

  int64_t Price() const { return int64_t(Gold) * 10000; }
  bool is有父兽() const;
  bool is有母兽() const;
  bool is有材料1() const;
  bool is有材料2() const;
  bool is有钱() const;
  bool isActivated() const;  // all of them
};

}  // namespace game
