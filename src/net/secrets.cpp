/*
 * Copies JSON text in one pass and masks the quoted value that follows a telling name. The flag
 * hide carries the verdict from the name to its value.
 */
#include "net/secrets.h"

#include "core/text/split.h"

namespace game {
namespace {

// The part may stand anywhere in the name and in any case: "accessToken" matches, and so does
// "design", by "sign".
bool IsSecret(std::string_view name) {
  std::string lower = ToLower(name);
  for (std::string_view part :
       {"auth", "scode", "password", "psd", "receipt", "token", "sign", "phone", "email"}) {
    if (lower.find(part) != lower.npos) return true;
  }
  return false;
}

// The position of the quote that ends the text begun at `at`.
size_t EndOfText(std::string_view json, size_t at) {
  while (at < json.size() && json[at] != '"') at += json[at] == '\\' ? 2 : 1;
  // A backslash as the last character steps one past the end.
  return std::min(at, json.size());
}

}  // namespace

std::string HideSecrets(std::string_view json) {
  std::string out;
  bool hide = false;
  for (size_t at = 0; at < json.size();) {
    if (json[at] != '"') {
      if (json[at] != ':' && json[at] != ' ') hide = false;
      out += json[at++];
      continue;
    }
    size_t end = EndOfText(json, at + 1);
    std::string_view text = json.substr(at + 1, end - at - 1);
    bool isName = end + 1 < json.size() && json[end + 1] == ':';
    out += '"';
    out += hide && !isName ? "***" : text;
    out += '"';
    hide = isName && IsSecret(text);
    at = end + 1;
  }
  return out;
}

}  // namespace game
