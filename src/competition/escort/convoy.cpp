/*
 * Turns the server's record of a convoy into an object, then works out how far its ship has come
 * and what a robber would win. Only the arrival is stored; the start is the arrival less the
 * duration of the ship in the seed data.
 */
#include "competition/escort/convoy.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "data/player/role.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "net/request.h"

namespace game {

REGISTER(EscortInfo, "EscortInfo")

float EscortInfo::AnywhereIn(int band, int bands) {
  // Band 3 of 8 gives a height from 0.375 to 0.5.
  return Random::Real(float(band), float(band + 1)) / float(bands);
}

Ref<EscortInfo> EscortInfo::Read(const BonValue& convoy) {
  auto info = New<EscortInfo>();
  info->name = convoy["uName"].AsString();
  info->uAvatar = convoy["uAvatar"].AsString();
  info->uId = convoy["uId"].AsInt();
  info->sId = convoy["sId"].AsInt();
  info->level = convoy["uLv"].AsInt();
  info->escortDateline = convoy["escortDateline"].AsInt();
  info->NPCIndex = convoy["NPCId"].AsInt();
  info->robedTimes = convoy["robedTimes"].AsInt();
  info->food = convoy["food"].AsInt();
  info->money = convoy["money"].AsInt();
  return info;
}

String EscortInfo::ShipName(int index) {
  constexpr const char* kNames[] = {"UI.小木船", "UI.商船", "UI.高级商船", "UI.豪华商船", "UI.传奇商船"};
  return index >= 0 && index < int(std::size(kNames)) ? Lng::GetText(kNames[index]) : "";
}

Ref<SD_EscortNPC> EscortInfo::EscortNPC() const {
  return MainData::sd_allseeds()->EscortNPC_map().Get(NPCIndex);
}

float EscortInfo::Travelled(double now) const {
  // The ship must be known, so callers check EscortNPC() first. With a duration of 600 and arrival
  // at 1000, the time 700 gives 0.5. The result is not clamped: it passes 1 after arrival.
  int duration = std::max(1, EscortNPC()->duration);
  return float((now - escortDateline + duration) / duration);
}

// Less for each span of levels by which the robber is above the owner.
int EscortInfo::Gain(int load) const {
  // A load of 1000 at a base rate of 20 gives a share of 200. A player 25 levels above the owner,
  // with a span of 10, has 2 full spans; at a decrease of 10 that takes off 40 and leaves 160. The
  // products are made in 64 bits so that large loads don't overflow, and many spans end at 0, not
  // below.
  const SD_EscortRob& rule = *MainData::sd_allseeds()->escort()->rob;
  int share = int(int64_t(load) * rule.baseProfitRate / 100);
  int spans = std::max(0, (MainData::role->level - level) / std::max(1, rule.levelSpan));
  return std::max<int64_t>(0, share - int64_t(spans) * share * rule.decreaseProfitRate / 100);
}

}  // namespace game
