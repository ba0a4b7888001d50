// Research.
#include <algorithm>

#include "net/requests/village_n_to_y.h"
#include "server/purse.h"

namespace server {
namespace {

ROUTE([](Call& call, const game::UL_villagecp_tech_uptech& asked) {
  BonDocument row = call.world.Row("Tech", "techId", asked.id);
  Need(!row.IsNone(), "没有这种奇术");
  // A tech not yet studied gets an empty record here, which reads as level 0.
  BonDocument mine = call.me.EnsureBonDocument("myTech").EnsureBonDocument(game::Concat(asked.id));
  int level = mine.GetInt("techLevel"), own = call.me.GetInt("level");
  Need(level < own && own >= row.GetInt("level"), "等级还不够");
  // The price grows with the square of the level: with A 10, B 20 and C 4, level 3 costs 10 + 9 *
  // 20 / 4 = 55. A C of 0 divides by 1.
  Pay(call, {.crystals = row.GetInt("A") + level * level * row.GetInt("B") / std::max(1, row.GetInt("C"))});
  mine.Set("techId", asked.id);
  mine.Set("techLevel", level + 1);
  call.reply = {{"techId", asked.id}, {"techLevel", level + 1}};
})

}  // namespace
}  // namespace server
