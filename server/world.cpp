#include "server/world.h"

#include "server/diamond_log.h"

#include <atomic>
#include <ctime>
#include <fstream>
#include <functional>
#include <sstream>

#include "platform/files.h"
#include "server/events.h"
#include "server/neighbours.h"
#include "server/tables.h"
#include "server/talents.h"

namespace server {
namespace {

BonDocument ReadJson(const std::filesystem::path& file) {
  std::ifstream in(file);
  std::stringstream text;
  text << in.rdbuf();
  if (!in) return BonDocument();
  return BonDocument::FromJsonString(text.str());
}

}  // namespace

static std::atomic<int> turned = 0;

int Now() {
  return int(std::time(nullptr)) + turned;
}

TurnClock::TurnClock(int seconds) : seconds_(seconds) {
  turned += seconds;
}

TurnClock::~TurnClock() {
  turned -= seconds_;
}

BonDocument CopyOf(const BonDocument& document) {
  return BonDocument::FromBonBytes(document.ToBonBytes());
}

World::World(const std::filesystem::path& data, const std::filesystem::path& file)
    : file_(file),
      tables_(ReadTables(data / "tables")),
      shop_(ReadTables(data / "shop")),
      neighbours_(ReadTables(data / "people")),
      config_(ReadJson(data / "config.json")),
      newPlayer_(ReadJson(data / "new_player.json")),
      saved_(file.empty() ? BonDocument() : ReadJson(file)) {
  // A client fetches the tables again when this differs from its own.
  PlanFestival(config_);
  PlanEvents(config_);
  config_.Set("SeedVersion", int(std::hash<std::string>()(tables_.ToJsonString()) & 0x3FFFFFFF));
  // What a later version adds to players begins as for a newcomer.
  for (const BonElement& saved : saved_["players"].AsBonDocument()) {
    BonDocument player = saved.value.AsBonDocument();
    for (const BonElement& element : CopyOf(newPlayer_)) {
      if (!player.Contains("greeting") && !player.Contains(element.name)) player.Add(element);
    }
  }
}

BonDocument World::Row(const char* table, const char* idField, int id) const {
  for (const BonValue& row : tables_[table].AsBonArray()) {
    if (row[idField].AsInt() == id) return row.AsBonDocument();
  }
  return nullptr;
}

BonDocument World::Account(const String& platform, const String& id) {
  return Accounts().EnsureBonDocument(game::Concat(platform, "/", id));
}

// What follows from a neighbour's level is made again, not saved: it would be most of the file.
constexpr const char* kMadeAgain[] = {"mybuildings", "mypets"};

static bool IsNeighbour(const BonValue& player) {
  return !player["greeting"].IsNone();
}

BonDocument World::Player(int uId) {
  BonDocument players = saved_.EnsureBonDocument("players");
  String key = game::Concat(uId);
  BonDocument player = players[key].AsBonDocument();
  if (!player.IsNone() && player.Contains(kMadeAgain[0])) return player;
  for (const BonValue& row : neighbours_["neighbours"].AsBonArray()) {
    if (row["uId"].AsInt() != uId) continue;
    BonDocument made = MakeNeighbour(*this, row.AsBonDocument());
    for (const BonElement& element : player) made.Add(element);
    players.Set(key, made);
    return made;
  }
  return player;
}

std::vector<int> World::Players() const {
  std::vector<int> uIds;
  for (const BonValue& row : neighbours_["neighbours"].AsBonArray()) uIds.push_back(row["uId"].AsInt());
  for (const BonElement& player : saved_["players"].AsBonDocument()) {
    int uId = player.value["uId"].AsInt();
    if (!IsNeighbour(player.value)) uIds.push_back(uId);
  }
  return uIds;
}

BonDocument World::NewPlayer(int serverId) {
  int uId = std::max(1000, saved_.GetInt("lastPlayer")) + 1;
  saved_.Set("lastPlayer", uId);
  BonDocument player = CopyOf(newPlayer_);
  player.Set("uId", uId);
  player.Set("serverId", serverId);
  player.Set("registerDate", Now());
  player.Set("manaLastGetDate", Now());
  for (const BonElement& building : player["mybuildings"].AsBonDocument()) {  // nests begin to earn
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
  BonDocument last = player.EnsureBonDocument("lastIds");
  constexpr int kNewcomer = 1000;  // up to here the ids are those of new_player.json
  int id = std::max(kNewcomer, last.GetInt(kind)) + 1;
  last.Set(kind, id);
  return id;
}

int World::StartOfToday() const {
  constexpr int kDay = 86400;
  int zone = config_.GetInt("timeZone") * 3600;
  return (Now() + zone) / kDay * kDay - zone;
}

void World::Save() {
  if (file_.empty()) return;
  BonDocument kept, players;
  for (const BonElement& element : saved_) kept.Add(element);
  for (const BonElement& element : saved_["players"].AsBonDocument()) {
    BonDocument player = element.value.AsBonDocument();
    if (IsNeighbour(player)) {
      player = BonDocument();
      for (const BonElement& part : element.value.AsBonDocument()) player.Add(part);
      for (const char* field : kMadeAgain) player.Remove(field);
    }
    players.Set(element.name, player);
  }
  kept.Set("players", players);
  platform::WriteFile(file_.string(), kept.ToJsonString(true));
}

}  // namespace server
