// Small helpers for the text files of content/.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "pack/packer.h"

namespace pack {

// A mistake in a source. The line counts from 1; 0 when it is not known.
struct BadSource {
  std::string text;
  int line = 0;
};

uint64_t Hash(std::string_view bytes, uint64_t seed = 0xcbf29ce484222325);
std::string LowerCase(std::string_view text);  // ASCII only, like the look-up of resources
std::vector<std::string_view> Split(std::string_view text, std::string_view separators);
std::string Place(const Source& source, int line);

struct Option {
  std::string_view name, value;
};
std::optional<Option> AsOption(std::string_view word);  // "name=value"
double ToNumber(std::string_view text);                 // throws BadSource
Edges ToEdges(std::string_view text);                   // "24" or "left,top,right,bottom"

// Calls line(number, text) for each line that is neither empty nor a comment. Its last blanks belong to it: a
// text may end with one.
template <class Callback>
void ForEachLine(std::string_view text, Callback line) {
  for (int number = 1; !text.empty(); ++number) {
    size_t end = text.find('\n');
    std::string_view one = text.substr(0, end);
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    if (one.ends_with('\r')) one.remove_suffix(1);
    size_t first = one.find_first_not_of(' ');
    if (first != one.npos && one[first] != '#') line(number, one);
  }
}

}  // namespace pack
