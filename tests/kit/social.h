// Tests with other players.
#pragma once

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "data/player/role.h"
#include "engine/draw/text.h"
#include "kit/island.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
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
  // In the menu of a player that has just been opened.
  void Choose(const char* key) {
    Wait(0.6f);  // by then it is no second tap at the same spot
    for (engine::Text* text : Find("按钮列表")->GetAllBelow<engine::Text>()) {
      if (text->GetText() == game::Lng::GetText(key)) return Tap(&text->Owner());
    }
    ADD_FAILURE() << "no " << key;
  }
  void Befriend(std::initializer_list<int> uIds) {
    server.WithWorld([&](server::World& world) {
      for (int uId : uIds) server::Befriend(world.Player(Me().uId), world.Player(uId));
    });
  }
  // Somebody else has an account on the same server, and asks for something. The answer is his.
  int NewAccount(int level) {
    int uId = 0;
    server.WithWorld([&](server::World& world) {
      server::BonDocument player = world.NewPlayer(1);
      player.Set("uName", "阿远");
      player.Set("level", level);
      uId = player.GetInt("uId");
    });
    return uId;
  }
  server::BonDocument Let(int uId, const game::Ref<game::Base_Upload>& ask) {
    std::string address = server::AddressOf(ask->GetType());
    size_t space = address.find(' ');
    server::BonDocument reply;
    server.WithWorld([&](server::World& world) {
      server::Call call{world, ask->ToCTX()->p, world.Player(uId), ""};
      world.BeginCall(call.me);
      reply = (*server::FindRoute(address.substr(0, space), address.substr(space + 1)))(call);
      world.Commit();
    });
    return reply;
  }
  void HearNews() {
    bool done = false;
    game::InstructionManager_Message::HeartBeat([&] { done = true; });
    WaitForAnswer([&] { return done; });
  }
  // In a game that stayed open. A busy machine may answer so late that the client ignores the time.
  void HearTheTime() {
    constexpr double kAgree = 3;
    constexpr int kTries = 5;
    for (int i = 0; i < kTries; ++i) {
      bool done = false;
      game::Ask(game::New<game::UL_villagecp_ladder_getMyLadder>(), [&] { done = true; });
      WaitForAnswer([&] { return done; });
      if (std::abs(game::MainData::ServerTime() - server::Now()) < kAgree) return;
    }
  }
  // What neighbours would answer after a while.
  void LetTimePass() {
    server.WithWorld([&](server::World& world) {
      for (const auto& element : server::Social(world.Player(Me().uId))["waiting"].AsBonDocument())
        element.value.AsBonDocument().Set("time", 0);
    });
    HearNews();
  }
};

}  // namespace kit
