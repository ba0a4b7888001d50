#include "net/requests/village_n_to_y.h"

#include "data/player/pet_gift.h"

namespace game {

#define QUERY(Class, ...) REGISTER(Class, "kestrin.palu.data.gs." #Class)
#define CHANGE QUERY
// clang-format off
#include "net/requests/village_n_to_y.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
