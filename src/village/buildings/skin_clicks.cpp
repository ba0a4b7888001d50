/*
 * Registers the click component by name; its whole behaviour is inline.
 */
#include "village/buildings/skin_clicks.h"

namespace game {

REGISTER(BuildingSkinLogic, "BuildingSkinLogic")

}  // namespace game
