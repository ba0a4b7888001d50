// Tests of what the game server says, and of whether the player sees what it has.
#pragma once

#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "kit/guild.h"

namespace kit {

// What client and server don't agree about; an amount that both of them booked shows here.
inline std::vector<std::string> DifferentBooks(server::LocalServer& server) {
  using server::BonDocument;
  // The list serves twice: it tells ToBon which fields of the client's role to write out, and it
  // names the plain numbers compared one by one below. A name added here is covered on both sides.
  const std::vector<game::String> amounts{"money",      "FBMoney",    "goodsNum", "YueLi",
                                          "soul",       "reputation", "uniFrag",  "Orange",
                                          "monBallNum", "level",      "levelExp"};
  game::JsonFields compared{amounts};  // friends know their friends, without end
  // These four hold entries of their own, so they are only written out here and get their own
  // comparisons below instead of a place in amounts.
  compared.fields.insert(compared.fields.end(), {"myGiftStuff", "myGemFind", "mypets", "mybuildings"});
  BonDocument seen = game::BonUtil::ToBon(*game::MainData::role, nullptr, false, &compared);
  std::vector<std::string> differences;
  auto compare = [&](const auto& what, const server::BonValue& here, const server::BonValue& there) {
    if (here.AsLong() != there.AsLong())
      differences.push_back(
          engine::Concat(what, ": the player sees ", here.AsLong(), ", the server has ", there.AsLong()));
  };
  server.WithWorld([&](server::World& world) {
    BonDocument player = world.Player(game::MainData::role->uId);
    for (const game::String& field : amounts) compare(field, seen[field], player[field]);
    for (const auto& thing : player["myGiftStuff"].AsBonDocument())
      compare(thing.name, seen["myGiftStuff"][thing.name], thing.value);
    compare("crystals", seen["myGemFind"]["exp"], player["myGemFind"]["exp"]);
    // The two loops after this one start from the server's entries and would never come across
    // something that only the client holds, so this pass goes the other way round.
    for (const char* list : {"mypets", "mybuildings"}) {
      for (const auto& shown : seen[list].AsBonDocument()) {
        if (!player[list].AsBonDocument().Contains(shown.name))
          differences.push_back(engine::Concat(list, " ", shown.name, ": only the player sees it"));
      }
    }
    for (const auto& pet : player["mypets"].AsBonDocument()) {
      for (const char* field : {"pId", "pLevel", "pLevelExp", "starLevel", "petNum"})
        compare(engine::Concat("pet ", pet.name, " ", field), seen["mypets"][pet.name][field],
                pet.value[field]);
    }
    for (const auto& building : player["mybuildings"].AsBonDocument()) {
      BonDocument shown = seen["mybuildings"][building.name].AsBonDocument();
      for (const char* field : {"bId", "bLevel", "isConfirm", "inputcId"})
        compare(engine::Concat("building ", building.name, " ", field), shown[field], building.value[field]);
      // Compared as text, since compare looks only at whole numbers.
      if (shown["coordinate"].AsString() != building.value["coordinate"].AsString())
        differences.push_back(engine::Concat("building ", building.name, " stands elsewhere"));
    }
  });
  return differences;
}
// ADD_FAILURE doesn't end the test, so one run lists every difference.
inline void ExpectSameBooks(server::LocalServer& server) {
  for (const std::string& difference : DifferentBooks(server)) ADD_FAILURE() << difference;
}

class ServerCallTest : public GuildTest {
 protected:
  // What the server says: code and whole reply.
  server::BonDocument Answer(const game::Ref<game::Base_Upload>& request,
                             game::HttpClient* to = game::GSHttp::Instance()) {
    // The callback writes to these locals by reference, so Answer has to wait until it has run
    // before it returns.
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
  // Put(player, "myLadder/times", 0)
  static void Put(server::BonDocument record, std::string_view path, const server::BonValue& value) {
    auto names = game::Split(path, '/');
    // Walks down to the record that holds the last name: "myLadder/times" gives two names, so the
    // loop runs once, enters "myLadder", and Set then writes "times" there. A path without a slash
    // skips the loop and sets the field on the record itself. This relies on copies of a
    // BonDocument sharing their contents.
    for (size_t i = 0; i + 1 < names.size(); ++i) record = record.EnsureBonDocument(names[i]);
    record.Set(names.back(), value);
  }
  // Only reads, though it goes through ChangePlayer; the result is the server's number, whatever
  // the client shows.
  int AtServer(const char* field) {
    int value = 0;
    ChangePlayer([&](server::BonDocument player) { value = player.GetInt(field); });
    return value;
  }
};

}  // namespace kit
