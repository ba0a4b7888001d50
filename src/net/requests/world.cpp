#include "net/requests/world.h"

#include "net/account_records.h"

namespace game {

#define QUERY(Class, ...) REGISTER(Class, "kestrin.palu.data.gw." #Class)
#define CHANGE QUERY
// clang-format off
#include "net/requests/world.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
