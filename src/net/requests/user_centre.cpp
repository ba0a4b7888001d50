#include "net/requests/user_centre.h"

namespace game {

#define QUERY(Class, ...) REGISTER(Class, "kestrin.palu.data.guc." #Class)
#define CHANGE QUERY
// clang-format off
#include "net/requests/user_centre.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
