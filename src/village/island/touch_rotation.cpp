/*
 * Registers the drag component under the name it is looked up by.
 */
#include "village/island/touch_rotation.h"

namespace game {

REGISTER(TouchRotation, "TouchRotation")

}  // namespace game
