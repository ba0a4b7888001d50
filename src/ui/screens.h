// Screens by name, for whoever wants to open one that lies in a higher room.
//
//   SCREEN(ShopUI, [](const Argument& page) { ShopUI::Show(page.AsInt()); })      // where the screen lives
//   OpenScreen("ShopUI", 7);                                                      // anywhere
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/object/argument.h"
#include "engine/object/type.h"

namespace game {

// A screen that does not exist yet tells the player so.
void OpenScreen(std::string_view name, const Argument& argument = {});
// For a screen that has something to report: its argument is a ScreenReport, which it keeps as a Ref.
void OpenScreenThen(std::string_view name, std::function<void()> call);
std::function<void()> ReportTo(
    const Argument& argument);  // what such a screen calls; does nothing for others
bool HasScreen(std::string_view name);
std::vector<std::string_view> ScreenNames();  // of all, in order

class ScreenReport : public Object {
  TYPE(ScreenReport, Object)
  std::function<void()> call;
};

struct ScreenRegistration {
  ScreenRegistration(const char* name, void (*open)(const Argument& argument));
};
#define SCREEN(name, ...) static const ::game::ScreenRegistration screen_##name(#name, __VA_ARGS__);

// Whether a feature of a higher room has something for the player right now.
//
//   NEWS(Meditation, [] { return ...; })      // where the feature lives
//   if (HasNews("Meditation")) ...            // anywhere; no while the feature does not exist
bool HasNews(std::string_view name);

struct NewsRegistration {
  NewsRegistration(const char* name, bool (*hasNews)());
};
#define NEWS(name, ...) static const ::game::NewsRegistration news_##name(#name, __VA_ARGS__);

}  // namespace game
