// Levels and grades of pets' talents.
#include <algorithm>

#include "core/text/split.h"
#include "server/island.h"

namespace server {
namespace {

using game::Concat;

// Raises the talents in a pet's "petGift", either many levels at once for gold or one grade for
// crystals and things. Both ways work out the whole price first, then pay, and write to the talent
// last, so a refusal changes nothing. TalentOf turns away kinds that the pet doesn't have, which
// matters because the kind comes from the client.
BonDocument TalentOf(const BonDocument& pet, const String& kind) {
  BonDocument talent = pet["petGift"][kind].AsBonDocument();
  if (talent.IsNone()) throw Refusal(1, "没有这种天赋");
  return talent;
}

// --- levels ---

// Percent of the table's price.
int Share(const String& kind) {
  // A table price of 150 becomes 120 for HP and 300 for JG. Kinds not named here pay it in full.
  return kind == "HP" ? 80 : kind == "JG" ? 200 : kind == "JF" ? 50 : kind == "PF" || kind == "FF" ? 55 : 100;
}

BonDocument RaiseLevels(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  int price = 0;
  BonDocument batch = call.p["petGift"].AsBonDocument();
  for (const BonElement& element : batch) {
    int level = element.value["Level"].AsInt();
    if (level < 1) continue;
    if (level > pet.GetInt("pLevel")) throw Refusal(1, "天赋等级不能超过怪兽等级");
    // Each row prices the step out of its level, so going from 3 to 6 adds rows 3, 4 and 5. The
    // share is rounded down for each level, not for the sum.
    for (int from = TalentOf(pet, element.name).GetInt("Level"); from < level; ++from)
      price += call.world.Row("GiftLevel", "gLevel", from).GetInt("price") * Share(element.name) / 100;
  }
  Pay(call, {.gold = price});
  // A second pass, because every talent in the batch must have passed the checks and been paid for
  // before one of them rises.
  for (const BonElement& element : batch) {
    int level = element.value["Level"].AsInt();
    if (level >= 1) TalentOf(pet, element.name).Set("Level", level);
  }
  return BonDocument{{"mypets", BonArray{pet}}, {"user", Purse(call.me)}};
}

// --- grades ---

struct Material {
  int id, needed, held;
};

// Pays with what is there, and with diamonds for the rest if that is wanted.
void PayGrade(Call& call, const String& needs, bool isQuick) {
  BonDocument bag = call.me.EnsureBonDocument("myGiftStuff");
  const BonValue prices = call.world.Tables()["Gift"];
  int crystals = 0, diamonds = 0;
  std::vector<Material> materials;
  for (std::string_view piece : game::SplitFilled(needs.view(), ';')) {
    auto numbers = game::SplitInts(piece, '|');
    // A lone number is the crystals, a pair is a thing and its count: "500;12|3" asks for 500
    // crystals and three of thing 12.
    if (numbers.size() == 1) crystals = numbers[0];
    if (numbers.size() == 2) materials.push_back({numbers[0], numbers[1], bag.GetInt(Concat(numbers[0]))});
  }
  for (const Material& material : materials)
    diamonds += std::max(0, material.needed - material.held) * prices["StuffFBPrice"].AsInt();
  // Takes the crystals that are there and prices the gap in diamonds: with 500 asked and 420 held,
  // 420 are paid and 80 bought.
  int paid = std::min(crystals, call.me.GetInt("YueLi"));
  diamonds += (crystals - paid) * prices["YueLiFBPrice"].AsInt();
  // Diamonds above zero mean that something is lacking, which is allowed only if the client asked
  // for the quick way.
  if (diamonds > 0 && !isQuick) throw Refusal(1, "材料不够");
  Pay(call, {.diamonds = diamonds, .crystals = paid});
  // Where diamonds filled the gap, the thing drops to 0, not below.
  for (const Material& material : materials)
    bag.Set(Concat(material.id), std::max(0, material.held - material.needed));
}

BonDocument RaiseGrade(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  String kind = call.p.GetString("giftType", "");
  BonDocument talent = TalentOf(pet, kind);
  int next = talent.GetInt("Color") + 1;
  BonDocument grade = call.world.Row("GiftColor", "Color", next), formula;
  for (const BonValue& row : call.world.Tables()["Gift"]["Formula"].AsBonArray()) {
    if (row["color"].AsInt() == next) formula = row.AsBonDocument();
  }
  // A missing row means there is no higher grade; it gets the same refusal as a pet whose level is
  // too low.
  if (grade.IsNone() || pet.GetInt("pLevel") < grade.GetInt("pLevel")) throw Refusal(1, "怪兽等级不够");
  PayGrade(call, formula.GetString(kind, ""), call.p.GetInt("isQuick") == 1);
  talent.Set("Color", next);
  return BonDocument{{"mypets", BonArray{pet}}, {"user", Purse(call.me)}};
}

ROUTE_BY_NAME(uppetgift, "gs", "villagecp/petgift/uppetgift", RaiseLevels)
ROUTE_BY_NAME(evolutionpetgift, "gs", "villagecp/petgift/evolutionpetgift", RaiseGrade)

}  // namespace
}  // namespace server
