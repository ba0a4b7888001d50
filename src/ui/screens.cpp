#include "ui/screens.h"

#include <unordered_map>

#include "core/lng.h"
#include "ui/boxes/info_box.h"

namespace game {

static std::unordered_map<std::string_view, void (*)(const Argument&)>& Screens() {
  static auto* screens = new std::unordered_map<std::string_view, void (*)(const Argument&)>;
  return *screens;
}

ScreenRegistration::ScreenRegistration(const char* name, void (*open)(const Argument&)) {
  Screens()[name] = open;
}

bool HasScreen(std::string_view name) {
  return Screens().count(name) != 0;
}

void OpenScreen(std::string_view name, const Argument& argument) {
  auto found = Screens().find(name);
  if (found == Screens().end())
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
  else
    found->second(argument);
}

}  // namespace game
