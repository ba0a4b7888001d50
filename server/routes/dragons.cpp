// Dragons of the sky world: cloned, grown, and strengthened node by node.
#include <algorithm>

#include "core/text/split.h"
#include "server/pets.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// kPills is the id of a material, the same 999 that stands in the clone recipes. The tables give
// gold in units of ten thousand, so a price of 3 means 30000.
constexpr int kPills = 999, kTenThousand = 10000;

struct Stuff {
  int id, count;
};

// Takes it all, or refuses and takes nothing.
void PayWith(Call& call, int tenThousands, std::initializer_list<Stuff> stuffs) {
  BonDocument bag = call.me.EnsureBonDocument("myGiftStuff");
  for (auto [id, count] : stuffs) {
    // All materials are checked before the gold is paid, and they are removed last, so a refusal
    // at either step leaves the bag untouched. Each entry is compared with the bag on its own, so
    // the ids in one call have to differ.
    if (bag.GetInt(Concat(id)) < count) throw Refusal(1, "材料不够");
  }
  Pay(call, {.gold = tenThousands * kTenThousand});
  for (auto [id, count] : stuffs) GainStuff(call.me, id, -count);
}

BonDocument Holdings(Call& call) {
  // This reads the player as he is at the moment of the call, so routes call it after PayWith to
  // show what is left.
  return {{"user", Purse(call.me)}, {"myGiftStuff", call.me["myGiftStuff"]}};
}

bool Owns(const BonDocument& player, int species) {
  for (const BonElement& pet : player["mypets"].AsBonDocument()) {
    // The comparison is by species, pId, and not by mypId, which tells the player's single pets
    // apart.
    if (pet.value["pId"].AsInt() == species) return true;
  }
  return false;
}

BonDocument DragonOf(Call& call) {
  BonDocument pet = call.me["mypets"][call.p["mypId"].AsString()].AsBonDocument();
  constexpr int kDragon = 8;
  // A pet the player does not have and a pet that is no dragon get the same refusal. The empty
  // case is tested first, so no species is looked up for it.
  if (pet.IsNone() || call.world.Row("pet", "pId", pet.GetInt("pId")).GetInt("takeType") != kDragon)
    throw Refusal(1, "没有这条龙");
  return pet;
}

int Bloodline(const BonDocument& species) {
  // Gives the id of the material that PayWith takes for this dragon. For pId 10203 and age 3 it is
  // 10203 - 3 + 10001 = 20201; pId 10204 with age 4 gives 20201 too, so forms whose age grows
  // along with their id share one material.
  return species.GetInt("pId") - species.GetInt("age") + 10001;
}

// --- the clone house ---

// "pet:10202,10203|999:5|20211:3|gold:3"
ROUTE_BY_NAME(dragon_clone, "gs", "villagecp/dragon/clone", [](Call& call) {
  int species = call.p.GetInt("pId");
  auto parts =
      game::Split(call.world.Row("dragon_clone", "pId", species).GetString("formula", "").view(), '|');
  // The parts are read by position below: parents, two materials, gold. A formula with any other
  // number of parts is refused before they are touched.
  if (parts.size() != 4) throw Refusal(1, "没有这个配方");
  // Cuts off the label, so "gold:3" becomes "3". Without a colon, find gives npos, and npos + 1
  // wraps round to 0, which keeps the whole part.
  auto after = [](std::string_view part) { return part.substr(part.find(':') + 1); };
  for (int parent : game::SplitInts(after(parts[0]), ',')) {
    // The parents must be owned, but this route does not take them away.
    if (!Owns(call.me, parent)) throw Refusal(1, "缺少父母怪兽");
  }
  // Here the number before the colon is needed as well: "999:5" becomes 999 and 5, the material
  // and its count.
  auto first = game::SplitInts(parts[1], ':'), second = game::SplitInts(parts[2], ':');
  PayWith(call, game::ParseInt(after(parts[3])).value_or(0), {{first[0], first[1]}, {second[0], second[1]}});
  BonDocument reply = Holdings(call);
  reply.Set("newPets", WinPet(call, species));
  return reply;
})

// --- the tower ---

// The client turns the pet into its next form by itself.
ROUTE_BY_NAME(dragon_evolution, "gs", "villagecp/dragon/evolution", [](Call& call) {
  BonDocument pet = DragonOf(call);
  // Both rows are read for the present form, before pId changes below; the price and the bloodline
  // belong to the form being left.
  BonDocument species = call.world.Row("pet", "pId", pet.GetInt("pId"));
  BonDocument need = call.world.Row("dragon_evolution", "pId", pet.GetInt("pId"));
  if (need.IsNone()) throw Refusal(1, "它已经不能再进化了");
  if (pet.GetInt("pLevel") < need.GetInt("pLv")) throw Refusal(1, "怪兽的等级还不够");
  PayWith(call, need.GetInt("Gold"),
          {{kPills, need.GetInt("lxdNum")}, {Bloodline(species), need.GetInt("venationNum")}});
  // The next form has the next id, 10203 becoming 10204. The pet keeps its mypId, so whatever is
  // stored under that key stays with it.
  int next = pet.GetInt("pId") + 1;
  pet.Set("pId", next);
  String once = call.me.GetString("myPetsOnce", "");
  // Each species is noted once, even if several pets reach it. Into an empty list the first one is
  // written with a leading comma, as ",10204".
  if (!game::HasPiece(once, ',', Concat(next))) call.me.Set("myPetsOnce", Concat(once, ",", next));
  return Holdings(call);
})

// --- the veins ---

// "PF:12", "JueZhao:2", "BeiDong:1:3"
void Strengthen(BonDocument vein, const BonDocument& species, const String& gain) {
  // Three kinds of gain are applied differently. "PF:12" adds 12 to the field PF. "BeiDong:1:3"
  // sets BeiDong1 to 3, replacing the former value. "JueZhao:2" counts from the species' own id:
  // with JueZhaoId 500 it stores 501, so step 1 is the base id itself.
  auto parts = game::Split(gain.view(), ':');
  // A piece that is absent or is not a number counts as 0.
  auto number = [&](size_t i) { return i < parts.size() ? game::ParseInt(parts[i]).value_or(0) : 0; };
  std::string what(parts[0]);
  if (what == "JueZhao")
    vein.Set("JueZhaoId", species.GetInt("JueZhaoId") + number(1) - 1);
  else if (what == "BeiDong")
    vein.Set(Concat(what, number(1)), number(2));
  else
    vein.Set(what, vein.GetInt(what) + number(1));
}

BonDocument NodeOf(Call& call, int id) {
  BonDocument row = call.world.Row("dragon_venation", "vId", id);
  // The progress field names the next node to open, so after the last one it points to a row that
  // does not exist, and this refusal ends the track.
  if (row.IsNone()) throw Refusal(1, "这条龙脉已经全部打通了");
  return row;
}

ROUTE_BY_NAME(dragon_upVenation, "gs", "villagecp/dragon/upVenation", [](Call& call) {
  BonDocument pet = DragonOf(call), species = call.world.Row("pet", "pId", pet.GetInt("pId"));
  BonDocument vein = call.me.EnsureBonDocument("myVenation").EnsureBonDocument(pet["mypId"].AsString());
  vein.Set("uId", call.uId());
  vein.Set("mypId", pet["mypId"]);
  // The two tracks share one table and start at nodes 1 and 1001. Taking the maximum gives a new
  // record its starting points and leaves later progress alone.
  vein.Set("vId", std::max(1, vein.GetInt("vId")));
  vein.Set("vBeiDongId", std::max(1001, vein.GetInt("vBeiDongId")));
  const char* progress = call.p.GetInt("isBeiDong") == 1 ? "vBeiDongId" : "vId";
  BonDocument node = NodeOf(call, vein.GetInt(progress));
  PayWith(call, node.GetInt("Gold"),
          {{kPills, node.GetInt("lxdNum")}, {Bloodline(species), node.GetInt("venationNum")}});
  // The gain depends on the species: with ZhiYeId 2 it is read from the column "z2" of the node.
  Strengthen(vein, species, node.GetString(Concat("z", species.GetInt("ZhiYeId")).c_str(), ""));
  // Progress moves on only after the payment, so a refused player stays at the same node.
  vein.Set(progress, vein.GetInt(progress) + 1);
  BonDocument reply = Holdings(call);
  reply.Set("myVenation", BonArray{vein});
  return reply;
})

}  // namespace
}  // namespace server
