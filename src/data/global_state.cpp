// What the global state does with the player's records and the design tables.
#include "core/main_data.h"
#include "data/player/gps_manager.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/items.h"
#include "data/seeds/server_config.h"

namespace game {

String MainData::GetIdentifyName(int id) {
  Ref<SD_Identify> row = m_allseeds ? m_allseeds->identify_map().Get(id) : nullptr;
  return row ? row->name : String(Concat(id));
}

void MainData::Clear() {
  LoginDay = 0;
  _gameSave = nullptr;
  _userRoleSCode = nullptr;
  _dataManager_RoleProtection = nullptr;
  gpsManager = New<GPSManager>();
  isError = false;
  if (role) role->Destroy();
  // Players know each other in circles: each lets go of the others.
  for (auto [key, record] : cache) Forget(*record);
  role = othersRole = nullptr;
  cache.Clear();
  curAccount = nullptr;
  auth = nullptr;
  m_allseeds = nullptr;
  sd_allseeds2 = New<SD_AllSeeds2>();
  products = nullptr;
}

void MainData::Forget(Object& record) {
  for (const Field& field : record.GetType().Fields()) {
    Kind kind = field.type->kind;
    if (kind == Kind::Ref || kind == Kind::List || kind == Kind::Map) field.type->reset(field.At(record));
  }
}

}  // namespace game
