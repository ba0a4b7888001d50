// What the screens say, to compare it with what they say at another time.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <ctime>
#include <functional>
#include <map>
#include <regex>
#include <sstream>
#include <string>
#include <vector>

#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/time_util.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "engine/widgets/selectable.h"
#include "guide/task_util.h"
#include "ui/lists/data_view.h"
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

// Its texts, pictures and buttons, a line for each, in their order.
inline std::string Read(const engine::Node& panel) {
  std::string lines;
  for (auto* part : panel.GetAllBelow<engine::Component>()) {
    auto* text = engine::As<engine::Text>(part);
    auto* image = engine::As<engine::Image>(part);
    auto* button = engine::As<engine::Selectable>(part);
    if (!button && (!text || text->GetText().IsEmpty()) && (!image || !image->picture)) continue;
    lines += part->Owner().Name().str();
    if (text) lines += ": " + text->GetText().str();
    if (image && image->picture) lines += " shows " + image->picture->path.str();
    if (button && !button->IsInteractable()) lines += " is off";
    lines += "\n";
  }
  return lines;
}

// Of what moves about in a picture, those further down cover those behind them.
template <class T>
void ExpectNearerInFront(const engine::Node& picture) {
  auto all = picture.GetAllBelow<T>();
  for (T* one : all) {
    for (T* other : all) {
      const engine::Node &nearer = one->Owner(), &behind = other->Owner();
      bool isNearer = nearer.Parent() == behind.Parent() && nearer.Position().y < behind.Position().y;
      EXPECT_TRUE(!isNearer || nearer.Z() < behind.Z())
          << behind.Name().str() << " covers " << nearer.Name().str() << " before it";
    }
  }
}

// Green, blue, violet, orange, yellow: so is each species' name, wherever it has a colour.
inline void ExpectColoursTellRarity(const engine::Node& panel) {
  static const std::regex coloured("<color=#(\\w{6})\\w*>([^<]+)</color>");
  std::map<std::string, int> rarities;
  for (const auto& species : game::MainData::sd_allseeds()->pet())
    if (species->rare > 0)
      rarities[game::MainData::GetIdentifyName(species->pId).str()] = std::min(int(species->rare), 5);
  for (auto* text : panel.GetAllBelow<engine::Text>()) {
    std::string says = text->GetText().str();
    std::smatch found;
    if (!std::regex_search(says, found, coloured) || !rarities.contains(found[2])) continue;
    int rgb = std::stoi(found[1], nullptr, 16), red = rgb >> 16, green = rgb >> 8 & 255, blue = rgb & 255;
    int tells = red < green && blue < green ? 1 : red < blue ? 2 : green < blue ? 3 : green < red / 2 ? 4 : 5;
    EXPECT_EQ(tells, rarities[found[2]]) << says;
  }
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

// UTC is five hours ahead there, so that a screen that shows it in place of the player's own time is caught.
inline void LiveInTheWest() {
  setenv("TZ", "WEST+5", 1);
  tzset();
}
inline void ExpectNothingFromTheFuture(const engine::Node& panel) {
  constexpr double kLeast = 600;
  static const std::regex date("\\d{4}-\\d\\d-\\d\\d \\d\\d:\\d\\d");
  for (auto* text : panel.GetAllBelow<engine::Text>()) {
    std::string says = text->GetText().str();
    std::smatch found;
    if (!std::regex_search(says, found, date)) continue;
    std::tm told{};
    strptime(found.str().c_str(), "%Y-%m-%d %H:%M", &told);
    if (double(mktime(&told)) > game::TimeUtil::UnixTimestampNow() + kLeast)
      ADD_FAILURE() << text->Owner().Name().str() << " says what is not yet, or elsewhere: " << says;
  }
}

// A row that gets another one's data shows the same as that one, and nothing of what it showed before. Tried
// with two rows of each list in the panel; `wait` runs some frames.
inline void ExpectRowsFollowTheirData(const engine::Node& panel, const std::function<void()>& wait) {
  for (auto* list : panel.GetAllBelow<game::DataView>()) {
    std::vector<game::ListViewItem*> rows;
    for (auto* row : list->Owner().GetAllBelow<game::ListViewItem>()) {
      bool isShown = row->Data() && row->content && row->content->IsActive();
      if (isShown && row->Owner().GetAbove<game::DataView>() == list) rows.push_back(row);
    }
    auto other = std::ranges::find_if(
        rows, [&](auto* row) { return Read(row->Owner()) != Read(rows.front()->Owner()); });
    if (other == rows.end()) continue;
    engine::Ref<engine::Object> own = (*other)->Data();
    list->SetEnabled(false);  // it would give the row its own data back
    (*other)->SetData(rows.front()->Data());
    wait();
    std::string difference =
        Difference("", Read(rows.front()->Owner()), Read((*other)->Owner()), std::vector<MayDiffer>());
    if (!difference.empty())
      ADD_FAILURE() << "a row of " << list->Owner().Name().str() << " keeps what it showed:" << difference;
    (*other)->SetData(own.Get());
    list->SetEnabled(true);
  }
}

}  // namespace kit
