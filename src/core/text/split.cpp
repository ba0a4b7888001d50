/*
 * Cuts texts into pieces at a separator and reads the pieces as trimmed texts or whole numbers.
 * Split does the cutting for the other functions, which differ in what they do with blank or
 * unreadable pieces. Pieces are views into the text given, so that text must outlive them.
 */
#include "core/text/split.h"

#include <charconv>

namespace game {

std::string_view Trim(std::string_view text) {
  // The last ones are the full-width blank, usual with Chinese keyboards, and the one that breaks no line.
  constexpr std::string_view kSpaces[] = {" ", "\t", "\r", "\n", "\v", "\f", "\u3000", "\u00a0"};
  // Blanks may be mixed in any order, so rounds go on until one removes nothing: "\t a" loses its
  // tab in the first and its space in the second.
  for (bool goesOn = true; goesOn;) {
    goesOn = false;
    for (std::string_view space : kSpaces) {
      if (text.starts_with(space)) goesOn = true, text.remove_prefix(space.size());
      if (text.ends_with(space)) goesOn = true, text.remove_suffix(space.size());
    }
  }
  return text;
}

// There is one piece more than there are separators: "a,,b" gives "a", "" and "b", and an empty
// text gives one empty piece.
std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (;;) {
    size_t end = text.find(separator);
    pieces.push_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + 1);
  }
}

std::vector<std::string_view> SplitFilled(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (std::string_view piece : Split(text, separator)) {
    if (piece = Trim(piece); !piece.empty()) pieces.push_back(piece);
  }
  return pieces;
}

std::optional<int> ParseInt(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Empty text, "3.5" and numbers beyond int all end here.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

std::vector<int> SplitInts(std::string_view text, char separator) {
  std::vector<int> numbers;
  for (std::string_view piece : Split(text, separator)) {
    // Unreadable pieces are dropped, so positions can shift: "1,x,3" gives 1 and 3.
    if (auto number = ParseInt(piece)) numbers.push_back(*number);
  }
  return numbers;
}

bool HasPiece(std::string_view text, char separator, std::string_view wanted) {
  for (std::string_view piece : Split(text, separator)) {
    // Only the piece is trimmed; a wanted text with blanks around it is never found.
    if (Trim(piece) == wanted) return true;
  }
  return false;
}

std::string ToLower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) {
    // Only A to Z change, which leaves the bytes of longer UTF-8 characters whole.
    if (c >= 'A' && c <= 'Z') c = char(c + ('a' - 'A'));
  }
  return lower;
}

}  // namespace game
