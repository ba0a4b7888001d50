#include "net/requests/village_g_to_m.h"

#include "data/player/mission.h"

namespace game {

#define QUERY(Class, ...) REGISTER(Class, "kestrin.palu.data.gs." #Class)
#define CHANGE QUERY
// clang-format off
#include "net/requests/village_g_to_m.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
