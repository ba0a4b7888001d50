// Normal attacks and special moves.
#include <algorithm>

#include "server/battle/course.h"

namespace server {
namespace {

// Gather's ceiling for momentum. It has to reach kFullMomentum in course.cpp, or blows could no
// longer fill a fighter up to a special move.
constexpr int kFull = 100;

// The numbers run on from 20003, so kHitsBack is 20008. A new entry in the middle would shift
// those after it onto other passives.
enum Passive {
  kMoreAttack = 20003,
  kLessDamage,
  kMoreMomentum,
  kMoreDefence,
  kDrinksLife,
  kHitsBack,
};

// Passives that raise a trait.
int Raised(const Fighter& fighter, Trait trait) {
  constexpr std::pair<int, Trait> kRaises[] = {{20001, kCritical}, {20002, kDodge}, {20010, kToughness},
                                               {20011, kPiercing}, {20012, kAim},   {20013, kBlock},
                                               {20014, kDeadly}};
  int value = fighter.Get(trait);
  for (auto& [passive, raised] : kRaises) {
    if (raised == trait) value += fighter.Passive(passive);
  }
  return value;
}

// What a special move does. Reach: one, (r)ank, (f)ile or (a)ll; power 1 is that of normal attacks.
struct Special {
  int id;
  char reach;
  float power;
  const char* state = nullptr;  // that it may leave: "Yun" costs a turn, "ZhuoShang" burns
};
constexpr Special kSpecials[] = {{10002, '1', 1.8f},
                                 {10003, '1', 1.8f},
                                 {10004, '1', 2.0f},
                                 {10005, '1', 1.4f, "Yun"},
                                 {10006, '1', 1.8f},
                                 {10007, '1', 1.5f, "ZhuoShang"},
                                 {10012, '1', 2.4f},
                                 {10013, 'f', 1.5f},
                                 {10014, '1', 2.6f},
                                 {10015, 'r', 1.1f, "Yun"},
                                 {10016, 'a', 0.9f},
                                 {10017, 'f', 1.2f, "ZhuoShang"},
                                 {10022, 'a', 1.1f},
                                 {10023, 'a', 1.1f},
                                 {10024, '1', 3.2f},
                                 {10025, 'a', 0.8f, "Yun"},
                                 {10026, 'a', 1.2f},
                                 {10027, 'a', 1.0f, "ZhuoShang"},
                                 {10037, 'a', 1.2f, "ZhuoShang"},
                                 {10041, 'r', 1.5f, "Yun"},
                                 {10042, 'a', 1.2f},
                                 {10043, 'a', 1.2f},
                                 {10044, 'a', 1.5f}};

Special SpecialOf(int id) {
  for (const Special& special : kSpecials) {
    if (special.id == id) return special;
  }
  // An id that isn't in the table still gives a move, one blow of power 1.8, and keeps its id for
  // the report.
  return {id, '1', 1.8f};
}

void Gather(Fighter& fighter, int momentum) {
  fighter.momentum = std::min(kFull, fighter.momentum + momentum);
}

}  // namespace

// --- who is hit ---

// In the same file if there is somebody, else in the next; the front first.
Fighter* Battle::Facing(const Fighter& by) {
  Targets enemies = Living(1 - by.side);
  auto way = [&](const Fighter* enemy) {
    // A step in file weighs 3 and a rank at most 2, so file decides before rank. For an attacker
    // in slot 4, an enemy in slot 7 scores 0 * 3 + 2 = 2 and is hit before one in slot 0 with 1 *
    // 3 + 0 = 3.
    return std::abs(enemy->slot % 3 - by.slot % 3) * 3 + enemy->slot / 3;
  };
  // Ties go to the lower slot: min_element keeps the first, and Living lists by slot.
  auto nearest = std::min_element(enemies.begin(), enemies.end(),
                                  [&](const Fighter* x, const Fighter* y) { return way(x) < way(y); });
  return nearest == enemies.end() ? nullptr : *nearest;
}

// The enemy faced comes first and decides which rank or file is swept. Call this only while an
// enemy lives, as UseSpecial does; otherwise the list would hold a null pointer.
Battle::Targets Battle::Reach(const Fighter& by, char reach) {
  Fighter* first = Facing(by);
  Targets hit{first};
  for (Fighter* enemy : Living(1 - by.side)) {
    bool isReached = reach == 'a' || (reach == 'r' && enemy->slot / 3 == first->slot / 3) ||
                     (reach == 'f' && enemy->slot % 3 == first->slot % 3);
    if (enemy != first && isReached) hit.push_back(enemy);
  }
  return hit;
}

// --- how hard ---

// Each race is strong against the next one: meadow, bay, volcano, ice, thunder, rock, forest, meadow.
static bool IsStrongAgainst(int race, int other) {
  constexpr int kRing[] = {101, 103, 102, 107, 106, 105, 104, 101};
  // The search leaves out the closing 101, which is there as the successor of 104, so at[1] stays
  // inside the array. An unknown race is strong against nobody.
  const int* at = std::find(std::begin(kRing), std::end(kRing) - 1, race);
  return at != std::end(kRing) - 1 && at[1] == other;
}

// An average fighter takes a quarter of an average life from another. Measured that way, battles last as long
// among newcomers as among strong players.
int Battle::Damage(const Fighter& by, const Fighter& on, bool isSpecial, float power) const {
  constexpr float kShare = 0.25f;
  Trait attack = isSpecial ? kSpecialAttack : by.IsMagic() ? kMagicAttack : kAttack;
  // Trait(attack + 1) counts on each attack being followed directly by its defence in the enum.
  float strength = float(by.Get(attack)) * by.attack, guard = float(on.Get(Trait(attack + 1))) * on.defence;
  if (attack == kAttack) strength *= 1 + float(by.Passive(kMoreAttack)) / 100;
  guard *= 1 + float(on.Passive(kMoreDefence)) / 100;
  if (IsStrongAgainst(by.who->race, on.who->race)) power *= 1.2f;
  // Adding the averages damps extremes. With both at 100, strength 200 against guard 100 gives 300
  // / 200 = 1.5 instead of 2, and two average fighters give 1.
  float ratio = isSpecial ? (strength + usual_.specialDefence) / (guard + usual_.specialAttack)
                          : (strength + usual_.defence) / (guard + usual_.attack);
  float luck = Random::Real(0.9f, 1.1f);
  float damage = usual_.life * kShare * ratio * power * luck * (1 - float(on.Passive(kLessDamage)) / 100);
  return std::max(1, int(damage));
}

namespace {

// A chance in percent, clamped to its limits. What lies beyond changes the damage.
struct Odds {
  int chance, beyond;
  // `chance` must stay declared before `beyond`, which is computed from it. Odds(55, 2, 40) gives
  // chance 40 and beyond 15; Odds(-5, 0, 40) gives 0 and -5.
  Odds(int wanted, int least, int most) : chance(std::clamp(wanted, least, most)), beyond(wanted - chance) {}
};

// Half a percent a point.
int Changed(int damage, int points) {
  // Gains and losses mirror each other: 200 points double the damage, -200 halve it. As the second
  // form divides, no penalty makes the damage negative.
  int changed = points > 0 ? damage * (200 + points) / 200 : damage * 200 / (200 - points);
  return std::max(1, changed);
}

}  // namespace

BonDocument Battle::Hit(Fighter& by, Fighter& on, bool isSpecial, float power) {
  const char* mark = nullptr;
  Odds dodge((100 - Raised(by, kAim) + Raised(on, kDodge) + on.dodge) / 2, 2, 40);
  Odds block(Raised(on, kBlock) - Raised(by, kPiercing) + 3, 0, 40);
  Odds critical(Raised(by, kCritical) - Raised(on, kToughness) + 4, 0, 60);
  // What the limits cut off still counts: surplus critical raises the damage, surplus block and
  // dodge lower it. Dodge is doubled because its points were halved above, and left out for
  // special moves, which can't be dodged.
  int more = critical.beyond - block.beyond - (isSpecial ? 0 : 2 * dodge.beyond);
  int damage = Changed(Damage(by, on, isSpecial, power), more);
  // At most one of the three happens. Each is rolled only if those before it failed, so its real
  // rate can be below its chance.
  if (!isSpecial && Chance(dodge.chance)) {
    mark = "ShanBi";
    damage = 0;
  } else if (Chance(block.chance)) {
    mark = "GeDang";
    damage /= 2;
  } else if (Chance(critical.chance)) {
    mark = "BaoJi";
    damage = damage * 3 / 2;
  }
  // A shield swallows one blow whole, however strong, but a dodged blow leaves it up.
  bool shieldBroke = on.isShielded && damage > 0;
  if (shieldBroke) damage = 0, on.isShielded = false;
  Lose(on, damage);
  if (damage > 0) Gather(on, 15);
  BonDocument to = Place(on);
  if (mark) to.Set(mark, 1);
  if (shieldBroke) to.Set("State", BonDocument{{"HuDun", 0}});
  return to;
}

// --- attacks ---

void Battle::Attack(Fighter& by) {
  Fighter* on = Facing(by);
  if (!on) return;
  int before = on->life;
  BonDocument to = Hit(by, *on, false, 1);
  Gather(by, 30 + by.Passive(kMoreMomentum));
  BonArray all{to};
  // Measured by the life really lost, so overkill feeds nothing: 200 lost at 10 percent gives 20.
  // The negative loss heals.
  if (int drunk = (before - on->life) * by.Passive(kDrinksLife) / 100; drunk > 0 && by.life < by.lifeMax) {
    Lose(by, -drunk);
    all.Add(Place(by));
  }
  if (on->Lives() && !on->IsHeld() && on->life < before && !by.IsMagic() && Chance(on->Passive(kHitsBack)))
    Counter(by, *on, to);
  BonDocument from{{"Side", Name(by.side)}, {"Index", by.slot}, {"QiShi", by.momentum}};
  process_.Add(BonDocument{{"From", from}, {"To", all}});
}

// Goes straight from Damage to Lose: no dodge, block, critical, shield or momentum, and no counter
// in return. It can fell the attacker.
void Battle::Counter(Fighter& by, Fighter& on, BonDocument to) {
  Lose(by, Damage(on, by, false, 0.6f));
  to.Set("FanJi", BonArray{BonDocument{{"Side", Name(by.side)}, {"Index", by.slot}, {"HP", by.life}}});
}

void Battle::UseSpecial(Fighter& by) {
  constexpr int kLeavesState = 40, kBurns = 2;
  if (!Facing(by)) return;
  Special special = SpecialOf(by.who->skill);
  float power = special.power * (1 + float(Raised(by, kDeadly)) / 100);
  by.momentum = 0;
  BonArray all;
  for (Fighter* on : Reach(by, special.reach)) {
    BonDocument to = Hit(by, *on, true, power);
    // A shield that broke in this blow has filled "State" already, so its bearer is spared the
    // move's state.
    if (special.state && on->Lives() && !to.Contains("State") && Chance(kLeavesState)) {
      bool holds = std::string_view(special.state) == "Yun";
      to.Set("State", holds ? on->Hold(special.state) : on->SetAlight(special.state, kBurns));
    }
    all.Add(to);
  }
  BonDocument from{
      {"Side", Name(by.side)}, {"Index", by.slot}, {"QiShi", by.momentum}, {"JueZhaoId", special.id}};
  process_.Add(BonDocument{{"From", from}, {"To", all}});
}

}  // namespace server
