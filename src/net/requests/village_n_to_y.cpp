#include "net/requests/village_n_to_y.h"

#include "data/player/pet_gift.h"

namespace game {

// The request for a payment service is registered under that service's name.
static bool IsOfPayment(std::string_view name) {
  return name == "UL_villagecp_pay_getOrderInfo";
}

#define QUERY(Class, ...) \
  REGISTER(Class, IsOfPayment(#Class) ? "kestrin.palu.pay.u8pay." #Class : "kestrin.palu.data.gs." #Class)
#define CHANGE QUERY
// clang-format off
#include "net/requests/village_n_to_y.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
