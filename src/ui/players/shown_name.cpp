/*
 * Puts a translated placeholder in place of an empty name.
 */
#include "ui/players/shown_name.h"

#include "core/lng.h"

namespace game {

String ShownName(const String& uName) {
  return uName.IsEmpty() ? Lng::GetText("Login.未取名") : uName;
}

}  // namespace game
