/*
 * Holds the whole game world in memory, reads it from one file at the start, brings old records up
 * to date and writes it back as a whole. BeginCall opens a call by setting the clock and the day;
 * from then on Player and Open copy a record before they hand it out, and RollBack restores those
 * copies. Time comes from Now(), which goes on from the last call when the device has lost its
 * clock. Neighbours are made from the tables when Player asks for them, and SaveTo leaves out the
 * parts that can be made again.
 */
#include "server/world.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <functional>
#include <sstream>

#include "core/text/split.h"
#include "core/time_util.h"
#include "engine/log.h"
#include "platform/device.h"
#include "platform/files.h"
#include "server/events.h"
#include "server/heads.h"
#include "server/neighbours/neighbours.h"
#include "server/neighbours/newcomers.h"
#include "server/pets/pets.h"
#include "server/purchases/red_packets.h"
#include "server/secrets.h"
#include "server/tables.h"
#include "server/test_disk.h"

namespace server {
namespace {

BonDocument ReadJson(const std::filesystem::path& file) {
  std::ifstream in(file);
  std::stringstream text;
  text << in.rdbuf();
  if (!in) throw std::runtime_error("can't open " + file.string());
  return BonDocument::FromJsonString(text.str());
}

}  // namespace

constexpr int kWritten = 20811 * kDay;  // 2026-12-24, when this was written: a correct clock is past that
// "turned" is the sum of the TurnClock objects alive; "lost" is the correction that FollowClock
// works out, and it counts only while the clock is lost.
static std::atomic<int> turned = 0, lost = 0;

static int DeviceClock() {
  return int(game::TimeUtil::UnixTimestampNow()) + turned;
}

bool IsClockLost() {
  return DeviceClock() < kWritten;
}

int Now() {
  return DeviceClock() + (IsClockLost() ? lost.load() : 0);
}

// Shifts the time for as long as the object lives. The destructor takes back the same seconds, so
// nested shifts add up and end independently.
TurnClock::TurnClock(int seconds) : seconds_(seconds) {
  turned += seconds;
}

TurnClock::~TurnClock() {
  turned -= seconds_;
}

static BonValue CopyOfValue(const BonValue& value) {
  if (value.IsBonDocument()) return CopyOf(value.AsBonDocument());
  if (!value.IsBonArray()) return value;
  BonArray copy;
  for (const BonValue& item : value.AsBonArray()) copy.Add(CopyOfValue(item));
  return copy;
}

// Copies nested documents and arrays too, so that later changes to the original can't reach the
// copy. None stays none and is not turned into an empty document.
BonDocument CopyOf(const BonDocument& document) {
  if (document.IsNone()) return nullptr;
  BonDocument copy;
  for (const BonElement& element : document) copy.Add({element.name, CopyOfValue(element.value)});
  return copy;
}

World::World(const std::filesystem::path& data, const std::filesystem::path& file)
    : file_(file),
      lock_(file),
      tables_(ReadTables(data / "tables")),
      shop_(ReadTables(data / "shop")),
      neighbours_(ReadTables(data / "people")),
      config_(ReadJson(data / "config.json")),
      newPlayer_(ReadJson(data / "new_player.json")) {
  // Without the lock another server may be using this file, and a draft beside it could be the one
  // it is writing.
  if (lock_.IsHeld()) RemoveDrafts();
  // An empty path means a world that lives in memory only: nothing is read, and Save reports
  // success without writing.
  if (!file_.empty()) Read();
  // A client fetches the tables again when this differs from its own.
  config_.Set("SeedVersion", int(std::hash<std::string>()(tables_.ToJsonString()) & 0x3FFFFFFF));
  Modernise();
  // Without a player this sets the clock and the calendar. It follows Modernise, which may raise
  // the last call that FollowClock compares with.
  BeginCall(nullptr);
  Commit();
}

// Turns world.json into world.last.json in the same folder.
static std::filesystem::path Older(std::filesystem::path file) {
  return file.replace_extension("last.json");
}

// What a server that was killed while saving has left behind.
void World::RemoveDrafts() {
  const std::string draft = file_.filename().string() + ".XXXXXX";
  std::error_code ignored;
  std::vector<std::filesystem::path> drafts;
  for (const auto& entry : std::filesystem::directory_iterator(file_.parent_path(), ignored)) {
    std::string name = entry.path().filename().string();
    // A draft has the file's full name, a dot and six more characters: world.json.a1B2c3 matches,
    // world.last.json does not.
    bool isDraft = name.size() == draft.size() && name.starts_with(file_.filename().string() + ".");
    if (isDraft) drafts.push_back(entry.path());
  }
  // Removed only after the listing has ended, since changing a folder while iterating over it
  // gives no certain result.
  for (const auto& left : drafts) std::filesystem::remove(left, ignored);
}

static BonDocument ReadWorld(const std::filesystem::path& file) {
  BonDocument world = ReadJson(file);
  bool isWhole = !world.IsNone();
  // A part may be absent, but one that is there must be a document. A wrong type is treated like a
  // damaged file, so that Read turns to the one before.
  for (const char* part : {"players", "accounts", "guilds", "marriages", "chats"})
    isWhole = isWhole && (!world.Contains(part) || world[part].IsBonDocument());
  for (const BonElement& player : world["players"].AsBonDocument())
    isWhole = isWhole && player.value.IsBonDocument();
  if (!isWhole) throw std::runtime_error("it holds no world");
  return world;
}

// A damaged file is set aside for whoever may want to look into it; the one before it is there, too.
void World::Read() {
  for (const auto& file : {file_, Older(file_)}) {
    if (!std::filesystem::exists(file)) continue;
    try {
      saved_ = ReadWorld(file);
      // News exists here only if the first file has just failed, so the message about starting
      // over is replaced. When the first file is fine the player hears nothing.
      if (!news_.IsNone()) news_ = "小岛的存档损坏了，已经换上前一份。最后做的一件事可能要重做。";
      return;
    } catch (const std::exception& error) {
      engine::LogWarning(file.string(), " is damaged: ", error.what());
      platform::SetAside(file.string());
      news_ = "小岛的存档损坏了，只好重新开始。坏掉的文件还留着。";
    }
  }
  // Reached when neither file exists, as at the first start, or when neither could be read.
  saved_ = BonDocument();
}

constexpr const char* kLastCall = "lastCall";  // the moment of it

// Brings players of earlier versions to what this one expects.
void World::Modernise() {
  for (const BonElement& saved : saved_["players"].AsBonDocument()) {
    BonDocument player = saved.value.AsBonDocument();
    // These fields move from the player's open record into the private part. A second run finds
    // none of them and changes nothing.
    for (const char* field :
         {"auth", "sCode", "lastIds", "social", "training", "loginGifts", "raids", "cups", "roleSkillDeck",
          "diamondLog", "greeting", "orders", "vipRewards", "festivalTaken", "lvTime"}) {
      if (!player.Contains(field)) continue;
      Private(player).Set(field, player[field]);
      player.Remove(field);
    }
    if (IsNeighbour(player)) {  // in earlier versions only disciples rose
      BonDocument own = Private(player);
      // The level itself is made again at each load, so the one reached is kept under kLearned.
      // The larger value wins, and nothing learned is lost.
      if (player.Contains("level")) own.Set(kLearned, std::max(own.GetInt(kLearned), player.GetInt("level")));
      continue;
    }
    BonDocument own = Private(player);
    if (own.Contains("sCode") && !own.Contains("salt")) KeepSecret(own, "sCode", own.GetString("sCode"));
    // Makes the last call at least as late as the latest moment that a player has caught up to;
    // FollowClock measures a clock that went back against it.
    saved_.Set(kLastCall, std::max(saved_.GetInt(kLastCall), player[kPrivate]["caughtUp"].AsInt()));
    for (auto [old, now] : {std::pair("petExchange", "myPetExchange"), {"skyShop", "myDragonShop"}}) {
      if (player.Contains(old)) player.Set(now, player[old]);
      player.Remove(old);
    }
    // Copied anew for each player, because otherwise they would share the nested documents of the
    // template.
    for (const BonElement& element : CopyOf(newPlayer_)) {
      if (!player.Contains(element.name.view())) player.Add(element);
    }
    // Once, players had no head until they chose one.
    FitHead(player);
    for (const BonElement& pet : player["mypets"].AsBonDocument())
      NoteSpecies(player, pet.value["pId"].AsInt());
  }
  NumberBoards();
}

// Messages were once numbered board by board.
void World::NumberBoards() {
  BonDocument chats = saved_.EnsureBonDocument("chats");
  // The counter doubles as the mark that this is done. Two boards with two and three messages get
  // the numbers 1 to 5, and 5 is stored to count on from.
  if (chats.Contains(kBoardMessages)) return;
  int last = 0;
  for (const BonElement& player : saved_["players"].AsBonDocument()) {
    for (const BonValue& message : player.value[kPrivate]["social"]["card"]["msgs"].AsBonArray())
      message.AsBonDocument().Set("Id", ++last);
  }
  chats.Set(kBoardMessages, last);
}

// --- calls ---

// Moves all future moments in these records back, but for those of what has begun, such as a month card.
static void MoveBack(const BonValue& records, int seconds) {
  for (const BonValue& item : records.AsBonArray()) MoveBack(item, seconds);
  constexpr std::string_view kAmounts[] = {"money", "goodsNum", "reputation"};  // can be as large as a time
  BonDocument record = records.AsBonDocument();
  int start = records["startTime"].AsInt();
  // A start in the past shields only the record's own numbers; records nested in it are still
  // visited and judged by their own start.
  bool hasBegun = start > 0 && start <= Now();
  // Changes are gathered first and written after the loop, so that the record isn't altered while
  // it is being walked.
  std::vector<BonElement> moved;
  for (const BonElement& element : record) {
    if (element.name == "reward_entire") continue;  // gifts of a date
    MoveBack(element.value, seconds);
    bool isAhead = !hasBegun && element.value.IsInt() && element.value.AsInt() > Now();
    if (isAhead && std::ranges::find(kAmounts, element.name.view()) == std::end(kAmounts))
      moved.push_back({element.name, element.value.AsInt() - seconds});
  }
  for (const BonElement& element : moved) record.Set(element.name, element.value);
}

// A clock that was ahead has been set right: what began by it would wait until that time comes again. Moments
// move by whole days, so that midnights stay midnights; less than a day just passes.
void World::FollowClock() {
  if (IsClockLost()) {  // each start works it out again
    // If the time is before the last call, or more than a day past it, "lost" is set so that Now()
    // equals the last call, or kWritten if that is later. Within a day the clock simply runs on.
    int since = Now() - std::max(saved_.GetInt(kLastCall), kWritten);
    if (since < 0 || since > kDay) lost -= since;
  }
  int ahead = saved_.GetInt(kLastCall) - Now();
  // Stored after "ahead" has been taken from the old value and before MoveBack, which leaves it
  // alone because it no longer lies in the future.
  saved_.Set(kLastCall, Now());
  if (ahead < kDay) return;
  engine::LogWarning("the clock went back by ", ahead, " seconds");
  // Rounds up to whole days: 100000 seconds ahead moves everything back by two days, 172800
  // seconds.
  MoveBack(saved_, (ahead + kDay - 1) / kDay * kDay);
  for (const BonElement& player : saved_["players"].AsBonDocument()) {
    BonDocument own = player.value[kPrivate].AsBonDocument();
    if (!own.Contains("today")) continue;
    own.Set("today", int(game::Calendar{own.GetInt("zone")}.StartOf(Now())));
    for (const char* begun : {kPresentDay, kWeekSince}) own.Set(begun, 0);  // it begins at the login
  }
}

void World::BeginCall(const BonDocument& player) {
  // Comes before any record is kept, so a refused call does not undo the correction of the clock.
  FollowClock();
  before_.clear();
  isCalled_ = true;
  // Keep does nothing unless isCalled_ is set, so the flag has to come first.
  if (!player.IsNone()) Keep(player);
  ReadClock(player);
}

void World::ReadClock(const BonDocument& player) {
  BonValue own = player.IsNone() ? BonValue() : player[kPrivate];
  // The zone must be known before the lines below, which compute midnights with it. A player's own
  // zone goes before that of the device.
  clock_.zone = own["zone"].IsNone() ? platform::UtcOffset(Now()) : own["zone"].AsInt();
  int day = own[kPresentDay].AsInt();
  // A present day set for the player goes first, then the day stored for them, and only without
  // both the day of the clock.
  today_ = day != 0                ? int(clock_.StartOfDay(day))
           : own["today"].IsNone() ? int(clock_.StartOf(Now()))
                                   : own["today"].AsInt();
  weekSince_ = EarlierMidnight(own[kWeekSince].AsInt(), int(clock_.StartOfWeek(Week())));
  PlanFestival(*this, config_);
  PlanEvents(*this, config_);
}

int World::TodaySince() const {
  // The player's day and the clock's day can differ; the earlier midnight covers both.
  return std::min(today_, int(clock_.StartOf(Now())));
}

void World::Keep(const BonDocument& record) {
  // Only the first copy in a call counts. A later one would hold a half-changed record, and
  // RollBack would restore that.
  if (!isCalled_ || record.IsNone() || !Before(record).IsNone()) return;
  before_.push_back({record, CopyOf(record)});
}

BonDocument World::Before(const BonDocument& record) const {
  for (const Kept& kept : before_) {
    if (kept.record.Content() == record.Content()) return kept.before;
  }
  return nullptr;
}

void World::RollBack() {
  // Each record is emptied and refilled in place, so the world still holds the same record. Its
  // nested documents are replaced by the copies, so handles to those taken during the call are out
  // of date afterwards.
  for (Kept& kept : before_) {
    while (kept.record.Count() > 0) kept.record.Remove(kept.record.At(kept.record.Count() - 1).name.view());
    for (const BonElement& element : kept.before) kept.record.Add(element);
  }
  before_.clear();
  isCalled_ = false;
}

BonDocument World::Open(const char* part) {
  // A part that did not exist is created before it is kept, so after RollBack it remains as an
  // empty document.
  BonDocument record = saved_.EnsureBonDocument(part);
  Keep(record);
  return record;
}

BonArray World::Rows(std::string_view table) const {
  BonValue rows = tables_;
  // Dots lead into nested tables: "Artifacts.Forge" takes Forge from within Artifacts.
  for (std::string_view name : game::Split(table, '.')) rows = rows[name];
  return rows.AsBonArray();
}

BonDocument World::Row(const char* table, const char* idField, int id) const {
  for (const BonValue& row : Rows(table)) {
    if (row[idField].AsInt() == id) return row.AsBonDocument();
  }
  return nullptr;
}

BonDocument World::Account(const String& platform, const String& id) {
  return Accounts().EnsureBonDocument(game::Concat(platform, "/", id));
}

BonDocument World::WhoIs(int uId) const {
  for (const char* table : {"neighbours", "newcomers"}) {
    for (const BonValue& row : neighbours_[table].AsBonArray()) {
      if (row["uId"].AsInt() == uId) return row.AsBonDocument();
    }
    // Runs after the neighbours were searched without success: an id with no record ends the
    // search before the newcomers.
    if (saved_["players"][game::Concat(uId)].IsNone()) break;  // newcomers have a record once they are here
  }
  return nullptr;
}

int World::MoveIn() {
  BonDocument players = saved_.EnsureBonDocument("players");
  for (const BonValue& row : neighbours_["newcomers"].AsBonArray()) {
    String key = row["uId"].AsString();
    if (players.Contains(key.view())) continue;
    // This bare record has to exist first: WhoIs finds newcomers only by it, and Player sees that
    // it lacks buildings and completes it.
    players.Set(key, BonDocument{{"uId", row["uId"]}});
    return Player(row["uId"].AsInt()).GetInt("uId");  // which makes the rest
  }
  return 0;
}

// What follows from a neighbour's level is made again, not saved: it would be most of the file.
constexpr const char* kMadeAgain[] = {"mybuildings", "mypets",      "myTech", "myGems",
                                      "myArtifacts", "myformation", "level",  kDaysHere};

BonDocument World::Player(int uId) {
  BonDocument players = saved_.EnsureBonDocument("players");
  String key = game::Concat(uId);
  BonDocument player = players[key].AsBonDocument();
  // SaveTo strips these fields from neighbours, so a missing first one shows a record fresh from
  // the file that has to be made again.
  bool isWhole = !player.IsNone() && player.Contains(kMadeAgain[0]);
  if (BonDocument who = isWhole ? nullptr : WhoIs(uId); !who.IsNone()) {
    BonDocument made = MakeNeighbour(CopyOf(who));
    // What was saved for the neighbour is added to what was made from the tables, and the result
    // takes the place of the bare record.
    for (const BonElement& element : player) made.Add(element);
    players.Set(key, player = made);
  }
  // Growth happens before Keep, so it belongs to the state that RollBack returns to.
  if (IsNeighbour(player)) LetGrow(*this, player);
  Keep(player);
  return player;
}

std::vector<int> World::Players() const {
  std::vector<int> uIds;
  for (const BonValue& row : neighbours_["neighbours"].AsBonArray()) uIds.push_back(row["uId"].AsInt());
  for (const BonElement& player : saved_["players"].AsBonDocument())
    uIds.push_back(player.value["uId"].AsInt());
  // Neighbours with a saved record were added twice, and unique drops only equal ids that stand
  // side by side: 5, 7 and 7, 1001 become 5, 7, 1001.
  std::ranges::sort(uIds);
  auto twice = std::ranges::unique(uIds);
  uIds.erase(twice.begin(), twice.end());
  return uIds;
}

BonDocument World::NewPlayer(int serverId) {
  LetBeginnersMoveIn(*this);
  // The first player gets 1001. The counter is saved apart from the players, so it does not depend
  // on who is still there.
  int uId = std::max(1000, saved_.GetInt("lastPlayer")) + 1;
  saved_.Set("lastPlayer", uId);
  BonDocument player = CopyOf(newPlayer_);
  player.Set("uId", uId);
  player.Set("serverId", serverId);
  player.Set("registerDate", Now());
  if (IsClockLost()) Private(player).Set(kUndated, 1);
  player.Set("manaLastGetDate", Now());
  for (const BonElement& building : player["mybuildings"].AsBonDocument()) {  // nests begin to earn
    // Settle pays from this date on, so one taken over from the template would pay for time before
    // the player began.
    if (building.value["settlementMoney"].AsInt() > 0)
      building.value.AsBonDocument().Set("settlementDate", Now());
  }
  for (const BonElement& element : player["mypets"].AsBonDocument()) {
    BonDocument pet = element.value.AsBonDocument();
    pet.Set("petGift", FirstTalents(*this, pet.GetInt("pId")));
  }
  saved_.EnsureBonDocument("players").Set(game::Concat(uId), player);
  return player;
}

int World::NextId(BonDocument player, const char* kind) {
  // Each kind has its own counter, so an id isn't given out again after its item is gone. The
  // first one is 1001.
  BonDocument last = Private(player).EnsureBonDocument("lastIds");
  constexpr int kNewcomer = 1000;  // up to here the ids are those of new_player.json
  int id = std::max(kNewcomer, last.GetInt(kind)) + 1;
  last.Set(kind, id);
  return id;
}

static std::atomic<bool> isDiskFull = false;

void FillDisk(bool isFull) {
  isDiskFull = isFull;
}

bool World::Save() {
  if (isDiskFull) return false;
  return file_.empty() || SaveTo(file_);
}

bool World::SaveTo(const std::filesystem::path& file) {
  // A new outer document, so that replacing its players below leaves the running world as it is.
  BonDocument kept, players;
  for (const BonElement& element : saved_) kept.Add(element);
  for (const BonElement& element : saved_["players"].AsBonDocument()) {
    BonDocument player = element.value.AsBonDocument();
    if (IsNeighbour(player)) {
      // A new document with the same fields, because removing them from the record itself would
      // take away the buildings and pets in use.
      player = BonDocument();
      for (const BonElement& part : element.value.AsBonDocument()) player.Add(part);
      for (const char* field : kMadeAgain) player.Remove(field);
    }
    players.Set(element.name, player);
  }
  kept.Set("players", players);
  // The file before this one stays beside it.
  std::error_code ignored;
  std::filesystem::path older = Older(file), link = older;
  link += ".new";
  // A link left by an interrupted save would make the next line fail.
  std::filesystem::remove(link, ignored);
  std::filesystem::create_hard_link(file, link, ignored);
  // Renaming replaces the older file in one step, so there is no moment without it. If no link
  // could be made, as at the first save, it stays untouched. Until WriteFile replaces the file,
  // both names lead to the same data, so it must not write into it in place.
  if (!ignored) std::filesystem::rename(link, older, ignored);
  return platform::WriteFile(file.string(), kept.ToJsonString(true));
}

}  // namespace server
