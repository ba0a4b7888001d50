// What the local server remembers: accounts, and a record for each player, in one readable file.
#pragma once

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <utility>
#include <vector>

#include "core/bon/bon.h"
#include "core/calendar.h"
#include "server/world_lock.h"

namespace server {

using game::BonArray;
using game::BonDocument;
using game::BonElement;
using game::BonValue;
using game::String;

using game::kDay, game::kHour, game::kMinute, game::kWeek;

int Now();  // seconds since 1970
// Whether a wait is over. The client leaves out parts of a second, and may ask that much earlier.
inline bool IsOver(int end) {
  return end <= Now() + 1;
}
// The device's clock shows a time long past, as after a battery ran out. Until it is right, time goes on from
// where it last stood: nothing ends by it, and nothing begins that would have to wait.
bool IsClockLost();

// Whether these can be one day's midnights in two zones: no journey moves them further apart.
inline bool IsSameMidnight(int a, int b) {
  return std::abs(a - b) < 2 * kDay;
}

// When a day or week began: `since` as it was noted, maybe in another zone, or this zone's own `midnight`.
inline int EarlierMidnight(int since, int midnight) {
  return IsSameMidnight(since, midnight) ? std::min(since, midnight) : midnight;
}

// What the server keeps about a player for itself is here, and is never sent.
constexpr const char* kPrivate = "server";
inline BonDocument Private(BonDocument player) {
  return player.EnsureBonDocument(kPrivate);
}
constexpr const char* kPresentDay = "day";       // there: the number of the day that has begun, see day.h
constexpr const char* kWeekSince = "weekSince";  // there: the second at which the week began
constexpr const char* kUndated = "undated";      // there: the player came while the clock was lost
// Neighbours are the players that nobody plays.
inline bool IsNeighbour(const BonDocument& player) {
  return !player[kPrivate]["greeting"].IsNone();
}

// The number of the last message on any player's board, among the chats.
constexpr const char* kBoardMessages = "boardMessages";

// For tests: while this lives, the clock is that many seconds ahead.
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
  // `data` is the folder of the server's tables and settings. Without a `file` nothing is kept. Throws
  // WorldIsOpen when another server has it.
  World(const std::filesystem::path& data, const std::filesystem::path& file);

  const BonDocument& Tables() const { return tables_; }
  // ("Artifacts.Level", "aLevel", 3): one row of a table, or of a list inside it; none when missing.
  BonDocument Row(const char* table, const char* idField, int id) const;
  BonArray Rows(std::string_view table) const;
  const BonDocument& Shop() const { return shop_; }      // what is sold for money, written like the tables
  const BonDocument& Config() const { return config_; }  // goes out with the login; has SeedVersion

  const BonDocument& People() const { return neighbours_; }  // the tables of people/
  BonDocument WhoIs(int uId) const;  // the row there about a neighbour; none for a player
  BonDocument Chats() { return Open("chats"); }
  BonDocument Marriages() { return Open("marriages"); }
  BonDocument Guilds() { return Open("guilds"); }  // by gId, see guild/guild.h
  BonDocument Accounts() { return Open("accounts"); }
  // The account that the channel, or an account centre, knows by that name; made when it is new.
  BonDocument Account(const String& platform, const String& id);

  // None for an unknown id.
  BonDocument Player(int uId);
  std::vector<int> Players() const;  // all that there are, neighbours first
  BonDocument NewPlayer(int serverId);
  int MoveIn();  // the next one of people/newcomers.txt, by his number; 0 once all of them are here
  // The next free id of a player's buildings, pets and so on.
  static int NextId(BonDocument player, const char* kind);

  // Each request is a transaction: of every record that it opens a copy is kept until its end. Meanwhile days
  // are those of this player (none at the user centre).
  void BeginCall(const BonDocument& player);
  void RollBack();
  void Commit() { before_.clear(), isCalled_ = false; }
  BonDocument Before(const BonDocument& record) const;  // as it was when the call opened it

  // The clock of the player who asks. A day begins when the player's client says so (see day.h), and only
  // then. A player who flew west into yesterday keeps his day: its midnight lies ahead for some hours.
  const game::Calendar& Clock() const { return clock_; }
  int StartOfToday() const { return today_; }
  int TodaySince() const;                             // what has happened since then has happened today
  int Week() const { return clock_.WeekOf(today_); }  // a number, for what starts afresh every week
  int WeekSince() const { return weekSince_; }  // its Monday; where the player was then, if that is earlier
  void ReadClock(const BonDocument& player);    // again, after it was changed

  bool Save();                                     // false when the disk takes no more
  bool SaveTo(const std::filesystem::path& file);  // for tests, beside the one that it has
  String TakeNews() {
    return std::exchange(news_, nullptr);
  }  // of a damaged file, for a player to read; once

 private:
  void Read();
  void RemoveDrafts();
  void Modernise();
  void FollowClock();
  void NumberBoards();
  BonDocument Open(const char* part);
  void Keep(const BonDocument& record);

  std::filesystem::path file_;
  WorldLock lock_;
  BonDocument tables_, shop_, neighbours_, config_, newPlayer_, saved_;
  struct Kept {
    BonDocument record, before;
  };
  std::vector<Kept> before_;
  bool isCalled_ = false;
  String news_ = nullptr;
  game::Calendar clock_;
  int today_ = 0, weekSince_ = 0;
};

inline String Greeting(const BonDocument& neighbour) {  // what this one likes to say
  return neighbour[kPrivate]["greeting"].AsString();
}

// The same content in documents of its own.
BonDocument CopyOf(const BonDocument& document);

}  // namespace server
