#include "core/geometry.h"

namespace game {
REGISTER(Matrix_Int, "Matrix_Int")
}
