// What a VIP level brings once.
#include "net/requests/village_n_to_y.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

ROUTE([](Call& call, const game::UL_villagecp_vipreward_receive& asked) {
  // Rewards of lower levels can still be fetched later, in any order.
  Need(asked.vipLevel > 0 && call.me.GetInt("vipLevel") >= asked.vipLevel, "VIP等级不够");
  BonDocument taken = Private(call.me).EnsureBonDocument("vipRewards");
  String key = game::Concat(asked.vipLevel);
  Need(!taken.Contains(key.view()), "已经领取过了");
  // Must come before the loop, which reads `taken` to build the flags.
  taken.Set(key, 1);
  std::string flags;
  for (const BonValue& row : call.world.Tables()["VipPrivilege"].AsBonArray()) {
    int other = row["vipLevel"].AsInt();
    // One flag per level above 0, parted by commas: with only level 2 taken out of three, "0,1,0".
    // Level 1 gets no comma, so its row has to come first.
    if (other > 0) flags += game::Concat(other > 1 ? "," : "", taken.Contains(game::Concat(other)) ? 1 : 0);
  }
  call.clientBooks = {"money", "goodsNum", "YueLi", "monBallNum", "MyVipReward"};
  call.me.Set("MyVipReward", flags);
  BonDocument row = call.world.Row("VipPrivilege", "vipLevel", asked.vipLevel);
  call.reply.Set("newPets", Grant(call, row.GetString("vipReward", ""))["mypets"]);
})

}  // namespace
}  // namespace server
