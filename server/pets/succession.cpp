// Succession: what one pet has learned passes on to another of its class.
#include <algorithm>

#include "net/requests/village_n_to_y.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// The better of what a pet has and what it gets.
BonDocument Talents(const BonDocument& from, const BonDocument& to, int lost) {
  // Works on a copy, so the receiver's own talents stay as they are until the caller stores the
  // result.
  BonDocument raised = CopyOf(to["petGift"].AsBonDocument());
  for (const BonElement& element : raised) {
    BonDocument talent = element.value.AsBonDocument();
    // Goes by the receiver's talents: a kind that only the giver has is not passed on.
    BonValue passed = from["petGift"][element.name];
    // Levels lose something on the way, colors don't. With 2 lost, a 10 passes as 8 and beats a 5,
    // but not a 9.
    talent.Set("Level", std::max(talent.GetInt("Level"), passed["Level"].AsInt() - lost));
    talent.Set("Color", std::max(talent.GetInt("Color"), passed["Color"].AsInt()));
  }
  return raised;
}

int ContractPlace(Call& call, int mypId) {
  int held = call.me["myContract"][Concat(mypId)]["contractId"].AsInt(), place = 0;
  for (const BonValue& row : call.world.Tables()["Contract"].AsBonArray()) {
    if (row["contractId"].AsInt() == held) return place;
    ++place;
  }
  // No contract counts as the first row, so a place can always be compared and used as an index.
  return 0;
}

void PassContract(Call& call, int from, int to, int lost) {
  // The receiver never falls back: place 6 with 2 lost beats place 3 and gives 4, but leaves a 5
  // alone.
  int place = std::max(ContractPlace(call, to), ContractPlace(call, from) - lost);
  BonValue id = call.world.Tables()["Contract"][place]["contractId"];
  BonDocument contract{{"uId", call.uId()}, {"mypId", to}, {"contractId", id}};
  call.me.EnsureBonDocument("myContract").Set(Concat(to), contract);
  call.reply.Set("ContractId_B", id);
}

// Diamonds for each started block of levels; gold and crystals for each whole one. The client books them.
void PayFor(Call& call, const BonDocument& rule, int level, bool withDiamonds) {
  // With blocks of 10, level 25 has 3 started and 2 whole ones. The least block of 1 prevents a
  // division by zero.
  int block = std::max(1, rule.GetInt("M")), started = (level + block - 1) / block, whole = level / block;
  int diamonds = withDiamonds ? rule.GetInt("N") * started : 0;
  int gold = withDiamonds ? 0 : rule.GetInt("N") * whole,
      crystals = withDiamonds ? 0 : rule.GetInt("O") * whole;
  Pay(call, {.gold = gold, .diamonds = diamonds, .crystals = crystals});
  call.reply.Set("FBAmt", diamonds);
  call.reply.Set("Amt", gold);
  call.reply.Set("YueLi", crystals);
  call.clientBooks = {"FBMoney", "money", "YueLi"};
}

int ClassOf(Call& call, const BonDocument& pet) {
  return call.world.Row("pet", "pId", pet.GetInt("pId")).GetInt("ZhiYeId");
}

// What B gets from A.
void Pass(Call& call, const BonDocument& rule, const BonDocument& a, BonDocument b, bool withDiamonds) {
  // Must precede every change to the pet, as what it has earned so far belongs to its old level.
  SettleHome(call, b);
  ForgetTraining(call, b.GetInt("mypId"));  // the offer was for its old self
  int level = a.GetInt("pLevel"), share = rule.GetInt("pLevel_B");
  // The same field has two meanings: with diamonds it is levels lost, otherwise a percentage kept.
  // Level 40 passes as 35 with 5, or as 32 with 80.
  int passed = withDiamonds ? level - share : level * share / 100;
  // Experience counts within a level, so it starts again when the level rises. This needs the old
  // level and so comes before the next line.
  if (passed > b.GetInt("pLevel")) b.Set("pLevelExp", 0);
  b.Set("pLevel", std::max(passed, b.GetInt("pLevel")));
  b.Set("petGift", Talents(a, b, rule.GetInt("gLevel_B")));
  for (const char* trained : {"WuLi", "JueJi", "FaShu"}) {
    // A percentage of the giver's training, rounded down, and only if it is better: 55 at 50
    // percent passes as 27.
    b.Set(trained, std::max(b.GetInt(trained), a.GetInt(trained) * rule.GetInt(trained) / 100));
    call.reply.Set(Concat(trained, "_B"), b[trained]);
  }
  PassContract(call, a.GetInt("mypId"), b.GetInt("mypId"), rule.GetInt("contract"));
  // Read back after the changes, so the client learns the final values even where the receiver
  // kept its own.
  call.reply.Set("pLevel_B", b["pLevel"]);
  call.reply.Set("pLevelExp_B", b["pLevelExp"]);
  call.reply.Set("petGift_B", BonDocument{{"petGift", b["petGift"]}});
}

ROUTE([](Call& call, const UL_villagecp_succession_succession& asked) {
  BonDocument a = PetOf(call, asked.mypId_A), b = PetOf(call, asked.mypId_B);
  // A pet can give once and receive once, but one that has received may still give later.
  Need(asked.mypId_A != asked.mypId_B && a.GetInt("Succession") == 0 && b.GetInt("Inherit") == 0 &&
           ClassOf(call, a) == ClassOf(call, b),
       "它们之间不能传承");
  // The client's amount only chooses the way of paying; the price itself comes from the rule.
  bool withDiamonds = asked.FBAmt > 0;
  BonDocument rule =
      call.world.Tables()["Succession"][withDiamonds ? "FBSuccession" : "Succession"].AsBonDocument();
  // The giver's level sets the price, and it is paid before anything passes.
  PayFor(call, rule, a.GetInt("pLevel"), withDiamonds);
  Pass(call, rule, a, b, withDiamonds);
  // These marks make the check above refuse a second time; they hold the species of the partner,
  // not its own id.
  a.Set("Succession", b["pId"]);
  b.Set("Inherit", a["pId"]);
  call.reply.Set("mypId_A", asked.mypId_A);
  call.reply.Set("mypId_B", asked.mypId_B);
})

}  // namespace
}  // namespace server
