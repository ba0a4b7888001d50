// Dragons of the sky world: cloned, grown, and strengthened node by node.
#include <algorithm>

#include "core/text/split.h"
#include "data/seeds/stuff_type.h"
#include "net/requests/village_a_to_f.h"
#include "server/pets/pets.h"
#include "server/rewards/rewards.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

struct Stuff {
  int id, count;
};

// Gold prices are in units of ten thousand, so 3 costs 30000; the cast comes first so that the
// product is worked out in 64 bits. Things are taken as gains of a negative count.
void PayWith(Call& call, int tenThousands, std::initializer_list<Stuff> stuffs) {
  Pay(call, {.gold = int64_t(tenThousands) * 10000});
  for (auto [id, count] : stuffs) GainStuff(call.me, id, -count);
}

struct Dragon {
  BonDocument pet, species;

  Dragon(Call& call, int mypId)
      : pet(PetOf(call, mypId)), species(call.world.Row("pet", "pId", pet.GetInt("pId"))) {
    constexpr int kDragon = 8;
    Need(species.GetInt("takeType") == kDragon, "没有这条龙");
  }
  // The thing that all forms of its line need to grow.
  int Bloodline() const { return FirstForm(species) + 10000; }
};

// --- the clone house ---

// "pet:10202,10203|999:5|20211:3|gold:3"
ROUTE([](Call& call, const UL_villagecp_dragon_clone& asked) {
  String formula = call.world.Row("dragon_clone", "pId", asked.pId).GetString("formula", "");
  auto parts = Split(formula.view(), '|');
  Need(parts.size() == 4, "没有这个配方");
  auto after = [](std::string_view part) { return part.substr(part.find(':') + 1); };
  // The parents need only be owned; nothing here takes them away. By the formula above, the cost
  // is 5 of thing 999, 3 of 20211 and 30000 gold.
  for (int parent : SplitInts(after(parts[0]), ',')) Need(Owns(call.me, parent), "缺少父母怪兽");
  auto first = SplitInts(parts[1], ':'), second = SplitInts(parts[2], ':');
  PayWith(call, ParseInt(after(parts[3])).value_or(0), {{first[0], first[1]}, {second[0], second[1]}});
  call.reply.Set("newPets", WinPet(call, asked.pId));
})

// --- the tower ---

ROUTE([](Call& call, const UL_villagecp_dragon_evolution& asked) {
  Dragon dragon(call, asked.mypId);
  int form = dragon.species.GetInt("pId");
  // Forms of a line have consecutive pIds, and the row of a form tells what the step to the next
  // one costs. A form without a row is the last, hence the refusal.
  BonDocument need = call.world.Row("dragon_evolution", "pId", form);
  Need(!need.IsNone(), "它已经不能再进化了");
  Need(dragon.pet.GetInt("pLevel") >= need.GetInt("pLv"), "怪兽的等级还不够");
  PayWith(call, need.GetInt("Gold"),
          {{Stuff_龙血丹, need.GetInt("lxdNum")}, {dragon.Bloodline(), need.GetInt("venationNum")}});
  // Called while the pet still has its old pId; below the next line it would be handed the new
  // form.
  SettleHome(call, dragon.pet);
  dragon.pet.Set("pId", form + 1);
  NoteSpecies(call.me, form + 1);
})

// --- the veins ---

// "PF:12", "JueZhao:2", "BeiDong:1:3"
void Strengthen(BonDocument vein, const BonDocument& species, const String& gain) {
  // JueZhao and BeiDong gains replace what was there, others add up. With a species JueZhaoId of
  // 300, "JueZhao:2" stores 301; "BeiDong:1:3" stores 3 under BeiDong1; "PF:12" adds 12 to PF.
  auto parts = Split(gain.view(), ':');
  auto number = [&](size_t i) { return i < parts.size() ? ParseInt(parts[i]).value_or(0) : 0; };
  std::string what(parts[0]);
  if (what == "JueZhao")
    vein.Set("JueZhaoId", species.GetInt("JueZhaoId") + number(1) - 1);
  else if (what == "BeiDong")
    vein.Set(Concat(what, number(1)), number(2));
  else
    vein.Set(what, vein.GetInt(what) + number(1));
}

// Each kind of vein begins with its own first node.
ROUTE([](Call& call, const UL_villagecp_dragon_upVenation& asked) {
  Dragon dragon(call, asked.mypId);
  BonDocument vein = call.me.EnsureBonDocument("myVenation").EnsureBonDocument(Concat(asked.mypId));
  vein.Set("uId", call.uId());
  vein.Set("mypId", asked.mypId);
  // max gives a new record its start and leaves a later one alone. Both kinds of nodes share the
  // dragon_venation table, one counted from 1 and the other from 1001.
  vein.Set("vId", std::max(1, vein.GetInt("vId")));
  vein.Set("vBeiDongId", std::max(1001, vein.GetInt("vBeiDongId")));
  const char* progress = asked.isBeiDong == 1 ? "vBeiDongId" : "vId";
  BonDocument node = call.world.Row("dragon_venation", "vId", vein.GetInt(progress));
  Need(!node.IsNone(), "这条龙脉已经全部打通了");
  PayWith(call, node.GetInt("Gold"),
          {{Stuff_龙血丹, node.GetInt("lxdNum")}, {dragon.Bloodline(), node.GetInt("venationNum")}});
  Strengthen(vein, dragon.species, node.GetString(Concat("z", dragon.species.GetInt("ZhiYeId")), ""));
  // Moved on only after payment and gain. Once the id has no row, the vein is complete and the
  // next request is refused.
  vein.Set(progress, vein.GetInt(progress) + 1);
})

}  // namespace
}  // namespace server
