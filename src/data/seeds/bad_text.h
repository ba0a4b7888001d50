// For the readers of compact texts.
#pragma once

#include <string_view>

namespace game {

// One log line for each text that cannot be read, however often it is met.
void ReportBadText(std::string_view table, int row, std::string_view field, std::string_view text);

}  // namespace game
