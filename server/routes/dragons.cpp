// Dragons of the sky world: cloned, grown, and strengthened node by node.
#include <algorithm>

#include "core/text/split.h"
#include "server/pets.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

constexpr int kPills = 999, kTenThousand = 10000;

struct Stuff {
  int id, count;
};

// Takes it all, or refuses and takes nothing.
void PayWith(Request& ask, int tenThousands, std::initializer_list<Stuff> stuffs) {
  BonDocument bag = ask.player.EnsureBonDocument("myGiftStuff");
  for (auto [id, count] : stuffs) {
    if (bag.GetInt(Concat(id)) < count) throw Refusal(1, "材料不够");
  }
  Pay(ask, {.gold = tenThousands * kTenThousand});
  for (auto [id, count] : stuffs) GainStuff(ask.player, id, -count);
}

BonDocument Holdings(Request& ask) {
  return {{"user", Purse(ask.player)}, {"myGiftStuff", ask.player["myGiftStuff"]}};
}

bool Owns(const BonDocument& player, int species) {
  for (const BonElement& pet : player["mypets"].AsBonDocument()) {
    if (pet.value["pId"].AsInt() == species) return true;
  }
  return false;
}

BonDocument DragonOf(Request& ask) {
  BonDocument pet = ask.player["mypets"][ask.p["mypId"].AsString()].AsBonDocument();
  constexpr int kDragon = 8;
  if (pet.IsNone() || ask.world.Row("pet", "pId", pet.GetInt("pId")).GetInt("takeType") != kDragon)
    throw Refusal(1, "没有这条龙");
  return pet;
}

int Bloodline(const BonDocument& species) {
  return species.GetInt("pId") - species.GetInt("age") + 10001;
}

// --- the clone house ---

// "pet:10202,10203|999:5|20211:3|gold:3"
ROUTE(dragon_clone, "gs", "villagecp/dragon/clone", [](Request& ask) {
  int species = ask.p.GetInt("pId");
  auto parts =
      game::Split(ask.world.Row("dragon_clone", "pId", species).GetString("formula", "").view(), '|');
  if (parts.size() != 4) throw Refusal(1, "没有这个配方");
  auto after = [](std::string_view part) { return part.substr(part.find(':') + 1); };
  for (int parent : game::SplitInts(after(parts[0]), ',')) {
    if (!Owns(ask.player, parent)) throw Refusal(1, "缺少父母怪兽");
  }
  auto first = game::SplitInts(parts[1], ':'), second = game::SplitInts(parts[2], ':');
  PayWith(ask, game::ParseInt(after(parts[3])).value_or(0), {{first[0], first[1]}, {second[0], second[1]}});
  BonDocument reply = Holdings(ask);
  reply.Set("newPets", WinPet(ask, species));
  return reply;
})

// --- the tower ---

// The client turns the pet into its next form by itself.
ROUTE(dragon_evolution, "gs", "villagecp/dragon/evolution", [](Request& ask) {
  BonDocument pet = DragonOf(ask);
  BonDocument species = ask.world.Row("pet", "pId", pet.GetInt("pId"));
  BonDocument need = ask.world.Row("dragon_evolution", "pId", pet.GetInt("pId"));
  if (need.IsNone()) throw Refusal(1, "它已经不能再进化了");
  if (pet.GetInt("pLevel") < need.GetInt("pLv")) throw Refusal(1, "怪兽的等级还不够");
  PayWith(ask, need.GetInt("Gold"),
          {{kPills, need.GetInt("lxdNum")}, {Bloodline(species), need.GetInt("venationNum")}});
  int next = pet.GetInt("pId") + 1;
  pet.Set("pId", next);
  String once = ask.player.GetString("myPetsOnce", "");
  if (!game::HasPiece(once, ',', Concat(next))) ask.player.Set("myPetsOnce", Concat(once, ",", next));
  return Holdings(ask);
})

// --- the veins ---

// "PF:12", "JueZhao:2", "BeiDong:1:3"
void Strengthen(BonDocument vein, const BonDocument& species, const String& gain) {
  auto parts = game::Split(gain.view(), ':');
  auto number = [&](size_t i) { return i < parts.size() ? game::ParseInt(parts[i]).value_or(0) : 0; };
  std::string what(parts[0]);
  if (what == "JueZhao")
    vein.Set("JueZhaoId", species.GetInt("JueZhaoId") + number(1) - 1);
  else if (what == "BeiDong")
    vein.Set(Concat(what, number(1)), number(2));
  else
    vein.Set(what, vein.GetInt(what) + number(1));
}

BonDocument NodeOf(Request& ask, int id) {
  BonDocument row = ask.world.Row("dragon_venation", "vId", id);
  if (row.IsNone()) throw Refusal(1, "这条龙脉已经全部打通了");
  return row;
}

ROUTE(dragon_upVenation, "gs", "villagecp/dragon/upVenation", [](Request& ask) {
  BonDocument pet = DragonOf(ask), species = ask.world.Row("pet", "pId", pet.GetInt("pId"));
  BonDocument vein = ask.player.EnsureBonDocument("myVenation").EnsureBonDocument(pet["mypId"].AsString());
  vein.Set("uId", ask.uId());
  vein.Set("mypId", pet["mypId"]);
  vein.Set("vId", std::max(1, vein.GetInt("vId")));
  vein.Set("vBeiDongId", std::max(1001, vein.GetInt("vBeiDongId")));
  const char* progress = ask.p.GetInt("isBeiDong") == 1 ? "vBeiDongId" : "vId";
  BonDocument node = NodeOf(ask, vein.GetInt(progress));
  PayWith(ask, node.GetInt("Gold"),
          {{kPills, node.GetInt("lxdNum")}, {Bloodline(species), node.GetInt("venationNum")}});
  Strengthen(vein, species, node.GetString(Concat("z", species.GetInt("ZhiYeId")).c_str(), ""));
  vein.Set(progress, vein.GetInt(progress) + 1);
  BonDocument reply = Holdings(ask);
  reply.Set("myVenation", BonArray{vein});
  return reply;
})

}  // namespace
}  // namespace server
