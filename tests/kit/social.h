// Tests with other players.
#pragma once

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
  void Befriend(std::initializer_list<int> uIds) {
    server.WithWorld([&](server::World& world) {
      for (int uId : uIds) server::Befriend(world.Player(Me().uId), world.Player(uId));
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
