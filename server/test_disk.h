// For tests: the disk takes no more, so that all that would change something is refused.
#pragma once

namespace server {

void FillDisk(bool isFull);

}  // namespace server
