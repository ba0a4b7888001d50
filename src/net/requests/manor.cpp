#include "net/requests/manor.h"

#include "data/player/building.h"

namespace game {

#define QUERY(Class, ...) REGISTER(Class, "kestrin.palu.data.gs." #Class)
#define CHANGE QUERY
// clang-format off
#include "net/requests/manor.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
