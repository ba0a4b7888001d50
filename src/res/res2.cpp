#include "res/res2.h"

namespace game {

void Res2::GC() {
  ForgetResources();
}

}  // namespace game
