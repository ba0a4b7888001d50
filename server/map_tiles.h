// The map proxy: pictures of a world of its own, the same for every service. Land, woods, water and roads
// follow from the place alone, so that neighbouring pictures fit, at every zoom.
#pragma once

#include <string>

namespace server {

std::string MapTile(int x, int y, int zoom);  // a PNG of 256 by 256; rows are counted from the north

}  // namespace server
