/*
 * Takes the stored text of a stage apart into fields and writes them back in the same order. The
 * constructor and Text must agree on the pieces, since what one writes the other reads again
 * later. PetsLineUp builds fighters from the pets and puts the blessings on that line-up alone, so
 * the stage itself keeps the unblessed life values.
 */
#include "server/treasure/stage.h"

#include <algorithm>

#include "core/text/split.h"
#include "server/call.h"
#include "treasure/model/kinds.h"

namespace server {
namespace {

using game::Concat;

constexpr int kAgainstTraps = game::TreasureMapBuff_type_加无敌,
              kLifeMax = game::TreasureMapBuff_type_加血上限, kMomentum = game::TreasureMapBuff_type_加气势;

constexpr const char* kNoStage = "没有正在进行的寻宝";

template <class List, class Write>
std::string Join(const List& list, Write write) {
  std::string text;
  // A comma follows each entry and the last one is cut off, so empty entries keep their place:
  // nine empty strings give eight commas.
  for (const auto& each : list) text += Concat(write(each), ",");
  if (!text.empty()) text.pop_back();
  return text;
}

// "-105:20" gives a used cell with 105 as what and ":20" as with. The colon stays in, so that Text
// can simply put the parts side by side again; without a colon, with is empty.
Stage::Cell ReadCell(std::string_view entry) {
  bool isUsed = entry.starts_with('-');
  if (isUsed) entry.remove_prefix(1);
  size_t colon = std::min(entry.find(':'), entry.size());
  std::optional<int> what = game::ParseInt(entry.substr(0, colon));
  Need(what.has_value(), kNoStage);
  return {*what, std::string(entry.substr(colon)), isUsed};
}

// Kinds from kLifeMax up to kMomentum raise a trait by ten-thousandths: 1500 on a trait of 2000
// adds 300. Those after kMomentum add plain points. Both tables are indexed by distance in kind,
// so their order must follow the numbering.
void Apply(Combatant& pet, int kind, int amount) {
  constexpr Trait kParts[] = {kLife,    kAttack,       kMagicAttack,   kSpecialAttack,
                              kDefence, kMagicDefence, kSpecialDefence};
  constexpr Trait kPoints[] = {kCritical, kDodge, kBlock, kPiercing, kToughness, kAim, kDeadly};
  if (kind == kMomentum) pet.momentum += amount;
  if (kind >= kLifeMax && kind < kMomentum) {
    int& trait = pet.traits[kParts[kind - kLifeMax]];
    trait += int(int64_t(trait) * amount / 10000);
  }
  if (kind > kMomentum && kind <= kMomentum + int(std::size(kPoints)))
    pet.traits[kPoints[kind - kMomentum - 1]] += amount;
}

}  // namespace

Stage::Stage(const String& text) {
  auto pieces = game::Split(text.IsNone() ? "" : text.view(), ';');
  Need(pieces.size() >= 7, kNoStage);
  SetPets(pieces[0]);
  uses = game::SplitInts(pieces[1], ',');
  uses.resize(3);
  for (std::string_view entry : game::SplitFilled(pieces[2], ',')) {
    auto blessing = game::SplitInts(entry, ':');
    if (blessing.size() == 2) Bless(blessing[0], blessing[1]);
  }
  map = game::ParseInt(pieces[3]).value_or(0);
  // Empty entries are not skipped here, unlike those of the blessings: a cell is known by its
  // index, and a gap would shift the rest. ReadCell refuses them instead.
  for (std::string_view entry : game::Split(pieces[4], ',')) cells.push_back(ReadCell(entry));
  place = pieces[5];
  rush = pieces[6];
}

String Stage::Text() const {
  std::string fighters =
      Join(pets, [](const Pet& pet) { return Concat(pet.slot, ",", pet.id, ",", pet.life); });
  std::string blessed =
      Join(blessings, [](const auto& blessing) { return Concat(blessing.first, ":", blessing.second); });
  std::string road =
      Join(cells, [](const Cell& cell) { return Concat(cell.isUsed ? "-" : "", cell.what, cell.with); });
  return Concat(fighters, ";", Join(uses, [](int count) { return count; }), ";", blessed, ";", map, ";", road,
                ";", place, ";", rush, ";");
}

void Stage::SetPets(const String& text) {
  pets.clear();
  auto numbers = game::SplitInts(text.IsNone() ? "" : text.view(), ',');
  for (size_t i = 0; i + 2 < numbers.size(); i += 3)
    pets.push_back({numbers[i], numbers[i + 1], numbers[i + 2]});
}

void Stage::Bless(int kind, int amount) {
  blessings[kind] = amount;
}

void Stage::SpringTrap() {
  auto charges = blessings.find(kAgainstTraps);
  // Two charges become one and stay; using the last one takes the entry away.
  if (charges != blessings.end() && --charges->second < 1) blessings.erase(charges);
}

LineUp Stage::PetsLineUp(const World& world, const BonDocument& player) const {
  std::array<std::string, 9> formation;
  for (const Pet& pet : pets) {
    if (pet.slot >= 0 && pet.slot < 9 && !pet.IsDown()) formation[size_t(pet.slot)] = std::to_string(pet.id);
  }
  LineUp lineUp = PlayersLineUp(world, player, Join(formation, [](const std::string& id) { return id; }));
  for (const Pet& pet : pets) {
    if (pet.slot < 0 || pet.slot >= 9 || !lineUp.slots[size_t(pet.slot)]) continue;
    Combatant& fighter = *lineUp.slots[size_t(pet.slot)];
    // Reckoned before the blessings: with a life trait of 1000 and 400 left, 600 are lost, and
    // that stays 600 when a blessing then raises the trait to 1200.
    fighter.lifeLost = std::max(0, fighter.traits[kLife] - pet.life);
    for (auto [kind, amount] : blessings) Apply(fighter, kind, amount);
  }
  return lineUp;
}

}  // namespace server
