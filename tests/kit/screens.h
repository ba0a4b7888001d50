// What the screens say, to compare it with what they say at another time.
#pragma once

#include <algorithm>
#include <map>
#include <sstream>
#include <string>
#include <vector>

#include "core/root/static_root.h"
#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "engine/widgets/selectable.h"
#include "guide/task_util.h"
#include "ui/screens.h"

namespace kit {

// All that open by their names alone.
inline std::vector<std::string_view> Screens() {
  constexpr std::string_view kOfSomething[] = {"Action_Build",   "Buzhen_IdleMonsterMessage",
                                               "CropListView",   "DragonVein",
                                               "DunDropStuffUI", "FindGemInfoBox",
                                               "GachaPet",       "HabitatOptionViewOld",
                                               "MenuView",       "IllustratedHandbookPetView"};
  std::vector<std::string_view> names = game::ScreenNames();
  std::erase_if(names, [&](auto name) { return std::ranges::count(kOfSomething, name) > 0; });
  return names;
}

// Leaves whatever lies above the island; true when nothing does any more.
inline bool CloseAll() {
  for (const char* question : {"MessageBox", "Dialogue"}) {
    while (engine::Node* node = game::StaticRoot::Instance()->root()->FindDeep(question)) node->DestroyNow();
  }
  game::TaskUtil::RemoveDistrustUI();
  return game::TaskUtil::IsVillageShown();
}

// Its texts and buttons, a line for each, in their order.
inline std::string Read(const engine::Node& panel) {
  std::string lines;
  for (auto* part : panel.GetAllBelow<engine::Component>()) {
    auto* text = engine::As<engine::Text>(part);
    auto* button = engine::As<engine::Selectable>(part);
    if (!button && (!text || text->GetText().IsEmpty())) continue;
    lines += part->Owner().Name().str();
    if (text) lines += ": " + text->GetText().str();
    if (button && !button->IsInteractable()) lines += " is off";
    lines += "\n";
  }
  return lines;
}

struct MayDiffer {
  std::string_view screen, line;  // what it begins with
};

// The lines that only one of them has, "- " the first, "+ " the second; or "order".
template <class Excuses>
std::string Difference(std::string_view screen, const std::string& first, const std::string& second,
                       const Excuses& excuses) {
  std::map<std::string, int> lines;
  for (int sign : {1, -1}) {
    std::istringstream text(sign > 0 ? first : second);
    for (std::string line; std::getline(text, line);) lines[line] += sign;
  }
  std::erase_if(lines, [](auto& line) { return line.second == 0; });
  if (lines.empty() && first != second) lines["order"] = 1;
  std::string difference;
  for (const auto& [line, times] : lines) {
    bool isExcused = std::ranges::any_of(
        excuses, [&](const MayDiffer& each) { return each.screen == screen && line.starts_with(each.line); });
    if (!isExcused) difference += (times > 0 ? "\n- " : "\n+ ") + line;
  }
  return difference;
}

}  // namespace kit
