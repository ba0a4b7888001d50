// The player's name, stamina and saved choices.
#include <algorithm>

#include "core/text/split.h"
#include "data/seeds/stuff_type.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/heads.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

ROUTE([](Call& call, const UL_villagecp_user_save& asked) {
  call.clientBooks = {"mysave"};
  call.me.EnsureBonDocument("mysave").Set(Concat(asked.k), asked.v);
})

ROUTE([](Call& call, const UL_villagecp_user_changeUserName& asked) {
  String name = Trim(asked.changeName.view());
  Need(!name.IsEmpty(), "请输入名字");
  Need(call.me["myGiftStuff"][Concat(Stuff_改名卡)].AsInt() > 0, "没有改名卡");
  GainStuff(call.me, Stuff_改名卡, -1);
  call.me.Set("uName", name);
  call.me.Set("sex", asked.changeSex);
  FitHead(call.me);
  call.reply = {{"uName", name}, {"sex", asked.changeSex}};  // the form reads them here
})

// Otherwise setting the clock back, even by an hour, would stop stamina for that long.
MEANWHILE([](Call& call, int) {
  call.me.Set("manaLastGetDate", std::min(call.me.GetInt("manaLastGetDate"), Now()));
})

// Stamina grows by the clock. The client has counted it up already, by its own.
ROUTE([](Call& call, const UL_villagecp_user_manaFree&) {
  BonValue rule = call.world.Config()["manaSetting"];
  int pause = std::max(1, rule["spaceTime"].AsInt()),
      last = std::min(call.me.GetInt("manaLastGetDate"), Now()), times = (Now() - last) / pause,
      mana = call.me.GetInt("mana"), most = call.me.GetInt("manaMax");
  if (mana < most) mana = std::min(most, mana + times * rule["addNum"].AsInt());
  call.me.Set("mana", mana);
  call.me.Set("manaLastGetDate", last + times * pause);
  call.reply.Set("user", BonDocument{{"mana", mana}, {"manaLastGetDate", last + times * pause}});
})

}  // namespace
}  // namespace server
