#include "server/world.h"

#include "server/diamond_log.h"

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

int Now() {
  return int(std::time(nullptr));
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

BonDocument World::Player(int uId) {
  BonDocument players = saved_.EnsureBonDocument("players");
  String key = game::Concat(uId);
  if (players.Contains(key)) return players[key].AsBonDocument();
  for (const BonValue& row : neighbours_["neighbours"].AsBonArray()) {
    if (row["uId"].AsInt() == uId) players.Set(key, MakeNeighbour(*this, row.AsBonDocument()));
  }
  return players[key].AsBonDocument();
}

std::vector<int> World::Players() const {
  std::vector<int> uIds;
  for (const BonValue& row : neighbours_["neighbours"].AsBonArray()) uIds.push_back(row["uId"].AsInt());
  for (const BonElement& player : saved_["players"].AsBonDocument()) {
    int uId = player.value["uId"].AsInt();
    if (!player.value["greeting"]) uIds.push_back(uId);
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
  if (!file_.empty()) platform::WriteFile(file_.string(), saved_.ToJsonString(true));
}

}  // namespace server
