/*
 * Registers the reply record; Touch calls Fields on each type derived from Base_Data.
 */
#include "net/response.h"

#include "data/player/role.h"

namespace game {

REGISTER(TD_Response, "kestrin.palu.data.TD_Response")

void TouchTypes::Touch() {
  for (const Type* type : Type::All()) {
    if (type->IsA(TypeOf<Base_Data>())) type->Fields();
  }
}

}  // namespace game
