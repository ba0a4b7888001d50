/*
 * Registers the couple records and answers questions about pet feeding, rewards, weddings and busy
 * hours. The pet methods search the feeding list or the rewarded text, mostly for the current
 * player, so MainData::role must be set. TD_WeddingTimes parses its hourly text on first use, and
 * IsBusy reads the kept list.
 */
#include "data/player/couple.h"

#include "core/calendar.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/pet_hunt.h"

namespace game {

REGISTER(TD_Couple, "kestrin.palu.data.gw.TD_Couple")
REGISTER(TD_CouplePetFeed, "kestrin.palu.data.gw.TD_CouplePetFeed")
REGISTER(TD_CouplePet, "kestrin.palu.data.gw.TD_CouplePet")
REGISTER(TD_Propose, "kestrin.palu.data.gw.TD_Propose")
REGISTER(TD_Wedding, "kestrin.palu.data.gw.TD_Wedding")
REGISTER(TD_WeddingTimes, "kestrin.palu.data.gw.TD_WeddingTimes")

Ref<SD_CouplePet> TD_CouplePet::Seed() const {
  return RowOf(MainData::sd_allseeds()->couplePet_map(), pId, "TD_CouplePet.pId");
}

bool TD_CouplePet::IsFeeded(int uId) const {
  for (const Ref<TD_CouplePetFeed>& feed : feeded) {
    if (feed->uId == uId) return true;
  }
  return false;
}

int TD_CouplePet::FeedFB() const {
  for (const Ref<TD_CouplePetFeed>& feed : feeded) {
    if (feed->uId == MainData::role->uId) return feed->fFB;
  }
  return 0;
}

bool TD_CouplePet::IsMeRewarded() const {
  return HasPiece(rewarded, ',', Concat(MainData::role->uId));
}

// The current player fills the first avatar and name, and the couple record, which describes the
// partner, fills the second. The end is set one hour after the start.
Ref<TD_Wedding> TD_Wedding::FromCouple(const Ref<TD_Couple>& c) {
  Ref<TD_Wedding> wedding = New<TD_Wedding>();
  wedding->cId = c->cId;
  wedding->uAvatar1 = MainData::role->uAvatar;
  wedding->uName1 = MainData::role->uName;
  wedding->uAvatar2 = c->uAvatar;
  wedding->uName2 = c->uName;
  wedding->wDesc1 = c->wDesc1;
  wedding->wDesc2 = c->wDesc2;
  wedding->wpCount = c->wpCount;
  wedding->wSize = c->wSize;
  wedding->wsTime = c->wsTime;
  wedding->weTime = c->wsTime + kHour;
  return wedding;
}

const std::vector<int>& TD_WeddingTimes::times_EX() const {
  if (!times_) {
    // The list is kept from the first call on, so times must be filled before it. An unreadable
    // piece becomes 0 and keeps its place, so later hours do not shift.
    times_.emplace();
    for (std::string_view piece : Split(times, ',')) times_->push_back(ParseInt(piece).value_or(0));
  }
  return *times_;
}

bool TD_WeddingTimes::IsBusy(int time) const {
  // Widened to 64 bits first, so that the subtraction cannot overflow.
  int64_t since = int64_t(time) - sTime;
  if (since < -3599) return false;
  size_t hour = size_t(since / kHour);  // the hour before the first counts as the first
  return hour < times_EX().size() && times_EX()[hour] > 200;
}

}  // namespace game
