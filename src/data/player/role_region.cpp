// Where the player's address lies: the real map has other sources inside one country.
#include <charconv>

#include "core/text/split.h"
#include "data/player/role.h"

namespace game {

std::optional<uint32_t> GD_Role::IPStringToUint(std::string_view ip) {
  auto parts = Split(Trim(ip), '.');
  if (parts.size() < 4) return std::nullopt;
  uint32_t address = 0;
  for (int i = 0; i < 4; ++i) {
    std::string_view part = Trim(parts[size_t(i)]);
    uint32_t number = 0;
    auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
    if (error != std::errc() || end != part.data() + part.size()) return std::nullopt;
    address |= number << (24 - 8 * i);
  }
  return address;
}

bool GD_Role::IsInRanges(const String& ip, std::string_view ranges) {
  auto address = IPStringToUint(ip);
  if (!address) return true;
  bool inside = false;
  for (std::string_view line : Split(ranges, '\n')) {
    std::string spaced(line);
    std::replace(spaced.begin(), spaced.end(), '\t', ' ');
    auto ends = SplitFilled(spaced, ' ');
    auto first = ends.size() > 1 ? IPStringToUint(ends[0]) : std::nullopt;
    auto last = ends.size() > 1 ? IPStringToUint(ends[1]) : std::nullopt;
    if (!first || !last) return true;
    inside = inside || (*first <= *address && *address < *last);
  }
  return inside;
}

}  // namespace game
