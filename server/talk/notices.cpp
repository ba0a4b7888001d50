// What all players read after the login.
#include "net/requests/village_n_to_y.h"
#include "server/events.h"

namespace server {
namespace {

ROUTE([](Call& call, const game::UL_villagecp_notice_getAllNotice&) {
  constexpr int kSettled = 3;  // younger players meet the guide first
  BonDocument notices;
  if (call.me.GetInt("level") < kSettled) return call.reply.Set("notice", notices);
  for (const BonValue& row : call.world.People()["notices"].AsBonArray()) {
    String event = row["event"].AsString();
    BonDocument notice = CopyOf(row.AsBonDocument());
    notice.Remove("event");
    auto [start, end] = event.IsEmpty() ? Window{0, Now() + kWeek} : WindowOf(call.world, event.c_str());
    notice.Set("startTime", start);
    notice.Set("endTime", end);
    notices.Set(row["mId"].AsString(), notice);
  }
  call.reply.Set("notice", notices);
})

}  // namespace
}  // namespace server
