// What the global state does with the player's records and the design tables.
#include "core/main_data.h"

namespace game {

String MainData::GetIdentifyName(int id) {
  return Concat(id);
}

}  // namespace game
