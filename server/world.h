// What the local server remembers: accounts, and a record for each player, in one readable file.
#pragma once

#include <filesystem>
#include <vector>

#include "core/bon/bon.h"

namespace server {

using game::BonArray;
using game::BonDocument;
using game::BonElement;
using game::BonValue;
using game::String;

int Now();  // seconds since 1970

// For tests: as long as it lives, so many seconds more have passed.
class TurnClock {
 public:
  explicit TurnClock(int seconds);
  ~TurnClock();
  TurnClock(const TurnClock&) = delete;

 private:
  int seconds_;
};

class World {
 public:
  // `data` is the folder of the server's tables and settings. Without a `file` nothing is kept.
  World(const std::filesystem::path& data, const std::filesystem::path& file);

  const BonDocument& Tables() const { return tables_; }
  BonDocument Row(const char* table, const char* idField, int id) const;  // none when missing
  const BonDocument& Shop() const { return shop_; }      // what is sold for money, written like the tables
  const BonDocument& Config() const { return config_; }  // goes out with the login; has SeedVersion

  const BonDocument& People() const { return neighbours_; }  // the tables of people/
  BonDocument Chats() { return saved_.EnsureBonDocument("chats"); }
  BonDocument Marriages() { return saved_.EnsureBonDocument("marriages"); }

  BonDocument Guilds() { return saved_.EnsureBonDocument("guilds"); }  // by gId, see guild.h

  BonDocument Accounts() { return saved_.EnsureBonDocument("accounts"); }
  // The account that the channel, or an account centre, knows by that name; made when it is new.
  BonDocument Account(const String& platform, const String& id);

  // None when there is none.
  BonDocument Player(int uId);
  std::vector<int> Players() const;  // all that there are, neighbours first
  BonDocument NewPlayer(int serverId);
  // The next free id of a player's buildings, pets and so on.
  static int NextId(BonDocument player, const char* kind);

  int StartOfToday() const;  // on the players' clocks
  void Save();

 private:
  std::filesystem::path file_;
  BonDocument tables_, shop_, neighbours_, config_, newPlayer_, saved_;
};

// The same content in documents of its own.
BonDocument CopyOf(const BonDocument& document);

}  // namespace server
