// Who fights.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/pets.h"
#include "server/battle/battle.h"

namespace server {
namespace {

// When GetString finds no name for the id, the id itself as text stands in for it.
String NameOf(const World& world, int id) {
  return world.Row("Identify", "id", id).GetString("name", game::Concat(id));
}

// "20005,20012": their values grow with every second star, and with the levels above the first that a
// dragon's vein reaches.
std::vector<std::pair<int, int>> Passives(const World& world, const String& ids, int star,
                                          const BonDocument& vein) {
  std::vector<std::pair<int, int>> passives;
  for (int id : game::SplitInts(ids.view(), ',')) {
    // The place of a passive in the list picks its vein field: the first reads BeiDong1, the
    // second BeiDong2. This holds because the loop pushes one entry for each id; skipping one
    // would shift the fields of those after it.
    int veins = vein.GetInt(game::Concat("BeiDong", passives.size() + 1));
    // Stars 1 and 2 give level 1, stars 3 and 4 level 2, and a vein at 2 adds one more: star 3
    // with vein 2 is 2 + 2 - 1 = 3, so column lv3. A vein of 0 counts as 1, and the clamp keeps
    // the column between lv1 and lv5.
    int level = std::clamp((star + 1) / 2 + std::max(veins, 1) - 1, 1, 5);
    passives.push_back({id, world.Row("bdskill", "bdsId", id).GetInt(game::Concat("lv", level))});
  }
  return passives;
}

Combatant PetsCombatant(const World& world, const BonDocument& player, const BonDocument& pet) {
  BonDocument species = world.Row("pet", "pId", pet.GetInt("pId"));
  Combatant made;
  made.species = pet.GetInt("pId");
  made.level = pet.GetInt("pLevel");
  made.job = species.GetInt("ZhiYeId");
  made.race = species.GetInt("pFamilyId");
  made.skill = species.GetInt("JueZhaoId");
  // Veins are kept under the id of the player's own pet, mypId, not under its species.
  BonDocument vein = player["myVenation"][pet["mypId"].AsString()].AsBonDocument();
  // A special move set in the vein replaces the one of the species; 0 leaves the species' own.
  if (vein.GetInt("JueZhaoId") != 0) made.skill = vein.GetInt("JueZhaoId");
  made.momentum = species.GetInt("QiShi");
  made.name = NameOf(world, made.species);
  made.traits = TraitsOf(world, player, pet);
  made.passives = Passives(world, species.GetString("BeiDong", ""), pet.GetInt("starLevel"), vein);
  return made;
}

// The places serve for sorting and are then dropped, so gaps close: skills at places 1 and 3
// become entries 0 and 1.
std::vector<TrainerSkill> FittedSkills(const World& world, const BonDocument& player) {
  std::vector<std::pair<int, TrainerSkill>> fitted;
  for (const BonElement& element : player["myRoleSkill"].AsBonDocument()) {
    int place = element.value["index"].AsInt(), id = element.value["rkId"].AsInt();
    BonDocument row = world.Row("roleSkill", "Id", id);
    // Place 0 is a skill that is not fitted, as the academy's rig route sets it.
    if (place < 1 || row.IsNone()) continue;
    fitted.push_back({place, {id, element.value["lv"].AsInt(), row.GetInt("cd0"), row.GetInt("cd1")}});
  }
  std::sort(fitted.begin(), fitted.end(), [](auto& a, auto& b) { return a.first < b.first; });
  std::vector<TrainerSkill> skills;
  for (auto& [place, skill] : fitted) skills.push_back(skill);
  return skills;
}

// Sums the speed of those artifacts that this pet wears, matched by mypId.
int FirstStrike(const BonDocument& player, const BonDocument& pet) {
  int sum = 0;
  for (const BonElement& element : player["myArtifacts"].AsBonDocument()) {
    if (element.value["mypId"].AsInt() == pet.GetInt("mypId"))
      sum += game::PetRules::ArtifactSpeed(element.value["artifactsLevel"].AsInt());
  }
  return sum;
}

}  // namespace

int LineUp::Count() const {
  return int(std::count_if(slots.begin(), slots.end(), [](auto& slot) { return slot.has_value(); }));
}

// Empty slots add nothing, so a line-up without fighters has power 0.
int LineUp::Power() const {
  int power = 0;
  for (auto& slot : slots) power += slot ? PowerOf(slot->traits) : 0;
  return power;
}

// The position of an id in the formation is the slot where the pet stands. An id that finds no pet
// leaves its slot empty instead of moving the others up, and ids beyond the last slot are ignored.
LineUp PlayersLineUp(const World& world, const BonDocument& player, const String& formation) {
  LineUp made;
  made.uId = player.GetInt("uId");
  made.serverId = player.GetInt("serverId");
  made.name = player.GetString("uName", "");
  made.avatar = player.GetString("uAvatar", "");
  made.level = player.GetInt("level");
  made.cups = player["myLadder"]["cup"].AsInt();
  made.skills = FittedSkills(world, player);
  auto ids = game::Split(formation.view(), ',');
  for (size_t i = 0; i < std::min(ids.size(), made.slots.size()); ++i) {
    BonDocument pet = player["mypets"][ids[i]].AsBonDocument();
    // Looks only at the entries before this one, so the first mention of a pet counts: "7,7,9"
    // fills slots 0 and 2 and leaves slot 1 empty.
    bool standsElsewhere =
        std::find(ids.begin(), ids.begin() + ptrdiff_t(i), ids[i]) != ids.begin() + ptrdiff_t(i);
    if (pet.IsNone() || standsElsewhere) continue;
    made.slots[i] = PetsCombatant(world, player, pet);
    // Added after the check above, so that a pet named twice does not bring its speed twice.
    made.firstStrike += FirstStrike(player, pet);
  }
  return made;
}

LineUp DefendersOf(const World& world, const BonDocument& player) {
  return PlayersLineUp(world, player, player.GetString("myformation", ""));
}

// Reads entries of the form "enemy,slot" parted by '|': "301,0|302,4" puts row 301 in slot 0 and
// row 302 in slot 4. Trainer's skills, passives and first strike are not set here.
LineUp EnemiesLineUp(const World& world, const char* table, const String& enemies) {
  LineUp made;
  for (std::string_view entry : game::SplitFilled(enemies.view(), '|')) {
    auto parts = game::SplitInts(entry, ',');
    // The slot comes from table text and becomes an index below, so its range is checked first.
    if (parts.size() < 2 || parts[1] < 0 || parts[1] >= int(made.slots.size())) continue;
    BonDocument row = world.Row(table, "EnemyId", parts[0]);
    if (row.IsNone()) continue;
    // If two entries name the same slot, the later one replaces the earlier.
    Combatant& enemy = made.slots[size_t(parts[1])].emplace();
    enemy.species = row.GetInt("pId");
    enemy.level = row.GetInt("pLevel");
    enemy.job = row.GetInt("ZhiYe");
    // The race is looked up through the species, while job, skill and momentum are taken from the
    // enemy's own row.
    enemy.race = world.Row("pet", "pId", enemy.species).GetInt("pFamilyId");
    enemy.skill = row.GetInt("JueZhaoId");
    enemy.momentum = row.GetInt("QiShi");
    enemy.name = NameOf(world, enemy.species);
    enemy.traits = TraitsOfRow(row);
  }
  return made;
}

}  // namespace server
