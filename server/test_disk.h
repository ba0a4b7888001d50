// For tests: a full disk, so that every request that would change something is refused.
#pragma once

namespace server {

void FillDisk(bool isFull);

}  // namespace server
