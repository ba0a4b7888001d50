/*
 * Cuts source text into words, options, numbers and margins and reports malformed values by
 * throwing BadSource. The pieces are views into the caller's text, which must outlive them.
 */
#include "pack/text.h"

#include <charconv>

namespace pack {

// FNV-1a. Passing an earlier result as the seed continues it, as if the bytes were joined.
uint64_t Hash(std::string_view bytes, uint64_t seed) {
  uint64_t hash = seed;
  for (unsigned char c : bytes) hash = (hash ^ c) * 0x100000001b3;
  return hash;
}

std::string LowerCase(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) {
    if (c >= 'A' && c <= 'Z') c = char(c + 32);
  }
  return lower;
}

// Each character of separators splits by itself, and runs of them yield no empty parts.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators) {
  std::vector<std::string_view> parts;
  while (true) {
    size_t start = text.find_first_not_of(separators);
    if (start == text.npos) return parts;
    text.remove_prefix(start);
    size_t end = text.find_first_of(separators);
    parts.push_back(text.substr(0, end));
    text.remove_prefix(parts.back().size());
  }
}

std::string Place(const Source& source, int line) {
  return line ? source.path + ":" + std::to_string(line) : source.path;
}

std::optional<Option> AsOption(std::string_view word) {
  // Only the first "=" splits: "a=b=c" has the value "b=c".
  size_t equals = word.find('=');
  if (equals == word.npos || equals == 0) return std::nullopt;
  return Option{word.substr(0, equals), word.substr(equals + 1)};
}

double ToNumber(std::string_view text) {
  double value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text must be used up, so "5x" and "" both fail.
  if (error != std::errc() || end != text.data() + text.size()) {
    throw BadSource{"\"" + std::string(text) + "\" is not a number"};
  }
  return value;
}

Edges ToEdges(std::string_view text) {
  auto parts = Split(text, ", ");
  if (parts.size() != 1 && parts.size() != 4) {
    throw BadSource{"\"" + std::string(text) + "\": give one margin or four (left,top,right,bottom)"};
  }
  Edges edges;
  // Fractions are cut off: "2.5" gives 2 on all four sides.
  for (int i = 0; i < 4; ++i) edges[i] = int(ToNumber(parts[parts.size() == 4 ? i : 0]));
  return edges;
}

}  // namespace pack
