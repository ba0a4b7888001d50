// Numbers as the servers write and read them: full stop, hyphen-minus, "1E+15", whatever the device's region.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/game.h"

namespace game {

void AppendNumberText(std::string& out, int64_t value);
void AppendNumberText(std::string& out, double value);  // 15 significant digits
void AppendNumberText(std::string& out, float value);   // 7

// The whole text must be the number: an optional sign and digits. False, and `value` as it was, when it is
// not, or out of range.
bool ParseNumber(std::string_view text, int32_t& value);
bool ParseNumber(std::string_view text, int64_t& value);
bool ParseNumber(std::string_view text, double& value);  // also ".5", "5." and exponents
bool ParseNumber(std::string_view text, float& value);

}  // namespace game
