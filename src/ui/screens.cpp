/*
 * Keeps two tables from names to functions, one that opens screens and one that tells whether a
 * feature has news. SCREEN and NEWS fill them during static initialisation, so callers need no
 * include of the feature itself. OpenScreenThen wraps a callback in a ScreenReport as the
 * argument, and ReportTo takes it out again on the screen's side.
 */
#include "ui/screens.h"

#include <algorithm>
#include <unordered_map>

#include "core/lng.h"
#include "ui/boxes/info_box.h"

namespace game {

REGISTER(ScreenReport, "ScreenReport")

static std::unordered_map<std::string_view, void (*)(const Argument&)>& Screens() {
  // Built on first use, since registrations in other files may run before this file's own statics,
  // and not deleted, so it also outlasts them.
  static auto* screens = new std::unordered_map<std::string_view, void (*)(const Argument&)>;
  return *screens;
}

ScreenRegistration::ScreenRegistration(const char* name, void (*open)(const Argument&)) {
  // The key is a view of name, so name must live on, as the macro's literal does; a second
  // registration replaces the first.
  Screens()[name] = open;
}

void OpenScreenThen(std::string_view name, std::function<void()> call) {
  auto report = New<ScreenReport>();
  report->call = std::move(call);
  OpenScreen(name, Argument(report.Get()));
}

std::function<void()> ReportTo(const Argument& argument) {
  Ref<ScreenReport> report = As<ScreenReport>(argument.AsObject());
  return report && report->call ? report->call : [] {};
}

bool HasScreen(std::string_view name) {
  return Screens().count(name) != 0;
}

std::vector<std::string_view> ScreenNames() {
  std::vector<std::string_view> names;
  for (const auto& [name, open] : Screens()) names.push_back(name);
  std::sort(names.begin(), names.end());
  return names;
}

void OpenScreen(std::string_view name, const Argument& argument) {
  auto found = Screens().find(name);
  if (found == Screens().end())
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
  else
    found->second(argument);
}

static std::unordered_map<std::string_view, bool (*)()>& News() {
  static auto* news = new std::unordered_map<std::string_view, bool (*)()>;
  return *news;
}

NewsRegistration::NewsRegistration(const char* name, bool (*hasNews)()) {
  News()[name] = hasNews;
}

bool HasNews(std::string_view name) {
  auto found = News().find(name);
  return found != News().end() && found->second();
}

}  // namespace game
