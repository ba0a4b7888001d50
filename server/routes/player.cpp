// Stamina and saved choices.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_n_to_y.h"
#include "server/activities.h"
#include "server/island.h"
#include "server/rewards.h"

namespace server {
namespace {

// Stores small settings of the client, renames the player against a card, and works out stamina
// that has grown since the last look. Stamina has no timer: manaFree compares the clock with
// "manaLastGetDate".
ROUTE_BY_NAME(save, "gs", "villagecp/user/save", [](Call& call) {
  call.me.EnsureBonDocument("mysave").Set(game::Concat(call.p.GetInt("k")), call.p["v"]);
  return BonDocument();
})

ROUTE([](Call& call, const game::UL_villagecp_user_changeUserName& asked) {
  constexpr int kCard = 981;
  String name = game::Trim(asked.changeName.view());
  Need(!name.IsEmpty(), "请输入名字");
  Need(call.me["myGiftStuff"][game::Concat(kCard)].AsInt() > 0, "没有改名卡");
  GainStuff(call.me, kCard, -1);
  call.me.Set("uName", name);
  call.me.Set("sex", asked.changeSex);
})

// Stamina grows by the clock; the player's device says when to look.
ROUTE_BY_NAME(manaFree, "gs", "villagecp/user/manaFree", [](Call& call) {
  BonValue rule = call.world.Config()["manaSetting"];
  int pause = std::max(1, rule["spaceTime"].AsInt()), mana = call.me.GetInt("mana");
  // Whole pauses only. With a pause of 300 and 700 seconds gone, this gives 2.
  int most = call.me.GetInt("manaMax"), times = (Now() - call.me.GetInt("manaLastGetDate")) / pause;
  if (mana < most) call.me.Set("mana", std::min(most, mana + times * rule["addNum"].AsInt()));
  // Moves on by whole pauses, so the remaining 100 seconds count next time. It moves at full
  // stamina too, otherwise the waiting time would pile up and pay out later.
  call.me.Set("manaLastGetDate", call.me.GetInt("manaLastGetDate") + times * pause);
  BonDocument user = Purse(call.me);
  user.Set("manaLastGetDate", call.me["manaLastGetDate"]);
  return BonDocument{{"user", user}};
})

}  // namespace
}  // namespace server
