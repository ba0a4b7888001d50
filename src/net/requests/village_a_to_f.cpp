#include "net/requests/village_a_to_f.h"

namespace game {

#define QUERY(Class, ...) REGISTER(Class, "kestrin.palu.data.gs." #Class)
#define CHANGE QUERY
// clang-format off
#include "net/requests/village_a_to_f.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
