// What the global state does with the player's records and the design tables.
#include "core/main_data.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/items.h"

namespace game {

String MainData::GetIdentifyName(int id) {
  Ref<SD_Identify> row = m_allseeds ? m_allseeds->identify_map().Get(id) : nullptr;
  return row ? row->name : String(Concat(id));
}

}  // namespace game
