// A window that was covered by another one knows what has changed meanwhile, and stands as it was left.
#include <cmath>
#include <regex>

#include "engine/widgets/scroll_view.h"
#include "engine/widgets/toggle.h"
#include "kit/guild.h"
#include "kit/screens.h"
#include "social/friends/user_list.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_window.h"

using namespace game;

namespace {

// What no window that can be opened above changes.
constexpr kit::MayDiffer kUnchanged[] = {
    {"Breed", "lv: "},            // of parents, who are busy
    {"Buzhen", "lv: "},           // of idle pets: those in the formation can be fed
    {"DoorWorld", "cloundSeed"},  // another cloud
    {"Escort", "船"},             // of neighbours, which sail at any minute
    {"Escort", "text_Name: "},
    {"CheckIn", "text_数量: "},  // no way to buy diamonds, nor in the next one
    {"FlopUI", "leftTimesText: "},
    {"VipPrivilegeDescUI", ""},   // shows the page on which it was opened
    {"Guild", "tx最后上线时间"},  // a minute may pass meanwhile
    {"GuildMain", "tx最后上线时间"},
    {"GuildActPetUI", "lv: "},  // no pet's page opens here, nor in the next two
    {"MagicSpace", "lv: "},
    {"PetUpStarUI", "数量: "},
    {"PetUpStarUI", "法术攻击: "},
    {"PetUpStarUI", "生命: "},
    {"PetUpStarUI", "绝技攻击: "},
    {"Evolution", "lv: "},  // of dragons, as their other windows
    {"Evolution", "text_等级要求"},
    {"Evolution", "法术攻击: "},
    {"Evolution", "生命: "},
    {"Evolution", "绝技攻击: "},
    {"Tech", "魔晶: "},  // no way to the shop
    {"UserCardUI", "text: 战力 "},
};

const std::regex kClock("\\d+(:\\d\\d)+");

class ScreensTest : public kit::GuildTest {
 protected:
  // The panel that has come; none when it is no screen of its own.
  Node* Open(std::string_view name) {
    OpenScreen(name);
    WaitForServer();
    Wait(1.3f);  // some ask for more by then
    Node* last = nullptr;
    for (Node* panel : Panels()->Children()) {
      if (panel->IsActive() && panel->Name() != "VillageUILoader" && panel->Name() != "InfoBox") last = panel;
    }
    return last;
  }
  void Leave() {
    WaitForAnswer(kit::CloseAll);
    Wait(0.4f);
  }
  static std::string ReadWithoutClocks(const Node& window) {
    return std::regex_replace(kit::Read(window), kClock, "0:00");
  }
  // Clocks that count down or up; a date stands still, and so does the time of a wedding.
  void ExpectClocksRun(const Node& window) {
    static const std::regex running("[^-~]*\\d\\d:\\d\\d:\\d\\d[^-~]*");
    std::vector<std::pair<Ptr<Text>, std::string>> before;
    for (auto* text : window.GetAllBelow<Text>()) before.emplace_back(text, text->GetText().str());
    MainData::fixTime += 2;
    Wait(0.4f);
    for (auto& [text, said] : before) {
      bool stands = text && text->IsActive() && text->GetText().str() == said &&
                    said.find("00:00:00") == said.npos && std::regex_match(said, running);
      if (stands) ADD_FAILURE() << text->Owner().Name().str() << " stands still at " << said;
    }
  }
  void CoverAndComeBack(const std::function<void()>& meanwhile) {
    FullWindowManager::Instence()->Create("UI/Tech/Tech", false, {}, false);
    Wait(0.8f);
    meanwhile();
    FullWindowManager::Instence()->Back();
    Wait(0.8f);
  }
  // The last tab of each group.
  void ChooseTabs(Node& window) {
    std::vector<Ptr<Toggle>> tabs;
    for (auto* group : window.GetAllBelow<ToggleGroup>()) {
      auto inGroup = group->Owner().GetAllBelow<Toggle>();
      std::erase_if(inGroup,
                    [&](Toggle* tab) { return tab->group.Get() != group || !IsSeen(&tab->Owner()); });
      if (!inGroup.empty() && !inGroup.back()->IsOn()) tabs.emplace_back(inGroup.back());
    }
    for (const Ptr<Toggle>& tab : tabs) {
      if (tab && tab->IsActive()) TapAt(OnScreen(&tab->Owner()).Centre());
      WaitForServer();
    }
  }
  static void ScrollLists(Node& window) {
    for (auto* view : window.GetAllBelow<ScrollView>()) {
      if (auto* pages = view->Get<GridPageView>())
        pages->SetPage(1, false);
      else
        view->SetScrolledPart({0.5f, 0.5f});
    }
  }
  static std::string WhereListsStand(const Node& window) {
    std::string places;
    for (auto* view : window.GetAllBelow<ScrollView>()) {
      Vec2 at = view->content ? view->content->Position() : Vec2();
      places += Concat(view->Owner().Name(), " stands at ", std::lround(at.x), ",", std::lround(at.y), "\n");
    }
    return places;
  }
  // Purse, things and monsters, and the rights of another VIP level.
  void GainMuch() {
    ChangePlayer([](BonDocument player) {
      for (const char* what : {"money", "FBMoney", "goodsNum", "YueLi", "soul", "reputation", "uniFrag"})
        player.Set(what, player.GetInt(what) + 1111);
      player.Set("vipLevel", player.GetInt("vipLevel") > 5 ? 1 : 9);
      BonDocument things = player["myGiftStuff"].AsBonDocument();
      for (const auto& thing : server::CopyOf(things)) things.Set(thing.name, thing.value.AsInt() + 11);
      for (const auto& pet : player["mypets"].AsBonDocument())
        pet.value.AsBonDocument().Set("pLevel", pet.value["pLevel"].AsInt() + 3);
    });
    Reload();
  }
};

}  // namespace

TEST_F(ScreensTest, WhatChangedMeanwhileIsSeenOnTheWayBack) {
  kit::LiveInTheWest();
  FillLists();
  EnterIsland();
  Wait(1);
  for (std::string_view name : kit::Screens()) {
    SCOPED_TRACE(name);
    if (Ptr<Node> window = Open(name)) {
      ExpectClocksRun(*window);
      kit::ExpectColoursTellRarity(*window);
      kit::ExpectNothingFromTheFuture(*window);
      CoverAndComeBack([this] { GainMuch(); });
      std::string seen = window ? ReadWithoutClocks(*window) : "";
      Leave();
      window = Open(name);
      std::string difference =
          kit::Difference(name, seen, window ? ReadWithoutClocks(*window) : "", kUnchanged);
      EXPECT_TRUE(difference.empty()) << difference;
      if (window) kit::ExpectRowsFollowTheirData(*window, [&] { Frames(3); });
    }
    Leave();
  }
}

TEST_F(ScreensTest, WhoComesBackFindsTabsAndListsAsHeLeftThem) {
  FillLists();
  EnterIsland();
  Wait(1);
  for (std::string_view name : kit::Screens()) {
    SCOPED_TRACE(name);
    Ptr<Node> window = Open(name);
    for (bool isLastTab : {false, true}) {
      if (!window || (isLastTab && !window->GetBelow<ToggleGroup>())) break;
      if (isLastTab) ChooseTabs(*window);
      ScrollLists(*window);
      Wait(1);
      auto look = [&] { return window ? ReadWithoutClocks(*window) + WhereListsStand(*window) : ""; };
      std::string before = look();
      CoverAndComeBack([&] {
        if (auto* friends = window->Get<UserListBox>())
          friends->Refresh();  // as when one of them has changed
      });
      std::string difference = kit::Difference(name, before, look(), kUnchanged);
      EXPECT_TRUE(difference.empty()) << difference;
    }
    Leave();
  }
}
