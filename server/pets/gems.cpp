// Gems that pets wear.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/pets.h"
#include "net/requests/village_g_to_m.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// Hands out the stored gem, not a copy: what the routes set on it is set in the player's own data.
// An id the player doesn't hold is refused.
BonDocument GemOf(Call& call, int myGemId) {
  BonDocument gem = call.me["myGems"][Concat(myGemId)].AsBonDocument();
  Need(!gem.IsNone(), "找不到这颗宝石");
  return gem;
}

BonDocument KindOf(Call& call, const BonDocument& gem) {
  BonDocument kind = call.world.Row("Gem.Item", "GemId", gem.GetInt("GemId"));
  Need(!kind.IsNone(), "没有这种宝石");
  return kind;
}

// How much experience each level begins with.
BonArray LevelsOf(Call& call, const BonDocument& gem) {
  // The list depends on the quality of the gem's kind. A gem of level n began at entry n - 1, so
  // entry n is where the next level begins.
  return call.world.Tables()["Gem"]["expUpLv"][KindOf(call, gem)["Quality"].AsString()].AsBonArray();
}

// --- wearing ---

// A pet wears one gem of each kind, and one in each slot; `leaving` goes away.
void CheckSlot(Call& call, const BonDocument& gem, int mypId, int slot, int leaving = 0) {
  constexpr int kSlots = 8;
  // PetOf also refuses a pet that isn't the player's, so the callers need no check of their own.
  int level = PetOf(call, mypId).GetInt("pLevel");
  Need(slot >= 0 && slot < kSlots && level >= PetRules::GemSlotOpensAt(slot), "还没有解锁");
  String types = KindOf(call, gem).GetString("MingGeType", "");
  for (const BonElement& element : call.me["myGems"].AsBonDocument()) {
    BonDocument worn = element.value.AsBonDocument();
    // Skips gems on other pets, and the one that is about to be taken off.
    if (worn.GetInt("mypId") != mypId || worn.GetInt("myGemId") == leaving) continue;
    Need(worn.GetInt("index") != slot, "这里已经有宝石了");
    // A gem can have several types, separated by commas, and one in common is enough to refuse:
    // "a,b" doesn't go with "b,c".
    for (std::string_view type : SplitFilled(KindOf(call, worn).GetString("MingGeType", "").view(), ','))
      Need(!HasPiece(types, ',', type), "不能佩戴同类的宝石");
  }
}

// The gem alone records where it is worn; the pet has no list to keep in step.
void PutOn(BonDocument gem, int mypId, int slot) {
  gem.Set("mypId", mypId);
  gem.Set("index", slot);
}

ROUTE([](Call& call, const UL_villagecp_gem_rig& asked) {
  BonDocument gem = GemOf(call, asked.myGemId);
  // Must come before PutOn, which checks nothing.
  CheckSlot(call, gem, asked.mypId, asked.index);
  PutOn(gem, asked.mypId, asked.index);
})

ROUTE([](Call& call, const UL_villagecp_gem_take& asked) { GemOf(call, asked.myGemId).Set("mypId", 0); })

ROUTE([](Call& call, const UL_villagecp_gem_exchangeOnSamePet& asked) {
  BonDocument a = GemOf(call, asked.myGemId1), b = GemOf(call, asked.myGemId2);
  Need(a.GetInt("mypId") == b.GetInt("mypId"), "它们不在同一只怪兽身上");
  // Kept aside, since the next line overwrites it.
  int place = a.GetInt("index");
  a.Set("index", b["index"]);
  b.Set("index", place);
})

ROUTE([](Call& call, const UL_villagecp_gem_exchange& asked) {
  BonDocument gem = GemOf(call, asked.myGemId1), worn = GemOf(call, asked.myGemId2);
  // The worn gem is named as leaving; otherwise its own slot would count as taken and the exchange
  // would be refused.
  CheckSlot(call, gem, worn.GetInt("mypId"), worn.GetInt("index"), asked.myGemId2);
  // Reads pet and slot from the worn gem, so this comes before that gem is taken off.
  PutOn(gem, worn.GetInt("mypId"), worn.GetInt("index"));
  worn.Set("mypId", 0);
})

// --- crystals ---

// The client counts the crystals itself.
void GainCrystals(Call& call, int count) {
  // A negative count spends crystals. Nothing here stops the balance from falling below zero, so
  // whoever spends checks it first.
  Gain(call.me.EnsureBonDocument("myGemFind"), "exp", count);
  call.clientBooks.push_back("myGemFind");
}

ROUTE([](Call& call, const UL_villagecp_gem_upLvGem& asked) {
  BonDocument gem = GemOf(call, asked.myGemId);
  BonArray levels = LevelsOf(call, gem);
  int level = gem.GetInt("gLevel");
  Need(!levels.IsNone() && level < levels.Count(), "已经是最高级了");
  // Experience is a running total, not a count within the level: if the next level begins at 600
  // and the gem has 450, it takes 150 crystals.
  int needed = levels.At(level).AsInt() - gem.GetInt("exp");
  Need(call.me["myGemFind"]["exp"].AsInt() >= needed, "宝石结晶不够");
  GainCrystals(call, -needed);
  gem.Set("exp", levels.At(level));
  gem.Set("gLevel", level + 1);
  call.reply = {{"myGems", gem}, {"myGemFind", BonDocument{{"changeExp", -needed}}}};
  call.clientBooks.push_back("myGems");  // it reads the one gem above, not a list
})

ROUTE([](Call& call, const UL_villagecp_gem_solution& asked) {
  BonDocument gem = GemOf(call, asked.myGemId);
  BonArray levels = LevelsOf(call, gem);
  // The first entry is added to what the gem has gathered, so even a gem without experience yields
  // that much; without a list it adds nothing.
  int first = levels.IsNone() || levels.Count() == 0 ? 0 : levels.At(0).AsInt();
  GainCrystals(call, gem.GetInt("exp") + first);
  call.me["myGems"].AsBonDocument().Remove(Concat(asked.myGemId));
})

}  // namespace
}  // namespace server
