// The players around this one on the real-world map.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class GD_Role;

class GPSManager : public Object {
  TYPE(GPSManager, Object)
  FIELD_SET(users, List<Ref<GD_Role>>::NewEmpty(), List<Ref<GD_Role>>);
};

}  // namespace game
