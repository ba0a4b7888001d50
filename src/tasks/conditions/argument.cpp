/*
 * Parses the numbers of a condition and fills its texts in from the language table.
 */
#include "tasks/conditions/argument.h"

#include "core/lng.h"
#include "core/text/split.h"
#include "core/text_util.h"

namespace game {

ConditionNumbers::ConditionNumbers(std::string_view text) {
  // A piece that is no number still takes its place, so in "2001||3" the 3 stays at place 2 and
  // place 1 falls back to the caller's default.
  for (std::string_view piece : Split(text, '|')) values_.push_back(ParseInt(piece));
}

String ConditionText(const char* key) {
  return Lng::GetText(key);
}
String ConditionText(const char* key, const String& first) {
  return Replace(Lng::GetText(key), "$0", first);
}
String ConditionText(const char* key, int first) {
  return Replace(Lng::GetText(key), "$0", first);
}
String ConditionText(const char* key, int first, int second) {
  // The shorter overload fills $0 first; only $1 is left to replace.
  return Replace(ConditionText(key, first), "$1", second);
}
String ConditionText(const char* key, int first, const String& second) {
  return Replace(ConditionText(key, first), "$1", second);
}

String ConditionName(int id, const char* any) {
  return id == kAnyKind ? Lng::GetText(any) : GameUtil::GetColorName(id, "0000ff");
}

}  // namespace game
