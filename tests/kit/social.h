// Tests with other players.
#pragma once

#include <algorithm>

#include "chat/messages/message_manager.h"
#include "data/player/role.h"
#include "kit/island.h"
#include "server/social/social.h"
#include "social/card/user_card.h"
#include "social/card/user_card_ui.h"

namespace kit {

class SocialTest : public IslandTest {
 protected:
  static constexpr int kNeighbour = 520;
  game::DataManager_UserCard& Card() { return *game::DataManager_UserCard::instance(); }
  void OpenCard(int uId) {
    if (!game::MainData::role) SignIn();
    game::UserCardUI::Show(1, uId);
    WaitForAnswer([&] { return Card().uId() == uId && TryFind("Bar_Partingline"); });
    Wait(0.4f);
  }
  engine::Node* In(std::string_view panel, std::string_view name) {  // anywhere below it
    engine::Node* node = TryFind(panel);
    return node ? node->FindDeep(name) : nullptr;
  }
  bool Shows(std::string_view panel, std::string_view name) {
    engine::Node* node = In(panel, name);
    return node && node->IsActive();
  }
  void Press(std::string_view panel, std::string_view name) {  // once it has slid in
    Wait(0.4f);
    engine::Node* node = In(panel, name);
    ASSERT_TRUE(node) << panel << " has no " << name;
    Tap(node);
    Wait(0.4f);
  }
  void WaitForRoute(const std::string& route) {
    WaitForAnswer([&] {
      auto asked = server.Asked();
      return std::find(asked.begin(), asked.end(), route) != asked.end();
    });
  }
  // What neighbours would answer after a while.
  void LetTimePass() {
    server.WithWorld([&](server::World& world) {
      for (const auto& element : server::Social(world.Player(Me().uId))["waiting"].AsBonDocument())
        element.value.AsBonDocument().Set("time", 0);
    });
    bool done = false;
    game::InstructionManager_Message::HeartBeat([&] { done = true; });
    WaitForAnswer([&] { return done; });
  }
};

}  // namespace kit
