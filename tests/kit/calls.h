// Tests of what the game server says, and of whether the player sees what it has.
#pragma once

#include "core/reflect/bon_util.h"
#include "data/player/role.h"
#include "kit/guild.h"

namespace kit {

// Client and server agree; an amount that both of them booked would show.
inline void ExpectSameBooks(server::LocalServer& server) {
  using server::BonDocument;
  const std::vector<game::String> amounts{"money",      "FBMoney",    "goodsNum", "YueLi",
                                          "soul",       "reputation", "uniFrag",  "Orange",
                                          "monBallNum", "level",      "levelExp"};
  game::JsonFields compared{amounts};  // friends know their friends, without an end
  compared.fields.insert(compared.fields.end(), {"myGiftStuff", "myGemFind", "mypets"});
  BonDocument seen = game::BonUtil::ToBon(*game::MainData::role, nullptr, false, &compared);
  server.WithWorld([&](server::World& world) {
    BonDocument player = world.Player(game::MainData::role->uId);
    for (const game::String& field : amounts) {
      EXPECT_EQ(seen[field].AsLong(), player[field].AsLong()) << field.str();
    }
    for (const auto& thing : player["myGiftStuff"].AsBonDocument()) {
      EXPECT_EQ(seen["myGiftStuff"][thing.name].AsInt(), thing.value.AsInt()) << thing.name.str();
    }
    EXPECT_EQ(seen["myGemFind"]["exp"].AsInt(), player["myGemFind"]["exp"].AsInt()) << "crystals";
    for (const auto& pet : player["mypets"].AsBonDocument()) {
      for (const char* field : {"pId", "pLevel", "pLevelExp", "starLevel", "petNum"})
        EXPECT_EQ(seen["mypets"][pet.name][field].AsInt(), pet.value[field].AsInt()) << field;
    }
  });
}

class ServerCallTest : public GuildTest {
 protected:
  // What the server says: code and whole reply.
  server::BonDocument Answer(const game::Ref<game::Base_Upload>& request,
                             game::HttpClient* to = game::GSHttp::Instance()) {
    bool done = false;
    server::BonDocument reply;
    auto answered = [&](game::GameCmdContext& ctx) {
      reply = ctx.response;
      done = true;
    };
    to->Send(request, answered)->DontShowError();
    WaitForAnswer([&] { return done; });
    return reply;
  }
  int AtServer(const char* field) {
    int value = 0;
    ChangePlayer([&](server::BonDocument player) { value = player.GetInt(field); });
    return value;
  }
};

}  // namespace kit
