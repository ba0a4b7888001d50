// Levels and grades of pets' talents.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/pets.h"
#include "net/requests/village_n_to_y.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/rewards/rewards.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument TalentOf(const BonDocument& pet, const String& kind) {
  // Callers write levels and grades straight into the result, so it has to be the pet's own entry
  // and not a copy.
  BonDocument talent = pet["petGift"][kind].AsBonDocument();
  Need(!talent.IsNone(), "没有这种天赋");
  return talent;
}

// --- levels ---

ROUTE([](Call& call, const UL_villagecp_petgift_uppetgift& asked) {
  BonDocument pet = PetOf(call, asked.mypId);
  TellEvenRefused(call, pet);
  int price = 0;
  // The client names the level to reach, not the steps to add. One request may raise several
  // talents, and their sum is paid once at the end.
  for (const BonElement& raised : call.p["petGift"].AsBonDocument()) {
    int level = raised.value["Level"].AsInt();
    if (level < 1) continue;
    Need(level <= pet.GetInt("pLevel"), "天赋等级不能超过怪兽等级");
    BonDocument talent = TalentOf(pet, raised.name);
    // Going from level 3 to 5 costs the rows of 3 and 4. TalentPrice is a percentage, rounded down
    // at each step: 55 at 50 percent costs 27. A level already reached costs nothing, and the max
    // below keeps the talent from sinking.
    for (int from = talent.GetInt("Level"); from < level; ++from)
      price += call.world.Row("GiftLevel", "gLevel", from).GetInt("price") *
               PetRules::TalentPrice(raised.name) / 100;
    talent.Set("Level", std::max(level, talent.GetInt("Level")));
  }
  Pay(call, {.gold = price});
})

// --- grades ---

// "150;801|3": crystals, then things and their number. Pays with what is there, and with diamonds for the
// rest if that is wanted.
void PayGrade(Call& call, const String& needs, bool isQuick) {
  BonDocument bag = call.me["myGiftStuff"].AsBonDocument();
  const BonValue prices = call.world.Tables()["Gift"];
  int crystals = 0, diamonds = 0;
  for (std::string_view piece : SplitFilled(needs.view(), ';')) {
    auto numbers = SplitInts(piece, '|');
    if (numbers.size() == 1) crystals = numbers[0];
    if (numbers.size() != 2) continue;
    // With 2 held of the 3 in "801|3", 2 are used and 1 is owed in diamonds.
    int held = bag[Concat(numbers[0])].AsInt(), used = std::min(held, numbers[1]);
    diamonds += (numbers[1] - used) * prices["StuffFBPrice"].AsInt();
    GainStuff(call.me, numbers[0], -used);
  }
  int paid = std::min(crystals, call.me.GetInt("YueLi"));
  diamonds += (crystals - paid) * prices["YueLiFBPrice"].AsInt();
  Need(diamonds == 0 || isQuick, "材料不够");
  Pay(call, {.diamonds = diamonds, .crystals = paid});
}

ROUTE([](Call& call, const UL_villagecp_petgift_evolutionpetgift& asked) {
  BonDocument pet = PetOf(call, asked.mypId), talent = TalentOf(pet, asked.giftType);
  TellEvenRefused(call, pet);
  // Copied before PayGrade takes things out of the bag, so it holds the amounts from before.
  call.evenRefused.Set("myGiftStuff", CopyOf(call.me["myGiftStuff"].AsBonDocument()));
  int next = talent.GetInt("Color") + 1;
  BonDocument grade = call.world.Row("GiftColor", "Color", next);
  // Above the highest grade there is no row, which is refused with the same words as a pet of too
  // low a level.
  Need(!grade.IsNone() && pet.GetInt("pLevel") >= grade.GetInt("pLevel"), "怪兽等级不够");
  BonDocument formula = call.world.Row("Gift.Formula", "color", next);
  PayGrade(call, formula.GetString(asked.giftType, ""), asked.isQuick == 1);
  talent.Set("Color", next);
})

}  // namespace
}  // namespace server
