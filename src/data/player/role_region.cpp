// Where the player's address lies: the real map has other sources inside one country.
#include <algorithm>
#include <charconv>

#include "core/text/split.h"
#include "data/player/role.h"
#include "engine/resource/resource.h"

namespace game {

std::optional<uint32_t> GD_Role::IPStringToUint(std::string_view ip) {
  auto parts = Split(Trim(ip), '.');
  if (parts.size() < 4) return std::nullopt;
  uint32_t address = 0;
  for (int i = 0; i < 4; ++i) {
    std::string_view part = Trim(parts[size_t(i)]);
    uint32_t number = 0;
    auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
    // The number must fill its part: "12a" or an empty part makes the address unreadable.
    if (error != std::errc() || end != part.data() + part.size()) return std::nullopt;
    // The first part goes highest, so the parts 1, 2, 3 and 4 become 0x01020304 and addresses
    // compare in their usual order.
    address |= number << (24 - 8 * i);
  }
  return address;
}

std::optional<GD_Role::AddressRanges> GD_Role::ReadAddressRanges(std::string_view text) {
  AddressRanges ranges;
  for (std::string_view line : Split(text, '\n')) {
    std::string spaced(line);
    std::replace(spaced.begin(), spaced.end(), '\t', ' ');
    auto ends = SplitFilled(spaced, ' ');
    // One line without two readable addresses discards the whole list, an empty line included;
    // columns after the second are ignored.
    if (ends.size() < 2) return std::nullopt;
    auto first = IPStringToUint(ends[0]), last = IPStringToUint(ends[1]);
    if (!first || !last) return std::nullopt;
    ranges.emplace_back(*first, *last);
  }
  return ranges;
}

bool GD_Role::InChina() const {
  // Kept for the whole run once read; until then each call tries again.
  static std::optional<AddressRanges> ranges;
  if (!ranges) {
    Ref<TextAsset> list = Load<TextAsset>("Other/ips.txt");
    if (list) ranges = ReadAddressRanges(list->text);
  }
  auto address = IPStringToUint(ip);
  // With no list or no readable address the answer is yes.
  if (!ranges || !address) return true;
  // The second address is outside its range: one from 100 to 200 holds 199 but not 200.
  return std::any_of(ranges->begin(), ranges->end(),
                     [&](const auto& range) { return range.first <= *address && *address < range.second; });
}

}  // namespace game
