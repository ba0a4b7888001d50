// Reads the compact texts of tables, records and saves, such as "1203,2|77,1".
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

std::string_view Trim(std::string_view text);  // without white space at both ends

// The pieces between the separators, empty ones too: "" has one piece, "a,,b" three.
std::vector<std::string_view> Split(std::string_view text, char separator);
// Only the pieces that hold more than white space, trimmed.
std::vector<std::string_view> SplitFilled(std::string_view text, char separator);

// A whole decimal number, white space around it allowed; none when it is anything else or too large.
std::optional<int> ParseInt(std::string_view text);
// The numbers in order; pieces that are none are left out.
std::vector<int> SplitInts(std::string_view text, char separator);

// Whether one piece, trimmed, is exactly `wanted`.
bool HasPiece(std::string_view text, char separator, std::string_view wanted);

std::string ToLower(std::string_view text);  // A to Z only

}  // namespace game
